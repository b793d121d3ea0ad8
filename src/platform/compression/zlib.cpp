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
  return std::string(Deflater(level).Deflate(bytes));
}

Deflater::Deflater(int level) : stream_(std::make_unique<z_stream>()) {
  if (deflateInit(stream_.get(), level) != Z_OK) throw std::bad_alloc();
}

Deflater::~Deflater() { deflateEnd(stream_.get()); }

std::string_view Deflater::Deflate(std::string_view bytes) {
  z_stream& stream = *stream_;
  deflateReset(&stream);
  const std::size_t bound = deflateBound(&stream, bytes.size());
  if (result_.size() < bound) result_.resize(bound);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.next_out = reinterpret_cast<Bytef*>(result_.data());
  const char* const end = bytes.data() + bytes.size();
  for (int status = Z_OK; status == Z_OK;) {
    const auto* const next = reinterpret_cast<const char*>(stream.next_in);
    stream.avail_in = std::min<std::size_t>(end - next, UINT_MAX);
    stream.avail_out = UINT_MAX;  // The bound has made sure of the room.
    status = deflate(&stream, next + stream.avail_in == end ? Z_FINISH : Z_NO_FLUSH);
  }
  return {result_.data(), std::size_t(reinterpret_cast<char*>(stream.next_out) - result_.data())};
}

std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit) {
  auto result = InflateAs(kZlibOrGzip, bytes, limit);
  return result ? result : InflateAs(kBareDeflate, bytes, limit);
}

}  // namespace platform
