#include "platform/script/vbscript/engine.h"

#include <algorithm>
#include <deque>

#include "platform/script/members.h"
#include "platform/script/vbscript/executor.h"
#include "platform/script/vbscript/parser.h"

namespace platform::vbscript {

namespace {

template <class Work>
std::optional<ScriptError> ErrorOf(std::u16string_view file, const Work& work) {
  try {
    work();
    return std::nullopt;
  } catch (const Error& error) {
    return ScriptError{error.description, error.line,
                       error.file.empty() ? std::u16string(file) : error.file};
  } catch (const OutOfSteps&) {
    return ScriptError{u"the script was stopped", 0, std::u16string(file)};
  }
}

class Engine final : public ScriptInterpreter {
 public:
  explicit Engine(VBScriptOptions options) : world_(std::move(options)) {}

  void AddItem(std::u16string_view name, IDispatch* object, bool lendsMembers) override {
    world_.Names.Of(name).global = Variable{.value = Value::Object(object), .isConstant = true};
    if (lendsMembers) world_.Items.emplace_back(object);
  }

  std::optional<ScriptError> Run(std::u16string_view text, std::u16string_view file) override {
    return ErrorOf(file, [&] {
      for (Procedure& parsed : ParseScript(text, file, world_.Names)) {
        const Procedure& procedure = procedures_.emplace_back(std::move(parsed));
        if (procedure.symbol) procedure.symbol->procedure = &procedure;
      }
      RunProcedure(world_, procedures_.back(), {});
    });
  }

  Handler MakeHandler(std::u16string_view body, std::u16string_view file,
                      std::vector<NamedObject> parameters) override {
    std::vector<std::u16string_view> names;
    std::vector<Variable> arguments;
    for (const auto& [name, object] : parameters) {
      names.push_back(name);
      arguments.push_back({Value::Object(object.get())});
    }
    AddSender(*parameters.back().object);
    const auto error =
        ErrorOf(file, [&] { procedures_.push_back(ParseBody(body, file, names, world_.Names)); });
    if (error) return [error] { return error; };
    return
        [this, &procedure = procedures_.back(), arguments] { return Call(procedure, arguments); };
  }

 private:
  // A second sender of the same kind has no names to add.
  void AddSender(IDispatch& sender) {
    const auto isAlike = [&](const auto& other) {
      return &InterfaceOf(*other) == &InterfaceOf(sender);
    };
    if (std::ranges::none_of(world_.Senders, isAlike)) world_.Senders.emplace_back(&sender);
  }

  std::optional<ScriptError> Call(const Procedure& procedure, std::vector<Variable> arguments) {
    struct Turn {
      World& world;
      IDispatch* outerSender;
      ~Turn() { world.PresentSender = outerSender; }
    } const turn{world_, std::exchange(world_.PresentSender, arguments.back().value.GetObject())};
    std::vector<Variable*> passed;
    for (Variable& argument : arguments) passed.push_back(&argument);
    return ErrorOf(procedure.file, [&] { RunProcedure(world_, procedure, passed); });
  }

  World world_;
  // Each procedure stays where it is, since one that was replaced may still be running.
  std::deque<Procedure> procedures_;
};

}  // namespace

}  // namespace platform::vbscript

std::unique_ptr<platform::ScriptInterpreter> platform::CreateVBScriptEngine(
    VBScriptOptions options) {
  return std::make_unique<vbscript::Engine>(std::move(options));
}
