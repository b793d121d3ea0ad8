// The pages of one run, with their bookmarks.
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

namespace ZRDefine {
class CZRReport;
}

namespace ZRPrint {

class CPageResources;

// What a device made of a page: draw records (CPageRecords) or the cells of an export file.
class PageContent {
 public:
  virtual ~PageContent() = default;
};

struct CGeneratedPage {
  PageSetupRecord Setup;
  platform::WeakPtr<ZRDefine::CZRReport> Report;  // whose background it shows; none in documents
  std::unique_ptr<PageContent> Content;
};

struct CBookmark {
  std::int32_t Level = 0;
  std::int32_t Page = 0;             // from 1
  std::int32_t Top = 0, Height = 0;  // of the band on that page, in layout pixels
  std::u16string Text;
};

class CPageSet {
 public:
  explicit CPageSet(bool mirrorMargins, const CPageSet* parent = nullptr);

  std::vector<CGeneratedPage> Pages;
  std::vector<CBookmark> Bookmarks;
  PageSetupRecord Setup;       // of the pages that end from now on
  bool MirrorMargins = false;  // left and right change places on even pages
  bool Endless = false;        // one page takes everything

  const std::shared_ptr<CPageResources>& Resources() const { return resources_; }

  // Only the pages of these indexes stay, in this order, each with its bookmarks.
  void Reorder(std::span<const std::size_t> order);
  // The bookmarks of pages that now begin at firstPage.
  void CopyBookmarks(const CPageSet& source, std::int32_t firstPage, std::int32_t levelOffset);
  // Moves the pages of a nested set behind these.
  void MergePages(CPageSet& nested, ZRDefine::CZRReport* report);

 private:
  std::shared_ptr<CPageResources> resources_;
};

}  // namespace ZRPrint
