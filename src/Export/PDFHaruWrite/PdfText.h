// Writes a line of text into a page. As long as nothing else changes, a line takes one operator to
// place it and one to show it.
#pragma once

#include "Export/PDFHaruWrite/CPDFPage.h"
#include "Export/pdf-fonts/CPDFTypeface.h"
#include "Reuse/Draw/CDrawDevice.h"

namespace ZRExport {

// The typeface is that of the font in this document. The text gets exactly the line's width.
void WritePdfText(CPDFPage& page, const ZRReuse::CTextLine& line, const platform::Font& font,
                  const CPDFTypeface& typeface, platform::Color color);

}  // namespace ZRExport
