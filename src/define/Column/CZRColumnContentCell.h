// The cell in which a column shows each record. While it is plain, it holds a field box.
#pragma once

#include "Reuse/Model/Collection.h"
#include "define/Column/CZRColumnCell.h"

namespace ZRDefine {

class CZRColumnContent;

class CZRColumnContentCell : public CZRColumnCell {
 public:
  using Interface = IZRColumnContentCell;
  static platform::ComPtr<CZRColumnContentCell> Create(CZRColumnContent& section,
                                                       CZRColumn& column);
  CZRColumnContentCell(CZRColumnContent& section, CZRColumn& column);

  CZRColumnContent* Parent() const;
  // The cell's name is that of its column.
  std::u16string_view Name() const;
  void SetName(std::u16string_view name);
  platform::Text& DataField() const;

  void LeaveGrid() override;
  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::ContentCell; }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 private:
  static const PropertyTable<CZRColumnContentCell>& Properties();
};

// The content cells stand in the order in which their columns were added. Only the columns add and
// remove them.
class CZRColumnContentCells : public ZRReuse::Collection<CZRColumnContentCell> {
 public:
  using Interface = IZRColumnContentCells;
  static platform::ComPtr<CZRColumnContentCells> Create();

  using Collection::Append;
  using Collection::Erase;
};

}  // namespace ZRDefine
