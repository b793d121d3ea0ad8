// The columns of the grid on screen, as the user has arranged them: their order, which is that of
// the titles, their widths and their places. The report keeps its own until PostColumnLayout.
#pragma once

#include "Viewer/Display/Grid/CDispColumnTitleCell.h"
#include "define/Grid/CZRDetailGrid.h"

namespace ZRDisplay {

class CDispColumns {
 public:
  // Enters itself into the helper, so that controls which are built later can align with the
  // columns.
  CDispColumns(CDisplayHelper& helper, ZRDefine::CZRDetailGrid& grid);

  ZRDefine::CZRDetailGrid& Grid;
  // These are the titles of the top level, which own all others.
  CDispColumnTitleCell::Cells Titles;
  // These are the columns that are not hidden. Column numbers count in this list.
  std::vector<CDispColumn*> List;
  // These are the listed columns that are at least partly in view.
  std::vector<CDispColumn*> Shown;

  // Makes the list anew. Call this when titles have been moved, hidden or shown.
  void Collect();
  std::int32_t Count() const { return static_cast<std::int32_t>(List.size()); }
  std::int32_t FixedCount() const { return std::clamp(fixedCount_, 0, Count()); }
  std::int32_t WidthOf(std::int32_t first, std::int32_t end) const;
  std::int32_t TotalWidth() const { return WidthOf(0, Count()); }
  std::int32_t TotalDesignWidth() const;

  CDispColumnTitleCell* FindTitleByName(std::u16string_view name) const;
  // "(GridLeft)" and "(GridRight)" name the first and the last column.
  CDispColumn* FindColumnByName(std::u16string_view name) const;

  // Places the columns between left and right, with so many scrolled out behind the fixed ones.
  void Layout(std::int32_t left, std::int32_t right, std::int32_t scrolledOut);
  // Centring has moved the columns to the right by so much.
  std::int32_t Indent() const { return indent_; }
  bool IsFullyShown(const CDispColumn& column) const;
  // Gives -1 where no column is shown.
  std::int32_t ColumnAt(std::int32_t x) const;
  // Tells how many columns fit beside the fixed ones in that width, counted from the one given
  // towards the right (step 1) or the left (step -1). The answer is at least 1.
  std::int32_t CountFitting(std::int32_t from, std::int32_t step, std::int32_t width) const;

  // These are 0 while the lines are not shown.
  std::int32_t ColLineWidth() const;
  std::int32_t RowLineWidth() const;
  // Gives what the grid's lines leave of a place that ends with that column.
  Rect WithoutLines(const Rect& place, const CDispColumn& last, bool hasOwnBorder = false) const;

  // These two change the widths, and answer whether the grid must be laid out anew.
  bool FitToWidth(std::int32_t width);
  bool FitToTexts(std::int32_t widest);
  void PostColumnLayout();

 private:
  const CDisplayHelper& helper_;
  const std::int32_t fixedCount_;
  std::int32_t indent_ = 0, right_ = 0;
};

}  // namespace ZRDisplay
