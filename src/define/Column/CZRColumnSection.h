// The base of the detail grid's two sections of cells: that of the titles and that of a record.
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
  // Only the cells have controls.
  CZRControls* Controls() const { throw platform::HResultError{E_FAIL}; }

  virtual std::vector<CZRColumnCell*> ListCells() const = 0;
  void SetCellsBackColor(OLE_COLOR color);
  // Gives the colour to every control in the cells.
  void SetCellsForeColor(OLE_COLOR color);
  // Hosts may call this, but it has no effect.
  void LoadCursorFile(std::u16string_view /*path*/) {}

  void ChangeUnit(ZRUnit from, ZRUnit to) override;

  // Reads the property "Column", with which the item of a cell begins, and answers that column or
  // null. Where a name repeats, each item gets the next column of that name.
  CZRColumn* ReadColumn(CRPropertyDecoderBase& reader);

 protected:
  OLE_COLOR UsualBackColor() const override;
  double UsualHeight() const override { return CmToReportUnit(0.58); }

  static const PropertyTable<CZRColumnSection>& Properties();
  void AssignProperties(CZRObject& other) override;
  // A load begins with the grid's back colour, which templates leave out.
  void BeginLoading();

 private:
  platform::WeakPtr<CZRDetailGrid> grid_;
  std::vector<CZRColumn*> readColumns_;  // ReadColumn has answered these in the current load.
};

}  // namespace ZRDefine
