// A column of the detail grid, and the list of a grid's columns.
//
// A column has two cells. Its content cell stands in the section CZRColumnContent and shows each
// record. Its title cell stands in the section CZRColumnTitle, in a tree of titles
// (CZRColumnTitleCells.h). That tree, not the list, decides the order of the columns on paper.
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
  double Width = 0;  // It counts in the report's unit.
  VARIANT_BOOL FixedWidth = 0;
  VARIANT_BOOL Visible = 1;
};

class CZRColumn : public CZRObject, public ColumnSettings {
 public:
  using Interface = IZRColumn;
  static platform::ComPtr<CZRColumn> Create(CZRDetailGrid& grid);
  explicit CZRColumn(CZRDetailGrid& grid);

  // These three are null once the column has left its grid.
  CZRDetailGrid* Parent() const { return grid_.get(); }
  CZRColumnContentCell* ContentCell() const { return contentCell_.get(); }
  CZRColumnTitleCell* TitleCell() const { return titleCell_.get(); }
  void LeaveGrid();

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;  // The cells are not copied.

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

  // Answers the column that has the name of that one of another grid, or null. Where a name
  // repeats, the second column of that name corresponds to the second, and so on.
  CZRColumn* Counterpart(const CZRColumn* other) const;

 private:
  platform::WeakPtr<CZRDetailGrid> grid_;
};

}  // namespace ZRDefine
