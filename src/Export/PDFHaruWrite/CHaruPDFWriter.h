// Writes a PDF document, one page after the other. Lengths are layout pixels.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Export/PDFHaruWrite/CPDFImages.h"
#include "Export/PDFHaruWrite/CPDFPage.h"
#include "Export/pdf-fonts/CPDFFontUsage.h"

namespace ZRExport {

class CHaruPDFWriter {
 public:
  CHaruPDFWriter(bool compressed, bool embedsFonts)
      : document_(compressed), fonts_(document_, embedsFonts), images_(document_) {}

  void NameForbiddenFonts() { fonts_.NameForbiddenFonts(); }

  void AddPage(std::int32_t width, std::int32_t height);
  // Adds a page on which report pages are placed (CPDFPage::BeginPlacedPage). Its size is in
  // points.
  void AddSheet(double width, double height);
  CPDFPage& Page() { return page_; }  // the one being drawn
  const CPDFTypeface& TypefaceOf(const platform::Font* font) { return fonts_.Of(font); }
  const CPDFImage& ImageOf(const platform::Picture& picture,
                           const platform::PictureChange& change) {
    return images_.Of(picture, change);
  }
  void EndPage();

  // Below the last one of a lower level. Pages count from 1.
  void AddBookmark(std::int32_t level, std::int32_t page, std::int32_t top,
                   std::u16string_view text);

  void SetInformation(const char* key, std::u16string_view text) {
    document_.SetInformation(key, text);
  }

  // Withdraws permissions, bits of PDF, from those who do not know the owner's password. Without
  // passwords and withdrawn permissions the document is not encrypted.
  void Protect(std::u16string_view ownerPassword, std::u16string_view userPassword,
               std::uint32_t withdrawn);

  void Close(ZRReuse::CTaskMemBuffer& output);

 private:
  struct Bookmark {
    std::int32_t level;
    PdfObject object;
  };

  CPDFDocument document_;
  CPDFFontUsage fonts_;
  CPDFImages images_;
  CPDFPage page_;
  PdfObject pageObject_ = nullptr;
  std::vector<Bookmark> bookmarks_;  // those that the next one may stand below
};

}  // namespace ZRExport
