// A title cell is the title of a column, or a group title above the titles of several columns.
// While it is plain, it holds a memo box.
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

  // Only a group title has a row of its own. Its height counts in the report's unit.
  double Height = 0;

  CZRColumnTitle* Parent() const;
  bool GroupTitle() const { return subTitles_ != nullptr; }
  CZRColumnTitleCells* SubTitles() const {
    return subTitles_.get();
  }  // Only a group title has them.
  // Answers the group title above this one, or null.
  CZRColumnTitleCell* SupCell() const;
  // A group title takes all titles below it along.
  void LeaveGrid() override;

  // The title of a column has the name and the visibility of that column.
  std::u16string_view Name() const;
  void SetName(std::u16string_view name);
  VARIANT_BOOL Visible() const;
  void SetVisible(VARIANT_BOOL value);

  platform::Text Text();
  void SetText(std::u16string_view text);  // It has no effect on a free cell.

  // Moves the title of that column to the end of this group.
  void EncloseColumn(const VARIANT& index);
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
