// A free loopback port, bound to a socket as long as the object lives, so that nobody else gets it.
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

class LoopbackPort {
 public:
  LoopbackPort() {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const name = reinterpret_cast<sockaddr*>(&address);
    if (bind(socket_, name, size) || getsockname(socket_, name, &size)) {
      close(socket_);
      throw std::runtime_error("no loopback port");
    }
    number_ = ntohs(address.sin_port);
  }
  ~LoopbackPort() { close(socket_); }
  LoopbackPort(const LoopbackPort&) = delete;
  LoopbackPort& operator=(const LoopbackPort&) = delete;

  int Number() const { return number_; }

  // Answers the listening socket.
  int Listen() const {
    if (listen(socket_, 8)) throw std::runtime_error("nobody can listen to the loopback port");
    return socket_;
  }

  // Lets a server that is told the number listen in place of this object. It sets the same option,
  // and whoever asks for any free port still gets another one.
  void LetServerListen() const {
    const int isShared = 1;
    setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &isShared, sizeof isShared);
  }

 private:
  const int socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  int number_ = 0;
};
