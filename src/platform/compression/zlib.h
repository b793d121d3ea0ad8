// Compression in zlib's form.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

std::string Deflate(std::string_view bytes, int level = -1);  // 0 only packs

// Takes zlib, gzip and bare deflate data. Nothing when the data is damaged, cut off or longer
// than the limit.
std::optional<std::string> Inflate(std::string_view bytes,
                                   std::size_t limit = std::size_t{1} << 30);

}  // namespace platform
