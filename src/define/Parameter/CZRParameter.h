// A named value that the host gives to the report, or the template a default for. Texts,
// expressions, queries and scripts use it.
#pragma once

#include <string>

#include "Reuse/Format/CBooleanFormat.h"
#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "Reuse/Model/Collection.h"
#include "Reuse/ZRDataSource/QueryParameters.h"
#include "define/Element/CZRObject.h"
#include "platform/com/variant.h"
#include "zregn6.h"

namespace ZRDefine {

struct ParameterSettings {
  platform::Text Name;
  ZRLockType Lock = zrltInherited;
  ZRParameterDataType DataType = zrptString;
  platform::Text Format;
  platform::Variant Value;  // any kind; DataType says how it is shown
};

template <class C>
class PropertyTable;

class CZRParameter : public CZRObject, public ParameterSettings {
 public:
  using Interface = IZRParameter;
  static platform::ComPtr<CZRParameter> Create();

  void SetValue(const VARIANT& value) { Value = platform::Dereferenced(value); }
  // The value as each type. What does not convert reads as 0, true, or the null text.
  std::int32_t AsInteger() const;
  double AsFloat() const;
  platform::Text AsString() const;
  VARIANT_BOOL AsBoolean() const;
  DATE AsDateTime() const;
  void SetAsInteger(std::int32_t value) { Value = value; }
  void SetAsFloat(double value) { Value = value; }
  void SetAsString(std::u16string_view value);  // a date parameter takes dates only
  void SetAsBoolean(VARIANT_BOOL value) { Value = value != 0; }
  void SetAsDateTime(DATE value) { Value = value; }

  bool IsNull() const { return Value.vt == VT_EMPTY || Value.vt == VT_NULL; }
  void Clear() { Value = {}; }

  // DisplayText follows Format from here on; each run of the report begins with it.
  void PrepareFormat();
  std::u16string DisplayText() const;
  bool IsNumeric() const;  // shown as plain digits
  std::u16string GetExcelFormat() const { return numberFormat_.ToExcelFormat(); }
  std::u16string GetSQLText(const ZRReuse::SqlPlace& place) const;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRParameter>& Properties();
  void NormalizeValue();

  platform::Text trueText_, falseText_;  // in templates of early versions, for Format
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
