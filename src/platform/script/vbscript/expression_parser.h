// Reads the expressions of one procedure, and gives each name that it meets a slot there.
#pragma once

#include "platform/script/vbscript/tokens.h"
#include "platform/script/vbscript/tree.h"

namespace platform::vbscript {

// Counts one level of nesting while it lives, and refuses more than a stack could hold.
class Nesting {
 public:
  Nesting(int& depth, const Tokens& tokens);
  Nesting(const Nesting&) = delete;
  Nesting& operator=(const Nesting&) = delete;
  ~Nesting() { --depth_; }

 private:
  int& depth_;
};

class ExpressionParser {
 public:
  ExpressionParser(Tokens& tokens, Symbols& symbols) : tokens_(tokens), symbols_(symbols) {}

  Expression Read() { return ReadOperation(0); }
  Expression ReadName() { return NameOf(tokens_.ExpectName()); }
  Expression NameOf(std::u16string_view name);
  // Reads a name with the members and arguments behind it, as in a.b(1).c.
  Expression ReadChain();
  // Reads what follows a chain in a statement without Call, whose arguments have no parentheses.
  Expression ReadCallOf(Expression chain);
  std::vector<Expression> ReadList();  // Reads up to the closing parenthesis, and takes that too.

  bool IsAtStatementEnd() const;
  std::size_t SlotCount() const { return slots_.size(); }

  int Depth = 0;

 private:
  Expression ReadOperation(int lowestLevel);
  Expression ReadOperand();
  Expression ReadLinks(Expression chain);
  void ReadArguments(std::vector<Expression>& arguments);
  Expression Make(Expression::Kind kind, std::vector<Expression> operands) const;
  Expression Wrap(Expression::Kind kind, Expression operand) const;

  Tokens& tokens_;
  Symbols& symbols_;
  std::map<const Symbol*, std::size_t> slots_;
  // The last opening parenthesis of the last chain stands at this position.
  std::size_t lastList_ = 0;
};

}  // namespace platform::vbscript
