/*
 * Reads a file into a string through one descriptor, which closes itself on each way out. The size
 * from fstat sets the first buffer, the loop then reads to the real end, and the string is cut to
 * what came.
 */
#include "platform/files/read_file.h"

#include <sys/stat.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <new>

#include "platform/com/memory.h"
#include "platform/files/descriptor.h"
#include "platform/memory/large_pages.h"

namespace platform {
namespace {

constexpr std::size_t kLargestFile = UINT32_MAX;

[[noreturn]] void Fail(const std::filesystem::path& file, int error) {
  throw std::filesystem::filesystem_error("cannot read", file, {error, std::generic_category()});
}

}  // namespace

std::string ReadFile(const std::filesystem::path& file) {
  const Descriptor descriptor(file, O_RDONLY);
  if (!descriptor) Fail(file, errno);
  struct stat status {};
  if (fstat(descriptor.number(), &status) != 0) Fail(file, errno);
  if (S_ISDIR(status.st_mode)) Fail(file, EISDIR);
  const auto size = static_cast<std::size_t>(status.st_size);
  if (size > kLargestFile || !MayAllocate(size)) throw std::bad_alloc();

  // The size is only a hint: pipes and system files have none.
  std::string content;
  ReserveLargePages(content, size + 1);
  // The spare byte lets the read that finds the end run without growing: 10 bytes fill 10 of 11,
  // and the next read answers 0.
  content.resize(size + 1);
  std::size_t length = 0;
  for (;;) {
    if (length == content.size()) {
      if (length > kLargestFile) throw std::bad_alloc();
      content.resize(std::min(length * 2 + 4096, kLargestFile + 1));
    }
    const ssize_t count =
        read(descriptor.number(), content.data() + length, content.size() - length);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) Fail(file, EIO);
    if (count == 0) break;
    length += static_cast<std::size_t>(count);
  }
  // With fewer bytes than fstat told, the content is incomplete and must not pass for the whole.
  if (length < size) Fail(file, EIO);
  content.resize(length);
  return content;
}

}  // namespace platform
