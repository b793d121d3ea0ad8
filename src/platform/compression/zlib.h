// Compression in zlib's form.
#pragma once

#include <algorithm>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// Level 0 stores the bytes as they are.
std::string Deflate(std::string_view bytes, int level = -1);

// Takes zlib, gzip and bare deflate data. Answers nothing when the data is damaged, cut off or
// longer than the limit.
std::optional<std::string> Inflate(std::string_view bytes,
                                   std::size_t limit = std::size_t{1} << 30);

// Answers how long data from outside may become when it is unpacked. Nothing useful packs better,
// so a longer result is taken for an attack on the memory.
constexpr std::size_t UnpackedLimit(std::size_t packedSize) {
  constexpr std::size_t kHarmless = std::size_t{64} << 20, kHighestRatio = 200;
  return std::max(kHarmless, kHighestRatio * packedSize);
}

}  // namespace platform
