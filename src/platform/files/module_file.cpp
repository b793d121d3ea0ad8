/*
 * Asks the dynamic loader which binary holds ModuleFile's own address, and keeps the canonical
 * path for later calls.
 */
#include "platform/files/module_file.h"

#include <dlfcn.h>

namespace platform {

const std::filesystem::path& ModuleFile() {
  static const auto file = [] {
    Dl_info info{};
    dladdr(reinterpret_cast<void*>(&ModuleFile), &info);
    std::error_code error;
    return std::filesystem::weakly_canonical(info.dli_fname ? info.dli_fname : "", error);
  }();
  return file;
}

}  // namespace platform
