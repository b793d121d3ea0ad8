/*
 * Checks printing through CUPS and into PDF files. A PrintServer made at the start of a test
 * supplies the printers that ListCupsPrinters() and FindPrinter() then see, and hands back the
 * jobs it received, so it must exist before they are called. The PDF test needs only a HOME
 * folder, and the last test runs with no server to reach.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>
#include <thread>

#include "platform/files/read_file.h"
#include "platform/printing/printer.h"
#include "platform/text/encoding.h"
#include "support/print_server.h"
#include "support/temporary_folder.h"

namespace platform {
namespace {

using testing::ElementsAre, testing::IsEmpty;

std::vector<std::u16string> NamesOf(const auto& papers) {
  std::vector<std::u16string> names;
  for (const auto& paper : papers) names.push_back(paper.name);
  return names;
}

TEST(Printers, AreThoseOfThePrintServer) {
  PrintServer server;
  const auto printers = ListCupsPrinters();
  ASSERT_EQ(printers.size(), 4u);
  Printer& office = *printers[0];
  const auto labels = FindPrinter(u"Labels");
  EXPECT_EQ(office.name, u"Office");
  EXPECT_THAT(NamesOf(office.Papers()), ElementsAre(u"A4", u"101.6x79.38mm", u"A5"));
  EXPECT_THAT(office.Trays(), ElementsAre("tray-2", "manual"));
  EXPECT_FALSE(office.TakesAnyPaperSize()) << "though it lists a paper without a standard name";
  EXPECT_TRUE(labels->TakesAnyPaperSize());
  EXPECT_TRUE(office.CanPrintBothSides());
  EXPECT_FALSE(labels->CanPrintBothSides());

  // 508 tenths of a millimetre are two inches, hence the paper width of 144 points below.
  const auto raster = labels->Raster({u"", 508, 254});
  ASSERT_TRUE(raster);
  EXPECT_EQ(raster->dpiX, 203);
  EXPECT_NEAR(raster->paperWidth, 144, 0.01);
  EXPECT_NEAR(raster->bottomMargin, 9, 0.03);
}

TEST(Printers, TellHowTheyAreNow) {
  PrintServer server;
  const auto office = FindPrinter(u"Office");
  EXPECT_EQ(office->State().status, PrinterState::Ready);
  EXPECT_EQ(office->State().location, u"Room 7");
  EXPECT_EQ(FindPrinter(u"Closed")->State().status, PrinterState::RejectsJobs);
  EXPECT_EQ(FindPrinter(u"Paused")->State().status, PrinterState::Stopped);
  server.Stop();
  // The printer was found while the server ran, so State() has to ask again rather than repeat
  // what it knew.
  EXPECT_EQ(office->State().status, PrinterState::Unreachable);
}

TEST(Printers, TakeAnyTitleAndAnyNumberOfCopies) {
  PrintServer server;
  const std::u16string title = u"ab\n" + std::u16string(100, u'账');
  ASSERT_TRUE(FindPrinter(u"Office")->Print("%PDF-1.4", {.title = title, .copies = 0}));
  const auto job = server.TakeJobs().at(0);
  EXPECT_EQ(job.document, "%PDF-1.4");
  // The line break becomes a space, and the title is cut to whole characters within 255 bytes: 3
  // for the start and 84 times 3 for the rest.
  EXPECT_EQ(job.title, "ab " + ToUtf8(std::u16string(84, u'账')));
  EXPECT_EQ(job.copies, 1);
}

TEST(Printers, DocumentsOfOneTitleKeepEachTheirOwnFile) {
  const TemporaryFolder home;
  setenv("HOME", home.path.c_str(), 1);
  constexpr int kThreads = 4, kPrints = 40;
  std::vector<std::thread> threads;
  for (int thread = 0; thread < kThreads; ++thread) {
    threads.emplace_back([thread] {
      const auto printer = PdfFilePrinter();
      for (int i = 0; i < kPrints; ++i)
        EXPECT_TRUE(printer->Print(std::to_string(thread * kPrints + i), {.title = u"月/报"}));
    });
  }
  for (auto& thread : threads) thread.join();
  // Each print has its own number as content, 0 to 159, so a file overwritten by another print
  // would leave fewer than 160 in the set.
  std::set<std::string> documents;
  for (const auto& file : std::filesystem::directory_iterator(home.path / "PDF"))
    documents.insert(ReadFile(file));
  EXPECT_EQ(documents.size(), kThreads * kPrints);
}

TEST(Printers, NeedAPrintServer) {
  cupsSetServer("/nowhere/socket");
  EXPECT_THAT(ListCupsPrinters(), IsEmpty());
  // Null brings back the default server for later calls.
  cupsSetServer(nullptr);
}

}  // namespace
}  // namespace platform
