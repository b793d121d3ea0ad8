// A column of the detail grid. Its content cell shows the value of each record; its title cell
// stands in the layout of titles, which decides the order of the columns on paper.
#pragma once

#include "Reuse/Model/Collection.h"
#include "define/Element/CZRObject.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRColumnContentCell;
class CZRColumnTitleCell;
class CZRDetailGrid;
template <class C>
class PropertyTable;

struct ColumnSettings {
  platform::Text Name = u"";
  ZRLockType Lock = zrltInherited;
  double Width = 0;  // in the report's unit
  VARIANT_BOOL FixedWidth = 0;
  VARIANT_BOOL Visible = 1;
};

class CZRColumn : public CZRObject, public ColumnSettings {
 public:
  using Interface = IZRColumn;
  static platform::ComPtr<CZRColumn> Create(CZRDetailGrid& grid);
  explicit CZRColumn(CZRDetailGrid& grid);

  // None of these once the column has left its grid.
  CZRDetailGrid* Parent() const { return grid_.get(); }
  CZRColumnContentCell* ContentCell() const { return contentCell_.get(); }
  CZRColumnTitleCell* TitleCell() const { return titleCell_.get(); }
  void LeaveGrid();

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;  // without the cells

 private:
  static const PropertyTable<CZRColumn>& Properties();
  double UsualWidth() const;

  platform::WeakPtr<CZRDetailGrid> grid_;
  platform::ComPtr<CZRColumnContentCell> contentCell_;
  platform::ComPtr<CZRColumnTitleCell> titleCell_;
};

class CZRColumns : public ZRReuse::Collection<CZRColumn> {
 public:
  using Interface = IZRColumns;
  static platform::ComPtr<CZRColumns> Create(CZRDetailGrid& grid);
  explicit CZRColumns(CZRDetailGrid& grid);

  CZRColumn* Add();
  void Remove(const VARIANT& index);
  void RemoveAll();

  // The column that corresponds to one of another grid: that of the same name, and where a name
  // repeats, at the same place among its namesakes. None for none.
  CZRColumn* Counterpart(const CZRColumn* other) const;

 private:
  platform::WeakPtr<CZRDetailGrid> grid_;
};

}  // namespace ZRDefine
