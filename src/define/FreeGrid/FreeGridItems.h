// The columns and the rows of a free grid.
#pragma once

#include "define/Element/CZRObject.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRFreeGrid;
template <class C>
class PropertyTable;

// What a column and a row have in common. The settings are the stored properties of the kind.
template <class Kind, class Settings>
class FreeGridItem : public CZRObject, public Settings {
 public:
  explicit FreeGridItem(CZRFreeGrid& grid);

  CZRFreeGrid* FreeGrid() const;  // There is none once the item has left it.
  // With mere braces, clang 14 would leave out the pointer's destructor.
  void LeaveGrid() { grid_ = platform::WeakPtr<CZRFreeGrid>(); }

  bool IsDefault();
  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;
  double CmToReportUnit(double centimetres) const;

 private:
  platform::WeakPtr<CZRFreeGrid> grid_;
};

struct FreeGridColumnSettings {
  ZRLockType Lock = zrltInherited;
  double Width = 0;  // It is in the report's unit, and includes the line at the right.
  VARIANT_BOOL Visible = 1, Locked = 0;
  VARIANT_BOOL FixedWidth = 0;  // The column keeps its width in a grid that is docked.
  platform::Text AlignColumn, AlignColumnEx;
  ZRAlignColumnStyle AlignColumnSide = zracsBoth;
};

class CZRFreeGridColumn : public FreeGridItem<CZRFreeGridColumn, FreeGridColumnSettings> {
 public:
  using Interface = IZRFreeGridColumn;
  static platform::ComPtr<CZRFreeGridColumn> Create(CZRFreeGrid& grid);
  explicit CZRFreeGridColumn(CZRFreeGrid& grid);
  static const PropertyTable<CZRFreeGridColumn>& Properties();

 private:
  double UsualWidth() const { return CmToReportUnit(3); }
};

struct FreeGridRowSettings {
  ZRLockType Lock = zrltInherited;
  double Height = 0;  // It is in the report's unit, and includes the line below.
  VARIANT_BOOL Visible = 1, Locked = 0;
  VARIANT_BOOL KeepTogether = 1;
};

class CZRFreeGridRow : public FreeGridItem<CZRFreeGridRow, FreeGridRowSettings> {
 public:
  using Interface = IZRFreeGridRow;
  static platform::ComPtr<CZRFreeGridRow> Create(CZRFreeGrid& grid);
  explicit CZRFreeGridRow(CZRFreeGrid& grid);
  static const PropertyTable<CZRFreeGridRow>& Properties();

 private:
  double UsualHeight() const { return CmToReportUnit(0.58); }
};

}  // namespace ZRDefine
