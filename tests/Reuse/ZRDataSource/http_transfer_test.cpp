#include <gtest/gtest.h>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/Base64.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "Reuse/ZRDataSource/HttpTransfer.h"
#include "platform/compression/zlib.h"
#include "platform/text/encoding.h"
#include "support/http_server.h"
#include "support/temporary_folder.h"

namespace ZRReuse {
namespace {
using platform::FromUtf8;

TEST(DataLocation, IsAFileOrAWebAddress) {
  struct Case {
    const char16_t *location, *address;
    bool isLocal = false;
    const char* method = "";
  };
  const Case cases[] = {
      {u"HTTP://h/x", u"HTTP://h/x"},
      {u"PUT::data/x.json", u"PUT::data/x.json", true},
      {u"file:///C:/my%20x.xml", u"C:/my x.xml", true},
      {u"x.xml", u"x.xml", true},
      {u"POST::http://h/x", u"http://h/x", false, "POST"},
      {u"GET\r\nX: y::http://h/x", u"GET\r\nX: y::http://h/x", true},
      {u"file:///home/u/100%25%20中%zz.xml", u"/home/u/100% 中%zz.xml", true},
      {u"file://localhost/a", u"/a", true},
  };
  for (const Case& c : cases) {
    const auto resolved = ResolveDataURL(c.location);
    ASSERT_TRUE(resolved);
    EXPECT_EQ(resolved->address, c.address);
    EXPECT_EQ(resolved->isLocal, c.isLocal) << testing::PrintToString(resolved->address);
    EXPECT_EQ(resolved->method, c.method);
  }
  EXPECT_FALSE(ResolveDataURL(u""));
}

TEST(HttpTransfer, AsksAgainByGetOnlyWhenNoMethodWasGiven) {
  std::string methods;
  HttpServer server([&](const HttpServer::Request& request) -> HttpServer::Answer {
    methods += request.method + request.body + " ";
    return {request.method == "GET" ? 200 : 405, "data"};
  });
  const std::u16string url = FromUtf8(server.Url("/x"));
  EXPECT_EQ(HTTPSend(url, {}, "q").body, "data");
  EXPECT_THROW(HTTPSend(url, "POST", "q"), CZRException);
  EXPECT_EQ(methods, "POSTq GET POSTq ");
}

TEST(HttpTransfer, SaysWhichRequestFailedAndWhy) {
  HttpServer server([](const HttpServer::Request&) -> HttpServer::Answer { return {404}; });
  const std::u16string url = FromUtf8(server.Url("/x"));
  const std::pair<std::u16string, std::u16string> cases[] = {
      {u"http://", u"打开网络 ‘http://’ 连接不成功。"},
      {u"http://127.0.0.1:1/", u"向网络 'http://127.0.0.1:1/' 传输数据不成功。"},
      {u"http://me:s@cret@127.0.0.1:1/", u"打开网络 ‘http://me:***@127.0.0.1:1/’"},
      {u"http://me:secret@127.0.0.1:1/a:b@c", u"向网络 'http://me:***@127.0.0.1:1/a:b@c'"},
      {url, u"会话网络 '" + url + u"' 服务器响应不成功。HTTP 404"},
  };
  for (const auto& [address, message] : cases) {
    try {
      HTTPSend(address);
      FAIL();
    } catch (const CZRException& exception) {
      EXPECT_TRUE(exception.Text().starts_with(message)) << testing::PrintToString(message);
    }
  }
}

TEST(HttpTransfer, DecodesTheTextOfAnAnswer) {
  const std::string packed = platform::Deflate("\xE5\x8D\x95");
  const std::string bare = packed.substr(2, packed.size() - 6);
  struct Case {
    std::string body, zipped, encoding;
    std::u16string text;
  };
  const Case cases[] = {
      {"\xE5\x8D\x95", "", "", u"单"},
      {"\xB5\xA5", "", "", u"单"},
      {std::string("\xFF\xFE\x55\x53", 4), "", "", u"单"},
      {packed, "1", "utf-8", u"单"},
      {bare, "1", "utf8", u"单"},
      {Base64EncodeBytes(packed) + "\r\n", "1", "utf-8", u"单"},
      {platform::Deflate("\x55\x53"), "1", "utf-16", u"单"},
      {platform::Deflate("\xB5\xA5"), "1", "UTF-8", u"单"},
  };
  for (const Case& c : cases) {
    platform::HttpResponse response;
    response.body = c.body;
    response.headers = {{"zr_zip_type", c.zipped}, {"zr_zip_encode", c.encoding}};
    EXPECT_EQ(DecodeHttpResponseText(response), c.text) << c.encoding;
  }
  platform::HttpResponse response;
  response.body = "\xFE\xFF\x53\x55";
  EXPECT_THROW(DecodeHttpResponseText(response), CZRException);
  response.headers = {{"zr_zip_type", "zlib"}};
  EXPECT_THROW(DecodeHttpResponseText(response), CZRException);
}

TEST(HttpTransfer, XmlIsReadInTheEncodingThatItDeclares) {
  const struct {
    std::string mark, encoding, bytes;
    std::u16string text;
  } cases[] = {
      {"", "ISO-8859-1", "Guti\xE9rrez", u"Gutiérrez"},
      {"", "gb2312", "\xD6\xA3\xCE\xB0", u"郑伟"},  // These bytes are UTF-8 by chance.
      {"", "gb2312", "\xE9\x46", u"镕"},            // Only the wider code page has it.
      {"", "Big5", "\xA4\xA4", u"中"},
      {"", "gb2312", "单价", u"单价"},
      {"\xEF\xBB\xBF", "ISO-8859-1", "é", u"é"},
      {"", "utf-16", "é", u"é"},
      {"", "../unheard-of", "\xB5\xA5", u"单"},
  };
  for (const auto& [mark, encoding, bytes, text] : cases) {
    const std::string declaration = "<?xml version='1.0' encoding = \"" + encoding + "\"?>";
    platform::HttpResponse response;
    response.body = mark + declaration + bytes;
    EXPECT_EQ(DecodeHttpResponseText(response), platform::FromUtf8(declaration) + text) << encoding;
  }
}

TEST(HttpTransfer, BytesComeFromAndGoToFilesAndServers) {
  std::string stored = "\1\2";
  HttpServer server([&](const HttpServer::Request& request) -> HttpServer::Answer {
    if (request.method == "POST") stored = request.body;
    return {request.path == "/x" ? 200 : 404, stored};
  });
  const TemporaryFolder folder;
  const std::u16string file = FromUtf8((folder.path / "transfer.bin").native());
  for (const std::u16string& location : {FromUtf8(server.Url("/x")), file, u"file://" + file}) {
    SaveBytesToURL(location, "saved");
    EXPECT_EQ(LoadBytesFromURL(location), "saved");
    EXPECT_THROW(SaveBytesToURL(location, ""), CZRException);
  }
  EXPECT_EQ(LoadBytesFromURL(FromUtf8(server.Url("/absent"))), std::nullopt);
  EXPECT_THROW(LoadBytesFromURL(file + u".absent"), CZRException);
  EXPECT_THROW(SaveBytesToURL(u"", "x"), CZRException);
}

}  // namespace
}  // namespace ZRReuse
