/*
 * Checks what ReplaceFile() leaves behind when it succeeds and when it fails: content, mode, links
 * and stray files. Lack of disk space is imitated by a limit on file size, which makes longer
 * writes fail. The limit belongs to the whole process, so one test puts it back and another sets
 * it in a child process.
 */
#include "platform/files/replace_file.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "support/temporary_folder.h"

namespace fs = std::filesystem;

namespace {

std::string ContentOf(const fs::path& file) {
  std::ifstream stream(file);
  return std::string(std::istreambuf_iterator<char>(stream), {});
}

TEST(ReplaceFile, KeepsModeAndLinks) {
  const TemporaryFolder folder;
  const auto file = folder.path / "file", link = folder.path / "link";
  platform::ReplaceFile(file, "old");
  fs::permissions(file, fs::perms(0640));
  fs::create_symlink("file", link);
  platform::ReplaceFile(link, "new");
  EXPECT_TRUE(fs::is_symlink(link));
  EXPECT_EQ(ContentOf(file), "new");
  EXPECT_EQ(fs::status(file).permissions(), fs::perms(0640));
  fs::create_symlink("later", folder.path / "dangling");
  platform::ReplaceFile(folder.path / "dangling", "text");
  EXPECT_EQ(ContentOf(folder.path / "later"), "text");
}

TEST(ReplaceFile, KeepsTheOldContentWhenTheDiskIsFull) {
  const TemporaryFolder folder;
  const auto file = folder.path / "file";
  platform::ReplaceFile(file, "old");
  rlimit limit{};
  getrlimit(RLIMIT_FSIZE, &limit);
  // Only the soft limit drops, as a lowered hard limit could not be raised again without
  // privilege.
  const rlimit full{1000, limit.rlim_max};
  // Writing past the limit raises SIGXFSZ, which would end the process; when ignored, the write
  // fails with an error instead.
  const auto handler = std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &full);
  EXPECT_THROW(platform::ReplaceFile(file, std::string(5000, 'x')), fs::filesystem_error);
  setrlimit(RLIMIT_FSIZE, &limit);
  std::signal(SIGXFSZ, handler);
  EXPECT_EQ(ContentOf(file), "old");
  EXPECT_EQ(std::distance(fs::directory_iterator(folder.path), {}), 1) << "nothing left behind";
}

TEST(ReplaceFile, OverwritesInAClosedFolderOnlyWhenThereIsRoom) {
  const TemporaryFolder folder;
  const auto file = folder.path / "file";
  platform::ReplaceFile(file, "old content");
  fs::permissions(file, fs::perms(0666));
  fs::permissions(folder.path, fs::perms(0555));
  // Runs in the child process of EXPECT_EXIT, so the changed user and limits end with it. Exit
  // code 0 means that the long write threw, 1 that it did not, and 2 that the user could not be
  // changed.
  const auto overwrite = [&] {
    if (geteuid() == 0 && seteuid(65534) != 0) _exit(2);  // No folder is closed to the superuser.
    const rlimit full{1000, 1000};
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    platform::ReplaceFile(file, "new");
    try {
      platform::ReplaceFile(file, std::string(5000, 'x'));
    } catch (const fs::filesystem_error&) {
      _exit(0);
    }
    _exit(1);
  };
  EXPECT_EXIT(overwrite(), testing::ExitedWithCode(0), "");
  EXPECT_EQ(ContentOf(file), "new");
  fs::permissions(folder.path, fs::perms(0700));
}

TEST(ReplaceFile, WritesToDevices) {
  // A device has to be written in place; a new file under its name would no longer be a device.
  platform::ReplaceFile("/dev/null", "text");
  EXPECT_TRUE(fs::is_character_file("/dev/null"));
  EXPECT_THROW(platform::ReplaceFile("/dev/full", "text"), fs::filesystem_error);
}

}  // namespace
