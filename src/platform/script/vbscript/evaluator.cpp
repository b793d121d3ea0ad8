#include "platform/script/vbscript/evaluator.h"

#include "platform/script/vbscript/builtins.h"
#include "platform/script/vbscript/executor.h"

namespace platform::vbscript {

namespace {

// Literals and the results of the language's own functions have a type that the author knows.
bool HasKnownType(const Expression& expression) {
  if (expression.kind == Expression::Parentheses) return HasKnownType(expression.operands[0]);
  if (expression.kind != Expression::Call) return expression.kind == Expression::Literal;
  const Expression& callee = expression.operands[0];
  return callee.kind == Expression::Name && callee.symbol->builtin && !callee.symbol->global;
}

// When a number is compared with a text, the side of unknown type takes that of the other side.
void MatchTypes(const Expression& first, Value& a, const Expression& second, Value& b) {
  if (a.IsText() == b.IsText()) return;
  if (a.IsText()) return MatchTypes(second, b, first, a);
  if (a.IsEmpty() || a.IsNull()) return;
  if (a.Type() == VT_DATE && HasKnownType(second) && !b.GetText().empty()) {
    b = b.As(VT_DATE);
  } else if (HasKnownType(first)) {
    b = b.As(a.Type() == VT_BOOL || a.Type() == VT_DATE ? a.Type() : VARTYPE{VT_R8});
  } else if (HasKnownType(second)) {
    a = a.As(VT_BSTR);
  }
}

}  // namespace

Value Place::Read() const {
  if (!variable) return value;
  const Value* at = &variable->value;
  for (const Indexes& indexes : path)
    at = &at->GetArray().Items[at->GetArray().PositionOf(indexes)];
  return *at;
}

void Place::Write(Value newValue) const {
  if (!variable || variable->isConstant) Fail(kIllegalAssignment);
  if (path.empty() && variable->isFixedArray) Fail(kTypeMismatch);
  Value* at = &variable->value;
  for (const Indexes& indexes : path) {
    Array& array = at->ChangeArray();
    at = &array.Items[array.PositionOf(indexes)];
  }
  std::swap(*at, newValue);  // The old value ends last, since an object's end may run scripts.
}

Evaluator::Evaluator(World& world, const Procedure& procedure, std::span<Variable* const> arguments)
    : world_(world),
      procedure_(procedure),
      own_(procedure.slotCount),
      locals_(procedure.slotCount) {
  if (procedure.resultSlot) locals_[*procedure.resultSlot] = &own_[*procedure.resultSlot];
  for (std::size_t i = 0; i < arguments.size(); ++i)
    locals_[procedure.parameters[i].slot] = arguments[i];
}

// --- variables -----------------------------------------------------------------------------------

Variable* Evaluator::FindVariable(const Expression& name) const {
  if (locals_[name.slot]) return locals_[name.slot];
  return name.symbol->global ? &*name.symbol->global : nullptr;
}

Variable& Evaluator::AddVariable(const Expression& name) {
  if (!procedure_.isGlobal) return *(locals_[name.slot] = &own_[name.slot]);
  return name.symbol->global ? *name.symbol->global : name.symbol->global.emplace();
}

Variable& Evaluator::VariableOf(const Expression& name, bool declares) {
  if (Variable* variable = FindVariable(name)) return *variable;
  const Symbol& symbol = *name.symbol;
  if (symbol.procedure || symbol.builtin || symbol.constant) Fail(kIllegalAssignment, symbol.name);
  if (procedure_.isExplicit && !declares) Fail(kUndefinedVariable, symbol.name);
  return AddVariable(name);
}

void Evaluator::Declare(const Declaration& declaration) {
  const auto& bounds = declaration.upperBounds;
  Variable& variable = AddVariable(declaration.name);
  if (declaration.constant) variable = {.value = *declaration.constant, .isConstant = true};
  if (bounds)
    variable = {.value = std::make_shared<Array>(*bounds), .isFixedArray = !bounds->empty()};
}

// --- expressions ---------------------------------------------------------------------------------

Value Evaluator::Evaluate(const Expression& expression) {
  RequireStack();
  const auto& operands = expression.operands;
  switch (expression.kind) {
    case Expression::Literal: return expression.value;
    case Expression::Name:
    case Expression::Call: return Resolve(expression).Read();
    case Expression::Member:
      return world_.Call(World::Find(Evaluate(operands[0]), *expression.symbol));
    case Expression::WithObject:
      if (WithObjects.empty()) Fail(kObjectRequired, u"With");
      return WithObjects.back();
    case Expression::Missing: return Value::FromVariant({VT_ERROR, {}});
    case Expression::Parentheses: return Evaluate(operands[0]);
    case Expression::Negation: return Negate(EvaluatePlain(operands[0]));
    case Expression::Inversion: return Not(EvaluatePlain(operands[0]));
    case Expression::Binary: return EvaluateBinary(expression);
    case Expression::New: break;
  }
  Fail(kNotSupported, expression.symbol->name);
}

Value Evaluator::EvaluateBinary(const Expression& expression) {
  const Expression &first = expression.operands[0], &second = expression.operands[1];
  const bool takesObjects = expression.op == Operator::Is;
  Value a = takesObjects ? Evaluate(first) : EvaluatePlain(first);
  Value b = takesObjects ? Evaluate(second) : EvaluatePlain(second);
  if (IsComparison(expression.op)) MatchTypes(first, a, second, b);
  return Apply(expression.op, a, b);
}

bool Evaluator::Equals(const Expression& first, const Value& value, const Expression& second) {
  Value a = value, b = EvaluatePlain(second);
  MatchTypes(first, a, second, b);
  return IsTrue(Apply(Operator::Equal, a, b));
}

std::vector<Value> Evaluator::EvaluateAll(Expressions expressions) {
  std::vector<Value> values;
  values.reserve(expressions.size());
  for (const Expression& expression : expressions) values.push_back(Evaluate(expression));
  return values;
}

Indexes Evaluator::EvaluateIndexes(Expressions expressions) {
  Indexes indexes;
  for (const Expression& index : expressions) indexes.push_back(EvaluatePlain(index).ToLong());
  return indexes;
}

Place Evaluator::Resolve(const Expression& expression) {
  if (expression.kind == Expression::Call) {
    return ResolveCall(expression.operands[0], Expressions(expression.operands).subspan(1));
  }
  if (expression.kind != Expression::Name) return {.value = Evaluate(expression)};
  if (!FindVariable(expression)) {
    if (auto result = CallByName(*expression.symbol, {})) return {.value = std::move(*result)};
  }
  return {&VariableOf(expression)};
}

// --- calls ---------------------------------------------------------------------------------------

void Evaluator::Invoke(const Expression& call) {
  call.kind == Expression::Name ? ResolveCall(call, {}) : Resolve(call);
}

Place Evaluator::ResolveCall(const Expression& callee, Expressions arguments) {
  RequireStack();
  if (callee.kind == Expression::Member) {
    return {.value =
                CallMember(World::Find(Evaluate(callee.operands[0]), *callee.symbol), arguments)};
  }
  // Inside a Function its name is the result, unless arguments follow.
  if (callee.kind == Expression::Name &&
      (!FindVariable(callee) || callee.slot == procedure_.resultSlot)) {
    auto result = CallByName(*callee.symbol, arguments);
    if (!result)
      throw Error{kTypeMismatch, u"'" + callee.symbol->name + u"' is no procedure or array"};
    return {.value = std::move(*result)};
  }
  Place place = Resolve(callee);
  if (const Value called = place.Read(); !called.IsArray()) {
    if (!called.IsObject() && callee.symbol) Fail(kTypeMismatch, callee.symbol->name);
    return {.value = CallMember(World::FindDefault(called), arguments)};
  }
  if (arguments.empty()) return place;
  Indexes indexes = EvaluateIndexes(arguments);
  if (place.variable) {
    place.path.push_back(std::move(indexes));
    return place;
  }
  const Array& array = place.value.GetArray();
  return {.value = array.Items[array.PositionOf(indexes)]};
}

std::optional<Value> Evaluator::CallByName(Symbol& name, Expressions arguments) {
  if (name.procedure) return CallProcedure(*name.procedure, arguments);
  if (name.builtin) return CallBuiltin(*name.builtin, world_, EvaluateAll(arguments));
  if (name.constant && arguments.empty()) return name.constant;
  if (const auto lent = world_.FindLent(name)) return CallMember(*lent, arguments);
  return std::nullopt;
}

// A variable is passed itself. An element is passed as a copy and stored again afterwards, since
// the procedure may give its array other bounds meanwhile.
Value Evaluator::CallProcedure(const Procedure& procedure, Expressions arguments) {
  if (arguments.size() != procedure.parameters.size())
    Fail(kWrongArgumentCount, procedure.symbol->name);
  std::vector<Variable> copies(arguments.size());
  std::vector<Variable*> passed;
  std::vector<std::pair<Place, const Variable*>> elements;
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    Place place = Resolve(arguments[i]);
    const bool isShared =
        !procedure.parameters[i].isByValue && place.variable && !place.variable->isConstant;
    if (isShared && place.path.empty()) {
      passed.push_back(place.variable);
      continue;
    }
    copies[i].value = place.Read();
    passed.push_back(&copies[i]);
    if (isShared) elements.emplace_back(std::move(place), &copies[i]);
  }
  Value result = RunProcedure(world_, procedure, passed);
  for (const auto& [place, copy] : elements) place.Write(copy->value);
  return result;
}

