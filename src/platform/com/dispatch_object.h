// A counted IDispatch outside the type library: its members stand in a table of its own, and
// calls reach it by id.
#pragma once

#include "platform/com/counted.h"
#include "platform/com/type_info.h"

namespace platform {

class DispatchObject : public Counted<IDispatch> {
 public:
  explicit DispatchObject(const InterfaceInfo& info) : info_(info) {}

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
  ~DispatchObject() override = default;

 private:
  const InterfaceInfo& info_;
};

}  // namespace platform
