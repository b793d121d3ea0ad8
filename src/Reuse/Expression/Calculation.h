// One pass over the tokens of an expression. The value that was computed last is "in hand"; what
// stands to its left and still waits lies on a stack.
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

  // Answers nothing when the tokens are no expression, whatever their values are.
  std::optional<double> Run(std::span<const Token> tokens);

 private:
  bool AtStart() const { return stack_.empty() || stack_.back().kind == Kind::Open; }
  void PutAside();
  bool Take();
  bool Reduce();
  bool ApplyWaiting();
  bool Close();
  void MultiplyBy(Kind operation, double right);

  std::vector<WorkItem>& stack_;
  double value_ = 0;
  bool inHand_ = false;
};

}  // namespace ZRReuse
