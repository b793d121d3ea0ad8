// A file that a test has made, for other programs to look at.
#pragma once

#include <cstdio>
#include <fstream>
#include <memory>
#include <string>

#include "support/temporary_folder.h"

class TestFile {
 public:
  TestFile(const std::string& name, std::string_view bytes) {
    std::ofstream(folder_.path / name, std::ios::binary) << bytes;
  }

  // Runs the command in the file's folder, and answers its output and its errors.
  std::string Run(const std::string& command) const {
    const std::string line = "cd '" + folder_.path.string() + "'; " + command + " 2>&1";
    const std::unique_ptr<FILE, int (*)(FILE*)> pipe(popen(line.c_str(), "r"), pclose);
    std::string output;
    for (int c; (c = std::fgetc(pipe.get())) != EOF;) output += static_cast<char>(c);
    return output;
  }

 protected:
  TemporaryFolder folder_;
};
