// How the content section of the detail grid fills pages with blank rows.
#include <algorithm>

#include "Print/Grid/CPrntDetailGrid.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

void CPrntColumnContent::AppendBlankRows(const CPrntGroupFooter* footer) {
  const CPageColumns& pages = Columns.PageColumns;
  const bool fillsPage = !pages.IsFramedAsWhole() && (!footer || footer->BreaksPageAfter());
  const auto fill = [&] {
    while (fillsPage && !pages.IsLast()) {
      FillBlankRows();
      Grid.NextPageColumn();
    }
    return FillBlankRows(Grid.Definition->AppendBlankRowAtLast ? Reserves{} : GetReserves());
  };
  if (fill() || Run.IsPageFresh()) return;
  // The footers do not fit, and need rows above them on the next page too.
  ForceNewPage();
  fill();
}

CPrntColumnContent::Reserves CPrntColumnContent::GetReserves() {
  Reserves reserves;
  const std::int32_t lastFooters = Grid.GetFirstOfLastFooters();
  std::int32_t row = Run.Style == zrpgsOnlyForm ? lastFooters : Grid.GetComingRow();
  for (; row < Grid.RowCount(); ++row) {
    const auto& entry = Grid.Rows[row];
    if (entry.kind != ZRDefine::DetailRowKind::GroupFooter) return reserves;
    const CPrntGroupFooter& footer = *Grid.Groups[entry.group]->Footer;
    if (const std::int32_t height = footer.RepeatOnPage ? 0 : Grid.GetRowHeight(row)) {
      reserves.groupFooters.height += height;
      reserves.groupFooters.rows += !footer.ExcludesBlankRow;
    }
    if (footer.BreaksAfter() && row < lastFooters) return reserves;
  }
  if (Columns.PageColumns.Count == 1) reserves.reportFooters = Grid.GetReportFooters();
  return reserves;
}

bool CPrntColumnContent::FillBlankRows(const Reserves& reserves) {
  // Continuous paper has no bottom to fill down to, only a number of rows.
  const bool isContinuous = Run.Report.ContinuePrint;
  if (isFilled_ || (isContinuous && Content.RowsPerPage <= 0)) return true;
  isFilled_ = true;
  Grid.LeavePageColumns();
  const std::int32_t across = Columns.PageColumns.GetAcross();
  const std::int32_t lines = static_cast<std::int32_t>(GetLineCount());
  const std::int32_t height = GetRecordHeight();
  std::int32_t room = CPrntColumnSection::GetHeightLimit();
  std::int32_t rows =
      Content.RowsPerPage > 0 ? Content.RowsPerPage - RowsOnPage / across : INT32_MAX;
  if (rows < 1 || height < 1 || height > room) return true;

  const auto leaveFree = [&](const Reserve& reserve) {
    if (reserve.height > room && RowsOnPage > 0) return false;
    if (!isContinuous) room -= reserve.height;
    rows -= reserve.rows;
    return true;
  };
  const bool fits = leaveFree(reserves.groupFooters);
  isAboveReportFooters_ =
      fits && reserves.reportFooters.height > 0 && leaveFree(reserves.reportFooters);

  const bool shares = SharesPage() && across == 1;
  rows = std::min(rows, room / (shares ? lines : height));
  for (std::int32_t row = 0; row < rows; ++row) {
    Grid.PlaceBlankRows((shares ? GetShare(row, rows, room) : height) / lines);
  }
  return fits || isContinuous;
}

void CPrntColumnContent::OutputBlankRow(std::int32_t height) {
  const ZRReuse::ScopedValue blank(isBlank_, true);
  const std::int32_t ownHeight = Height;  // of a record that waits for the next page
  Height = height;
  LayoutCells();  // also those that a header beside the records has used
  PlaceWhole();
  SetHeight(ownHeight);
  ++RowsPrinted;
  ++RowsOnPage;
  Run.NoteContentOnPage();
}

}  // namespace ZRPrint
