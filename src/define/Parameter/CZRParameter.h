// A named value that the host gives to the report, or the template a default for. Texts,
// expressions, queries and scripts use it.
#pragma once

#include <optional>
#include <string>

#include "Reuse/Format/CBooleanFormat.h"
#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "Reuse/Model/Collection.h"
#include "Reuse/ZRDataSource/QueryParameters.h"
#include "define/Element/CZRObject.h"
#include "define/Element/GivenValue.h"
#include "platform/com/variant.h"
#include "zregn6.h"

namespace ZRDefine {

// A value of any kind. Hosts and scripts get a date as a number and calculate with it, so the value
// itself remembers what that number means.
struct ParameterValue : platform::Variant {
  using Variant::Variant;
  static ParameterValue DateNumber(DATE date) {
    ParameterValue value(date);
    value.isDate = true;
    return value;
  }
  bool isDate = false;
};

struct ParameterSettings {
  platform::Text Name;
  ZRLockType Lock = zrltInherited;
  ZRParameterDataType DataType = zrptString;
  platform::Text Format;
  GivenValue<ParameterValue> Value;  // DataType says how it is shown.
};

template <class C>
class PropertyTable;

class CZRParameter : public CZRObject, public ParameterSettings {
 public:
  using Interface = IZRParameter;
  static platform::ComPtr<CZRParameter> Create();

  void SetValue(const VARIANT& value) { Value = platform::Dereferenced(value); }
  // Answers the value with a date as one, also where Value has its number.
  platform::Variant KnownValue() const;
  // These convert the value. One that does not convert reads as 0, true, or the null text, and one
  // that is too large as the nearest integer.
  std::int32_t AsInteger() const;
  std::int64_t AsLongInteger() const;
  double AsFloat() const;
  platform::Text AsString() const;
  VARIANT_BOOL AsBoolean() const;
  DATE AsDateTime() const;
  void SetAsInteger(std::int32_t value) { Value = value; }
  void SetAsFloat(double value) { Value = value; }
  void SetAsString(std::u16string_view value);  // A date parameter drops what is no date.
  void SetAsBoolean(VARIANT_BOOL value) { Value = value != 0; }
  void SetAsDateTime(DATE value) { Value = ParameterValue::DateNumber(value); }

  bool IsNull() const { return Value.vt == VT_EMPTY || Value.vt == VT_NULL; }
  void Clear() { Value = platform::Variant(); }

  // DisplayText follows a new Format only after this call, which each run of the report makes.
  void PrepareFormat();
  std::u16string DisplayText() const;
  bool IsNumeric() const;  // The value is a number and is shown in digits, not in words.
  std::u16string GetExcelFormat() const { return numberFormat_.ToExcelFormat(); }
  // Answers the value as a literal that is safe at that place of a query.
  std::u16string GetSQLText(const ZRReuse::SqlPlace& place) const;
  // Answers the text that a database can bind in place of the literal. Only texts have one, and
  // what a parameter without a type holds.
  std::optional<std::u16string> QueryText() const;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRParameter>& Properties();
  void NormalizeValue();
  std::optional<bool> TruthOfText() const;

  // Templates of early versions have these two texts in place of a boolean's Format.
  platform::Text trueText_, falseText_;
  ZRReuse::CBooleanFormat booleanFormat_;
  ZRReuse::CDateFormat dateFormat_;
  ZRReuse::CValueFormatter numberFormat_;
};

class CZRParameters : public ZRReuse::Collection<CZRParameter> {
 public:
  using Interface = IZRParameters;
  static platform::ComPtr<CZRParameters> Create();
  CZRParameter* Add();
};

}  // namespace ZRDefine
