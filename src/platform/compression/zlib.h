// Compression in zlib's form.
#pragma once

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

}  // namespace platform
