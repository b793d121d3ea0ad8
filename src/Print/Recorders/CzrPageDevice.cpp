/*
 * Runs the page cycle that the recorders share. What is drawn gathers in the derived class until
 * EndPage takes it, puts it into the page set with the present setup and report, and clears clip,
 * view and report for the next page. Stored pages can be drawn again on the open one, and
 * JoinPages stacks several into one in this way. Clips are kept in pixels of the page, so the view
 * offset is added when they are pushed.
 */
#include "Print/Recorders/CzrPageDevice.h"

#include <algorithm>
#include <utility>

#include "Reuse/Model/ScopedValue.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

void CzrPageDevice::StartPage() {
  SetViewOrigin(0, 0);
  suppressedHLines_.clear();
}

void CzrPageDevice::EndPage(ZRDefine::CZRReport* report) {
  if (!report_) report_ = report;
  pageSet_.Pages.push_back({pageSet_.Setup, report_, TakeContent()});
  ClosePage();
}

void CzrPageDevice::DiscardPage() {
  TakeContent();
  ClosePage();
}

void CzrPageDevice::ClosePage() {
  ResetClip();
  StartPage();
  report_ = {};
}

void CzrPageDevice::InsertPageRecords(const CGeneratedPage& page, std::int32_t shift) {
  const ZRReuse::ScopedValue view(ViewOffset, Point{0, shift});
  InsertContent(*page.Content);
  if (page.Report) report_ = page.Report;
}

void CzrPageDevice::InsertNestedPage(const CGeneratedPage& page, Point offset,
                                     std::optional<Heights> shown) {
  Rect clip = Clip();
  if (shown) {
    // These heights replace those of the clip instead of narrowing them, while left and right
    // stay. With a view offset of 100, a top of 20 gives 120.
    clip.top = shown->top ? *shown->top + ViewOffset.y : kEverything.top;
    clip.bottom = shown->bottom ? *shown->bottom + ViewOffset.y : kEverything.bottom;
  }
  clips_.push_back(clip);
  const ZRReuse::ScopedValue view(ViewOffset,
                                  Point{ViewOffset.x + offset.x, ViewOffset.y + offset.y});
  InsertContent(*page.Content);
  PopClipRect();
  if (page.Report) report_ = page.Report;
}

void CzrPageDevice::JoinPages(std::size_t first, std::int32_t step) {
  auto& all = pageSet_.Pages;
  if (first >= all.size()) return;
  const std::vector<CGeneratedPage> pages(std::move_iterator(all.begin() + first),
                                          std::move_iterator(all.end()));
  all.resize(first);
  // What the open page holds is dropped here, or it would come out on the joined page.
  DiscardPage();
  std::int32_t shift = 0;
  for (const CGeneratedPage& page : pages) {
    InsertPageRecords(page, shift);
    shift += step;
  }
  EndPage(nullptr);
  for (CBookmark& bookmark : pageSet_.Bookmarks) {
    // Bookmarks count pages from 1. With first 2, one on page 5 has two joined pages above it, so
    // it goes to page 3 and down by two steps. One on page 3 or before gives 0 and stays.
    const std::int32_t pagesAbove =
        std::max(bookmark.Page - static_cast<std::int32_t>(first) - 1, 0);
    bookmark.Page -= pagesAbove;
    bookmark.Top += pagesAbove * step;
  }
}

void CzrPageDevice::PushClipRect(const Rect& rect) {
  clips_.push_back(rect.MovedBy(ViewOffset.x, ViewOffset.y).IntersectedWith(Clip()));
}

void CzrPageDevice::PopClipRect() {
  if (!clips_.empty()) clips_.pop_back();  // ResetClip may have emptied the stack.
}

}  // namespace ZRPrint
