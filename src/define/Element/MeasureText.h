// Measures texts for hosts, in pixels. A format or font that is null stands for the default one.
#pragma once

#include "define/Element/CZRTextFormat.h"
#include "platform/fonts/font.h"
#include "platform/graphics/geometry.h"

namespace ZRDefine {

const ZRReuse::CTextFormatData& ValuesOf(const CZRTextFormat* format);

// Answers the width of the widest line, without wrapping any.
std::int32_t MeasureTextWidth(std::u16string_view text, const CZRTextFormat* format,
                              const platform::Font* font);
std::int32_t MeasureTextHeight(std::u16string_view text, std::int32_t width,
                               const CZRTextFormat* format, const platform::Font* font);
// Answers how many characters fit into the box.
std::int32_t MeasureTextLength(std::u16string_view text, platform::Size box,
                               const ZRReuse::CTextFormatData& format, const platform::Font* font);

}  // namespace ZRDefine
