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
#include "platform/script/interpreter.h"

namespace platform {

class EventHandlers;
class ScriptBinding;

struct ScriptOptions {
  // Makes `new ActiveXObject("program id")` exist. It may throw a std::exception that says why not.
  std::function<ComPtr<IDispatch>(std::u16string_view programId)> createObject;
  bool underscoreMembers = false;  // Members whose names begin with "_" exist too.
  // For the members of these interfaces, JScript's habits hold: a method is called without
  // parentheses, and a property is read with empty ones.
  std::span<const InterfaceInfo* const> interfaces{};
};

class ScriptEngine final : public ScriptInterpreter {
 public:
  explicit ScriptEngine(ScriptOptions options = {});
  ~ScriptEngine() override;

  void AddItem(std::u16string_view name, IDispatch* object, bool lendsMembers = false) override;
  std::optional<ScriptError> Run(std::u16string_view text, std::u16string_view file = {}) override;
  Handler MakeHandler(std::u16string_view body, std::u16string_view file,
                      std::vector<NamedObject> parameters) override;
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
  struct Lender {
    ComPtr<IDispatch> object;
    bool isSender;
  };

  template <class Body>
  std::optional<ScriptError> Execute(const Body& body);
  void AddLender(IDispatch* object, bool isSender);
  bool LendFrom(std::u16string_view text);
  bool Lend(std::u16string_view name);
  void Declare(const std::string& source);
  void Disconnect(std::size_t index);
  bool Handle(std::u16string_view function, const DISPPARAMS& arguments);

  const std::span<const InterfaceInfo* const> interfaces_;
  std::unique_ptr<ScriptBinding> binding_;
  std::vector<Connection> connections_;
  std::vector<Lender> lenders_;
  std::size_t handlerCount_ = 0;
  // For each name that scripts have used, it says whether an object lends it.
  std::map<std::u16string, bool, std::less<>> names_;
};

}  // namespace platform
