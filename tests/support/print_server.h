// A print server of the test's own, with two printers that print to nowhere. The default one,
// Office, has A4 and A5 paper.
#pragma once

#include <cups/cups.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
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
                          root + "/errors\nServerRoot " + root + "\n";
    for (const std::string use : {"CacheDir", "StateDir", "RequestRoot", "TempDir"}) {
      std::filesystem::create_directory(folder_.path / use);
      folders += use + " " + root + "/" + use + "\n";
    }
    Write("cups-files.conf", folders);
    Write("printers.conf", Printer("DefaultPrinter", "Office") + Printer("Printer", "Labels"));
    Write("ppd/Office.ppd",
          "*PPD-Adobe: \"4.3\"\n*DefaultPageSize: A4\n*PageSize A4: \"\"\n*PageSize A5: \"\"\n"
          "*ImageableArea A4: \"18 18 577 824\"\n*PaperDimension A4: \"595 842\"\n"
          "*ImageableArea A5: \"18 18 402 577\"\n*PaperDimension A5: \"420 595\"\n");

    std::string program = "/usr/sbin/cupsd", config = root + "/cupsd.conf",
                files = root + "/cups-files.conf";
    char* const command[] = {program.data(), const_cast<char*>("-f"), const_cast<char*>("-c"),
                             config.data(),  const_cast<char*>("-s"), files.data(),
                             nullptr};
    if (posix_spawn(&server_, program.c_str(), nullptr, nullptr, command, environ)) {
      throw std::runtime_error("the print server is not installed");
    }
    for (int i = 0; i < 500 && !std::filesystem::exists(socket); ++i) usleep(10000);
    cupsSetServer(socket.c_str());
  }
  ~PrintServer() {
    cupsSetServer(nullptr);
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
  }

 private:
  static std::string Printer(const std::string& kind, const std::string& name) {
    return "<" + kind + " " + name +
           ">\nDeviceURI file:///dev/null\nState Idle\nAccepting Yes\n</" + kind + ">\n";
  }
  void Write(const std::string& name, const std::string& text) const {
    const auto path = folder_.path / name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }

  const TemporaryFolder folder_;
  pid_t server_ = 0;
};
