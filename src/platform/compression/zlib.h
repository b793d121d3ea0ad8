// Compression in zlib's form.
#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct z_stream_s;

namespace platform {

std::string Deflate(std::string_view bytes, int level = -1);  // 0 only packs

// The same for many texts, with the memory for it taken once.
class Deflater {
 public:
  explicit Deflater(int level);
  ~Deflater();
  std::string_view Deflate(std::string_view bytes);  // until the next call

 private:
  std::unique_ptr<z_stream_s> stream_;
  std::string result_;
};

// Takes zlib, gzip and bare deflate data. Nothing when the data is damaged, cut off or longer
// than the limit.
std::optional<std::string> Inflate(std::string_view bytes,
                                   std::size_t limit = std::size_t{1} << 30);

}  // namespace platform
