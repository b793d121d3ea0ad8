// Documents come from outside: every count, size and index is checked here, where it is read.
#include <cmath>

#include "Print/Document/DocumentBytes.h"
#include "Print/Document/DocumentData.h"
#include "Print/Document/FlatPageRecords.h"
#include "Print/Records/CPageResources.h"
#include "platform/compression/zlib.h"
#include "user_texts.h"

namespace ZRPrint {
namespace {

using std::int32_t, std::uint16_t, std::uint32_t, std::uint8_t;

// Sums of lengths up to so many pixels don't overflow.
constexpr int32_t kFarthest = 1 << 20;

// The first four bytes announce the inflated size, and the rest is the compressed stream. The
// announced size is held against the compressed length before any memory is spent on it: 100
// compressed bytes may announce at most 103200.
std::string Inflated(std::string_view bytes) {
  constexpr std::size_t kBestRatio = 1032;  // zlib can't compress better.
  DocumentReader in(bytes);
  const std::size_t size = in.Get<uint32_t>();
  RequireOfDocument(size <= in.Rest().size() * kBestRatio);
  // One byte more than announced is allowed for, so that longer content does not pass the size
  // check below by being cut to the expected length.
  auto content = platform::Inflate(in.Rest(), size + 1);
  if (!content) throw ZRReuse::CZRException(TextId::DataNotDecompressed);
  RequireOfDocument(content->size() == size);
  return std::move(*content);
}

int32_t GetPixels(DocumentReader& in, int32_t least = -kFarthest) {
  const auto pixels = in.Get<int32_t>();
  RequireOfDocument(pixels >= least && pixels <= kFarthest);
  return pixels;
}

// Every value but the one for portrait becomes landscape, so a number that the enumeration does
// not know cannot get into a setup.
ZRPaperOrientation OrientationOf(int stored) {
  return stored == zrpoPortriat ? zrpoPortriat : zrpoLandscape;
}

// Braces evaluate their initializers from left to right, so this order is the order in the bytes.
// The orientation is left to the callers, because it is stored in one byte for the document but in
// two for a listed setup.
PageSetupRecord GetSetup(DocumentReader& in) {
  const PageSetupRecord setup{GetPixels(in, 1),
                              GetPixels(in, 1),
                              GetPixels(in),
                              GetPixels(in),
                              GetPixels(in),
                              GetPixels(in),
                              static_cast<ZRPaperKind>(in.Get<int32_t>()),
                              in.Get<double>(),
                              in.Get<double>()};
  RequireOfDocument(std::isfinite(setup.PaperWidth) && std::isfinite(setup.PaperLength));
  return setup;
}

std::vector<PageSetupRecord> GetSetupsOfPages(DocumentReader& in, const PageSetupRecord& first,
                                              std::size_t pageCount) {
  // Index 0 stands for the document's own setup, so the listed ones count from 1. With two listed
  // setups, the indexes 0 to 2 pass the check below.
  std::vector setups{first};
  for (auto count = in.Get<uint32_t>(); count > 0; --count) {
    PageSetupRecord& setup = setups.emplace_back(GetSetup(in));
    setup.PaperOrientation = OrientationOf(in.Get<uint16_t>());
    setup.PaperSource = static_cast<ZRPaperSourceKind>(in.Get<uint16_t>());
  }
  // Pages that no pair names keep the document's setup. Pages count from 0 here: the pair 2, 1
  // gives the third page the first listed setup. A later pair for the same page replaces an
  // earlier one.
  std::vector ofPages(pageCount, first);
  for (auto count = in.Get<uint32_t>(); count > 0; --count) {
    const auto page = in.Get<uint32_t>(), setup = in.Get<uint32_t>();
    RequireOfDocument(page < pageCount && setup < setups.size());
    ofPages[page] = setups[setup];
  }
  return ofPages;
}

void ReadFonts(DocumentReader table, CPageResources& resources) {
  // A font takes memory for as long as the process runs. No report comes near this number.
  constexpr std::size_t kMostFonts = 4096;
  while (!table.AtEnd()) {
    RequireOfDocument(resources.Fonts().size() < kMostFonts);
    DocumentReader entry = table.GetEntry();
    platform::FontDescription font;
    font.size.units = entry.Get<std::int64_t>();
    font.weight = entry.Get<std::int16_t>();
    font.charset = entry.Get<std::int16_t>();
    const auto styles = entry.Get<uint16_t>();  // Its bit for bold says no more than the weight.
    font.italic = styles & 2;
    font.underline = styles & 4;
    font.strikethrough = styles & 8;
    // The length of the name is stored in units of two bytes: 5 stands for 10 bytes.
    font.name = entry.GetText(entry.Get<uint16_t>() * 2);
    resources.AppendFont(Font::Get(font));
  }
}

void ReadPictures(DocumentReader table, CPageResources& resources) {
  constexpr std::size_t kMostPictures = 1 << 16;  // Records can name no more.
  while (!table.AtEnd()) {
    RequireOfDocument(resources.Pictures().size() < kMostPictures);
    // The picture gets a string of its own, because the inflated content that is being read ends
    // with UnpackDocument.
    resources.AppendPicture(std::make_shared<const Picture>(std::string(table.GetEntry().Rest())));
  }
}

std::vector<CBookmark> GetBookmarks(DocumentReader table, int32_t pageCount) {
  std::vector<CBookmark> bookmarks;
  while (!table.AtEnd()) {
    DocumentReader entry = table.GetEntry();
    CBookmark& bookmark = bookmarks.emplace_back();
    bookmark.Page = entry.Get<int32_t>();
    RequireOfDocument(bookmark.Page >= 1 && bookmark.Page <= pageCount);
    bookmark.Top = GetPixels(entry);
    bookmark.Height = entry.Get<uint16_t>();
    bookmark.Level = entry.Get<uint16_t>();
    // No length is stored for the text. It takes what the entry has left, so it must be read last.
    bookmark.Text = entry.GetText(entry.Rest().size());
  }
  return bookmarks;
}

void ReadBackgrounds(DocumentReader table, CPageSet& pages) {
  const auto& pictures = pages.Resources()->Pictures();
  const auto getPicture = [&]() -> std::shared_ptr<const Picture> {
    const auto number = table.Get<uint32_t>();
    // Pictures are numbered from 1, and 0 means none. Of three pictures, number 3 picks index 2,
    // and number 4 is refused.
    RequireOfDocument(number <= pictures.size());
    return number ? pictures[number - 1] : nullptr;
  };
  // The table names no pages. Its values follow the order of the pages, so these and the pictures
  // must have been read before.
  for (CGeneratedPage& page : pages.Pages) {
    page.Background.InPreview = getPicture();
    page.Background.InPrint = getPicture();
    page.Background.LogicalPages = table.Get<uint16_t>();
    RequireOfDocument(page.Background.LogicalPages <= page.Setup.PageHeight);
  }
}

}  // namespace

Document UnpackDocument(std::string_view bytes) {
  const std::string content = Inflated(bytes);
  DocumentReader in(content);
  RequireOfDocument(in.Get<char>() == '<');
  Document document;
  document.Unit = static_cast<ZRUnit>(in.Get<uint8_t>());
  const auto pageCount = in.Get<uint16_t>(), titleBytes = in.Get<uint16_t>();
  RequireOfDocument((document.Unit == zrmuCm || document.Unit == zrmuInch) && pageCount > 0);
  document.Setup = GetSetup(in);
  document.Setup.PaperOrientation = OrientationOf(in.Get<uint8_t>());
  document.Title = in.GetText(titleBytes);

  document.Pages = std::make_shared<CPageSet>(in.Get<uint8_t>() != 0);
  CPageSet& pages = *document.Pages;
  const auto setups = GetSetupsOfPages(in, document.Setup, pageCount);
  ReadFonts(in.GetTable(), *pages.Resources());
  ReadPictures(in.GetTable(), *pages.Resources());
  pages.Bookmarks = GetBookmarks(in.GetTable(), pageCount);

  // One size for each page stands ahead of all the records, and both readers advance in step. With
  // the sizes 300 and 200, the first page gets the next 300 bytes and the second page the 200
  // after them.
  DocumentReader sizes(in.GetBytes(pageCount * sizeof(uint32_t)));
  for (const PageSetupRecord& setup : setups) {
    // Each page is unflattened while its own setup is in place. After the loop the page set gets
    // the document's setup back.
    pages.Setup = setup;
    UnflattenPageRecords(in.GetBytes(sizes.Get<uint32_t>()), pages);
  }
  pages.Setup = document.Setup;
  if (!in.AtEnd()) ReadBackgrounds(in.GetTable(), pages);
  return document;
}

}  // namespace ZRPrint
