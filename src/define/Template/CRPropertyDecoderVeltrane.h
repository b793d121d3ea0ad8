// Reads templates in the keyword text form, which CRPropertyEncoderVeltrane writes.
#pragma once

#include "define/Template/CRPropertyDecoderBase.h"

namespace ZRDefine {

class CRPropertyDecoderVeltrane : public CRPropertyDecoderBase {
 public:
  using CRPropertyDecoderBase::CRPropertyDecoderBase;
  ZRDocType DocType() const override { return zrdtObject; }

  std::u16string_view GetCurrentLine() const override { return line_; }
  bool GetItemIndex(std::int32_t& index) override;
  bool GetItemRowCol(std::int32_t& row, std::int32_t& column) override;
  std::optional<platform::Text> GetText() const override;
  std::optional<std::string> GetBinary() override;

 protected:
  ElementKind DoReadNext() override;

 private:
  // Reads the next line that is not blank, and drops the blanks around it.
  bool ReadLine();

  std::u16string_view line_;
};

}  // namespace ZRDefine
