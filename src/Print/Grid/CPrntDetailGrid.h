// The detail grid on pages: the walk over its rows, the breaks between pages and page columns, and
// what repeats there.
//
// Rows are those of the definition's row list. The data stands on the row that is being placed. A
// page ends with the data of the last row on it and begins with that of the row to come, whoever
// breaks it and why.
//
// The functions are in several files: DetailGridPages.cpp has the breaks, DetailGridColumns.cpp the
// page columns, DetailGridFrame.cpp the room and the frame.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Print/Grid/CPrntColumnContent.h"
#include "Print/Grid/CPrntColumnTitle.h"
#include "Print/Grid/CPrntGroup.h"
#include "Print/Grid/CPrntOccupyRanges.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

class CPrntDetailGrid {
 public:
  CPrntDetailGrid(CPrntReport& tree, CPrntColumns& columns);
  ~CPrntDetailGrid();
  CPrntDetailGrid(const CPrntDetailGrid&) = delete;
  CPrntDetailGrid& operator=(const CPrntDetailGrid&) = delete;

  CPrntReport& Tree;
  CPageRun& Run;
  const platform::ComPtr<ZRDefine::CZRDetailGrid> Definition;
  CPrntColumns& Columns;

  CPrntColumnTitle Title;
  CPrntColumnContent Content;
  const std::vector<std::unique_ptr<CPrntGroup>> Groups;  // as the definition has them
  // The group whose every instance has page columns of its own; usually none.
  const CPrntGroup* PageColumnGroup = nullptr;
  const ZRDefine::DetailRowList Rows;  // a copy, whatever handlers do to the data
  CPrntOccupyRanges Ranges;

  void LayoutCells();
  void BeginPass();
  void Generate();  // once in each pass

  // --- rows ----------------------------------------------------------------------------------

  std::int32_t RowCount() const { return static_cast<std::int32_t>(Rows.size()); }
  // The next one that is not on a page yet: the present one until it is.
  std::int32_t GetComingRow() const;
  bool IsLastRow() const { return Definition->CurrentRow + 1 >= RowCount(); }
  bool AppendsBlankRows() const { return Definition->AppendBlankRow && !Columns.IsPlainList; }
  std::int32_t GetFirstOfLastFooters() const { return firstOfLastFooters_; }
  // After the last record, from the present row on or some rows later.
  bool IsAmongLastFooters(std::int64_t rowsLater = 0) const;
  bool NextRowBreaksPage() const;  // it is a header or footer that stands on a page of its own
  // Ahead of placing it, and the same in every pass.
  std::int32_t GetRowHeight(std::int32_t row);
  bool IsPlacing(const CPrntDetailChildSectionBase& section) const;  // as the present row
  void ProcessRecord();
  void CountPageOfGroups();  // something of their present instances stands on this one

  void ShowRow(std::int32_t row);
  void ShowInstance(const CPrntGroup& group, std::int32_t instance,
                    ZRDefine::DetailRowKind end = ZRDefine::DetailRowKind::GroupHeader);

  // The section is that of the present row until the end of the scope.
  struct PlacedSection : ZRReuse::ScopedValue<CPrntDetailChildSectionBase*> {
    PlacedSection(CPrntDetailGrid& grid, CPrntDetailChildSectionBase& section)
        : ScopedValue(grid.section_, &section) {}
  };
  // The data stands on the row, and returns at the end of the scope. No page ends meanwhile.
  class Excursion {
   public:
    Excursion(CPrntDetailGrid& grid, std::int32_t row);
    ~Excursion();

   private:
    CPrntDetailGrid& grid_;
    const std::int32_t present_;
    const ZRReuse::ScopedValue<bool> holds_;
  };

  // --- breaks --------------------------------------------------------------------------------

  // While a break is under way, a further one does nothing.
  void NewPage();
  void NextPageColumn();  // on a new page after the last one
  // As a host asks for it; only between rows does the page end. False outside the grid.
  bool ForceNewPage();
  // The page counts as fresh again, below or beside what stands on it.
  void RefreshPage() {
    Run.CountPageAsFresh();
    isPageUsed_ = true;
  }
  bool HasMostRoom() const;       // the page is fresh, and no break could bring more
  void PrintTitleAboveRecords();  // that follow a header
  // The footers of pages stand above that of a group around them, if nothing follows it.
  void OutputPageGroupsInside(const CPrntGroup& group);

  // --- page columns ----------------------------------------------------------------------------

  // Of the row of page columns that is being filled; 0 when rows stand below one another.
  std::int32_t GetAcrossHeight() const { return acrossHeight_; }
  bool IsInstanceBalanced() const;     // its records are divided equally among its page columns
  bool IsInstanceWithoutRows() const;  // there is no use in going to its next page column
  std::int32_t GetRowsInColumn() const { return rowsInColumn_; }
  void MarkInstanceTop();  // below a header or footer
  // Of page columns that end together: completes them and goes on below all of them.
  void LeavePageColumns();
  void PlaceBlankRows(std::int32_t height);  // one, in each of such page columns

