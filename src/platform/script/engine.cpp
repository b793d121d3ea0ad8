/*
 * Runs script text in the Duktape heap that the binding provides and brings errors out as
 * ScriptError. Run rewrites the text, makes the members it names reachable as globals, then
 * compiles and calls it; a handler is a global function made through Run and later called by name.
 * Events come the other way, from a source through EventHandlers into Handle. The lenders and the
 * table of seen names must stay in step: a new name is tried against the lenders, a new lender
 * against the names.
 */
#include "platform/script/engine.h"

#include <new>

#include "platform/com/type_info.h"
#include "platform/script/binding.h"
#include "platform/script/event_handlers.h"
#include "platform/script/members.h"
#include "platform/script/rewrite.h"
#include "platform/script/text.h"

namespace platform {
namespace {

// Answers the description of an error without what the caller says anyway: "Error: " and the line.
std::u16string PlainDescription(std::u16string text) {
  constexpr std::u16string_view kKind = u"Error: ", kLine = u" (line ";
  if (text.starts_with(kKind)) text.erase(0, kKind.size());
  const auto line = text.rfind(kLine);
  if (line != text.npos && text.find(u')', line) == text.size() - 1) text.erase(line);
  return text;
}

// Takes the error from the top of the stack.
ScriptError TakeError(duk_context* heap) {
  const duk_idx_t thrown = duk_get_top_index(heap);
  RunProtected(heap, 2, [=](duk_context*) -> duk_ret_t {
    ScriptBinding::PushPlaceOf(heap, thrown);
    duk_get_prop_string(heap, -1, "lineNumber");
    duk_get_prop_string(heap, -2, "fileName");
    return 2;
  });
  ScriptError error;
  error.line = duk_get_int_default(heap, -2, 0);
  error.file = FromScriptText(duk_get_string_default(heap, -1, ""));
  // duk_safe_to_string puts the text in place of the thrown value, so the line and file had to be
  // read from it before.
  error.description = PlainDescription(FromScriptText(duk_safe_to_string(heap, thrown)));
  duk_set_top(heap, thrown);
  return error;
}

void Compile(duk_context* heap, std::string_view source, std::string_view file) {
  duk_push_lstring(heap, file.data(), file.size());
  duk_compile_lstring_filename(heap, 0, source.data(), source.size());
}

// Pushes a global function and its arguments.
void PushCall(duk_context* heap, std::string_view function, std::span<const VARIANT> arguments,
              bool lastFirst) {
  duk_require_stack(heap, static_cast<duk_idx_t>(arguments.size()) + 8);
  duk_get_global_lstring(heap, function.data(), function.size());
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    // COM hands event arguments over in reverse, so with lastFirst and three of them the elements
    // are pushed as 2, 1, 0.
    ScriptBinding::Push(heap, arguments[lastFirst ? arguments.size() - 1 - i : i]);
  }
}

}  // namespace

struct ScriptEngine::Connection {
  ComPtr<IDispatch> source;
  ComPtr<IConnectionPoint> point;
  std::uint32_t cookie;
  ComPtr<EventHandlers> handlers;
};

ScriptEngine::ScriptEngine(ScriptOptions options)
    : interfaces_(options.interfaces),
      binding_(std::make_unique<ScriptBinding>(std::move(options))) {}

ScriptEngine::~ScriptEngine() {
  while (!connections_.empty()) Disconnect(connections_.size() - 1);
}

template <class Body>
std::optional<ScriptError> ScriptEngine::Execute(const Body& body) {
  duk_context* heap = binding_->Heap();
  // One result is asked for, so one value lies on the stack in both cases: a filler after success,
  // the error after a failure.
  const bool done = RunProtected(heap, 1, [&](duk_context*) -> duk_ret_t {
    body(heap);
    return 0;
  });
  std::optional<ScriptError> error;
  if (done) {
    duk_pop(heap);
  } else {
    error = TakeError(heap);
  }
  binding_->ReleaseFreed();
  return error;
}

