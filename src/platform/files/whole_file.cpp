/*
 * Reads and writes whole files, and tells file errors by a FileResult. ReadFile collects the
 * content in a buffer of its own and hands it over when it is complete. WriteFile follows links to
 * the real file, fills a temporary file beside it, syncs that and renames it over the old one.
 * WriteInPlace serves devices and files that may be written but not replaced.
 */
#include "platform/files/whole_file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <new>
#include <random>
#include <utility>

#include "platform/com/memory.h"

namespace platform {
namespace {
namespace fs = std::filesystem;

constexpr std::size_t kLargestFile = UINT32_MAX;

class Descriptor {
 public:
  Descriptor(const fs::path& file, int flags, mode_t mode = 0666)
      : number_(open(file.c_str(), flags | O_CLOEXEC, mode)) {}
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;
  ~Descriptor() { Close(); }

  explicit operator bool() const { return number_ >= 0; }
  int number() const { return number_; }
  // The number is forgotten before the result of close is known, so the destructor can't close it
  // again, and a second call answers true.
  bool Close() { return number_ < 0 || close(std::exchange(number_, -1)) == 0; }

 private:
  int number_;
};

bool WriteAll(int descriptor, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = write(descriptor, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    // Zero counts as a failure too, or the loop might never end.
    if (written <= 0) return false;
    bytes.remove_prefix(static_cast<std::size_t>(written));
  }
  return true;
}

// Where a chain of links ends; the file there need not exist yet.
fs::path LinkTarget(fs::path file) {
  std::error_code error;
  // A relative link counts from the folder it lies in, while an absolute one replaces the whole
  // path in operator/. The limit ends circles of links.
  for (int links = 0; links < 40 && fs::is_symlink(file, error); ++links) {
    file = file.parent_path() / fs::read_symlink(file, error);
  }
  return file;
}

std::string UniqueName() {
  std::random_device random;
  return ".zr" + std::to_string(random()) + std::to_string(random()) + ".tmp";
}

// What the user may not keep, as another's ownership, is left out.
void KeepOwnerAndPermissions(int descriptor, const struct stat& old) {
  [[maybe_unused]] const bool kept =
      fchown(descriptor, old.st_uid, old.st_gid) == 0 || fchown(descriptor, -1, old.st_gid) == 0;
  // The mask leaves out the set-user-ID, set-group-ID and sticky bits.
  fchmod(descriptor, old.st_mode & 0777);
}

FileResult WriteInPlace(const fs::path& file, std::string_view bytes) {
  Descriptor descriptor(file, O_WRONLY | O_TRUNC);
  if (!descriptor) return FileResult::NotOpened;
  const bool written = WriteAll(descriptor.number(), bytes) && descriptor.Close();
  return written ? FileResult::Done : FileResult::Failed;
}

}  // namespace

FileResult ReadFile(const fs::path& file, std::string& bytes) {
  const Descriptor descriptor(file, O_RDONLY);
  struct stat status;
  if (!descriptor || fstat(descriptor.number(), &status) != 0 || S_ISDIR(status.st_mode)) {
    return FileResult::NotOpened;
  }
  const auto size = static_cast<std::size_t>(status.st_size);
  if (size > kLargestFile || !MayAllocate(size)) throw std::bad_alloc();

  // The size is only a hint: pipes and system files have none.
  std::string content(size + 1, '\0');
  std::size_t length = 0;
  for (;;) {
    if (length == content.size()) {
      // The buffer may grow to one byte beyond the limit, so filling it proves that the file is
      // too large.
      if (length > kLargestFile) throw std::bad_alloc();
      // A system file that tells size 0 starts with 1 byte and goes on with 1 * 2 + 4096 = 4098.
      content.resize(std::min(length * 2 + 4096, kLargestFile + 1));
    }
    const ssize_t count =
        read(descriptor.number(), content.data() + length, content.size() - length);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return FileResult::Failed;
    if (count == 0) break;
    length += static_cast<std::size_t>(count);
  }
  if (length < size) return FileResult::Failed;
  content.resize(length);
  // The caller's string changes only here, so after a failure it still has its former value.
  bytes = std::move(content);
  return FileResult::Done;
}

FileResult WriteFile(const fs::path& given, std::string_view bytes) {
  const fs::path file = LinkTarget(given);
  struct stat old;
  const bool exists = stat(file.c_str(), &old) == 0;
  if (exists) {
    // A rename asks for rights in the folder, not in the file, so without this check a read-only
    // file would be replaced.
    if (faccessat(AT_FDCWD, file.c_str(), W_OK, AT_EACCESS) != 0) return FileResult::NotOpened;
    if (!S_ISREG(old.st_mode)) return WriteInPlace(file, bytes);  // a device
  }
  // Some folders let a file be written but not replaced.
  const auto refused = [&](int reason) {
    // EBUSY comes for a file that is itself a mount point. A file that did not exist has nothing
    // to overwrite.
    const bool mayWrite = exists && (reason == EACCES || reason == EPERM || reason == EBUSY);
    return mayWrite ? WriteInPlace(file, bytes) : FileResult::NotOpened;
  };

  const fs::path temporary = file.parent_path() / UniqueName();
  // O_EXCL refuses a name that is already taken. Mode 0600 keeps others out until the old
  // permissions are set.
  Descriptor descriptor(temporary, O_WRONLY | O_CREAT | O_EXCL, exists ? 0600 : 0666);
  if (!descriptor) return refused(errno);
  if (exists) KeepOwnerAndPermissions(descriptor.number(), old);

  // The sync must come before the rename, or a crash could leave the file's name on content that
  // never reached the disk.
  if (!WriteAll(descriptor.number(), bytes) || fsync(descriptor.number()) != 0 ||
      !descriptor.Close()) {
    unlink(temporary.c_str());
    return FileResult::Failed;
  }
  if (rename(temporary.c_str(), file.c_str()) == 0) return FileResult::Done;
  // unlink may change errno, so the reason is saved first.
  const int reason = errno;
  unlink(temporary.c_str());
  return refused(reason);
}

}  // namespace platform
