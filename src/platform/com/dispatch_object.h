// A counted IDispatch outside the type library: its members stand in a table of its own, and
// calls reach it by id.
#pragma once

#include "platform/com/type_info.h"

namespace platform {

class DispatchObject : public IDispatch {
 public:
  explicit DispatchObject(const InterfaceInfo& info) : info_(info) {}
  DispatchObject(const DispatchObject&) = delete;
  DispatchObject& operator=(const DispatchObject&) = delete;

  HRESULT QueryInterface(const IID& id, void** result) override {
    if (!result) return E_POINTER;
    const bool answers = id == IUnknown::iid || id == IDispatch::iid;
    *result = answers ? static_cast<IDispatch*>(this) : nullptr;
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
  HRESULT GetTypeInfo(const InterfaceInfo** info) final {
    *info = &info_;
    return S_OK;
  }
  HRESULT GetIDOfName(const char16_t* name, DISPID* id) final {
    const MemberInfo* member = info_.Find(name);
    if (!member) return DISP_E_UNKNOWNNAME;
    *id = member->id;
    return S_OK;
  }

 protected:
  virtual ~DispatchObject() = default;

 private:
  const InterfaceInfo& info_;
  std::uint32_t references_ = 1;  // the creator's
};

}  // namespace platform
