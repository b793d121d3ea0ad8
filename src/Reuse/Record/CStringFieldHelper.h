// The value of a text field.
#pragma once

#include "Reuse/Record/CBaseFieldHelper.h"

namespace ZRReuse {

// Holds a field's value as UTF-16 text and converts it when another type is asked for. The setters
// change only value_ and report through Taken whether there is a value now; RecordField keeps the
// null state.
class CStringFieldHelper final : public CBaseFieldHelper {
 public:
  using CBaseFieldHelper::CBaseFieldHelper;

  ZRFieldType Type() const override { return zrftString; }

  platform::Variant GetVariant() const override { return value_; }
  bool GetBoolean() const override;
  CY GetCurrency() const override;
  DATE GetDateTime() const override;
  std::int64_t GetInteger() const override;
  double GetFloat() const override;
  std::u16string GetString() const override { return value_; }

  Taken SetVariant(const VARIANT& value) override;
  Taken SetBoolean(bool value) override;
  Taken SetCurrency(CY value) override;
  Taken SetDateTime(DATE value) override;
  Taken SetInteger(std::int64_t value) override;
  Taken SetFloat(double value) override;
  Taken SetString(std::u16string_view text) override;  // An empty text stands for no value.

  std::u16string GetDisplayText() const override { return value_; }

  // A Length of 10 takes 20 bytes. A Length of 0 gives 0, and LoadRawData then keeps null
  // characters too.
  std::uint32_t RawSize() const override { return settings_.Length * sizeof(char16_t); }
  // The bytes belong to value_, so they are valid only until it changes. They are not padded to
  // RawSize.
  Bytes GetRawData() const override { return std::as_bytes(std::span(value_)); }
  void LoadRawData(Bytes bytes) override;

  void SaveValue() override { saved_ = value_; }
  void RestoreValue() override { value_ = saved_; }
  bool IsChanged() const override { return saved_ != value_; }
  void AppendSortKey(std::string& keys, bool caseSensitive) const override;

 private:
  std::u16string value_, saved_;
};

}  // namespace ZRReuse
