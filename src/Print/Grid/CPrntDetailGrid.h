// The detail grid on pages.
//
// Columns/ settles once how wide the columns are and which of them a pass prints. Sections/ has
// what is placed: the title, the content of a record, the headers and footers of groups. A "row" is
// an entry of the definition's row list, that is a record, a group header or a group footer.
//
// This class walks over the rows and makes every break, whoever asks for it. What changes on the
// way belongs to the parts that it holds. Each part knows only those that are declared before it,
// and none knows the grid. Sections do know the grid: they ask its parts how much room there is,
// and the grid itself for a break.
//
// Every break is the same sequence: blank rows, footers and frame of the old page, with the data of
// the last row on it; then titles and headers of the new one, with that of the row to come. All
// passes must break at the same rows, so a height that was measured ahead is kept, and each pass
// begins with the heights of the first.
#pragma once

#include "Print/Grid/CBlankRows.h"
#include "Print/Grid/CRepeatedSections.h"

namespace ZRPrint {

// It names an occurrence of a section.
struct SectionOfRow {
  const CPrntDetailChildSectionBase* section = nullptr;
  std::int32_t row = -1;
  bool operator==(const SectionOfRow&) const = default;
};

class CPrntDetailGrid {
 public:
  CPrntDetailGrid(CPrntReport& tree, CPrntColumns& columns);
  CPrntDetailGrid(const CPrntDetailGrid&) = delete;
  CPrntDetailGrid& operator=(const CPrntDetailGrid&) = delete;

  CPrntReport& Tree;
  CPageRun& Run;
  const platform::ComPtr<ZRDefine::CZRDetailGrid> Definition;
  CPrntColumns& Columns;

  CPrntColumnTitle Title;
  CPrntColumnContent Content;
  const CPrntGroups Groups;

  CRowCursor Rows;
  CRowHeights RowHeights;
  CPrntOccupyRanges Ranges;
  CPageColumnCursor PageColumn;
  CGridFrame Frame;
  CGridRoom Room;
  CPageColumnFiller Filler;
  CBlankRows BlankRows;
  CTitlePlacer Titles;
  CRepeatedSections Repeated;

  // The handler of this section has heard of that row already, when it was measured. This is
  // forgotten as soon as something happens that may change the handler's answer.
  SectionOfRow AskedAhead;

  void LayoutCells();
  // Each pass calls the first before anything stands on its pages, and the second where the grid
  // comes.
  void BeginPass();
  void Generate();

  // These two do nothing while the page is held (see CRowCursor), as it is during a break. After
  // the last page column comes a new page.
  void NewPage();
  void NextPageColumn();
  // Answers how many pages and page columns of the grid have ended in the pass.
  std::int32_t GetBreakCount() const { return breaks_; }
  // The first row stays below the title, whatever room it needs: the grid has begun where there is
  // enough.
  bool IsAtRowWithTitle() const { return breaks_ == 0 && Rows.Current() == rowWithTitle_; }
  // Ends the page because a handler asks for it, unless a row is half placed. Answers false when
  // the run is not within the grid.
  bool ForceNewPage();

 private:
  // Answers whether the page has room for what the grid begins with. The next page of a nested run
  // may have as little as the present one.
  bool BeginFirstPage();
  CGridRoom::FirstRows GetFirstRows();
  std::int32_t CountHeadersAboveTitle() const;
  // Places what stands above the records on the first page, and answers how many rows that took.
  std::int32_t OutputHead(bool hasRoom);
  void OutputRowsFrom(std::int32_t row);
  void OutputRow(std::int32_t row);
  void OutputRecord();
  void OutputGroupRow(CPrntGroupSection& section);
  void CloseLastFrame();

  template <class Leave, class Enter>
  void Break(const Leave& leave, const Enter& enter);
  void ClosePageColumn();
  void CloseFrameAtBottom();
  void BeginRoom();

  std::int32_t breaks_ = 0, rowWithTitle_ = -1;
};

}  // namespace ZRPrint
