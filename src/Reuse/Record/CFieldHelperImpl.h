// The common part of the helpers whose value is a number: integers, floats, amounts, booleans and
// dates.
#pragma once

#include <bit>
#include <cmath>
#include <concepts>
#include <cstring>
#include <type_traits>

#include "Reuse/Numbers/Currency.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "Reuse/Record/CBaseFieldHelper.h"
#include "platform/com/object.h"

namespace ZRReuse {

// SortRank maps a value to an unsigned number that has the same order. NaN comes last.
constexpr std::uint64_t kSignBit = 1ull << 63;
// Flipping the sign bit moves the negative numbers below the others: -1 becomes 0x7FFFFFFFFFFFFFFF
// and 0 becomes 0x8000000000000000.
constexpr std::uint64_t SortRank(std::integral auto value) {
  return static_cast<std::uint64_t>(std::int64_t{value}) ^ kSignBit;
}
constexpr std::uint64_t SortRank(CY value) { return SortRank(value.units); }
inline std::uint64_t SortRank(double value) {
  // Positive infinity ranks at 0xFFF0000000000000, so all ones is above every number, and all NaNs
  // share one rank.
  if (std::isnan(value)) return ~0ull;
  const auto bits = std::bit_cast<std::uint64_t>(value + 0.0);  // Adding 0 turns -0 into 0.
  // The bits of a negative double grow with its magnitude, so they are inverted: -2 gives
  // 0x3FFF... and -1 gives 0x400F..., which is larger. Other numbers get the top bit and so rank
  // above all negative ones.
  return bits & kSignBit ? ~bits : bits | kSignBit;
}

// The value has the type of `member`, in which a VARIANT of the given kind holds it.
template <ZRFieldType type, VARTYPE kind, auto member>
class CFieldHelperImpl : public CBaseFieldHelper {
 public:
  using Native = std::remove_reference_t<decltype(std::declval<VARIANT&>().*member)>;
  using CBaseFieldHelper::CBaseFieldHelper;

  ZRFieldType Type() const override { return type; }

  // Hosts know booleans as short integers and dates as plain numbers.
  platform::Variant GetVariant() const override {
    if constexpr (kind == VT_I8) return value_;
    // Only the tag changes below, not the bytes: a VARIANT keeps a boolean in the same place as a
    // short integer, and a date in the same place as a double.
    auto value = AsVariant();
    if (kind == VT_BOOL) value.vt = VT_I2;
    if (kind == VT_DATE) value.vt = VT_R8;
    return value;
  }
  bool GetBoolean() const override { return GetFloat() != 0; }
  CY GetCurrency() const override { return Converted(VT_CY).cy; }
  DATE GetDateTime() const override { return GetFloat(); }
  // True is 1 in every calculation, whatever number stands for it. GetInteger answers that number.
  std::int64_t GetInteger() const override {
    if constexpr (kind == VT_CY) return Converted(VT_I8).i8;
    if constexpr (kind == VT_I8 || kind == VT_BOOL) return value_;
    // The decimals are cut off, so 2.9 gives 2 and -2.9 gives -2.
    return TruncateToLongInteger(GetFloat());
  }
  double GetFloat() const override {
    if constexpr (kind == VT_CY) {
      return CyToDouble(value_);
    } else if constexpr (kind == VT_BOOL) {
      return value_ != 0;
    } else {
      return static_cast<double>(value_);
    }
  }
  std::u16string GetString() const override {
    if (kind == VT_BOOL) return value_ == Native{} ? u"0" : u"1";
    return std::u16string(platform::ViewOf(Converted(VT_BSTR).bstr));
  }

  Taken SetVariant(const VARIANT& value) override {
    platform::Variant converted;
    // A failed conversion leaves value_ as it was; it is the answer Null that makes the field
    // null.
    if (FAILED(VariantChangeType(converted, value, kind))) return Taken::Null;
    value_ = converted.*member;
    return Taken::Value;
  }
  // In a boolean field this stores 1 for true, whereas a variant may bring -1. RankOf treats the
  // two as equal.
  Taken SetBoolean(bool value) override { return SetFloat(value); }
  Taken SetCurrency(CY value) override {
    if constexpr (kind == VT_CY) {
      value_ = value;
      return Taken::Value;
    } else {
      return SetFloat(CyToDouble(value));
    }
  }
  Taken SetDateTime(DATE value) override { return SetFloat(value); }
  Taken SetInteger(std::int64_t value) override {
    // Integers bypass SetFloat because a double is exact only up to 2^53: 9007199254740993 would
    // become 9007199254740992.
    if constexpr (kind == VT_I8) {
      value_ = value;
    } else if constexpr (kind == VT_CY) {
      value_ = Converted(value, VT_CY).cy;
    } else {
      return SetFloat(static_cast<double>(value));
    }
    return Taken::Value;
  }
  Taken SetFloat(double value) override {
    if constexpr (kind == VT_CY) {
      value_ = Converted(value, VT_CY).cy;
    } else if constexpr (kind == VT_I8) {
      // The negated comparison also catches NaN, for which every comparison is false. It refuses
      // -2^63 as well, and it throws before value_ changes.
      if (!(std::fabs(value) < 0x1p63)) throw platform::HResultError{DISP_E_OVERFLOW};
      value_ = static_cast<std::int64_t>(value);
    } else if constexpr (std::is_integral_v<Native>) {
      value_ = static_cast<Native>(TruncateToInteger(value));
    } else {
      value_ = value;
    }
    return Taken::Value;
  }

  // This is never 0, so a record holds the value without a size in front of it.
  std::uint32_t RawSize() const override { return sizeof(Native); }
  Bytes GetRawData() const override { return std::as_bytes(std::span(&value_, 1)); }
  // The bytes are copied because a value in a record may be unaligned. There must be at least
  // sizeof value_ of them.
  void LoadRawData(Bytes bytes) override { std::memcpy(&value_, bytes.data(), sizeof value_); }

  void SaveValue() override { saved_ = value_; }
  void RestoreValue() override { value_ = saved_; }
  // Comparing ranks makes NaN equal to NaN, which != would not, so an untouched NaN isn't reported
  // as a change.
  bool IsChanged() const override { return RankOf(saved_) != RankOf(value_); }
  void AppendSortKey(std::string& keys, bool) const override {
    const auto rank = RankOf(value_);
    // The high byte goes first, because strings compare from their first byte on. Each key has
    // eight bytes, so none can be the beginning of another.
    for (int shift = 56; shift >= 0; shift -= 8) keys += static_cast<char>(rank >> shift);
  }

 protected:
  Native value_{};

 private:
  static std::uint64_t RankOf(Native value) {
    // Any number but 0 counts as the same true.
    if constexpr (kind == VT_BOOL) return SortRank(value != 0);
    return SortRank(value);
  }
  platform::Variant AsVariant() const {
    platform::Variant value;
    value.vt = kind;
    value.*member = value_;
    return value;
  }
  // The variant is a copy that is converted in place, so the field's own value survives a failure,
  // which is thrown with its HRESULT.
  static platform::Variant Converted(platform::Variant value, VARTYPE target) {
    const HRESULT result = VariantChangeType(value, value, target);
    if (FAILED(result)) throw platform::HResultError{result};
    return value;
  }
  platform::Variant Converted(VARTYPE target) const { return Converted(AsVariant(), target); }

  Native saved_{};
};

}  // namespace ZRReuse
