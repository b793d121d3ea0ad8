#include "define/Template/TemplateStorage.h"

#include <algorithm>
#include <cstring>
#include <optional>
#include <type_traits>

#include "Reuse/Files/TextFile.h"
#include "Reuse/Json/JsonText.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/Base64.h"
#include "Reuse/Text/Utf8Test.h"
#include "platform/compression/zlib.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRDefine {

using ZRReuse::CZRException;
using ZRReuse::kUtf16Mark;
using ZRReuse::kUtf8Mark;
using ZRReuse::TextOfUtf16;

namespace {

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
  // Every template begins with an ASCII character, whose second byte is 0 in UTF-16.
  return bytes.size() >= 2 && !bytes[1] && IsTemplateText(TextOfUtf16(bytes));
}

// The binary form has the head of its compressed data behind the text's size.
bool IsPacked(std::string_view bytes) {
  if (bytes.size() < kSizeLength + 2) return false;
  const auto first = static_cast<unsigned char>(bytes[kSizeLength]);
  const auto second = static_cast<unsigned char>(bytes[kSizeLength + 1]);
  return (first & 0x0F) == 8 && (first * 256 + second) % 31 == 0;
}

// Texts have no control characters but those that part lines and columns.
template <class Char>
bool IsReadable(std::basic_string_view<Char> text) {
  return std::ranges::none_of(text, [](Char c) {
    return std::make_unsigned_t<Char>(c) < ' ' && c != '\t' && c != '\n' && c != '\f' && c != '\r';
  });
}

// Without its mark, UTF-16 is known by the zeros of its ASCII characters.
bool IsUtf16Text(std::string_view bytes) {
  if (bytes.starts_with(kUtf16Mark) || IsUtf16Template(bytes)) return true;
  return bytes.find('\0') != bytes.npos && !IsPacked(bytes) &&
         IsReadable<char16_t>(TextOfUtf16(bytes));
}

std::u16string DecodeTemplateText(std::string_view bytes, ZRTextEncodeMode& encoding) {
  encoding = zrtemUTF8;
  if (bytes.starts_with(kUtf8Mark)) return platform::FromUtf8(bytes.substr(kUtf8Mark.size()));
  if (IsUtf16Text(bytes)) {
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
  if (bytes.size() <= kSizeLength) throw CZRException(TextId::TemplateNotDecompressed);
  std::uint32_t size;
  std::memcpy(&size, bytes.data(), kSizeLength);
  bytes.remove_prefix(kSizeLength);
  if (size / bytes.size() > kHighestRatio) throw CZRException(TextId::TemplateNotDecompressed);
  auto text = platform::Inflate(bytes, size);
  if (!text) throw CZRException(TextId::TemplateNotDecompressed);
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
  const auto asText = [&] {
    form.StorageFormat = zrsfText;
    return DecodeTemplateText(bytes, form.TextEncode);
  };
  const bool hasUtf8Mark = bytes.starts_with(kUtf8Mark);
  if (IsTemplateText(bytes.substr(hasUtf8Mark ? kUtf8Mark.size() : 0)) ||
      bytes.starts_with(kUtf16Mark) || IsUtf16Template(bytes)) {
    return asText();
  }
  if (const auto base64 = Base64Part(bytes)) {
    form.StorageFormat = zrsfBinBase64;
    const auto decoded = ZRReuse::Base64DecodeToBytes(*base64);
    if (!decoded) {
      throw CZRException(u"CZRReport::DoLoadFromBinBase64 function decode base64 failed!");
    }
    return DecodeTemplateText(Inflated(*decoded), form.TextEncode);
  }
  // A text that is no whole template is read all the same, for then the user hears where it breaks.
  if (!bytes.empty() && (IsReadable(bytes) || IsUtf16Text(bytes))) return asText();
  form.StorageFormat = zrsfBinary;
  return DecodeTemplateText(Inflated(bytes), form.TextEncode);
}

}  // namespace ZRDefine
