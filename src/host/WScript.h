// The object `WScript` of a script: its output, arguments, events, windows and end.
#pragma once

#include <vector>

#include "platform/com/dispatch_object.h"
#include "platform/com/pointer.h"
#include "platform/com/variant.h"
#include "platform/script/engine.h"

class ShownControl;

class WScript final : public platform::DispatchObject {
 public:
  WScript(platform::ScriptEngine& engine, std::vector<std::u16string> arguments);
  ~WScript() override;

  // It holds the code once the script has called Quit.
  std::optional<int> exitCode;

 private:
  HRESULT Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                 VARIANT* result) override;
  HRESULT Quit(const DISPPARAMS& arguments);
  HRESULT ShowControl(const DISPPARAMS& arguments);

  platform::ScriptEngine& engine_;
  const platform::ComPtr<IDispatch> arguments_;
  std::vector<platform::ComPtr<ShownControl>> shown_;
};
