// One pass over the tokens of an expression.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Reuse/Expression/CZRExpression.h"

namespace ZRReuse {

class Calculation {
 public:
  using Kind = CZRExpression::Kind;
  using Token = CZRExpression::Token;
  using WorkItem = CZRExpression::WorkItem;

  explicit Calculation(std::vector<WorkItem>& stack) : stack_(stack) { stack_.clear(); }

  // None when the tokens are no expression, whatever their values.
  std::optional<double> Run(std::span<const Token> tokens);

 private:
  bool AtStart() const { return stack_.empty() || stack_.back().kind == Kind::Open; }
  void PutAside();
  bool Take();
  bool Reduce();
  bool ApplyWaiting();
  bool Close();
  void MultiplyBy(Kind operation, double right);

  std::vector<WorkItem>& stack_;  // what stands to the left of the value in hand
  double value_ = 0;
  bool inHand_ = false;
};

}  // namespace ZRReuse
