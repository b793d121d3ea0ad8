// The size of texts as hosts ask for it: in pixels, by a text format object or, without one, by
// the usual format. Without a font it is the default one.
#pragma once

#include "define/Element/CZRTextFormat.h"
#include "platform/fonts/font.h"
#include "platform/graphics/geometry.h"

namespace ZRDefine {

const ZRReuse::CTextFormatData& ValuesOf(const CZRTextFormat* format);

// Of the widest line; nothing wraps.
std::int32_t MeasureTextWidth(std::u16string_view text, const CZRTextFormat* format,
                              const platform::Font* font);
std::int32_t MeasureTextHeight(std::u16string_view text, std::int32_t width,
                               const CZRTextFormat* format, const platform::Font* font);
// How many characters fit.
std::int32_t MeasureTextLength(std::u16string_view text, platform::Size box,
                               const ZRReuse::CTextFormatData& format, const platform::Font* font);

}  // namespace ZRDefine
