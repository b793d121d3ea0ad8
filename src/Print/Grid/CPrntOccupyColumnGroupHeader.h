// A group header that stands beside the records of its group, in columns of the grid: one tall cell
// down each of them.
//
// It has no row of its own. The grid begins a range when its first row comes and ends it after the
// last one; each page that the range reaches shows its part of the cells.
#pragma once

#include <optional>

#include "Print/Grid/CPrntGroupHeader.h"
#include "define/Grid/RowList.h"

namespace ZRPrint {

class CPrntColumnCell;

class CPrntOccupyColumnGroupHeader final : public CPrntGroupHeader {
 public:
  CPrntOccupyColumnGroupHeader(CPrntGroup& group, ZRDefine::CZRGroupHeader& definition);

  // Of columns that a header further out has not taken already.
  void OccupyColumns(std::vector<CPrntOccupyColumnGroupHeader*>& occupants);

  // On the present row. Moves to the next page when that holds the range, or the header, better.
  void BeginRange(const ZRDefine::OccupyColumnRange& range);
  std::int32_t GetLastRow() const { return lastRow_; }
  // Beside rows that are being placed; not while a page ends and the next one begins.
  bool IsBesideRows() const { return top_.has_value(); }
  // How high the last row must be, so that the header has its height.
  std::int32_t GetHeightOfRow(std::int32_t row) const;
  enum class Part { ToBeContinued, Last };
  void DrawPart(Part part);
  void ContinueRange();

  std::int32_t GetMeasureKey() const override { return firstRow_ + 1; }
  void Measure() override { FitToContent(); }

 protected:
  void FitToContent() override;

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

  bool FitsPage();
  std::int32_t GetRowsHeight() const;
  void DrawColumn(Column& column, const Shown& shown);
  std::optional<std::int32_t> PlaceContent(Column& column, const Shown& shown) const;
  void DrawContent(const Column& column, const Rect& place);

  const ZRDefine::CZRGroupHeader& header_;  // the definition
  std::vector<Column> columns_;

  std::int32_t instance_ = 0, firstRow_ = 0, lastRow_ = 0;
  std::int32_t lastShownRow_ = 0;    // without those that take no room
  std::optional<std::int32_t> top_;  // on the page
  std::int32_t shownBefore_ = 0;     // on earlier pages
};

}  // namespace ZRPrint
