// A block of bytes that hosts and scripts load, pass on and save.
#pragma once

#include <string>
#include <string_view>

#include "platform/com/object.h"
#include "platform/com/variant.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRField;

class CZRBinaryObject : public platform::Object {
 public:
  using Interface = IZRBinaryObject;
  static platform::ComPtr<CZRBinaryObject> Create(std::string bytes = {});
  explicit CZRBinaryObject(std::string bytes) : bytes_(std::move(bytes)) {}

  const std::string& Bytes() const { return bytes_; }
  std::int32_t DataSize() const { return static_cast<std::int32_t>(bytes_.size()); }
  std::uint64_t DataBuf() const;  // The address is 0 while there are no bytes.
  std::u16string AsBase64Text() const;

  // Each of these drops the old bytes, even when it fails.
  bool LoadFromFile(std::u16string_view location);
  bool LoadFromField(CZRField* field);  // The field must be binary and not null.
  bool LoadFromBase64Text(std::u16string_view text);
  bool LoadFromVariant(const VARIANT& value);  // It takes a byte array or Base64 text.
  void LoadFromMemory(std::uint64_t address, std::int32_t size);

  bool SaveToFile(std::u16string_view location) const;
  platform::Variant SaveToVariant() const;

 private:
  std::string bytes_;
};

}  // namespace ZRDefine
