// A PostgreSQL or MariaDB server of the test's own: on a free loopback port, with a data folder
// that goes with it.
#pragma once

#include <grp.h>
#include <pwd.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "platform/database/database.h"
#include "platform/files/read_file.h"
#include "platform/text/encoding.h"
#include "support/loopback_port.h"
#include "support/temporary_folder.h"

// Sets up a data folder, starts the server as a child process and returns from the constructor
// only once a query succeeds. PostgreSQL needs a finished initdb run first, while MariaDB gets an
// empty folder and its database after the start. Start, the log file and the connection text serve
// both engines. The destructor stops the child and reaps it before the members, and with them the
// folder, go.
class DatabaseServer {
 public:
  static constexpr char kPostgreSql[] = "postgres", kMariaDb[] = "mysql";

  explicit DatabaseServer(const char* user) : user_(user) {
    const std::string data = folder_.path / "data";
    if (geteuid() == 0) {  // servers refuse to run as root
      const passwd* const account = getpwnam(user);
      // The folder belongs to root so far, and the server's account must be able to write in it.
      if (!account || chown(folder_.path.c_str(), account->pw_uid, account->pw_gid)) {
        throw std::runtime_error("no account for the server");
      }
    }
    if (user_ == kPostgreSql) {
      // The server can't start on a half-made folder, so this waits for initdb to end.
      Wait(Start({PostgreSqlPrograms() + "/initdb", "-D", data, "-U", "report", "-A", "trust", "-E",
                  "UTF8", "--locale=C", "--no-sync"}));
    }
    // Must come before the start, because port_ keeps its own socket bound to the same number.
    port_.LetServerListen();
    const std::string port = std::to_string(Port());
    if (user_ == kPostgreSql) {
      server_ = Start({PostgreSqlPrograms() + "/postgres", "-D", data, "-p", port, "-k",
                       folder_.path, "-F", "-c", "listen_addresses=127.0.0.1"});
      connection_ = "Driver=PostgreSQL Unicode;Database=postgres;UID=report";
    } else {
      std::filesystem::create_directory(data);
      // Root may have made this folder, and the server then writes in it under another account.
      std::filesystem::permissions(data, std::filesystem::perms::all);
      // Without its system tables it needs no installing and asks for no password.
      server_ = Start({"/usr/sbin/mariadbd", "--no-defaults", "--skip-grant-tables",
                       "--bind-address=127.0.0.1", "--datadir=" + data, "--port=" + port,
                       "--socket=" + (folder_.path / "socket").string()});
      connection_ = "Driver=MariaDB Unicode;UID=report";
    }
    WaitUntilReady();
    if (user_ == kMariaDb) {
      platform::Database(ConnectionText()).Run(u"create database orders character set utf8mb4");
      // Added only now, since a connection that names the database would fail before it exists.
      connection_ += ";Database=orders";
    }
  }
  ~DatabaseServer() {
    // To PostgreSQL this means an immediate shutdown, which doesn't wait for open connections.
    kill(server_, SIGQUIT);
    kill(server_, SIGTERM);
    waitpid(server_, nullptr, 0);
  }

  int Port() const { return port_.Number(); }
  std::u16string ConnectionText() const {
    return platform::FromUtf8(connection_ + ";Server=127.0.0.1;Port=" + std::to_string(Port()));
  }

 private:
  static std::string PostgreSqlPrograms() {
    // Takes whichever version the iterator gives first; the order is unspecified.
    for (const auto& version : std::filesystem::directory_iterator("/usr/lib/postgresql")) {
      return version.path() / "bin";
    }
    throw std::runtime_error("PostgreSQL is not installed");
  }

  // Forks and runs the command, whose first element is the program's full path. The parent gets
  // the child's number at once and doesn't learn here whether the program could start.
  pid_t Start(const std::vector<std::string>& command) const {
    std::vector<char*> arguments;
    for (const auto& argument : command) arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);
    const passwd* const account = geteuid() == 0 ? getpwnam(user_.c_str()) : nullptr;
    const std::string log = folder_.path / "log";
    const pid_t child = fork();
    if (child) return child;
    // The groups must change before the user, because setuid takes away the right to change them.
    if (account && (setgroups(0, nullptr) || setgid(account->pw_gid) || setuid(account->pw_uid))) {
      _exit(126);
    }
    // Must follow setuid, since a change of credentials clears this setting. Linux sends the
    // signal when the thread that forked ends, so that thread has to outlive the server.
    prctl(PR_SET_PDEATHSIG, SIGQUIT);  // a test that crashes leaves no server behind
    // Appends, so that the output of initdb and of the server end up in one log, errors included.
    if (!freopen(log.c_str(), "a", stdout) || dup2(1, 2) < 0) _exit(126);
    execv(arguments[0], arguments.data());
    _exit(127);
  }

  static void Wait(pid_t child) {
    int status;
    if (waitpid(child, &status, 0) != child || status != 0) {
      throw std::runtime_error("the server's data folder could not be made");
    }
  }

  void WaitUntilReady() const {
    using namespace std::chrono;
    // Tries again 20 ms after each failure. Once 120 seconds have passed, the next failure throws
    // the driver's reason together with the server's log.
    for (const auto limit = steady_clock::now() + 120s;;) {
      try {
        platform::Database(ConnectionText()).Run(u"select 1");
        return;
      } catch (const platform::DatabaseError& error) {
        if (steady_clock::now() > limit) {
          throw std::runtime_error(platform::ToUtf8(error.reason) + '\n' +
                                   platform::ReadFile(folder_.path / "log"));
        }
        std::this_thread::sleep_for(20ms);
      }
    }
  }

  const std::string user_;  // of the system, when tests run as root
  const TemporaryFolder folder_;
  const LoopbackPort port_;
  std::string connection_;
  pid_t server_ = -1;
};

// Answers a text for the engine's own driver library.
inline std::u16string LibraryConnection(const DatabaseServer& mariaDb) {
  // The server runs without grant tables, so the user and password needn't exist in it.
  return u"MYSQL;server=127.0.0.1;port=" + platform::FromUtf8(std::to_string(mariaDb.Port())) +
         u";database=orders;user=report;password=x";
}
