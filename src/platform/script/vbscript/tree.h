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
  bool isFixedArray = false;  // Dim gave it its bounds
};

// A name, with all that it means outside of procedures. Each spelling of it is the same symbol.
struct Symbol {
  std::u16string name;
  std::optional<Variable> global;
  const Procedure* procedure = nullptr;
  const Builtin* builtin = nullptr;
  std::optional<Value> constant;                              // one of the language, such as vbCrLf
  std::map<const InterfaceInfo*, const MemberInfo*> members;  // those that were looked up
};

class Symbols {
 public:
  Symbol& Of(std::u16string_view name);  // the symbol stays where it is

 private:
  std::map<std::u16string, Symbol, NameLess> symbols_;
};

struct Expression {
  enum Kind {
    Literal,
    Name,
    Member,      // of the only operand
    Call,        // of the first operand with the others; it also indexes an array
    WithObject,  // what stands before a leading dot
    Missing,     // an argument that is left out
    Parentheses,
    Negation,
    Inversion,
    Binary,
    New,
  };
  Kind kind = Missing;
  std::vector<Expression> operands{};
  Symbol* symbol = nullptr;
  std::size_t slot = 0;  // where the procedure keeps the variable of a Name
  Operator op = Operator::Add;
  Value value{};
  int height = 1;  // of the tree below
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
  std::vector<Expression> tests;  // none for Else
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
  bool isDo = true;  // Exit Do does not end a While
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
  std::optional<Indexes> upperBounds{};  // of an array; ReDim gives those of an empty list
  std::optional<Value> constant{};
};

struct Parameter {
  std::size_t slot = 0;
  bool isByValue = false;
};

struct Procedure {
  std::u16string file;
  bool isExplicit = false;  // names must be declared
  bool isGlobal = false;    // it is the text outside of procedures, whose variables are global
  Symbol* symbol = nullptr;
  std::optional<std::size_t> resultSlot{};  // of a Function
  std::vector<Parameter> parameters{};
  std::vector<Declaration> declarations{};
  std::size_t slotCount = 0;
  Block body{};
};

}  // namespace platform::vbscript
