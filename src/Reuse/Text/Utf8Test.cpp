#include "Reuse/Text/Utf8Test.h"

#include <cstdint>

namespace ZRReuse {
namespace {

// UTF-8 never has the bytes 0xC0 and 0xC1, with which some common words of other encodings begin.
int FollowingBytes(std::uint8_t lead) {
  if (lead < 0x80) return 0;
  if (lead < 0xC2 || lead > 0xF4) return -1;
  return lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
}

bool IsUtf8(std::string_view bytes, bool mayBeCutOff) {
  for (std::size_t i = 0; i < bytes.size();) {
    int following = FollowingBytes(static_cast<std::uint8_t>(bytes[i++]));
    if (following < 0) return false;
    for (; following; --following, ++i) {
      if (i == bytes.size()) return mayBeCutOff;
      if ((bytes[i] & 0xC0) != 0x80) return false;
    }
  }
  return true;
}

}  // namespace

bool IsUtf8Text(std::string_view bytes) { return IsUtf8(bytes, true); }
bool IsStrictUtf8(std::string_view bytes) { return IsUtf8(bytes, false); }

}  // namespace ZRReuse
