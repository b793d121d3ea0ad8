// The value of a binary field. Its text form is Base64, and it converts to no number or date.
#pragma once

#include <vector>

#include "Reuse/Record/CBaseFieldHelper.h"

namespace ZRReuse {

// The value is a plain vector of bytes. The boolean, amount, date and integer conversions throw
// E_NOTIMPL in both directions, and so does SetFloat.
class CBinaryFieldHelper final : public CBaseFieldHelper {
 public:
  using CBaseFieldHelper::CBaseFieldHelper;

  ZRFieldType Type() const override { return zrftBinary; }
  void Assign(Bytes bytes) { value_.assign(bytes.begin(), bytes.end()); }

  platform::Variant GetVariant() const override;
  bool GetBoolean() const override { NotImplemented(); }
  CY GetCurrency() const override { NotImplemented(); }
  DATE GetDateTime() const override { NotImplemented(); }
  std::int64_t GetInteger() const override { NotImplemented(); }
  // Unlike the other numeric reads, this one answers a number and doesn't throw.
  double GetFloat() const override { return 0; }
  std::u16string GetString() const override;

  Taken SetVariant(const VARIANT& value) override;
  Taken SetBoolean(bool) override { NotImplemented(); }
  Taken SetCurrency(CY) override { NotImplemented(); }
  Taken SetDateTime(DATE) override { NotImplemented(); }
  Taken SetInteger(std::int64_t) override { NotImplemented(); }
  Taken SetFloat(double) override { NotImplemented(); }
  Taken SetString(std::u16string_view text) override;

  std::u16string GetDisplayText() const override { return {}; }

  // The size varies, so CRecordStore writes it in front of the bytes.
  std::uint32_t RawSize() const override { return 0; }
  // The view points into value_, so the next Assign or RestoreValue may invalidate it.
  Bytes GetRawData() const override { return value_; }
  // Assign copies the bytes, so the value stays valid when the block of records moves.
  void LoadRawData(Bytes bytes) override { Assign(bytes); }

  void SaveValue() override { saved_ = value_; }
  void RestoreValue() override { value_ = saved_; }
  bool IsChanged() const override { return saved_ != value_; }
  // Shorter values sort first.
  void AppendSortKey(std::string& keys, bool caseSensitive) const override;

 private:
  // Being noreturn, it lets the getters above end without a return value.
  [[noreturn]] static void NotImplemented();

  std::vector<std::byte> value_, saved_;
};

}  // namespace ZRReuse
