#include "platform/shell/desktop.h"

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <optional>
#include <vector>

namespace platform {
namespace {

enum class Waiting { No, Yes };

// Runs a program and answers its exit code, or 0 when it is not waited for. Answers nothing when it
// can't be started.
std::optional<int> Run(std::vector<std::string> command, Waiting waiting) {
  std::vector<char*> arguments;
  for (std::string& argument : command) arguments.push_back(argument.data());
  arguments.push_back(nullptr);

  int failure[2];  // The child writes into this pipe only when the program doesn't start.
  if (pipe2(failure, O_CLOEXEC) != 0) return {};
  const pid_t child = fork();
  if (child == 0) {
    // The program's parent ends at once, so that nobody here has to wait for its end.
    if (waiting == Waiting::No && (setsid() < 0 || fork() != 0)) _exit(0);
    execvp(arguments[0], arguments.data());
    _exit(write(failure[1], "!", 1) == 1 ? 127 : 126);
  }
  close(failure[1]);
  char byte;
  const bool started = child > 0 && read(failure[0], &byte, 1) == 0;
  close(failure[0]);

  int status = 0;  // It stays 0 in hosts that let the system forget their children.
  while (child > 0 && waitpid(child, &status, 0) < 0 && errno == EINTR) continue;
  if (!started) return {};
  return WIFEXITED(status) ? WEXITSTATUS(status) : 1;
}

// Any other address would be read as an option, or could attach files.
bool IsPlainAddress(const std::string& address) {
  return !address.starts_with('-') && !address.starts_with("mailto:");
}

}  // namespace

bool OpenWithDesktop(const std::filesystem::path& file) {
  return Run({"xdg-open", std::filesystem::absolute(file)}, Waiting::No).has_value();
}

bool ComposeMail(const Mail& mail) {
  if (!IsPlainAddress(mail.to)) return false;
  std::vector<std::string> command{"xdg-email", "--utf8"};
  const auto add = [&](const char* option, const std::string& value) {
    if (!value.empty()) command.insert(command.end(), {option, value});
  };
  add("--subject", mail.subject);
  add("--body", mail.text);
  for (const auto& file : mail.attachments) add("--attach", std::filesystem::absolute(file));
  if (!mail.to.empty()) command.push_back(mail.to);
  return Run(std::move(command), Waiting::Yes) == 0;
}

}  // namespace platform
