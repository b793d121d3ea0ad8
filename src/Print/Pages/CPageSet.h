// The finished pages of one run, with their bookmarks. This is what previews, prints, PDF and
// picture exports and documents work on.
//
// A page is one block of draw records (Print/Records/DrawRecords.h), which a recorder has written
// (Print/Recorders/). Whatever happens to it later is a replay on some device: painting and
// printing (PageReplay.h), finding its texts (PageTexts.h), copying it into another page, and
// packing it for a document, which is recording in another form.
//
// A page owns everything that it takes to replay it, so pages move freely between sets. A nested
// set (of a sub-report, or of a control that makes pages of its own) shares the fonts and pictures
// of its parent.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Print/Pages/PageSetupRecord.h"
#include "platform/com/object.h"
#include "platform/graphics/geometry.h"
#include "platform/imaging/picture.h"

namespace ZRDefine {
class CZRReport;
}

namespace ZRPrint {

class CPageResources;

// The content of a page is its draw records (CPageRecords), or the cells of an export file.
class PageContent {
 public:
  virtual ~PageContent() = default;
};

// The user has changed a text on a finished page.
struct CTextCorrection {
  platform::Rect Place;
  std::u16string Before, After;
};

struct HorizontalSpan {
  std::int32_t left = 0, right = 0;
};

// The page headers and page footers of sub-reports stand in these stretches of a page's margins.
struct MarginUse {
  std::vector<HorizontalSpan> Top{}, Bottom{};
};

// The picture behind everything on a page, which previews and prints may show or leave out.
struct PageBackground {
  std::shared_ptr<const platform::Picture> InPreview, InPrint;
  std::int32_t LogicalPages = 1;  // Each of them shows the whole picture.
};

struct CGeneratedPage {
  PageSetupRecord Setup;
  // The page shows the background of this report. A page from a document has none, but a background
  // of its own.
  platform::WeakPtr<ZRDefine::CZRReport> Report;
  std::unique_ptr<PageContent> Content;
  // They stand in their order, and the content has them already.
  std::vector<CTextCorrection> Corrections{};
  std::size_t SavedCorrections = 0;  // So many of them stand on paper or in a file too.
  PageBackground Background{};
  MarginUse Margins{};
};

struct CBookmark {
  std::int32_t Level = 0;
  std::int32_t Page = 0;             // It counts from 1.
  std::int32_t Top = 0, Height = 0;  // The marked band lies here, in pixels of that page.
  std::u16string Text;
};

class CPageSet {
 public:
  explicit CPageSet(bool mirrorMargins, const CPageSet* parent = nullptr);

  std::vector<CGeneratedPage> Pages;
  std::vector<CBookmark> Bookmarks;
  // The pages that end from now on get this setup. Once the run is over, it is that of the report,
  // while pages may have setups of their own.
  PageSetupRecord Setup;
  bool MirrorMargins = false;  // The left and right margins change places on even pages.
  bool Endless = false;        // One page takes everything.

  const std::shared_ptr<CPageResources>& Resources() const { return resources_; }

  // Only the pages of these indexes stay, in this order, each with its bookmarks.
  void Reorder(std::span<const std::size_t> order);
  // Adds the bookmarks of another set, whose first page has the number firstPage in this one.
  void CopyBookmarks(const CPageSet& source, std::int32_t firstPage, std::int32_t levelOffset);
  // Moves the pages of a nested set behind these.
  void MergePages(CPageSet& nested, ZRDefine::CZRReport* report);

 private:
  std::shared_ptr<CPageResources> resources_;
};

}  // namespace ZRPrint
