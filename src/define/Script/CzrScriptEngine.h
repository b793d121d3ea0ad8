// Runs the scripts of a report's template, in JScript on Duktape, or in VBScript on the interpreter
// in platform/script/vbscript/.
//
// Such a script reaches the whole object model, its files and web addresses included, but makes no
// other objects and reads no memory. It knows the report as Report and the element whose event it
// handles as Sender; both lend their members to its global scope.
#pragma once

#include <map>

#include "platform/com/object.h"
#include "platform/com/text.h"
#include "platform/script/interpreter.h"

namespace ZRDefine {

class CZRReport;

struct EventScript {
  const platform::Text& text;
  std::u16string_view name;  // It names the script's property and must outlive the engine.
  platform::Object* sender = nullptr;
  bool choosesRecord = false;  // The records stay where the event's handlers leave them.
};

class CzrScriptEngine {
 public:
  // Throws when the report's scripts are in a language that nothing runs.
  explicit CzrScriptEngine(CZRReport& report);

  // Runs the script, and before the first one the report's global script. An error in either is
  // thrown as the user's message. Each sender's script is compiled only once.
  void RunEventScript(const EventScript& script);

 private:
  using Key = std::pair<const platform::Object*, std::u16string_view>;

  std::optional<platform::ScriptError> RunGlobalScript();
  const platform::ScriptInterpreter::Handler& HandlerOf(const EventScript& script);

  CZRReport& report_;
  const platform::ComPtr<IDispatch> reportItem_;
  const std::unique_ptr<platform::ScriptInterpreter> engine_;
  bool globalScriptRan_ = false;
  // A handler holds its sender, so no other object can get the address in its key.
  std::map<Key, platform::ScriptInterpreter::Handler> handlers_;
};

}  // namespace ZRDefine