Value Evaluator::CallMember(const BoundMember& bound, Expressions arguments) {
  std::vector<Value> values = EvaluateAll(arguments);
  Value result = world_.Call(bound, values);
  const auto parameters = bound.member->parameters;
  for (std::size_t i = 0; i < std::min(parameters.size(), arguments.size()); ++i) {
    if (parameters[i].out && arguments[i].kind == Expression::Name) Assign(arguments[i], values[i]);
  }
  return result;
}

// --- assignments ---------------------------------------------------------------------------------

std::optional<BoundMember> Evaluator::FindAssignedMember(const Expression& target) {
  if (target.kind == Expression::Member)
    return World::Find(Evaluate(target.operands[0]), *target.symbol);
  if (target.kind != Expression::Name || FindVariable(target)) return std::nullopt;
  const Symbol& name = *target.symbol;
  return name.procedure || name.builtin || name.constant ? std::nullopt
                                                         : world_.FindLent(*target.symbol);
}

void Evaluator::Assign(const Expression& target, Value value, bool isSet) {
  const bool isIndexed = target.kind == Expression::Call;
  const Expression& base = isIndexed ? target.operands[0] : target;
  const Expressions indexes = isIndexed ? Expressions(target.operands).subspan(1) : Expressions();
  if (const auto member = FindAssignedMember(base)) {
    return world_.Put(*member, EvaluateAll(indexes), std::move(value));
  }
  Place place = base.kind == Expression::Name ? Place{&VariableOf(base)} : Resolve(base);
  if (isIndexed) {
    if (!place.Read().IsArray()) {
      const BoundMember member = World::FindDefault(place.Read());
      return world_.Put(member, EvaluateAll(indexes), std::move(value));
    }
    place.path.push_back(EvaluateIndexes(indexes));
  }
  place.Write(isSet ? std::move(value) : world_.Plain(std::move(value)));
}

}  // namespace platform::vbscript
