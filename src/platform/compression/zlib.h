// Compression in zlib's form.
#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct z_stream_s;

namespace platform {

// Level 0 stores the bytes as they are.
std::string Deflate(std::string_view bytes, int level = -1);

// A Deflater compresses many texts in turn, and takes the memory for that only once.
class Deflater {
 public:
  explicit Deflater(int level);
  ~Deflater();
  std::string_view Deflate(std::string_view bytes);  // The result is valid until the next call.

 private:
  std::unique_ptr<z_stream_s> stream_;
  std::string result_;
};

// Takes zlib, gzip and bare deflate data. Answers nothing when the data is damaged, cut off or
// longer than the limit.
std::optional<std::string> Inflate(std::string_view bytes,
                                   std::size_t limit = std::size_t{1} << 30);

}  // namespace platform
