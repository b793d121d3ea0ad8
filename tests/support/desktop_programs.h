// Stands in for the desktop's programs that open files and send mail, as long as the object lives.
#pragma once

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <string>
#include <thread>
#include <vector>

#include "support/temporary_folder.h"

// Puts a temporary folder with shell scripts named like the real programs at the front of PATH.
// Each script records its arguments in a file beside itself, which Started and Arguments look for.
// With kMissing there are no scripts and PATH holds nothing but the empty folder.
class DesktopPrograms {
 public:
  static constexpr int kMissing = -1;

  explicit DesktopPrograms(int exitCode = 0) {
    for (const std::string name : {"xdg-open", "xdg-email"}) {
      if (exitCode == kMissing) continue;
      const auto program = folder_.path / name;
      // The rename comes last, so a file named .arguments is complete as soon as it exists.
      std::ofstream(program) << "#!/bin/sh\nprintf '%s\\0' \"$@\" > \"$0.new\"\n"
                                "mv \"$0.new\" \"$0.arguments\"\nexit "
                             << exitCode << '\n';
      std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    }
    // The old path stays behind the folder because the scripts themselves need mv.
    const std::string path = exitCode == kMissing ? "" : ":" + oldPath_;
    setenv("PATH", (folder_.path.string() + path).c_str(), 1);
  }
  DesktopPrograms(const DesktopPrograms&) = delete;
  DesktopPrograms& operator=(const DesktopPrograms&) = delete;
  ~DesktopPrograms() { setenv("PATH", oldPath_.c_str(), 1); }

  bool Started(const std::string& name) const {
    return std::filesystem::exists(ArgumentsFile(name));
  }

  // Of the last start, which may still be on its way. Forgets them.
  std::vector<std::string> Arguments(const std::string& name) const {
    // Waits up to 500 times 10 ms, or 5 seconds; after that the answer is an empty list.
    for (int i = 0; i < 500 && !Started(name); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    std::vector<std::string> arguments;
    std::ifstream file(ArgumentsFile(name));
    for (std::string argument; std::getline(file, argument, '\0');) arguments.push_back(argument);
    std::filesystem::remove(ArgumentsFile(name));
    return arguments;
  }

 private:
  std::filesystem::path ArgumentsFile(const std::string& name) const {
    return folder_.path / (name + ".arguments");
  }

  const TemporaryFolder folder_;
  const std::string oldPath_ = std::getenv("PATH");
};
