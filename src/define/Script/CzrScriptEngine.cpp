/*
 * Runs event scripts in the report's language and turns their errors into messages for the user.
 * The constructor makes the interpreter and gives it an item that stands for the report. For an
 * event, RunEventScript first sees that the global script has run, then takes the handler from a
 * cache or compiles it, and calls it. Errors come back as values up to that point, where one of
 * them is thrown.
 */
#include "define/Script/CzrScriptEngine.h"

#include "Reuse/Text/AppendInteger.h"
#include "define/Report/CZRReport.h"
#include "define/Script/ElementName.h"
#include "define/Utility/CZRUtility.h"
#include "platform/com/dispatch_object.h"
#include "platform/script/engine.h"
#include "platform/script/vbscript/engine.h"
#include "type_library.h"
#include "user_texts.h"

namespace ZRDefine {

using platform::ComPtr;
using platform::ScriptError;
using platform::ScriptInterpreter;

namespace {

// Scripts see this in place of the report. The report owns them, so they must not hold it in turn.
class ReportItem final : public platform::DispatchObject {
 public:
  explicit ReportItem(CZRReport& report) : DispatchObject(IZorbelReport::info), report_(&report) {}

 private:
  // The caller gets the report's own interface, and so holds the report itself and not this item.
  HRESULT QueryInterface(const IID& id, void** result) override {
    return report_ ? report_->QueryInterface(id, result) : E_NOINTERFACE;
  }
  HRESULT Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                 VARIANT* result) override {
    // This reference keeps the report alive during the call, even if the script releases the last
    // other one. Once the report is gone, calls fail.
    const ComPtr<CZRReport> report(report_.get());
    return report ? report->Dispatch()->Invoke(member, flags, arguments, result) : E_FAIL;
  }

  const platform::WeakPtr<CZRReport> report_;
};

std::unique_ptr<ScriptInterpreter> CreateEngine(ZRScriptType language) {
  if (language == zrstVBScript) {
    return platform::CreateVBScriptEngine({[](auto text) { CZRUtility::Alert(text); }});
  }
  // The exception leaves the constructor of CzrScriptEngine, so no engine exists for an unknown
  // language.
  if (language != zrstJScript) throw ZRReuse::CZRException(TextId::NoScriptEngine);
  return std::make_unique<platform::ScriptEngine>(
      platform::ScriptOptions{.createObject = {}, .interfaces = AllInterfaces()});
}

}  // namespace

CzrScriptEngine::CzrScriptEngine(CZRReport& report)
    : report_(report),
      reportItem_(ComPtr<IDispatch>::Adopt(new ReportItem(report))),
      engine_(CreateEngine(report.ScriptType)) {
  engine_->AddItem(u"Report", reportItem_.get(), true);
}

void CzrScriptEngine::RunEventScript(const EventScript& script) {
  auto error = RunGlobalScript();
  // The handler runs even if the global script failed. When both fail, the global script's error
  // is the one reported, as the likely cause of the other.
  const auto eventError = HandlerOf(script)();
  if (!error) error = eventError;
  if (!error) return;
  // A handler can fail inside a function of the global script, so the error's file decides. An
  // error in FormatScript of a control named Total is reported as "Total.FormatScript", one in the
  // global script as "GlobalScript" without a sender.
  const bool isGlobal = !error->file.empty() && error->file != script.name;
  std::u16string name, line;
  if (script.sender && !isGlobal) name = NameOfElement(*script.sender) + u'.';
  name += isGlobal ? error->file : script.name;
  ZRReuse::AppendInteger(line, error->line);
  throw ZRReuse::CZRException(TextId::ScriptFailed, {name, line, error->description});
}

std::optional<ScriptError> CzrScriptEngine::RunGlobalScript() {
  // The flag is set before the run, so a global script that fails, or that raises events itself,
  // is not started again.
  if (std::exchange(globalScriptRan_, true)) return std::nullopt;
  return engine_->Run(report_.GlobalScript, u"GlobalScript");
}

const ScriptInterpreter::Handler& CzrScriptEngine::HandlerOf(const EventScript& script) {
  const Key key{script.sender, script.name};
  // The key leaves out the script's text, so a text changed after the first run does not replace
  // the compiled handler.
  if (const auto known = handlers_.find(key); known != handlers_.end()) return known->second;
  std::vector<platform::NamedObject> parameters{{u"Report", reportItem_}};
  if (script.sender) parameters.push_back({u"Sender", script.sender->Dispatch()});
  auto handler = engine_->MakeHandler(script.text, script.name, std::move(parameters));
  // A std::map keeps its elements in place, so the reference stays valid while other handlers are
  // added.
  return handlers_.emplace(key, std::move(handler)).first->second;
}

}  // namespace ZRDefine
