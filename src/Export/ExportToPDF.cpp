/*
 * Replays generated pages on a PDF device and collects the document in a CHaruPDFWriter.
 * Properties and protection are set first. Each page is then opened, painted and ended, since the
 * device draws on the writer's current page. Bookmarks follow, because the pages they point to
 * must be there, and Close comes last as the one step that is given the output.
 */
#include "Export/ExportToPDF.h"

#include "Export/PDFHaruWrite/CPDFDevice.h"
#include "Print/Pages/PageReplay.h"
#include "Reuse/Model/ModuleVersion.h"
#include "Reuse/Window/CProgressIndicator.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {
namespace {

void SetInformation(CHaruPDFWriter& writer, std::u16string_view title,
                    const ZRDefine::CZRE2PDFOption& option) {
  const auto given = [](std::u16string_view text, std::u16string_view otherwise) {
    return text.empty() ? otherwise : text;
  };
  // Only a null title gets the default, so an empty one that is not null is kept. Subject, Author,
  // Creator and Producer are replaced whenever they are empty.
  writer.SetInformation("Title", title.data() ? title : u"ZorbelReport PDF");
  writer.SetInformation("Subject", given(option.Subject, u"ZorbelReport6 Export PDF"));
  writer.SetInformation("Keywords", option.Keywords);
  writer.SetInformation("Author", given(option.Author, u"ZorbelReport"));
  writer.SetInformation("Creator", given(option.Creator, u"ZorbelReport"));
  // The joined default is a temporary that lives until this statement ends. The view that given
  // answers must not be kept in a variable beyond that.
  writer.SetInformation(
      "Producer", given(option.Producer, u"ZorbelReport" + ZRReuse::GetModuleFileVersionText()));
}

std::uint32_t WithdrawnPermissions(const ZRDefine::CZRE2PDFOption& option) {
  // Documents tell apart what one permission covers here: changes may still assemble pages, copies
  // read aloud, and annotations fill in forms.
  constexpr struct {
    ZRPDFDocPermission permission;
    std::uint32_t bitsInPdf;
  } kPermissions[] = {
      {zrpdpPrint, 4}, {zrpdpEditAll, 8 | 1024}, {zrpdpCopy, 16 | 512}, {zrpdpEdit, 32 | 256}};
  // If only copying is refused, the result is 16 | 512 = 528. If everything is granted it is 0,
  // and Protect then acts only when there is a password.
  std::uint32_t withdrawn = 0;
  for (const auto& [permission, bits] : kPermissions)
    if (!option.GetDocPermission(permission)) withdrawn |= bits;
  return withdrawn;
}

}  // namespace

void ExportToPDF(const ZRPrint::CPageSet& pages, std::u16string_view title,
                 const ZRDefine::CZRE2PDFOption& option, ZRReuse::CTaskMemBuffer& output) {
  CHaruPDFWriter writer(option.Compressed, option.FontEmbedding);
  SetInformation(writer, title, option);
  writer.Protect(option.OwnerPassword, option.UserPassword, WithdrawnPermissions(option));

  CPDFDevice device(writer);
  for (const ZRPrint::CGeneratedPage& page : pages.Pages) {
    ZRReuse::CProgressIndicator::Tick();
    writer.AddPage(page.Setup.PageWidth, page.Setup.PageHeight);
    PaintPageWithBackground(page, device, ZRPrint::PagePurpose::Print);
    writer.EndPage();
  }
  for (const ZRPrint::CBookmark& mark : pages.Bookmarks)
    writer.AddBookmark(mark.Level, mark.Page, mark.Top, mark.Text);
  writer.Close(output);
}

}  // namespace ZRExport
