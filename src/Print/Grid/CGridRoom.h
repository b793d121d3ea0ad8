// Knows how much room the present page, or page column, has left for the detail grid's rows.
//
// The footers that every page ends with have their room reserved from its beginning. It becomes
// free only when a footer is taken out to be placed, so no row can take it away, and no footer is
// placed twice.
#pragma once

#include <optional>
#include <vector>

#include "Print/Grid/CGridFrame.h"
#include "Print/Grid/CPrntGroups.h"
#include "Print/Grid/CRowCursor.h"
#include "Print/Grid/Sections/CPrntColumnTitle.h"

namespace ZRPrint {

// What some footers need below the rows: their height, and as how many rows of the page they count.
struct FooterRoom {
  std::int32_t height = 0, rows = 0;
};

class CGridRoom {
 public:
  CGridRoom(const CPrntColumnTitle& title, const CPrntColumnContent& content,
            const CPrntGroups& groups, CRowCursor& rows, CGridFrame& frame);

  // --- any page --------------------------------------------------------------------------------

  // Throws if what repeats on every page leaves no room for a record.
  void CheckPageSize() const;
  // These two answer how much the grid's own repeated sections and its border take of every page.
  std::int32_t GetReservedTop() const;
  std::int32_t GetReservedBottom() const;

  // --- the present page ------------------------------------------------------------------------

  // A grid begins with a row, and with the headers above it that don't stand alone.
  struct FirstRows {
    std::int32_t headers = 0, row = 0;  // These are heights. A title may follow the headers.
    bool haveTitle = false;
    bool mayBeDivided = false;  // The row need not be whole.
    std::int32_t beside = 0;    // Merged names beside the row are so high.
  };
  // Answers whether the grid can begin here, below what stands before it.
  bool SufficesToBegin(bool withTitle, const FirstRows& first) const;
  std::int32_t GetRemainingHeight() const;
  // Answers what would remain if the frame were closed here.
  std::int32_t GetRemainingHeightBelowFrame();
  // Answers where the room ends, above the report footers that repeat.
  std::int32_t GetBottom() const;

  // A page may count as fresh although rows stand on it: in its later page columns, and below a
  // header that must not stay alone. HasMostRoom tells a page that a break would not improve.
  void BeginPage() { isPageUsed_ = false; }
  void NotePageUsed() { isPageUsed_ = true; }
  bool HasMostRoom() const;

  // --- the footers of every page ---------------------------------------------------------------

  // The first reserves room for the repeated footers of groups and of the report. One that is
  // placed where its instance ends gives its room back, and the next instance on the page reserves
  // it again.
  void ReserveRepeatedFooters();
  void ReleaseRepeatedFooter(const CPrntGroupFooter& footer);
  void ReserveForNextInstance() { dueRepeatedFooters_ = groups_.RepeatedFooters; }
  void ReservePageGroupFooters() { duePageGroupFooters_ = groups_.PageGroupFooters; }
  bool ArePageGroupFootersDue() const { return !duePageGroupFooters_.empty(); }
  // These two free the room of the footer that comes next and answer it, or null after the last.
  CPrntGroupFooter* TakePageGroupFooter();
  CPrntGroupFooter* TakeRepeatedFooter();
  // Answers by how much the frame may grow. No repeated group footer follows on the page then.
  std::int32_t TakeRest();

  // --- the report footers after the grid -------------------------------------------------------

  // These are the ones that follow on the grid's last page. They are measured once, so that every
  // pass leaves the same room.
  FooterRoom GetReportFooters();
  // The counting pass calls this at the end of the grid, with the height by which other page
  // columns are longer. If the report footers fit, growing frames leave them room on this page.
  void PlanReportFooters(std::int32_t heightBelow);
  bool HoldsReportFooters() const { return run_.GetPagesInPass() == reportFootersPage_; }

 private:
  CPrntReport& tree_;
  CPageRun& run_;
  const CPrntColumns& columns_;
  const CPrntColumnTitle& title_;
  const CPrntColumnContent& content_;
  const CPrntGroups& groups_;
  CRowCursor& rows_;
  CGridFrame& frame_;

  bool isPageUsed_ = false;
  std::vector<CPrntGroupFooter*> duePageGroupFooters_, dueRepeatedFooters_;
  std::int32_t repeatedReportFootersHeight_ = 0;
  std::optional<FooterRoom> reportFooters_;
  std::int32_t reportFootersPage_ = 0;  // It counts from 1, and is 0 if no page has room for them.
};

}  // namespace ZRPrint
