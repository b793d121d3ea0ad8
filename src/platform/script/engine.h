// Runs JavaScript (ES5) against objects behind IDispatch.
//
// In a script an object has the members of its interface, found without regard to case; indexed
// properties are called, collections also as functions of their default member; dates cross as
// dates. Members that take or give raw addresses do not exist. A call that fails raises an Error
// that names the member, with the code as its number. `new Enumerator(collection)` walks a
// collection.
//
// An engine is used on one thread. Objects may call back into it, from events above all. Nothing
// can interrupt a script that never calls an object.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/com/pointer.h"
#include "platform/com/variant.h"

namespace platform {

class EventHandlers;
class ScriptBinding;

struct ScriptOptions {
  // Makes `new ActiveXObject("program id")` exist; may throw a std::exception that says why not.
  std::function<ComPtr<IDispatch>(std::u16string_view programId)> createObject;
  bool underscoreMembers = false;  // whether members exist whose names begin with "_"
};

struct ScriptError {
  std::u16string description;
  int line = 0;  // from 1; 0 when unknown
  std::u16string file;
};

class ScriptEngine {
 public:
  explicit ScriptEngine(ScriptOptions options = {});
  ~ScriptEngine();

  // Makes an object known by name. One that lends its members puts them into the global scope,
  // where the script's own names and objects added earlier go first.
  void AddItem(std::u16string_view name, IDispatch* object, bool lendsMembers = false);

  // Runs a text at once; what it declares stays. The file is only named in errors.
  std::optional<ScriptError> Run(std::u16string_view text, std::u16string_view file = {});
  std::optional<ScriptError> Call(std::u16string_view function,
                                  std::span<const Variant> arguments = {});
  bool HasFunction(std::u16string_view name);

  // Handles the object's events with the functions named prefix + event that exist now. What a
  // handler raises goes on in the script whose call caused the event.
  HRESULT ConnectEvents(IDispatch* object, std::u16string_view prefix);
  void DisconnectEvents(IDispatch* object);

  // Ends the running script at its next call into an object, whatever it catches; none runs
  // afterwards.
  void Stop();

 private:
  friend EventHandlers;
  struct Connection;

  template <class Body>
  std::optional<ScriptError> Execute(const Body& body);
  bool LendFrom(std::u16string_view text);
  bool Lend(std::u16string_view name);
  void Declare(const std::string& source);
  void Disconnect(std::size_t index);
  bool Handle(std::u16string_view function, const DISPPARAMS& arguments);

  std::unique_ptr<ScriptBinding> binding_;
  std::vector<Connection> connections_;
  std::vector<ComPtr<IDispatch>> lenders_;
  std::map<std::u16string, bool, std::less<>> names_;  // seen in scripts: whether lent
};

}  // namespace platform
