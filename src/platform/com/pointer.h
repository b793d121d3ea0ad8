// ComPtr<T>: a counted pointer to an interface or to an engine object.
#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

namespace platform {

template <class T>
class ComPtr {
 public:
  ComPtr() = default;
  ComPtr(std::nullptr_t) {}
  ComPtr(T* object) : object_(object) {
    if (object_) object_->AddRef();
  }
  ComPtr(const ComPtr& other) : ComPtr(other.object_) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> ComPtr(const ComPtr<U>& other)
      : ComPtr(static_cast<T*>(other.get())) {}
  ComPtr(ComPtr&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  ~ComPtr() {
    if (object_) object_->Release();
  }
  // The old object is released last, so its destructor sees the new value.
  ComPtr& operator=(ComPtr other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }

  T* get() const { return object_; }
  T* operator->() const { return object_; }
  T& operator*() const { return *object_; }
  explicit operator bool() const { return object_ != nullptr; }
  bool operator==(const T* other) const { return object_ == other; }
  bool operator==(const ComPtr& other) const { return object_ == other.object_; }

  void reset() { ComPtr().swap(*this); }
  void swap(ComPtr& other) noexcept { std::swap(object_, other.object_); }

  // Takes over a reference that is already counted.
  static ComPtr Adopt(T* object) {
    ComPtr result;
    result.object_ = object;
    return result;
  }
  // Gives the counted reference away.
  T* Detach() { return std::exchange(object_, nullptr); }
  // Empties the pointer and lets a call fill it: Create(pointer.Out()).
  T** Out() {
    reset();
    return &object_;
  }

 private:
  T* object_ = nullptr;
};

// Answers the object's interface I, or null when it has none.
template <class I, class From>
ComPtr<I> QueryFor(From* object) {
  void* result = nullptr;
  if (!object || object->QueryInterface(I::iid, &result) < 0) return nullptr;
  return ComPtr<I>::Adopt(static_cast<I*>(result));
}

}  // namespace platform
