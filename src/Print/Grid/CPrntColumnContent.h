// The row of a record on pages. It also counts the rows of a page, and fills up pages with blank
// ones.
#pragma once

#include "Print/Grid/CPrntColumnSection.h"
#include "define/Column/CZRColumnContent.h"

namespace ZRPrint {

class CPrntGroupSection;
class CPrntGroupFooter;

class CPrntColumnContent final : public CPrntColumnSection {
 public:
  explicit CPrntColumnContent(CPrntDetailGrid& grid);

  const ZRDefine::CZRColumnContent& Content;  // the definition

  void ListCells();  // those that no group header beside the records has taken
  CPrntColumnCell& GetCell(std::size_t column) { return *cells_[column]; }

  std::int32_t RowsPrinted = 0;  // since a group began; every other one may have another colour

  // --- rows of the page, or of the present page column -----------------------------------------

  std::int32_t RowsOnPage = 0;
  std::int32_t BalancedRows = 0;  // of each page column, when they share the rows; else 0
  void StartPage();
  bool IsPageFull() const { return !HasRoomFor(1); }
  bool HasRoomFor(std::int32_t rows) const;
  bool CountRow();                                 // true when the page ends with it
  void CountGroupRow(CPrntGroupSection& section);  // which may be among the rows

  // A page of so many rows may share its height among them.
  bool SharesPage() const;
  std::int32_t GetRecordHeight();  // of one that does not grow, in all groups of columns
  // The same for planning: the first one on a page shares the room that is left by then.
  std::int32_t GetNeededHeight();

  // What blank rows leave free below them.
  struct Reserve {
    std::int32_t height = 0, rows = 0;
  };
  // Blank rows. These fill the page from here on, its further page columns too, but for what
  // follows; before a footer that only ends its page column, the present one alone.
  void AppendBlankRows(const CPrntGroupFooter* footer = nullptr);
  void FillBlankRows() { FillBlankRows({}); }  // at the end of a page column
  void OutputBlankRow(std::int32_t height);
  bool LeavesRoomForReportFooters() const { return isAboveReportFooters_; }
  void DrawEmptyRow(std::int32_t height);  // only the lines between the columns

  // -------------------------------------------------------------------------------------------

  std::int32_t GetMeasureKey() const override;
  std::int32_t GetHeightLimit() override;
  void ForceNewPage() override;
  void LayoutCells() override;
  OLE_COLOR GetRowBackColor(OLE_COLOR ofCell) const;

 protected:
  void Output() override;
  void FitToContent() override;
  std::int32_t GetHeightInPlace(std::int32_t measured) override;
  bool ShowsCell(const CPrntColumnCell& cell) const override;
  void DrawContent(CPrntColumnCell& cell, const ColumnPart& part) override;

 private:
  struct Reserves {
    Reserve groupFooters, reportFooters;
  };
  Reserves GetReserves();
  bool FillBlankRows(const Reserves& reserves);  // false when the group footers did not fit

  std::int32_t GetRowsPerPage() const;  // 0 is as many as fit
  void MeasureRoom();
  bool SharesRoom();  // of the present page, which may have too little
  // Of a row by its number; the pixels that are left over go to the later ones.
  static std::int32_t GetShare(std::int32_t row, std::int32_t rows, std::int32_t room);
  bool NextRowStaysOnPage() const;
  void ExportEmptyRow(const ColumnPart& part, std::int32_t height);

  std::vector<std::unique_ptr<CPrntColumnCell>> cells_;
  std::int32_t room_ = 0;              // for all rows of the page; 0 when they do not share it
  bool isBlank_ = false;               // the row that is being placed
  bool isFilled_ = false;              // blank rows stand on the page
  bool isAboveReportFooters_ = false;  // and have left room for them
};

}  // namespace ZRPrint
