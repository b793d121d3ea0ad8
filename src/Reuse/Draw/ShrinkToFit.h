// Texts that must stand in their box whatever it takes: narrower characters first, then a smaller
// font.
#pragma once

#include <optional>

#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {

struct CShrunkFont {
  std::optional<CY> Size;  // none keeps the font's own
  double WidthRatio = 1;
};

// None when the text fits as it is. It is markup when its format says so.
std::optional<CShrunkFont> CalcShrinkFontSize(CMarkupTextSource source, Size box, const Font* font);

// While it lives, the device has the font at which the text fits, and the text its width.
class ShrunkFontSelection {
 public:
  ShrunkFontSelection(CDrawDevice& device, CMarkupTextSource& source, Size box, const Font* font) {
    const auto shrunk = CalcShrinkFontSize(source, box, font);
    if (!shrunk) return;
    source.Format.FontWidthRatio = shrunk->WidthRatio;
    if (shrunk->Size) size_.emplace(device, *shrunk->Size);
  }

 private:
  std::optional<FontPointSelection> size_;
};

}  // namespace ZRReuse
