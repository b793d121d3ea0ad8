// Variant: a VARIANT that owns its value.
#pragma once

#include <optional>
#include <string_view>
#include <utility>

#include "platform/com/abi.h"
#include "platform/com/pointer.h"
#include "platform/com/text.h"

namespace platform {

class Variant : public VARIANT {
 public:
  Variant() : VARIANT{} {}
  Variant(std::int32_t value) : Variant(VT_I4) { i4 = value; }
  Variant(std::int64_t value) : Variant(VT_I8) {  // A number of 32 bits has their usual kind.
    i8 = value;
    if (std::in_range<std::int32_t>(value)) *this = static_cast<std::int32_t>(value);
  }
  Variant(double value) : Variant(VT_R8) { r8 = value; }
  Variant(bool value) : Variant(VT_BOOL) { boolean = value ? -1 : 0; }
  Variant(CY value) : Variant(VT_CY) { cy = value; }
  Variant(std::u16string_view value) : Variant(VT_BSTR) { bstr = NewBstr(value); }
  Variant(const char16_t* value) : Variant(std::u16string_view(value)) {}
  Variant(const std::u16string& value) : Variant(std::u16string_view(value)) {}
  Variant(const Text& value) : Variant(value.view()) {}
  Variant(IDispatch* value) : Variant(VT_DISPATCH) {
    dispatch = value;
    if (value) value->AddRef();
  }
  Variant(const VARIANT& value) : VARIANT{} { VariantCopy(this, &value); }
  Variant(const Variant& value) : Variant(static_cast<const VARIANT&>(value)) {}
  Variant(Variant&& value) noexcept : VARIANT(value) { static_cast<VARIANT&>(value) = {}; }
  Variant& operator=(Variant value) noexcept {
    std::swap(static_cast<VARIANT&>(*this), static_cast<VARIANT&>(value));
    return *this;
  }
  ~Variant() { VariantClear(this); }

  static Variant Null() { return Variant(VT_NULL); }
  static Variant Date(DATE value) {
    Variant result(VT_DATE);
    result.date = value;
    return result;
  }
  static Variant Bytes(const void* bytes, std::size_t size);  // Makes an array of bytes.

  // Gives the value away.
  VARIANT Detach() { return std::exchange(static_cast<VARIANT&>(*this), VARIANT{}); }

 private:
  explicit Variant(VARTYPE type) : VARIANT{} { vt = type; }
};

// Converts by the rules of the layer's locale (see platform/text/locale.h). Target may be
// the source. On failure the target keeps its value and a code says why.
HRESULT VariantChangeType(VARIANT& target, const VARIANT& source, VARTYPE type);

// Answers the value behind a by-reference variant, else the value itself. The source still owns it.
VARIANT Dereferenced(const VARIANT& value);

// Answers the bytes of an array, which the variant still owns, or nothing for any other kind.
std::optional<std::string_view> BytesOf(const VARIANT& value);

}  // namespace platform
