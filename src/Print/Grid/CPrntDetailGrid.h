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
#include <vector>

#include "Print/Grid/CPrntColumnContent.h"
#include "Print/Grid/CPrntColumnTitle.h"
#include "Print/Grid/CPrntGroup.h"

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
  std::vector<std::unique_ptr<CPrntGroup>> Groups;  // as the definition has them
  // The group whose every instance has page columns of its own; usually none.
  const CPrntGroup* PageColumnGroup = nullptr;

  void LayoutCells();
  void BeginPass();
  void Generate();  // once in each pass

  // --- rows ----------------------------------------------------------------------------------

  const ZRDefine::DetailRowList& Rows() const { return Definition->RowList; }
  std::int32_t RowCount() const { return static_cast<std::int32_t>(Rows().size()); }
  // The next one that is not on a page yet: the present one until it is.
  std::int32_t GetComingRow() const;
  bool IsLastRow() const { return Definition->CurrentRow + 1 >= RowCount(); }
  // After the last record, from the present row on or some rows later.
  bool IsAmongLastFooters(std::int32_t rowsLater = 0) const;
  bool NextRowBreaksPage() const;  // it is a header or footer that stands on a page of its own
  // Ahead of placing it. Moves the data only if the height may depend on it.
  std::int32_t GetRowHeight(std::int32_t row);
  void ProcessRecord();
  void ShowInstance(const CPrntGroup& group, std::int32_t instance);

  // --- group headers beside their records ------------------------------------------------------

  bool IsOccupied(std::size_t column) const;    // beside the row that is being placed
  std::int32_t GetHeightBesideHeaders() const;  // that the row needs at least
  // The footers of pages stand above that of a group around them, if nothing follows it.
  void OutputPageGroupsInside(const CPrntGroup& group);

  // --- breaks --------------------------------------------------------------------------------

  // While a break is under way, a further one does nothing.
  void NewPage();
  void NextPageColumn();  // on a new page after the last one
  // As a host asks for it in the middle of a row. False when no row is being placed.
  bool ForceNewPage();
  void PrintTitle();
  void MarkInstanceTop();  // below a header or footer
  // Divides the records of an instance among its page columns, if it has some.
  void BalanceInstance(const CPrntGroup& group);
  bool IsInstanceWithoutRows() const;  // there is no use in going to its next page column
  // Of the row of page columns that is being filled; 0 when rows stand below one another.
  std::int32_t GetAcrossHeight() const { return acrossHeight_; }
  void PlaceBlankRow();  // where the next row would stand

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
  enum class Grow { No, ToBottom, AboveReportFooters };
  void CloseFrame(Grow grow);
  // Headers and footers stand in the first page column alone: the others have no line below them.
  bool IsBesideGroupRow() const;
  // Empty room below the last row, which column lines cross when the grid grows to the bottom.
  void ExtendRows(std::int32_t height);

  std::int32_t GetRemainingHeight() const;
  std::int32_t GetReservedTop() const;  // on every page, for what repeats there
  std::int32_t GetReservedBottom() const;
  // Of the groups around this one, or of all: the footers after the last record.
  std::int32_t GetLastFootersHeight(const CPrntGroup* inner = nullptr) const;
  std::int32_t GetLowestY() const { return lowestY_; }

 private:
  void SettleTitle();
  void CheckRoom();

  void OutputForm();
  void OutputRows();
  void OutputRow(std::int32_t row);
  void OutputRecord();
  void OutputGroupRow(CPrntGroupSection& section);
  CPrntGroupSection& SectionOf(const ZRDefine::DetailRowEntry& row) const;
  void ShowRow(std::int32_t row);
  std::int32_t GetPlacedRow() const;  // the last one on a page, be it in part
  bool IsOver() const { return GetComingRow() >= RowCount() && !Definition->AppendBlankRow; }

  void BeginRanges();
  void EndRanges();
  // Page breaks show the ranges in parts. Headers that repeat stand beside those around them.
  void InterruptRanges();
  void MeasureInterrupted();
  void ContinueRanges(std::size_t innerGroup = SIZE_MAX);

  void ClosePageColumn();
  void StartPageColumn();
  void StartPage();
  void BeginRoom();  // on a page, or in a page column
  bool IsTitleFirst() const;
  bool IsTitleDue() const;
  void RepeatTitle();
  void OutputPageGroups(ZRDefine::DetailRowKind kind);
  void OutputRepeatedHeaders(bool areAboveTitle);
  void OutputRepeatedFooters();

  bool FillsAcross() const { return Columns.PageColumns.GetAcross() > 1; }
  bool IsFramedAsWhole() const;  // else each page column has a frame
  void SetPageColumn(std::int32_t column);
  void UseWholePage();
  void BeginAcrossRow();
  void EndAcrossRow();
  void LeavePageColumns();  // below all of them
  void DrawSeparators();
  bool IsInstanceBalanced() const;
  void BalancePage();

  void DrawFrame();
  std::int32_t BottomBeyondLine() const;
  std::int32_t GetFootersHeight() const;        // of those that the page still gets
  std::int32_t GetReportFootersHeight() const;  // of those that follow the grid

  std::int32_t lastFooters_ = 0;                           // the rows after the last record
  CPrntDetailChildSectionBase* section_ = nullptr;         // whose row is being placed
  std::vector<CPrntOccupyColumnGroupHeader*> occupants_;   // of each column, or null
  std::vector<CPrntOccupyColumnGroupHeader*> openRanges_;  // the outermost first
  std::size_t nextRange_ = 0;
  bool isBreaking_ = false;

  std::vector<CPrntGroupHeader*> pageGroupHeaders_, repeatedHeaders_;
  std::vector<CPrntGroupFooter*> pageGroupFooters_, repeatedFooters_;
  bool hasRepeatedFooters_ = false, hasPageGroupFooters_ = false;  // on the present page
  std::int32_t reportFootersHeight_ = 0;                           // that it needs at its end
  std::int32_t pageIndex_ = 0;  // of page columns too: the instances of page groups

  std::int32_t columnsTop_ = 0;  // where the next page column begins
  std::int32_t lowestY_ = 0;     // that one of them reached
  std::int32_t acrossTop_ = 0, acrossHeight_ = 0;
  std::int32_t instanceTop_ = 0;  // of the page columns of an instance
  std::int32_t rowsInColumn_ = 0, rowsPerColumn_ = 0;
};

}  // namespace ZRPrint
