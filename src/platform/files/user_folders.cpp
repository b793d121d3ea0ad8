#include "platform/files/user_folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

namespace platform {

std::filesystem::path HomeFolder() {
  if (const char* const home = std::getenv("HOME"); home && *home) return home;
  const passwd* const user = getpwuid(geteuid());
  return user ? user->pw_dir : "/";
}

std::filesystem::path DataFolder() {
  const char* const folder = std::getenv("XDG_DATA_HOME");
  return folder && *folder == '/' ? folder : HomeFolder() / ".local/share";
}

}  // namespace platform
