// A print server of the test's own, with two printers. The default one, Office, has A4 and A5
// paper and prints into a file.
#pragma once

#include <cups/cups.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <sstream>
#include <stdexcept>
#include <string>

#include "support/temporary_folder.h"

class PrintServer {
 public:
  PrintServer() {
    const std::string root = folder_.path, socket = root + "/socket";
    Write("cupsd.conf", "Listen " + socket +
                            "\nBrowsing No\nWebInterface No\nDefaultAuthType None\n"
                            "<Location />\nOrder allow,deny\nAllow all\n</Location>\n");
    std::string folders = "FileDevice Yes\nAccessLog /dev/null\nPageLog /dev/null\nErrorLog " +
                          root + "/errors\nServerRoot " + root + "\nServerBin " + root + "\n";
    for (const std::string use : {"CacheDir", "StateDir", "RequestRoot", "TempDir"}) {
      std::filesystem::create_directory(folder_.path / use);
      folders += use + " " + root + "/" + use + "\n";
    }
    Write("cups-files.conf", folders);
    Write("printers.conf", Printer("DefaultPrinter", "Office", root + "/printed") +
                               Printer("Printer", "Labels", "/dev/null"));
    Write("ppd/Office.ppd",
          "*PPD-Adobe: \"4.3\"\n*cupsFilter: \"application/pdf 0 copy\"\n"
          "*DefaultPageSize: A4\n*PageSize A4: \"\"\n*PageSize A5: \"\"\n"
          "*ImageableArea A4: \"18 18 577 824\"\n*PaperDimension A4: \"595 842\"\n"
          "*ImageableArea A5: \"18 18 402 577\"\n*PaperDimension A5: \"420 595\"\n");
    Write("mime.types", "application/pdf pdf string(0,%PDF)\n");
    Write("mime.convs", "");
    Write("filter/copy", "#!/bin/sh\ncat \"$6\"\n");
    std::filesystem::create_symlink("/usr/lib/cups/daemon", folder_.path / "daemon");
    // Filters run under another name.
    for (const auto& path : {folder_.path, folder_.path / "filter/copy"}) {
      std::filesystem::permissions(path, std::filesystem::perms(0755));
    }

    std::string program = "/usr/sbin/cupsd", config = root + "/cupsd.conf",
                files = root + "/cups-files.conf";
    char* const command[] = {program.data(), const_cast<char*>("-f"), const_cast<char*>("-c"),
                             config.data(),  const_cast<char*>("-s"), files.data(),
                             nullptr};
    if (posix_spawn(&server_, program.c_str(), nullptr, nullptr, command, environ)) {
      throw std::runtime_error("the print server is not installed");
    }
    WaitFor([&] { return std::filesystem::exists(socket); });
    cupsSetServer(socket.c_str());
  }
  ~PrintServer() {
    cupsSetServer(nullptr);
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
  }

  // What came out of Office, after a while.
  std::string Printed() const {
    const auto file = folder_.path / "printed";
    WaitFor([&] { return std::filesystem::exists(file) && std::filesystem::file_size(file) > 0; });
    return (std::stringstream() << std::ifstream(file).rdbuf()).str();
  }

 private:
  static void WaitFor(const auto& condition) {
    for (int i = 0; i < 1000 && !condition(); ++i) usleep(10000);
  }
  static std::string Printer(const std::string& kind, const std::string& name,
                             const std::string& file) {
    return "<" + kind + " " + name + ">\nDeviceURI file://" + file +
           "\nState Idle\nAccepting Yes\n</" + kind + ">\n";
  }
  void Write(const std::string& name, const std::string& text) const {
    const auto path = folder_.path / name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }

  const TemporaryFolder folder_;
  pid_t server_ = 0;
};
