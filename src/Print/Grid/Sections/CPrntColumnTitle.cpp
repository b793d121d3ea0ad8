/*
 * Builds the title row as a tree of cells and finds the height of its levels. The constructor
 * creates titles_ from the definitions, adds cells for blank columns, then lists the tree in Cells
 * and ColumnCells. The lists hold plain pointers to what titles_ owns, so no title may be removed
 * once it is listed. FitToContent() lays the row out as designed, measures what the cells lack,
 * and lays it out again.
 */
#include "Print/Grid/Sections/CPrntColumnTitle.h"

#include <algorithm>
#include <numeric>

#include "Print/Grid/CPrntDetailGrid.h"

namespace ZRPrint {

CPrntColumnTitleCell::CPrntColumnTitleCell(CPrntColumnSection& section,
                                           ZRDefine::CZRColumnTitleCell& definition,
                                           std::size_t firstColumn, std::size_t lastColumn,
                                           std::size_t level)
    : CPrntColumnCell(section, definition, firstColumn, lastColumn),
      Level(level),
      DesignHeight(section.Run.Report.UnitToPixels(definition.Height)),
      GrownHeight(DesignHeight) {}

CPrntColumnTitle::CPrntColumnTitle(CPrntDetailGrid& grid)
    : CPrntColumnSection(grid, *grid.Definition->ColumnTitle),
      RepeatStyle(grid.Definition->ColumnTitle->RepeatStyle) {
  // The whole recursion shares this counter, so a column's title takes the next column that is not
  // blank, whatever group it stands in.
  std::size_t column = 0;
  titles_ = CreateTitles(*grid.Definition->ColumnTitle->TitleCells, column, 0);
  AddBlankTitles();
  ListCells(titles_);
  ScanCacheFlags();
}

// A group title stands only above columns that are printed.
CPrntColumnTitle::Titles CPrntColumnTitle::CreateTitles(
    const ZRDefine::CZRColumnTitleCells& definitions, std::size_t& column, std::size_t level) {
  Titles titles;
  for (const auto& definition : definitions) {
    if (!definition->Visible()) continue;
    Titles subTitles;
    if (definition->GroupTitle()) {
      subTitles = CreateTitles(*definition->SubTitles(), column, level + 1);
      if (subTitles.empty()) continue;
    } else {
      if (!definition->Column()) continue;
      while (Columns.Columns[column].IsBlank) ++column;
      ++column;
    }
    // The counter already stands behind the title's own column. With A, two blank columns, B and
    // C, A gets 0, B and C get 3 and 4, and a group above B and C spans 3 to 4.
    const std::size_t first = subTitles.empty() ? column - 1 : subTitles.front()->FirstColumn;
    const std::size_t last = subTitles.empty() ? column - 1 : subTitles.back()->LastColumn;
    auto title = std::make_unique<CPrntColumnTitleCell>(*this, *definition, first, last, level);
    title->SubTitles = std::move(subTitles);
    titles.push_back(std::move(title));
    levels_ = std::max(levels_, level + 1);
  }
  return titles;
}

// The titles of blank columns stand within a group title if that goes on behind them.
void CPrntColumnTitle::AddBlankTitles() {
  const auto& columns = Columns.Columns;
  const auto isBlank = [](const CPrntColumn& column) { return column.IsBlank; };
  const auto firstBlank = std::ranges::find_if(columns, isBlank);
  if (firstBlank == columns.end()) return;
  const std::size_t first = firstBlank - columns.begin();
  // This relies on the blank columns standing side by side.
  const std::size_t end = first + std::ranges::count_if(columns, isBlank);

  Titles* titles = &titles_;
  std::size_t level = 0;
  const auto reachesBlank = [=](const auto& title) { return title->LastColumn + 1 >= first; };
  auto before = std::ranges::find_if(*titles, reachesBlank);
  // A title that reaches end or beyond has the blank columns within it, so its sub-titles are
  // searched next. With blanks at 2 and 3 below a group over 1 to 4, the new titles follow that of
  // column 1 on level 1.
  while ((*before)->LastColumn >= end) {
    titles = &(*before)->SubTitles;
    before = std::ranges::find_if(*titles, reachesBlank);
    ++level;
  }
  for (std::size_t column = first; column < end; ++column) {
    auto title = std::make_unique<CPrntColumnTitleCell>(
        *this, *columns[column].Definition->TitleCell(), column, column, level);
    title->RemoveControls();
    // Inserting invalidates the old position; the returned one also keeps the titles in column
    // order.
    before = titles->insert(before + 1, std::move(title));
  }
}

void CPrntColumnTitle::ListCells(const Titles& titles) {
  for (const auto& title : titles) {
    Cells.push_back(title.get());
    ColumnCells.push_back(title.get());
    ListCells(title->SubTitles);
  }
}

bool CPrntColumnTitle::IsBeforeHeaders() const {
  return Grid.Definition->ColumnTitle->BeforeHeaders;
}

// All page columns begin at the same height, so the next one has no more room.
void CPrntColumnTitle::ForceNewPage() { Grid.NewPage(); }

// --- layout ----------------------------------------------------------------------------------

void CPrntColumnTitle::LayoutCells() { Layout(titles_, 0); }

// With a Height of 60, 3 levels and no own heights, a group takes 0 to 20, a group inside it 20 to
// 40, and the column titles below that 40 to 60, less the row line.
void CPrntColumnTitle::Layout(const Titles& titles, std::int32_t top) {
  for (const auto& title : titles) {
    std::int32_t bottom = Height;
    if (!title->SubTitles.empty()) {
      const auto share = Height / static_cast<std::int32_t>(levels_);
      bottom = std::min(top + (title->GrownHeight ? title->GrownHeight : share), Height);
      Layout(title->SubTitles, bottom);
    }
    title->Layout(top, bottom - Columns.RowLineWidth(), 0);
  }
}

void CPrntColumnTitle::FitToContent() {
  const auto titleAt = [&](std::size_t i) -> CPrntColumnTitleCell& {
    return static_cast<CPrntColumnTitleCell&>(*Cells[i]);
  };
  bool hasOwnHeights = false;
  for (std::size_t i = 0; i < Cells.size(); ++i) {
    // Starting from the design keeps growth from adding up over repeated measuring.
    titleAt(i).GrownHeight = titleAt(i).DesignHeight;
    hasOwnHeights |= titleAt(i).DesignHeight > 0;
  }
  Height = DefinitionHeight;
  LayoutCells();
  std::vector<std::int32_t> growth(levels_);
  for (std::size_t i = 0; i < Cells.size(); ++i) {
    CPrntColumnTitleCell& title = titleAt(i);
    const Rect& rect = title.GetRect();
    const std::int32_t grown = title.MeasureGrowth(rect.top, rect.bottom);
    // The neediest title decides for its level. Growths of 5 and 12 add 17 to a row with own
    // heights, but 24 to one with equal shares, where each level must gain 12.
    growth[title.Level] = std::max(growth[title.Level], grown);
    // A height of 0 must stay 0, as Layout() takes it for an equal share.
    if (title.GrownHeight) title.GrownHeight += grown;
  }
  // Levels of equal height grow alike.
  Height += hasOwnHeights ? std::accumulate(growth.begin(), growth.end(), 0)
                          : std::ranges::max(growth) * static_cast<std::int32_t>(levels_);
  LayoutCells();
}

}  // namespace ZRPrint
