/*
 * Converts bytes to Base64 and back, and judges whether a text looks like it. One template decodes
 * both narrow and wide text, and its lookup table is built from the encoder's alphabet, so the two
 * directions can't disagree.
 */
#include "Reuse/Text/Base64.h"

#include <algorithm>
#include <array>
#include <cstdint>

#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr char kAlphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr auto kValues = [] {
  std::array<std::int8_t, 128> values{};
  values.fill(-1);
  for (std::int8_t i = 0; i < 64; ++i) values[static_cast<std::uint8_t>(kAlphabet[i])] = i;
  return values;
}();

template <class Char>
int ValueOf(Char c) {
  // Unsigned, because a negative char would index before the table; so it lands beyond the end and
  // counts as foreign.
  const auto code = static_cast<std::make_unsigned_t<Char>>(c);
  return code < kValues.size() ? kValues[code] : -1;
}

template <class Char>
std::optional<std::string> Decode(std::basic_string_view<Char> text) {
  std::string bytes;
  bytes.reserve(text.size() / 4 * 3 + 3);
  std::uint32_t bits = 0;
  int count = 0;
  std::size_t foreign = 0;
  for (const Char c : text) {
    if (c == 0) break;
    const int value = ValueOf(c);
    if (value < 0) {
      if (c != '=' && !platform::IsWhiteSpace(static_cast<char16_t>(c))) ++foreign;
      continue;
    }
    // The lowest `count` bits are still to be written. After "TW" there are 12: the upper 8 give
    // "M" and 4 wait for the next character. Older bits drop out at the top.
    bits = bits << 6 | static_cast<std::uint32_t>(value);
    count += 6;
    if (count >= 8) {
      count -= 8;
      bytes += static_cast<char>(bits >> count);
    }
  }
  // Of 9 characters, 2 foreign ones pass and 3 don't.
  if (bytes.empty() || foreign * 3 >= text.size()) return {};
  return bytes;
}

// The last two characters may be padding and are not looked at.
template <class Char>
bool StartsLikeBase64(std::basic_string_view<Char> text) {
  if (text.size() < 2) return false;
  const auto head = text.substr(0, std::min<std::size_t>(64, text.size() - 2));
  return std::all_of(head.begin(), head.end(), [](Char c) { return ValueOf(c) >= 0; });
}

}  // namespace

std::string Base64EncodeBytes(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
    std::uint32_t bits = 0;
    for (std::size_t k = 0; k < 3; ++k) {
      bits = bits << 8 | (k < count ? static_cast<std::uint8_t>(bytes[i + k]) : 0);
    }
    for (std::size_t k = 0; k < 4; ++k) {
      // A group of n bytes gives n + 1 characters and is filled up with padding: "M" becomes
      // "TQ==".
      text += k <= count ? kAlphabet[bits >> (18 - 6 * k) & 63] : '=';
    }
  }
  return text;
}

std::optional<std::string> Base64DecodeToBytes(std::string_view text) { return Decode(text); }
std::optional<std::string> DecodeBase64Text(std::u16string_view text) { return Decode(text); }

bool LooksLikeBase64(std::string_view bytes) {
  const auto mayEnd = [](char c) { return ValueOf(c) >= 0 || c == '='; };
  // StartsLikeBase64 has to come first, as it refuses texts too short for the two accesses at the
  // end.
  return StartsLikeBase64(bytes) && mayEnd(bytes.back()) && mayEnd(bytes[bytes.size() - 2]);
}
bool LooksLikeBase64W(std::u16string_view text) { return StartsLikeBase64(text); }

std::u16string_view GetImageBase64Payload(std::u16string_view text) {
  // An address can't pass as plain Base64, because its colon is among the characters tested.
  if (LooksLikeBase64W(text)) return text;
  constexpr std::u16string_view kAddress = u"data:image";
  constexpr std::size_t kLongestHead = 30;
  if (!platform::StartsWithName(text, kAddress)) return {};
  // In "data:image/png;base64," the comma is at 21. Searching only the head avoids a run through a
  // long text without one.
  const std::size_t comma = text.substr(0, kLongestHead).find(u',');
  return comma == text.npos ? std::u16string_view() : text.substr(comma + 1);
}

}  // namespace ZRReuse
