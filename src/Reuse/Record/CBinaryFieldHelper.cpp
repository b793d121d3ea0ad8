/*
 * Moves the bytes of a binary field into and out of variants, Base64 texts and sort keys. The
 * setters replace the value through Assign once they have found bytes. For empty or undecodable
 * input they answer Null and leave the old bytes in place.
 */
#include "Reuse/Record/CBinaryFieldHelper.h"

#include "Reuse/Text/Base64.h"
#include "platform/com/object.h"

namespace ZRReuse {

platform::Variant CBinaryFieldHelper::GetVariant() const {
  return platform::Variant::Bytes(value_.data(), value_.size());
}

std::u16string CBinaryFieldHelper::GetString() const {
  const std::string text =
      Base64EncodeBytes({reinterpret_cast<const char*>(value_.data()), value_.size()});
  return {text.begin(), text.end()};
}

Taken CBinaryFieldHelper::SetVariant(const VARIANT& value) {
  const VARIANT direct = platform::Dereferenced(value);
  if (direct.vt == VT_BSTR) return SetString(platform::ViewOf(direct.bstr));
  if (!(direct.vt & VT_ARRAY)) return Taken::Nothing;
  // An array whose elements aren't bytes is an error, whereas a variant that is neither text nor
  // array is ignored.
  if (direct.vt != (VT_ARRAY | VT_UI1)) throw platform::HResultError{E_INVALIDARG};
  if (!direct.array || direct.array->size == 0) return Taken::Null;
  Assign(std::as_bytes(std::span(direct.array->bytes, direct.array->size)));
  return Taken::Value;
}

Taken CBinaryFieldHelper::SetString(std::u16string_view text) {
  const auto picture = GetImageBase64Payload(text);  // A browser gives it behind "data:image/...".
  // The pointer decides, not the length: a payload that is empty but has a pointer doesn't fall
  // back to the whole text.
  const auto bytes = DecodeBase64Text(picture.data() ? picture : text);
  if (!bytes || bytes->empty()) return Taken::Null;
  Assign(std::as_bytes(std::span(*bytes)));
  return Taken::Value;
}

void CBinaryFieldHelper::AppendSortKey(std::string& keys, bool) const {
  // The size comes first, high byte first, so 258 bytes begin with 0, 0, 1, 2.
  for (int shift = 24; shift >= 0; shift -= 8) keys += static_cast<char>(value_.size() >> shift);
  keys.append(reinterpret_cast<const char*>(value_.data()), value_.size());
}

void CBinaryFieldHelper::NotImplemented() { throw platform::HResultError{E_NOTIMPL}; }

}  // namespace ZRReuse
