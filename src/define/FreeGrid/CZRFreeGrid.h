// A free grid is a table of fixed rows and columns that stands in a section like any other control.
// It paints nothing itself: pages and the grid on screen lay its cells out (FreeGridLayout.h).
//
// Rows, columns and cells are made when somebody first asks for them, so a position without an
// object has the defaults. They count from 1. Lowering a count hides the items beyond it, and
// raising it brings them back; templates leave them out.
#pragma once

#include <map>
#include <utility>

#include "define/Control/ControlKind.h"
#include "define/Element/CZRPen.h"
#include "define/FreeGrid/CZRFreeGridCell.h"
#include "define/FreeGrid/FreeGridItems.h"

namespace ZRDefine {

// No free grid is wider or higher than this many pixels, so that sums of its sizes do not overflow.
inline constexpr std::int32_t kLargestFreeGrid = 1 << 24;

struct FreeGridSettings {
  std::int32_t ColumnCount = 5, RowCount = 5;
  std::int32_t TitleRows = 1;
  VARIANT_BOOL TitleRepeat = 0;  // The title rows stand at the top of every page.
  VARIANT_BOOL GrowToBottom = 0;
  VARIANT_BOOL ShowColLine = 1, ShowRowLine = 1;
};

class CZRFreeGrid : public ControlKind<CZRFreeGrid, CZRControl, FreeGridSettings> {
 public:
  using Interface = IZRFreeGrid;
  static platform::ComPtr<CZRFreeGrid> Create(ControlOwner& owner);
  explicit CZRFreeGrid(ControlOwner& owner) : ControlKind(zrctFreeGrid, owner) {}

  const platform::ComPtr<CZRPen> ColLinePen = CZRPen::Create(), RowLinePen = CZRPen::Create();
  // These are in pixels, and 0 while the lines are not shown.
  std::int32_t ColLineWidth() const;
  std::int32_t RowLineWidth() const;

  // These make the item when it is missing. Rows and columns may have any index; there is no cell
  // outside the counts.
  CZRFreeGridColumn* ColumnAt(std::int32_t column);
  CZRFreeGridRow* RowAt(std::int32_t row);
  CZRFreeGridCell* CellAt(std::int32_t row, std::int32_t column);
  // These find only what exists within the counts.
  CZRFreeGridColumn* _Column(std::int32_t column) const;
  CZRFreeGridRow* _Row(std::int32_t row) const;
  CZRFreeGridCell* _Cell(std::int32_t row, std::int32_t column) const;
  CZRFreeGridCell* CellByDataName(std::u16string_view name) const;
  std::vector<CZRFreeGridCell*> ListCells() const;  // They come row by row.

  // The size follows from the columns and rows, and can't be set. Asking for it makes them all.
  double Width();
  double Height();
  void SetWidth(double) {}
  void SetHeight(double) {}
  // Throws a message when the counts ask for more items than memory should be spent on.
  void CheckCounts() const;

  void ChangeUnit(ZRUnit from, ZRUnit to) override;
  CZRControl* FindControl(std::u16string_view name) override;
  void ListControls(ControlList& list) override;
  void CollectSummaries(SummaryCollector& collector) override;

  static const PropertyTable<CZRFreeGrid>& Properties();

 protected:
  void AssignProperties(CZRObject& other) override;
  void Prepare(CZRReport& report) override;

 private:
  using CellPlace = std::pair<std::int32_t, std::int32_t>;  // The row comes first.

  bool IsShown(const CellPlace& place) const;
  double PixelsToUnit(double pixels) const;
  void SaveCells(CRPropertyEncoderBase& writer) const;
  bool LoadCells(CRPropertyDecoderBase& reader);

  std::map<std::int32_t, platform::ComPtr<CZRFreeGridColumn>> columns_;
  std::map<std::int32_t, platform::ComPtr<CZRFreeGridRow>> rows_;
  std::map<CellPlace, platform::ComPtr<CZRFreeGridCell>> cells_;
};

}  // namespace ZRDefine
