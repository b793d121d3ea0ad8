// One running call of a procedure: its variables, and the expressions and assignments among them.
//
// A name means the first of these that exists: a local variable, a global one, a procedure, a
// function or constant of the language, a member that an object lends. Else it is a new variable.
#pragma once

#include "platform/script/vbscript/world.h"

namespace platform::vbscript {

// What an expression stands for: a variable, an element inside of one, or just a value.
struct Place {
  Variable* variable = nullptr;
  std::vector<Indexes> path{};  // The path leads through the arrays in the variable.
  Value value{};                // The value counts only when there is no variable.

  Value Read() const;
  void Write(Value newValue) const;
};

class Evaluator {
 public:
  // The variables of the arguments must outlive this object.
  Evaluator(World& world, const Procedure& procedure, std::span<Variable* const> arguments);

  Value Evaluate(const Expression& expression);
  Value EvaluatePlain(const Expression& expression) { return world_.Plain(Evaluate(expression)); }
  Indexes EvaluateIndexes(std::span<const Expression> expressions);
  // Runs a statement that is a call. A bare name must be something that can be called.
  void Invoke(const Expression& call);
  // Compares as "=" does, the first value being that of the first expression.
  bool Equals(const Expression& first, const Value& value, const Expression& second);

  // Without Set, a variable takes the value of an object's default member.
  void Assign(const Expression& target, Value value, bool isSet = true);
  // Gives the variable of a name, which is made when there is none.
  Variable& VariableOf(const Expression& name, bool declares = false);
  void Declare(const Declaration& declaration);

  Value Result() const {
    return procedure_.resultSlot ? own_[*procedure_.resultSlot].value : Value();
  }

  std::vector<Value> WithObjects;  // The object of the innermost With is the last.

 private:
  using Expressions = std::span<const Expression>;

  Variable* FindVariable(const Expression& name) const;
  Variable& AddVariable(const Expression& name);
  Place Resolve(const Expression& expression);
  Place ResolveCall(const Expression& callee, Expressions arguments);
  std::optional<Value> CallByName(Symbol& name, Expressions arguments);
  Value CallProcedure(const Procedure& procedure, Expressions arguments);
  Value CallMember(const BoundMember& member, Expressions arguments);
  std::vector<Value> EvaluateAll(Expressions expressions);
  Value EvaluateBinary(const Expression& expression);
  std::optional<BoundMember> FindAssignedMember(const Expression& target);

  World& world_;
  const Procedure& procedure_;
  std::vector<Variable> own_;      // There is one for each slot.
  std::vector<Variable*> locals_;  // A slot whose name is no local variable has null.
};

}  // namespace platform::vbscript
