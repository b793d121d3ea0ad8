// A web server on a free loopback port, for as long as the object lives. It answers one request
// after another with what the handler returns.
#pragma once

#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>

#include "support/loopback_port.h"

// Accepts connections on a thread of its own, reads one request from each, passes it to the
// handler and closes the connection after the answer. The handler therefore runs on that thread,
// and what it shares with the test needs its own protection. The destructor ends the loop by
// shutting the listening socket down, then joins.
class HttpServer {
 public:
  struct Request {
    std::string method, path, headers, body;
  };
  struct Answer {
    int status = 200;
    std::string body{};
    std::string headers{};  // lines that end in \r\n
  };
  using Handler = std::function<Answer(const Request&)>;

  explicit HttpServer(Handler handler) : handler_(std::move(handler)) {
    // Keeps clients that heed this variable from sending loopback requests to a proxy. It stays
    // set afterwards.
    setenv("no_proxy", "127.0.0.1", 1);
    thread_ = std::thread([this] { Serve(); });
  }
  ~HttpServer() {
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
  }

  std::string Host() const { return "127.0.0.1:" + std::to_string(port_.Number()); }
  std::string Url(const std::string& path) const { return "http://" + Host() + path; }

 private:
  void Serve() {
    for (int client; (client = accept(listener_, nullptr, nullptr)) >= 0; close(client)) {
      const Answer answer = handler_(Receive(client));
      const std::string text =
          "HTTP/1.1 " + std::to_string(answer.status) +
          " Answer\r\nConnection: close\r\nContent-Length: " + std::to_string(answer.body.size()) +
          "\r\n" + answer.headers + "\r\n" + answer.body;
      // One send may take only part of the text, so this goes on from where the last one stopped.
      for (std::size_t sent = 0; sent < text.size();) {
        const ssize_t count = send(client, &text[sent], text.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) break;
        sent += count;
      }
    }
  }

  static Request Receive(int client) {
    std::string text;
    const auto read = [&] {
      char bytes[4096];
      const ssize_t count = recv(client, bytes, sizeof bytes, 0);
      if (count > 0) text.append(bytes, count);
      return count > 0;
    };
    std::size_t head;
    while ((head = text.find("\r\n\r\n")) == text.npos) {
      // The client closed before its headers were complete; the handler still gets this empty
      // request.
      if (!read()) return {};
    }
    const std::size_t length = text.find("Content-Length: ");
    // The name with its colon and blank has 16 characters. A match behind the headers belongs to
    // the body and doesn't count.
    const std::size_t size = length < head ? std::stoul(text.substr(length + 16)) : 0;
    while (text.size() < head + 4 + size && read()) {
    }
    const std::size_t path = text.find(' ') + 1;
    // In "GET /a HTTP/1.1" path is 4, which gives "GET" and "/a". The headers include this first
    // line.
    return {text.substr(0, path - 1), text.substr(path, text.find(' ', path) - path),
            text.substr(0, head + 2), text.substr(head + 4)};
  }

  Handler handler_;
  const LoopbackPort port_;
  const int listener_ = port_.Listen();
  std::thread thread_;
};
