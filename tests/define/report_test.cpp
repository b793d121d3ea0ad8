#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Report/CZRReport.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

TEST(Report, NewOneIsSavedAlmostEmpty) {
  const auto report = CZRReport::Create();
  report->DocType = zrdtObject;
  EXPECT_EQ(report->SaveToStr(), u"Object Report\r\n\tVersion='" + report->Version() +
                                     u"'\r\n"
                                     u"\tObject Font\r\n"
                                     u"\t\tName='宋体'\r\n"
                                     u"\t\tSize=105000,0\r\n"
                                     u"\t\tWeight=400\r\n"
                                     u"\t\tCharset=134\r\n"
                                     u"\tEnd\r\n"
                                     u"\tObject Printer\r\n"
                                     u"\tEnd\r\n"
                                     u"End\r\n");
}

}  // namespace
}  // namespace ZRDefine
