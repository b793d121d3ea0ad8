// How text boxes draw their text.
#pragma once

#include <string_view>

#include "Reuse/Draw/CDrawDevice.h"
#include "Reuse/Draw/CMarkupTextSource.h"

namespace ZRReuse {

// Picks the device's operation by the format. A leading colour tag colours the text.
void DrawTextByFormat(CDrawDevice& device, std::u16string_view text, const Rect& rect,
                      const CTextFormatData& format);
// Draws markup when the source's format says so, and otherwise calls DrawTextByFormat.
void DrawTextSource(CDrawDevice& device, const CMarkupTextSource& source, const Rect& rect);

// Draws a text whose format is nothing but an alignment.
void DrawDeviceTextAligned(CDrawDevice& device, std::u16string_view text, const Rect& rect,
                           ZRTextAlign align);

// Draws the characters one by one, each in the middle of its share of the span from start to end.
// The text reads along its angle: 0 to the right and 180 to the left at y = across, 90 upwards and
// 270 downwards at x = across.
void DrawCharsSpread(CDrawDevice& device, std::u16string_view text, std::int32_t start,
                     std::int32_t end, std::int32_t across, std::int32_t angle = 0);

}  // namespace ZRReuse
