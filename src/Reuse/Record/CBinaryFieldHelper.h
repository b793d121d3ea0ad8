#pragma once

#include <vector>

#include "Reuse/Record/CBaseFieldHelper.h"

namespace ZRReuse {

class CBinaryFieldHelper final : public CBaseFieldHelper {
 public:
  using CBaseFieldHelper::CBaseFieldHelper;

  ZRFieldType Type() const override { return zrftBinary; }
  void Assign(Bytes bytes) { value_.assign(bytes.begin(), bytes.end()); }

  platform::Variant GetVariant() const override;
  bool GetBoolean() const override { NotImplemented(); }
  CY GetCurrency() const override { NotImplemented(); }
  DATE GetDateTime() const override { NotImplemented(); }
  std::int32_t GetInteger() const override { NotImplemented(); }
  double GetFloat() const override { return 0; }
  std::u16string GetString() const override;  // Base64

  Taken SetVariant(const VARIANT& value) override;
  Taken SetBoolean(bool) override { NotImplemented(); }
  Taken SetCurrency(CY) override { NotImplemented(); }
  Taken SetDateTime(DATE) override { NotImplemented(); }
  Taken SetInteger(std::int32_t) override { NotImplemented(); }
  Taken SetFloat(double) override { NotImplemented(); }
  Taken SetString(std::u16string_view text) override;

  std::u16string GetDisplayText() const override { return {}; }

  std::uint32_t RawSize() const override { return 0; }
  Bytes GetRawData() const override { return value_; }
  void LoadRawData(Bytes bytes) override { Assign(bytes); }

  void SaveValue() override { saved_ = value_; }
  void RestoreValue() override { value_ = saved_; }
  int CompareSaved(bool caseSensitive) const override;  // the shorter value first
  bool IsChanged() const override { return saved_ != value_; }
  bool EqualsHelper(const CBaseFieldHelper& other) const override;
  void AppendSortKey(std::string& keys, bool caseSensitive) const override;

 private:
  [[noreturn]] static void NotImplemented();

  std::vector<std::byte> value_, saved_;
};

}  // namespace ZRReuse
