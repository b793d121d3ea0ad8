// The base of the detail grid's two rows: that of the titles and that of a record.
#pragma once

#include "define/Column/CZRColumnCell.h"
#include "define/Section/CZRSection.h"

namespace ZRDefine {

class CZRDetailGrid;

struct ColumnSectionSettings {
  ZRDisplayCursor Cursor = zrdcDefault;
};

class CZRColumnSection : public CZRSection, public ColumnSectionSettings {
 public:
  CZRColumnSection(ZRSectionType type, CZRDetailGrid& grid);

  CZRDetailGrid* DetailGrid() const { return grid_.get(); }
  CZRDetailGrid* Parent() const { return DetailGrid(); }
  CZRControls* Controls() const { throw platform::HResultError{E_FAIL}; }  // the cells have them

  virtual std::vector<CZRColumnCell*> ListCells() const = 0;
  void SetCellsBackColor(OLE_COLOR color);
  void SetCellsForeColor(OLE_COLOR color);              // of all controls in them
  void LoadCursorFile(std::u16string_view /*path*/) {}  // has no effect

  void ChangeUnit(ZRUnit from, ZRUnit to) override;

  // Reads the property "Column", with which the items of cells begin. Where a name repeats, each
  // item has the next column of that name. Null when there is no such column.
  CZRColumn* ReadColumn(CRPropertyDecoderBase& reader);

 protected:
  OLE_COLOR UsualBackColor() const override;
  double UsualHeight() const override { return CmToReportUnit(0.58); }

  static const PropertyTable<CZRColumnSection>& Properties();
  void AssignProperties(CZRObject& other) override;
  void BeginLoading();  // with the colours of the grid

 private:
  platform::WeakPtr<CZRDetailGrid> grid_;
  std::vector<CZRColumn*> readColumns_;  // in the current load
};

}  // namespace ZRDefine
