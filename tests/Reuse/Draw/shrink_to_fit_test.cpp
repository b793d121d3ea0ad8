#include <gtest/gtest.h>

#include "Reuse/Draw/ShrinkToFit.h"
#include "Reuse/Draw/TextLayout.h"
#include "support/trace_device.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kText = u"A text of some words 文字\nin three\nlines";

struct Fitted {
  CTextFormatData format;
  const Font* font;
};

// What the text is drawn with in that box.
Fitted Fit(const CTextFormatData& format, Size box) {
  const Font* const font = platform::DefaultReportFont();
  Fitted fitted{format, font};
  if (const auto shrunk = CalcShrinkFontSize({kText, 0, format, {}}, box, font)) {
    fitted.format.FontWidthRatio = shrunk->WidthRatio;
    if (shrunk->Size) fitted.font = font->WithSize(*shrunk->Size);
  }
  return fitted;
}

TEST(ShrinkToFit, TextsFitTheirBox) {
  for (const bool wraps : {false, true}) {
    for (const double ratio : {0.8, 1.0}) {
      CTextFormatData format;
      format.WordWrap = wraps;
      format.FontWidthRatio = ratio;
      for (std::int32_t width = 60; width <= 220; width += 20) {
        for (std::int32_t height = 12; height <= 60; height += 6) {
          const Fitted fitted = Fit(format, {width, height});
          const Size size = CalcFormattedTextSize(kText, width, fitted.format, fitted.font);
          EXPECT_LE(size.width, width) << width << 'x' << height << ' ' << wraps;
          EXPECT_LE(size.height, height) << width << 'x' << height << ' ' << wraps;
        }
      }
    }
  }
}

}  // namespace
}  // namespace ZRReuse
