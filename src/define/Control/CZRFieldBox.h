// The text box that shows a field of the detail grid's current record.
#pragma once

#include "define/Control/BoundField.h"
#include "define/Control/CZRTextBox.h"

namespace ZRDefine {

struct FieldBoxSettings {
  platform::Text DataField;
};

class CZRFieldBox : public ControlKind<CZRFieldBox, CZRTextBox, FieldBoxSettings> {
 public:
  using Interface = IZRFieldBox;
  static platform::ComPtr<CZRFieldBox> Create(ControlOwner& owner);
  explicit CZRFieldBox(ControlOwner& owner) : ControlKind(zrctFieldBox, owner) {}

  std::optional<double> SourceNumber() override;
  platform::Text _ExportXlsFormat() override;
  CellValue GetCellValue() override;

  static const PropertyTable<CZRFieldBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  // Compares the bound name with DataField itself, so a plain assignment to DataField is noticed
  // at the next check and needs no setter.
  bool HasChanged() const override { return !field_.HasName(DataField); }
  std::u16string_view GetValueText(platform::Text& buffer) override;

 private:
  // Prepare binds this by name. Its get() can answer null, so test the pointer before using it.
  BoundField field_;
};

}  // namespace ZRDefine
