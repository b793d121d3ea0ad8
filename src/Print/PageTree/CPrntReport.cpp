/*
 * Builds the sections of a report for one run and generates them pass by pass. BuildTree has to
 * come first, since the passes and the page events use what it creates. GeneratePass puts out the
 * headers, the grid and the footers in turn, while StartPage and EndPage add what belongs to each
 * page. They share isPassStart_ and firstDueFooter_, which tell the page events which repeated
 * sections are theirs to place and which GeneratePass handles itself.
 */
#include "Print/PageTree/CPrntReport.h"

#include <algorithm>
#include <utility>

#include "Print/Grid/Columns/CPrintAdaptStrategy.h"
#include "Print/PageTree/CellExport.h"
#include "Reuse/Messages/CZRException.h"

namespace ZRPrint {

CPrntReport::CPrntReport(CPageRun& run) : Run(run) {}

void CPrntReport::BuildTree() {
  const auto& report = Run.Report;
  if (auto* const grid = report.RunningDetailGrid()) {
    Columns = std::make_unique<CPrntColumns>(Run, *grid);
    if (Columns->Columns.empty()) Columns.reset();
  }
  // The grid keeps to the columns made above, so they must exist first.
  if (Columns) DetailGrid = std::make_unique<CPrntDetailGrid>(*this, *Columns);
  const ReportParts parts = GetExportPartMask(Run);
  if (parts.ReportSections) {
    for (const auto& header : *report.ReportHeaders) {
      reportHeaders_.push_back(std::make_unique<CPrntReportHeader>(*this, *header));
    }
    for (const auto& footer : *report.ReportFooters) {
      reportFooters_.push_back(std::make_unique<CPrntReportFooter>(*this, *footer));
    }
  }
  const bool hasPageSections = parts.PageSections && Run.ShowsSectionInNestedRun();
  if (hasPageSections && report.PageHeader) {
    pageHeader_ = std::make_unique<CPrntPageHeader>(*this, *report.PageHeader);
  }
  if (hasPageSections && report.PageFooter) {
    pageFooter_ = std::make_unique<CPrntPageFooter>(*this, *report.PageFooter);
  }
  using Layer = CPrntFloatSection::Layer;
  // Both layers are created in any case, so that ForEachSection can visit them without a null
  // check.
  watermarkSection_ = std::make_unique<CPrntFloatSection>(*this, Layer::Watermark);
  floatSection_ = std::make_unique<CPrntFloatSection>(*this, Layer::Above);

  if (DetailGrid) DetailGrid->LayoutCells();
  LayoutSections();
  if (Columns && Columns->IsPlainList) FitPageToGrid();
}

template <class Visit>
void CPrntReport::ForEachSection(const Visit& visit) const {
  for (const auto& header : reportHeaders_) visit(*header);
  for (const auto& footer : reportFooters_) visit(*footer);
  if (pageHeader_) visit(*pageHeader_);
  if (pageFooter_) visit(*pageFooter_);
  visit(*watermarkSection_);
  visit(*floatSection_);
}

void CPrntReport::LayoutSections() {
  ForEachSection([](CPrntSectionRoot& section) { section.LayoutCells(); });
}

// The room would be an empty column, so it stays only when something stands there.
void CPrntReport::FitPageToGrid() {
  // With a content width of 1900 and columns that end at 1500, the room is 400. A control in the
  // last 400 units of a cell keeps it; otherwise the page becomes 400 narrower.
  const std::int32_t room = Run.Layout.GetContentWidth() - Columns->GetRightExtent();
  bool isUsed = room <= 0;
  ForEachSection([&](const CPrntSectionRoot& section) {
    for (const CPrntCellRoot* const cell : section.GetCells()) {
      isUsed |= HasControlBeyond(*cell, cell->GetRect().right - room);
    }
  });
  if (isUsed) return;
  Run.Layout.Setup.PageWidth -= room;
  // The cells still have the old page width, so they are laid out again.
  LayoutSections();
}

bool CPrntReport::HasSeveralPasses() const {
  return Columns && Columns->Strategy->GetPassCount() > 1;
}

bool CPrntReport::NeedsPageForEachPass() const {
  const CPrntSectionRoot* const sections[] = {pageHeader_.get(), pageFooter_.get(),
                                              watermarkSection_.get(), floatSection_.get()};
  return std::ranges::any_of(
      sections, [](const auto* section) { return section && section->FollowsOtherPasses(0); });
}

// --- one pass --------------------------------------------------------------------------------

void CPrntReport::GeneratePass() {
  // The previous pass has left both values changed: EndPage clears the first, and the footers move
  // the second to the end of their list.
  isPassStart_ = true;
  firstDueFooter_ = 0;
  BeginPass();
  if (DetailGrid) DetailGrid->BeginPass();
  for (const auto& header : reportHeaders_) {
    // After a page break, StartPage has placed the headers that repeat.
    if (isPassStart_ || !header->RepeatOnPage) header->Generate();
  }
  Run.BeginRepeatedPages();
  if (DetailGrid) DetailGrid->Generate();
  GenerateReportFooters();
  // Covers a pass in which no footer has ended the repeated pages.
  Run.EndRepeatedPages();
}

// The columns stand elsewhere in each pass, and so do the controls that are aligned with them.
void CPrntReport::BeginPass() {
  // A single pass keeps the layout that BuildTree has made.
  if (!HasSeveralPasses()) return;
  Columns->Strategy->BeginPass(Run.GetPass());
  LayoutSections();
}

void CPrntReport::GenerateReportFooters() {
  // Only the first footer of this kind needs a gap above it. Those after it follow directly and so
  // reach the bottom with it.
  const auto atBottom = std::ranges::find_if(
      reportFooters_, [](const auto& footer) { return footer->PrintAtBottom; });
  for (auto footer = reportFooters_.begin(); footer != reportFooters_.end(); ++footer) {
    // Set before the footer is generated, because a page may end meanwhile, and EndPage then
    // repeats footers from this one on.
    firstDueFooter_ = footer - reportFooters_.begin();
    if (footer == atBottom) {
      if (!Run.IsPageOpen()) Run.NewPage();
      // The footer would end them in its own Prepare, but the new page and the gap below come
      // before that.
      if ((*footer)->EndsRepeatedPages()) Run.EndRepeatedPages();
      if ((*footer)->BeginsPage() || Run.PageBlankHeight() < GetHeightToPageEnd(footer))
        (*footer)->NewPage();
      // The height is asked for again, since a new page can change which footers stand on it.
      LeaveFreeAbove(GetHeightToPageEnd(footer));
    }
    (*footer)->Generate();
  }
  firstDueFooter_ = reportFooters_.size();
}

// Adds footers until one ends the page or the next one begins another. With heights of 100, 50 and
// 30, where none repeats and the third begins a page, the first answers 150.
std::int32_t CPrntReport::GetHeightToPageEnd(Footers::const_iterator footer) const {
  std::int32_t height = (*footer)->GetHeightOnPage();
  // What repeats leaves the page fresh, so that the next footer needs no other one.
  bool isFresh = Run.IsPageFresh() && (*footer)->RepeatOnPage;
  while (!(*footer)->EndsPage() && ++footer != reportFooters_.end()) {
    if (!isFresh && (*footer)->BeginsPage()) break;
    height += (*footer)->GetHeightOnPage();
    isFresh &= (*footer)->RepeatOnPage;
  }
  return height;
}

std::int32_t CPrntReport::GetRepeatedHeightFrom(Footers::const_iterator footer) const {
  std::int32_t height = 0;
  for (; footer != reportFooters_.end(); ++footer) {
    if ((*footer)->RepeatOnPage) height += (*footer)->GetHeightOnPage();
  }
  return height;
}

void CPrntReport::LeaveFreeAbove(std::int32_t height) {
  // With the content ending at 2700, Y at 2000 and a height of 300, an empty band of 400 is
  // placed. If the rest already fills the page, nothing moves.
  const std::int32_t gap = Run.GetContentRect().bottom - Run.GetY() - height;
  if (gap > 0) Run.PlaceBand(gap, {});
}

std::int32_t CPrntReport::GetRepeatedHeadersHeight() const {
  std::int32_t height = 0;
  for (const auto& header : reportHeaders_) {
    if (header->RepeatOnPage) height += header->GetHeightOnPage();
  }
  return height;
}

std::int32_t CPrntReport::GetRepeatedFootersHeight() const {
  std::int32_t height = 0;
  for (const auto& footer : reportFooters_) {
    // Asks for the room and not for the height, because a repeated footer can be hidden on this
    // page and still keep its place.
    if (footer->RepeatOnPage) height += footer->GetRoomOnPage();
  }
  return height;
}

// --- every page ------------------------------------------------------------------------------

void CPrntReport::StartPage() {
  Run.Report.RaisePageStart();
  // The watermark comes first, so that everything else is drawn over it.
  if (Run.Drawing && !Run.ContinuesPage()) {
    DrawWatermark();
    if (!watermarkSection_->IsEmpty()) watermarkSection_->Generate();
    if (pageHeader_) pageHeader_->Generate();
  }
  // On the first page of a pass GeneratePass places all headers itself, in their order among those
  // that don't repeat.
  if (isPassStart_) return;
  for (const auto& header : reportHeaders_) {
    // A header that is higher than the page has begun this page itself.
    const bool isGenerating = header->GetState() != CPrntSectionRoot::State::Idle;
    if (header->RepeatOnPage && !isGenerating) header->Generate();
  }
}

void CPrntReport::DrawWatermark() {
  const auto& report = Run.Report;
  const auto* const picture = report.Watermark ? report.Watermark->Picture().get() : nullptr;
  if (!picture || Run.Cells) return;
  CPictureFormat format;
  format.Alignment = report.WatermarkAlignment;
  format.SizeMode = report.WatermarkSizeMode;
  const Rect content = Run.GetContentRect();
  Run.SetBand(content, content, false);
  // The band already stands at the content's corner, so the picture starts at 0, 0.
  Run.Device.DrawPicture(picture, {0, 0, content.Width(), content.Height()}, format);
}

void CPrntReport::EndPage() {
  // From now on StartPage repeats the headers, as GeneratePass no longer does.
  isPassStart_ = false;
  Run.Report.RaisePageEnd();
  if (!Run.Drawing) return;
  // A nested run that has put nothing on the page adds no repeated footers to it either.
  const bool isSkipped = Run.IsNestedInParentPages() && Run.IsPageBlank();
  if (!isSkipped) GenerateRepeatedFooters();
  if (Run.ContinuesPage()) return;
  if (pageFooter_) pageFooter_->Generate();
  if (!floatSection_->IsEmpty()) floatSection_->Generate();
}

void CPrntReport::GenerateRepeatedFooters() {
  bool isAtBottom = false;
  const auto isGenerating = [](const auto& footer) {
    return footer->GetState() != CPrntSectionRoot::State::Idle;
  };
  auto footer = reportFooters_.begin() + firstDueFooter_;
  for (; footer != reportFooters_.end(); ++footer) {
    // A footer that is being generated may have caused this page end itself, and must not be
    // started a second time.
    if (!(*footer)->RepeatOnPage || isGenerating(*footer)) continue;
    // A hidden footer is passed over before the next test, so that it doesn't use up the one gap.
    if ((*footer)->GetHeightOnPage() == 0) continue;
    // The exchange lets only the first bottom footer make the gap, which leaves room for it and
    // all repeated ones after it.
    if ((*footer)->PrintAtBottom && !std::exchange(isAtBottom, true)) {
      LeaveFreeAbove(GetRepeatedHeightFrom(footer));
    }
    (*footer)->Generate();
  }
}

}  // namespace ZRPrint
