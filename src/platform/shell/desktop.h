// The programs of the user's desktop for files and mail. Whatever texts they are given, no shell
// reads them.
#pragma once

#include <filesystem>
#include <string>

namespace platform {

// Shows the file in the program for its type, and does not wait for it. False without a desktop.
bool OpenWithDesktop(const std::filesystem::path& file);

struct Mail {
  std::string to, subject, text;  // UTF-8; each may be empty
  std::filesystem::path attachment;
};

// Shows the message in the user's mail program, where the user sends it. False when none took it.
bool ComposeMail(const Mail& mail);

}  // namespace platform
