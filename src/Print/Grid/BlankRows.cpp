// How the content section of the detail grid fills pages with blank rows.
#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Utility/ScopedValue.h"

namespace ZRPrint {

using ZRDefine::DetailRowKind;

void CPrntColumnContent::AppendBlankRows(const CPrntGroupFooter* footer) {
  const CPageColumns& pages = Columns.PageColumns;
  if (pages.GetAcross() == 1 && (!footer || footer->BreaksPageAfter())) {
    // Each column fills up when it is left.
    while (pages.Current + 1 < pages.Count) Grid.NextPageColumn();
  }
  if (FillBlankRows(GetFootersToCome()) || Run.PageFresh) return;
  // What follows does not fit, and needs its rows above it on the next page.
  ForceNewPage();
  FillBlankRows(GetFootersToCome());
}

CPrntColumnContent::Reserve CPrntColumnContent::GetFootersToCome() {
  Reserve reserve;
  std::int32_t row = Grid.GetComingRow();
  for (; row < Grid.RowCount(); ++row) {
    const auto& entry = Grid.Rows()[row];
    if (entry.kind != DetailRowKind::GroupFooter) return reserve;
    const CPrntGroupFooter& footer = *Grid.Groups[entry.group]->Footer;
    if (!footer.RepeatOnPage) {
      reserve.height += Grid.GetRowHeight(row);
      reserve.rows += !footer.ExcludesBlankRow;
    }
    if (footer.BreaksAfter()) return reserve;
  }
  if (Columns.PageColumns.Count > 1) return reserve;
  for (const auto& footer : Tree.ReportFooters()) {
    const auto& definition = static_cast<const ZRDefine::CZRReportFooter&>(*footer->Definition);
    if (definition.NewPage == zrnpsBefore) break;
    const std::int32_t height = footer->RepeatOnPage ? 0 : footer->GetHeightOnPage();
    reserve.height += height;
    reserve.rows += height > 0 && !definition.AppendBlankRowExclude;
    isAboveReportFooters_ |= height > 0;
  }
  return reserve;
}

bool CPrntColumnContent::FillBlankRows(Reserve reserve) {
  if (isFilled_ || Run.Report.ContinuePrint || Run.PageSet.Endless || !IsVisible()) return true;
  isFilled_ = true;
  const std::int32_t across = Columns.PageColumns.GetAcross();
  std::int32_t room = GetHeightLimit();
  const bool fits = reserve.height <= room || RowsOnPage == 0;
  if (!fits) reserve = {};
  room -= reserve.height;

  FitToDefinition();
  const bool shares = SharesPage() && across == 1;
  if (SharesPage()) Height = room_ / GetRowsPerPage();
  if (GetHeight() < 1) return fits;
  std::int32_t rows = room / GetHeight();
  if (Content.RowsPerPage > 0) {
    const std::int32_t left = Content.RowsPerPage - RowsOnPage / across - reserve.rows;
    rows = shares ? left : std::min(rows, left);
  }
  rows *= across;
  if (across > 1) rows -= Columns.PageColumns.Current;
  for (std::int32_t row = 0; row < rows; ++row) {
    if (shares) Height = GetShare(row, rows, room);
    LayoutCells();
    Grid.PlaceBlankRow();
  }
  return fits;
}

void CPrntColumnContent::OutputBlankRow() {
  const ZRReuse::ScopedValue blank(isBlank_, true);
  Run.PlaceBand(GetHeight(), NeedsClip());
  if (Run.Drawing) {
    DrawSection();
  } else {
    CountBand();
  }
  ++RowsPrinted;
  ++RowsOnPage;
  Run.PageFresh = false;
}

}  // namespace ZRPrint
