/*
 * Works out how many blank rows the present page column can take, and has the filler place them.
 * Append first looks ahead at the footers that come next, and Fill takes their height and their
 * number of rows off before it counts blank ones. If the footers of groups find no room, Fill says
 * so, and Append forces a new page and tries once more. A second Fill does nothing until
 * BeginPageColumn clears the flags.
 */
#include "Print/Grid/CBlankRows.h"

#include <algorithm>

namespace ZRPrint {

CBlankRows::CBlankRows(CPrntColumnContent& content, const CPrntGroups& groups,
                       const CRowCursor& rows, CRowHeights& heights, CGridRoom& room,
                       CPageColumnFiller& filler)
    : run_(content.Run),
      columns_(content.Columns),
      content_(content),
      groups_(groups),
      rows_(rows),
      heights_(heights),
      room_(room),
      filler_(filler) {}

void CBlankRows::Append(const CPrntGroupFooter* footer) {
  const CPageColumns& pages = columns_.PageColumns;
  const bool fillsPage = !pages.EndTogether() && (!footer || footer->BreaksPageAfter());
  const auto fill = [&] {
    while (fillsPage && !pages.IsLast()) {
      FillPageColumn();
      content_.ForceNewPage();
    }
    return Fill(columns_.Grid.AppendBlankRowAtLast ? Footers{} : GetComingFooters());
  };
  if (fill() || run_.IsPageFresh()) return;
  // The footers do not fit, and need rows above them on the next page too.
  content_.ForceNewPage();
  fill();
}

CBlankRows::Footers CBlankRows::GetComingFooters() {
  Footers footers;
  const std::int32_t lastFooters = rows_.GetFirstOfLastFooters();
  std::int32_t row = run_.Style == zrpgsOnlyForm ? lastFooters : rows_.GetComingRow();
  for (; row < rows_.Count(); ++row) {
    if (rows_[row].kind != ZRDefine::DetailRowKind::GroupFooter) return footers;
    const CPrntGroupFooter& footer = *groups_[rows_[row].group].Footer;
    // The room for repeated footers is already reserved by CGridRoom, so they count as 0 here. A
    // footer without height takes no row either.
    if (const std::int32_t height = footer.RepeatOnPage ? 0 : heights_.Of(row)) {
      footers.ofGroups.height += height;
      footers.ofGroups.rows += !footer.ExcludesBlankRow;
    }
    if (footer.BreaksAfter() && row < lastFooters) return footers;
  }
  if (columns_.PageColumns.Count == 1) footers.ofReport = room_.GetReportFooters();
  return footers;
}

bool CBlankRows::Fill(const Footers& footers) {
  // Continuous paper has no bottom to fill down to, only a number of rows.
  const bool isContinuous = run_.Report.ContinuePrint;
  if (isFilled_ || (isContinuous && content_.Content.RowsPerPage <= 0)) return true;
  isFilled_ = true;
  filler_.CompleteColumns();
  const std::int32_t across = columns_.PageColumns.GetAcross(), tiers = columns_.GetTierCount();
  const std::int32_t height = content_.GetRecordHeight();
  const std::int32_t rowsPerPage = content_.Content.RowsPerPage;
  std::int32_t room = content_.GetRoomInFrame();
  // Records that stand side by side make up one row. With 30 rows per page, 24 records and 2
  // across, 12 rows are taken and 18 are left.
  std::int32_t rows = rowsPerPage > 0 ? rowsPerPage - content_.GetRowsOnPage() / across : INT32_MAX;
  if (rows < 1 || height < 1 || height > room) return true;
  // A high row may have taken the room of others.
  if (content_.SharesPage()) rows = std::min(rows, room / height);

  // On a page without rows, footers that are too high are accepted all the same. The room then
  // becomes negative, and the loop below places nothing.
  const auto leaveFree = [&](const FooterRoom& needed) {
    if (needed.height > room && content_.GetRowsOnPage() > 0) return false;
    if (!isContinuous) room -= needed.height;
    rows -= needed.rows;
    return true;
  };
  const bool fits = leaveFree(footers.ofGroups);
  isAboveReportFooters_ = fits && footers.ofReport.height > 0 && leaveFree(footers.ofReport);

  const bool shares = content_.SharesPage() && across == 1;
  rows = std::min(rows, room / (shares ? tiers : height));
  for (std::int32_t row = 0; row < rows; ++row) {
    filler_.PlaceBlankRows((shares ? GetShareOfRoom(row, rows, room) : height) / tiers);
  }
  return fits || isContinuous;
}

}  // namespace ZRPrint
