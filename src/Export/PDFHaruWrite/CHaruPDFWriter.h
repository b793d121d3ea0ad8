// Writes a PDF document, one page after the other, for an export or for a printer.
//
// Between AddPage and EndPage a CPDFDevice draws on the writer's CPDFPage. The operators go into
// one buffer (CPDFContent), which is deflated when the page ends and handed to libharu
// (CPDFDocument). libharu keeps the objects and writes the file. Fonts collect their characters
// while pages are drawn (pdf-fonts/CPDFFontUsage.h), so one replay of the pages is enough.
//
// Lengths are layout pixels. What fails is thrown as CZRException, and the writer is of no use
// then.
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

  // From now on a font that forbids embedding is only named, where it would else be a failure.
  void NameForbiddenFonts() { fonts_.NameForbiddenFonts(); }

  void AddPage(std::int32_t width, std::int32_t height);
  // Adds a page on which report pages are placed (CPDFPage::BeginPlacedPage). Its size is in
  // points.
  void AddSheet(double width, double height);
  CPDFPage& Page() { return page_; }
  const CPDFTypeface& TypefaceOf(const platform::Font* font) { return fonts_.Of(font); }
  const CPDFImage& ImageOf(const platform::Picture& picture,
                           const platform::PictureChange& change) {
    return images_.Of(picture, change);
  }
  void EndPage();

  // The bookmark stands below the last one of a lower level. Its page counts from 1, and is there.
  void AddBookmark(std::int32_t level, std::int32_t page, std::int32_t top,
                   std::u16string_view text);

  void SetInformation(const char* key, std::u16string_view text) {
    document_.SetInformation(key, text);
  }

  // Encrypts the document, and withdraws permissions from those who do not know the owner's
  // password. The permissions are bits as PDF numbers them. Without any of the three it does
  // nothing.
  void Protect(std::u16string_view ownerPassword, std::u16string_view userPassword,
               std::uint32_t withdrawn);

  // Writes the fonts, and hands over the whole file.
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
  std::vector<Bookmark> openBookmarks_;  // The next bookmark may stand below one of these.
};

}  // namespace ZRExport
