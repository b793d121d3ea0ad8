// The base of every engine object that hosts can hold.
//
// An engine class derives from Object and has plain C++ members: public fields, and functions that
// return values and throw. MakeObject<T> creates it inside a ComObject<T>, which adds the interface
// T::Interface, written by the build (see platform/com/shell.h). Engine code holds ComPtr<T> and
// never sees the interface, so nothing that runs for each record or text goes through one.
//
// Objects live on the host's thread: counting is not atomic. A class's Create() function is
// defined in its .cpp file, so that the interface is compiled once.
#pragma once

#include <memory>

#include "platform/com/abi.h"
#include "platform/com/pointer.h"

namespace platform {

// The module counts its living objects and the hosts' locks. DllCanUnloadNow asks for that count.
void LockModule();
void UnlockModule();
std::int32_t ModuleLockCount();

class Object {
 public:
  // Asking an interface for this id gives the engine's own object behind it.
  static constexpr IID iid = BaseInterfaceId(100);

  Object() { LockModule(); }
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  std::uint32_t AddRef() { return ++references_; }
  std::uint32_t Release();
  virtual HRESULT QueryInterface(const IID& id, void** result) = 0;
  // Answers the object's own interface, without adding a reference.
  virtual IDispatch* Dispatch() = 0;

  // An object that lives as long as the process calls this, so that the module can still be
  // unloaded.
  void LeaveModuleUnlocked();

  // All weak pointers to the object share its anchor, which becomes null when the object ends.
  const std::shared_ptr<Object*>& LifeAnchor();

 protected:
  virtual ~Object();

 private:
  std::uint32_t references_ = 1;  // The first reference is the creator's.
  bool locksModule_ = true;
  std::shared_ptr<Object*> anchor_;
};

// A link to an object that may go away, after which it reads as null. Every pointer upward in the
// object model is one: to an owner, a report or a parent.
template <class T>
class WeakPtr {
 public:
  WeakPtr() = default;
  WeakPtr(T* object) : object_(object) {
    if (object) anchor_ = object->LifeAnchor();
  }
  WeakPtr(const ComPtr<T>& object) : WeakPtr(object.get()) {}

  T* get() const { return anchor_ && *anchor_ ? object_ : nullptr; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }

 private:
  T* object_ = nullptr;
  std::shared_ptr<Object*> anchor_;
};

// Answers the engine's own object of class T behind an interface, or null; no reference is added.
template <class T>
T* EngineObject(IUnknown* unknown) {
  const auto object = QueryFor<Object>(unknown);
  return object ? dynamic_cast<T*>(object.get()) : nullptr;
}

// A member throws this to answer the host with a code and nothing else.
struct HResultError {
  HRESULT code;
};

}  // namespace platform
