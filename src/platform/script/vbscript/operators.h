// The operators of VBScript. Their operands are no objects, except those of Is.
#pragma once

#include "platform/script/vbscript/value.h"

namespace platform::vbscript {

enum class Operator {
  Power,
  Multiply,
  Divide,
  DivideWhole,
  Modulo,
  Add,
  Subtract,
  Concatenate,
  Equal,
  Unequal,
  Less,
  LessOrEqual,
  Greater,
  GreaterOrEqual,
  Is,
  And,
  Or,
  Xor,
  Eqv,
  Imp,
};

constexpr bool IsComparison(Operator op) { return op >= Operator::Equal && op < Operator::Is; }

// In a comparison a number is less than any text.
Value Apply(Operator op, const Value& left, const Value& right);
Value Negate(const Value& value);
Value Not(const Value& value);

// Answers the value as arithmetic takes it: a text becomes a Double, Empty and a Boolean an
// Integer.
Value NumberOf(const Value& value);
// Answers the value as a condition, in which Null counts as false.
bool IsTrue(const Value& value);

}  // namespace platform::vbscript
