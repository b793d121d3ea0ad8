// Fills what the records of the detail grid leave of a page with blank rows.
//
// A page column is filled at most once. The blank rows leave room for the footers that are to stand
// below them on the same page.
#pragma once

#include "Print/Grid/CPageColumnFiller.h"

namespace ZRPrint {

class CBlankRows {
 public:
  CBlankRows(CPrntColumnContent& content, const CPrntGroups& groups, const CRowCursor& rows,
             CRowHeights& heights, CGridRoom& room, CPageColumnFiller& filler);

  void BeginPageColumn() { isFilled_ = isAboveReportFooters_ = false; }
  // Fills the page from here on, its further page columns too. At a footer that does not end
  // the page, only the present page column is filled.
  void Append(const CPrntGroupFooter* footer = nullptr);
  // Fills the present page column to its end, because it is about to be left.
  void FillPageColumn() { Fill({}); }
  bool LeaveRoomForReportFooters() const { return isAboveReportFooters_; }

 private:
  struct Footers {
    FooterRoom ofGroups, ofReport;
  };
  Footers GetComingFooters();
  // Answers false when the footers of groups have no room below the rows.
  bool Fill(const Footers& footers);

  CPageRun& run_;
  const CPrntColumns& columns_;
  CPrntColumnContent& content_;
  const CPrntGroups& groups_;
  const CRowCursor& rows_;
  CRowHeights& heights_;
  CGridRoom& room_;
  CPageColumnFiller& filler_;
  bool isFilled_ = false, isAboveReportFooters_ = false;
};

}  // namespace ZRPrint
