// Writes templates as JSON, indented, one element a line. Objects and collections are members
// by name, items are objects in arrays; the report itself is the nameless outer object.
#pragma once

#include "define/Template/CRPropertyEncoderBase.h"

namespace ZRDefine {

class CRPropertyEncoderJsonPure : public CRPropertyEncoderBase {
 public:
  ZRDocType DocType() const override { return zrdtJSON; }

 protected:
  void BeforeElement(bool isFirst) override;
  void BeforeClose(bool isEmpty) override;
  void DoBeginObject(std::u16string_view name) override;
  void DoBeginItems(std::u16string_view name) override;
  void DoBeginItem() override;
  void DoBeginIndexedItem(std::int32_t index) override;
  void DoBeginCellItem(std::int32_t row, std::int32_t column) override;
  void DoEnd() override { text_ += u'}'; }
  void DoEndItems() override { text_ += u']'; }

  void WriteName(std::u16string_view name) override;
  void AppendString(std::u16string_view value) override;
  void AppendText(std::u16string_view value) override { AppendString(value); }
  void AppendWord(std::u16string_view value) override;
  void AppendBool(bool value) override { text_ += value ? u"true" : u"false"; }
  void AppendColor(OLE_COLOR value) override;
  void AppendCurrency(CY value) override;
  void AppendBinary(std::string_view bytes) override;
};

}  // namespace ZRDefine
