/*
 * Carries single values between Duktape's stack and Variant. Simple types are converted directly
 * in both directions. Dates pass through functions of the prelude, as local calendar fields on the
 * way in and as milliseconds on the way out. The caller supplies those functions as heap pointers.
 */
#include "platform/script/values.h"

#include <cmath>
#include <cstring>

#include "platform/script/text.h"
#include "platform/text/calendar.h"

namespace platform {
namespace {

// Rounding down keeps the seconds positive before 1970: -1000 ms is day -1 and second 86399.
// DateOfCalendar carries such surplus days and seconds into the other fields.
Variant DateOfLocalTime(double milliseconds) {
  constexpr double kDay = 86400000;
  const double days = std::floor(milliseconds / kDay);
  CalendarTime time{1970, 1, 1};
  DATE date = 0;
  // The bound keeps the cast to int in range. An invalid date arrives as NaN, fails this
  // comparison too and so is refused.
  bool valid = std::fabs(days) < 10000 * 366;
  if (valid) {
    time.day += static_cast<int>(days);
    time.second = static_cast<int>((milliseconds - days * kDay) / 1000);
    valid = DateOfCalendar(time, date);
  }
  if (!valid) throw CallFailure("a date is invalid", E_INVALIDARG);
  return Variant::Date(date);
}

// The temporary text is gone when this returns, so no later push can raise an error past it.
void StoreText(std::string& buffer, BSTR text) noexcept { buffer = ToScriptText(ViewOf(text)); }

}  // namespace

Variant VariantOfScriptValue(duk_context* heap, duk_idx_t index, void* plainValue) {
  duk_size_t size = 0;
  switch (duk_get_type(heap, index)) {
    case DUK_TYPE_UNDEFINED: return {};
    case DUK_TYPE_NULL: return Variant::Null();
    case DUK_TYPE_BOOLEAN: return Variant(duk_get_boolean(heap, index) != 0);
    case DUK_TYPE_NUMBER: {
      const double number = duk_get_number(heap, index);
      // NaN fails both comparisons and stays a double, as 3.5 does because its integer 3 differs.
      const bool fits = number >= INT32_MIN && number <= INT32_MAX;
      const auto integer = fits ? static_cast<std::int32_t>(number) : 0;
      return fits && integer == number ? Variant(integer) : Variant(number);
    }
    case DUK_TYPE_STRING: {
      const char* text = duk_get_lstring(heap, index, &size);
      return Variant(FromScriptText({text, size}));
    }
  }
  // This must come before the prelude's function, which would turn a buffer into text.
  if (duk_is_buffer_data(heap, index)) {
    const void* bytes = duk_get_buffer_data(heap, index, &size);
    return Variant::Bytes(bytes, size);
  }
  duk_push_heapptr(heap, plainValue);
  // The index must count from the bottom of the stack, because the function just pushed shifts
  // what a negative one means.
  duk_dup(heap, index);
  // Turning an object into text can run the script's own toString, so the call is protected.
  const bool plain = duk_pcall(heap, 1) == DUK_EXEC_SUCCESS;
  Variant value = duk_is_number(heap, -1) ? DateOfLocalTime(duk_get_number(heap, -1))
                                          : Variant(FromScriptText(duk_safe_to_string(heap, -1)));
  duk_pop(heap);
  if (!plain) throw CallFailure(ToScriptText(ViewOf(value.bstr)), E_INVALIDARG);
  return value;
}

void PushScriptValue(duk_context* heap, const VARIANT& value, void* makeDate, std::string& buffer) {
  switch (value.vt) {
    case VT_NULL: return duk_push_null(heap);
    case VT_I1: return duk_push_int(heap, value.i1);
    case VT_UI1: return duk_push_int(heap, value.ui1);
    case VT_I2: return duk_push_int(heap, value.i2);
    case VT_I4: return duk_push_int(heap, value.i4);
    case VT_UI4: return duk_push_uint(heap, value.ui4);
    case VT_I8: return duk_push_number(heap, static_cast<double>(value.i8));
    case VT_UI8: return duk_push_number(heap, static_cast<double>(value.ui8));
    case VT_R4: return duk_push_number(heap, value.r4);
    case VT_R8: return duk_push_number(heap, value.r8);
    // A currency counts ten-thousandths: 12345 units become 1.2345.
    case VT_CY: return duk_push_number(heap, static_cast<double>(value.cy.units) / 10000);
    case VT_BOOL: return duk_push_boolean(heap, value.boolean != 0);
    case VT_BSTR: {
      StoreText(buffer, value.bstr);
      duk_push_lstring(heap, buffer.data(), buffer.size());
      return;
    }
    case VT_DATE: {
      const CalendarTime time = CalendarOfDate(value.date);
      duk_push_heapptr(heap, makeDate);
      // The order is that of makeDate's parameters. The month goes in counted from 1, since
      // makeDate subtracts the 1.
      for (const int field :
           {time.year, time.month, time.day, time.hour, time.minute, time.second}) {
        duk_push_int(heap, field);
      }
      return duk_call(heap, 6);
    }
    case VT_ARRAY | VT_UI1: {
      const std::size_t size = value.array ? value.array->size : 0;
      void* bytes = duk_push_fixed_buffer(heap, size);
      if (size) std::memcpy(bytes, value.array->bytes, size);
      // The array object keeps the plain buffer alive, so the buffer's own stack entry can go.
      duk_push_buffer_object(heap, -1, 0, size, DUK_BUFOBJ_UINT8ARRAY);
      return duk_remove(heap, -2);
    }
  }
  duk_push_undefined(heap);
}

}  // namespace platform
