// Draws on a device context: a bitmap of any resolution, for views and for exported pictures. The
// transform and the clip that the context comes with are those of the page, and the device puts
// them back when it ends.
#pragma once

#include "Reuse/Draw/CPaintDevice.h"
#include "platform/graphics/device_context.h"

namespace ZRReuse {

class CDCDevice : public CPaintDevice {
 public:
  explicit CDCDevice(platform::DeviceContext& context);
  ~CDCDevice() override;

  DeviceKind GetDeviceKind() const override { return DeviceKind::Painter; }

  void DrawLayoutLine(const CTextLine& line) override;

 protected:
  void UpdateView() override;
  void SetClip(const Rect* clip) override;
  void PaintPicture(const platform::Picture& picture, const platform::PictureChange& change,
                    const Rect& place, platform::Blend blend) override;

 private:
  platform::DeviceContext& context_;
  const platform::Transform page_;
  const Rect pageClip_;
};

}  // namespace ZRReuse
