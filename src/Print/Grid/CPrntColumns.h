// The columns of the detail grid across the pages: their widths and places, and how they are
// adapted to the page.
//
// Columns that do not fit are printed in groups: below one another in each row, or each group in a
// pass of its own over the report. What a group is decides the CPrintAdaptStrategy.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "Print/Grid/CPageColumns.h"
#include "platform/text/locale.h"

namespace ZRPrint {

class CPrintAdaptStrategy;

struct CPrntColumn {
  platform::ComPtr<ZRDefine::CZRColumn> Definition;
  std::int32_t DesignWidth = 0;
  std::int32_t Width = 0;  // on the page
  std::int32_t Left = 0;   // within the grid
  bool IsBlank = false;    // fills the page: only lines and backgrounds are its definition's
};

struct ColumnGroup {
  std::int32_t width = 0;
  std::size_t first = 0, last = 0;  // included
  bool Contains(std::size_t column) const { return first <= column && column <= last; }
};

// Columns of a group without a gap between them, as they are drawn.
struct ColumnPart {
  std::size_t first, last;
  std::int32_t shift;  // from the columns' place in the grid to that on the page
  std::size_t line;    // the group's number in Groups
  bool endsAtBorder;   // the right border of the grid stands after them
  bool Contains(std::size_t column) const { return first <= column && column <= last; }
};

class CPrntColumns {
 public:
  CPrntColumns(CPageRun& run, ZRDefine::CZRDetailGrid& grid);
  ~CPrntColumns();

  CPageRun& Run;
  ZRDefine::CZRDetailGrid& Grid;

  // In the order of the titles, without invisible ones. The list stays as it is.
  std::vector<CPrntColumn> Columns;
  std::vector<ColumnGroup> Groups;  // printed in this pass, one below the other in each row
  std::size_t FixedCount = 0;       // the first columns, which other groups repeat
  bool RepeatsFixed = false;        // in this pass
  template <class Draw>
  void ForEachPart(std::size_t group, const Draw& draw) const;
  CPageColumns PageColumns;

  // ZRColumnPrintAdaptMethod as it applies here; none when the columns fit as they are.
  static constexpr ZRColumnPrintAdaptMethod kNoAdaption{};
  ZRColumnPrintAdaptMethod Method = kNoAdaption;
  std::unique_ptr<CPrintAdaptStrategy> Strategy;
  // An export of cells may ask for the grid as a plain list: the page takes all of its columns, and
  // it has no blank rows, and no group headers or footers that depend on pages.
  bool IsPlainList = false;

  // Null when no column has the name. (GridLeft) and (GridRight) are the outermost ones.
  const CPrntColumn* FindColumn(std::u16string_view name) const;

  std::int32_t GetTotalColumnsWidth() const;
  std::int32_t GetFixedColumnsWidth() const;
  std::int32_t GetAvailableWidth() const;  // for columns
  std::int32_t GetGridWidth() const;       // drawn in this pass
  bool IsCutOff() const;                   // a column, at the edge of the page
  std::int32_t GetRightExtent() const;     // of all columns, with the grid's border

  std::int32_t LeftBorder() const;
  std::int32_t RightBorder() const;   // beyond the line that the last column does not have
  std::int32_t ColLineWidth() const;  // 0 without lines
  std::int32_t RowLineWidth() const;

  // How far the pass moves a column to the right; nothing when it does not show it.
  std::optional<std::int32_t> GetShiftInPass(std::size_t column) const;

  std::int32_t XShift = 0;     // of the grid from the left of the page's content
  void SetPageColumnOrigin();  // the next bands stand in the present page column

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
void CPrntColumns::ForEachPart(std::size_t group, const Draw& draw) const {
  std::size_t first = Groups[group].first;
  const std::size_t last = Groups[group].last;
  std::int32_t x = LeftBorder();
  if (RepeatsFixed && first > FixedCount) {
    draw(ColumnPart{0, FixedCount - 1, 0, group, false});
    x += GetFixedColumnsWidth();
  } else if (RepeatsFixed) {
    first = 0;
  }
  draw(ColumnPart{first, last, x - Columns[first].Left, group, Groups.size() == 1});
}

}  // namespace ZRPrint
