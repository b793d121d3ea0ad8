// The programs of the user's desktop for files and mail. Whatever texts they are given, no shell
// reads them.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace platform {

// Shows the file in the program for its type, and does not wait for it. Answers false without a
// desktop.
bool OpenWithDesktop(const std::filesystem::path& file);

struct Mail {
  std::string to, subject, text;  // These are UTF-8, and each may be empty.
  std::vector<std::filesystem::path> attachments;
};

// Shows the message in the user's mail program, where the user sends it. Answers false when none
// took it.
bool ComposeMail(const Mail& mail);

}  // namespace platform
