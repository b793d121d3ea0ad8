// Reads templates in the JSON form, which CRPropertyEncoderJsonPure writes.
#pragma once

#include "define/Template/CRPropertyDecoderBase.h"

namespace ZRDefine {

class CRPropertyDecoderJsonPure : public CRPropertyDecoderBase {
 public:
  using CRPropertyDecoderBase::CRPropertyDecoderBase;
  ZRDocType DocType() const override { return zrdtJSON; }

  std::u16string_view GetCurrentLine() const override;
  bool GetItemIndex(std::int32_t& index) override;
  bool GetItemRowCol(std::int32_t& row, std::int32_t& column) override;
  std::optional<platform::Text> GetText() const override { return platform::Text(value_); }
  std::optional<std::string> GetBinary() override;

 protected:
  ElementKind DoReadNext() override;

 private:
  void SkipSpace();
  void SkipComma();
  bool ReadQuoted(std::u16string_view& text);
  bool ReadValue();
  ElementKind ReadElement();
  bool ReadIntegerMember(std::u16string_view name, std::int32_t& value);

  std::u16string_view token_;  // This is the text from the current element to the end.
  std::u16string unescaped_;   // For a value with escapes, value_ views this text.
  bool isNull_ = false;        // The value read last is a null without quotes.
};

}  // namespace ZRDefine
