// Guards that select something on a device and restore it on every way out:
//   FontSelection font(device, section.UsingFont());
#pragma once

#include "Reuse/Draw/CDrawDevice.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRReuse {

template <auto Select, auto Restore>
class Selection {
 public:
  template <class... Arguments>
  explicit Selection(CDrawDevice& device, const Arguments&... arguments) : device_(device) {
    (device.*Select)(arguments...);
  }
  Selection(const Selection&) = delete;
  Selection& operator=(const Selection&) = delete;
  ~Selection() { (device_.*Restore)(); }

 private:
  CDrawDevice& device_;
};

using FontSelection = Selection<&CDrawDevice::PushFont, &CDrawDevice::PopFont>;
using PenSelection = Selection<&CDrawDevice::PushPen, &CDrawDevice::PopPen>;
using TextColorSelection = Selection<&CDrawDevice::SelectTextColor, &CDrawDevice::RestoreTextColor>;
using FillColorSelection = Selection<&CDrawDevice::SelectFillColor, &CDrawDevice::RestoreFillColor>;
using ClipSelection = Selection<&CDrawDevice::PushClipRect, &CDrawDevice::PopClipRect>;
using SmallerFontSelection =
    Selection<&CDrawDevice::SelectSmallerFont, &CDrawDevice::RestoreSmallerFont>;
using FontPointSelection =
    Selection<&CDrawDevice::FontPointChangeTo, &CDrawDevice::FontPointRestore>;
using ScaledMode = Selection<&CDrawDevice::BeginScaled, &CDrawDevice::EndScaled>;

// Begins a path, which the caller paints before the scope ends. However it ends, later figures are
// painted again instead of being added to the path.
class OpenPath {
 public:
  explicit OpenPath(CDrawDevice& device) : open_(device.PathOpen, true) { device.BeginPath(); }

 private:
  const ScopedValue<bool> open_;
};

}  // namespace ZRReuse
