#include "platform/files/replace_file.h"

#include <sys/stat.h>

#include <cerrno>
#include <random>
#include <string>

#include "platform/files/descriptor.h"

namespace platform {
namespace {
namespace fs = std::filesystem;

[[noreturn]] void Fail(const fs::path& file, int error) {
  throw fs::filesystem_error("cannot write", file, {error, std::generic_category()});
}

// Writes everything as far as the disk; 0 or the error.
int WriteAndClose(Descriptor& descriptor, std::string_view content) {
  while (!content.empty()) {
    const ssize_t written = write(descriptor.number(), content.data(), content.size());
    if (written >= 0) {
      content.remove_prefix(static_cast<std::size_t>(written));
    } else if (errno != EINTR) {
      return errno;
    }
  }
  // Devices can't be synchronized.
  if (fsync(descriptor.number()) != 0 && errno != EINVAL && errno != EROFS) return errno;
  return descriptor.Close() || errno == EINTR ? 0 : errno;
}

void OverwriteInPlace(const fs::path& file, std::string_view content) {
  Descriptor descriptor(file, O_WRONLY | O_TRUNC);
  if (!descriptor) Fail(file, errno);
  if (const int error = WriteAndClose(descriptor, content)) Fail(file, error);
}

// Where a chain of links ends; the file there need not exist yet.
fs::path LinkTarget(fs::path file) {
  std::error_code error;
  for (int links = 0; links < 40 && fs::is_symlink(file, error); ++links) {
    file = file.parent_path() / fs::read_symlink(file, error);
  }
  return file;
}

fs::path NewNameBeside(const fs::path& file) {
  std::random_device random;
  return file.parent_path() /
         (".zr" + std::to_string(random()) + std::to_string(random()) + ".tmp");
}

// What the user may not keep, as another's ownership, becomes the user's.
void KeepOwnerAndMode(int descriptor, const struct stat& old) {
  [[maybe_unused]] const bool kept =
      fchown(descriptor, old.st_uid, old.st_gid) == 0 || fchown(descriptor, -1, old.st_gid) == 0;
  fchmod(descriptor, old.st_mode & 07777);
}

}  // namespace

void ReplaceFile(const fs::path& path, std::string_view content) {
  const fs::path file = LinkTarget(path);
  struct stat old {};
  const bool exists = stat(file.c_str(), &old) == 0;
  if (exists && !S_ISREG(old.st_mode)) return OverwriteInPlace(file, content);
  if (exists && access(file.c_str(), W_OK) != 0) Fail(file, errno);

  // A closed folder, or a file that is a mount of its own.
  const auto isRefused = [exists](int error) {
    return exists && (error == EACCES || error == EPERM || error == EBUSY);
  };
  const fs::path fresh = NewNameBeside(file);
  // Until it has the old file's mode, nobody else may read it.
  Descriptor descriptor(fresh, O_WRONLY | O_CREAT | O_EXCL, exists ? 0600 : 0666);
  int error = descriptor ? 0 : errno;
  if (!error) {
    if (exists) KeepOwnerAndMode(descriptor.number(), old);
    error = WriteAndClose(descriptor, content);
    if (!error && rename(fresh.c_str(), file.c_str()) != 0) error = errno;
    if (error) unlink(fresh.c_str());
  }
  if (isRefused(error)) return OverwriteInPlace(file, content);
  if (error) Fail(file, error);
}

}  // namespace platform
