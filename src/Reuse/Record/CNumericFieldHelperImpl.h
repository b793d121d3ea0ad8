// The values of integer, float and currency fields, which are shown by a number format.
#pragma once

#include "Reuse/Format/CValueFormatter.h"
#include "Reuse/Record/CFieldHelperImpl.h"
#include "platform/text/locale.h"

namespace ZRReuse {

template <ZRFieldType type, VARTYPE kind, auto member>
class CNumericFieldHelperImpl final : public CFieldHelperImpl<type, kind, member> {
 public:
  explicit CNumericFieldHelperImpl(const FieldSettings& settings)
      : CFieldHelperImpl<type, kind, member>(settings), format_(settings.Format) {}

  Taken SetString(std::u16string_view text) override {
    if constexpr (kind == VT_CY) {
      platform::Variant number(0.0);
      const bool isAmount = platform::DoubleOfText(text, number.r8) &&
                            SUCCEEDED(VariantChangeType(number, number, VT_CY));
      return isAmount ? this->SetCurrency(number.cy) : Taken::Nothing;
    } else if constexpr (kind == VT_I4) {
      return this->SetInteger(platform::LeadingInteger(text));
    } else {
      return this->SetFloat(platform::LeadingDouble(text));
    }
  }

  void FormatChanged() override { format_.Init(this->settings_.Format); }
  std::u16string GetDisplayText() const override { return format_.Format(this->GetFloat()); }
  std::u16string GetExcelFormat() const override { return format_.ToExcelFormat(); }
  // A format that spells the number in words, or maps it to a text, makes a text of it.
  ZRFieldType ValueKind() const override {
    return format_.Kind() == ValueFormatKind::Sections ? type : zrftString;
  }

 private:
  CValueFormatter format_;
};

using CIntegerFieldHelper = CNumericFieldHelperImpl<zrftInteger, VT_I4, &VARIANT::i4>;
using CFloatFieldHelper = CNumericFieldHelperImpl<zrftFloat, VT_R8, &VARIANT::r8>;
using CCurrencyFieldHelper = CNumericFieldHelperImpl<zrftCurrency, VT_CY, &VARIANT::cy>;

}  // namespace ZRReuse
