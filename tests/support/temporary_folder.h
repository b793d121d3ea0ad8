// A folder that goes when the test ends.
#pragma once

#include <stdlib.h>

#include <filesystem>

// Makes a folder of a unique name, which mkdtemp opens to its owner alone, and removes it with all
// its contents on destruction.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    std::string name = std::filesystem::temp_directory_path() / "zregn-XXXXXX";
    path = mkdtemp(name.data());
  }
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;
  ~TemporaryFolder() { std::filesystem::remove_all(path); }

  std::filesystem::path path;
};
