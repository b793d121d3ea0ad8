/*
 * Takes bytes as RTF through reading, layout, drawing and writing, each part starting where the
 * one before ended.
 */
#include <stdexcept>

#include "Reuse/Draw/CDrawDevice.h"
#include "Reuse/RichText/RichLayout.h"
#include "Reuse/RichText/Rtf.h"
#include "targets.h"

namespace fuzz {

// Reads the text, divides it over narrow pages, and stores the first of them as a document would.
void DrawRichText(std::string_view bytes) {
  constexpr std::int32_t kWidth = 200, kHeight = 100;
  struct : ZRReuse::CDrawDevice {
    ZRReuse::DeviceKind GetDeviceKind() const override { return ZRReuse::DeviceKind::Painter; }
  } device;
  const platform::Font& font = *platform::DefaultReportFont();
  const auto text = ZRReuse::ReadRtf(bytes, font);
  const auto layout = text->LayoutFor(kWidth);
  for (ZRReuse::RichLayout::Part part{0, 0, false}; !part.IsLast;) {
    const std::size_t first = part.End;
    part = layout->Fit(first, kHeight, kHeight);
    // A part that does not advance would come again without end, so it is reported by an exception
    // that nothing here catches.
    if (part.End <= first && !part.IsLast) throw std::logic_error("a page shows nothing");
    layout->Draw(device, {0, 0, kWidth, kHeight}, first, part.End, 0);
    // What was written must be readable again; this is tried for the first part only.
    if (first == 0) ZRReuse::ReadRtf(ZRReuse::WriteRtf(text->Content, first, part.End).Bytes, font);
  }
  text->InGray().PlainText();
}

}  // namespace fuzz
