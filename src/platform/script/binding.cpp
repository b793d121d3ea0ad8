/*
 * Carries calls from Duktape scripts to IDispatch objects and the results back. Access to a member
 * runs a proxy trap, which finds the entry of the script object, looks the name up in the type's
 * table and then pushes a function or goes through Answer to Invoke. Results return through Push,
 * which reuses the script object of a known object or makes a new one. Two maps lead from script
 * object to object and back; Free clears both, and the objects wait in freed_ for ReleaseFreed.
 * Prepare has to run first, for the rest uses the prelude's functions and the stash that it fills.
 */
#include "platform/script/binding.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <new>

#include "platform/script/dates.h"
#include "platform/script/jscript_library.h"
#include "platform/script/members.h"
#include "platform/script/numbers.h"
#include "platform/script/prelude.h"
#include "platform/script/rewrite.h"
#include "platform/script/text.h"
#include "platform/text/calendar.h"

namespace platform {
namespace {

// The two hidden symbols name properties of functions that scripts can hold, where a plain name
// would be within their reach. The plain names stand on the heap stash and on proxy handlers.
constexpr char kMember[] = DUK_HIDDEN_SYMBOL("member");
constexpr char kType[] = "type";
constexpr char kObject[] = DUK_HIDDEN_SYMBOL("object");
constexpr char kHandlerError[] = "handlerError";
constexpr char kLentMembers[] = "lentMembers";
constexpr char kThrown[] = "thrown";

// The function holds the bare address of the member, so the interface's table must outlive the
// heap.
void PushMemberFunction(duk_context* heap, duk_c_function function, const MemberInfo& member) {
  duk_push_c_function(heap, function, DUK_VARARGS);
  duk_push_pointer(heap, const_cast<MemberInfo*>(&member));
  duk_put_prop_string(heap, -2, kMember);
}

// Replaces a name that the rewrite has put into arrays by the name itself, and says what they
// meant.
MemberUse UnwrapName(duk_context* heap, duk_idx_t name) {
  // The name "Item" stays as it is, ["Item"] is a read and [["Item"]] a call. Converting an array
  // to a string joins its elements, so both forms end as "Item". The index must count from the
  // bottom of the stack, since the pushes here would shift one that counts from the top.
  if (!duk_is_array(heap, name)) return MemberUse::AsWritten;
  duk_get_prop_index(heap, name, 0);
  const bool isNested = duk_is_array(heap, -1);
  duk_pop(heap);
  duk_to_string(heap, name);
  return isNested ? MemberUse::Called : MemberUse::Read;
}

void* Allocate(void*, duk_size_t size) { return std::malloc(size); }
void* Reallocate(void*, void* block, duk_size_t size) { return std::realloc(block, size); }

// Duktape requires that its fatal error handler doesn't return, so the process ends here.
[[noreturn]] void EndProcess(void*, const char* message) {
  std::fprintf(stderr, "script engine: %s\n", message);
  std::abort();
}

}  // namespace

// --- the heap ------------------------------------------------------------------------------

ScriptBinding::ScriptBinding(ScriptOptions options)
    : options_(std::move(options)),
      heap_(duk_create_heap(Allocate, Reallocate, Free, this, EndProcess)) {
  if (!heap_) throw std::bad_alloc();
  // An error raised outside a protected call would reach EndProcess. Within one it comes back as
  // the single result on the stack, and its text is copied into the exception before the heap
  // ends.
  const auto prepare = [this](duk_context*) -> duk_ret_t {
    Prepare();
    return 0;
  };
  if (!RunProtected(Heap(), 1, prepare)) throw std::runtime_error(duk_safe_to_string(Heap(), -1));
  duk_pop(Heap());
}

void ScriptBinding::Prepare() {
  duk_context* heap = Heap();
  duk_push_heap_stash(heap);
  // The library evaluates to a function that takes the four native helpers. What it returns is
  // kept as the object that PushPlaceOf pushes for a thrown value that is no error.
  duk_eval_string(heap, kJScriptLibrary);
  duk_push_c_function(heap, LocalOffset, 1);
  duk_push_c_function(heap, ParseDate, 1);
  duk_push_c_function(heap, LocalText, 2);
  duk_push_c_function(heap, LocalNumber, 1);
  duk_call(heap, 4);
  duk_put_prop_string(heap, -2, kThrown);

  duk_push_global_object(heap);
  // These globals reach into the heap, or make what a script must not have.
  duk_del_prop_string(heap, -1, "Duktape");
  duk_del_prop_string(heap, -1, "CBOR");
  if (options_.createObject) {
    duk_push_c_function(heap, CreateObject, 1);
    duk_put_prop_string(heap, -2, "ActiveXObject");
  }
  duk_pop(heap);

  duk_eval_string(heap, kPrelude);
  duk_call(heap, 0);
  // The order must match the array that the prelude returns, as each function is taken by its
  // index.
  void** functions[] = {&makeDate_, &plainValue_, &lend_, &makePlaces_, &callAsSender_};
  for (duk_uarridx_t i = 0; i < std::size(functions); ++i) {
    duk_get_prop_index(heap, -1, i);
    *functions[i] = duk_get_heapptr(heap, -1);
    duk_pop(heap);
  }
  // The binding holds bare heap pointers to these functions. Keeping the array in the stash is
  // what stops the garbage collector from freeing them.
  duk_put_prop_string(heap, -2, "prelude");

  duk_push_object(heap);
  duk_put_prop_string(heap, -2, kLentMembers);
  duk_pop(heap);
  ShowLentMembers(heap, true);
}

// The heap was created with the binding's address as its user data, so the binding must stay where
// it is as long as the heap lives.
ScriptBinding& ScriptBinding::Of(duk_context* heap) {
  duk_memory_functions functions;
  duk_get_memory_functions(heap, &functions);
  return *static_cast<ScriptBinding*>(functions.udata);
}

// A script object is known by the address of its memory, so its end shows here.
void ScriptBinding::Free(void* udata, void* block) {
  auto& binding = *static_cast<ScriptBinding*>(udata);
  // Most blocks are no script objects and have no entry. One that has must lose it before the
  // block is freed, since the allocator may give the same address to a new object, which would
  // then pass for the old one.
  if (const auto entry = binding.entries_.find(block); entry != binding.entries_.end()) {
    binding.scriptObjects_.erase(entry->second.identity);
    binding.freed_.push_back(std::move(entry->second.object));
    binding.entries_.erase(entry);
  }
  std::free(block);
}

// Releasing an object may free further script objects, which adds to freed_ in the midst of the
// clearing. So the list is first swapped for an empty one, and the loop runs until nothing new has
// come.
void ScriptBinding::ReleaseFreed() noexcept {
  while (!freed_.empty()) std::exchange(freed_, {}).clear();
}

// --- the two layers ------------------------------------------------------------------------

template <class Step>
bool ScriptBinding::Try(Step& step) noexcept {
  // Failures that carry no code of their own keep this one.
  failureCode_ = E_FAIL;
  try {
    // The result waits in a local variable while ReleaseFreed runs, for a destructor may lead to
    // another step, which would overwrite result_.
    Variant result = step();
    ReleaseFreed();
    result_ = std::move(result);
    return true;
  } catch (const CallFailure& failure) {
    text_ = failure.what();
    failureCode_ = failure.code;
  } catch (const std::exception& failure) {
    text_ = failure.what();
  } catch (...) {
    text_ = "unknown failure";
  }
  return false;
}

// Runs a step and turns its outcome into a pushed result or a raised error. Raising skips the
// destructors of this frame, so a step may capture nothing but plain data, and result and text lie
// in the binding instead of on the C++ stack.
template <class Step>
duk_ret_t ScriptBinding::Answer(duk_context* heap, Step step) {
  ScriptBinding& binding = Of(heap);
  RaisePending(heap);
  const bool done = binding.Try(step);
  // The step may have caused an event whose handler failed, or the script may have been stopped
  // meanwhile. Either goes before the step's own outcome.
  RaisePending(heap);
  if (done) {
    Push(heap, binding.result_);
    // The result is let go after Push, so that a new script object has its own reference to the
    // object by then.
    VariantClear(&binding.result_);
    return 1;
  }
  // Without a file of its own the error takes the line of the script.
  duk_push_error_object_raw(heap, DUK_ERR_ERROR, nullptr, 0, "%s", binding.text_.c_str());
  // The code goes out as a signed number: E_FAIL, 0x80004005, appears as -2147467259.
  duk_push_int(heap, binding.failureCode_);
  duk_put_prop_string(heap, -2, "number");
  return duk_throw(heap);
}

void ScriptBinding::RaisePending(duk_context* heap) {
  ScriptBinding& binding = Of(heap);
  // The flag is not reset, so a script that catches this error meets it again at its next call.
  if (binding.stopped_) {
    duk_push_error_object_raw(heap, DUK_ERR_ERROR, nullptr, 0, "the script was stopped");
    (void)duk_throw(heap);
  }
  // Clearing the flag first makes a handler's error go up once. The values left on the stack don't
  // matter, for the throw unwinds it.
  if (std::exchange(binding.handlerFailed_, false)) {
    duk_push_heap_stash(heap);
    duk_get_prop_string(heap, -1, kHandlerError);
    (void)duk_throw(heap);
  }
}

void ScriptBinding::PushPlaceOf(duk_context* heap, duk_idx_t error) {
  if (duk_is_error(heap, error)) return duk_dup(heap, error);
  duk_push_heap_stash(heap);
  duk_get_prop_string(heap, -1, kThrown);
  duk_remove(heap, -2);
}

void ScriptBinding::KeepHandlerError(duk_context* heap) {
  // While one error is pending, later ones are dropped, so the script sees the first. The error
  // stays on top of the stack in both cases.
  if (std::exchange(Of(heap).handlerFailed_, true)) return;
  duk_push_heap_stash(heap);
  duk_dup(heap, -2);
  duk_put_prop_string(heap, -2, kHandlerError);
  duk_pop(heap);
}

// --- members -------------------------------------------------------------------------------

bool ScriptBinding::TakesArguments(const MemberInfo& member) {
  // A method is a function even without parameters. A property becomes one when it has parameters,
  // and is otherwise read at once.
  return (member.flags & kMemberMethod) || !member.parameters.empty();
}

const MemberInfo* ScriptBinding::FindMember(const InterfaceInfo& info,
                                            std::u16string_view name) const {
  const MemberInfo* member = info.Find(name);
  return member && Reaches(*member) ? member : nullptr;
}

bool ScriptBinding::Reaches(const MemberInfo& member) const {
  return IsForScripts(member, options_.underscoreMembers);
}

// Pushes what stands under a name in the type's table of members, or answers false.
bool ScriptBinding::PushMember(duk_context* heap, const Type& type, duk_idx_t name) {
  // Duktape counts symbols as strings, hence the second test. The name's index must count from the
  // bottom of the stack, for it is used again after pushes.
  if (!duk_is_string(heap, name) || duk_is_symbol(heap, name)) return false;
  duk_push_heapptr(heap, type.members);
  duk_dup(heap, name);
  // The table serves as a cache by spelling: "name" and "Name" each get their own slot on first
  // use, even if both lead to the same member.
  if (!duk_get_prop(heap, -2)) {
    bool put = false;
    const MemberInfo* member = Of(heap).FindSpelling(*type.info, duk_get_string(heap, name), put);
    if (!member) {
      duk_pop_2(heap);
      return false;
    }
    duk_pop(heap);
    duk_dup(heap, name);
    // Three kinds of value can stand in the table: an object from the prelude for puts with an
    // index, a function for what takes arguments, and a bare pointer for a plain property. Callers
    // tell the last by duk_get_pointer, which gives null for the others.
    if (put) {
      duk_push_heapptr(heap, Of(heap).makePlaces_);
      PushMemberFunction(heap, CallMember<DISPATCH_PROPERTYPUT>, *member);
      duk_call(heap, 1);
    } else if (TakesArguments(*member)) {
      PushMemberFunction(heap, CallMember<kCallOrRead>, *member);
    } else {
      duk_push_pointer(heap, const_cast<MemberInfo*>(member));
    }
    // From table and value the stack becomes table, value, name, value. The put takes the upper
    // two, and the removal below leaves the value alone.
    duk_dup_top(heap);
    duk_insert(heap, -3);
    duk_put_prop(heap, -4);
  }
  duk_remove(heap, -2);
  return true;
}

// "Value=" stands for the puts of an indexed property, see rewrite.h.
const MemberInfo* ScriptBinding::FindSpelling(const InterfaceInfo& info, std::string_view name,
                                              bool& put) const noexcept {
  // For "Item=" this sets put and looks for "Item". The strings of C++ made here are gone before
  // the caller goes on with Duktape.
  put = name.ends_with('=');
  if (put) name.remove_suffix(1);
  return FindMember(info, FromScriptText(name));
}

duk_ret_t ScriptBinding::ReadMember(duk_context* heap) {  // Its arguments: target, name, object.
  const MemberUse use = UnwrapName(heap, 1);
  // The entry stays valid during the call: the script object stands on the stack, so it isn't
  // freed, and an unordered_map doesn't move its elements when it grows.
  const Entry* entry = Of(heap).Find(duk_get_heapptr(heap, 2));
  if (!entry || !PushMember(heap, *entry->type, 1)) {
    duk_dup(heap, 1);  // The name may be toString or the like, which the target has.
    duk_get_prop(heap, 0);
    return 1;
  }
  const auto* member = static_cast<const MemberInfo*>(duk_get_pointer(heap, -1));
  // The script calls a property that has no parameters, so it gets a function to call instead of
  // the value.
  if (member && use == MemberUse::Called) {
    PushMemberFunction(heap, CallMember<kCallOrRead>, *member);
    return 1;
  }
  if (!member) {  // The name stands for a function.
    // A method without arguments that is merely read runs at once. Other functions are handed out
    // as they are.
    if (use != MemberUse::Read) return 1;
    duk_get_prop_string(heap, -1, kMember);
    member = static_cast<const MemberInfo*>(duk_get_pointer(heap, -1));
    duk_pop(heap);
    if (!member || !IsMethodWithoutArguments(*member)) return 1;
  }
  return Answer(heap, [=] {
    return Of(heap).Invoke(entry->object.get(), *entry->type->info, *member, kCallOrRead, 0, 0);
  });
}

// Its arguments: target, name, value, object.
duk_ret_t ScriptBinding::WriteMember(duk_context* heap) {
  UnwrapName(heap, 1);
  const Entry* entry = Of(heap).Find(duk_get_heapptr(heap, 3));
  // A known name without a MemberInfo pointer stands for a function or for indexed puts. This
  // difference selects between the two messages below, "X has no member Y" and "X.Y cannot be
  // set".
  const bool known = entry && PushMember(heap, *entry->type, 1);
  const auto* member = known ? static_cast<const MemberInfo*>(duk_get_pointer(heap, -1)) : nullptr;
  return Answer(heap, [=]() -> Variant {
    if (!entry) throw CallFailure("not an object that has members", E_FAIL);
    const InterfaceInfo& info = *entry->type->info;
    if (!member) {
      const char* name = duk_is_symbol(heap, 1) ? "symbol" : duk_get_string(heap, 1);
      throw CallFailure(ToScriptText(info.name) + (known ? "." : " has no member ") + name +
                            (known ? " cannot be set" : ""),
                        DISP_E_MEMBERNOTFOUND);
    }
    Of(heap).Invoke(entry->object.get(), info, *member, DISPATCH_PROPERTYPUT, 2, 1);
    // A proxy's set trap must answer true, or strict code gets a TypeError.
    return Variant(true);
  });
}

duk_ret_t ScriptBinding::HasMember(duk_context* heap) {  // Its arguments: target, name.
  // This trap gets no script object, just target and name. The handler is its this value, and the
  // type hangs there.
  duk_push_this(heap);
  duk_get_prop_string(heap, -1, kType);
  duk_push_boolean(heap, PushMember(heap, *static_cast<Type*>(duk_get_pointer(heap, -1)), 1));
  return 1;
}

// Enumeration asks the target whether a name counts, so the target gets them all.
duk_ret_t ScriptBinding::ListMembers(duk_context* heap) {  // Its argument is the target.
  duk_push_this(heap);
  duk_get_prop_string(heap, -1, kType);
  const ScriptBinding& binding = Of(heap);
  const auto* info = static_cast<Type*>(duk_get_pointer(heap, -1))->info;
  duk_push_array(heap);
  duk_uarridx_t count = 0;
  for (; info; info = info->base) {
    for (const MemberInfo& member : info->members) {
      if (!binding.Reaches(member)) continue;
      // The buffer is plain because a std::string would leak if one of the Duktape calls below
      // raised an error.
      char name[64];
      std::size_t size = 0;  // Names are plain identifiers.
      while (size < sizeof name && member.name[size]) {
        name[size] = static_cast<char>(member.name[size]);
        ++size;
      }
      duk_push_lstring(heap, name, size);
      duk_dup_top(heap);
      duk_push_undefined(heap);
      // This puts the name on the target with the value undefined and leaves the second copy of
      // the name for the array.
      duk_put_prop(heap, 0);
      duk_put_prop_index(heap, -2, count++);
    }
  }
  return 1;
}

template <std::uint16_t flags>
duk_ret_t ScriptBinding::CallMember(duk_context* heap) {
  // The count has to be taken before anything else is pushed, or it would include more than the
  // script's arguments.
  const duk_idx_t count = duk_get_top(heap);
  duk_push_this(heap);
  const Entry* entry = Of(heap).Find(duk_get_heapptr(heap, -1));
  duk_push_current_function(heap);
  duk_get_prop_string(heap, -1, kMember);
  const auto* member = static_cast<const MemberInfo*>(duk_get_pointer(heap, -1));
  return Answer(heap, [=] {
    // A function may have been taken from one object and called on another of a different kind.
    if (!entry || entry->type->info->Find(member->name) != member) {
      throw CallFailure(ToScriptText(member->name) + " is called on an object that lacks it",
                        E_FAIL);
    }
    return Of(heap).Invoke(entry->object.get(), *entry->type->info, *member, flags, 0, count);
  });
}

duk_ret_t ScriptBinding::CallDefault(duk_context* heap) {
  const duk_idx_t count = duk_get_top(heap);
  // The object hangs on the function itself, since the this value of such a call need not be the
  // proxy.
  duk_push_current_function(heap);
  duk_get_prop_string(heap, -1, kObject);
  auto* object = static_cast<IDispatch*>(duk_get_pointer(heap, -1));
  return Answer(heap, [=] {
    const InterfaceInfo& info = *Of(heap).TypeOf(object)->info;
    // Find can't give null here: PushObject makes this function just for types whose default
    // member was found.
    return Of(heap).Invoke(object, info, *info.Find(DISPID_VALUE), kCallOrRead, 0, count);
  });
}

duk_ret_t ScriptBinding::CreateObject(duk_context* heap) {
  return Answer(heap, [=] {
    const Variant programId = Of(heap).Value(0);
    if (programId.vt != VT_BSTR)
      throw CallFailure("ActiveXObject needs a program id", E_INVALIDARG);
    return Variant(Of(heap).options_.createObject(ViewOf(programId.bstr)).get());
  });
}

duk_ret_t ScriptBinding::LocalOffset(duk_context* heap) {  // Its argument: milliseconds since 1970.
  const double moment = duk_get_number(heap, 0);
  // An invalid date gives undefined. Converting NaN or an infinity to an integer would have no
  // defined result.
  if (!std::isfinite(moment)) return 0;
  // Rounding down matters before 1970: -1 millisecond belongs to second -1, while plain conversion
  // would give 0.
  const auto seconds = static_cast<std::time_t>(std::floor(moment / 1000));
  duk_push_number(heap, 1000.0 * OffsetOfLocalTime(seconds));
  return 1;
}

duk_ret_t ScriptBinding::ParseDate(duk_context* heap) {  // Its argument is the text.
  return Answer(heap, [=] {
    const Variant text = Of(heap).Value(0);
    DATE date;
    const bool isDate =
        text.vt == VT_BSTR && DateOfScriptText(ViewOf(text.bstr), DayOrder::MonthFirst, date);
    // Text that is no date gives an empty value rather than an error. The month goes first
    // whatever the locale, so 3/4/2020 is March 4.
    return isDate ? Variant::Date(date) : Variant();
  });
}

duk_ret_t ScriptBinding::LocalText(duk_context* heap) {  // Its arguments: date, style.
  return Answer(heap, [=] {
    const Variant date = Of(heap).Value(0);
    if (date.vt != VT_DATE) throw CallFailure("a date is invalid", E_INVALIDARG);
    return Variant(LocalTextOfDate(date.date, static_cast<DateStyle>(duk_get_int(heap, 1))));
  });
}

duk_ret_t ScriptBinding::LocalNumber(duk_context* heap) {  // Its argument is the number.
  return Answer(heap, [=] { return Variant(LocalTextOfNumber(duk_get_number(heap, 0))); });
}

Variant ScriptBinding::Invoke(IDispatch* object, const InterfaceInfo& info,
                              const MemberInfo& member, std::uint16_t flags, duk_idx_t first,
                              duk_idx_t count) {
  // The call may run script code that drops the last other reference to the object.
  const ComPtr<IDispatch> keepAlive(object);
  std::vector<Variant> arguments;
  arguments.reserve(static_cast<std::size_t>(count));
  // IDispatch takes arguments from last to first, so f(1, 2, 3) passes 3, 2, 1. For a put this
  // brings the new value, which the script gives last, to the front.
  for (duk_idx_t i = count; i-- > 0;) arguments.push_back(Value(first + i));

  Variant result;
  const HRESULT answer = object->Invoke(
      member.id, flags, {arguments.data(), static_cast<std::uint32_t>(count)}, &result);
  if (FAILED(answer)) {
    const bool isPut = flags == DISPATCH_PROPERTYPUT;
    throw CallFailure(ToScriptText(DescribeFailedCall(info, member, answer, isPut)), answer);
  }
  if (result.vt == VT_UNKNOWN) return Variant(QueryFor<IDispatch>(result.unknown).get());
  return result;
}

// --- script objects ------------------------------------------------------------------------

Variant ScriptBinding::Value(duk_idx_t index) {
  const Entry* const entry =
      duk_is_object(Heap(), index) ? Find(duk_get_heapptr(Heap(), index)) : nullptr;
  return entry ? Variant(entry->object.get()) : VariantOfScriptValue(Heap(), index, plainValue_);
}

void ScriptBinding::Push(duk_context* heap, const VARIANT& given) {
  // This is a plain copy without a destructor, because the pushes below may leave by raising an
  // error.
  const VARIANT value = Dereferenced(given);
  if (value.vt == VT_DISPATCH) return PushObject(heap, value.dispatch);
  PushScriptValue(heap, value, Of(heap).makeDate_, Of(heap).text_);
}

const ScriptBinding::Entry* ScriptBinding::Find(const void* scriptObject) const {
  const auto entry = entries_.find(scriptObject);
  return entry == entries_.end() ? nullptr : &entry->second;
}

void* ScriptBinding::ScriptObjectOf(IDispatch* object) const noexcept {
  // COM promises the same IUnknown pointer for one object whichever interface is asked. So an
  // object has one script object, and comparing two references to it in a script works.
  const auto known = scriptObjects_.find(QueryFor<IUnknown>(object).get());
  return known == scriptObjects_.end() ? nullptr : known->second;
}

// The identity is stored without a reference of its own; the entry's object keeps it valid.
// Exceptions end here, for the caller is a frame of Duktape.
bool ScriptBinding::Remember(void* scriptObject, IDispatch* object, Type& type) noexcept try {
  IUnknown* identity = QueryFor<IUnknown>(object).get();
  scriptObjects_.emplace(identity, scriptObject);
  entries_.emplace(scriptObject, Entry{object, identity, &type});
  return true;
} catch (...) {
  return false;
}

ScriptBinding::Type* ScriptBinding::TypeOf(IDispatch* object) noexcept {
  const InterfaceInfo* info = &InterfaceOf(*object);
  // Handlers and entries keep the address of the type, which an unordered_map leaves in place when
  // it grows.
  const auto [type, added] = types_.try_emplace(info, Type{info});
  if (added) {
    const MemberInfo* member = info->Find(DISPID_VALUE);
    type->second.callable = member && Reaches(*member) && TakesArguments(*member);
  }
  return &type->second;
}

void ScriptBinding::MakeHandler(duk_context* heap, Type& type) {
  duk_push_heap_stash(heap);
  duk_push_bare_object(heap);
  const std::pair<const char*, duk_c_function> traps[] = {
      {"get", ReadMember}, {"set", WriteMember}, {"has", HasMember}, {"ownKeys", ListMembers}};
  // With fixed counts each trap finds its arguments at fixed indexes, however many are passed.
  // They must agree with the order of the traps above.
  const duk_idx_t arguments[] = {3, 4, 2, 1};
  for (std::size_t i = 0; i < std::size(traps); ++i) {
    duk_push_c_function(heap, traps[i].second, arguments[i]);
    duk_put_prop_string(heap, -2, traps[i].first);
  }
  duk_push_pointer(heap, &type);
  duk_put_prop_string(heap, -2, kType);
  // A bare object inherits nothing, so a name such as toString isn't found in the table by
  // mistake.
  duk_push_bare_object(heap);
  type.members = duk_get_heapptr(heap, -1);
  duk_put_prop_string(heap, -2, "members");
  duk_push_object(heap);
  type.target = duk_get_heapptr(heap, -1);
  duk_put_prop_string(heap, -2, "target");
  type.handler = duk_get_heapptr(heap, -1);
  // The stash holds the handler, and the handler holds table and target. This keeps all three
  // alive for the bare pointers in the type.
  duk_put_prop_index(heap, -2, Of(heap).handlerCount_++);
  duk_pop(heap);
}

void ScriptBinding::PushObject(duk_context* heap, IDispatch* object) {
  ScriptBinding& binding = Of(heap);
  if (!object) return duk_push_null(heap);
  if (void* known = binding.ScriptObjectOf(object)) {
    duk_push_heapptr(heap, known);
    return;
  }
  Type& type = *binding.TypeOf(object);
  if (!type.handler) MakeHandler(heap, type);
  duk_push_heapptr(heap, type.target);
  // A proxy can be called when its target is a function, so each such object gets a function of
  // its own. It takes the prototype of the shared target, so that names such as call and apply
  // don't come from Function.prototype.
  if (type.callable) {
    duk_push_c_function(heap, CallDefault, DUK_VARARGS);
    duk_push_pointer(heap, object);
    duk_put_prop_string(heap, -2, kObject);
    duk_get_prototype(heap, -2);
    duk_set_prototype(heap, -2);
    duk_remove(heap, -2);
  }
  duk_push_heapptr(heap, type.handler);
  duk_push_proxy(heap, 0);
  if (!binding.Remember(duk_get_heapptr(heap, -1), object, type)) {
    (void)duk_generic_error(heap, "out of memory");
  }
}

void ScriptBinding::Lend(duk_context* heap, IDispatch* object, const char* name, bool isSender) {
  duk_push_heapptr(heap, Of(heap).lend_);
  duk_push_heap_stash(heap);
  duk_get_prop_string(heap, -1, kLentMembers);
  duk_remove(heap, -2);
  PushObject(heap, object);
  duk_push_string(heap, name);
  duk_push_boolean(heap, isSender);
  duk_call(heap, 4);
  duk_pop(heap);
}

void ScriptBinding::CallAsSender(duk_context* heap, duk_idx_t argumentCount) {
  duk_push_heapptr(heap, Of(heap).callAsSender_);
  // With two arguments the stack goes from f, a, b, helper to helper, f, a, b, so the function
  // itself becomes the helper's first argument.
  duk_insert(heap, -argumentCount - 2);
  duk_call(heap, argumentCount + 1);
}

// What objects lend stands behind the global object, so that a script's own names go first.
void ScriptBinding::ShowLentMembers(duk_context* heap, bool show) {
  duk_push_global_object(heap);
  duk_push_heap_stash(heap);
  duk_get_prop_string(heap, -1, kLentMembers);
  // Hiding links the global object straight to what stands behind the lent members. Their object
  // stays in the stash and keeps its content for the next showing.
  if (!show) duk_get_prototype(heap, -1);
  duk_set_prototype(heap, show ? -3 : -4);
  duk_pop_n(heap, show ? 2 : 3);
}

}  // namespace platform
