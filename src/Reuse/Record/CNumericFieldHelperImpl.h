// The values of integer, float and currency fields, which are shown by a number format.
#pragma once

#include "Reuse/Format/CValueFormatter.h"
#include "Reuse/Record/CFieldHelperImpl.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"

namespace ZRReuse {

// Adds the reading of texts and the number format to the common part. The format is parsed once
// and kept, so a change of the settings shows only after FormatChanged.
template <ZRFieldType type, VARTYPE kind, auto member>
class CNumericFieldHelperImpl final : public CFieldHelperImpl<type, kind, member> {
 public:
  explicit CNumericFieldHelperImpl(const FieldSettings& settings)
      : CFieldHelperImpl<type, kind, member>(settings), format_(settings.Format) {}

  Taken SetVariant(const VARIANT& value) override {
    const VARIANT direct = platform::Dereferenced(value);
    if (direct.vt != VT_BSTR) return CFieldHelperImpl<type, kind, member>::SetVariant(direct);
    const auto text = platform::ViewOf(direct.bstr);
    // Texts in variants are read with the number marks of data, while SetString reads amounts with
    // those of the locale.
    constexpr auto read = kind == VT_CY ? platform::AmountOfField : platform::DoubleOfField;
    double number;
    if (!read(text, platform::NumberMarks::OfData, number)) return Taken::Null;
    // If an integer field gets a text that DoubleOfStoredText accepts, RoundedInteger reads the
    // text itself. Otherwise the number goes through SetFloat, which cuts off the decimals and
    // throws if it doesn't fit 64 bits.
    if (kind == VT_I8 && platform::DoubleOfStoredText(text, number)) {
      return this->SetInteger(platform::RoundedInteger(text));
    }
    return this->SetFloat(number);
  }

  Taken SetString(std::u16string_view text) override {
    if constexpr (kind == VT_CY) {
      double amount;
      const bool isRead = platform::AmountOfField(text, platform::NumberMarks::OfLocale, amount);
      // An unreadable amount leaves the field as it was, whereas SetVariant makes the field null.
      return isRead ? this->SetFloat(amount) : Taken::Nothing;
    } else if constexpr (kind == VT_I8) {
      const auto number = platform::IntegerOfField(text);
      // No answer from IntegerOfField is reported as an overflow, and value_ keeps its old number.
      if (!number) throw platform::HResultError{DISP_E_OVERFLOW};
      return this->SetInteger(*number);
    } else {
      return this->SetFloat(platform::FloatOfField(text));
    }
  }

  void FormatChanged() override { format_.Init(this->settings_.Format); }
  std::u16string GetDisplayText() const override {
    // The integer goes to the format as it is, because a double would lose digits beyond 2^53.
    if constexpr (kind == VT_I8) return format_.Format(this->value_);
    return format_.Format(this->GetFloat());
  }
  std::u16string GetExcelFormat() const override { return format_.ToExcelFormat(); }
  // A format that spells the number in words, or maps it to a text, makes a text of it.
  ZRFieldType ValueKind() const override {
    // The other kinds of format produce text, so exports must not treat their result as a number.
    return format_.Kind() == ValueFormatKind::Sections ? type : zrftString;
  }

 private:
  CValueFormatter format_;
};

using CIntegerFieldHelper = CNumericFieldHelperImpl<zrftInteger, VT_I8, &VARIANT::i8>;
using CFloatFieldHelper = CNumericFieldHelperImpl<zrftFloat, VT_R8, &VARIANT::r8>;
using CCurrencyFieldHelper = CNumericFieldHelperImpl<zrftCurrency, VT_CY, &VARIANT::cy>;

}  // namespace ZRReuse