std::optional<ScriptError> ScriptEngine::Run(std::u16string_view text, std::u16string_view file) {
  const std::string source = ToScriptText(RewriteJScript(text, interfaces_)),
                    fileName = ToScriptText(file);
  // LendFrom stands first because it must record the names even while there are no lenders;
  // AddLender tries them later. Without a lender no variable can be mistaken for a member, and
  // Declare is needless.
  if (LendFrom(text) && !lenders_.empty()) Declare(source);
  return Execute([&](duk_context* heap) {
    ScriptBinding::RaisePending(heap);
    Compile(heap, source, fileName);
    duk_call(heap, 0);
    ScriptBinding::RaisePending(heap);
  });
}

// Wraps the body as a global function and runs that text once, which only defines it. For the
// first handler, with parameters a and b, it begins "function _f_0(a,b){". The closing brace gets
// its own line, since a line comment ending the body would swallow it otherwise. The parameters
// must not be empty, as the last is the sender.
ScriptEngine::Handler ScriptEngine::MakeHandler(std::u16string_view body, std::u16string_view file,
                                                std::vector<NamedObject> parameters) {
  const std::string name = "_f_" + std::to_string(handlerCount_++);
  std::u16string head = u"function " + FromScriptText(name) + u'(';
  std::vector<Variant> arguments;
  for (const auto& [parameter, object] : parameters) {
    head.append(arguments.empty() ? u"" : u",").append(parameter);
    arguments.emplace_back(object.get());
  }
  AddLender(parameters.back().object.get(), true);
  // The head stands on the first line of the body, so that the lines keep their numbers.
  if (auto error = Run(head.append(u"){").append(body).append(u"\n}"), file)) {
    return [error] { return error; };
  }
  return [this, name, arguments] {
    return Execute([&](duk_context* heap) {
      ScriptBinding::RaisePending(heap);
      PushCall(heap, name, {static_cast<const VARIANT*>(arguments.data()), arguments.size()},
               false);
      ScriptBinding::CallAsSender(heap, static_cast<duk_idx_t>(arguments.size()));
      ScriptBinding::RaisePending(heap);
    });
  };
}

bool ScriptEngine::HasFunction(std::u16string_view name) {
  const std::string function = ToScriptText(name);
  duk_context* heap = binding_->Heap();
  RunProtected(heap, 1, [&](duk_context*) -> duk_ret_t {
    duk_get_global_lstring(heap, function.data(), function.size());
    return 1;
  });
  const bool exists = duk_is_function(heap, -1);
  duk_pop(heap);
  return exists;
}

void ScriptEngine::Stop() { binding_->Stop(); }

// --- named objects -------------------------------------------------------------------------

void ScriptEngine::AddItem(std::u16string_view name, IDispatch* object, bool lendsMembers) {
  const std::string itemName = ToScriptText(name);
  const Variant item(object);
  Execute([&](duk_context* heap) {
    ScriptBinding::Push(heap, item);
    duk_put_global_lstring(heap, itemName.data(), itemName.size());
  });
  if (lendsMembers) AddLender(object, false);
}

void ScriptEngine::AddLender(IDispatch* object, bool isSender) {
  // A second object of the same kind has no names to add.
  for (const Lender& lender : lenders_) {
    if (&InterfaceOf(*lender.object) == &InterfaceOf(*object)) return;
  }
  lenders_.push_back({object, isSender});
  // A name that is lent already is not tried again, so it stays with the earlier object.
  for (auto& [seen, lent] : names_) lent = lent || Lend(seen);
}

// A plain name in a script finds lent members only in the spelling under which they stand, so
// they are put there for each name that the text contains. Answers whether it declares any.
bool ScriptEngine::LendFrom(std::u16string_view text) {
  bool declares = false;
  for (std::size_t start = 0; start < text.size(); ++start) {
    std::size_t end = start;
    while (end < text.size() && IsScriptNamePart(text[end])) ++end;
    if (end == start) continue;
    const auto name = text.substr(start, end - start);
    // Nothing is parsed here: words in comments and strings count too. At worst that lends a name
    // nobody uses or makes a needless Declare run.
    declares = declares || name == u"var" || name == u"function";
    if (!names_.contains(name)) names_.emplace(name, Lend(name));
    start = end;
  }
  return declares;
}

