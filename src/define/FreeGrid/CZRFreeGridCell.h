// A cell of a free grid. It may reach over the cells right of it and below it, which then don't
// show.
#pragma once

#include "define/Cell/CCellBase.h"

namespace ZRDefine {

class CZRFreeGrid;

struct FreeGridCellSettings {
  std::int32_t ColSpan = 1, RowSpan = 1;
  platform::Text DataName;  // Hosts and data texts find the cell by this name.
};

class CZRFreeGridCell : public CCellBase, public FreeGridCellSettings {
 public:
  using Interface = IZRFreeGridCell;
  static platform::ComPtr<CZRFreeGridCell> Create(CZRFreeGrid& grid);
  explicit CZRFreeGridCell(CZRFreeGrid& grid);

  CZRFreeGrid* FreeGrid() const;  // There is none once the cell has left it.
  void LeaveGrid();
  bool HasDataName(std::u16string_view name) const;

  platform::Text Text() { return ShownText(); }
  void SetText(std::u16string_view text);  // It fails in a free cell.
  std::uint64_t _CursorHandle();           // The cursor is that of the cell's box, else the grid's.

  // The controls stand within the cell's own border; without one, the grid's lines take the
  // pixels at its right and at its bottom.
  platform::Rect GetContentRect(const platform::Rect& outer);
  platform::Rect GetOuterRect(const platform::Rect& content);

  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::OtherCell; }
  CZRReport* OwnerReport() override;
  const CZRControl* HoldingControl() const override;
  void MoveGroupToRecord() override;

  bool IsDefault();
  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  OLE_COLOR UsualBackColor() const override;
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRFreeGridCell>& Properties();
  // Answers the pixels that lines take at each side of the cell.
  platform::Rect GetLineWidths();

  platform::WeakPtr<CZRFreeGrid> grid_;
  CursorHandleCache cursorHandle_;
};

}  // namespace ZRDefine
