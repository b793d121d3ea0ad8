// A group header that stands beside the records of its group, in columns of the grid: one tall cell
// down each of them.
//
// It has no row of its own. Each page that the range of an instance (CPrntOccupyRanges) reaches
// shows its part of the cells.
#pragma once

#include <optional>

#include "Print/Grid/Sections/CPrntGroupHeader.h"

namespace ZRPrint {

class CPrntColumnCell;

class CPrntOccupyColumnGroupHeader final : public CPrntGroupHeader {
 public:
  CPrntOccupyColumnGroupHeader(CPrntGroup& group, ZRDefine::CZRGroupHeader& definition);

  // Enters the header for its columns, but for those that a header further out has taken already.
  void OccupyColumns(std::vector<CPrntOccupyColumnGroupHeader*>& occupants);

  // Measures what the header shows for an instance, and leaves the data on that instance.
  void MeasureRange(std::int32_t instance, std::int32_t firstRow);
  // Answers how high the text is that was measured last. The header may be designed higher.
  std::int32_t GetTextHeight() const { return textHeight_; }
  // Answers whether the height of the whole range must be known before it begins.
  bool NeedsRangeHeight() const;
  // Begins the range that was measured last.
  void BeginRange(std::int32_t rangeHeight);
  // Answers whether each page shows the header anew. A text that no page can hold goes on instead.
  bool Repeats() const { return repeats_; }
  // It is true while the rows of a range are being placed, and false during a break.
  bool IsBesideRows() const { return top_.has_value(); }
  // Answers how much more height the header needs than the rows so far have given it.
  std::int32_t GetHeightToCome() const;
  // Draws the header beside the rows that were placed since the range began or went on.
  enum class Part { ToBeContinued, Last };
  void DrawPart(Part part);
  void ContinueRange();

  std::int32_t GetMeasureKey() const override { return firstRow_ + 1; }
  bool StaysAtLeft() const override { return false; }  // It stands in columns.

 protected:
  bool HasSubReport() const override;

 private:
  struct Column {
    std::size_t index = 0;
    std::int32_t height = 0;  // What the header shows in this column is so high.
    bool isPending = false;   // It stands on one of the pages, and none so far could hold it.
    std::optional<std::int32_t> top;  // In the range it begins here, if this page shows it.
  };
  // The page shows this part of the range. The heights count from the beginning of the range.
  struct Shown {
    std::int32_t top, bottom;
    std::int32_t wholeHeight;
    Part part;
  };

  CPrntCellRoot& GetShownCell(const Column& column) const;
  CPrntDetailChildSectionBase& GetShownSection();
  void MeasureContent();
  bool HasLongTexts();
  // Answers where texts are divided: at the ends of the parts so far, and of the present one. Texts
  // that stand on one page are whole, also beside a row that doesn't.
  std::vector<std::int32_t> GetEndsWith(std::int32_t bottom);
  void DrawShownColumns(const Shown& shown);
  void DrawColumn(const Column& column, const Shown& shown);
  void ExportColumn(const Column& column, const Shown& shown);
  // Answers the top of the column's content in the range, or nothing if another page shows it.
  std::optional<std::int32_t> PlaceContent(Column& column, const Shown& shown);
  void DrawContent(const Column& column, const Rect& place);

  const ZRDefine::CZRGroupHeader& header_;  // This is the definition.
  std::vector<Column> columns_;

  std::int32_t instance_ = 0, firstRow_ = 0, textHeight_ = 0;
  std::int32_t rangeHeight_ = 0;  // It is foreseen only where that is needed, and else 0.
  bool repeats_ = false, beginsAtTop_ = true;
  bool isComplete_ = true;
  std::optional<std::int32_t> top_;  // The present part begins here on the page.
  std::int32_t room_ = 0;            // The page has room for so much of it.
  std::int32_t shownBefore_ = 0;     // The earlier parts were so high together.
  std::vector<std::int32_t> ends_;  // The parts so far ended here, from the beginning of the range.
};

}  // namespace ZRPrint
