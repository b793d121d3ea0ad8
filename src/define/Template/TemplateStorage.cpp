#include "define/Template/TemplateStorage.h"

#include <cstring>
#include <optional>

#include "Reuse/Files/TextFile.h"
#include "Reuse/Json/JsonText.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/Base64.h"
#include "Reuse/Text/Utf8Test.h"
#include "platform/compression/zlib.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace ZRDefine {

using ZRReuse::CZRException;
using ZRReuse::kUtf16Mark;
using ZRReuse::kUtf8Mark;
using ZRReuse::TextOfUtf16;

namespace {

constexpr std::uint32_t kNotInflated = 26081;
constexpr std::string_view kBase64Prefix = "BASE64";
constexpr std::size_t kSizeLength = 4;      // The text's size stands before its compressed bytes.
constexpr std::size_t kHighestRatio = 100;  // A higher compression is taken for an attack.

bool IsTemplateText(std::string_view text) {
  return veltrane::IsJsonObjectTextA(text) || text.starts_with("_WR_") ||
         text.starts_with("Object");
}

bool IsTemplateText(std::u16string_view text) {
  return veltrane::IsJsonObjectText(text) || text.starts_with(u"_WR_") ||
         platform::StartsWithName(text, u"Object");
}

bool IsUtf16Template(std::string_view bytes) {
  if (bytes.starts_with(kUtf16Mark)) bytes.remove_prefix(kUtf16Mark.size());
  // Every template begins with an ASCII character, whose second byte is 0 in UTF-16.
  return bytes.size() >= 2 && !bytes[1] && IsTemplateText(TextOfUtf16(bytes));
}

std::u16string DecodeTemplateText(std::string_view bytes, ZRTextEncodeMode& encoding) {
  encoding = zrtemUTF8;
  if (bytes.starts_with(kUtf8Mark)) return platform::FromUtf8(bytes.substr(kUtf8Mark.size()));
  if (bytes.starts_with(kUtf16Mark) || IsUtf16Template(bytes)) {
    encoding = zrtemUnicode;
    return TextOfUtf16(bytes.substr(bytes.starts_with(kUtf16Mark) ? kUtf16Mark.size() : 0));
  }
  if (ZRReuse::IsStrictUtf8(bytes)) return platform::FromUtf8(bytes);
  encoding = zrtemAnsi;
  return platform::FromBytes(bytes, platform::AnsiCodePage());
}

// The ANSI code page lacks most characters, and some texts in it read as UTF-8. A template that
// would not come back whole is saved as UTF-8.
std::string EncodeTemplateText(std::u16string_view text, ZRTextEncodeMode encoding) {
  auto bytes = ZRReuse::EncodeTextForFile(text, encoding);
  if (encoding != zrtemAnsi || DecodeTemplateText(bytes, encoding) == text) return bytes;
  return ZRReuse::EncodeTextForFile(text, zrtemUTF8);
}

std::string Compressed(std::string_view text) {
  const auto size = static_cast<std::uint32_t>(text.size());
  std::string bytes(kSizeLength, '\0');
  std::memcpy(bytes.data(), &size, kSizeLength);
  auto packed = platform::Deflate(text);
  // A very uniform text, such as that of a blank picture, packs so well that reading would refuse
  // it.
  if (text.size() / packed.size() > kHighestRatio) packed = platform::Deflate(text, 0);
  return bytes + packed;
}

std::string Inflated(std::string_view bytes) {
  if (bytes.size() <= kSizeLength) throw CZRException(kNotInflated);
  std::uint32_t size;
  std::memcpy(&size, bytes.data(), kSizeLength);
  bytes.remove_prefix(kSizeLength);
  if (size / bytes.size() > kHighestRatio) throw CZRException(kNotInflated);
  auto text = platform::Inflate(bytes, size);
  if (!text) throw CZRException(kNotInflated);
  return *std::move(text);
}

// Answers the Base64 text in the bytes as narrow characters, or nothing if they are no Base64.
std::optional<std::string> Base64Part(std::string_view bytes) {
  if (bytes.starts_with(kUtf8Mark)) bytes.remove_prefix(kUtf8Mark.size());
  if (bytes.starts_with(kBase64Prefix)) return std::string(bytes.substr(kBase64Prefix.size()));
  if (ZRReuse::LooksLikeBase64(bytes)) return std::string(bytes);
  const auto prefix = TextOfUtf16(bytes.substr(0, 2 * kBase64Prefix.size()));
  if (!platform::SameName(prefix, u"BASE64")) return std::nullopt;
  std::string text;
  for (std::size_t i = 2 * kBase64Prefix.size(); i < bytes.size(); i += 2) text += bytes[i];
  return text;
}

}  // namespace

std::string TemplateToBytes(std::u16string_view text, const TemplateForm& form) {
  auto encoded = EncodeTemplateText(text, form.TextEncode);
  if (form.StorageFormat == zrsfText) return encoded;
  auto bytes = Compressed(encoded);
  if (form.StorageFormat != zrsfBinBase64) return bytes;
  return std::string(kBase64Prefix) + ZRReuse::Base64EncodeBytes(bytes);
}

std::u16string TemplateFromBytes(std::string_view bytes, TemplateForm& form) {
  const bool hasUtf8Mark = bytes.starts_with(kUtf8Mark);
  if (IsTemplateText(bytes.substr(hasUtf8Mark ? kUtf8Mark.size() : 0)) || IsUtf16Template(bytes)) {
    form.StorageFormat = zrsfText;
    return DecodeTemplateText(bytes, form.TextEncode);
  }
  if (const auto base64 = Base64Part(bytes)) {
    form.StorageFormat = zrsfBinBase64;
    const auto decoded = ZRReuse::Base64DecodeToBytes(*base64);
    if (!decoded) {
      throw CZRException(u"CZRReport::DoLoadFromBinBase64 function decode base64 failed!");
    }
    return DecodeTemplateText(Inflated(*decoded), form.TextEncode);
  }
  form.StorageFormat = zrsfBinary;
  return DecodeTemplateText(Inflated(bytes), form.TextEncode);
}

}  // namespace ZRDefine
