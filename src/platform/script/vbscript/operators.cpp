/*
 * Computes what an operator gives for two values. Apply sorts the operators into identity, logic,
 * joining, comparison and arithmetic, and passes the operands of arithmetic through NumberOf, so
 * that Sum, Product and Quotient meet numbers. CommonType then helps to pick the type of the
 * result. Null is settled on the way: logic and joining weigh it themselves, while in comparison
 * and arithmetic it becomes the result.
 */
#include "platform/script/vbscript/operators.h"

#include <cmath>

namespace platform::vbscript {

namespace {

using enum Operator;

bool IsWhole(VARTYPE type) { return type == VT_UI1 || type == VT_I2 || type == VT_I4; }

// Answers the type in which two numbers are added or multiplied.
VARTYPE CommonType(VARTYPE a, VARTYPE b) {
  const auto either = [=](VARTYPE type) { return a == type || b == type; };
  // A Single holds whole numbers exactly up to 24 bits, too few for a Long, so the two meet in a
  // Double.
  if (either(VT_R4) && either(VT_I4)) return VT_R8;
  // The strongest type stands first: a Date with a Double gives a Date, a Byte with an Integer an
  // Integer.
  for (const VARTYPE type : {VT_DATE, VT_CY, VT_R8, VT_R4, VT_I4, VT_I2}) {
    if (either(type)) return type;
  }
  return VT_UI1;
}

Value RealOfType(double number, VARTYPE type) {
  if (type == VT_DATE) return Value::Date(number);
  // A result beyond the range of a Single stays a Double, as with 3E38 + 3E38.
  const bool isSingle = type == VT_R4 && std::fabs(number) <= std::numeric_limits<float>::max();
  return isSingle ? Value(number).As(VT_R4) : Value(number);
}

Value Sum(const Value& a, const Value& b, int sign) {
  const VARTYPE type = CommonType(a.Type(), b.Type());
  // Calculated in 64 bits, since 2147483647 + 1 would overflow 32.
  if (IsWhole(type)) return Value::Whole(a.ToLong() + sign * std::int64_t{b.ToLong()}, type);
  if (type == VT_CY) {
    const std::int64_t left = a.ToCurrency().units, right = b.ToCurrency().units;
    CY sum;
    if (sign > 0 ? __builtin_add_overflow(left, right, &sum.units)
                 : __builtin_sub_overflow(left, right, &sum.units)) {
      Fail(kOverflow);
    }
    return sum;
  }
  // The difference of two Dates is a plain number of days, but a Date less a number is still a
  // Date.
  const bool isSpan = sign < 0 && a.Type() == VT_DATE && b.Type() == VT_DATE;
  return RealOfType(a.ToDouble() + sign * b.ToDouble(), isSpan ? VARTYPE{VT_R8} : type);
}

// Units are ten-thousandths, so the raw product is 10000 times too large and can need 128 bits.
// Halves go to the even neighbour: 0.0003 * 0.5 is 3 * 5000 = 15000, which gives 1 with rest 5000,
// and the odd 1 becomes 2. The sign comes from the exact product because the quotient can be 0.
Value ProductOfAmounts(CY a, CY b) {
  constexpr int kUnits = 10000;
  const __int128_t exact = __int128_t{a.units} * b.units;
  __int128_t units = exact / kUnits;
  const int rest = std::abs(static_cast<int>(exact % kUnits));
  if (rest > kUnits / 2 || (rest == kUnits / 2 && units % 2 != 0)) units += exact < 0 ? -1 : 1;
  if (units > INT64_MAX || units < INT64_MIN) Fail(kOverflow);
  return CY{static_cast<std::int64_t>(units)};
}

Value Product(const Value& a, const Value& b) {
  const VARTYPE type = CommonType(a.Type(), b.Type());
  if (IsWhole(type)) return Value::Whole(std::int64_t{a.ToLong()} * b.ToLong(), type);
  const auto isExact = [](const Value& v) { return v.Type() == VT_CY || IsWhole(v.Type()); };
  // Two whole numbers have returned above, so at least one side is Currency here.
  if (isExact(a) && isExact(b)) return ProductOfAmounts(a.ToCurrency(), b.ToCurrency());
  return RealOfType(a.ToDouble() * b.ToDouble(), type == VT_R4 ? VT_R4 : VT_R8);
}

Value Quotient(const Value& a, const Value& b) {
  const double dividend = a.ToDouble(), divisor = b.ToDouble();
  if (divisor == 0) Fail(dividend == 0 ? kOverflow : kDivisionByZero);
  return RealOfType(dividend / divisor, CommonType(a.Type(), b.Type()) == VT_R4 ? VT_R4 : VT_R8);
}

VARTYPE WholeType(const Value& a, const Value& b) {
  const VARTYPE type = CommonType(a.Type(), b.Type());
  return IsWhole(type) ? type : VARTYPE{VT_I4};
}

Value Arithmetic(Operator op, const Value& a, const Value& b) {
  switch (op) {
    case Add: return Sum(a, b, 1);
    case Subtract: return Sum(a, b, -1);
    case Multiply: return Product(a, b);
    case Divide: return Quotient(a, b);
    case Power: {
      const double power = std::pow(a.ToDouble(), b.ToDouble());
      if (std::isnan(power)) Fail(kInvalidArgument);
      return power;
    }
    default: {
      const std::int64_t dividend = a.ToLong(), divisor = b.ToLong();
      if (divisor == 0) Fail(kDivisionByZero);
      return Value::Whole(op == Modulo ? dividend % divisor : dividend / divisor, WholeType(a, b));
    }
  }
}

// Empty passes for a text beside a text, while two Empties are added and compared as numbers.
bool CountsAsText(const Value& value) { return value.IsText() || value.IsEmpty(); }
bool AreTexts(const Value& a, const Value& b) {
  return CountsAsText(a) && CountsAsText(b) && (a.IsText() || b.IsText());
}

Value Joined(const Value& a, const Value& b) {
  if (a.IsNull() && b.IsNull()) return a;
  const Value left = a.IsNull() ? u"" : a.As(VT_BSTR), right = b.IsNull() ? u"" : b.As(VT_BSTR);
  const std::size_t length = left.GetText().size() + right.GetText().size();
  MemoryShare::RequireRoomForText(length);
  std::u16string text;
  text.reserve(length);
  // append returns a reference, from which the text would be copied without the move.
  return std::move(text.append(left.GetText()).append(right.GetText()));
}

std::partial_ordering Order(const Value& a, const Value& b) {
  if (AreTexts(a, b)) return a.As(VT_BSTR).GetText() <=> b.As(VT_BSTR).GetText();
  if (a.IsArray() || b.IsArray()) Fail(kTypeMismatch);
  // One side alone is a text here. false orders before true, which puts the number first, so 10 <
  // "9" holds.
  if (a.IsText() || b.IsText()) return a.IsText() <=> b.IsText();
  const VARTYPE type = CommonType(a.Type(), b.Type());
  // Compared by units, since a Double cannot tell apart some large amounts that differ by one
  // unit.
  if (a.Type() == VT_CY && b.Type() == VT_CY) return a.ToCurrency() <=> b.ToCurrency();
  if (type == VT_R4) return a.As(VT_R4).ToDouble() <=> b.As(VT_R4).ToDouble();
  return a.ToDouble() <=> b.ToDouble();
}

bool Compare(Operator op, std::partial_ordering order) {
  switch (op) {
    case Equal: return order == 0;
    case Unequal: return order != 0;
    case Less: return order < 0;
    case LessOrEqual: return order <= 0;
    case Greater: return order > 0;
    default: return order >= 0;
  }
}

std::int32_t CombineBits(Operator op, std::int32_t a, std::int32_t b) {
  switch (op) {
    case And: return a & b;
    case Or: return a | b;
    case Xor: return a ^ b;
    case Eqv: return ~(a ^ b);
    default: return ~a | b;
  }
}

Value Logic(Operator op, const Value& a, const Value& b) {
  if (a.IsNull() && b.IsNull()) return a;
  if (a.IsNull() || b.IsNull()) {
    // The other side decides when the result is the same whether Null stands for true or false.
    const auto with = [&](bool guess) {
      return Logic(op, a.IsNull() ? guess : a, b.IsNull() ? guess : b);
    };
    // Null And 0 gives 0 for both guesses, so the result is 0. Null And 5 gives 0 and 5, so it is
    // Null.
    const Value result = with(false);
    return result.ToLong() == with(true).ToLong() ? result : Value::Null();
  }
  const Value left = NumberOf(a), right = NumberOf(b);
  const std::int32_t bits = CombineBits(op, left.ToLong(), right.ToLong());
  if (a.Type() == VT_BOOL && b.Type() == VT_BOOL) return bits != 0;
  const VARTYPE type = WholeType(left, right);
  // Eqv and Imp can set bits above a Byte: 1 Eqv 1 is -1, which the mask makes 255.
  return Value::Whole(type == VT_UI1 ? bits & 0xFF : bits, type);
}

bool IsSameObject(const Value& a, const Value& b) {
  // COM gives an object one IUnknown pointer as its identity, while pointers to its other
  // interfaces may differ.
  return QueryFor<IUnknown>(a.GetObject()) == QueryFor<IUnknown>(b.GetObject());
}

}  // namespace

Value NumberOf(const Value& value) {
  if (value.IsEmpty() || value.Type() == VT_BOOL) return value.As(VT_I2);
  const bool isNumber = IsWhole(value.Type()) || (value.Type() >= VT_R4 && value.Type() <= VT_DATE);
  return isNumber ? value : value.As(VT_R8);
}

bool IsTrue(const Value& value) { return !value.IsNull() && value.ToBoolean(); }

// The order of the tests matters. Is comes first, as its operands are objects. Logic and Joined
// come before the test for Null, since they can give a result in spite of it. The test op >= And
// relies on the logical operators standing last in the enum.
Value Apply(Operator op, const Value& left, const Value& right) {
  if (op == Is) return IsSameObject(left, right);
  if (op >= And) return Logic(op, left, right);
  if (op == Concatenate || (op == Add && AreTexts(left, right))) return Joined(left, right);
  if (left.IsNull() || right.IsNull()) return Value::Null();
  if (IsComparison(op)) return Compare(op, Order(left, right));
  return Arithmetic(op, NumberOf(left), NumberOf(right));
}

Value Negate(const Value& value) { return Apply(Subtract, Value::Whole(0), value); }

// Xor with all bits set inverts them: Not 5 is -6. A Boolean stays one beside True, a Byte needs
// 255 to stay a Byte, and Null gives Null because the two guesses in Logic differ.
Value Not(const Value& value) {
  return Logic(Xor, value, value.Type() == VT_UI1 ? Value::Whole(255, VT_UI1) : Value(true));
}

}  // namespace platform::vbscript
