/*
 * Finds the members of outside objects by name and calls them through IDispatch. A lookup pairs an
 * object with its member as a BoundMember, and Call and Put hand that to Invoke, which turns
 * Values into Variants, makes the call and turns the results back. Failure codes leave Invoke as
 * script errors. Each Symbol remembers its lookups per interface, so a repeated access doesn't
 * search again.
 */
#include "platform/script/vbscript/world.h"

#include "platform/script/members.h"

namespace platform::vbscript {

namespace {

const MemberInfo* MemberOf(IDispatch& object, Symbol& name) {
  const InterfaceInfo& info = InterfaceOf(object);
  // A miss is remembered as well, as a null entry. The key is the address of the InterfaceInfo,
  // which must therefore stay valid as long as the Symbol.
  const auto [entry, isNew] = name.members.try_emplace(&info);
  if (isNew) {
    const MemberInfo* member = info.Find(name.name);
    if (member && IsForScripts(*member)) entry->second = member;
  }
  return entry->second;
}

std::int32_t NumberOfFailure(HRESULT code) {
  switch (code) {
    case E_INVALIDARG: return kInvalidArgument;
    case E_OUTOFMEMORY: return kOutOfMemory;
    case E_NOTIMPL: return kNotSupported;
    case DISP_E_OVERFLOW: return kOverflow;
    case DISP_E_TYPEMISMATCH: return kTypeMismatch;
    case DISP_E_MEMBERNOTFOUND: return kNoSuchMember;
    case DISP_E_BADPARAMCOUNT: return kWrongArgumentCount;
  }
  // Any other code reaches the script unchanged as the number of the error.
  return code;
}

}  // namespace

World::World(VBScriptOptions options)
    : Options(std::move(options)), Err(ComPtr<ErrObject>::Adopt(new ErrObject)) {
  Names.Of(u"Err").constant = Value::Object(Err.get());
}

std::optional<BoundMember> World::FindLent(Symbol& name) const {
  std::optional<BoundMember> found;
  // The first object that has the name wins: items in their order, then the present sender, then
  // the other senders. Null pointers are passed over.
  const auto ask = [&](IDispatch* object) {
    if (found || !object) return;
    if (const MemberInfo* member = MemberOf(*object, name)) found = BoundMember{object, member};
  };
  for (const auto& item : Items) ask(item.get());
  ask(PresentSender);
  for (const auto& sender : Senders) ask(sender.get());
  return found;
}

BoundMember World::Find(const Value& object, Symbol& name) {
  if (!object.IsObject() || !object.GetObject()) Fail(kObjectRequired, u"." + name.name);
  const MemberInfo* member = MemberOf(*object.GetObject(), name);
  if (!member) Fail(kNoSuchMember, InterfaceOf(*object.GetObject()).name + (u"." + name.name));
  return {object.GetObject(), member};
}

BoundMember World::FindDefault(const Value& object) {
  // A value that is no object is a type mismatch here, while Nothing lacks an object.
  if (!object.IsObject()) Fail(kTypeMismatch);
  if (!object.GetObject()) Fail(kObjectRequired);
  const InterfaceInfo& info = InterfaceOf(*object.GetObject());
  const MemberInfo* member = info.Find(DISPID_VALUE);
  if (!member || !IsForScripts(*member)) Fail(kNoSuchMember, info.name);
  return {object.GetObject(), member};
}

Value World::Invoke(const BoundMember& bound, std::uint16_t flags,
                    std::span<Value> arguments) const {
  const auto& [object, member] = bound;
  const std::size_t count = arguments.size();
  // Arguments beyond the declared parameters count as plain input.
  const auto isOut = [&](std::size_t i) {
    return i < bound.member->parameters.size() && bound.member->parameters[i].out;
  };
  // Out parameters get pointers into received, so it must not change its size before the call is
  // over.
  std::vector<Variant> passed(count), received(count);  // The last argument is passed first.
  for (std::size_t i = 0; i < count; ++i) {
    passed[count - 1 - i] = arguments[i].ToVariant();
    if (!isOut(i)) continue;
    // The slot is emptied first, because writing the raw VARIANT over it would not free what it
    // holds. The member finds an Empty there, not the old value of the argument.
    static_cast<VARIANT&>(passed[count - 1 - i] = {}) = {
        .vt = VT_BYREF | VT_VARIANT, .byref = static_cast<VARIANT*>(&received[i])};
  }
  Variant result;
  const HRESULT code = object->Invoke(member->id, flags,
                                      {passed.data(), static_cast<std::uint32_t>(count)}, &result);
  // This code says that the full error already lies in Err->Last, so it goes on unchanged instead
  // of being described anew.
  if (code == ErrObject::kRaised) throw Err->Last;
  if (FAILED(code)) {
    throw Error{NumberOfFailure(code), DescribeFailedCall(InterfaceOf(*object), *member, code,
                                                          flags == DISPATCH_PROPERTYPUT)};
  }
  // Reached only after success, so a failed call leaves the arguments as they were.
  for (std::size_t i = 0; i < count; ++i) {
    if (isOut(i)) arguments[i] = Value::FromVariant(received[i]);
  }
  return Value::FromVariant(result);
}

Value World::Call(const BoundMember& bound, std::span<Value> arguments) const {
  return Invoke(bound, kCallOrRead, arguments);
}

void World::Put(const BoundMember& bound, std::vector<Value> arguments, Value value) const {
  // The new value goes last and so, by the reversal in Invoke, is passed first, where IDispatch
  // expects it.
  arguments.push_back(std::move(value));
  Invoke(bound, DISPATCH_PROPERTYPUT, arguments);
}

Value World::Plain(Value value) const {
  // This goes one step only: an object that the default member answers is returned as it is.
  return value.IsObject() ? Call(FindDefault(value)) : std::move(value);
}

Value World::ItemsOf(const Value& collection) {
  if (collection.IsArray()) return collection;
  IDispatch* const object = collection.IsObject() ? collection.GetObject() : nullptr;
  Variant answer;
  // The code needn't be read: if the call fails, the answer stays empty and the value is no
  // collection.
  if (object) object->Invoke(DISPID_NEWENUM, kCallOrRead, {}, &answer);
  const bool isObject = answer.vt == VT_UNKNOWN || answer.vt == VT_DISPATCH;
  const auto enumerator = QueryFor<IEnumVARIANT>(isObject ? answer.unknown : nullptr);
  if (!enumerator) Fail(kNotACollection);
  std::vector<Value> items;
  // Emptying the item after each turn frees it before Next writes there again. All items are
  // fetched before the script sees the first.
  for (Variant item; enumerator->Next(1, &item, nullptr) == S_OK; item = {}) {
    items.push_back(Value::FromVariant(item));
  }
  return Array::Of(std::move(items));
}

}  // namespace platform::vbscript
