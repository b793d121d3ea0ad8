/*
 * Keeps the page numbers of bookmarks in step while pages are reordered or joined to another set.
 * Pages and bookmarks travel separately: MergePages leaves the bookmarks behind, and CopyBookmarks
 * leaves the pages.
 */
#include "Print/Pages/CPageSet.h"

#include <algorithm>

#include "Print/Records/CPageResources.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

CPageSet::CPageSet(bool mirrorMargins, const CPageSet* parent)
    : MirrorMargins(mirrorMargins),
      resources_(parent ? parent->resources_ : std::make_shared<CPageResources>()) {}

void CPageSet::Reorder(std::span<const std::size_t> order) {
  std::vector<CGeneratedPage> kept;
  std::vector<std::int32_t> numbers(Pages.size());  // A page that is dropped keeps the number 0.
  // Each index may come only once, because its page is moved out. Of three pages, the order {2, 0}
  // gives the numbers {2, 0, 1}, so the bookmarks of the second page go.
  for (const std::size_t index : order) {
    kept.push_back(std::move(Pages[index]));
    numbers[index] = static_cast<std::int32_t>(kept.size());
  }
  Pages = std::move(kept);
  for (CBookmark& bookmark : Bookmarks) bookmark.Page = numbers[bookmark.Page - 1];
  std::erase_if(Bookmarks, [](const CBookmark& bookmark) { return bookmark.Page == 0; });
  std::ranges::stable_sort(Bookmarks, {}, &CBookmark::Page);
}

void CPageSet::CopyBookmarks(const CPageSet& source, std::int32_t firstPage,
                             std::int32_t levelOffset) {
  for (CBookmark bookmark : source.Bookmarks) {
    // With firstPage 5, a bookmark on page 1 comes to page 5.
    bookmark.Page += firstPage - 1;
    bookmark.Level += levelOffset;
    Bookmarks.push_back(std::move(bookmark));
  }
}

void CPageSet::MergePages(CPageSet& nested, ZRDefine::CZRReport* report) {
  for (CGeneratedPage& page : nested.Pages) {
    page.Report = report;
    Pages.push_back(std::move(page));
  }
  nested.Pages.clear();
}

}  // namespace ZRPrint
