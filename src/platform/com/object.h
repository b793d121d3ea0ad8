// The base of every engine object that hosts can hold.
//
// An engine class derives from Object and has plain C++ members: public fields, and
// functions that return values and throw. MakeObject<T> creates it inside a ComObject<T>,
// which adds the interface T::Interface, written by the build (see platform/com/shell.h).
// Engine code holds ComPtr<T> and never sees the interface.
//
// Objects live on the host's thread: counting is not atomic. A class's Create() function is
// defined in its .cpp file, so that the interface is compiled once.
#pragma once

#include <memory>

#include "platform/com/abi.h"
#include "platform/com/pointer.h"

namespace platform {

// Living objects and locks of the module; DllCanUnloadNow asks for it.
void LockModule();
void UnlockModule();
std::int32_t ModuleLockCount();

class Object {
 public:
  // Answers this engine's own object behind an interface.
  static constexpr IID iid = BaseInterfaceId(100);

  Object() { LockModule(); }
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  std::uint32_t AddRef() { return ++references_; }
  std::uint32_t Release();
  virtual HRESULT QueryInterface(const IID& id, void** result) = 0;
  virtual IDispatch* Dispatch() = 0;  // the object's own interface, without a reference

  // For objects that live as long as the process and must not hold the module.
  void LeaveModuleUnlocked();

  // Ends when the object does; shared by all weak pointers to it.
  const std::shared_ptr<Object*>& LifeAnchor();

 protected:
  virtual ~Object();

 private:
  std::uint32_t references_ = 1;  // the creator's
  bool locksModule_ = true;
  std::shared_ptr<Object*> anchor_;
};

// A link to an object that may go away: reads as none then. For every pointer upward in the
// object model (owner, report, parent).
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

// The engine's own object of class T behind an interface, or null; no reference is added.
template <class T>
T* EngineObject(IUnknown* unknown) {
  const auto object = QueryFor<Object>(unknown);
  return object ? dynamic_cast<T*>(object.get()) : nullptr;
}

// Thrown inside a member to answer the host with a code and nothing else.
struct HResultError {
  HRESULT code;
};

}  // namespace platform