// The first lender that has the member wins, in the order of adding. The member is put up under
// the script's spelling, not the interface's.
bool ScriptEngine::Lend(std::u16string_view name) {
  for (const Lender& lender : lenders_) {
    if (!binding_->FindMember(InterfaceOf(*lender.object), name)) continue;
    const std::string spelling = ToScriptText(name);
    Execute([&](duk_context* heap) {
      ScriptBinding::Lend(heap, lender.object.get(), spelling.c_str(), lender.isSender);
    });
    return true;
  }
  return false;
}

// A variable of the script would otherwise be taken for the lent member of its name. So its
// declarations happen beforehand, in a run that ends at once, while nothing is lent.
void ScriptEngine::Declare(const std::string& source) {
  // JavaScript creates variables and functions on entering a program, before its first statement.
  // So "throw 0;var x = 5" leaves x declared but undefined, and no statement of the script has
  // run.
  const std::string declarations = "throw 0;" + source;
  duk_context* heap = binding_->Heap();
  RunProtected(heap, 1, [&](duk_context*) -> duk_ret_t {
    ScriptBinding::ShowLentMembers(heap, false);
    Compile(heap, declarations, {});
    duk_call(heap, 0);
    return 0;
  });
  // This needs a run of its own, because the first one ends by an error and would not reach it.
  RunProtected(heap, 1, [&](duk_context*) -> duk_ret_t {
    ScriptBinding::ShowLentMembers(heap, true);
    return 0;
  });
  duk_pop_2(heap);
}

// --- events --------------------------------------------------------------------------------

HRESULT ScriptEngine::ConnectEvents(IDispatch* object, std::u16string_view prefix) {
  const auto container = QueryFor<IConnectionPointContainer>(object);
  Connection connection{object, {}, 0, {}};
  const InterfaceInfo* events = nullptr;
  if (!container ||
      FAILED(container->FindConnectionPoint(IDispatch::iid, connection.point.Out())) ||
      FAILED(connection.point->GetEventInfo(&events))) {
    return CONNECT_E_NOCONNECTION;
  }
  connection.handlers = ComPtr<EventHandlers>::Adopt(new EventHandlers(*this, *events, prefix));
  const HRESULT advised = connection.point->Advise(connection.handlers.get(), &connection.cookie);
  if (SUCCEEDED(advised)) connections_.push_back(std::move(connection));
  return advised;
}

void ScriptEngine::DisconnectEvents(IDispatch* object) {
  for (std::size_t i = connections_.size(); i-- > 0;) {
    if (connections_[i].source == object) Disconnect(i);
  }
}

void ScriptEngine::Disconnect(std::size_t index) {
  // The entry leaves the list before the source is called, so a call back into the engine during
  // Unadvise finds the list whole and cannot end the same connection twice.
  const Connection connection = std::move(connections_[index]);
  connections_.erase(connections_.begin() + static_cast<std::ptrdiff_t>(index));
  connection.point->Unadvise(connection.cookie);
  connection.handlers->Close();
}

bool ScriptEngine::Handle(std::u16string_view function, const DISPPARAMS& arguments) {
  const std::string name = ToScriptText(function);
  bool handled = false;
  Execute([&](duk_context* heap) {
    PushCall(heap, name, {arguments.arguments, arguments.count}, true);
    // duk_pcall leaves the error on the stack for KeepHandlerError; with duk_call it would end in
    // the result of Execute, which is dropped here. If pushing the call fails, handled stays
    // false.
    handled = duk_pcall(heap, static_cast<duk_idx_t>(arguments.count)) == DUK_EXEC_SUCCESS;
    if (!handled) ScriptBinding::KeepHandlerError(heap);
  });
  return handled;
}

}  // namespace platform
