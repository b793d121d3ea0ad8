#include "define/Utility/CZRBinaryObject.h"

#include "Reuse/Text/Base64.h"
#include "define/Recordset/CZRField.h"
#include "define/Utility/HostMemory.h"
#include "define/Utility/LocatedBytes.h"
#include "shells/IZRBinaryObject.h"

namespace ZRDefine {

platform::ComPtr<CZRBinaryObject> CZRBinaryObject::Create(std::string bytes) {
  return platform::MakeObject<CZRBinaryObject>(std::move(bytes));
}

std::uint64_t CZRBinaryObject::DataBuf() const {
  return bytes_.empty() ? 0 : reinterpret_cast<std::uintptr_t>(bytes_.data());
}

std::u16string CZRBinaryObject::AsBase64Text() const {
  const auto text = ZRReuse::Base64EncodeBytes(bytes_);
  return {text.begin(), text.end()};
}

bool CZRBinaryObject::LoadFromFile(std::u16string_view location) {
  bytes_ = ReadLocatedBytes(location);
  return !bytes_.empty();
}

bool CZRBinaryObject::LoadFromField(CZRField* field) {
  bytes_.clear();
  if (!field || field->FieldType() != zrftBinary || field->IsNull()) return false;
  const auto bytes = field->Bytes();
  bytes_.assign(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  return true;
}

bool CZRBinaryObject::LoadFromBase64Text(std::u16string_view text) {
  bytes_ = ZRReuse::DecodeBase64Text(text).value_or(std::string());
  return !bytes_.empty();
}

bool CZRBinaryObject::LoadFromVariant(const VARIANT& value) {
  const VARIANT direct = platform::Dereferenced(value);
  if (direct.vt == VT_BSTR) return LoadFromBase64Text(platform::ViewOf(direct.bstr));
  const auto bytes = platform::BytesOf(value);
  bytes_ = bytes.value_or(std::string_view());
  return bytes.has_value();
}

void CZRBinaryObject::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  bytes_ = BytesAt(address, size);
}

bool CZRBinaryObject::SaveToFile(std::u16string_view location) const {
  return !bytes_.empty() && WriteLocatedBytes(location, bytes_);
}

platform::Variant CZRBinaryObject::SaveToVariant() const {
  return bytes_.empty() ? platform::Variant()
                        : platform::Variant::Bytes(bytes_.data(), bytes_.size());
}

}  // namespace ZRDefine
