// The one table of value conversions: fields, parameters, scripts and hosts all use it.
#include <charconv>
#include <cmath>
#include <limits>
#include <utility>

#include "platform/com/variant.h"
#include "platform/text/calendar.h"
#include "platform/text/locale.h"

namespace platform {
namespace {

constexpr std::int64_t kUnits = 10000;  // A currency amount of 1 has so many units.

bool IntegerOf(const VARIANT& value, std::int64_t& number) {
  switch (value.vt) {
    case VT_I4: number = value.i4; return true;
    case VT_I2: number = value.i2; return true;
    case VT_BOOL: number = value.boolean; return true;
    case VT_I8: number = value.i8; return true;
    case VT_I1: number = value.i1; return true;
    case VT_UI1: number = value.ui1; return true;
    case VT_UI4: number = value.ui4; return true;
    case VT_UI8: number = value.i8; return value.i8 >= 0;
    case VT_EMPTY: number = 0; return true;
    default: return false;
  }
}

HRESULT ToDouble(const VARIANT& value, double& number) {
  if (std::int64_t integer; IntegerOf(value, integer)) {
    number = static_cast<double>(integer);
    return S_OK;
  }
  switch (value.vt) {
    case VT_R8: number = value.r8; return S_OK;
    case VT_DATE: number = value.date; return S_OK;
    case VT_R4: number = value.r4; return S_OK;
    case VT_UI8: number = static_cast<double>(value.ui8); return S_OK;
    case VT_CY: number = static_cast<double>(value.cy.units) / kUnits; return S_OK;
    case VT_BSTR: return DoubleOfText(ViewOf(value.bstr), number) ? S_OK : DISP_E_TYPEMISMATCH;
    default: return DISP_E_TYPEMISMATCH;
  }
}

// Halves go to the even neighbour.
HRESULT Round(double value, std::int64_t& number) {
  constexpr double kLimit = 9223372036854775808.0;
  if (!(value >= -kLimit && value < kLimit)) return DISP_E_OVERFLOW;
  number = static_cast<std::int64_t>(std::nearbyint(value));
  return S_OK;
}

std::int64_t RoundedAmount(CY amount) {
  const std::int64_t whole = amount.units / kUnits;
  const std::int64_t rest = std::abs(amount.units % kUnits);
  const bool away = rest > kUnits / 2 || (rest == kUnits / 2 && whole % 2 != 0);
  return away ? whole + (amount.units < 0 ? -1 : 1) : whole;
}

HRESULT ToInteger(const VARIANT& value, std::int64_t& number) {
  if (IntegerOf(value, number)) return S_OK;
  if (value.vt == VT_CY) {
    number = RoundedAmount(value.cy);
    return S_OK;
  }
  double real;
  const HRESULT result = ToDouble(value, real);
  return FAILED(result) ? result : Round(real, number);
}

template <class T>
HRESULT ToInteger(const VARIANT& value, T& field) {
  std::int64_t number;
  if (const HRESULT result = ToInteger(value, number); FAILED(result)) return result;
  if (!std::in_range<T>(number)) return DISP_E_OVERFLOW;
  field = static_cast<T>(number);
  return S_OK;
}

HRESULT ToCurrency(const VARIANT& value, CY& amount) {
  if (std::int64_t number; IntegerOf(value, number)) {
    return __builtin_mul_overflow(number, kUnits, &amount.units) ? DISP_E_OVERFLOW : S_OK;
  }
  double real;
  const HRESULT result = ToDouble(value, real);
  return FAILED(result) ? result : Round(real * kUnits, amount.units);
}

HRESULT ToDate(const VARIANT& value, DATE& date) {
  if (value.vt == VT_BSTR) {
    return DateOfText(ViewOf(value.bstr), date) ? S_OK : DISP_E_TYPEMISMATCH;
  }
  if (const HRESULT result = ToDouble(value, date); FAILED(result)) return result;
  return CalendarOfDate(date).year ? S_OK : DISP_E_OVERFLOW;
}

HRESULT ToBoolean(const VARIANT& value, VARIANT_BOOL& boolean) {
  if (value.vt == VT_BSTR) {
    const std::u16string_view text = ViewOf(value.bstr);
    const bool isTrue = SameName(text, u"True");
    if (isTrue || SameName(text, u"False")) {
      boolean = isTrue ? -1 : 0;
      return S_OK;
    }
  }
  double number;
  if (const HRESULT result = ToDouble(value, number); FAILED(result)) return result;
  boolean = number != 0 ? -1 : 0;
  return S_OK;
}

HRESULT ToText(const VARIANT& value, BSTR& text) {
  const auto store = [&text](std::u16string_view characters) {
    text = NewBstr(characters);
    return text ? S_OK : E_OUTOFMEMORY;
  };
  if (value.vt == VT_EMPTY) return store(u"");
  if (std::int64_t number; IntegerOf(value, number)) {
    char digits[24];
    const auto result = std::to_chars(digits, std::end(digits), number);
    return store(std::u16string(digits, result.ptr));
  }
  switch (value.vt) {
    case VT_R8: return store(TextOfDouble(value.r8));
    case VT_R4: return store(TextOfDouble(value.r4, std::numeric_limits<float>::digits10 + 1));
    case VT_UI8: return store(TextOfDouble(static_cast<double>(value.ui8)));
    case VT_CY: return store(TextOfCurrency(value.cy));
    case VT_DATE: {
      const std::u16string date = TextOfDate(value.date);
      return date.empty() ? DISP_E_OVERFLOW : store(date);
    }
    case VT_GUID: return value.guid ? store(TextOfGuid(*value.guid)) : DISP_E_TYPEMISMATCH;
    default: return DISP_E_TYPEMISMATCH;
  }
}

template <class I>
HRESULT ToInterface(const VARIANT& value, I*& object) {
  if (value.vt != VT_DISPATCH && value.vt != VT_UNKNOWN) return DISP_E_TYPEMISMATCH;
  object = QueryFor<I>(value.unknown).Detach();
  return object || !value.unknown ? S_OK : E_NOINTERFACE;
}

HRESULT Convert(const VARIANT& value, VARIANT& result) {
  switch (result.vt) {
    case VT_I1: return ToInteger(value, result.i1);
    case VT_I2: return ToInteger(value, result.i2);
    case VT_I4: return ToInteger(value, result.i4);
    case VT_I8: return ToInteger(value, result.i8);
    case VT_UI1: return ToInteger(value, result.ui1);
    case VT_UI4: return ToInteger(value, result.ui4);
    case VT_UI8: return ToInteger(value, result.ui8);
    case VT_R8: return ToDouble(value, result.r8);
    case VT_R4: {
      double number;
      if (const HRESULT code = ToDouble(value, number); FAILED(code)) return code;
      if (std::fabs(number) > std::numeric_limits<float>::max()) return DISP_E_OVERFLOW;
      result.r4 = static_cast<float>(number);
      return S_OK;
    }
    case VT_CY: return ToCurrency(value, result.cy);
    case VT_DATE: return ToDate(value, result.date);
    case VT_BOOL: return ToBoolean(value, result.boolean);
    case VT_BSTR: return ToText(value, result.bstr);
    case VT_DISPATCH: return ToInterface(value, result.dispatch);
    case VT_UNKNOWN: return ToInterface(value, result.unknown);
    default: return DISP_E_TYPEMISMATCH;
  }
}

bool IsObject(VARTYPE type) { return type == VT_DISPATCH || type == VT_UNKNOWN; }

}  // namespace

HRESULT VariantChangeType(VARIANT& target, const VARIANT& source, VARTYPE type) {
  VARIANT value = Dereferenced(source);
  if (value.vt == type) return &target == &source ? S_OK : VariantCopy(&target, &value);

  Variant member;  // An object stands for the value of its default member.
  if (value.vt == VT_DISPATCH && value.dispatch && !IsObject(type)) {
    const HRESULT called = value.dispatch->Invoke(
        DISPID_VALUE, DISPATCH_METHOD | DISPATCH_PROPERTYGET, {nullptr, 0}, &member);
    if (FAILED(called)) return DISP_E_TYPEMISMATCH;
    value = member;
    if (value.vt == type) {
      VariantClear(&target);
      target = member.Detach();
      return S_OK;
    }
  }

  VARIANT result{type, {}};
  const HRESULT converted = Convert(value, result);
  if (FAILED(converted)) return converted;
  VariantClear(&target);
  target = result;
  return S_OK;
}

}  // namespace platform
