/*
 * Measures texts for hosts by handing them to the text layout with the format's values, or the
 * usual ones for a null format. Width and height go through MeasureWithSpare, so that both treat
 * plain texts alike.
 */
#include "define/Element/MeasureText.h"

#include "Reuse/Draw/TextLayout.h"

namespace ZRDefine {
namespace {

// Formatted texts are measured with a pixel to spare. Hosts get it for plain ones too.
platform::Size MeasureWithSpare(std::u16string_view text, std::int32_t width,
                                const ZRReuse::CTextFormatData& format,
                                const platform::Font* font) {
  const auto size = ZRReuse::CalcFormattedTextSize(text, width, format, font);
  // A text without height gets no spare pixel, so it stays empty. A plain text of 40 by 12 becomes
  // 41 by 13, while other formats keep the size from the layout.
  if (size.height == 0 || !ZRReuse::IsPlainFormat(format)) return size;
  return {size.width + 1, size.height + 1};
}

}  // namespace

const ZRReuse::CTextFormatData& ValuesOf(const CZRTextFormat* format) {
  static const ZRReuse::CTextFormatData usual;
  return format ? format->Values() : usual;
}

std::int32_t MeasureTextWidth(std::u16string_view text, const CZRTextFormat* format,
                              const platform::Font* font) {
  auto values = ValuesOf(format);
  // Wrapping is turned off in a copy, so the host's format keeps its setting.
  values.WordWrap = 0;
  return MeasureWithSpare(text, 0, values, font).width;
}

std::int32_t MeasureTextHeight(std::u16string_view text, std::int32_t width,
                               const CZRTextFormat* format, const platform::Font* font) {
  return MeasureWithSpare(text, width, ValuesOf(format), font).height;
}

std::int32_t MeasureTextLength(std::u16string_view text, platform::Size box,
                               const ZRReuse::CTextFormatData& format, const platform::Font* font) {
  const auto fit = ZRReuse::CalcTextFitLength(text, box, true, format, font);
  return static_cast<std::int32_t>(fit.Length);
}

}  // namespace ZRDefine
