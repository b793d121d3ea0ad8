#include "define/Element/MeasureText.h"

#include "Reuse/Draw/TextLayout.h"

namespace ZRDefine {

const ZRReuse::CTextFormatData& ValuesOf(const CZRTextFormat* format) {
  static const ZRReuse::CTextFormatData usual;
  return format ? format->Values() : usual;
}

std::int32_t MeasureTextWidth(std::u16string_view text, const CZRTextFormat* format,
                              const platform::Font* font) {
  auto values = ValuesOf(format);
  values.WordWrap = 0;
  return ZRReuse::CalcFormattedTextSize(text, 0, values, font).width;
}

std::int32_t MeasureTextHeight(std::u16string_view text, std::int32_t width,
                               const CZRTextFormat* format, const platform::Font* font) {
  return ZRReuse::CalcFormattedTextSize(text, width, ValuesOf(format), font).height;
}

std::int32_t MeasureTextLength(std::u16string_view text, platform::Size box,
                               const ZRReuse::CTextFormatData& format, const platform::Font* font) {
  const auto fit = ZRReuse::CalcTextFitLength(text, box, true, format, font);
  return static_cast<std::int32_t>(fit.Length);
}

}  // namespace ZRDefine
