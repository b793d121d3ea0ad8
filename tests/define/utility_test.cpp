/*
 * Checks how CZRUtility is tied to its surroundings and how it sends data. A utility knows its
 * report without keeping it alive, and recordsets made through it refer to that report only while
 * it exists. Requests go to a local server that writes down method and body.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Report/CZRReport.h"
#include "define/Utility/CZRUtility.h"
#include "platform/text/encoding.h"
#include "support/http_server.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

using platform::Variant;
using testing::ElementsAre;
using testing::SizeIs;

TEST(Utility, NeitherHoldsTheModuleNorAReport) {
  // Taken before the report exists, so that anything left holding the module shows up at the end.
  const auto locks = platform::ModuleLockCount();
  auto report = CZRReport::Create();
  CZRUtility& utility = *report->Utility();
  EXPECT_EQ(utility.CreateRecordset()->Report.get(), report.get());
  report.reset();
  EXPECT_EQ(utility.CreateRecordset()->Report.get(), nullptr);
  EXPECT_EQ(platform::ModuleLockCount(), locks);
}

TEST(Utility, SendsDataToAWebServer) {
  RecordedMessages messages;
  std::vector<std::string> requests;
  HttpServer server([&](const HttpServer::Request& request) {
    requests.push_back(request.method + " " + request.body);
    return HttpServer::Answer{.status = request.path == "/none" ? 404 : 200};
  });
  const auto send = [&](const std::string& path, const Variant& data) {
    CZRUtility::Instance().HTTPRequestSend(platform::FromUtf8(path), data);
  };
  // Without a prefix the data is posted; "PUT::" before the address chooses the method. A location
  // that is no web address is passed over without a request or a message.
  send(server.Url("/data"), u"数据");
  send("PUT::" + server.Url("/data"), Variant::Bytes("\1\2", 2));
  send("file.txt", u"data");
  EXPECT_THAT(requests, ElementsAre("POST 数据", "PUT \1\2"));
  EXPECT_THAT(messages.texts, SizeIs(0));
  // A refusal by the server, unlike that, is told to the user.
  send(server.Url("/none"), {});
  EXPECT_THAT(messages.texts, SizeIs(1));
}

}  // namespace
}  // namespace ZRDefine
