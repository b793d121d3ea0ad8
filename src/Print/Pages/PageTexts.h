// Finds the texts on a finished page, so that a preview can copy, edit and highlight them.
#pragma once

#include <optional>
#include <string>

#include "Print/Drawing.h"
#include "Print/Pages/CPageSet.h"

namespace ZRPrint {

struct CPageText {
  Rect Place;
  // The text has its tags. It is valid until the page ends or one of its texts is replaced.
  std::u16string_view Text;
  // This is its index among the page's records, which replacing a text does not change.
  std::size_t Record = 0;
};
// Answers the first text whose rectangle holds the point.
std::optional<CPageText> FindTextRecordAt(const CGeneratedPage& page, Point point);
// Gives the page new records, in which the one of that index has this text. A record that
// FindTextRecordAt never finds stays as it is.
void ReplaceRecordText(CGeneratedPage& page, std::size_t record, std::u16string_view text);
bool HasCorrections(const CPageSet& pages);
// The page has been printed or saved, with its present corrections.
inline void NoteSaved(CGeneratedPage& page) { page.SavedCorrections = page.Corrections.size(); }
// Answers whether the user has corrected a page since it was last printed or saved.
bool HasUnsavedCorrections(const CPageSet& pages);
// Corrects the texts on pages of the same report that were made later, as those of a preprinted
// form. A corrected text that they lack is left out.
void CarryCorrections(const CPageSet& from, CPageSet& to);

struct CSelectedText {
  Rect Area;  // It encloses the selection and every text that the selection touches.
  std::u16string Text;
};
// Answers the whole of each text that the selection touches, with a blank between those side by
// side and a line break before one that stands lower. Labels without a rectangle are left out.
CSelectedText GetTextInRect(const CGeneratedPage& page, const Rect& selection);

// Draws what the selection touches once more, in the colours of selected text.
void HighlightTexts(const CGeneratedPage& page, CDrawDevice& device, const Rect& selection);

}  // namespace ZRPrint
