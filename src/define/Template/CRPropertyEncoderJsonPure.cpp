#include "define/Template/CRPropertyEncoderJsonPure.h"

#include <cstdio>

#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Json/JsonText.h"
#include "Reuse/Text/AppendInteger.h"
#include "Reuse/Text/Base64.h"

namespace ZRDefine {

void CRPropertyEncoderJsonPure::BeforeElement(bool isFirst) {
  if (!isFirst) text_.append(u",").append(kNewLine);
}

void CRPropertyEncoderJsonPure::BeforeClose(bool isEmpty) {
  if (!isEmpty) text_ += kNewLine;
}

void CRPropertyEncoderJsonPure::DoBeginObject(std::u16string_view name) {
  if (Depth() > 1) WriteName(name);
  DoBeginItem();
}

void CRPropertyEncoderJsonPure::DoBeginItems(std::u16string_view name) {
  WriteName(name);
  text_.append(u"[").append(kNewLine);
}

void CRPropertyEncoderJsonPure::DoBeginItem() { text_.append(u"{").append(kNewLine); }

void CRPropertyEncoderJsonPure::DoBeginIndexedItem(std::int32_t index) {
  DoBeginItem();
  WriteInteger(u"index", index);
}

void CRPropertyEncoderJsonPure::DoBeginCellItem(std::int32_t row, std::int32_t column) {
  DoBeginItem();
  WriteInteger(u"row", row);
  WriteInteger(u"col", column);
}

void CRPropertyEncoderJsonPure::WriteName(std::u16string_view name) {
  text_.append(u"\"").append(name).append(u"\":");
}

void CRPropertyEncoderJsonPure::AppendString(std::u16string_view value) {
  veltrane::AppendJsonString(text_, value);
}

void CRPropertyEncoderJsonPure::AppendWord(std::u16string_view value) {
  text_.append(u"\"").append(value).append(u"\"");
}

void CRPropertyEncoderJsonPure::AppendColor(OLE_COLOR value) {
  char digits[12];
  const int length =
      std::snprintf(digits, sizeof digits, "\"%.6X\"", ZRReuse::ResolveSystemColor(value));
  text_.append(digits, digits + length);
}

void CRPropertyEncoderJsonPure::AppendCurrency(CY value) {
  ZRReuse::AppendInteger(text_, value.units);
}

void CRPropertyEncoderJsonPure::AppendBinary(std::string_view bytes) {
  const std::string base64 = ZRReuse::Base64EncodeBytes(bytes);
  text_ += u'"';
  text_.append(base64.begin(), base64.end());
  text_ += u'"';
}

}  // namespace ZRDefine
