// Compresses many texts into zlib's form, such as the pages of a PDF document. It uses libdeflate,
// which is more than twice as fast as zlib but gives other bytes for the same text.
#pragma once

#include <memory>
#include <string>
#include <string_view>

struct libdeflate_compressor;

namespace platform {

class Deflater {
 public:
  explicit Deflater(int level);
  // The result is valid until the next call.
  std::string_view Deflate(std::string_view bytes);

 private:
  std::unique_ptr<libdeflate_compressor, void (*)(libdeflate_compressor*)> compressor_;
  std::string result_;
};

}  // namespace platform
