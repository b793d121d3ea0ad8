// What a report needs of a script language. An interpreter is used on one thread, and objects may
// call back into it while it runs.
//
// engine.h is the interpreter for JScript, over Duktape, and vbscript/engine.h the one for
// VBScript. members.h and dates.h hold what they share.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/com/abi.h"
#include "platform/com/pointer.h"

namespace platform {

struct ScriptError {
  std::u16string description;
  int line = 0;  // The line counts from 1, and is 0 when it is unknown.
  std::u16string file;
};

struct NamedObject {
  std::u16string_view name;
  ComPtr<IDispatch> object;
};

class ScriptInterpreter {
 public:
  // A handler may be called as long as the interpreter lives.
  using Handler = std::function<std::optional<ScriptError>()>;

  virtual ~ScriptInterpreter() = default;

  // Makes an object known by name. One that lends its members puts them into the global scope,
  // where the script's own names and objects added earlier go first.
  virtual void AddItem(std::u16string_view name, IDispatch* object, bool lendsMembers = false) = 0;

  // Runs a text at once; what it declares stays. The file is only named in errors.
  virtual std::optional<ScriptError> Run(std::u16string_view text,
                                         std::u16string_view file = {}) = 0;

  // Reads a text once, as the body of a procedure that the handler calls with these objects. An
  // error in the text is the answer of every call. The last object is the sender: from now on it
  // lends its members after the items, and while its handler runs it goes before other senders.
  virtual Handler MakeHandler(std::u16string_view body, std::u16string_view file,
                              std::vector<NamedObject> parameters) = 0;
};

}  // namespace platform
