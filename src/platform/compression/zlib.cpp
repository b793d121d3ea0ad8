#include "platform/compression/zlib.h"

#include <zlib.h>

#include <algorithm>
#include <climits>
#include <memory>
#include <new>

namespace platform {
namespace {

constexpr int kZlibOrGzip = MAX_WBITS + 32;
constexpr int kBareDeflate = -MAX_WBITS;

std::optional<std::string> InflateAs(int form, std::string_view bytes, std::size_t limit) {
  z_stream stream{};
  if (inflateInit2(&stream, form) != Z_OK) return {};
  const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, inflateEnd);
  std::string result;
  std::size_t written = 0;
  for (int status = Z_OK; status != Z_STREAM_END;) {
    if (written == result.size()) {
      if (written == limit) return {};
      result.resize(std::min(limit, std::max<std::size_t>(2 * bytes.size(), 2 * written) + 64));
    }
    const uInt input = std::min<std::size_t>(bytes.size(), UINT_MAX);
    const uInt room = std::min<std::size_t>(result.size() - written, UINT_MAX);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = input;
    stream.next_out = reinterpret_cast<Bytef*>(result.data() + written);
    stream.avail_out = room;
    status = inflate(&stream, Z_NO_FLUSH);
    bytes.remove_prefix(input - stream.avail_in);
    written += room - stream.avail_out;
    if (status != Z_OK && status != Z_STREAM_END) return {};
  }
  result.resize(written);
  return result;
}

}  // namespace

std::string Deflate(std::string_view bytes, int level) {
  uLongf size = compressBound(bytes.size());
  std::string result(size, '\0');
  if (compress2(reinterpret_cast<Bytef*>(result.data()), &size,
                reinterpret_cast<const Bytef*>(bytes.data()), bytes.size(), level) != Z_OK) {
    throw std::bad_alloc();
  }
  result.resize(size);
  return result;
}

std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit) {
  auto result = InflateAs(kZlibOrGzip, bytes, limit);
  return result ? result : InflateAs(kBareDeflate, bytes, limit);
}

}  // namespace platform
