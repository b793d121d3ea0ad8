// The detail grid on screen: a band of titles, and below it those rows of the current page that the
// view has room for. It brings columns, rows and pages together in its rectangle; scrolling, the
// selection, sorting, searching and the mouse each have a class of their own.
//
// All of it is used only within the host's work (DisplayHost::TryWork).
#pragma once

#include "Viewer/Display/Grid/CDispColumnTitle.h"
#include "Viewer/Display/Grid/CDispGridScrolling.h"
#include "Viewer/Display/Grid/CDispGridSearch.h"
#include "Viewer/Display/Grid/CDispGridSelection.h"
#include "Viewer/Display/Grid/CDispGridSorting.h"
#include "Viewer/Display/Grid/GridStates.h"
#include "Viewer/Display/Grid/PageHelpers.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

enum class HitCode {
  Title,
  GroupTitle,
  TitleEdge,  // The point is within two pixels of the title's right edge.
  GroupTitleEdge,
  ContentCell,
  GroupHeader,
  GroupFooter,
  OccupyingHeader,
  Outside,
  Nothing,
};

struct GridHit {
  HitCode Code = HitCode::Nothing;
  CDispColumnTitleCell* Title = nullptr;
  CDispColumn* Column = nullptr;  // of a content cell or an occupying header
  CDispGroupSection* Section = nullptr;
  std::int32_t Row = -1;  // An occupying header has the first of its range.
  const CDispOccupyColumnGroupHeader::Span* Span = nullptr;

  bool IsOnRow() const { return Code >= HitCode::ContentCell && Code <= HitCode::GroupFooter; }
};

class CDispDetailGrid {
 public:
  CDispDetailGrid(CDisplayHelper& helper, ZRDefine::CZRDetailGrid& grid);
  ~CDispDetailGrid();

  CDisplayHelper& Helper;
  const platform::ComPtr<ZRDefine::CZRDetailGrid> Definition;
  CDispColumns Columns;
  CDispColumnTitle Title{Helper, Columns};
  CDispRows Rows{Helper, Columns};
  CDispGridScrolling Scrolling{*this};
  CDispGridSelection Selection{*this};
  CDispGridSorting Sorting{*this};
  CDispGridSearch Search{*this};
  CDispGridMouse Mouse{*this};

  // --- places ------------------------------------------------------------------------------------

  // The rectangle includes the border and the room of the scroll bars.
  const Rect& GetRect() const { return rect_; }
  void SetGridRect(const Rect& rect);
  void ShrinkToRows();  // It gives up the room below its last row, where all rows show.
  void Hide();
  Rect GetClientRect() const;
  Rect GetRowsRect() const;  // the part of the client area below the titles
  Rect GetDataRect() const;  // the part of that which cells cover
  std::int32_t GetPageWidth() const;
  void LayoutRows();  // from the vertical scroll position
  void Invalidate() const;

  GridHit HitTest(Point point) const;
  // Moves the data to the row that was hit, and gives the section or cell, placed for that row.
  CDispCellRoot* PrepareHit(const GridHit& hit);
  void MoveToSelection() { Rows.MoveToRow(std::max(Selection.Row(), 0)); }

  // --- rows and pages ----------------------------------------------------------------------------

  void ResetRows();  // The report's row list has changed.
  bool HasPages() const { return rowsPerPage_ != 0; }
  bool HasMoreBatches() const { return Helper.IsMain() && Helper.Host.HasMoreBatches(); }
  std::int32_t CurrentPage() const { return std::min(page_, PageCount() - 1); }
  std::int32_t PageCount() const { return pages_->GetPageCount(); }
  const CBasePageHelper& Pages() const { return *pages_; }
  RowSpan PageRows() const { return pages_->GetRows(CurrentPage()); }
  void RefreshPaging();
  // Going to the last page or beyond it fetches the next batch first.
  void GotoPage(std::int32_t page);

  // --- columns -----------------------------------------------------------------------------------

  void SetColumnWidth(CDispColumn& column, std::int32_t width);
  void AutoFitColumn(CDispColumn& column);
  void ResizeColumnsToWidth(std::int32_t width);
  void ResizeColumnToFitText();
  void ApplyColumnOrder();  // Call this when titles have been moved.
  void UpdateColumnView();  // Call this when titles have been hidden or shown.

 private:
  void Paginate();
  void OnColumnsChanged();
  GridHit HitTestTitles(Point point) const;

  Rect rect_;
  std::int32_t rowsPerPage_;
  std::unique_ptr<CBasePageHelper> pages_;
  std::int32_t page_ = 0;
};

}  // namespace ZRDisplay
