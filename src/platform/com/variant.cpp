#include "platform/com/variant.h"

#include <cstring>
#include <new>

namespace platform {

Variant Variant::Bytes(const void* bytes, std::size_t size) {
  Variant result(VARTYPE{VT_ARRAY | VT_UI1});
  result.array =
      size <= UINT32_MAX ? SafeArrayCreateBytes(static_cast<std::uint32_t>(size)) : nullptr;
  if (!result.array) throw std::bad_alloc();
  if (size) std::memcpy(result.array->bytes, bytes, size);
  return result;
}

VARIANT Dereferenced(const VARIANT& value) {
  if (!(value.vt & VT_BYREF)) return value;
  if (value.vt == (VT_BYREF | VT_VARIANT)) return *static_cast<const VARIANT*>(value.byref);
  VARIANT result{static_cast<VARTYPE>(value.vt & ~VT_BYREF), {}};
  std::size_t size = 8;
  switch (result.vt) {
    case VT_I1:
    case VT_UI1: size = 1; break;
    case VT_I2:
    case VT_BOOL: size = 2; break;
    case VT_I4:
    case VT_UI4:
    case VT_R4: size = 4; break;
  }
  std::memcpy(&result.i8, value.byref, size);
  return result;
}

std::optional<std::string_view> BytesOf(const VARIANT& value) {
  const VARIANT direct = Dereferenced(value);
  if (direct.vt != (VT_ARRAY | VT_UI1)) return std::nullopt;
  if (!direct.array) return std::string_view();
  return std::string_view(reinterpret_cast<const char*>(direct.array->bytes), direct.array->size);
}

}  // namespace platform
