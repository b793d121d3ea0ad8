// What the generated interface shells are made of. A shell implements one interface on an
// engine class T and calls T's plain member of the same name:
//
//   property Name     a public field `Name`, or `Name()`; put: `SetName(value)`, else the field
//                     or the variable to which `Name()` refers
//   method Name       `Name(arguments...)`
//
// A member that T lacks answers E_NOTIMPL. Texts arrive as std::u16string_view (null data =
// null text), objects as an engine class or interface pointer, whichever the member takes.
// Exceptions end at the shell: see SetBoundaryHandler.
//
// Include the generated header of an interface (shells/IZR....h) only where objects of the
// class are made.
#pragma once

#include <algorithm>
#include <concepts>
#include <optional>
#include <type_traits>
#include <utility>

#include "platform/com/object.h"
#include "platform/com/text.h"
#include "platform/com/type_info.h"
#include "platform/com/variant.h"

namespace platform {

// Turns the exception in flight into the member's answer, showing what the user must know.
// HResultError and std::bad_alloc never get there.
using BoundaryHandler = HRESULT (*)();
void SetBoundaryHandler(BoundaryHandler handler);

namespace shell {

HRESULT BoundaryFailure() noexcept;

template <class Body>
HRESULT Guard(Body body) noexcept {
  try {
    return body();
  } catch (...) {
    return BoundaryFailure();
  }
}

// This form clears the result after a failure. The user may have been shown that failure while the
// host gets S_OK, and then reads the result.
template <class Result, class Body>
HRESULT Guard(Result* result, Body body) noexcept {
  try {
    return body();
  } catch (...) {
    *result = {};
    return BoundaryFailure();
  }
}

// --- values going in -----------------------------------------------------------------------

template <class I>
class ObjectArgument {
 public:
  explicit ObjectArgument(I* object) : object_(object) {}
  operator I*() const { return object_; }
  template <std::derived_from<Object> T>
  operator T*() const {
    return EngineObject<T>(object_);
  }

 private:
  I* object_;
};

template <class T>
requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) T In(T value) { return value; }
inline CY In(CY value) { return value; }
inline const VARIANT& In(const VARIANT& value) { return value; }
inline std::u16string_view In(BSTR text) { return ViewOf(text); }
template <std::derived_from<IUnknown> I>
ObjectArgument<I> In(I* object) {
  return ObjectArgument<I>(object);
}

// A put stores the text up to its first null character.
template <class T>
decltype(auto) InPut(const T& value) {
  return In(value);
}
inline std::u16string_view InPut(BSTR text) {
  const auto view = ViewOf(text);
  return view.substr(0, view.find(u'\0'));
}

template <class T>
concept Variable = std::is_lvalue_reference_v<T> && !std::is_const_v<std::remove_reference_t<T>>;

template <class Field, class Value>
void Store(Field& field, const Value& value) {
  if constexpr (requires { field = value; }) {
    field = value;
  } else {  // The field is a counted pointer.
    field = static_cast<std::remove_reference_t<decltype(*field)>*>(value);
  }
}

// --- values going out ----------------------------------------------------------------------

template <class T>
inline constexpr bool kIsOptional = false;
template <class T>
inline constexpr bool kIsOptional<std::optional<T>> = true;

template <class I, class T>
void GiveObject(I** target, T* object) {
  if constexpr (std::is_convertible_v<T*, I*>) {
    if (object) object->AddRef();
    *target = object;
  } else {
    *target = nullptr;
    if (object) object->QueryInterface(I::iid, reinterpret_cast<void**>(target));
  }
}

// Hosts and scripts know whole numbers of 32 bits. They get a larger one as a floating-point
// number.
inline Variant ForHost(Variant value) {
  const bool isLarge = value.vt == VT_I8 && !std::in_range<std::int32_t>(value.i8);
  return isLarge ? Variant(static_cast<double>(value.i8)) : value;
}

template <class Target, class Value>
void Give(Target* target, const Value& value) {
  if constexpr (kIsOptional<Value>) {  // Without a value the caller's variable stays as it is.
    if (value) Give(target, *value);
  } else if constexpr (std::is_same_v<Target, BSTR>) {
    *target = NewBstr(std::u16string_view(value));
  } else if constexpr (std::is_same_v<Target, VARIANT>) {
    *target = ForHost(value).Detach();
  } else if constexpr (std::is_pointer_v<Target>) {
    if constexpr (std::is_pointer_v<Value> || std::is_null_pointer_v<Value>) {
      GiveObject(target, value);
    } else {
      GiveObject(target, value.get());
    }
  } else {
    *target = static_cast<Target>(value);
  }
}

// Calls a method that gives no value, and answers the code that it returns, or else S_OK.
template <class Call>
HRESULT Run(Call call) {
  if constexpr (std::is_same_v<decltype(call()), HRESULT>) {
    return call();
  } else {
    call();
    return S_OK;
  }
}

}  // namespace shell

// Implements IDispatch for an object whose interface I has a member table.
template <class Final, class I>
class IDispatchShell : public I {
 public:
  HRESULT GetTypeInfo(const InterfaceInfo** info) final {
    *info = &I::info;
    return S_OK;
  }
  HRESULT GetIDOfName(const char16_t* name, DISPID* id) final {
    const MemberInfo* member = I::info.Find(name);
    if (!member) return DISP_E_UNKNOWNNAME;
    *id = member->id;
    return S_OK;
  }
  HRESULT Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                 VARIANT* result) final {
    return InvokeMember(this, I::info, member, flags, arguments, result);
  }

 protected:
  ~IDispatchShell() = default;
  auto& Self() { return static_cast<Final*>(this)->Engine(); }
};

// Names the generated shell of an interface.
template <class I>
struct ShellOf;

// An engine class may answer further interfaces: HRESULT QueryMore(const IID&, void**), or
// hide the bases of its own: static constexpr bool kOwnInterfaceOnly = true.
template <class T>
class ComObject final : public T,
                        public ShellOf<typename T::Interface>::template Type<ComObject<T>> {
 public:
  using Interface = typename T::Interface;
  using T::T;

  T& Engine() { return *this; }
  IDispatch* Dispatch() override { return static_cast<Interface*>(this); }

  std::uint32_t AddRef() override { return Object::AddRef(); }
  std::uint32_t Release() override { return Object::Release(); }
  HRESULT QueryInterface(const IID& id, void** result) override {
    if (!result) return E_POINTER;
    *result = nullptr;
    if (id == Object::iid) {
      *result = static_cast<Object*>(this);
    } else if (Answers(id)) {
      *result = static_cast<Interface*>(this);
    } else {
      if constexpr (requires(T & object) { object.QueryMore(id, result); }) {
        return T::QueryMore(id, result);
      }
      return E_NOINTERFACE;
    }
    Object::AddRef();
    return S_OK;
  }

 private:
  static bool Answers(const IID& id) {
    if (id == IUnknown::iid || id == IDispatch::iid || id == Interface::iid) return true;
    if constexpr (requires { T::kOwnInterfaceOnly; }) return false;
    for (const InterfaceInfo* info = Interface::info.base; info; info = info->base) {
      if (info->id == id) return true;
    }
    return false;
  }
};

// Creates an engine object. T::FinalConstruct(), when there is one, runs on the complete
// object, which can then hand out interfaces.
template <class T, class... Arguments>
ComPtr<T> MakeObject(Arguments&&... arguments) {
  auto object = ComPtr<T>::Adopt(new ComObject<T>(std::forward<Arguments>(arguments)...));
  if constexpr (requires { object->FinalConstruct(); }) object->FinalConstruct();
  return object;
}

}  // namespace platform
