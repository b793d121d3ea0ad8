// A VBScript as the parser leaves it. The tree never changes afterwards.
#pragma once

#include <map>
#include <optional>

#include "platform/com/type_info.h"
#include "platform/script/vbscript/operators.h"
#include "platform/text/locale.h"

namespace platform::vbscript {

struct Builtin;
struct Procedure;

struct Variable {
  Value value;
  bool isConstant = false;
  bool isFixedArray = false;  // Dim has given the array its bounds.
};

// A name, with all that it means outside of procedures. Each spelling of it is the same symbol.
struct Symbol {
  std::u16string name;
  std::optional<Variable> global;
  const Procedure* procedure = nullptr;
  const Builtin* builtin = nullptr;
  std::optional<Value> constant;  // It is a constant of the language, such as vbCrLf.
  // The members of this name that were looked up are kept here.
  std::map<const InterfaceInfo*, const MemberInfo*> members;
};

class Symbols {
 public:
  Symbol& Of(std::u16string_view name);  // A symbol never moves.

 private:
  std::map<std::u16string, Symbol, NameLess> symbols_;
};

struct Expression {
  enum Kind {
    Literal,
    Name,
    Member,      // It names a member of the only operand.
    Call,        // It calls or indexes the first operand with the others.
    WithObject,  // It is the unwritten object before a leading dot.
    Missing,     // It is an argument that is left out.
    Parentheses,
    Negation,
    Inversion,
    Binary,
    New,
  };
  Kind kind = Missing;
  std::vector<Expression> operands{};
  Symbol* symbol = nullptr;
  std::size_t slot = 0;  // The procedure keeps the variable of a Name in this slot.
  Operator op = Operator::Add;
  Value value{};
  int height = 1;  // The tree from this node down is so high.
};

struct Statement;
using Block = std::vector<Statement>;

struct Assignment {
  Expression target, value;
  bool isSet = false;
};
struct Invocation {
  Expression call;
};
struct Branch {
  int line = 0;
  std::vector<Expression> tests;  // An Else has no tests.
  Block body;
};
struct If {
  std::vector<Branch> branches;
};
struct Select {
  Expression subject;
  std::vector<Branch> branches;
};
struct For {
  Expression variable, first, last, step;
  Block body;
};
struct ForEach {
  Expression variable, collection;
  Block body;
};
struct Loop {
  bool isDo = true;  // It is false for a While, which Exit Do does not end.
  std::optional<Expression> condition;
  int conditionLine = 0;
  bool isUntil = false, isTestedAfter = false;
  Block body;
};
struct With {
  Expression object;
  Block body;
};
enum class Exit { None, Do, For, Procedure };
struct ReDim {
  Expression variable;
  std::vector<Expression> upperBounds;
  bool preserves = false;
};
struct Erase {
  Expression variable;
};
struct OnError {
  bool resumesNext = false;
};

struct Statement {
  int line = 0;
  std::variant<Assignment, Invocation, If, Select, For, ForEach, Loop, With, Exit, ReDim, Erase,
               OnError>
      action;
};

// Dim and Const take effect when their procedure begins, wherever they stand in it.
struct Declaration {
  Expression name;
  int line = 0;
  // Only an array has bounds. An empty list leaves them to ReDim.
  std::optional<Indexes> upperBounds{};
  std::optional<Value> constant{};
};

struct Parameter {
  std::size_t slot = 0;
  bool isByValue = false;
};

struct Procedure {
  std::u16string file;
  bool isExplicit = false;  // Names must be declared.
  bool isGlobal = false;    // It is the text outside of procedures, whose variables are global.
  Symbol* symbol = nullptr;
  std::optional<std::size_t> resultSlot{};  // Only a Function has a result.
  std::vector<Parameter> parameters{};
  std::vector<Declaration> declarations{};
  std::size_t slotCount = 0;
  Block body{};
};

}  // namespace platform::vbscript
