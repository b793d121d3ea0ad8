/*
 * Sends requests to a small server inside the test, whose handler notes what arrived and chooses
 * the answer. The tests cover addresses, redirections, limits on size and time, and packed
 * answers. A response tells by its outcome whether an answer came, the request failed or the
 * address was no good, with a text in error for the last two.
 */
#include "platform/http/http.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/compression/zlib.h"
#include "support/http_server.h"

namespace platform {
namespace {
using testing::HasSubstr;
using testing::Not;
using Outcome = HttpResponse::Outcome;

TEST(Http, SendsBytesAsTheyAreAndFindsHeaders) {
  // Declared before the server, whose handler writes to it by reference, so it outlives the
  // server.
  HttpServer::Request seen;
  HttpServer server([&](const HttpServer::Request& request) -> HttpServer::Answer {
    seen = request;
    return {200, std::string("a\0b", 3), "X-Kind: data\r\n"};
  });
  // The length is given because the body starts with a null, which would otherwise end it at once.
  const std::string body("\0{}", 3);
  const HttpResponse response =
      Send({.url = "http:" + server.Host() + "/订单 1?q=%41", .method = "PUT", .body = body});
  EXPECT_EQ(response.outcome, Outcome::Answered) << response.error;
  EXPECT_EQ(response.body, std::string("a\0b", 3));
  EXPECT_EQ(response.Header("x-kind"), "data");
  EXPECT_EQ(response.Header("absent"), "");
  EXPECT_EQ(seen.method, "PUT");
  // Spaces and Chinese characters are encoded as UTF-8 bytes, but the %41 that was already encoded
  // is neither encoded again nor turned into A.
  EXPECT_EQ(seen.path, "/%E8%AE%A2%E5%8D%95%201?q=%41");
  EXPECT_EQ(seen.body, body);
  EXPECT_THAT(seen.headers, Not(HasSubstr("Content-Type")));
}

TEST(Http, FindsHostsByNamesInAnyLetters) {
  HttpServer server([](const HttpServer::Request&) -> HttpServer::Answer { return {200, "x"}; });
  // Keeps the colon, so it can be put straight after another host name.
  const std::string port = server.Host().substr(server.Host().find(':'));
  const HttpResponse response = Send({.url = "http://u:p@报表.localhost" + port});
  EXPECT_EQ(response.body, "x") << response.error;
}

TEST(Http, FollowsRedirectionsToWebServersOnly) {
  std::string last;
  HttpServer server([&](const HttpServer::Request& request) -> HttpServer::Answer {
    last = request.method + request.path;
    if (request.path == "/old") return {302, "moved", "Location: /new\r\n"};
    if (request.path == "/file") return {302, "", "Location: file:///etc/passwd\r\n"};
    if (request.path == "/loop") return {302, "", "Location: /loop\r\n"};
    return {404, "none"};
  });
  // After the 302 the POST goes on as a GET to the new path, and the final 404 is the response
  // that counts.
  HttpResponse response = Send({.url = server.Url("/old"), .method = "POST", .body = "x"});
  EXPECT_EQ(response.status, 404);
  EXPECT_EQ(response.body, "none");
  EXPECT_EQ(last, "GET/new");
  // A server must not be able to lead the client to a local file.
  EXPECT_NE(Send({.url = server.Url("/file")}).outcome, Outcome::Answered);
  // The endless redirection has to end as a failure, not hang.
  EXPECT_EQ(Send({.url = server.Url("/loop")}).outcome, Outcome::Failed);
}

TEST(Http, KeepsItsLimits) {
  HttpServer server([](const HttpServer::Request& request) -> HttpServer::Answer {
    if (request.path == "/slow") std::this_thread::sleep_for(std::chrono::milliseconds(300));
    return {200, std::string(1000, 'x')};
  });
  // The size limit is inclusive: 1000 bytes pass a limit of 1000 and fail one of 999.
  EXPECT_EQ(Send({.url = server.Url("/"), .sizeLimit = 1000}).body.size(), 1000);
  EXPECT_EQ(Send({.url = server.Url("/"), .sizeLimit = 999}).outcome, Outcome::Failed);
  EXPECT_EQ(Send({.url = server.Url("/slow"), .timeLimit = std::chrono::milliseconds(100)}).outcome,
            Outcome::Failed);
}

TEST(Http, RefusesWhatUnpacksToFarMoreThanItIs) {
  const auto packed = [](std::size_t size) { return Deflate(std::string(size, 'x')); };
  HttpServer server([&](const HttpServer::Request& request) -> HttpServer::Answer {
    // Both texts repeat one letter and pack to a small part of their size, so only the unpacked
    // size can tell them apart: 60 MiB pass and 80 MiB don't, though the request sets no limit.
    const std::size_t size = request.path == "/bomb" ? 80 << 20 : 60 << 20;
    return {200, packed(size), "Content-Encoding: deflate\r\n"};
  });
  EXPECT_EQ(Send({.url = server.Url("/uniform")}).body.size(), std::size_t{60} << 20);
  const auto refused = Send({.url = server.Url("/bomb")});
  EXPECT_EQ(refused.outcome, Outcome::Failed);
  EXPECT_EQ(refused.error, "The answer is too large");
}

TEST(Http, SaysWhyNothingCame) {
  // No address, two schemes other than the web's, no scheme and no host.
  for (const char* url : {"", "file:///etc/passwd", "ftp://127.0.0.1/x", "data.xml", "http://"}) {
    const HttpResponse response = Send({.url = url});
    EXPECT_EQ(response.outcome, Outcome::BadAddress) << url;
    EXPECT_NE(response.error, "") << url;
  }
  // This address is well formed but no server is expected on that port, so the request fails
  // without being called a bad address.
  EXPECT_EQ(Send({.url = "http://127.0.0.1:1/"}).outcome, Outcome::Failed);
}

}  // namespace
}  // namespace platform
