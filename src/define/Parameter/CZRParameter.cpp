/*
 * Holds the value of a report parameter and converts it on demand into numbers, dates, display
 * texts, query literals and the text of a template. Value may have another type than DataType, so
 * each As method converts it anew and has its own answer for a failure. GetSQLText asks QueryText
 * first and goes by DataType for the rest. LoadProperties turns a template's text into a typed
 * value and ends with NormalizeValue. DisplayText relies on the formats that PrepareFormat has
 * parsed.
 */
#include "define/Parameter/CZRParameter.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

#include "Reuse/Format/DateTimeText.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "Reuse/Text/AppendInteger.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "platform/text/calendar.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"
#include "shells/IZRParameter.h"
#include "shells/IZRParameters.h"

namespace ZRDefine {

using platform::Variant;
using ZRReuse::SqlPlace;

namespace {

// A failure is told apart from a converted 0, so each caller can choose its own fallback.
std::optional<Variant> Converted(const Variant& value, VARTYPE type) {
  Variant result;
  if (FAILED(VariantChangeType(result, value, type))) return std::nullopt;
  return result;
}

// The parser for date texts gets its turn only when the general conversion has failed, and only
// for texts.
std::optional<DATE> DateOf(const Variant& value) {
  if (const auto date = Converted(value, VT_DATE)) return date->date;
  if (value.vt == VT_BSTR) return ZRReuse::ParseDateTimeText(platform::ViewOf(value.bstr));
  return std::nullopt;
}

VARTYPE VariantTypeOf(ZRParameterDataType type) {
  switch (type) {
    case zrptString: return VT_BSTR;
    case zrptInteger: return VT_I8;
    case zrptFloat: return VT_R8;
    case zrptBoolean: return VT_BOOL;
    default: return VT_DATE;
  }
}

// Whatever the text holds, it cannot end the literal or name that it is part of.
std::u16string SqlString(std::u16string_view text, const SqlPlace& place) {
  // Within quotes that the query has already, the text is escaped but gets no quotes of its own. A
  // bracket counts as such a quote only at a raw place.
  const bool isInside = place.quote && (place.quote != u']' || place.isRaw);
  if (place.isRaw && !isInside) return std::u16string(text);
  const char16_t quote = isInside ? place.quote : u'\'';
  const bool backslashEscapes = place.dialect.backslashEscapes && (quote == u'\'' || quote == u'"');
  std::u16string literal;
  for (const char16_t c : text) {
    // Doubling keeps the character as part of the text: it's becomes 'it''s' outside quotes and
    // it''s within single ones. A backslash is doubled only where the dialect reads it as an
    // escape.
    if (c == quote || (c == u'\\' && backslashEscapes)) literal += c;
    literal += c;
  }
  return isInside ? literal : u'\'' + literal + u'\'';
}

// Writes plain digits, since a database takes a number with an exponent for an inexact one.
std::u16string SqlNumber(double value) {
  // Infinity and NaN have no digits to write.
  if (!std::isfinite(value)) return u"NULL";
  char digits[400];  // The smallest number has 324 decimals.
  // The fixed form without a precision gives the fewest digits that read back as the same number,
  // with a point in every locale: 0.1 stays 0.1, and 1e21 becomes a 1 with 21 zeros.
  const char* const end =
      std::to_chars(digits, std::end(digits), value, std::chars_format::fixed).ptr;
  return {static_cast<const char*>(digits), end};
}

// Writes a date as databases read it. One that compares dates as texts holds most of them without a
// time of day.
std::u16string SqlDate(DATE date, const ZRReuse::SqlDialect& dialect) {
  const auto time = platform::CalendarOfDate(date);
  std::u16string text;
  ZRReuse::AppendInteger(text, time.year, 4);
  for (const int part : {time.month, time.day}) ZRReuse::AppendInteger(text += u'-', part, 2);
  // Midnight on 5 March 2024 becomes 2024-03-05 here, and 2024-03-05 00:00:00 in other dialects.
  if (dialect.datesAreTexts && time.hour == 0 && time.minute == 0 && time.second == 0) return text;
  ZRReuse::AppendInteger(text += u' ', time.hour, 2);
  for (const int part : {time.minute, time.second}) ZRReuse::AppendInteger(text += u':', part, 2);
  return text;
}

// A template that is saved in one locale must load in every other, so its numbers have a ".".
platform::Text StoredText(const CZRParameter& parameter) {
  const ZRParameterDataType type = parameter.DataType;
  const bool isNumber = type == zrptInteger || type == zrptFloat ||
                        (type != zrptString && parameter.KnownValue().vt == VT_R8);
  const auto text = parameter.AsString();
  if (!isNumber || text.IsNull()) return text;
  if (parameter.Value.vt != VT_BSTR) return platform::StoredNumber(text.str());
  double number;
  // The text can stay as it is if the locale has a point anyway, or if it is no number.
  if (platform::CurrentLocale().decimalSeparator == u"." ||
      !platform::DoubleOfStoredText(text, number)) {
    return text;
  }
  // Whole numbers bypass the double, which holds them exactly only up to 2 to the power of 53.
  if (type == zrptInteger) return ZRReuse::IntegerText(parameter.AsLongInteger());
  return platform::StoredNumber(platform::TextOfDouble(number));
}

}  // namespace

platform::ComPtr<CZRParameter> CZRParameter::Create() {
  return platform::MakeObject<CZRParameter>();
}

// --- the value as each type ------------------------------------------------------------------

// In a parameter for dates every number is one.
Variant CZRParameter::KnownValue() const {
  // A text parameter holds a date only if the value is marked as one, since a plain number there
  // is just a number. A value that does not convert is answered unchanged. AsString and QueryText
  // ask IsNull first, so an empty value does not reach this from them.
  const bool isDate =
      DataType == zrptString ? Value.isDate : DataType == zrptDateTime && Value.vt != VT_BSTR;
  const auto date = isDate ? Converted(Value, VT_DATE) : std::nullopt;
  return date.value_or(Value);
}

std::int32_t CZRParameter::AsInteger() const { return ZRReuse::ClampToInteger(AsLongInteger()); }

std::int64_t CZRParameter::AsLongInteger() const {
  // Doubles and dates do not go through VariantChangeType, which rounds them and fails on those
  // beyond 64 bits.
  if (Value.vt == VT_R8) return ZRReuse::TruncateToLongInteger(Value.r8);
  if (Value.vt == VT_DATE) return ZRReuse::TruncateToLongInteger(Value.date);
  if (Value.vt == VT_BSTR) return platform::RoundedInteger(platform::ViewOf(Value.bstr));
  const auto value = Converted(Value, VT_I8);
  return value ? value->i8 : 0;
}

double CZRParameter::AsFloat() const {
  // True is -1 as a VARIANT_BOOL, but must count as 1 in a calculation.
  if (Value.vt == VT_BOOL) return Value.boolean != 0;
  double number = 0;
  if (Value.vt == VT_BSTR) {
    // DataType decides how a text is read: as a truth word in a boolean parameter, as a date in a
    // date parameter, and otherwise, or if that fails, as a number.
    const auto truth = DataType == zrptBoolean ? TruthOfText() : std::nullopt;
    if (truth) return *truth;
    const auto date = DataType == zrptDateTime ? DateOf(Value) : std::nullopt;
    if (date) return *date;
    platform::DoubleOfStoredText(platform::ViewOf(Value.bstr), number);
    return number;
  }
  const auto value = Converted(Value, VT_R8);
  return value ? value->r8 : 0;
}

platform::Text CZRParameter::AsString() const {
  const auto value = IsNull() ? std::nullopt : Converted(KnownValue(), VT_BSTR);
  return value ? platform::Text(platform::ViewOf(value->bstr)) : platform::Text();
}

std::optional<bool> CZRParameter::TruthOfText() const {
  if (Value.vt != VT_BSTR) return std::nullopt;
  // The format is parsed at each call, so this does not depend on PrepareFormat. Only a boolean
  // parameter's Format holds truth words, so that of another type is not used.
  const ZRReuse::CBooleanFormat format(DataType == zrptBoolean ? Format.view() : u"");
  return format.ValueOf(platform::ViewOf(Value.bstr));
}

VARIANT_BOOL CZRParameter::AsBoolean() const {
  if (const auto truth = TruthOfText()) return *truth ? -1 : 0;
  const auto value = Converted(Value, VT_BOOL);
  return value ? value->boolean : 1;
}

DATE CZRParameter::AsDateTime() const { return DateOf(Value).value_or(0); }

void CZRParameter::SetAsString(std::u16string_view value) {
  // Clearing first leaves the parameter null if a date parameter gets a text that is no date.
  Clear();
  if (DataType == zrptDateTime) {
    if (const auto date = ZRReuse::ParseDateTimeText(value)) SetAsDateTime(*date);
  } else if (value.data()) {
    // A view without data leaves the parameter null, while an empty text with data is a value.
    Value = value;
  }
}

// --- as texts --------------------------------------------------------------------------------

void CZRParameter::PrepareFormat() {
  // Only the formatter of the current DataType is prepared, so a new DataType needs this call as
  // much as a new Format does.
  switch (DataType) {
    case zrptDateTime: return dateFormat_.Init(Format);
    case zrptBoolean: return booleanFormat_.Parse(Format);
    default: return Format.empty() ? numberFormat_.Reset() : numberFormat_.Init(Format);
  }
}

std::u16string CZRParameter::DisplayText() const {
  if (IsNull()) return {};
  switch (DataType) {
    case zrptString: return AsString().str();
    case zrptInteger: return numberFormat_.Format(AsLongInteger());
    case zrptFloat: return numberFormat_.Format(AsFloat());
    case zrptBoolean: return booleanFormat_.GetText(AsBoolean());
    default: return dateFormat_.Format(AsDateTime());
  }
}

bool CZRParameter::IsNumeric() const {
  return (DataType == zrptInteger || DataType == zrptFloat) &&
         numberFormat_.Kind() == ZRReuse::ValueFormatKind::Sections;
}

// Numbers and dates are written as databases read them, whatever the display format of numbers. A
// date is one without a DataType, too.
std::u16string CZRParameter::GetSQLText(const SqlPlace& place) const {
  if (IsNull()) return u"NULL";
  // This comes before the types because a text parameter may hold a date, for which QueryText
  // answers nothing. Such a value goes on to the date code below.
  if (const auto text = QueryText()) return SqlString(*text, place);
  switch (DataType) {
    case zrptInteger: return ZRReuse::IntegerText(AsLongInteger());
    case zrptFloat: return SqlNumber(AsFloat());
    case zrptBoolean: return AsBoolean() ? u"True" : u"False";
    default: break;
  }
  // The column may hold texts in the parameter's format, unless that is one for readers.
  auto date = Format.empty() ? Format.str() : ZRReuse::CDateFormat(Format).Format(AsDateTime());
  // One character beyond ASCII, as in a month name like März, is enough to drop the formatted text
  // for the plain date.
  const bool isForReaders = std::ranges::any_of(date, [](char16_t c) { return c > 0x7F; });
  if (date.empty() || isForReaders) date = SqlDate(AsDateTime(), place.dialect);
  // Within quotes the date is only escaped. Elsewhere it brings its own delimiters, such as
  // #2024-03-05 00:00:00# or the same in single quotes.
  if (place.quote) return SqlString(date, place);
  return place.dialect.datesInHashes ? u'#' + date + u'#' : SqlString(date, {});
}

std::optional<std::u16string> CZRParameter::QueryText() const {
  if (DataType != zrptString || IsNull() || KnownValue().vt == VT_DATE) return std::nullopt;
  // A number in a text parameter is written with a point, so 1.5 does not become 1,5 in a locale
  // with a decimal comma.
  const bool hasPoint = Value.vt == VT_R8 || Value.vt == VT_CY;
  return hasPoint ? SqlNumber(AsFloat()) : AsString().str();
}

// --- in templates ----------------------------------------------------------------------------

const PropertyTable<CZRParameter>& CZRParameter::Properties() {
  static const PropertyTable<CZRParameter> table{
      StringProperty(u"Name", &CZRParameter::Name),
      EnumProperty(u"Lock", &CZRParameter::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &CZRParameter::Tag),
      EnumProperty(u"DataType", &CZRParameter::DataType, ZRReuse::ZRParameterDataTypeNames),
      StringProperty(u"Format", &CZRParameter::Format),
      TextProperty(u"Value",
                   GetSet(
                       [](CZRParameter& parameter) {
                         // StoredText and the methods that it calls read Value itself, so the
                         // given value takes its place until this function returns.
                         const ZRReuse::ScopedValue given(parameter.Value,
                                                          GivenValue(parameter.Value.Given()));
                         return StoredText(parameter);
                       },
                          [](CZRParameter& parameter, const platform::Text& value) {
                            // The text is kept as it is, since its meaning depends on DataType.
                            // LoadProperties converts it when all properties are read.
                            parameter.Value = value;
                          })),
      ReadOnly(StringProperty(u"TrueText", &CZRParameter::trueText_)),
      ReadOnly(StringProperty(u"FalseText", &CZRParameter::falseText_)),
  };
  return table;
}

void CZRParameter::SaveProperties(CRPropertyEncoderBase& writer) {
  Properties().Save(writer, *this);
}

bool CZRParameter::LoadProperties(CRPropertyDecoderBase& reader) {
  if (!Properties().Load(reader, *this)) return false;
  // This must come before TruthOfText, which reads Format. The old texts Yes and No become the
  // format Yes:No.
  if (DataType == zrptBoolean && !(trueText_.empty() && falseText_.empty())) {
    Format = trueText_.str() + u':' + falseText_.str();
  }
  if (const auto truth = DataType == zrptBoolean ? TruthOfText() : std::nullopt) Value = *truth;
  // A text of several numbers, such as 31.1.2024, is a date and no number with separators.
  const auto text = Value.vt == VT_BSTR ? platform::ViewOf(Value.bstr) : u"";
  // A text parameter keeps its text, so 007 does not turn into 7.
  const bool mayBeNumber = DataType != zrptString && (DataType != zrptDateTime || !DateOf(Value));
  if (double number; mayBeNumber && platform::DoubleOfStoredText(text, number)) {
    // Whole numbers are read from the text again, as the double may have lost digits. One of 2 to
    // the power of 63 or more does not fit and stays a double, which NormalizeValue drops if it
    // does not convert.
    const bool isWhole = DataType == zrptInteger && std::fabs(number) < 0x1p63;
    Value = isWhole ? Variant(platform::RoundedInteger(text)) : Variant(number);
  }
  NormalizeValue();
  return true;
}

// Converts a value from a template to DataType, and drops one that does not fit.
void CZRParameter::NormalizeValue() {
  if (IsNull()) return;
  auto type = VariantTypeOf(DataType);
  if (type == VT_DATE) {
    if (const auto date = DateOf(Value)) {
      Value = Variant::Date(*date);
      return;
    }
    // What is no date may stay as a number in a parameter for dates. A text that is neither is
    // dropped by the conversion below.
    type = VT_R8;
  }
  const auto converted = Converted(Value, type).value_or(Variant());
  Value = type == VT_I8 && converted.vt == VT_I8 ? Variant(converted.i8) : converted;
}

void CZRParameter::AssignProperties(CZRObject& object) {
  // An object of another class gives null here, and nothing is copied.
  const auto* const other = dynamic_cast<CZRParameter*>(&object);
  if (!other) return;
  Tag = other->Tag;
  // This copies the settings but not the parsed formats, which stay as they were until
  // PrepareFormat runs.
  ParameterSettings::operator=(*other);
}

// --- the report's parameters -----------------------------------------------------------------

platform::ComPtr<CZRParameters> CZRParameters::Create() {
  return platform::MakeObject<CZRParameters>();
}

CZRParameter* CZRParameters::Add() {
  Append(CZRParameter::Create());
  // Positions count from 1, so the item at Count is the one just appended. The collection holds
  // it, and the caller gets a plain pointer.
  return ItemAt(Count());
}

}  // namespace ZRDefine
