// Stands before a server on a loopback port of its own, and breaks each connection after so many
// bytes of the server's answers.
#pragma once

#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "support/loopback_port.h"

// Relays bytes both ways between a client and the server on serverPort_, one connection at a time,
// on a thread of its own. Serve accepts a client, connects to the server and hands both sockets to
// Relay, which returns when a side closes or the answers exceed Limit. Limit and Passed are atomic
// because the test uses them while that thread runs.
class CutConnection {
 public:
  explicit CutConnection(int serverPort) : serverPort_(serverPort) {
    thread_ = std::thread([this] { Serve(); });
  }
  ~CutConnection() {
    // Makes the waiting accept fail, which ends Serve. A relay still running holds up the join
    // until one of its ends closes.
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
  }

  int Port() const { return port_.Number(); }

  std::atomic<std::size_t> Limit = SIZE_MAX;
  std::atomic<std::size_t> Passed = 0;  // So many bytes have come over the last connection.

 private:
  void Serve() {
    for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0; close(client)) {
      const int server = socket(AF_INET, SOCK_STREAM, 0);
      sockaddr_in address{};
      address.sin_family = AF_INET;
      address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
      address.sin_port = htons(static_cast<std::uint16_t>(serverPort_));
      if (!connect(server, reinterpret_cast<const sockaddr*>(&address), sizeof address))
        Relay(client, server);
      close(server);
    }
  }

  void Relay(int client, int server) {
    char bytes[4096];
    pollfd ends[] = {{client, POLLIN, 0}, {server, POLLIN, 0}};
    for (Passed = 0; poll(ends, 2, -1) > 0;) {
      for (const int from : {0, 1}) {
        if (!ends[from].revents) continue;
        const ssize_t count = recv(ends[from].fd, bytes, sizeof bytes, 0);
        // With a Limit of 5000, pieces of 4096 and 1000 bytes make Passed 5096: the second is
        // counted but not sent on.
        if (count <= 0 || (from == 1 && (Passed += count) > Limit)) return;
        if (send(ends[1 - from].fd, bytes, count, MSG_NOSIGNAL) != count) return;
      }
    }
  }

  const int serverPort_;
  const LoopbackPort port_;
  const int listener_ = port_.Listen();
  std::thread thread_;
};
