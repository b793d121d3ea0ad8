// The object Err, which tells a script about the last error that it went on after.
#pragma once

#include "platform/com/dispatch_object.h"
#include "platform/script/vbscript/error.h"

namespace platform::vbscript {

class ErrObject final : public DispatchObject {
 public:
  // Raise answers this, so that no exception leaves a call. Its error is then Last.
  static constexpr HRESULT kRaised = static_cast<HRESULT>(0x80020009);

  ErrObject();

  Error Last;

 private:
  HRESULT Invoke(DISPID member, std::uint16_t flags, const DISPPARAMS& arguments,
                 VARIANT* result) override;
  HRESULT Raise(const DISPPARAMS& arguments);
};

}  // namespace platform::vbscript
