// The values of a VBScript, and its rules for converting them. What can't be converted throws
// Error.
//
// Copies share their text or array, and an array is copied when a shared one is changed. Texts and
// arrays are counted against the memory that the scripts of a thread may take.
#pragma once

#include <memory>
#include <span>
#include <variant>
#include <vector>

#include "platform/com/variant.h"
#include "platform/script/vbscript/error.h"

namespace platform::vbscript {

class MemoryShare {
 public:
  explicit MemoryShare(std::size_t bytes);
  MemoryShare(const MemoryShare& other) : MemoryShare(other.bytes_) {}
  MemoryShare& operator=(const MemoryShare&) = delete;
  ~MemoryShare();

  static std::size_t& Limit();  // The limit is this thread's, in bytes.
  // Fails unless a text of that length would fit. Whoever builds a long one asks first.
  static void RequireRoomForText(std::size_t length);

 private:
  const std::size_t bytes_;
};

class Array;

class Value {
 public:
  Value() = default;  // The value is Empty.
  Value(bool value) : held_(Variant(value)) {}
  Value(std::int32_t value) : held_(Variant(value)) {}
  Value(double value);  // It fails unless the number is finite.
  Value(CY value) : held_(Variant(value)) {}
  Value(std::u16string text);
  Value(std::u16string_view text) : Value(std::u16string(text)) {}
  Value(const char16_t* text) : Value(std::u16string(text)) {}
  Value(std::shared_ptr<Array> array) : held_(std::move(array)) {}

  static Value Null() { return Value(Variant::Null()); }
  static Value Date(DATE date);
  // A null object is Nothing.
  static Value Object(IDispatch* object) { return Value(Variant(object)); }
  // Makes the narrowest of Byte, Integer and Long that holds the number, from that type up, or else
  // a Double.
  static Value Whole(std::int64_t number, VARTYPE narrowest = VT_I2);

  // These convert values on their way from and to an object.
  static Value FromVariant(const VARIANT& value);
  Variant ToVariant() const;

  VARTYPE Type() const;  // An array has the type VT_ARRAY | VT_VARIANT.
  bool IsEmpty() const { return Type() == VT_EMPTY; }
  bool IsNull() const { return Type() == VT_NULL; }
  bool IsText() const { return Type() == VT_BSTR; }
  bool IsObject() const { return Type() == VT_DISPATCH; }
  bool IsArray() const { return Type() == (VT_ARRAY | VT_VARIANT); }

  Value As(VARTYPE type) const;
  bool ToBoolean() const { return Converted(VT_BOOL).boolean; }
  std::int32_t ToLong() const { return Converted(VT_I4).i4; }
  double ToDouble() const { return Converted(VT_R8).r8; }
  CY ToCurrency() const { return Converted(VT_CY).cy; }
  DATE ToDate() const { return Converted(VT_DATE).date; }
  std::u16string ToText() const;

  // These fail for a value of another type.
  std::u16string_view GetText() const;
  IDispatch* GetObject() const;
  const Array& GetArray() const;
  Array& ChangeArray();

 private:
  friend Array;
  struct SharedText {
    MemoryShare share;
    std::u16string text;
  };

  explicit Value(Variant plain) : held_(std::move(plain)) {}
  Variant Converted(VARTYPE type) const;

  std::variant<Variant, std::shared_ptr<const SharedText>, std::shared_ptr<Array>> held_;
};

using Indexes = std::vector<std::int32_t>;

// Indexes begin at 0. The first one changes fastest in Items, so the last dimension can grow.
class Array {
 public:
  explicit Array(Indexes upperBounds);  // Without bounds the array has no dimensions yet.
  static std::shared_ptr<Array> Of(std::vector<Value> items);  // The array has one dimension.
  Array(const Array&) = default;
  ~Array();

  std::size_t PositionOf(const Indexes& indexes) const;

  const Indexes UpperBounds;

 private:
  MemoryShare share_;

 public:
  std::vector<Value> Items;  // Their number never changes.
};

}  // namespace platform::vbscript
