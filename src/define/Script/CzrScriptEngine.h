// Runs the scripts of a report's template, in JScript or VBScript.
//
// Such a script reaches the whole object model, its files and web addresses included, but makes no
// other objects and reads no memory. It knows the report as Report and the element whose event it
// handles as Sender; both lend their members to its global scope.
#pragma once

#include <map>

#include "platform/com/object.h"
#include "platform/script/interpreter.h"

namespace ZRDefine {

class CZRReport;

struct EventScript {
  const platform::Text& text;
  std::u16string_view name;  // of the property that holds it; stays
  platform::Object* sender = nullptr;
};

class CzrScriptEngine {
 public:
  // Throws when the report's scripts are in a language that nothing runs.
  explicit CzrScriptEngine(CZRReport& report);

  // Throws the user's message about an error in the script, or in the report's global script, which
  // runs before the first one. Each sender's script is read once.
  void RunEventScript(const EventScript& script);

 private:
  using Key = std::pair<const platform::Object*, std::u16string_view>;

  std::optional<platform::ScriptError> RunGlobalScript();
  const platform::ScriptInterpreter::Handler& HandlerOf(const EventScript& script);

  CZRReport& report_;
  const platform::ComPtr<IDispatch> reportItem_;
  const std::unique_ptr<platform::ScriptInterpreter> engine_;
  bool globalScriptRan_ = false;
  std::map<Key, platform::ScriptInterpreter::Handler> handlers_;  // they keep their senders
};

}  // namespace ZRDefine
