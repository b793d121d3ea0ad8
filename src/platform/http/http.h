// One synchronous request to a web server.
#pragma once

#include <chrono>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

struct HttpRequest {
  std::string url{};  // The address is UTF-8. It and all redirections must be http or https.
  std::string method = "GET";
  std::optional<std::string_view> body{};

  std::chrono::milliseconds connectLimit{30000};
  std::chrono::milliseconds timeLimit{600000};
  // The answer's body may have so many bytes once it is unpacked. Fewer do for a small answer
  // (UnpackedLimit).
  std::size_t sizeLimit = std::size_t{1} << 30;
};

struct HttpResponse {
  enum class Outcome { Answered, BadAddress, Failed };
  Outcome outcome = Outcome::Answered;
  std::string error;  // The error says why there is no answer.
  int status = 0;
  std::string body;

  // Finds a header without regard to case. The value is empty when there is none.
  std::string_view Header(std::string_view name) const;

  std::map<std::string, std::string, std::less<>> headers;  // The names are in small letters.
};

HttpResponse Send(const HttpRequest& request);

}  // namespace platform
