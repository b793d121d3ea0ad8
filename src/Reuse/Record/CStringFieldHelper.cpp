/*
 * Lets a text field be read and written as other types. Each setter turns its argument into text
 * and hands it to SetString, the one place that trims blanks and reports an empty text as null.
 * The getters parse the text again at each call. LoadRawData sets the value without SetString, so
 * a stored text is not trimmed when it is loaded.
 */
#include "Reuse/Record/CStringFieldHelper.h"

#include <cstring>

#include "Reuse/Format/DateTimeText.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Text/AppendInteger.h"
#include "platform/com/object.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"
#include "user_texts.h"

namespace ZRReuse {
namespace {

// Converts the whole text to a number. A text that is no number gives 0.
double NumberOf(std::u16string_view text) {
  double number = 0;
  platform::DoubleOfStoredText(text, number);
  return number;
}

}  // namespace

// The fixed words are compared by SameName, but the words of the user's language must match
// exactly. A text that is none of them throws E_FAIL, while GetFloat gives 0 for a text it can't
// read.
bool CStringFieldHelper::GetBoolean() const {
  using platform::SameName;
  if (SameName(value_, u"true") || SameName(value_, u"T") || value_ == u"1") return true;
  if (SameName(value_, u"false") || SameName(value_, u"F") || value_ == u"0") return false;
  if (value_ == GetLangString(TextId::Yes)) return true;
  if (value_ == GetLangString(TextId::No)) return false;
  throw platform::HResultError{E_FAIL};
}

CY CStringFieldHelper::GetCurrency() const {
  platform::Variant amount(NumberOf(value_));
  // An amount beyond the range of CY, such as 1e15, fails to convert and gives 0.
  return SUCCEEDED(VariantChangeType(amount, amount, VT_CY)) ? amount.cy : CY{};
}
std::int64_t CStringFieldHelper::GetInteger() const { return platform::RoundedInteger(value_); }
double CStringFieldHelper::GetFloat() const { return NumberOf(value_); }
// A text that is no date gives 0, which as a DATE is 30 December 1899.
DATE CStringFieldHelper::GetDateTime() const { return ParseDateTimeText(value_).value_or(0); }

Taken CStringFieldHelper::SetVariant(const VARIANT& value) {
  const VARIANT direct = platform::Dereferenced(value);
  if (direct.vt == VT_BSTR) return SetString(platform::ViewOf(direct.bstr));
  platform::Variant text;
  // A value without a text form, such as VT_NULL, makes the field null instead of raising an
  // error.
  if (FAILED(VariantChangeType(text, direct, VT_BSTR))) return Taken::Null;
  return SetString(platform::ViewOf(text.bstr));
}

Taken CStringFieldHelper::SetBoolean(bool value) {
  return SetString(GetLangString(value ? TextId::Yes : TextId::No));
}
Taken CStringFieldHelper::SetCurrency(CY value) {
  return SetString(platform::TextOfCurrency(value));
}
Taken CStringFieldHelper::SetDateTime(DATE value) { return SetString(platform::TextOfDate(value)); }
Taken CStringFieldHelper::SetInteger(std::int64_t value) { return SetString(IntegerText(value)); }
Taken CStringFieldHelper::SetFloat(double value) {
  return SetString(platform::TextOfDouble(value));
}

Taken CStringFieldHelper::SetString(std::u16string_view text) {
  // The trimming comes before the test for emptiness, so a text of blanks alone becomes null.
  if (settings_.RTrimBlankChars) {
    while (!text.empty() && platform::IsWhiteSpace(text.back())) text.remove_suffix(1);
  }
  value_ = text;
  return text.empty() ? Taken::Null : Taken::Value;
}

// A text of fixed length ends at its first null character.
void CStringFieldHelper::LoadRawData(Bytes bytes) {
  // The division drops an odd last byte: 5 bytes give 2 characters.
  value_.resize(bytes.size() / sizeof(char16_t));
  std::memcpy(value_.data(), bytes.data(), value_.size() * sizeof(char16_t));
  // Without a null character find answers npos, and min keeps the whole length.
  if (settings_.Length > 0) value_.resize(std::min(value_.find(u'\0'), value_.size()));
}

void CStringFieldHelper::AppendSortKey(std::string& keys, bool caseSensitive) const {
  platform::AppendSortKey(keys, value_, caseSensitive);
}

}  // namespace ZRReuse
