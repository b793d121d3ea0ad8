/*
 * Finds the user's folders from environment variables, with a fallback where one is missing or
 * unusable, and makes temporary folders.
 */
#include "platform/files/user_folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <string>

namespace platform {

std::filesystem::path HomeFolder() {
  if (const char* const home = std::getenv("HOME"); home && *home) return home;
  const passwd* const user = getpwuid(geteuid());
  return user ? user->pw_dir : "/";
}

static std::filesystem::path FolderSetBy(const char* variable, const char* belowHome) {
  // A relative path counts as unset, since its meaning would change with the current folder.
  const char* const folder = std::getenv(variable);
  return folder && *folder == '/' ? folder : HomeFolder() / belowHome;
}

std::filesystem::path DataFolder() { return FolderSetBy("XDG_DATA_HOME", ".local/share"); }

// The folder's name is in the user's language. Desktops keep it in a file, as a shell's assignment.
std::filesystem::path DocumentsFolder() {
  constexpr std::string_view kStart = "XDG_DOCUMENTS_DIR=\"", kHome = "$HOME/";
  std::ifstream settings(FolderSetBy("XDG_CONFIG_HOME", ".config") / "user-dirs.dirs");
  for (std::string line; std::getline(settings, line);) {
    if (!line.starts_with(kStart)) continue;
    // The value ends at the line's last quote. Without a closing one, rfind meets the opening
    // quote, the count wraps to npos and substr takes the rest of the line.
    const std::string folder = line.substr(kStart.size(), line.rfind('"') - kStart.size());
    if (folder.starts_with(kHome)) return HomeFolder() / folder.substr(kHome.size());
    if (folder.starts_with('/')) return folder;
  }
  return HomeFolder() / "Documents";
}

std::filesystem::path NewTemporaryFolder() {
  // mkdtemp overwrites the six X in place, so the name must be a changeable string and afterwards
  // holds the real path.
  std::string name = std::filesystem::temp_directory_path() / "zregn-XXXXXX";
  if (mkdtemp(name.data())) return name;
  throw std::filesystem::filesystem_error("cannot create", name, {errno, std::generic_category()});
}

}  // namespace platform
