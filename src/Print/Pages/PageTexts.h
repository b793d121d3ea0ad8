// The texts on a recorded page: for copying, editing and highlighting them in a preview.
#pragma once

#include <optional>
#include <string>

#include "Print/Drawing.h"
#include "Print/Pages/CPageSet.h"

namespace ZRPrint {

struct CPageText {
  Rect Place;
  std::u16string_view Text;  // with its tags; it lives until the page ends or a text is replaced
  std::size_t Record = 0;    // its index among the page's records, which replacing does not change
};
// The first text whose rectangle holds the point.
std::optional<CPageText> FindTextRecordAt(const CGeneratedPage& page, Point point);
// Gives the page new records, in which the one of that index has this text. A record that
// FindTextRecordAt never finds stays as it is.
void ReplaceRecordText(CGeneratedPage& page, std::size_t record, std::u16string_view text);

struct CSelectedText {
  Rect Area;  // the selection and all that it touches
  std::u16string Text;
};
// Whole texts, lines apart. Labels without a rectangle are not among them.
CSelectedText GetTextInRect(const CGeneratedPage& page, const Rect& selection);

// Draws what the selection touches once more, in the colours of selected text.
void HighlightTexts(const CGeneratedPage& page, CDrawDevice& device, const Rect& selection);

}  // namespace ZRPrint
