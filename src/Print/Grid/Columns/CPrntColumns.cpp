/*
 * Collects the visible columns of the detail grid and settles their widths, the page columns and
 * the method that adapts them to the page. The constructor's order matters, as each step reads
 * what earlier ones left: widths, page columns, method, shared borders, margin, and then the
 * strategy that forms the groups. Only then is it known how many blank columns fit, so the groups
 * are built again after those are added. The later queries answer from this state, some of them
 * for the present page column or pass.
 */
#include "Print/Grid/Columns/CPrntColumns.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "Print/Grid/Columns/CPrintAdaptStrategy.h"
#include "Print/PageTree/CellExport.h"
#include "Reuse/Messages/CZRException.h"
#include "define/Grid/ColumnTextWidths.h"
#include "define/Grid/GridLineWidths.h"
#include "user_texts.h"

namespace ZRPrint {

using ZRDefine::CZRGroup;

// This is wider than any paper, and narrow enough for sums of widths.
constexpr std::int32_t kMaxColumnWidth = 100'000;

bool HasOccupyingHeader(const CZRGroup& group) {
  return group.Header->Visible && group.Header->OccupyColumn && !group.PageGroup;
}

CPrntColumns::CPrntColumns(CPageRun& run, ZRDefine::CZRDetailGrid& grid) : Run(run), Grid(grid) {
  AddColumns(*grid.ColumnTitle->TitleCells);
  // Without a column, size() - 1 would wrap around. No strategy is made then either, so nothing
  // that uses Strategy may be called on such a grid.
  if (Columns.empty()) return;
  // One column at least is not fixed; a negative number means all others.
  const auto otherColumns = Columns.size() - 1;
  FixedCount = std::min(static_cast<std::size_t>(std::int64_t{grid.FixCols}), otherColumns);
  // This comes before widths are compared with the page, so texts alone can make a grid need
  // adapting.
  if (grid.PrintAdaptFitText && grid.PrintAdaptMethod != zrcpamResizeToFit) WidenForTexts();

  const bool hasOccupyingHeader = std::ranges::any_of(
      *grid.Groups, [](const auto& group) { return HasOccupyingHeader(*group); });
  LoadPageColumns(hasOccupyingHeader);
  IsPlainList = Run.Cells && !Run.Cells->Layout().SameAsPrint && PageColumns.Count == 1 &&
                !Run.IsNestedInParentPages() && GetTotalColumnsWidth() > 0;
  if (IsPlainList) {
    MakeRoomForGrid(Run, GetRightExtent());
  } else {
    Method = PageColumns.PerGroup ? zrcpamResizeToFit : NormalizeMethod(hasOccupyingHeader);
  }
  // Neighbours share a line only if they touch: there is no spacing, and the columns fill the page
  // column.
  PageColumns.ShareBorders =
      PageColumns.Count > 1 && PageColumns.Spacing == 0 &&
      (Method == zrcpamResizeToFit ||
       GetTotalColumnsWidth() > PageColumns.GetWidth(Run.Layout.GetContentWidth()));

  // Moving the margin makes the division exact. Without spacing or shared borders, a content of
  // 1001 in three gives widths of 334 and a remainder of -1, so the content grows to 1002. The
  // strategies measure the page, so this must come first.
  if (PageColumns.Count > 1) {
    Run.Layout.Setup.RightMargin += PageColumns.GetRemainder(Run.Layout.GetContentWidth());
  }

  Strategy = CPrintAdaptStrategy::Create(*this);
  Strategy->BuildColumnGroups();
  if (!grid.AppendBlankCol || IsPlainList) return;
  AppendBlankColumns();
  Strategy->BuildColumnGroups();
}
CPrntColumns::~CPrntColumns() = default;

// Columns come out in the order of the lowest titles. A hidden group title leaves out everything
// below it.
void CPrntColumns::AddColumns(const ZRDefine::CZRColumnTitleCells& titles) {
  for (const auto& title : titles) {
    if (!title->Visible()) continue;
    if (title->GroupTitle()) {
      AddColumns(*title->SubTitles());
    } else if (auto* const column = title->Column()) {
      const std::int32_t width =
          std::clamp(Run.Report.UnitToPixels(column->Width), 0, kMaxColumnWidth);
      Columns.push_back({column, width, width});
    }
  }
}

void CPrntColumns::WidenForTexts() {
  std::vector<ZRDefine::CZRColumn*> definitions;
  for (const CPrntColumn& column : Columns) definitions.push_back(column.Definition.get());
  const auto widths = ZRDefine::CalcColumnTextWidths(Grid, definitions);
  if (!std::ranges::all_of(definitions, &ZRDefine::CZRColumn::Parent)) {
    throw std::runtime_error("a column was removed while its texts were measured");
  }
  for (std::size_t i = 0; i < Columns.size(); ++i) {
    // A text of 80 and a line of 1 widen a column of 60 to 81, while a column of 90 stays.
    const std::int32_t needed = std::min(widths[i], kMaxColumnWidth) + ColLineWidth();
    Columns[i].Width = std::max(Columns[i].Width, needed);
  }
}

void CPrntColumns::LoadPageColumns(bool hasOccupyingHeader) {
  PageColumns.Count = std::max(Grid.PageColumnCount, 1);
  if (Run.Report.ContinuePrint && Grid.PageColumnDirection == zrpcdDownAcross) {
    PageColumns.Count = 1;  // The first page column would never end.
  }
  if (PageColumns.Count == 1) return;
  PageColumns.Spacing = std::max(Run.Report.UnitToPixels(Grid.PageColumnSpacing), 0);
  const std::int64_t gaps = std::int64_t{PageColumns.Count - 1} * PageColumns.Spacing;
  // Each page column needs at least one pixel: a content of 100 with three of them and a spacing
  // of 49 leaves 2, and this throws.
  if (Run.Layout.GetContentWidth() - gaps < PageColumns.Count) {
    throw ZRReuse::CZRException(TextId::PageTooSmall);
  }
  if (!hasOccupyingHeader) PageColumns.Direction = Grid.PageColumnDirection;
  PageColumns.BorderWidth = LeftBorder();
  PageColumns.PerGroup =
      Grid.PageColumnGroupNA && std::ranges::any_of(*Grid.Groups, [](const auto& group) {
        return !group->PageGroup && !HasOccupyingHeader(*group);
      });
}

// Settles what the chosen method comes to for these columns, once widths and page columns are
// known. Several page columns rule out extra passes, so such methods shrink the columns instead.
// Resizing to fit is answered before the widths are compared, as it also stretches narrow columns.
// The others apply only if the columns are too wide: with 700 available, a total of 600 needs no
// adaption, while 900 with zrcpamShrinkToFit is resized.
ZRColumnPrintAdaptMethod CPrntColumns::NormalizeMethod(bool hasOccupyingHeader) const {
  ZRColumnPrintAdaptMethod method = Grid.PrintAdaptMethod;
  if (method == zrcpamToNewPageEx) method = zrcpamToNewPage;
  if (method == zrcpamToNewPageRFCEx) method = zrcpamToNewPageRFC;
  const bool wraps = method == zrcpamWrap || method == zrcpamWrapExcludeGroup;
  const bool cannotWrap = wraps && hasOccupyingHeader;
  const bool needsPages = method == zrcpamToNewPage || method == zrcpamToNewPageRFC;
  if (PageColumns.Count > 1 && (cannotWrap || needsPages)) {
    method = zrcpamShrinkToFit;
  } else if (cannotWrap) {
    method = zrcpamToNewPage;
  }
  if (method == zrcpamToNewPageRFC && FixedCount == 0) method = zrcpamToNewPage;
  if (method == zrcpamResizeToFit) return method;
  if (GetTotalColumnsWidth() <= GetAvailableWidth()) return kNoAdaption;
  return method == zrcpamShrinkToFit ? zrcpamResizeToFit : method;
}

// In a cross tab they stand before the columns of totals.
void CPrntColumns::AppendBlankColumns() {
  const auto* const crossTab =
      Run.Report.DetailGrid ? Run.Report.DetailGrid->CrossTab.get() : nullptr;
  const std::size_t totals = crossTab ? std::max(crossTab->TotalCols, 0) : 0;
  // A column must remain ahead of the totals, for the blank one is copied from it.
  if (totals >= Columns.size()) return;
  const auto before = Columns.end() - totals;
  CPrntColumn blank = before[-1];
  blank.IsBlank = true;
  if (const auto width = Run.Report.UnitToPixels(Grid.AppendBlankColWidth)) {
    blank.Width = width;
  } else {
    blank.Width = Columns.back().Width;
  }
  if (blank.Width < 1) return;
  blank.DesignWidth = blank.Width;
  const std::int32_t room = GetAvailableWidth() - Strategy->GetColumnsWidth();
  // A room of 250 takes three blanks of 80. The width is at least 1 here, so the division is
  // defined.
  if (room >= blank.Width) Columns.insert(before, room / blank.Width, blank);
}

const CPrntColumn* CPrntColumns::FindColumn(std::u16string_view name) const {
  if (Columns.empty()) return nullptr;
  if (positionsByName_.empty()) {
    for (std::size_t i = 0; i < Columns.size(); ++i) {
      // The first of equal names is kept, so a blank column, which shares its definition with the
      // one before it, is not found by name. The index is built once, so Columns must not change
      // after the first search.
      positionsByName_.emplace(Columns[i].Definition->Name.str(), i);
    }
  }
  const auto found = positionsByName_.find(name);
  if (found != positionsByName_.end()) return &Columns[found->second];
  if (name == u"(GridLeft)") return &Columns.front();
  return name == u"(GridRight)" ? &Columns.back() : nullptr;
}

// --- widths ----------------------------------------------------------------------------------

std::int32_t CPrntColumns::LeftBorder() const {
  return ZRReuse::BorderLeftWidth(Grid.Border->Values());
}

// The border takes the place of the line after the last column, which that column's width already
// includes: a border of 3 with a line of 1 adds 2.
std::int32_t CPrntColumns::RightBorder() const {
  return std::max(ZRReuse::BorderRightWidth(Grid.Border->Values()) - ColLineWidth(), 0);
}

std::int32_t CPrntColumns::ColLineWidth() const { return ZRDefine::ShownColLineWidth(Grid); }

std::int32_t CPrntColumns::RowLineWidth() const { return ZRDefine::ShownRowLineWidth(Grid); }

static std::int32_t WidthOf(std::span<const CPrntColumn> columns) {
  return std::accumulate(
      columns.begin(), columns.end(), 0,
      [](std::int32_t width, const CPrntColumn& column) { return width + column.Width; });
}

// Both must be elements of Columns, for the loop walks through memory from one to the other, the
// last included.
std::int32_t CPrntColumns::GetWidthChange(const CPrntColumn& first, const CPrntColumn& last) const {
  std::int32_t change = 0;
  for (const auto* column = &first; column <= &last; ++column) {
    change += column->Width - column->DesignWidth;
  }
  return change;
}

std::int32_t CPrntColumns::GetTotalColumnsWidth() const { return WidthOf(Columns); }
std::int32_t CPrntColumns::GetFixedColumnsWidth() const {
  return WidthOf({Columns.data(), FixedCount});
}

std::int32_t CPrntColumns::GetAvailableWidth() const {
  const std::int32_t content = Run.Layout.GetContentWidth();
  if (PageColumns.Count == 1) return content - LeftBorder() - RightBorder();
  const std::int32_t column = std::clamp(PageColumns.Current, 0, PageColumns.Count - 1);
  const auto [left, right] = PageColumns.GetBounds(column, {0, content});
  // A shared line counts as the right border of the page column before it. With a content of 601,
  // two page columns and borders of 1, the first has 301 - 2 and the second 300 - 1, so both offer
  // 299.
  const bool hasLeftBorder = !PageColumns.ShareBorders || column == 0;
  return right - left - ZRReuse::BorderRightWidth(Grid.Border->Values()) -
         (hasLeftBorder ? LeftBorder() : 0);
}

std::int32_t CPrntColumns::GetGridWidth() const {
  const std::int32_t content = Run.Layout.GetContentWidth();
  if (PageColumns.PerGroup) return content;
  if (PageColumns.ShareBorders || Wraps()) {
    const auto [left, right] = PageColumns.GetBounds(PageColumns.Current, {0, content});
    return right - left;
  }
  // When the groups print in separate passes, front() is the group of the present one.
  return LeftBorder() + (RepeatsFixed ? GetFixedColumnsWidth() : 0) + Groups.front().width +
         RightBorder();
}

bool CPrntColumns::IsCutOff() const {
  if (Wraps()) {  // A single column may be too wide.
    const std::int32_t room = GetAvailableWidth() - GetFixedColumnsWidth();
    return std::ranges::any_of(Groups, [=](const auto& group) { return group.width > room; });
  }
  return Method == zrcpamDiscard && GetTotalColumnsWidth() > GetAvailableWidth();
}

std::int32_t CPrntColumns::GetRightExtent() const {
  return LeftBorder() + GetTotalColumnsWidth() + RightBorder();
}

std::optional<ColumnPart> CPrntColumns::FindPart(std::size_t column) const {
  std::optional<ColumnPart> found;
  // No further tier is searched after a hit, so a column that stands in several tiers is answered
  // from the first.
  for (std::int32_t tier = 0; tier < GetTierCount() && !found; ++tier) {
    ForEachPart(tier, [&](const ColumnPart& part) {
      if (part.Contains(column)) found = part;
    });
  }
  return found;
}

std::optional<std::int32_t> CPrntColumns::GetShiftInPass(std::size_t column) const {
  // Where there are several passes, an empty answer means that the present one does not print the
  // column.
  if (Strategy->GetPassCount() == 1) return 0;
  const auto part = FindPart(column);
  return part ? std::optional(part->shift) : std::nullopt;
}

}  // namespace ZRPrint
