/*
 * Copies bookmarks and moves finished pages from one page set into another; a set made with a
 * parent shares its resources.
 */
#include "Print/PrintEngine/CPageSet.h"

#include "Print/PrintEngine/CPageResources.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

CPageSet::CPageSet(bool mirrorMargins, const CPageSet* parent)
    : MirrorMargins(mirrorMargins),
      resources_(parent ? parent->resources_ : std::make_shared<CPageResources>()) {}

void CPageSet::CopyBookmarks(const CPageSet& source, std::int32_t firstPage,
                             std::int32_t levelOffset) {
  for (CBookmark bookmark : source.Bookmarks) {
    // Pages count from 1: when the source begins at page 5, its page 2 becomes 2 + 5 - 1 = 6.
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
