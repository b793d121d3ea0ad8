#include "platform/script/vbscript/executor.h"

#include <algorithm>

#include "platform/script/vbscript/evaluator.h"

namespace platform::vbscript {

namespace {

constexpr std::uintptr_t kMostStack = 2 << 20;

// The outermost running procedure began here; 0 is none.
thread_local std::uintptr_t stackBegin = 0;

std::uintptr_t StackPosition() {
  return reinterpret_cast<std::uintptr_t>(__builtin_frame_address(0));
}

Value Resized(const Value& old, const Indexes& bounds) {
  auto array = std::make_shared<Array>(bounds);
  if (!old.IsArray() || old.GetArray().UpperBounds.empty()) return array;
  const Array& source = old.GetArray();
  const bool keepsShape = source.UpperBounds.size() == bounds.size() &&
                          std::equal(bounds.begin(), bounds.end() - 1, source.UpperBounds.begin());
  if (!keepsShape) Fail(kOutOfRange);
  std::copy_n(source.Items.begin(), std::min(source.Items.size(), array->Items.size()),
              array->Items.begin());
  return array;
}

// Each Do answers the Exit that is on its way out, or Exit::None.
class Executor {
 public:
  Executor(World& world, const Procedure& procedure, std::span<Variable* const> arguments)
      : world_(world), procedure_(procedure), values_(world, procedure, arguments) {
    if (isOutermost_) stackBegin = StackPosition();
  }
  ~Executor() {
    if (isOutermost_) stackBegin = 0;
  }

  Value Run() {
    for (const Declaration& declaration : procedure_.declarations) {
      Attempt(declaration.line, [&] { values_.Declare(declaration); });
    }
    Do(procedure_.body);
    return values_.Result();
  }

 private:
  // Answers false when the work has failed and the script goes on after that.
  template <class Work>
  bool Attempt(int line, const Work& work) {
    line_ = line;
    try {
      work();
      return true;
    } catch (Error& error) {
      if (error.line == 0) {
        error.line = line_;
        error.file = procedure_.file;
      }
      if (!resumesNext_) throw;
      world_.Err->Last = std::move(error);
      return false;
    }
  }

  Exit Do(const Block& block) {
    world_.CountStep();
    Exit exit = Exit::None;
    for (auto statement = block.begin(); statement != block.end() && exit == Exit::None;
         ++statement) {
      world_.CountStep();
      Attempt(statement->line, [&] {
        RequireStack();
        exit = std::visit([this](const auto& action) { return Do(action); }, statement->action);
      });
    }
    return exit;
  }

  Exit Do(Exit exit) { return exit; }

  Exit Do(const Assignment& assignment) {
    Value value = values_.Evaluate(assignment.value);
    if (assignment.isSet && !value.IsObject()) Fail(kObjectRequired);
    values_.Assign(assignment.target, std::move(value), assignment.isSet);
    return Exit::None;
  }

  Exit Do(const Invocation& invocation) {
    values_.Invoke(invocation.call);
    return Exit::None;
  }

  // After a condition that fails, the next statement is the first of its branch.
  Exit Do(const If& choice) {
    for (const Branch& branch : choice.branches) {
      bool holds = true;
      if (!branch.tests.empty()) {
        Attempt(branch.line, [&] { holds = IsTrue(values_.EvaluatePlain(branch.tests[0])); });
      }
      if (holds) return Do(branch.body);
    }
    return Exit::None;
  }

  Exit Do(const Select& select) {
    const Value subject = values_.EvaluatePlain(select.subject);
    const auto matches = [&](const Expression& test) {
      return values_.Equals(select.subject, subject, test);
    };
    for (const Branch& branch : select.branches) {
      line_ = branch.line;
      if (branch.tests.empty() || std::ranges::any_of(branch.tests, matches))
        return Do(branch.body);
    }
    return Exit::None;
  }

  Exit Do(const For& loop) {
    const int line = line_;
    const auto number = [&](const Expression& expression) {
      return NumberOf(values_.EvaluatePlain(expression));
    };
    const Value first = number(loop.first), last = number(loop.last), step = number(loop.step);
    const Operator beyond = step.ToDouble() < 0 ? Operator::Less : Operator::Greater;
    const Place counter{&values_.VariableOf(loop.variable)};
    for (counter.Write(first); !Apply(beyond, counter.Read(), last).ToBoolean();) {
      if (const Exit exit = Do(loop.body); exit != Exit::None) return Past(Exit::For, exit);
      line_ = line;
      counter.Write(Apply(Operator::Add, counter.Read(), step));
    }
    return Exit::None;
  }

  Exit Do(const ForEach& loop) {
    const Value items = World::ItemsOf(values_.Evaluate(loop.collection));
    const Place current{&values_.VariableOf(loop.variable)};
    for (const Value& item : items.GetArray().Items) {
      current.Write(item);
      if (const Exit exit = Do(loop.body); exit != Exit::None) return Past(Exit::For, exit);
    }
    current.Write({});
    return Exit::None;
  }

  Exit Do(const Loop& loop) {
    const auto goesOn = [&] {
      line_ = loop.conditionLine;
      return !loop.condition || IsTrue(values_.EvaluatePlain(*loop.condition)) != loop.isUntil;
    };
    for (bool isFirst = true; (isFirst && loop.isTestedAfter) || goesOn(); isFirst = false) {
      const Exit exit = Do(loop.body);
      if (exit != Exit::None) return loop.isDo ? Past(Exit::Do, exit) : exit;
    }
    return Exit::None;
  }

  // A loop uses up the Exit that is meant for its kind.
  static Exit Past(Exit own, Exit exit) { return exit == own ? Exit::None : exit; }

  // An error leaves the block only on its way out of the procedure, whose objects end with it.
  Exit Do(const With& with) {
    const Value object = values_.Evaluate(with.object);
    if (!object.IsObject()) Fail(kObjectRequired);
    values_.WithObjects.push_back(object);
    const Exit exit = Do(with.body);
    values_.WithObjects.pop_back();
    return exit;
  }

  Exit Do(const ReDim& redim) {
    const Indexes bounds = values_.EvaluateIndexes(redim.upperBounds);
    if (bounds.empty()) Fail(kOutOfRange);
    const Place place{&values_.VariableOf(redim.variable, true)};
    if (place.variable->isFixedArray) Fail(kFixedArray, redim.variable.symbol->name);
    place.Write(Resized(redim.preserves ? place.Read() : Value(), bounds));
    return Exit::None;
  }

  Exit Do(const Erase& erase) {
    Variable& variable = values_.VariableOf(erase.variable);
    const Indexes& bounds = variable.value.GetArray().UpperBounds;
    variable.value = std::make_shared<Array>(variable.isFixedArray ? bounds : Indexes());
    return Exit::None;
  }

  Exit Do(const OnError& onError) {
    resumesNext_ = onError.resumesNext;
    world_.Err->Last = {};
    return Exit::None;
  }

  World& world_;
  const Procedure& procedure_;
  Evaluator values_;
  const bool isOutermost_ = stackBegin == 0;
  int line_ = 0;
  bool resumesNext_ = false;
};

}  // namespace

Value RunProcedure(World& world, const Procedure& procedure, std::span<Variable* const> arguments) {
  return Executor(world, procedure, arguments).Run();
}

void RequireStack() {
  if (stackBegin - StackPosition() > kMostStack && StackPosition() < stackBegin) Fail(kOutOfStack);
}

}  // namespace platform::vbscript
