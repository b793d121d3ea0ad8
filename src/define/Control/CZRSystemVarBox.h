// The text box that shows a system variable: the page, the time, or a number of records or groups.
#pragma once

#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "define/Control/CZRTextBox.h"

namespace ZRDefine {

struct SystemVarBoxSettings {
  ZRSystemVarType SystemVar = zrsvPageNumber;
  std::int32_t GroupIndex = 1;  // It counts from 1, and matters for the variables of groups.
  platform::Text Format;

  bool operator==(const SystemVarBoxSettings&) const = default;
};

class CZRSystemVarBox : public ControlKind<CZRSystemVarBox, CZRTextBox, SystemVarBoxSettings> {
 public:
  using Interface = IZRSystemVarBox;
  static platform::ComPtr<CZRSystemVarBox> Create(ControlOwner& owner);
  explicit CZRSystemVarBox(ControlOwner& owner) : ControlKind(zrctSystemVarBox, owner) {}

  std::optional<double> SourceNumber() override;
  platform::Text _ExportXlsFormat() override;
  CellValue GetCellValue() override;

  bool LoadProperties(CRPropertyDecoderBase& reader) override;
  static const PropertyTable<CZRSystemVarBox>& Properties();

 protected:
  void PrepareToSave() override;
  void Prepare(CZRReport& report) override;
  bool HasChanged() const override { return prepared_ != *this; }
  std::u16string_view GetValueText(platform::Text& buffer) override;

 private:
  bool IsDate() const { return variable_ == zrsvCurrentDateTime; }
  void Normalize();

  SystemVarBoxSettings prepared_;
  // These are SystemVar and GroupIndex, with a variable of early versions turned into today's form.
  ZRSystemVarType variable_{};
  std::int32_t group_ = 0;
  ZRReuse::CDateFormat dateFormat_;
  ZRReuse::CValueFormatter numberFormat_;
};

}  // namespace ZRDefine
