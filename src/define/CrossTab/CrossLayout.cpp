/*
 * Lists the designed columns in the order in which they are shown, gives each a kind by its
 * position, and builds the tree of titles above them. The constructor has to fill Columns first,
 * because the marks and the titles work with the addresses of its entries. If Columns grew later,
 * the pointers in the titles would dangle.
 */
#include "define/CrossTab/CrossLayout.h"

#include <algorithm>

#include "Reuse/Text/NameList.h"
#include "platform/text/locale.h"

namespace ZRDefine {

static ColumnKind KindAt(std::int64_t position, std::int64_t count,
                         const CrossTabSettings& settings) {
  // The first column of a calendar is that of a day.
  if (settings.HCrossPeriodType == zrptCalendar) {
    return position == 0 ? ColumnKind::Cross : ColumnKind::Total;
  }
  // With 5 columns and ListCols, SubtotalCols and TotalCols of 1, the kinds are List, Cross,
  // Cross, Subtotal, Total. The list is tested first, so it wins where the counts overlap.
  const std::int64_t firstTotal = count - std::max(settings.TotalCols, 0);
  if (position < settings.ListCols) return ColumnKind::List;
  if (position >= firstTotal) return ColumnKind::Total;
  return position < firstTotal - settings.SubtotalCols ? ColumnKind::Cross : ColumnKind::Subtotal;
}

CrossLayout::CrossLayout(const CZRDetailGrid& grid, const CrossTabSettings& settings) {
  const auto shown = grid.ColumnsInShowOrder();
  for (auto* const column : shown) {
    Columns.push_back(
        {column, column->ContentCell(), KindAt(std::ssize(Columns), std::ssize(shown), settings)});
  }
  if (settings.HCrossPeriodType != zrptCalendar) MarkColumns(settings);
  std::size_t next = 0;
  Titles = ListTitles(*grid.ColumnTitle->TitleCells, next);
}

void CrossLayout::MarkColumns(const CrossTabSettings& settings) {
  for (auto& column : Columns) {
    const auto isIn = [&](std::u16string_view list) {
      const auto named = ZRReuse::FindNamed(list, [this](auto name) { return FindColumn(name); });
      return std::ranges::find(named, &column) != named.end();
    };
    if (column.kind == ColumnKind::Total) {
      column.percents = {isIn(settings.TotalHPercentColumns), isIn(settings.TotalVPercentColumns)};
      column.makesTotals = !isIn(settings.TotalExcludeColumns);
    } else if (column.kind != ColumnKind::List) {
      column.percents = {isIn(settings.HPercentColumns), isIn(settings.VPercentColumns)};
    }
  }
}

// Walks the titles depth first. All levels share the one counter, so the nth title that is no
// group gets the nth column, and there must not be more such titles than columns.
std::vector<DesignedTitle> CrossLayout::ListTitles(const CZRColumnTitleCells& cells,
                                                   std::size_t& next) const {
  std::vector<DesignedTitle> titles;
  for (const auto& cell : cells) {
    auto& title = titles.emplace_back(DesignedTitle{cell});
    if (cell->GroupTitle()) {
      title.below = ListTitles(*cell->SubTitles(), next);
      for (const auto& below : title.below) title.kinds |= below.kinds;
    } else {
      title.column = &Columns[next++];
      title.kinds.set(static_cast<std::size_t>(title.column->kind));
    }
  }
  return titles;
}

bool CrossLayout::Has(ColumnKind kind) const {
  return std::ranges::find(Columns, kind, &DesignedColumn::kind) != Columns.end();
}

const DesignedColumn* CrossLayout::FindColumn(std::u16string_view name) const {
  const auto found = std::ranges::find_if(Columns, [&](const DesignedColumn& designed) {
    return platform::SameName(designed.column->Name, name);
  });
  return name.empty() || found == Columns.end() ? nullptr : &*found;
}

// If both names are found, the column shown first carries the control; addresses within one vector
// compare as positions do. An AlignColumn that names no column gives none, even when AlignColumnEx
// names one.
const DesignedColumn* CrossLayout::ColumnThatCarries(const CZRControl& control) const {
  const auto* const second = FindColumn(control.AlignColumnEx);
  const auto* column = control.AlignColumn.empty() ? second : FindColumn(control.AlignColumn);
  if (column && second) column = std::min(column, second);
  return column && column->kind != ColumnKind::List ? column : nullptr;
}

}  // namespace ZRDefine
