#include "define/Template/CRPropertyEncoderVeltrane.h"

#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Text/AppendInteger.h"
#include "Reuse/Text/Base64.h"

namespace ZRDefine {

using ZRReuse::AppendInteger;

void CRPropertyEncoderVeltrane::DoBeginObject(std::u16string_view name) {
  text_.append(u"Object ").append(name).append(kNewLine);
}

void CRPropertyEncoderVeltrane::DoBeginItems(std::u16string_view name) {
  text_.append(u"Items ").append(name).append(kNewLine);
}

void CRPropertyEncoderVeltrane::DoBeginItem() { text_.append(u"Item").append(kNewLine); }

void CRPropertyEncoderVeltrane::DoBeginIndexedItem(std::int32_t index) {
  text_ += u"Item[";
  AppendInteger(text_, index);
  text_.append(u"]").append(kNewLine);
}

void CRPropertyEncoderVeltrane::DoBeginCellItem(std::int32_t row, std::int32_t column) {
  text_ += u"Item[";
  AppendInteger(text_, row);
  text_ += u',';
  AppendInteger(text_, column);
  text_.append(u"]").append(kNewLine);
}

void CRPropertyEncoderVeltrane::DoEnd() { text_.append(u"End").append(kNewLine); }

void CRPropertyEncoderVeltrane::WriteName(std::u16string_view name) {
  text_.append(name).append(u"=");
}

void CRPropertyEncoderVeltrane::AfterValue() { text_ += kNewLine; }

// A line break would end the value: it becomes a blank.
void CRPropertyEncoderVeltrane::AppendString(std::u16string_view value) {
  text_ += u'\'';
  for (std::size_t i = 0; i < value.size(); ++i) {
    const bool isBreak = value[i] == u'\r' || value[i] == u'\n';
    if (value[i] == u'\n' && i && value[i - 1] == u'\r') continue;
    text_ += isBreak ? u' ' : value[i];
  }
  text_ += u'\'';
}

void CRPropertyEncoderVeltrane::AppendText(std::u16string_view value) {
  text_ += u'\'';
  for (const char16_t c : value) {
    switch (c) {
      case u'\r': text_ += u"\\r"; break;
      case u'\n': text_ += u"\\n"; break;
      case u'\\': text_ += u"\\\\"; break;
      default: text_ += c;
    }
  }
  text_ += u'\'';
}

void CRPropertyEncoderVeltrane::AppendColor(OLE_COLOR value) {
  text_ += ZRReuse::ColorToText(value);
}

void CRPropertyEncoderVeltrane::AppendCurrency(CY value) {
  AppendInteger(text_, static_cast<std::uint32_t>(value.units));
  text_ += u',';
  AppendInteger(text_, static_cast<std::int32_t>(value.units >> 32));
}

// The count is negative to tell Base64 lines from the hexadecimal ones of early versions.
void CRPropertyEncoderVeltrane::AppendBinary(std::string_view bytes) {
  AppendInteger(text_, -static_cast<std::int64_t>(bytes.size()));
  const std::string base64 = ZRReuse::Base64EncodeBytes(bytes);
  for (std::size_t i = 0; i < base64.size(); i += kBase64LineLength) {
    const auto line = std::string_view(base64).substr(i, kBase64LineLength);
    text_.append(kNewLine).append(line.begin(), line.end());
  }
}

}  // namespace ZRDefine
