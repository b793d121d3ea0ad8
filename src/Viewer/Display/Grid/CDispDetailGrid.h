// The detail grid on screen: a band of titles, and below it those rows of the current page that the
// view has room for. It brings columns, rows and pages together in its rectangle; scrolling, the
// selection, sorting, searching and the mouse each have a class of their own.
//
// All of it is used only within the host's work (DisplayHost::TryWork).
#pragma once

#include "Viewer/Display/Grid/CDispColumnTitle.h"
#include "Viewer/Display/Grid/CDispGridMouse.h"
#include "Viewer/Display/Grid/CDispGridScrolling.h"
#include "Viewer/Display/Grid/CDispGridSearch.h"
#include "Viewer/Display/Grid/CDispGridSelection.h"
#include "Viewer/Display/Grid/CDispGridSorting.h"
#include "Viewer/Display/Grid/PageHelpers.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

// A title's right edge answers the mouse so many pixels to both sides.
inline constexpr std::int32_t kEdgeReach = 2;

enum class HitCode {
  Title,
  GroupTitle,
  TitleEdge,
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
  // The column is set for a content cell and for an occupying header.
  CDispColumn* Column = nullptr;
  CDispGroupSection* Section = nullptr;
  // For an occupying header this is the first row of its range.
  std::int32_t Row = -1;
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
  // Gives up the room below the last row, where all rows show.
  void ShrinkToRows();
  // Gives the height that the titles and so many of the first rows need, but never more than the
  // limit.
  std::int32_t MeasureHeight(std::int32_t rowCount, std::int32_t limit);
  void Hide();
  Rect GetClientRect() const;
  // Gives the part of the client area below the titles.
  Rect GetRowsRect() const;
  // Gives the part of the rows' area that cells cover.
  Rect GetDataRect() const;
  // Places the rows that are in view at the vertical scroll position.
  void LayoutRows();
  void Invalidate() const;

  GridHit HitTest(Point point) const;
  // Moves the data to the row that was hit, and gives the section or cell, placed for that row.
  CDispCellRoot* PrepareHit(const GridHit& hit);
  void MoveToSelection() { Rows.MoveToRow(std::max(Selection.Row(), 0)); }

  // --- rows and pages ----------------------------------------------------------------------------

  // Call this when the report's row list has changed.
  void ResetRows();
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
  // Call the first when titles have been moved, and the second when they have been hidden or shown.
  void ApplyColumnOrder();
  void UpdateColumnView();

 private:
  void Paginate();
  void OnColumnsChanged();
  // A column that is fitted to its texts gets at most the room beside the fixed ones. The rest of a
  // wider one, and its edge, would be out of reach.
  std::int32_t WidestFit() const;
  GridHit HitTestTitles(Point point) const;

  Rect rect_;
  std::int32_t rowsPerPage_;
  std::unique_ptr<CBasePageHelper> pages_;
  std::int32_t page_ = 0;
};

}  // namespace ZRDisplay
