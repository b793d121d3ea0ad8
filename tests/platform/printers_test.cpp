#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/printing/printer.h"
#include "support/print_server.h"

namespace platform {
namespace {

using testing::IsEmpty;

std::vector<std::u16string> NamesOf(const auto& papers) {
  std::vector<std::u16string> names;
  for (const auto& paper : papers) names.push_back(paper.name);
  return names;
}

TEST(Printers, AreThoseOfThePrintServer) {
  const PrintServer server;
  const auto printers = ListCupsPrinters();
  ASSERT_EQ(printers.size(), 2u);
  EXPECT_EQ(printers[0]->name, u"Office");
  EXPECT_THAT(NamesOf(printers[0]->Papers()), testing::ElementsAre(u"A4", u"A5"));
  EXPECT_TRUE(printers[0]->IsOnline());
  EXPECT_TRUE(printers[0]->Print("%PDF-1.4", {.title = u"a"}));
  EXPECT_EQ(server.Printed(), "%PDF-1.4");
  EXPECT_EQ(printers[1]->name, u"Labels");
}

TEST(Printers, NeedAPrintServer) {
  cupsSetServer("/nowhere/socket");
  EXPECT_THAT(ListCupsPrinters(), IsEmpty());
  cupsSetServer(nullptr);
}

}  // namespace
}  // namespace platform
