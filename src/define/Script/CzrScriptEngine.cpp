#include "define/Script/CzrScriptEngine.h"

#include "Reuse/Utility/AppendInteger.h"
#include "define/Report/CZRReport.h"
#include "platform/com/dispatch_object.h"

namespace ZRDefine {

using platform::ComPtr;
using platform::ScriptError;

constexpr std::uint32_t kNoScriptEngine = 26031;
constexpr std::uint32_t kScriptFailed = 26032;

namespace {

// The report in its own scripts, which it owns: they must not keep it.
class ReportItem final : public platform::DispatchObject {
 public:
  explicit ReportItem(CZRReport& report) : DispatchObject(IZorbelReport::info), report_(&report) {}

 private:
  HRESULT QueryInterface(const IID& id, void** result) override {
    return report_ ? report_->QueryInterface(id, result) : E_NOINTERFACE;
  }
  HRESULT Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                 VARIANT* result) override {
    const ComPtr<CZRReport> report(report_.get());
    return report ? report->Dispatch()->Invoke(member, flags, arguments, result) : E_FAIL;
  }

  const platform::WeakPtr<CZRReport> report_;
};

}  // namespace

CzrScriptEngine::CzrScriptEngine(CZRReport& report)
    : report_(report), reportItem_(ComPtr<IDispatch>::Adopt(new ReportItem(report))) {
  if (report.ScriptType != zrstJScript) throw ZRReuse::CZRException(kNoScriptEngine);
  engine_.AddItem(u"Report", reportItem_.get(), true);
}

void CzrScriptEngine::RunEventScript(const EventScript& script) {
  auto error = RunGlobalScript();
  const EventFunction& function = FunctionOf(script);
  const auto eventError =
      function.error ? function.error : engine_.Call(function.name, function.arguments);
  if (!error) error = eventError;
  if (!error) return;
  std::u16string line;
  ZRReuse::AppendInteger(line, error->line);
  throw ZRReuse::CZRException(
      kScriptFailed, {error->file.empty() ? script.name : error->file, line, error->description});
}

std::optional<ScriptError> CzrScriptEngine::RunGlobalScript() {
  if (std::exchange(globalScriptRan_, true)) return std::nullopt;
  return engine_.Run(report_.GlobalScript, u"GlobalScript");
}

const CzrScriptEngine::EventFunction& CzrScriptEngine::FunctionOf(const EventScript& script) {
  const auto number = functions_.size();
  const auto [entry, added] = functions_.try_emplace({script.sender, script.name});
  EventFunction& function = entry->second;
  if (!added) return function;

  function.name = u"_f_";
  ZRReuse::AppendInteger(function.name, number);
  function.arguments.emplace_back(reportItem_.get());
  std::u16string text = u"function " + function.name + u"(Report";
  if (script.sender) {
    function.arguments.emplace_back(script.sender->Dispatch());
    engine_.AddItem(u"_v" + function.name, script.sender->Dispatch(), true);
    text += u",Sender";
  }
  // The script's lines keep their numbers.
  text += u"){";
  text += script.text.view();
  text += u"\n}";
  function.error = engine_.Run(text, script.name);
  return function;
}

}  // namespace ZRDefine
