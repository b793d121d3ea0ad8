// The process takes the locale of a country, such as "de_DE", for as long as the object lives. The
// locale needn't be installed.
#pragma once

#include <clocale>
#include <stdexcept>

#include "support/test_file.h"

class ProcessLocale {
 public:
  explicit ProcessLocale(const std::string& country) {
    const std::string path =
        folder_.Run("localedef -i " + country + " -f UTF-8 ./" + country + "; printf %s \"$PWD\"");
    setenv("LOCPATH", path.c_str(), 1);
    if (!std::setlocale(LC_ALL, country.c_str())) throw std::runtime_error(path);
  }
  ProcessLocale(const ProcessLocale&) = delete;
  ProcessLocale& operator=(const ProcessLocale&) = delete;
  ~ProcessLocale() {
    std::setlocale(LC_ALL, "C");
    unsetenv("LOCPATH");
  }

 private:
  const TestFile folder_{"empty", ""};
};
