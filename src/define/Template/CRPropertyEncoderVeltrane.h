// Writes templates as keyword text, one element a line:
//
//   Object Report
//   	Version='6.0.0.1'
//   	Items Parameter
//   		Item
//   			Name='Year'
//   		End
//   	End
//   End
#pragma once

#include "define/Template/CRPropertyEncoderBase.h"

namespace ZRDefine {

// Supplies the keyword format to the encoder's base class: the Do overrides open and close
// elements, and the Append overrides put a value onto the inherited text_. Collections close
// through the same DoEnd as objects, so only the nesting tells which element an End belongs to.
class CRPropertyEncoderVeltrane : public CRPropertyEncoderBase {
 public:
  static constexpr std::int64_t kBase64LineLength = 128;

  ZRDocType DocType() const override { return zrdtObject; }

 protected:
  void DoBeginObject(std::u16string_view name) override;
  void DoBeginItems(std::u16string_view name) override;
  void DoBeginItem() override;
  void DoBeginIndexedItem(std::int32_t index) override;
  void DoBeginCellItem(std::int32_t row, std::int32_t column) override;
  void DoEnd() override;
  void DoEndItems() override { DoEnd(); }

  void WriteName(std::u16string_view name) override;
  void AfterValue() override;
  void AppendString(std::u16string_view value) override;
  void AppendText(std::u16string_view value) override;
  // Goes in bare, without quotes or escapes, unlike the quoted strings.
  void AppendWord(std::u16string_view value) override { text_ += value; }
  // One letter stands for the value.
  void AppendBool(bool value) override { text_ += value ? u'T' : u'F'; }
  void AppendColor(OLE_COLOR value) override;
  void AppendCurrency(CY value) override;
  void AppendBinary(std::string_view bytes) override;
};

}  // namespace ZRDefine
