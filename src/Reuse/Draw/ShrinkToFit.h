// Makes a text fit its box whatever it takes: its characters get narrower first, and then its font
// gets smaller.
#pragma once

#include <functional>
#include <optional>

#include "Reuse/Draw/CMarkupTextSource.h"
#include "Reuse/Draw/Selections.h"

namespace ZRReuse {

struct CShrunkFont {
  std::optional<CY> Size;  // Without a size the font keeps its own.
  double WidthRatio = 1;
};

// Answers the room that the text takes in a box of that size.
Size MeasureTextIn(Size box, const CMarkupTextSource& source, const Font* font);

// Answers nothing when the text fits as it is. The source is read as markup when its format says
// so.
std::optional<CShrunkFont> CalcShrinkFontSize(CMarkupTextSource source, Size box, const Font* font);

// Does so for a line that is too wide, whatever the height of its box. The width grows with the
// letters, so this needs no search.
CShrunkFont ShrinkLine(const CMarkupTextSource& line, std::int32_t width, const Font* font);

// Answers the largest letters that will do: narrower ones than usual, in the steps of ShrinkLine,
// or smaller ones, down to that part of the font's size.
std::optional<CShrunkFont> FindLargestLetters(
    const Font* font, double usualRatio, double smallestPart,
    const std::function<bool(const CShrunkFont&)>& willDo);

// While this object lives, the device has the font size at which the text fits. The width ratio
// that goes with it is written into the source's format.
class ShrunkFontSelection {
 public:
  ShrunkFontSelection(CDrawDevice& device, CMarkupTextSource& source, Size box, const Font* font)
      : ShrunkFontSelection(device, source, CalcShrinkFontSize(source, box, font)) {}
  ShrunkFontSelection(CDrawDevice& device, CMarkupTextSource& source,
                      const std::optional<CShrunkFont>& shrunk) {
    if (!shrunk) return;
    source.Format.FontWidthRatio = shrunk->WidthRatio;
    if (shrunk->Size) size_.emplace(device, *shrunk->Size);
  }

 private:
  std::optional<FontPointSelection> size_;
};

}  // namespace ZRReuse
