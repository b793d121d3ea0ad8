// A kind of which the engine knows only what all controls have in common. The rest of it stays
// as the template holds it.
#pragma once

#include "define/Control/CZRControl.h"
#include "define/Template/RawElements.h"

namespace ZRDefine {

class CZRRawControl : public CZRControl {
 public:
  using CZRControl::CZRControl;
  static platform::ComPtr<CZRRawControl> Create(ZRControlType type, ControlOwner& owner);

  RawElements& Elements() { return elements_; }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  RawElements elements_;
};

}  // namespace ZRDefine
