// The section of the detail grid that shows a record, or a blank row in its place. It also counts
// the rows of a page, since their number may be limited and may decide their height.
#pragma once

#include "Print/Grid/Sections/CPrntColumnSection.h"
#include "define/Column/CZRColumnContent.h"

namespace ZRPrint {

class CPrntGroupSection;

// Answers the height of one of the rows that share a room. Later rows get the pixels left over.
std::int32_t GetShareOfRoom(std::int32_t row, std::int32_t rows, std::int32_t room);

class CPrntColumnContent final : public CPrntColumnSection {
 public:
  explicit CPrntColumnContent(CPrntDetailGrid& grid);

  const ZRDefine::CZRColumnContent& Content;  // This is the definition.

  // Settles which cells the row measures: those that no header beside the records has taken.
  void ListCells();
  CPrntColumnCell& GetCell(std::size_t column) { return *cells_[column]; }

  // Every other row may have another colour. They count anew after each group header and footer.
  void RestartColors() { rowsPrinted_ = 0; }
  OLE_COLOR GetBackColorOf(const CPrntColumnCell& cell) const;

  // --- the rows of the page; where page columns are filled down, of the present one --------------

  void BeginPageColumn() { rowsOnPage_ = 0; }
  std::int32_t GetRowsOnPage() const { return rowsOnPage_; }
  // Rows that were placed in several page columns side by side may count as fewer.
  void CountRowsOnPageAs(std::int32_t rows) { rowsOnPage_ = rows; }
  // Gives each page column so many rows in place of RowsPerPage. With 0 that counts again.
  void BalanceTo(std::int32_t rows) { balancedRows_ = rows; }
  bool HasRoomFor(std::int32_t rows) const;
  // Counts the record that has been placed. Answers true when the page column ends with it.
  bool CountRecord();
  // Counts a header or footer if such sections are among the rows, and breaks a page that is full.
  void CountGroupRow(CPrntGroupSection& section);

  // --- heights ---------------------------------------------------------------------------------

  // Handlers may hide single records. The last of them says nothing of those to come.
  bool TakesRoom() const override { return IsVisibleAtFirst; }
  // A page of so many rows may share its height among them. A row whose texts need more than its
  // share gets that, and the page then takes fewer rows.
  bool SharesPage() const;
  bool HasHeightOfContent() const override { return HasGrowableContent() || SharesPage(); }
  // Settles the room that the rows of the page share. It is done before the first one is placed.
  void MeasureRoom();
  // Answers whether a record may need more than the height for all of its tiers.
  bool MayOutgrow(std::int32_t height) const;
  // Answers the height of all tiers of a record that does not grow.
  std::int32_t GetRecordHeight();
  // Answers the same for planning. The first record of a page shares the room that is left by then.
  std::int32_t GetNeededHeight();
  // This is the height limit without the room that records leave for the footer of their instance.
  std::int32_t GetRoomInFrame() { return CPrntColumnSection::GetHeightLimit(); }

  // --- rows without a record -------------------------------------------------------------------

  void OutputBlankRow(std::int32_t tierHeight);
  // Draws only the lines between the columns, in the present band.
  void DrawEmptyRow(std::int32_t height);

  // --- the steps of a section ------------------------------------------------------------------

  std::int32_t GetMeasureKey() const override;
  std::int32_t GetHeightLimit() override;
  void ForceNewPage() override;
  void LayoutCells() override;
  void Measure() override;
  void BeginPass();
  // Records that stand side by side are divided together when they are too high for the page. The
  // first one then places the others, whose turns come later. This answers whether the present
  // record has been placed so.
  bool IsPlacedBeside() const;

 protected:
  void Prepare() override;
  bool OutputBefore() override;
  void Count() override;
  void ForEachSideBySide(const std::function<void()>& use) override;
  bool OutputBeside(const Piece& piece) override;
  void FitToContent() override;
  std::int32_t GetHeightInPlace(std::int32_t measured) override;
  std::int32_t GetLeastHeight(std::int32_t measured) override;
  bool ShowsCell(const CPrntColumnCell& cell) const override;
  void DrawContent(CPrntColumnCell& cell, const ColumnPart& part) override;

 private:
  std::int32_t GetRowsPerPage() const;  // It is 0 when a page takes as many as fit.
  bool IsPageFull() const { return !HasRoomFor(1); }
  bool NextRowStaysOnPage() const;
  // What comes on the page from the present row on. Without footers behind its last record, or when
  // the page ends within a group, all are 0.
  struct PageEnd {
    std::int64_t records = 0;
    std::int32_t sectionsBetween = 0, footers = 0;  // These are designed heights.
  };
  PageEnd FindPageEnd() const;
  void LeaveRoomForFooters(std::int32_t room);
  // It is like SharesPage, but false on a page that has too little room for sharing.
  bool SharesRoom();
  void ExportEmptyRow(const ColumnPart& part, std::int32_t height);
  void PlacePiece(const Piece& piece, std::int32_t pageColumn);
  // These two call use(pageColumn) for each record beside the first one of an across row, with its
  // data. The second lets handlers change the section for each of them.
  template <class Use>
  std::int32_t VisitRecordsBeside(const Use& use);
  template <class Use>
  void ForEachRecordBeside(const Use& use);

  std::vector<std::unique_ptr<CPrntColumnCell>> cells_;
  std::int32_t rowsPrinted_ = 0, rowsOnPage_ = 0, balancedRows_ = 0;
  std::int32_t sharedRoom_ = 0;  // It is 0 when the rows of this page do not share their room.
  bool keepsFooters_ = false;    // The rows leave room for the footers behind the last one.
  // A row that shares a page needs this height for its texts. It is 0 until it is known.
  KeyTable<std::int32_t> leastHeights_;
  bool isBlank_ = false;          // A blank row is being placed.
  std::int32_t endOfPlaced_ = 0;  // The records before this row have been placed.
};

}  // namespace ZRPrint
