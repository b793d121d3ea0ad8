// Keeps a control that a script has shown until its window ends, so that the script needs no
// variable for it.
#pragma once

#include "platform/com/control.h"
#include "platform/com/counted.h"
#include "platform/com/pointer.h"

class ShownControl final : public platform::Counted<IOleClientSite> {
 public:
  // The control must have its window already.
  static platform::ComPtr<ShownControl> Keep(IControlWindow& control);
  bool HasWindow() const { return bool(control_); }
  void LetGo();

 private:
  explicit ShownControl(IControlWindow& control) : control_(&control) {}

  HRESULT GetAmbientProperty(DISPID, VARIANT*) override { return E_NOTIMPL; }
  HRESULT OnInPlaceActivate() override { return S_OK; }
  HRESULT OnInPlaceDeactivate() override { return LetGo(), S_OK; }
  HRESULT OnFocus(bool) override { return S_OK; }
  HRESULT ShowPropertyFrame() override { return E_NOTIMPL; }

  platform::ComPtr<IControlWindow> control_;
};
