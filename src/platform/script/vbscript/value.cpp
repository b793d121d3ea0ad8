/*
 * Makes, converts and shares the values of scripts, and charges the memory of their texts and
 * arrays to the running thread. A Value holds a plain Variant, a shared text that can't change, or
 * a shared array. Converted is the common way from one type to another: it reads texts by the
 * rules for scripts and leaves the rest to VariantChangeType. A MemoryShare lives inside each
 * shared text and each array, so their bytes are given back when the last owner lets go.
 */
#include "platform/script/vbscript/value.h"

#include <cmath>
#include <utility>

#include "platform/script/dates.h"
#include "platform/text/calendar.h"
#include "platform/text/locale.h"

namespace platform::vbscript {

namespace {

// The count belongs to one thread, so a text or an array has to die on the thread that made it.
// Elsewhere its bytes would be taken from another count.
thread_local std::size_t usedBytes = 0;

void RequireRoom(std::size_t bytes) {
  const std::size_t limit = MemoryShare::Limit();
  // The first test is needed when the limit has been set below what is already in use: the
  // subtraction would wrap around to a huge number.
  if (usedBytes > limit || bytes > limit - usedBytes) Fail(kOutOfMemory);
}

// Multiplies the sizes of the dimensions: bounds 2 and 3 give 3 * 4 = 12. No bounds give 0, and a
// bound of -1 makes an empty dimension, so the product is 0 too.
std::size_t CountOf(const Indexes& upperBounds) {
  std::size_t count = upperBounds.empty() ? 0 : 1;
  for (const std::int64_t bound : upperBounds) {
    if (bound < -1) Fail(kOutOfRange);
    count *= static_cast<std::size_t>(bound + 1);
    // Checking after each factor keeps the product small enough that the next multiplication can't
    // overflow 64 bits.
    if (count > INT32_MAX) Fail(kOutOfMemory);
  }
  return count;
}

// A text such as "&H1F" is a number too.
Value NumberOfText(std::u16string_view text) {
  text = Trim(text);
  // Eight digits at most fill the 32 bits exactly. Longer texts are left to DoubleOfText.
  if (text.size() > 2 && text.size() <= 10 && StartsWithName(text, u"&H")) {
    std::uint32_t number = 0;
    for (const char16_t c : text.substr(2)) {
      const int digit = HexDigit(c);
      if (digit < 0) Fail(kTypeMismatch, text);
      number = number * 16 + static_cast<std::uint32_t>(digit);
    }
    // The bits are kept, so "&HFFFFFFFF" becomes -1.
    return static_cast<std::int32_t>(number);
  }
  double number;
  if (!DoubleOfText(text, number)) Fail(kTypeMismatch, text);
  return number;
}

}  // namespace

// The check comes before the charge, so a share that fails leaves the count unchanged.
MemoryShare::MemoryShare(std::size_t bytes) : bytes_(bytes) {
  RequireRoom(bytes);
  usedBytes += bytes;
}

MemoryShare::~MemoryShare() { usedBytes -= bytes_; }

std::size_t& MemoryShare::Limit() {
  thread_local std::size_t limit = std::size_t{256} << 20;
  return limit;
}

void MemoryShare::RequireRoomForText(std::size_t length) { RequireRoom(length * sizeof(char16_t)); }

// --- making values -------------------------------------------------------------------------------

Value::Value(double value) : held_(Variant(value)) {
  // Infinity and NaN never get into a Value this way; a product such as 1E308 * 10 ends as an
  // overflow here.
  if (!std::isfinite(value)) Fail(kOverflow);
}

Value::Value(std::u16string text) {
  const MemoryShare share(sizeof(SharedText) + text.capacity() * sizeof(char16_t));
  held_ = std::make_shared<const SharedText>(SharedText{share, std::move(text)});
}

Value Value::Date(DATE date) {
  // CalendarOfDate answers year 0 for a date out of range, which makes the year a range check.
  if (!CalendarOfDate(date).year) Fail(kOverflow);
  return Value(Variant::Date(date));
}

// By default 200 becomes an Integer, 40000 a Long and 3000000000 a Double. From VT_UI1 up, 200 is
// a Byte, but -1 is an Integer.
Value Value::Whole(std::int64_t number, VARTYPE narrowest) {
  if (narrowest == VT_UI1 && std::in_range<std::uint8_t>(number)) {
    return Value(Variant(VARIANT{.vt = VT_UI1, .ui1 = static_cast<std::uint8_t>(number)}));
  }
  if (narrowest != VT_I4 && std::in_range<std::int16_t>(number)) {
    return Value(Variant(VARIANT{.vt = VT_I2, .i2 = static_cast<std::int16_t>(number)}));
  }
  if (std::in_range<std::int32_t>(number)) return static_cast<std::int32_t>(number);
  return static_cast<double>(number);
}

Value Value::FromVariant(const VARIANT& given) {
  const VARIANT value = Dereferenced(given);
  switch (value.vt) {
    // Objects often hold 1 for true, and Not 1 would be true as well.
    case VT_BOOL: return value.boolean != 0;
    case VT_BSTR: return std::u16string(ViewOf(value.bstr));
    case VT_GUID: return Value(Variant(value)).ToText();
    case VT_I1: return Whole(value.i1);
    case VT_UI4: return value.i4;  // A colour keeps its bits.
    case VT_I8: return Whole(value.i8, VT_I4);
    case VT_UI8: return static_cast<double>(value.ui8);
    case VT_UNKNOWN: return Object(QueryFor<IDispatch>(value.unknown).get());
    default: return Value(Variant(value));
  }
}

// Arrays stay inside the script: passing one to an object is a type mismatch.
Variant Value::ToVariant() const {
  if (IsArray()) Fail(kTypeMismatch);
  return IsText() ? Variant(GetText()) : std::get<Variant>(held_);
}

VARTYPE Value::Type() const {
  if (const Variant* plain = std::get_if<Variant>(&held_)) return plain->vt;
  return held_.index() == 1 ? VARTYPE{VT_BSTR} : VARTYPE{VT_ARRAY | VT_VARIANT};
}

// --- converting ----------------------------------------------------------------------------------

Variant Value::Converted(VARTYPE type) const {
  // Null has to be caught first, so that it gets its own error whatever the wanted type is.
  if (IsNull()) Fail(kInvalidNull);
  if (IsText() && type == VT_DATE) {
    DATE date;
    if (!DateOfScriptText(GetText(), DayOrder::OfLocale, date)) Fail(kTypeMismatch, GetText());
    return Variant::Date(date);
  }
  // A text becomes a number first and then the wanted type, so "&H10" as a Long is 16. The second
  // call ends there, since NumberOfText never answers a text. For VT_BOOL the text goes on as it
  // is, because "True" is no number.
  if (IsText() && type != VT_BOOL) return NumberOfText(GetText()).Converted(type);
  Variant result = ToVariant();
  const HRESULT code = VariantChangeType(result, result, type);
  if (code == DISP_E_OVERFLOW) Fail(kOverflow);
  if (FAILED(code)) Fail(IsObject() ? kNoSuchMember : kTypeMismatch, IsText() ? GetText() : u"");
  return result;
}

Value Value::As(VARTYPE type) const {
  if (type == Type()) return *this;
  // True is -1 as a number, which no Byte can hold, so it is given the value of its low byte.
  if (type == VT_UI1 && Type() == VT_BOOL) return Whole(ToBoolean() ? 255 : 0, VT_UI1);
  return type == VT_BSTR ? Value(ToText()) : Value(Converted(type));
}

std::u16string Value::ToText() const {
  if (IsText()) return std::u16string(GetText());
  if (Type() == VT_BOOL) return ToBoolean() ? u"True" : u"False";
  // The view points into the temporary Variant, so it must be copied within this statement.
  return std::u16string(ViewOf(Converted(VT_BSTR).bstr));
}

std::u16string_view Value::GetText() const {
  if (!IsText()) Fail(kTypeMismatch);
  return std::get<1>(held_)->text;
}

IDispatch* Value::GetObject() const {
  if (!IsObject()) Fail(kObjectRequired);
  return std::get<Variant>(held_).dispatch;
}

const Array& Value::GetArray() const {
  if (!IsArray()) Fail(kTypeMismatch);
  return *std::get<2>(held_);
}

// Call this before each change and don't keep the reference while the Value may be copied, or the
// change would show in the copy. The new array is charged in full, but arrays among its items stay
// shared until they are changed themselves.
Array& Value::ChangeArray() {
  const Array& shared = GetArray();
  auto& array = std::get<2>(held_);
  if (array.use_count() > 1) array = std::make_shared<Array>(shared);
  return *array;
}

// --- arrays --------------------------------------------------------------------------------------

Array::Array(Indexes upperBounds)
    : UpperBounds(std::move(upperBounds)),
      share_(sizeof(Array) + CountOf(UpperBounds) * sizeof(Value)),
      Items(CountOf(UpperBounds)) {}

// The constructor charges for as many items as the vector has, so replacing Items keeps the charge
// right. Three items give the upper bound 2, and none give -1.
std::shared_ptr<Array> Array::Of(std::vector<Value> items) {
  auto array = std::make_shared<Array>(Indexes{static_cast<std::int32_t>(items.size()) - 1});
  array->Items = std::move(items);
  return array;
}

// Arrays may lie a million deep within each other, so they are taken apart without recursion.
Array::~Array() {
  std::vector<std::shared_ptr<Array>> inner;
  const auto takeArrays = [&inner](Array& array) {
    for (Value& item : array.Items) {
      // The exchange leaves Empty behind, so that the later destruction of Items meets no nested
      // array.
      if (item.IsArray()) inner.push_back(std::get<2>(std::exchange(item, {}).held_));
    }
  };
  takeArrays(*this);
  while (!inner.empty()) {
    const auto array = std::move(inner.back());
    inner.pop_back();
    // Only the last owner may empty an array, since others still read it. Its own destructor then
    // finds nothing to take, which keeps the depth of calls constant.
    if (array.use_count() == 1) takeArrays(*array);
  }
}

std::size_t Array::PositionOf(const Indexes& indexes) const {
  if (indexes.size() != UpperBounds.size() || indexes.empty()) Fail(kOutOfRange);
  std::size_t position = 0;
  // Goes from the last dimension to the first. With bounds 2 and 3, the indexes 1 and 2 give 2,
  // then 2 * 3 + 1 = 7. The last bound is no factor that counts, so positions stay the same when
  // it grows.
  for (std::size_t i = indexes.size(); i-- > 0;) {
    if (indexes[i] < 0 || indexes[i] > UpperBounds[i]) Fail(kOutOfRange);
    position = position * (static_cast<std::size_t>(UpperBounds[i]) + 1) + indexes[i];
  }
  return position;
}

}  // namespace platform::vbscript
