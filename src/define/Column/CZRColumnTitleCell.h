// The title of a column, or a common one above those of several columns.
#pragma once

#include "define/Column/CZRColumnCell.h"

namespace ZRDefine {

class CZRColumnTitle;
class CZRColumnTitleCells;

class CZRColumnTitleCell : public CZRColumnCell {
 public:
  using Interface = IZRColumnTitleCell;
  // Without a column it is the title of a group.
  static platform::ComPtr<CZRColumnTitleCell> Create(CZRColumnTitle& section, CZRColumn* column);
  CZRColumnTitleCell(CZRColumnTitle& section, CZRColumn* column);

  double Height = 0;  // of the row of a group title, in the report's unit

  CZRColumnTitle* Parent() const;
  bool GroupTitle() const { return subTitles_ != nullptr; }
  CZRColumnTitleCells* SubTitles() const { return subTitles_.get(); }  // of a group
  CZRColumnTitleCell* SupCell() const;                                 // the group around it
  void LeaveGrid() override;                                           // with all below it

  // Those of a column's title are the column's.
  std::u16string_view Name() const;
  void SetName(std::u16string_view name);
  VARIANT_BOOL Visible() const;
  void SetVisible(VARIANT_BOOL value);

  platform::Text Text();
  void SetText(std::u16string_view text);  // without effect on a free cell

  void EncloseColumn(const VARIANT& index);  // moves its title to the end of this group
  CZRColumnTitleCell* AddSubGroupTitle(std::u16string_view name, std::u16string_view title);

  void AssignWithoutSubTitles(CZRColumnTitleCell& other);
  void ChangeUnit(ZRUnit from, ZRUnit to) override;
  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::TitleCell; }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  friend CZRColumnTitleCells;
  static const PropertyTable<CZRColumnTitleCell>& Properties();
  void LeaveHolder();

  platform::Text name_;
  VARIANT_BOOL visible_ = 1;
  platform::ComPtr<CZRColumnTitleCells> subTitles_;
  platform::WeakPtr<CZRColumnTitleCells> holder_;
};

}  // namespace ZRDefine
