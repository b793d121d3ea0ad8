// A print server of the test's own. Its default printer, Office, has A4, A5 and a card, two trays
// and prints on both sides. Labels takes custom sizes and has 203 dots to the inch. Both keep their
// jobs for the test to look at. Closed rejects jobs, and Paused is stopped.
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
#include <utility>
#include <vector>

#include "support/temporary_folder.h"

// Writes a whole CUPS configuration into a temporary folder, runs cupsd on it and points this
// process's CUPS calls at its socket. Both printer descriptions send PDF jobs through a filter
// script, which stores the document and the job's facts in the jobs folder instead of printing
// them. TakeJobs asks the server how many jobs there are and reads those files in the order of
// their numbers. The constructor returns after the server has answered or the wait has run out.
class PrintServer {
 public:
  struct Job {
    std::string printer, title;
    int copies = 0;
    std::string options;  // with a blank before and behind each, as in " collate PageSize=A5 "
    std::string document;
  };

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
    Write("cups-files.conf", folders + "DataDir " + root + "\nPrintcap " + root + "/printcap\n");
    Write("printers.conf", Printer("DefaultPrinter", "Office", "Idle", "Yes") +
                               Printer("Printer", "Labels", "Idle", "Yes") +
                               Printer("Printer", "Closed", "Idle", "No") +
                               Printer("Printer", "Paused", "Stopped", "Yes"));
    Write("ppd/Office.ppd", kOffice);
    Write("ppd/Labels.ppd", kLabels);
    // Recognizes a PDF by its first bytes. With no conversions in mime.convs, only the filter
    // named in the PPD handles it.
    Write("mime.types", "application/pdf pdf string(0,%PDF)\n");
    Write("mime.convs", "");
    // The script names its files relative to the jobs folder, so it has to change there first.
    Write("filter/copy", "#!/bin/sh\ncd '" + root + "/jobs'\n" + kKeepJob);
    std::filesystem::create_directory(folder_.path / "jobs");
    // The filter runs under another account and must be able to create files here.
    std::filesystem::permissions(folder_.path / "jobs", std::filesystem::perms::all);
    // The filter folder holds just the test's script, but cupsd still needs its own helpers.
    std::filesystem::create_symlink("/usr/lib/cups/daemon", folder_.path / "daemon");
    // Filters run under another name.
    for (const auto& path : {folder_.path, folder_.path / "filter/copy"}) {
      std::filesystem::permissions(path, std::filesystem::perms(0755));
    }

    std::string program = "/usr/sbin/cupsd", config = root + "/cupsd.conf",
                files = root + "/cups-files.conf";
    // With -f the server stays in the foreground, so server_ remains the number of the process to
    // stop.
    char* const command[] = {program.data(), const_cast<char*>("-f"), const_cast<char*>("-c"),
                             config.data(),  const_cast<char*>("-s"), files.data(),
                             nullptr};
    if (posix_spawn(&server_, program.c_str(), nullptr, nullptr, command, environ)) {
      throw std::runtime_error("the print server is not installed");
    }
    // The socket is there before anybody listens to it.
    WaitFor([&] {
      http_t* const connection = httpConnect2(socket.c_str(), 0, nullptr, AF_UNSPEC,
                                              HTTP_ENCRYPTION_IF_REQUESTED, 1, 30000, nullptr);
      httpClose(connection);
      return connection != nullptr;
    });
    cupsSetServer(socket.c_str());
  }
  ~PrintServer() {
    cupsSetServer(nullptr);
    Stop();
  }

  void Stop() {
    // Lets a test stop the server early and the destructor call this again. Without it, kill with
    // 0 would signal the test's own process group.
    if (!server_) return;
    kill(server_, SIGTERM);
    waitpid(std::exchange(server_, 0), nullptr, 0);
  }

  // Waits for the jobs that the server has taken since the last call.
  std::vector<Job> TakeJobs() {
    cups_job_t* listed = nullptr;
    // Only the count matters, so the list is freed at once. It covers finished jobs too, which
    // makes it equal to the highest job number as the server counts from 1.
    const int count = cupsGetJobs(&listed, nullptr, 0, CUPS_WHICHJOBS_ALL);
    cupsFreeJobs(count, listed);
    std::vector<Job> jobs;
    while (jobsTaken_ < count) {
      // With 2 jobs taken and a count of 4, this reads jobs 3 and 4.
      const std::string file = folder_.path / "jobs" / std::to_string(++jobsTaken_);
      // The script renames this file into place after the document is written, so both are
      // complete once it exists.
      WaitFor([&] { return std::filesystem::exists(file + ".job"); });
      Job& job = jobs.emplace_back();
      std::ifstream facts(file + ".job");
      std::getline(std::getline(facts, job.printer), job.title) >> job.copies;
      // Reading the number leaves its line end in the stream; ignore skips it, or the options
      // would come out empty.
      std::getline(facts.ignore(), job.options);
      job.document = (std::stringstream() << std::ifstream(file + ".pdf").rdbuf()).str();
    }
    return jobs;
  }

 private:
  // A filter's arguments are the job's number, user, title, copies, options and file.
  static constexpr char kKeepJob[] = R"(umask 022
