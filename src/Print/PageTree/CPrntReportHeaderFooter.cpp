#include "Print/PageTree/CPrntReportHeaderFooter.h"

#include <algorithm>

#include "Print/Grid/Columns/CPrintAdaptStrategy.h"
#include "Print/Nested/CPrntSubReport.h"
#include "Print/PageTree/CPrntReport.h"
#include "define/Report/RecordsPlace.h"

namespace ZRPrint {

CPrntRHFSectionBase::CPrntRHFSectionBase(CPrntReport& tree, ZRDefine::CZRReportSection& definition)
    : CPrntReportSection(tree, definition),
      RepeatOnPage(definition.RepeatOnPage),
      centersWithGrid_(definition.CenterWithDetailGrid) {
  NewPageStyle = definition.NewPage;
}

std::int32_t CPrntRHFSectionBase::GetReservedTop() { return Tree.GetRepeatedHeadersHeight(); }
std::int32_t CPrntRHFSectionBase::GetReservedBottom() { return Tree.GetRepeatedFootersHeight(); }

void CPrntRHFSectionBase::Generate() {
  const ZRDefine::RecordsPlace place(Run.Report);
  CPrntReportSection::Generate();
}

std::int32_t CPrntRHFSectionBase::GetHeightOnPage() {
  if (HasOwnPages()) return 0;
  const ZRDefine::RecordsPlace place(Run.Report);
  Format();
  if (!IsVisible()) return 0;
  Measure();
  return GetHeight();
}

std::int32_t CPrntRHFSectionBase::GetRoomOnPage() {
  const std::int32_t height = GetHeightOnPage();
  if (height > 0 || !RepeatOnPage || IsVisible() || !FollowsPage()) return height;
  Measure();
  return GetHeight();
}

// Only controls that are centred or have a place of their own count, not docked or aligned ones.
std::int32_t CPrntRHFSectionBase::GetUsedWidth() const {
  std::int32_t used = 0;
  for (const auto& control : Cell.Controls()) {
    if (control->Definition->Center == zrcsHorizontal) {
      used = std::max(used, control->Width);
    } else if (!control->Alignment && control->Definition->Dock == zrdsNone) {
      used = std::max(used, control->DesignPlace.x + control->Width);
    }
  }
  return used;
}

// --- sub-reports -------------------------------------------------------------------------------

// Whole pages have no place among the pieces of a page, nor in what every page repeats.
bool CPrntRHFSectionBase::HasOwnPages() const {
  return LoneSubReport && !LoneSubReport->SubReport.ParentPageSettings && !RepeatOnPage &&
         !Run.IsNestedInParentPages();
}

bool CPrntRHFSectionBase::ShouldGenerate() {
  if (!HasOwnPages()) return true;
  RunFormatScript();
  if (!IsVisible()) return false;
  if (LoneSubReport->IsExportedToNewSheet()) {
    LoneSubReport->ExportToNewSheet();
    return false;
  }
  LeaveRepeatedPages();
  if (Run.Drawing && Run.GetPass() != GetOwnPass()) {
    LoneSubReport->SkipOwnPages();
  } else {
    LoneSubReport->OutputOwnPages(GetBookmarkLevel(), Run.Drawing ? BuildBookmarkText() : u"");
  }
  return false;
}

bool CPrntRHFSectionBase::NeedsNewPageBefore() const {
  if (CPrntReportSection::NeedsNewPageBefore()) return true;
  auto* const inner = RepeatOnPage || Run.IsPageFresh() ? nullptr : FindSubReport();
  return inner && inner->SubReport.LoadedReport()->StartsWithNewPage();
}

void CPrntRHFSectionBase::AfterGenerate() {
  CPrntReportSection::AfterGenerate();
  auto* const inner =
      RepeatOnPage || !IsVisible() || IsHiddenWithSubReport() ? nullptr : FindSubReport();
  if (inner && inner->SubReport.LoadedReport()->EndsWithNewPage() && AllowsNewPageAfter())
    NewPage();
}

// --- in passes over the columns ----------------------------------------------------------------

bool CPrntRHFSectionBase::RepeatsWithPasses() const {
  return Tree.Columns && Tree.Columns->Grid.PrintAdaptRepeat;
}

bool CPrntRHFSectionBase::NeedsClip() const {
  return Tree.HasSeveralPasses() || CPrntReportSection::NeedsClip();
}

void CPrntRHFSectionBase::DrawCells() {
  if (RepeatOnPage || IsPrintedInPass()) return CPrntReportSection::DrawCells();
  if (Run.Cells) Run.Cells->AddBandRecord({*Definition, Cell.GetRect()});
  for (const auto& control : Cell.Controls()) {
    const auto passes = control->Alignment ? control->Alignment->GetPasses() : std::nullopt;
    if (passes && passes->first <= Run.GetPass() && Run.GetPass() <= passes->second) {
      control->OutputControl();
    }
  }
}

bool CPrntReportHeader::IsPrintedInPass() const {
  return !Tree.Columns || Tree.Columns->Strategy->PrintsReportHeaders(Run.GetPass());
}
bool CPrntReportFooter::IsPrintedInPass() const {
  return !Tree.Columns || Tree.Columns->Strategy->PrintsReportFooters(Run.GetPass());
}
std::int32_t CPrntReportFooter::GetOwnPass() const {
  return Tree.Columns ? Tree.Columns->Strategy->GetPassCount() - 1 : 0;
}

void CPrntReportHeader::Count() {
  if (RepeatOnPage || RepeatsWithPasses() || FollowsOtherPasses(GetOwnPass()))
    Run.BeginRepeatedPages();
}

bool CPrntReportFooter::EndsRepeatedPages() const {
  if (RepeatsWithPasses() && (RepeatOnPage || IsAsWideAsGrid())) return false;
  return !FollowsOtherPasses(GetOwnPass());
}

// A footer that repeats is also placed whenever a page ends. The grid goes on after that.
void CPrntReportFooter::Prepare() {
  const bool isAfterGrid = !Run.IsTurningPage();
  if (isAfterGrid && EndsRepeatedPages()) Run.EndRepeatedPages();
  CPrntRHFSectionBase::Prepare();
}

// Docking may leave nothing of the width that a control was given.
static std::int32_t GetOwnRight(const CPrntControl& control) {
  const ZRDockStyle dock = control.Definition->Dock;
  if (dock == zrdsNone) return control.DesignPlace.x + control.Width;
  return dock == zrdsLeft || dock == zrdsRight ? control.Width : 0;
}

bool CPrntRHFSectionBase::IsAsWideAsGrid() const {
  const std::int32_t widest = Run.Layout.GetContentWidth() + kRoundingExcess;
  return Tree.Columns && Tree.Columns->Method == zrcpamToNewPage &&
         std::ranges::any_of(Cell.Controls(),
                             [&](const auto& control) { return GetOwnRight(*control) > widest; });
}

// --- place -------------------------------------------------------------------------------------

// A section narrower than the page moves to the middle with the detail grid.
CPrntRHFSectionBase::CellPlace CPrntRHFSectionBase::GetCellPlace() const {
  CellPlace place = CPrntReportSection::GetCellPlace();
  const auto* const columns = Tree.Columns.get();
  if (IsAsWideAsGrid()) {
    const std::int32_t shift = *columns->GetShiftInPass(columns->Groups.front().first);
    place.span = {shift, shift + columns->GetRightExtent()};
    return place;
  }
  if (!centersWithGrid_ || !columns || columns->XShift < 1 || columns->PageColumns.Count > 1) {
    return place;
  }
  const std::int32_t width = place.span.right;
  const std::int32_t room = (width - GetUsedWidth()) / 2;
  if (room < 1) return place;
  const std::int32_t left = std::min(room, columns->XShift);
  place.span = {left, left < columns->XShift ? width - left : left + columns->GetGridWidth()};
  place.widthChange -= 2 * left;
  return place;
}

std::int32_t CPrntReportHeader::GetHeightLimit() {
  return Run.PageBlankHeight() - Tree.GetRepeatedFootersHeight();
}

// Tells whether the section is the last one of the list that doesn't repeat. It answers true too
// when the list has no such section.
static bool IsLastPlain(const auto& sections, const CPrntRHFSectionBase* section) {
  const auto last = std::find_if(sections.rbegin(), sections.rend(),
                                 [](const auto& other) { return !other->RepeatOnPage; });
  return last == sections.rend() || last->get() == section;
}

bool CPrntReportHeader::AllowsNewPageAfter() {
  return Tree.HasDetailGrid() || !IsLastPlain(Tree.ReportFooters(), nullptr) ||
         !IsLastPlain(Tree.ReportHeaders(), this);
}

// There is nothing to put at the bottom of a page that ends with its content.
CPrntReportFooter::CPrntReportFooter(CPrntReport& tree, ZRDefine::CZRReportFooter& definition)
    : CPrntRHFSectionBase(tree, definition),
      PrintAtBottom(definition.PrintAtBottom && !tree.Run.Report.ContinuePrint &&
                    !tree.Run.PageSet.Endless) {}

std::int32_t CPrntReportFooter::GetHeightLimit() {
  std::int32_t limit = Run.PageBlankHeight();
  // The last section of the page and the frame around it may have taken a little of the room that
  // was kept for this one.
  if (RepeatOnPage) return Run.IsTurningPage() ? limit + 2 * kToleratedExcess : limit;
  bool follows = false;
  for (const auto& footer : Tree.ReportFooters()) {
    if (follows && footer->RepeatOnPage) limit -= footer->GetRoomOnPage();
    follows |= footer.get() == this;
  }
  return limit;
}

void CPrntReportFooter::AfterGenerate() {
  if (RepeatOnPage && !IsVisible() && FollowsPage() && !Run.IsTurningPage()) {
    Measure();
    Run.KeepRoom(GetHeight());
  }
  CPrntRHFSectionBase::AfterGenerate();
}

bool CPrntReportFooter::AllowsNewPageAfter() { return !IsLastPlain(Tree.ReportFooters(), this); }

}  // namespace ZRPrint
