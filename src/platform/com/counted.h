// IUnknown for a small object that has one interface and is no part of the object model.
#pragma once

#include "platform/com/abi.h"

namespace platform {

// The object is made with `new`, begins with its creator's reference and ends with the last one.
template <class Interface>
class Counted : public Interface {
 public:
  Counted() = default;
  Counted(const Counted&) = delete;
  Counted& operator=(const Counted&) = delete;

  HRESULT QueryInterface(const IID& id, void** result) override {
    if (!result) return E_POINTER;
    const bool answers = id == IUnknown::iid || id == Interface::iid;
    *result = answers ? static_cast<Interface*>(this) : nullptr;
    if (!answers) return E_NOINTERFACE;
    AddRef();
    return S_OK;
  }
  std::uint32_t AddRef() override { return ++references_; }
  std::uint32_t Release() override {
    const auto left = --references_;
    if (!left) delete this;
    return left;
  }

 protected:
  virtual ~Counted() = default;

 private:
  std::uint32_t references_ = 1;
};

}  // namespace platform