  // --- the frame, and the room in it -----------------------------------------------------------

  struct FrameState {
    bool hasBegun = false;  // its top stands on the page, or in the page column
    std::int32_t top = 0;
  };
  FrameState Frame;
  std::int32_t TopBorder() const;
  std::int32_t BottomBorder() const;
  std::int32_t GetPendingTopBorder() const;  // which the next section has above it
  // The first section does it. Answers how far down the top border moves it.
  std::int32_t BeginFrame(const CPrntDetailChildSectionBase& section);
  enum class Grow { No, ToBottom };
  void CloseFrame(Grow grow);
  bool IsBelowFrameTop() const;  // the band that is being drawn
  void ExtendRowsToFooter(std::int32_t height);

  std::int32_t GetRemainingHeight() const;
  std::int32_t GetRemainingHeightBelowFrame();  // as it would be if the frame ended here
  std::int32_t GetReservedTop() const;          // on every page, for what repeats there
  std::int32_t GetReservedBottom() const;
  // Of the groups around this one, or of all: the footers after the last record.
  std::int32_t GetLastFootersHeight(const CPrntGroup* inner = nullptr) const;
  CPrntColumnContent::Reserve GetReportFooters();  // those that follow on the grid's last page

 private:
  std::vector<std::unique_ptr<CPrntGroup>> CreateGroups();
  void SettleTitle();
  void CheckRoom();
  bool HasRoomToBegin();

  std::int32_t OutputHead();  // answers how many rows it took
  void OutputRows(std::int32_t row);
  void OutputRow(std::int32_t row);
  void OutputRecord();
  void OutputGroupRow(CPrntGroupSection& section);
  CPrntGroupSection& SectionOf(const ZRDefine::DetailRowEntry& row) const;
  std::int32_t GetPlacedRow() const;  // the last one on a page, be it in part; else -1
  bool IsOver() const { return GetComingRow() >= RowCount() && !AppendsBlankRows(); }
  std::int32_t CountRecordsFrom(std::int32_t row, std::int32_t atMost) const;  // in succession

  template <class Turn>
  void Break(const Turn& turn);
  void ClosePageColumn();
  void StartPageColumn();
  void StartPage();
  bool IsTitleFirst() const;
  bool IsTitleDue() const;
  void RepeatTitle();
  void PrintTitle(std::int32_t pageColumns = INT32_MAX);
  void OutputPageGroupHeaders();
  void OutputPageGroupFooters();
  void OutputRepeatedHeaders(bool areAboveTitle);
  void OutputRepeatedFooters();

  bool FillsAcross() const { return Columns.PageColumns.GetAcross() > 1; }
  void SetPageColumn(std::int32_t column);
  void UseWholePage();
  void BeginAcrossRow();
  void EndAcrossRow();
  void BalanceInstance();
  void LeaveInstanceColumns();
  void DrawSeparators();
  void BalancePage();

  void BeginRoom();  // on a page, or in a page column
  // Empty room below the last row, which column lines cross when the grid grows to the bottom.
  void ExtendRows(std::int32_t height);
  void CloseLastFrame();
  void DrawFrame();
  std::int32_t BottomBeyondLine() const;

  std::int32_t firstOfLastFooters_ = 0;             // the row after the last record
  std::vector<std::int32_t> rowHeights_;            // of rows that differ; -1 is not known
  CPrntDetailChildSectionBase* section_ = nullptr;  // whose row is being placed
  bool isGenerating_ = false;
  bool holdsPage_ = false;      // it is ending already, or what happens is no place for its end
  bool isPageUsed_ = false;     // although it may count as fresh
  bool isRowInPieces_ = false;  // the present one began on an earlier page

  std::vector<CPrntGroupHeader*> pageGroupHeaders_, repeatedHeaders_;
  std::vector<CPrntGroupFooter*> pageGroupFooters_, repeatedFooters_;
  // Those that the present page, or page column, still gets.
  std::vector<CPrntGroupFooter*> duePageGroupFooters_, dueRepeatedFooters_;
  std::int32_t repeatedReportFooters_ = 0;  // their height on the present page
  std::optional<CPrntColumnContent::Reserve> reportFooters_;
  std::int32_t reportFootersPage_ = 0;       // where they have room below the grid; else 0
  std::int32_t pageIndex_ = 0;               // of page columns too: the instances of page groups
  std::optional<std::int32_t> titleBottom_;  // of the last one on this page

  std::int32_t columnsTop_ = 0;  // where the next page column begins
  std::int32_t lowestY_ = 0;     // that one of them reached
  std::int32_t acrossHeight_ = 0;
  std::int32_t instanceTop_ = 0;  // of the page columns of an instance
  std::int32_t rowsInColumn_ = 0, rowsPerColumn_ = 0, rowsInLongestColumn_ = 0;
};

}  // namespace ZRPrint
