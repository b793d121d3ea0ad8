// The columns of the detail grid across the pages: their widths and places, and how they are
// adapted to the page.
//
// Columns that do not fit are printed in groups, which the CPrintAdaptStrategy forms. Either each
// group has a pass of its own over the report, or every row is wrapped: it then has one "tier" for
// each group, one below the other.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "Print/Grid/Columns/CPageColumns.h"
#include "platform/text/locale.h"

namespace ZRPrint {

class CPrintAdaptStrategy;

struct CPrntColumn {
  platform::ComPtr<ZRDefine::CZRColumn> Definition;
  std::int32_t DesignWidth = 0;
  std::int32_t Width = 0;  // This is the width that is printed.
  std::int32_t Left = 0;   // It counts from the left of the grid, as if all columns stood in a row.
  // A blank column only fills the page. It takes lines and backgrounds from its definition.
  bool IsBlank = false;
};

struct ColumnGroup {
  std::int32_t width = 0;
  std::size_t first = 0, last = 0;  // Both columns belong to the group.
};

// A part is a run of neighbouring columns that are drawn together. A tier has two parts when it
// repeats the fixed columns before others that do not follow them.
struct ColumnPart {
  std::size_t first, last;
  std::int32_t shift;  // It leads from the columns' Left to their place on the page.
  std::int32_t tier;
  bool endsAtBorder;  // The right border of the grid stands after the columns.
  bool Contains(std::size_t column) const { return first <= column && column <= last; }
};

// Answers whether the group's header stands beside its records, in columns of the grid.
bool HasOccupyingHeader(const ZRDefine::CZRGroup& group);

class CPrntColumns {
 public:
  CPrntColumns(CPageRun& run, ZRDefine::CZRDetailGrid& grid);
  ~CPrntColumns();

  CPageRun& Run;
  ZRDefine::CZRDetailGrid& Grid;

  // These are the visible columns in the order of their titles. The list stays as it is.
  std::vector<CPrntColumn> Columns;
  // The present pass prints these groups, each in a tier of every row.
  std::vector<ColumnGroup> Groups;
  std::int32_t GetTierCount() const { return static_cast<std::int32_t>(Groups.size()); }
  // So many of the first columns are fixed. If the present pass repeats them, every tier has them.
  std::size_t FixedCount = 0;
  bool RepeatsFixed = false;
  template <class Draw>
  void ForEachPart(std::int32_t tier, const Draw& draw) const;

  CPageColumns PageColumns;
  std::int32_t XShift = 0;  // A centred grid stands so far from the left of its page column.

  // This is the grid's method as it applies here. It is none when the columns fit as they are.
  static constexpr ZRColumnPrintAdaptMethod kNoAdaption{};
  ZRColumnPrintAdaptMethod Method = kNoAdaption;
  bool Wraps() const { return Method == zrcpamWrap || Method == zrcpamWrapExcludeGroup; }
  std::unique_ptr<CPrintAdaptStrategy> Strategy;
  // An export of cells may ask for the grid as a plain list: the page takes all of its columns, and
  // it has no blank rows, and no group headers or footers that depend on pages.
  bool IsPlainList = false;
  // An endless page has no bottom to fill down to, also when the grid is that of a sub-report.
  bool AppendsBlankRows() const {
    return Grid.AppendBlankRow && !IsPlainList && !Run.PageSet.Endless;
  }

  // Answers null when no column has the name. (GridLeft) and (GridRight) are the outermost ones.
  const CPrntColumn* FindColumn(std::u16string_view name) const;

  std::int32_t GetTotalColumnsWidth() const;
  // Answers how much wider these and the columns between them are printed than they were designed.
  std::int32_t GetWidthChange(const CPrntColumn& first, const CPrntColumn& last) const;
  std::int32_t GetFixedColumnsWidth() const;
  // Answers the room for columns between the grid's borders, in the present page column.
  std::int32_t GetAvailableWidth() const;
  // Both include the grid's borders: the first with the columns of this pass, the second with all.
  std::int32_t GetGridWidth() const;
  std::int32_t GetRightExtent() const;
  // Answers whether a column reaches beyond the edge of the page or page column.
  bool IsCutOff() const;

  std::int32_t LeftBorder() const;
  // The right border takes the place of the last column's line, and needs so much more.
  std::int32_t RightBorder() const;
  // These two are 0 when the grid shows no such lines.
  std::int32_t ColLineWidth() const;
  std::int32_t RowLineWidth() const;

  // Answers the first part that shows the column, or nothing if the present pass does not show it.
  std::optional<ColumnPart> FindPart(std::size_t column) const;
  // Answers how far the pass moves a column to the right, or nothing if it does not show it.
  std::optional<std::int32_t> GetShiftInPass(std::size_t column) const;

 private:
  void AddColumns(const ZRDefine::CZRColumnTitleCells& titles);
  void WidenForTexts();
  void LoadPageColumns(bool hasOccupyingHeader);
  ZRColumnPrintAdaptMethod NormalizeMethod(bool hasOccupyingHeader) const;
  void AppendBlankColumns();

  // FindColumn fills this at its first call. A cross tab asks for each of thousands of columns.
  mutable std::map<std::u16string, std::size_t, platform::NameLess> positionsByName_;
};

template <class Draw>
void CPrntColumns::ForEachPart(std::int32_t tier, const Draw& draw) const {
  std::size_t first = Groups[tier].first;
  const std::size_t last = Groups[tier].last;
  std::int32_t x = LeftBorder();
  if (RepeatsFixed && first > FixedCount) {
    draw(ColumnPart{0, FixedCount - 1, 0, tier, false});
    x += GetFixedColumnsWidth();
  } else if (RepeatsFixed) {
    first = 0;
  }
  draw(ColumnPart{first, last, x - Columns[first].Left, tier, Groups.size() == 1});
}

}  // namespace ZRPrint
