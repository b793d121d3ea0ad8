/*
 * Keeps the flat list of columns in step with the tree of titles and computes widths and places
 * from it. Collect rebuilds the list and clears what is shown; Layout must then run before the
 * places, the shown columns or the hit test mean anything. Changes of width and order stay in
 * these objects until PostColumnLayout writes them to the report's definitions.
 */
#include "Viewer/Display/Grid/CDispColumns.h"

#include "Reuse/Window/UserInterface.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"
#include "Viewer/MulDiv.h"
#include "define/Grid/ColumnTextWidths.h"
#include "define/Grid/GridLineWidths.h"
#include "platform/text/locale.h"

namespace ZRDisplay {

namespace {

using Cells = CDispColumnTitleCell::Cells;

// Goes through hidden titles too, so that their columns lose the marks of an earlier layout. A
// hidden group hides everything below it, whatever the titles there say themselves.
std::vector<CDispColumn*> CollectColumns(const Cells& cells, bool areListed) {
  std::vector<CDispColumn*> columns;
  for (const auto& cell : cells) {
    const bool isListed = areListed && cell->Visible;
    cell->Columns = CollectColumns(cell->SubTitles, isListed);
    if (CDispColumn* const column = cell->Column.get()) {
      column->IsListed = isListed;
      column->IsShown = column->IsFixed = false;
      if (isListed) cell->Columns.push_back(column);
    }
    columns.insert(columns.end(), cell->Columns.begin(), cell->Columns.end());
  }
  return columns;
}

void PostTitles(const Cells& cells, ZRDefine::CZRColumnTitleCells& target,
                const ZRDefine::CZRReport& report) {
  for (const auto& cell : cells) {
    if (!cell->Title.Parent()) continue;  // The host has removed this title meanwhile.
    if (cell->Visible != (cell->Title.Visible() != 0)) cell->Title.SetVisible(cell->Visible);
    target.TakeCell(cell->Title);
    if (!cell->Column) {
      // The widths are compared in pixels, so a width that the user has not changed keeps its
      // exact value in the report instead of a rounded one.
      PostTitles(cell->SubTitles, *cell->Title.SubTitles(), report);
    } else if (double& width = cell->Column->Definition->Width;
               report.UnitToPixels(width) != cell->Column->Width) {
      width = report.PixelsToUnit(cell->Column->Width);
    }
  }
}

}  // namespace

CDispColumns::CDispColumns(CDisplayHelper& helper, ZRDefine::CZRDetailGrid& grid)
    : Grid(grid),
      Titles(CDispColumnTitleCell::CreateCells(helper, *grid.ColumnTitle->TitleCells, nullptr)),
      helper_(helper),
      fixedCount_(grid.FixCols) {
  Collect();
  helper.Columns = this;
}

void CDispColumns::Collect() {
  List = CollectColumns(Titles, true);
  Shown.clear();
  // The fixed count is limited to the length of the list, so hiding columns cannot make this reach
  // past its end.
  for (CDispColumn* const column : std::span(List).first(FixedCount())) column->IsFixed = true;
}

std::int32_t CDispColumns::WidthOf(std::int32_t first, std::int32_t end) const {
  std::int32_t width = 0;
  for (std::int32_t i = first; i < std::min(end, Count()); ++i) width += List[i]->Width;
  return width;
}

std::int32_t CDispColumns::TotalDesignWidth() const {
  std::int32_t width = 0;
  for (const CDispColumn* const column : List) width += column->DesignWidth;
  return width;
}

CDispColumnTitleCell* CDispColumns::FindTitleByName(std::u16string_view name) const {
  if (name.empty()) return nullptr;
  return CDispColumnTitleCell::Find(
      Titles, [=](const auto& cell) { return platform::SameName(cell.Title.Name(), name); });
}

CDispColumn* CDispColumns::FindColumnByName(std::u16string_view name) const {
  if (name.empty()) return nullptr;
  // This searches the whole tree, so hidden columns are found too. The two special names below
  // look only at listed columns, and a column that really bears such a name comes first.
  const auto* const title = CDispColumnTitleCell::Find(Titles, [=](const auto& cell) {
    return cell.Column && platform::SameName(cell.Title.Name(), name);
  });
  if (title) return title->Column.get();
  if (List.empty()) return nullptr;
  return name == u"(GridLeft)" ? List.front() : name == u"(GridRight)" ? List.back() : nullptr;
}

// --- places --------------------------------------------------------------------------------------

void CDispColumns::Layout(std::int32_t left, std::int32_t right, std::int32_t scrolledOut) {
  const std::int32_t fixed = FixedCount(), firstScrolling = fixed + scrolledOut;
  // Columns wider than the room are not centred, as the indent never goes below 0. A total of 300
  // in a room of 400 gives 50.
  indent_ = helper_.Settings.GridCenterView ? std::max((right - left - TotalWidth()) / 2, 0) : 0;
  right_ = right;
  Shown.clear();
  std::int32_t x = left + indent_;
  for (std::int32_t i = 0; i < Count(); ++i) {
    // Steps back by the scrolled-out widths, so that the first scrolling column lands beside the
    // fixed ones. With widths 50, 60 and 70, one fixed and one scrolled out, x goes from 50 to
    // -10, and the third column starts at 50.
    if (i == fixed) x -= WidthOf(fixed, firstScrolling);
    CDispColumn& column = *List[i];
    column.X = x;
    column.IsShown = i < fixed || (i >= firstScrolling && x <= right);
    if (column.IsShown) Shown.push_back(&column);
    x += column.Width;
  }
}

bool CDispColumns::IsFullyShown(const CDispColumn& column) const {
  return column.IsShown && (column.IsFixed || column.Right() <= right_);
}

std::int32_t CDispColumns::ColumnAt(std::int32_t x) const {
  const auto found = std::ranges::find_if(List, [=](const CDispColumn* column) {
    // The test for being shown matters, because scrolled-out columns have places that overlap the
    // fixed ones.
    return column->IsShown && column->X <= x && x < column->Right();
  });
  return found == List.end() ? -1 : static_cast<std::int32_t>(found - List.begin());
}

// With a width of 300, fixed columns of 100 and further ones of 80, 90 and 100, the room falls
// from 200 to 120, 30 and -70, so 2 fit. A first column that is too wide still counts as one, so
// scrolling by the answer always moves.
std::int32_t CDispColumns::CountFitting(std::int32_t from, std::int32_t step,
                                        std::int32_t width) const {
  std::int32_t count = 0, room = width - WidthOf(0, FixedCount());
  for (std::int32_t i = from; i >= FixedCount() && i < Count(); i += step, ++count) {
    room -= List[i]->Width;
    if (room < 0) break;
  }
  return std::max(count, 1);
}

std::int32_t CDispColumns::ColLineWidth() const { return ZRDefine::ShownColLineWidth(Grid); }

std::int32_t CDispColumns::RowLineWidth() const { return ZRDefine::ShownRowLineWidth(Grid); }

Rect CDispColumns::WithoutLines(const Rect& place, const CDispColumn& last,
                                bool hasOwnBorder) const {
  // The last listed column has no line at its right, where the grid's frame is, unless the cell
  // has a border of its own.
  const bool isAtFrame = &last == List.back() && !hasOwnBorder;
  return {place.left, place.top, place.right - (isAtFrame ? 0 : ColLineWidth()),
          place.bottom - RowLineWidth()};
}

// --- widths --------------------------------------------------------------------------------------

bool CDispColumns::FitToWidth(std::int32_t width) {
  const std::int32_t designed = TotalDesignWidth();
  if (designed <= 0 || width <= 0) return false;
  bool isChanged = false;
  std::int32_t rest = width;
  for (CDispColumn* const column : List) {
    // Shares come from the designed widths, so repeated fitting does not add up rounding errors.
    // The last column takes the rest: three equal columns in 400 get 133, 133 and 134.
    const std::int32_t share = column == List.back()
                                   ? std::max(rest, 0)
                                   : ZRViewer::MulDiv(column->DesignWidth, width, designed);
    isChanged |= std::exchange(column->Width, share) != share;
    rest -= share;
  }
  return isChanged;
}

bool CDispColumns::FitToTexts(std::int32_t widest) {
  const ZRReuse::WaitCursor cursor;
  std::vector<ZRDefine::CZRColumn*> definitions;
  for (const CDispColumn* const column : List) definitions.push_back(column->Definition.get());
  const auto widths = ZRDefine::CalcColumnTextWidths(Grid, definitions);
  for (std::size_t i = 0; i < List.size(); ++i) {
    // Columns only become wider here. With a limit of 120, a column of 80 whose text needs 150
    // gets 120, while one that is already 200 wide keeps its width.
    List[i]->Width = std::max(List[i]->Width, std::min(widths[i] + ColLineWidth(), widest));
  }
  return !List.empty();
}

void CDispColumns::PostColumnLayout() {
  PostTitles(Titles, *Grid.ColumnTitle->TitleCells, *helper_.Report);
}

}  // namespace ZRDisplay
