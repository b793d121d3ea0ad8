#include "platform/files/replace_file.h"

#include <sys/stat.h>

#include <cerrno>
#include <deque>
#include <random>
#include <string>

#include "platform/files/descriptor.h"

namespace platform {
namespace {
namespace fs = std::filesystem;

[[noreturn]] void Fail(const fs::path& file, int error) {
  throw fs::filesystem_error("cannot write", file, {error, std::generic_category()});
}

// This and the next steps answer 0 or the error.
int Write(Descriptor& descriptor, std::string_view content) {
  while (!content.empty()) {
    const ssize_t written = write(descriptor.number(), content.data(), content.size());
    if (written >= 0) {
      content.remove_prefix(static_cast<std::size_t>(written));
    } else if (errno != EINTR) {
      return errno;
    }
  }
  return 0;
}

int Close(Descriptor& descriptor) { return descriptor.Close() || errno == EINTR ? 0 : errno; }

int Sync(Descriptor& descriptor) {
  // Devices can't be synchronized.
  return fsync(descriptor.number()) == 0 || errno == EINVAL || errno == EROFS ? 0 : errno;
}

// A file system that can't reserve room is no failure.
int Reserve(int descriptor, off_t oldSize, off_t size) {
  const int error = size > 0 ? posix_fallocate(descriptor, 0, size) : 0;
  if (error == 0 || error == EINVAL || error == EOPNOTSUPP) return 0;
  // What was reserved before the failure would remain as zeros behind the old content.
  [[maybe_unused]] const int ignored = ftruncate(descriptor, oldSize);
  return error;
}

// The room is reserved first and the file is cut last, so that a full disk leaves it as it was.
void OverwriteInPlace(const fs::path& file, std::string_view content) {
  Descriptor descriptor(file, O_WRONLY);
  struct stat old {};
  if (!descriptor || fstat(descriptor.number(), &old) != 0) Fail(file, errno);
  const bool isFile = S_ISREG(old.st_mode);
  const auto size = static_cast<off_t>(content.size());
  int error = isFile ? Reserve(descriptor.number(), old.st_size, size) : 0;
  if (!error) error = Write(descriptor, content);
  if (!error && isFile && ftruncate(descriptor.number(), size) != 0) error = errno;
  if (!error) error = Sync(descriptor);
  if (!error) error = Close(descriptor);
  if (error) Fail(file, error);
}

// Answers where a chain of links ends; the file there need not exist yet.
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

// The new file takes the old one's owner, group and mode, as far as the user may give them.
void KeepOwnerAndMode(int descriptor, const struct stat& old) {
  [[maybe_unused]] const bool kept =
      fchown(descriptor, old.st_uid, old.st_gid) == 0 || fchown(descriptor, -1, old.st_gid) == 0;
  fchmod(descriptor, old.st_mode & 07777);
}

// The new content waits in a file beside the old one, until it takes that one's place or is
// discarded.
class Replacement {
 public:
  Replacement(const fs::path& path, std::string_view content)
      : file_(LinkTarget(path)), content_(content) {
    struct stat old {};
    exists_ = stat(file_.c_str(), &old) == 0;
    if (exists_ && S_ISDIR(old.st_mode)) Fail(file_, EISDIR);
    if (exists_ && !S_ISREG(old.st_mode)) return;
    if (exists_ && access(file_.c_str(), W_OK) != 0) Fail(file_, errno);

    const fs::path fresh = NewNameBeside(file_);
    // Until it has the old file's mode, nobody else may read it.
    Descriptor descriptor(fresh, O_WRONLY | O_CREAT | O_EXCL, exists_ ? 0600 : 0666);
    if (!descriptor) {
      FailUnlessRefused(errno);
      return;
    }
    fresh_ = fresh;
    if (exists_) KeepOwnerAndMode(descriptor.number(), old);
    int error = Write(descriptor, content);
    // The disk may begin now, so that nobody waits for one file after another.
    sync_file_range(descriptor.number(), 0, 0, SYNC_FILE_RANGE_WRITE);
    if (!error) error = platform::Close(descriptor);
    if (error) GiveUp(error);
  }
  Replacement(const Replacement&) = delete;
  Replacement& operator=(const Replacement&) = delete;
  ~Replacement() { Discard(); }

  // Waits until the new content is on the disk.
  void Sync() {
    if (fresh_.empty()) return;
    Descriptor descriptor(fresh_, O_WRONLY);
    int error = descriptor ? platform::Sync(descriptor) : errno;
    if (!error) error = platform::Close(descriptor);
    if (error) GiveUp(error);
  }

  void Finish() {
    if (!fresh_.empty() && rename(fresh_.c_str(), file_.c_str()) == 0) return fresh_.clear();
    if (!fresh_.empty()) FailUnlessRefused(errno);
    OverwriteInPlace(file_, content_);
  }

 private:
  // A file in a closed folder, or one that is a mount of its own, can't be replaced but can still
  // be overwritten.
  void FailUnlessRefused(int error) const {
    if (!exists_ || (error != EACCES && error != EPERM && error != EBUSY)) Fail(file_, error);
  }
  void GiveUp(int error) {
    Discard();
    FailUnlessRefused(error);
  }
  void Discard() {
    if (!fresh_.empty()) unlink(fresh_.c_str());
    fresh_.clear();
  }

  fs::path file_, fresh_;
  std::string_view content_;
  bool exists_ = false;
};

}  // namespace

void ReplaceFile(const fs::path& file, std::string_view content) {
  Replacement replacement(file, content);
  replacement.Sync();
  replacement.Finish();
}

void ReplaceFiles(std::span<const NewContent> files) {
  std::deque<Replacement> replacements;
  for (const auto& [file, content] : files) replacements.emplace_back(file, content);
  for (Replacement& replacement : replacements) replacement.Sync();
  for (Replacement& replacement : replacements) replacement.Finish();
}

}  // namespace platform
