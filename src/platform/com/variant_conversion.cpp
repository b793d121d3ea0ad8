// The one table of value conversions: fields, parameters, scripts and hosts all use it.
#include "platform/com/variant.h"

namespace platform {

HRESULT VariantChangeType(VARIANT& target, const VARIANT& source, VARTYPE type) {
  const VARIANT value = Dereferenced(source);
  if (value.vt == type) return &target == &source ? S_OK : VariantCopy(&target, &value);
  return DISP_E_TYPEMISMATCH;
}

}  // namespace platform