cat "$6" > $1.pdf
printf '%s\n%s\n%s\n %s \n' "$PRINTER" "$3" "$4" "$5" > $1.new
mv $1.new $1.job
)";
  // Sizes are in points, 72 to the inch. A4 is 595 by 842 and its printable area ends at 577 and
  // 824, which leaves a margin of 18 on each side. The card has none.
  static constexpr char kOffice[] = R"(*PPD-Adobe: "4.3"
*NickName: "Office Laser"
*cupsFilter: "application/pdf 0 copy"
*DefaultResolution: 600dpi
*OpenUI *PageSize: PickOne
*DefaultPageSize: A4
*PageSize A4: ""
*PageSize A5: ""
*PageSize w288h225: ""
*CloseUI: *PageSize
*ImageableArea A4: "18 18 577 824"
*PaperDimension A4: "595 842"
*ImageableArea A5: "18 18 402 577"
*PaperDimension A5: "420 595"
*ImageableArea w288h225: "0 0 288 225"
*PaperDimension w288h225: "288 225"
*OpenUI *Duplex: PickOne
*DefaultDuplex: None
*Duplex None: ""
*Duplex DuplexNoTumble: ""
*Duplex DuplexTumble: ""
*CloseUI: *Duplex
*OpenUI *InputSlot: PickOne
*DefaultInputSlot: Tray2
*InputSlot Tray2: ""
*InputSlot Manual: ""
*CloseUI: *InputSlot
)";
  // The default label of 288 by 432 points is 4 by 6 inches, or 812 by 1218 dots at 203 to the
  // inch. Custom sizes start at 36 points, half an inch.
  static constexpr char kLabels[] = R"(*PPD-Adobe: "4.3"
*cupsFilter: "application/pdf 0 copy"
*DefaultResolution: 203dpi
*OpenUI *PageSize: PickOne
*DefaultPageSize: w288h432
*PageSize w288h432: ""
*CloseUI: *PageSize
*ImageableArea w288h432: "9 9 279 423"
*PaperDimension w288h432: "288 432"
*VariablePaperSize: True
*HWMargins: 9 9 9 9
*CustomPageSize True: ""
*ParamCustomPageSize Width: 1 points 36 1000
*ParamCustomPageSize Height: 2 points 36 3000
)";

  // Gives up silently after about 6000 times 10 ms, a minute, so callers go on even if the
  // condition never held.
  static void WaitFor(const auto& condition) {
    for (int i = 0; i < 6000 && !condition(); ++i) usleep(10000);
  }
  static std::string Printer(const std::string& kind, const std::string& name,
                             const std::string& state, const std::string& accepts) {
    return "<" + kind + " " + name + ">\nDeviceURI file:///dev/null\nLocation Room 7\nState " +
           state + "\nAccepting " + accepts + "\n</" + kind + ">\n";
  }
  // Makes missing parent folders too, as "ppd/Office.ppd" and "filter/copy" need.
  void Write(const std::string& name, const std::string& text) const {
    const auto path = folder_.path / name;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << text;
  }

  const TemporaryFolder folder_;
  pid_t server_ = 0;
  int jobsTaken_ = 0;
};
