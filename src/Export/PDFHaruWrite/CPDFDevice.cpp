/*
 * Passes a laid-out line of text or a picture on to the page the writer has open, together with
 * the typeface or stored image that the writer looks up for it.
 */
#include "Export/PDFHaruWrite/CPDFDevice.h"

#include "Export/PDFHaruWrite/PdfText.h"

namespace ZRExport {

void CPDFDevice::DrawLayoutLine(const ZRReuse::CTextLine& line) {
  const platform::Font* const font = CurrentFont();
  WritePdfText(writer_.Page(), line, *font, writer_.TypefaceOf(font), TextColor());
}

void CPDFDevice::PaintPicture(const platform::Picture& picture,
                              const platform::PictureChange& change, const Rect& place,
                              platform::Blend blend) {
  writer_.Page().DrawImage(writer_.ImageOf(picture, change), place, blend);
}

}  // namespace ZRExport
