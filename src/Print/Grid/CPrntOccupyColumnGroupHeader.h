// A group header that stands beside the records of its group, in columns of the grid: one tall cell
// down each of them.
//
// It has no row of its own. Each page that the range of an instance (CPrntOccupyRanges) reaches
// shows its part of the cells.
#pragma once

#include <optional>

#include "Print/Grid/CPrntGroupHeader.h"

namespace ZRPrint {

class CPrntColumnCell;

class CPrntOccupyColumnGroupHeader final : public CPrntGroupHeader {
 public:
  CPrntOccupyColumnGroupHeader(CPrntGroup& group, ZRDefine::CZRGroupHeader& definition);

  // Of columns that a header further out has not taken already.
  void OccupyColumns(std::vector<CPrntOccupyColumnGroupHeader*>& occupants);

  void MeasureRange(std::int32_t instance, std::int32_t firstRow);  // moves the data there
  bool NeedsRangeHeight() const;
  void BeginRange(std::int32_t rangeHeight);  // the one that was measured last
  // Beside rows that are being placed; not while a page ends and the next one begins.
  bool IsBesideRows() const { return top_.has_value(); }
  std::int32_t GetHeightToCome() const;  // that the rows so far have not given it
  enum class Part { ToBeContinued, Last };
  void DrawPart(Part part);
  void ContinueRange();

  std::int32_t GetMeasureKey() const override { return firstRow_ + 1; }

 private:
  struct Column {
    std::size_t index;
    std::int32_t height = 0;  // of what it shows
    bool isDrawn = false;     // of a range that several pages share
  };
  // The part of the range that the page shows, counted from the beginning of the range.
  struct Shown {
    std::int32_t top, bottom;
    std::int32_t wholeHeight;
    Part part;
  };

  CPrntCellRoot& GetShownCell(const Column& column);
  void DrawColumn(Column& column, const Shown& shown);
  void ExportColumn(const Column& column, const Shown& shown);
  std::optional<std::int32_t> PlaceContent(Column& column, const Shown& shown);
  void DrawContent(const Column& column, const Rect& place);

  const ZRDefine::CZRGroupHeader& header_;  // the definition
  std::vector<Column> columns_;

  std::int32_t instance_ = 0, firstRow_ = 0;
  std::int32_t rangeHeight_ = 0;  // as foreseen, where that is needed
  bool isComplete_ = true;
  std::optional<std::int32_t> top_;  // on the page
  std::int32_t shownBefore_ = 0;     // on earlier pages
};

}  // namespace ZRPrint
