/*
 * Packs finished pages, their setups, fonts, pictures, bookmarks and backgrounds into one
 * compressed document. PackDocument flattens the pages and builds the background table first,
 * because both can add to the shared resources; then it writes the font and picture tables and
 * joins the parts in the order of the format. The small functions above it each build one part as
 * plain bytes. Counts with 16 bits are cut, clamped or refused, depending on what a loss would
 * mean.
 */
#include <algorithm>
#include <limits>

#include "Print/Document/DocumentBytes.h"
#include "Print/Document/DocumentData.h"
#include "Print/Document/FlatPageRecords.h"
#include "Print/Pages/PageReplay.h"
#include "Print/Records/CPageResources.h"
#include "platform/compression/deflater.h"
#include "platform/text/characters.h"
#include "user_texts.h"

namespace ZRPrint {
namespace {

using std::uint16_t, std::uint32_t, std::uint8_t;

constexpr std::size_t kLargestShort = std::numeric_limits<uint16_t>::max();

void PutSetup(DocumentWriter& out, const PageSetupRecord& setup) {
  for (const std::int32_t pixels : {setup.PageWidth, setup.PageHeight, setup.LeftMargin,
                                    setup.RightMargin, setup.TopMargin, setup.BottomMargin}) {
    out.Put<std::int32_t>(pixels);
  }
  out.Put<uint32_t>(setup.PaperSize);
  out.Put<double>(setup.PaperWidth);
  out.Put<double>(setup.PaperLength);
}

void PutHeader(DocumentWriter& out, const Document& document) {
  // The header counts the title's bytes in 16 bits, so the title may have 65,535 / 2 = 32,767
  // units, which make 65,534 bytes.
  const std::u16string_view title = platform::FirstUnits(document.Title, kLargestShort / 2);
  out.Put<char>('<');
  out.Put<uint8_t>(document.Unit);
  out.Put<uint16_t>(document.Pages->Pages.size());
  out.Put<uint16_t>(title.size() * 2);
  PutSetup(out, document.Setup);
  out.Put<uint8_t>(document.Setup.PaperOrientation);
  out.PutText(title);
  out.Put<uint8_t>(document.Pages->MirrorMargins);
}

void PutFurtherSetups(DocumentWriter& out, const PageSetupRecord& ofReport,
                      const std::vector<CGeneratedPage>& pages) {
  // Number 0 is the report's setup, which the reader has already, so neither it nor the pages that
  // use it are listed. With report setup A and pages A, B, B, C, the list becomes A, B, C; B and C
  // are written, and the assignments are (1, 1), (2, 1) and (3, 2).
  std::vector<PageSetupRecord> setups{ofReport};
  std::vector<std::pair<std::size_t, std::size_t>> assignments;
  for (std::size_t page = 0; page < pages.size(); ++page) {
    const std::size_t setup = std::ranges::find(setups, pages[page].Setup) - setups.begin();
    // The number found is one past the end for a new setup, and so is already right once the setup
    // is appended.
    if (setup == setups.size()) setups.push_back(pages[page].Setup);
    if (setup > 0) assignments.emplace_back(page, setup);
  }
  out.Put<uint32_t>(setups.size() - 1);
  for (const PageSetupRecord& setup : std::span(setups).subspan(1)) {
    PutSetup(out, setup);
    out.Put<uint16_t>(setup.PaperOrientation);
    out.Put<uint16_t>(setup.PaperSource);
  }
  out.Put<uint32_t>(assignments.size());
  for (const auto& [page, setup] : assignments) {
    out.Put<uint32_t>(page);
    out.Put<uint32_t>(setup);
  }
}

std::string FontTable(const CPageResources& resources) {
  DocumentWriter table;
  for (const Font* const font : resources.Fonts()) {
    const platform::FontDescription& description = font->Description();
    const std::u16string_view name = platform::FirstUnits(description.name, kLargestShort);
    DocumentWriter entry;
    entry.Put<std::int64_t>(description.size.units);
    entry.Put<uint16_t>(description.weight);
    entry.Put<uint16_t>(description.charset);
    // One bit for each style: bold 1, italic 2, underline 4, strikethrough 8. A bold underlined
    // font gives 5.
    entry.Put<uint16_t>(description.Bold() | description.italic << 1 | description.underline << 2 |
                        description.strikethrough << 3);
    // This length counts UTF-16 units, unlike the title's, which counts bytes.
    entry.Put<uint16_t>(name.size());
    entry.PutText(name);
    table.PutEntry(entry.Bytes);
  }
  // A plain return would copy the bytes, since a member of a local object isn't moved by itself.
  return std::move(table.Bytes);
}

std::string PictureTable(const CPageResources& resources) {
  // Records name pictures with 16 bits from 0, so 65,536 pictures still fit, one more than the
  // largest number.
  if (resources.Pictures().size() > kLargestShort + 1)
    throw ZRReuse::CZRException(TextId::DocumentTooManyPictures);
  DocumentWriter table;
  for (const auto& picture : resources.Pictures()) table.PutEntry(picture->Bytes());
  return std::move(table.Bytes);
}

// It is empty if no page has a background.
std::string BackgroundTable(const CPageSet& pages) {
  DocumentWriter table;
  bool hasPictures = false;
  const auto numberOf = [&](const std::shared_ptr<const Picture>& picture) {
    if (!picture) return 0;
    hasPictures = true;
    // Resources count from 0 and this table from 1, since 0 means no picture: picture 4 is stored
    // as 5. The call may add the picture, so the picture table must be built later.
    return pages.Resources()->AddPicture(*picture) + 1;
  };
  for (const CGeneratedPage& page : pages.Pages) {
    const PageBackground background = GetBackground(page);
    table.Put<uint32_t>(numberOf(background.InPreview));
    table.Put<uint32_t>(numberOf(background.InPrint));
    // Each page gets an entry, even without a background, because entries carry no page number and
    // are matched by position.
    table.Put<uint16_t>(std::min<std::size_t>(background.LogicalPages, kLargestShort));
  }
  return hasPictures ? std::move(table.Bytes) : std::string();
}

std::string BookmarkTable(const std::vector<CBookmark>& bookmarks) {
  DocumentWriter table;
  for (const CBookmark& bookmark : bookmarks) {
    DocumentWriter entry;
    entry.Put<uint32_t>(bookmark.Page);
    entry.Put<std::int32_t>(bookmark.Top);
    // The height has 16 bits: -3 is stored as 0, and 70,000 as 65,535.
    entry.Put<uint16_t>(std::clamp<std::int32_t>(bookmark.Height, 0, kLargestShort));
    entry.Put<uint16_t>(bookmark.Level);
    entry.PutText(bookmark.Text);
    table.PutEntry(entry.Bytes);
  }
  return std::move(table.Bytes);
}

}  // namespace

std::string PackDocument(const Document& document) {
  const CPageSet& pages = *document.Pages;
  // The header counts pages in 16 bits; a larger number would wrap and leave the reader with too
  // few pages.
  if (pages.Pages.size() > kLargestShort) throw ZRReuse::CZRException(TextId::DocumentTooManyPages);
  // The pages come first, for flattening them may add fonts and pictures to the tables.
  DocumentWriter sizes;
  std::string flatPages;
  for (const CGeneratedPage& page : pages.Pages) {
    const std::string flat = FlattenPageRecords(pages, page);
    // The sizes are gathered apart because all of them stand before the first page. Pages of 120
    // and 80 bytes give the sizes 120 and 80, then 200 bytes of records.
    sizes.Put<uint32_t>(flat.size());
    flatPages += flat;
  }
  const std::string backgrounds = BackgroundTable(pages);

  DocumentWriter content;
  PutHeader(content, document);
  PutFurtherSetups(content, pages.Setup, pages.Pages);
  content.PutTable(FontTable(*pages.Resources()));
  content.PutTable(PictureTable(*pages.Resources()));
  content.PutTable(BookmarkTable(pages.Bookmarks));
  content.Bytes.append(sizes.Bytes).append(flatPages);
  if (!backgrounds.empty()) content.PutTable(backgrounds);
  // This also covers the 32-bit sizes written inside: a table or page too large for its size makes
  // the whole content too large, and nothing has been returned yet.
  if (content.Bytes.size() > std::numeric_limits<uint32_t>::max()) {
    throw ZRReuse::CZRException(TextId::DocumentTooLarge);
  }

  constexpr int kDeflateLevel = 4;  // Pages repeat much: more effort makes them hardly smaller.
  platform::Deflater deflater(kDeflateLevel);
  const std::string_view packed = deflater.Deflate(content.Bytes);
  DocumentWriter file;
  file.Bytes.reserve(sizeof(uint32_t) + packed.size());
  // This is the size before compression, as the format asks, not that of the stream behind it.
  file.Put<uint32_t>(content.Bytes.size());
  file.Bytes += packed;
  return std::move(file.Bytes);
}

}  // namespace ZRPrint
