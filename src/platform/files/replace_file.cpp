#include "platform/files/replace_file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <string>
#include <utility>

namespace platform {

namespace {

namespace fs = std::filesystem;

[[noreturn]] void Fail(const fs::path& file, int error) {
  throw fs::filesystem_error("cannot write", file, {error, std::generic_category()});
}

// Writes everything as far as the disk; 0 or the error.
int WriteAndClose(int descriptor, std::string_view content) {
  int error = 0;
  while (!content.empty() && !error) {
    const auto written = write(descriptor, content.data(), content.size());
    if (written >= 0) {
      content.remove_prefix(written);
    } else if (errno != EINTR) {
      error = errno;
    }
  }
  // Devices cannot be synchronized.
  if (!error && fsync(descriptor) != 0 && errno != EINVAL && errno != EROFS) error = errno;
  if (close(descriptor) != 0 && !error && errno != EINTR) error = errno;
  return error;
}

void OverwriteInPlace(const fs::path& file, std::string_view content) {
  const int descriptor = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
  if (descriptor < 0) Fail(file, errno);
  if (const int error = WriteAndClose(descriptor, content)) Fail(file, error);
}

}  // namespace

void ReplaceFile(const fs::path& path, std::string_view content) {
  std::error_code ignored;
  const fs::path target = fs::canonical(path, ignored);
  const fs::path& file = target.empty() ? path : target;
  struct stat old {};
  const bool exists = stat(file.c_str(), &old) == 0;
  if (exists && !S_ISREG(old.st_mode)) return OverwriteInPlace(file, content);
  if (exists && access(file.c_str(), W_OK) != 0) Fail(file, errno);

  static std::atomic<unsigned> count{0};
  const fs::path fresh = file.parent_path() / (".zr" + std::to_string(getpid()) + "-" +
                                               std::to_string(++count) + ".tmp");
  const int descriptor = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
  if (descriptor < 0) {
    if (exists && (errno == EACCES || errno == EPERM)) return OverwriteInPlace(file, content);
    Fail(file, errno);
  }
  int error = WriteAndClose(descriptor, content);
  if (exists && !error) {
    if (chown(fresh.c_str(), old.st_uid, old.st_gid) != 0) {
      // Somebody else's file: it becomes the writer's.
    }
    chmod(fresh.c_str(), old.st_mode & 07777);
  }
  if (!error && rename(fresh.c_str(), file.c_str()) != 0) error = errno;
  if (error) {
    unlink(fresh.c_str());
    Fail(file, error);
  }
}

}  // namespace platform
