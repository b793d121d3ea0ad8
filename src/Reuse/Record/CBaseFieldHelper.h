// A helper holds the value of one field in its native type. There is one class for each field type.
//
// It converts the value to and from every other type, formats it for display, and turns it into the
// bytes of a record and back. Only RecordField knows whether the field has a value at all.
//
// A conversion that has no result throws platform::HResultError.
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
  platform::Text Format;             // The display text follows this format.
  std::int32_t Length = 0;           // A record keeps so many characters of a text; 0 keeps all.
  VARIANT_BOOL RTrimBlankChars = 0;  // Texts lose their trailing blanks.
};

// A setter answers what has become of the value that it was given.
enum class Taken {
  Value,    // The helper holds it.
  Null,     // It stands for no value, so the field becomes null.
  Nothing,  // It was ignored, and the field stays as it was.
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
  virtual std::int64_t GetInteger() const = 0;
  virtual double GetFloat() const = 0;
  virtual std::u16string GetString() const = 0;

  virtual Taken SetVariant(const VARIANT& value) = 0;
  virtual Taken SetBoolean(bool value) = 0;
  virtual Taken SetCurrency(CY value) = 0;
  virtual Taken SetDateTime(DATE value) = 0;
  virtual Taken SetInteger(std::int64_t value) = 0;
  virtual Taken SetFloat(double value) = 0;
  virtual Taken SetString(std::u16string_view value) = 0;

  virtual void FormatChanged() {}
  virtual std::u16string GetDisplayText() const = 0;
  virtual std::u16string GetExcelFormat() const { return {}; }
  // Exports treat the display text as a value of this type.
  virtual ZRFieldType ValueKind() const { return Type(); }

  // Answers how many bytes each value takes in a record, or 0 when that varies.
  virtual std::uint32_t RawSize() const = 0;
  virtual Bytes GetRawData() const = 0;
  virtual void LoadRawData(Bytes bytes) = 0;

  // A helper can put one copy of its value aside, to restore it or to compare with it later.
  virtual void SaveValue() = 0;
  virtual void RestoreValue() = 0;
  virtual bool IsChanged() const = 0;
  // Appends bytes that sort as the value does. No key is the beginning of another, so the keys of
  // several fields can be joined.
  virtual void AppendSortKey(std::string& keys, bool caseSensitive) const = 0;

 protected:
  const FieldSettings& settings_;
};

// An unknown type gets the binary helper.
std::unique_ptr<CBaseFieldHelper> CreateFieldHelper(ZRFieldType type,
                                                    const FieldSettings& settings);

}  // namespace ZRReuse
