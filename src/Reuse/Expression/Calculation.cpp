/*
 * Computes the value of a token list from left to right, with one stack for what still waits. Run
 * pushes numbers, + and -, and opening parentheses; Reduce, Close and MultiplyBy bring results
 * into the hand, and PutAside and Take move a value between hand and stack. In 2+3*4 the 2 and the
 * + wait, 3*4 gives 12 in hand, and the last Reduce makes 14.
 */
#include "Reuse/Expression/Calculation.h"

#include <utility>

#include "Reuse/Numbers/TruncateToInteger.h"

namespace ZRReuse {
namespace {

using Kind = CZRExpression::Kind;

// Both tests rely on the order of Kind: the operators come first, with * / % at their end.
bool IsOperator(Kind kind) { return kind <= Kind::Modulo; }
bool BindsTightly(Kind kind) { return kind >= Kind::Multiply && kind <= Kind::Modulo; }

double Remainder(double left, double right) {
  const auto divisor = TruncateToInteger(right);
  // The lowest integer divided by -1 would overflow, and the remainder is 0 for that divisor
  // anyway.
  return divisor == 0 || divisor == -1 ? 0 : TruncateToInteger(left) % divisor;
}

double Apply(double left, Kind operation, double right) {
  switch (operation) {
    case Kind::Plus: return left + right;
    case Kind::Minus: return left - right;
    case Kind::Multiply: return left * right;
    case Kind::Divide: return right == 0 ? 0 : left / right;
    default: return Remainder(left, right);
  }
}

}  // namespace

// + and - first reduce all that stands before them; * / % take their right operand at once,
// or wait for a parenthesis to close.
std::optional<double> Calculation::Run(std::span<const Token> tokens) {
  for (std::size_t i = 0; i < tokens.size(); ++i) {
    const Kind kind = tokens[i].kind;
    if (kind == Kind::Plus || kind == Kind::Minus) {
      // In 10-4-3 the second minus finds 10-4 waiting and makes it 6, so equal ranks go from left
      // to right.
      if (!Reduce()) return std::nullopt;
      PutAside();
      stack_.push_back({kind, 0});
    } else if (BindsTightly(kind)) {
      if (++i == tokens.size()) return std::nullopt;
      if (tokens[i].kind == Kind::Open) {
        PutAside();
        stack_.push_back({kind, 0});
        stack_.push_back({Kind::Open, 0});
      } else {
        MultiplyBy(kind, tokens[i].value);
      }
    } else if (kind == Kind::Close) {
      if (!Close()) return std::nullopt;
    } else {
      stack_.push_back({kind == Kind::Open ? kind : Kind::Number, tokens[i].value});
    }
  }
  if (!stack_.empty() && !Reduce()) return std::nullopt;
  return value_;
}

void Calculation::PutAside() {
  if (std::exchange(inHand_, false)) stack_.push_back({Kind::Number, value_});
}

bool Calculation::Take() {
  if (stack_.back().kind != Kind::Number) return false;
  value_ = stack_.back().value;
  stack_.pop_back();
  return inHand_ = true;
}

// Makes one value of everything back to the nearest opening parenthesis.
bool Calculation::Reduce() {
  if (!inHand_ && !AtStart() && !Take()) return false;
  while (!AtStart()) {
    if (!ApplyWaiting()) return false;
  }
  return true;
}

bool Calculation::ApplyWaiting() {
  const Kind operation = stack_.back().kind;
  if (!inHand_ || !IsOperator(operation)) return false;
  stack_.pop_back();
  if (AtStart()) {  // The operator has no left operand, so it is a sign.
    if (operation == Kind::Minus) value_ = -value_;
    return true;
  }
  const double right = value_;
  if (!Take()) return false;
  value_ = Apply(value_, operation, right);
  return true;
}

bool Calculation::Close() {
  if (!Reduce()) return false;
  // A ')' without a '(' ends here: in 2+3)*4 the 5 stays in hand, and the result is 20.
  if (stack_.empty()) return true;
  stack_.pop_back();
  if (stack_.empty()) return true;
  // In 2*(3+4) the 2 and the * still wait below the parenthesis, and the 7 must be multiplied
  // before a further operator comes.
  if (BindsTightly(stack_.back().kind)) return ApplyWaiting();
  return stack_.back().kind != Kind::Number || Reduce();
}

void Calculation::MultiplyBy(Kind operation, double right) {
  if (!inHand_ && stack_.empty()) {
    value_ = right;
  } else {
    // The left operand is the number pushed last, unless a result is in hand: 12/3*2 gives 4, then
    // 8.
    if (!inHand_) {
      value_ = stack_.back().value;
      stack_.pop_back();
    }
    value_ = Apply(value_, operation, right);
  }
  inHand_ = true;
}

}  // namespace ZRReuse
