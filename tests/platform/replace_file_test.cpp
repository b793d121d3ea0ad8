#include "platform/files/replace_file.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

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
  const rlimit full{1000, limit.rlim_max};
  const auto handler = std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &full);
  EXPECT_THROW(platform::ReplaceFile(file, std::string(5000, 'x')), fs::filesystem_error);
  setrlimit(RLIMIT_FSIZE, &limit);
  std::signal(SIGXFSZ, handler);
  EXPECT_EQ(ContentOf(file), "old");
  EXPECT_EQ(std::distance(fs::directory_iterator(folder.path), {}), 1) << "nothing left behind";
}

TEST(ReplaceFile, WritesToDevices) {
  platform::ReplaceFile("/dev/null", "text");
  EXPECT_TRUE(fs::is_character_file("/dev/null"));
  EXPECT_THROW(platform::ReplaceFile("/dev/full", "text"), fs::filesystem_error);
}

}  // namespace
