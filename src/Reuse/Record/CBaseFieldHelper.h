// The value of a record's field in its native type, one class for each field type.
//
// It converts to and from every other type, formats for display, gives and takes record bytes,
// and keeps a second copy to compare with. Whether the field has a value at all is not known
// here but to RecordField.
//
// A value without a form of the wanted type throws platform::HResultError.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "platform/com/text.h"
#include "platform/com/variant.h"
#include "zregn6.h"

namespace ZRReuse {

struct FieldSettings {
  platform::Text Format;             // of the display text
  std::int32_t Length = 0;           // characters that a record keeps of a text; 0 keeps all
  VARIANT_BOOL RTrimBlankChars = 0;  // texts lose their trailing blanks
};

// What comes of a value that a field is given.
enum class Taken {
  Value,
  Null,     // it stands for no value
  Nothing,  // the field stays as it was
};

class CBaseFieldHelper {
 public:
  using Bytes = std::span<const std::byte>;

  explicit CBaseFieldHelper(const FieldSettings& settings) : settings_(settings) {}
  virtual ~CBaseFieldHelper() = default;

  virtual ZRFieldType Type() const = 0;

  virtual platform::Variant GetVariant() const = 0;
  virtual bool GetBoolean() const = 0;
  virtual CY GetCurrency() const = 0;
  virtual DATE GetDateTime() const = 0;
  virtual std::int32_t GetInteger() const = 0;
  virtual double GetFloat() const = 0;
  virtual std::u16string GetString() const = 0;

  virtual Taken SetVariant(const VARIANT& value) = 0;
  virtual Taken SetBoolean(bool value) = 0;
  virtual Taken SetCurrency(CY value) = 0;
  virtual Taken SetDateTime(DATE value) = 0;
  virtual Taken SetInteger(std::int32_t value) = 0;
  virtual Taken SetFloat(double value) = 0;
  virtual Taken SetString(std::u16string_view value) = 0;

  virtual void FormatChanged() {}
  virtual std::u16string GetDisplayText() const = 0;
  virtual std::u16string GetExcelFormat() const { return {}; }
  virtual ZRFieldType ValueKind() const { return Type(); }  // as which the display text behaves

  // The size of every value in a record; 0 when each has its own.
  virtual std::uint32_t RawSize() const = 0;
  virtual Bytes GetRawData() const = 0;
  virtual void LoadRawData(Bytes bytes) = 0;

  virtual void SaveValue() = 0;
  virtual void RestoreValue() = 0;
  // Below 0 when the kept copy sorts before the value, 0 when they are equal.
  virtual int CompareSaved(bool caseSensitive) const = 0;
  virtual bool IsChanged() const = 0;
  virtual bool EqualsHelper(const CBaseFieldHelper& other) const = 0;
  // Appends bytes that compare as the values do and of which none begins another.
  virtual void AppendSortKey(std::string& keys, bool caseSensitive) const = 0;

 protected:
  const FieldSettings& settings_;
};

// A type without a class of its own is binary.
std::unique_ptr<CBaseFieldHelper> CreateFieldHelper(ZRFieldType type,
                                                    const FieldSettings& settings);

}  // namespace ZRReuse
