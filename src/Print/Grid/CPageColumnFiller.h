// Shares the records of the detail grid out among its page columns.
//
// Page columns that are simply filled one after the other need nothing of this. The others do:
// - Filled across, records stand side by side in an "across row", as high as the highest of them.
// - Equal page columns get the same number of rows on the page where the rows end.
// - The page columns of a group's instance may get the same number of its records.
// Whatever stands below page columns that end together must first have them completed, so that the
// run is in the first of them again, below all.
#pragma once

#include <vector>

#include "Print/Grid/CGridRoom.h"
#include "Print/Grid/CRowHeights.h"

namespace ZRPrint {

class CPageColumnFiller {
 public:
  CPageColumnFiller(CPrntColumnContent& content, const CPrntGroups& groups, const CRowCursor& rows,
                    CRowHeights& heights, CPageColumnCursor& pageColumn, const CGridFrame& frame,
                    const CGridRoom& room);

  void BeginPageColumn() { rowsInColumn_ = 0; }
  std::int32_t GetRowsInColumn() const { return rowsInColumn_; }
  // Counts the record that has been placed and, when filling across, goes to the place of the next.
  // Answers true when the page column has its share of the instance's records.
  bool CountRecord(bool isInPieces);
  // Fills the gaps of page columns that end together with blank rows, and goes on below them.
  void CompleteColumns();
  // Places a blank row; one in each page column, if these end together.
  void PlaceBlankRows(std::int32_t height);

  // --- filling across --------------------------------------------------------------------------

  // Every record calls both, and they act if it is the first of an across row. The first answers
  // false when that row needs a new page; the second settles its height.
  bool PrepareAcrossRow();
  void BeginAcrossRow();
  // Answers how high an across row will probably be that begins with that record.
  std::int32_t ForeseeHeightAcross(std::int32_t row) {
    return MeasureAcrossRow(row, &CRowHeights::Foresee);
  }
  // It is 0 when records stand below one another, and while the height is not settled.
  std::int32_t GetAcrossHeight() const { return acrossHeight_; }
  // Answers the records that stand beside the first one of the present row.
  std::vector<std::int32_t> GetRecordsBeside() const { return beside_; }
  // Rows that share the height of the page are so high at least.
  std::int32_t GetLeastAcrossHeight() const { return leastAcrossHeight_; }

  // --- equal page columns ----------------------------------------------------------------------

  // If the rows, or the records before the next page break, end on this page, it divides them.
  void BalancePage();

  // --- the page columns of an instance ---------------------------------------------------------

  // Answers whether the instance's records are divided equally among its page columns.
  bool IsInstanceBalanced() const;
  // None of its records stands on the page yet, so its next page column would have no more room.
  bool IsInstanceWithoutRows() const;
  void EndColumnOfInstance();

 private:
  bool BeginsAcrossRow() const { return pages_.FillsAcross() && pages_.Current == 0; }
  std::int32_t MeasureAcrossRow(std::int32_t first,
                                std::int32_t (CRowHeights::*heightOf)(std::int32_t));
  void MoveAcross(bool endsRow);
  void BalanceInstance();
  void CompleteInstanceColumns();

  CPageRun& run_;
  const CPrntColumns& columns_;
  const CPageColumns& pages_;
  CPrntColumnContent& content_;
  const CPrntGroups& groups_;
  const CRowCursor& rows_;
  CRowHeights& heights_;
  CPageColumnCursor& pageColumn_;
  const CGridFrame& frame_;
  const CGridRoom& room_;

  // In a wrapped row these two are the height of one tier.
  std::int32_t acrossHeight_ = 0, leastAcrossHeight_ = 0;
  std::vector<std::int32_t> beside_;
  std::int32_t rowsInColumn_ = 0;
  // These two concern the present instance. The first is 0 unless it is balanced.
  std::int32_t rowsPerColumn_ = 0, rowsInLongestColumn_ = 0;
};

}  // namespace ZRPrint
