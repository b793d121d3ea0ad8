// One synchronous request to a web server.
#pragma once

#include <chrono>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

struct HttpRequest {
  std::string url;  // UTF-8; http and https only, for redirections as well
  std::string method = "GET";
  std::optional<std::string_view> body{};

  std::chrono::milliseconds connectLimit{30000};
  std::chrono::milliseconds timeLimit{600000};
  std::size_t sizeLimit = std::size_t{1} << 30;  // of the answer's body, unpacked
};

struct HttpResponse {
  enum class Outcome { Answered, BadAddress, Failed };
  Outcome outcome = Outcome::Answered;
  std::string error;  // why there is no answer
  int status = 0;
  std::string body;

  // Names without regard to case; empty when absent.
  std::string_view Header(std::string_view name) const;

  std::map<std::string, std::string, std::less<>> headers;  // by name in small letters
};

HttpResponse Send(const HttpRequest& request);

}  // namespace platform
