// What arrives at the print server, and what the host hears of it.
#include "Print/Sheets/printed_report.h"
#include "define/Control/CZRSubReport.h"
#include "define/Printer/CZRSharePrintSetupObject.h"
#include "define/Utility/CZRBinaryObject.h"
#include "user_texts.h"

namespace {

using namespace testing_support;
using namespace ZRDefine;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;
using ZRReuse::GetLangString;

using PrintJobs = PrintedReport;

TEST_F(PrintJobs, HaveThePagesThePaperAndTheSettings) {
  AddPages(3);
  report->Title = u"对账单 March";
  SetPaper(zrpkA5, 14.8, 21);
  printer.SetCopies(3);
  printer.SetDuplex(zrdkHorizontal);
  printer.SetPaperSource(zrpskManual);
  report->Print(false);

  const auto jobs = server.TakeJobs();
  ASSERT_EQ(jobs.size(), 1u);
  EXPECT_EQ(jobs[0].printer, "Office");
  EXPECT_EQ(jobs[0].title, "对账单 March");
  EXPECT_EQ(jobs[0].copies, 3);
  // The blanks make each match a whole option; without them collate would also be found in
  // nocollate.
  EXPECT_THAT(jobs[0].options, AllOf(HasSubstr(" PageSize=A5 "), HasSubstr(" collate "),
                                     HasSubstr(" sides=two-sided-short-edge "),
                                     HasSubstr(",manual "), HasSubstr(" print-scaling=none ")));
  EXPECT_EQ(WordsOf(jobs[0].document), "P1|P2|P3|");
  // A5 is 148 by 210 mm, which is 420 by 595 points.
  EXPECT_EQ(SizesOf(jobs[0].document), "420x595 420x595 420x595 ");
  const PdfFile file(jobs[0].document);
  EXPECT_TRUE(file.IsSound());
  EXPECT_THAT(file.Run("pdffonts $PDF"), HasSubstr("yes yes yes")) << "the font is embedded";

  EXPECT_EQ(TakeEvents(), "pages begin 1 2 3 end");
  // The number of copies holds for one print and then falls back to 1. Pages that Print made for
  // itself are released as well, unlike those of a preview.
  EXPECT_EQ(printer.Copies(), 1);
  EXPECT_FALSE(engine.GetResultPages());
  EXPECT_THAT(messages.texts, IsEmpty());
}

TEST_F(PrintJobs, HaveThePagesThatWereChosen) {
  AddPages(6);
  printer.CurPageNo = 4;
  // The list counts for zrprtSelectionPages alone. There 5-3 works like 3-5, 8 and the end of
  // 5-2000000000 are cut to the six pages, x is skipped, and a repeated 2 is printed twice in the
  // order of the list. An open range such as -2 or 5- runs from the first or to the last page.
  const struct {
    ZRPrintRangeType range;
    std::u16string_view list;
    ZRPrintPageType type;
    std::string pages;
  } cases[] = {
      {zrprtAllPages, u"1", zrpptEvenPages, "2 4 6 "},
      {zrprtCurrentPage, u"", zrpptAllPages, "4 "},
      {zrprtSelectionPages, u"5-3, 8", zrpptOddPages, "3 5 "},
      {zrprtSelectionPages, u"2 1,2,x,5-2000000000", zrpptAllPages, "2 1 2 5 6 "},
      {zrprtSelectionPages, u"１、3，４　6", zrpptAllPages, "1 3 4 6 "},
      {zrprtSelectionPages, u"-2;５－６, 3 – 4", zrpptAllPages, "1 2 5 6 3 4 "},
      {zrprtSelectionPages, u"3,5-", zrpptAllPages, "3 5 6 "},
      {zrprtSelectionPages, u"5", zrpptEvenPages, ""},
  };
  for (const auto& [range, list, type, pages] : cases) {
    printer.PrintRangeType = range;
    printer.SelectionPrintPages = list;
    printer.PrintPageType = type;
    report->Print(false);
    EXPECT_EQ(TakeEvents(), "pages begin " + pages + "end");
    EXPECT_EQ(server.TakeJobs().size(), pages.empty() ? 0u : 1u);
  }
  EXPECT_THAT(messages.texts, IsEmpty());
  printer.PrintRangeType = zrprtSelectionPages;
  // No page from 7 on exists, so the print is aborted with a message. The list 5 with even pages
  // did name a page, and its print ended normally without a job.
  printer.SelectionPrintPages = u"7-";
  report->Print(false);
  EXPECT_EQ(TakeEvents(), "pages begin aborted");
  EXPECT_THAT(messages.texts, ElementsAre(GetLangString(TextId::NoPageInRange)));
}

// The report's own paper is A4, on which none of its pages lies.
TEST_F(PrintJobs, HaveThePapersOfSubReports) {
  for (const double width : {40, 16}) {
    // Each pass adds a header with its sub-report to the same report, so the second wanted text
    // holds the sheets of both.
    auto& control =
        dynamic_cast<CZRSubReport&>(*report->InsertReportHeader()->Controls->Add(zrctSubReport));
    control.ParentPageSettings = 0;
    const auto child = CZRReport::Create();
    child->Printer->SetDesignPaperSize(kCustomPaper);
    child->Printer->SetDesignPaperWidth(width);
    child->Printer->SetDesignPaperLength(24);
    auto& box =
        dynamic_cast<CZRStaticBox&>(*child->InsertReportHeader()->Controls->Add(zrctStaticBox));
    box.Text = u"end";
    box.SetBounds(width - 8, 0, width - 6, 0.8);
    control.SetReport(child.get());
    const auto printed = [&](CZRReport& printedReport) {
      printedReport.Print(false);
      std::string all;
      for (const auto& job : server.TakeJobs())
        all += SizesOf(job.document) + WordsOf(job.document);
      return all;
    };
    // 40 by 24 cm are 1134 by 680 points, and 16 cm are 454. Sizes come before words within a job,
    // so the second text also shows that each paper has a job of its own.
    const std::string wanted = width == 40 ? "1134x680 end|" : "1134x680 end|454x680 end|";
    EXPECT_EQ(printed(*report), wanted);
    const auto reader = CZRReport::Create();
    // The document data must lead to the same sheets in a report without controls of its own.
    reader->PrintDocumentData(report->GenerateDocumentData().get());
    EXPECT_EQ(printed(*reader), wanted);
  }
}

TEST_F(PrintJobs, AreRepeatedForAPrinterThatCannotCollate) {
  struct Plain : platform::Printer {
    std::vector<platform::PrinterPaper> Papers() override { return {}; }
    bool CanCollate() override { return false; }
    bool Print(std::string_view pdf, const platform::PrintJob& job) override {
      printed += std::to_string(job.copies) + " of " + WordsOf(pdf) + '\n';
      return true;
    }
    std::string printed;
  };
  const auto plain = std::make_shared<Plain>();
  printer.Device().printer = plain;
  AddPages(3);
  for (const auto& [collates, duplex] :
       {std::pair(true, zrdkSimplex), {true, zrdkVertical}, {false, zrdkSimplex}}) {
    printer.SetCopies(2);
    printer.SetCollate(collates);
    printer.SetDuplex(duplex);
    report->Print(false);
  }
  // Two collated copies become one document with the pages twice. In duplex an empty page follows
  // P3, or the second copy would start on the back of the first one's last sheet. Without
  // collating the printer gets the pages once and a count of 2.
  EXPECT_EQ(plain->printed, "1 of P1|P2|P3|P1|P2|P3|\n1 of P1|P2|P3||P1|P2|P3|\n2 of P1|P2|P3|\n");
}

TEST_F(PrintJobs, OnEndlessPaperEndBelowTheContent) {
  AddPages(1);
  (*report->ReportHeaders->ItemAt(1))->Height = 2.54;
  report->ContinuePrint = 1;
  printer.SetDesignPrinterName(u"Labels");
  // The paper is 50 cm long, but 2.54 cm of content and two margins of 2.5 cm need just over 75
  // mm, and the sheet ends there.
  SetPaper(kCustomPaper, 8, 50);
  report->Print(false);
  const auto job = server.TakeJobs().at(0);
  EXPECT_THAT(job.options, HasSubstr(" media=Custom.80.0x75.7mm "));
  EXPECT_EQ(SizesOf(job.document), "227x215 ");
}

TEST_F(PrintJobs, EndInPrintAbortedWhenTheyDoNotComeOut) {
  AddPages(3);
  // This script runs before the host hears of the event, so aborted is noted ahead of begin.
  report->PrintBeginScript = u"Report.AbortPrint();";
  report->Print(false);
  EXPECT_EQ(TakeEvents(), "pages aborted begin");
  report->PrintBeginScript = u"";

  report->Print(true);
  EXPECT_EQ(TakeEvents(), "pages begin aborted") << "the dialog was cancelled";
  EXPECT_THAT(server.TakeJobs(), IsEmpty());

  // The host has added the page number to Tag by the time this script runs, so it stops at page 3.
  // The pages before it are still sent, hence P1|P2|.
  report->PrintPageScript = u"if (Report.Tag.slice(-1) == '3') Report.AbortPrint();";
  report->Print(false);
  EXPECT_EQ(TakeEvents(), "pages begin 1 2 3 aborted");
  EXPECT_EQ(WordsOf(server.TakeJobs().at(0).document), "P1|P2|");
  EXPECT_THAT(messages.texts, IsEmpty());
  EXPECT_FALSE(engine.GetResultPages());

  // A closed printer ends the print after the pages are made but before the first is announced.
  // Without a printer, as below, not even the pages are made.
  printer.SetPrinterName(u"Closed");
  report->Print(false);
  EXPECT_EQ(TakeEvents(), "pages begin aborted");
  EXPECT_THAT(messages.texts, ElementsAre(GetLangString(TextId::PrintingFailed, {u"Closed"})));

  printer.Device().printer = nullptr;
  report->Print(false);
  EXPECT_EQ(TakeEvents(), "aborted");
  EXPECT_EQ(messages.texts.back(), GetLangString(TextId::NoPrinter));
}

TEST_F(PrintJobs, EndInPrintAbortedWhenTheServerGoesAway) {
  AddPages(1);
  ASSERT_TRUE(report->BeginLoopPrint(zrpgsAll, false));
  report->LoopPrint();
  // LoopPrint only collects pages and EndLoopPrint sends them. Stopping the server between the two
  // makes the sending fail after page 1 was announced.
  server.Stop();
  report->EndLoopPrint();
  EXPECT_EQ(TakeEvents(), "begin pages 1 aborted");
  EXPECT_THAT(messages.texts, ElementsAre(GetLangString(TextId::PrintingFailed, {u"Office"})));
}

TEST_F(PrintJobs, UseThePagesOfAPreviewAndLeaveThem) {
  AddPages(1);
  auto& form =
      dynamic_cast<CZRStaticBox&>(*report->InsertReportFooter()->Controls->Add(zrctStaticBox));
  form.Text = u"Form";
  form.PrintType = zrptForm;
  (*report->ReportHeaders->ItemAt(1))->Controls->ItemAt(1)->PrintType = zrptContent;
  ASSERT_TRUE(engine.GenerateRecordedPages(zrpgsAll));
  const auto shown = engine.GetResultPages();
  // Drops the note of the preview's own generation, which would otherwise stand before the events
  // compared below.
  TakeEvents();

  report->Print(false);
  report->PrintEx(zrpgsPreviewAll, false);
  // Print uses the open preview and makes no pages. PrintEx with zrpgsPreviewAll makes new ones,
  // without the box of type zrptForm, and must not put them in the preview's place.
  EXPECT_EQ(TakeEvents(), "begin 1 end pages begin 1 end");
  const auto jobs = server.TakeJobs();
  EXPECT_EQ(WordsOf(jobs.at(0).document), "P1 Form|");
  EXPECT_EQ(WordsOf(jobs.at(1).document), "P1|");
  EXPECT_EQ(engine.GetResultPages(), shown);
}

// --- loops ---------------------------------------------------------------------------------------

TEST_F(PrintJobs, OfALoopChangeWithThePaperAndStayCollated) {
  AddPages(1);
  printer.SetCopies(2);
  ASSERT_TRUE(report->BeginLoopPrint(zrpgsAll, false));
  report->LoopPrint();
  printer.SetDesignPaperOrientation(zrpoLandscape);
  report->LoopPrint();
  printer.SetDesignPaperOrientation(zrpoPortriat);
  report->SetUnit(zrmuInch);
  SetPaper(kCustomPaper, 4, 3.125);
  report->LoopPrint();
  report->SetUnit(zrmuCm);
  EXPECT_THAT(server.TakeJobs(), IsEmpty());
  report->EndLoopPrint();

  EXPECT_EQ(TakeEvents(), "begin pages pages pages 1 2 3 end");
  std::string printed;
  for (const auto& job : server.TakeJobs()) {
    printed += std::to_string(job.copies) + " of " + SizesOf(job.document);
  }
  // The landscape page lies on the same upright A4 and shares a job with the first; 4 by 3.125
  // inches, or 288 by 225 points, need another. A count of 2 on each job would print both copies
  // of the A4 sheets first, so the whole series is sent twice with a count of 1.
  EXPECT_EQ(printed, "1 of 595x842 595x842 1 of 288x225 1 of 595x842 595x842 1 of 288x225 ");
}

TEST_F(PrintJobs, OfALoopNeedItsBeginning) {
  AddPages(1);
  // Endless paper rules out a loop. After the refused beginning, the two later calls must add no
  // event and no job.
  report->ContinuePrint = 1;
  EXPECT_FALSE(report->BeginLoopPrint(zrpgsAll, false));
  EXPECT_THAT(messages.texts, ElementsAre(GetLangString(TextId::NoLoopPrinting)));
  report->LoopPrint();
  report->EndLoopPrint();
  EXPECT_EQ(TakeEvents(), "begin aborted");
  EXPECT_THAT(server.TakeJobs(), IsEmpty());
}

// --- the shared setup ----------------------------------------------------------------------------

TEST_F(PrintJobs, FollowTheSharedSetupInWhatTheReportShares) {
  CZRSharePrintSetupObject& shared = *report->SharePrintSetupObject();
  shared.SetUnit(zrmuCm);
  const auto other = CZRReport::Create();
  other->PrintAsDesignPaper = 0;
  other->SharePrintSetupEnableAllOptions();
  other->SetUnit(zrmuInch);
  other->Printer->SetPrinterName(u"Labels");
  other->Printer->SetPaperSize(kCustomPaper);
  other->Printer->SetPaperWidth(4);
  other->Printer->SetPaperLength(5);
  other->Printer->LeftMargin = 0.5;
  other->StoreSharePrintSetup();
  // The shared setup converts between units: half an inch in the other report is 1.27 cm here.
  EXPECT_DOUBLE_EQ(shared.LeftMargin(), 1.27);
  shared.SetUnit(zrmuInch);
  EXPECT_DOUBLE_EQ(shared.PaperLength(), 5);

  AddPages(1);
  report->PrintAsDesignPaper = 0;
  // Just the printer and the paper are taken over: 4 by 5 inches are 288 by 360 points, while the
  // margin stays 2.5 until margins are shared below.
  report->SharePrintSetupOptions = zrspsoSelectedPrinter | zrspsoPaperKind;
  report->Print(false);
  const auto job = server.TakeJobs().at(0);
  EXPECT_EQ(job.printer, "Labels");
  EXPECT_EQ(SizesOf(job.document), "288x360 ");
  EXPECT_EQ(printer.LeftMargin, 2.5);

  report->SharePrintSetupOptions = zrspsoPaperMargin;
  report->ApplySharePrintSetup();
  EXPECT_DOUBLE_EQ(printer.LeftMargin, 1.27);
}

}  // namespace
