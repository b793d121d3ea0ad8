// Decides where the column titles of the detail grid stand, and places them: at its beginning,
// after the headers of a group, or at the top of pages and page columns.
//
// Titles never stand directly below titles. Page columns that end together get theirs at once.
#pragma once

#include <optional>

#include "Print/Grid/CGridRoom.h"

namespace ZRPrint {

class CTitlePlacer {
 public:
  // Settles the title's repeat style for this run, and the header that it follows.
  CTitlePlacer(CPrntColumnTitle& title, const CPrntGroups& groups, const CRowCursor& rows,
               CPageColumnCursor& pageColumn, const CGridRoom& room);

  // Answers whether the grid begins with the titles, instead of having them follow a header.
  bool StandFirst() const;
  bool StandBeforeHeaders() const { return title_.IsBeforeHeaders(); }
  bool AreDueOnPage() const;
  bool AreDueOnPageColumn() const { return title_.Repeats(zrrsOnPageColumn); }

  // A page has begun, or a page column with a frame of its own. It has no titles yet.
  void BeginFrame() { bottom_.reset(); }
  bool AreInFrame() const { return bottom_.has_value(); }

  void Print() { PrintAbove(columns_.PageColumns.Count); }
  // Prints them between a group header and its records, above the page columns that get records.
  void PrintAboveRecords();
  // Prints them at the top of a page or page column. It throws if they leave no room there.
  void Repeat();

 private:
  void SettleRepeatStyle();
  CPrntGroupHeader* FindHeaderToFollow() const;
  void PrintAbove(std::int32_t pageColumns);

  CPageRun& run_;
  const CPrntColumns& columns_;
  CPrntColumnTitle& title_;
  const CPrntGroups& groups_;
  const CRowCursor& rows_;
  CPageColumnCursor& pageColumn_;
  const CGridRoom& room_;
  std::optional<std::int32_t> bottom_;  // The titles that were printed last end here.
};

}  // namespace ZRPrint
