/*
 * Steers the making of a PDF document through its pages, bookmarks, protection and saving. AddPage
 * or AddSheet creates a page object and begins the drawing page, whose content gathers until
 * EndPage hands it over under that object. A page must therefore be ended before the next one
 * begins, and Close comes after the last.
 */
#include "Export/PDFHaruWrite/CHaruPDFWriter.h"

#include <random>

#include "Reuse/Messages/CZRException.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

namespace ZRExport {
namespace {

constexpr std::size_t kPasswordLength = 32;  // PDF ignores any further characters.

std::string PasswordBytes(std::u16string_view password, std::u16string_view property) {
  if (!platform::Encodable(password, 0))
    throw ZRReuse::CZRException(TextId::WrongPdfPassword, {property});
  // Cutting here lets Protect compare what counts: two passwords that differ only after the 32nd
  // byte are equal to it.
  return platform::ToBytes(password, 0).substr(0, kPasswordLength);
}

std::string RandomPassword() {
  std::random_device random;
  std::uniform_int_distribution<int> character('!', '~');
  std::string password;
  while (password.size() < kPasswordLength) password += static_cast<char>(character(random));
  return password;
}

}  // namespace

void CHaruPDFWriter::AddPage(std::int32_t width, std::int32_t height) {
  pageObject_ = document_.AddPage(width * kPointsPerPixel, height * kPointsPerPixel);
  page_.Begin({width, height});
}

void CHaruPDFWriter::AddSheet(double width, double height) {
  pageObject_ = document_.AddPage(width, height);
  page_.BeginSheet();
}

void CHaruPDFWriter::EndPage() {
  // This closes a text, path or clip that is still open, so the bytes must be taken afterwards.
  page_.Content.Finish();
  document_.SetContent(pageObject_, page_.Content.Bytes(), page_.Content.Resources());
}

// The open bookmarks have rising levels. For the levels 1, 2, 2, 1, the second 2 removes the first
// and stands below the 1, and the last 1 empties the list and gets no parent.
void CHaruPDFWriter::AddBookmark(std::int32_t level, std::int32_t page, std::int32_t top,
                                 std::u16string_view text) {
  while (!openBookmarks_.empty() && openBookmarks_.back().level >= level) openBookmarks_.pop_back();
  const PdfObject parent = openBookmarks_.empty() ? nullptr : openBookmarks_.back().object;
  openBookmarks_.push_back(
      {level, document_.AddOutline(parent, text, page, top * kPointsPerPixel)});
}

void CHaruPDFWriter::Protect(std::u16string_view ownerPassword, std::u16string_view userPassword,
                             std::uint32_t withdrawn) {
  if (ownerPassword.empty() && userPassword.empty() && !withdrawn) return;
  std::string owner = PasswordBytes(ownerPassword, u"OwnerPassword");
  const std::string user = PasswordBytes(userPassword, u"UserPassword");
  // Whoever has the owner's password may do everything, so it is never the user's.
  if (owner.empty() || owner == user) owner = RandomPassword();
  document_.SetPasswords(owner, user);
  document_.ClearPermissions(withdrawn);
}

void CHaruPDFWriter::Close(ZRReuse::CTaskMemBuffer& output) {
  // Fonts know all their characters only after the last page, and must be in the document before
  // it is saved.
  fonts_.CreatePdfFonts();
  document_.Save(output);
}

}  // namespace ZRExport
