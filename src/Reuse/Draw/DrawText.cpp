/*
 * Chooses the device operation that suits a text's format, and spreads single characters over a
 * span. DrawTextSource sends markup to the device and other texts through DrawTextByFormat.
 */
#include "Reuse/Draw/DrawText.h"

#include <optional>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/characters.h"

namespace ZRReuse {

void DrawTextByFormat(CDrawDevice& device, std::u16string_view text, const Rect& rect,
                      const CTextFormatData& format) {
  OLE_COLOR color;
  std::optional<TextColorSelection> tagged;
  // The selection is declared outside the condition, so that the colour lasts until the text is
  // drawn.
  if (ParseColorTag(text, color)) tagged.emplace(device, color);

  // The order decides when a format has several of these: an orientation wins over an angle, and
  // either over the plain format.
  if (format.TextOrientation != zrtoDefault) {
    device.DrawOrientedText(text, rect, format);
  } else if (format.TextAngle != 0) {
    device.DrawAngleText(text, rect, format);
  } else if (IsPlainFormat(format)) {
    device.DrawTextInRect(text, rect, format);
  } else {
    device.DrawFormatText(text, rect, format, true, true);
  }
}

void DrawTextSource(CDrawDevice& device, const CMarkupTextSource& source, const Rect& rect) {
  if (source.Format.HtmlTags) {
    device.DrawMarkupText(source, rect, true);
  } else {
    DrawTextByFormat(device, source.Text, rect, source.Format);
  }
}

void DrawDeviceTextAligned(CDrawDevice& device, std::u16string_view text, const Rect& rect,
                           ZRTextAlign align) {
  CTextFormatData format;
  format.TextAlign = align;
  device.DrawTextInRect(text, rect, format);
}

void DrawCharsSpread(CDrawDevice& device, std::u16string_view text, std::int32_t start,
                     std::int32_t end, std::int32_t across, std::int32_t angle) {
  const CMeasureFont font(device.CurrentFont());
  const auto count = static_cast<std::int32_t>(platform::CountCharacters(text));
  const bool alongX = angle % 180 == 0, backwards = angle == 90 || angle == 180;
  std::int32_t shareStart = start;
  for (std::int32_t i = 1; !text.empty(); ++i) {
    std::size_t length = 0;
    const auto width =
        static_cast<std::int32_t>(font.MeasureChar(platform::NextCharacter(text, length)));
    // Each share is reckoned from the start, so rounding doesn't add up. Three characters from 0
    // to 100 get the ends 33, 66 and 100.
    const std::int32_t shareEnd = start + (end - start) * i / count;
    // A character 10 wide in the share from 0 to 33 starts at 11. When the text runs towards
    // smaller coordinates, it starts at the far side, so its width is added.
    const std::int32_t along = (shareStart + shareEnd + (backwards ? width : -width)) / 2;
    device.DrawRotateText(text.substr(0, length), alongX ? along : across, alongX ? across : along,
                          angle);
    text.remove_prefix(length);
    shareStart = shareEnd;
  }
}

}  // namespace ZRReuse
