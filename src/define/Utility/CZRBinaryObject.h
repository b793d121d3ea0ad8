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
  std::uint64_t DataBuf() const;  // 0 when empty
  std::u16string AsBase64Text() const;

  // Whatever comes, the old bytes are gone.
  bool LoadFromFile(std::u16string_view location);
  bool LoadFromField(CZRField* field);  // a binary one that is not null
  bool LoadFromBase64Text(std::u16string_view text);
  bool LoadFromVariant(const VARIANT& value);  // a byte array or Base64 text
  void LoadFromMemory(std::uint64_t address, std::int32_t size);

  bool SaveToFile(std::u16string_view location) const;
  platform::Variant SaveToVariant() const;

 private:
  std::string bytes_;
};

}  // namespace ZRDefine
