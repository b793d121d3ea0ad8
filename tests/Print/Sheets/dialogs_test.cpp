// The printer's three dialogs, with a user who works through the ids of their items.
#include <deque>

#include "Print/Sheets/printed_report.h"
#include "define/Printer/COptionIni.h"
#include "define/Printer/CZRSharePrintSetupObject.h"
#include "support/form_user.h"
#include "user_texts.h"

namespace {

using namespace testing_support;
using namespace ZRDefine;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr;
using ZRReuse::GetLangString, ZRReuse::IDCANCEL, ZRReuse::IDOK;

// The print dialog and the printer setup both list the printers under this id, so it stands
// outside the namespaces below.
constexpr int kPrinterList = 1139;

namespace print {
// The dialogs reuse numbers: 219 is the page list here but the portrait button in page, and 1057
// is kLandscape in setup. A turn must take its ids from the namespace of the form that is open.
constexpr int kPageList = 219, kPageType = 220, kSheetPages = 221, kSheetPaper = 222,
              kOffsetX = 252, kOffsetY = 253, kProperties = 1025, kCollate = 1041,
              kListedPages = 1057, kCurrentPage = 1058, kStatus = 1099, kLocation = 1101,
              kCopies = 1154;
}
namespace setup {
constexpr int kLandscape = 1057, kPaper = 1137, kTray = 1138, kSides = 1140;
}
namespace page {
constexpr int kPrinter = 3, kTop = 215, kBottom = 216, kLeft = 217, kRight = 218, kPortrait = 219,
              kLandscape = 220, kPaper = 221, kWidth = 222, kHeight = 223;
}

// messages.inForm hands each form that opens to the oldest waiting turn. A form that finds no turn
// gets no input and its dialog returns false, as a bare PrintDialog call in the last test shows.
struct PrinterDialogs : PrintedReport {
  PrinterDialogs() {
    // XDG_DATA_HOME names the folder for a user's own data, so what is stored there during a test
    // stays out of the real home.
    setenv("XDG_DATA_HOME", home.path.c_str(), 1);
    report->PrintAsDesignPaper = 0;
    messages.inForm = [this](ZRReuse::Form& form) {
      if (turns.empty()) return;
      // The turn is copied and removed before it runs, because a button pressed in it may open a
      // second form. That nested call must find the next turn at the front, and the running
      // function must outlive its place in the queue.
      const auto turn = turns.front();
      turns.pop_front();
      turn(FormUser(form));
    };
  }
  // A turn left over means that a form the test counted on never opened.
  ~PrinterDialogs() override { EXPECT_TRUE(turns.empty()); }

  // Adds what the user does in one more form, in the order in which the forms open.
  void Then(std::function<void(FormUser)> turn) { turns.push_back(std::move(turn)); }

  const TemporaryFolder home;
  std::deque<std::function<void(FormUser)>> turns;
};

// --- print ---------------------------------------------------------------------------------------

TEST_F(PrinterDialogs, PrintGivesTheJobWhatTheUserChose) {
  using namespace print;
  // The list 2-8 leaves seven of the nine pages, the odd ones among them are 3, 5 and 7, and two
  // to a sheet they fill one sheet and half of another.
  AddPages(9);
  printer.PrintOffsetX = 0.5;
  Then([&](FormUser user) {
    EXPECT_THAT(user.Choices(kPrinterList),
                ElementsAre(u"Closed", u"Labels", u"Office", u"PDF", u"Paused"));
    EXPECT_EQ(user[kLocation].Text, u"Room 7");
    EXPECT_EQ(user[kOffsetX].Text, u"0.5");
    EXPECT_FALSE(user[kCurrentPage].IsEnabled);
    EXPECT_FALSE(user[kPageList].IsEnabled);
    user.Press(kListedPages);
    user.Type(kPageList, u"2-8");
    user.Choose(kPageType, u"奇数页");
    user.Choose(kSheetPages, u"2");
    user.Choose(kSheetPaper, u"A5");
    user.Type(kOffsetY, u"-0.25");
    // Collating is on unless changed, so this press turns it off and the job carries nocollate.
    user.Press(kCollate);
    // Opens the printer setup inside the running turn; the second turn below is used up before the
    // next line types the copies.
    user.Press(kProperties);
    // Zero copies are refused with a message and the form stays open, so the same turn can correct
    // the number.
    user.Type(kCopies, u"0");
    user.Press(IDOK);
    EXPECT_THAT(messages.texts, ElementsAre(GetLangString(TextId::WrongCopyCount)));
    user.Type(kCopies, u"3");
    user.Press(IDOK);
  });
  Then([](FormUser user) {
    user.Choose(setup::kTray, u"手动送纸");
    user.Choose(setup::kSides, u"双面，长边翻转");
    user.Press(IDOK);
  });
  report->Print(true);

  EXPECT_EQ(TakeEvents(), "pages begin 3 5 7 end");
  const auto job = server.TakeJobs().at(0);
  EXPECT_EQ(job.copies, 3);
  EXPECT_THAT(job.options, AllOf(HasSubstr(" PageSize=A5 "), HasSubstr(" nocollate "),
                                 HasSubstr(",manual "), HasSubstr(" sides=two-sided-long-edge ")));
  EXPECT_EQ(WordsOf(job.document), "P3 P5|P7|");
  EXPECT_EQ(printer.PrintOffsetY, -0.25);
}

TEST_F(PrinterDialogs, PrintChangesNothingWhenItIsCancelled) {
  using namespace print;
  const DeviceSettings before = printer.Device();
  Then([](FormUser user) {
    // The nested setup is accepted with landscape, yet cancelling the outer dialog must take that
    // back as well.
    user.Press(kProperties);
    user.Choose(kPrinterList, u"Closed");
    EXPECT_EQ(user[kStatus].Text, u"不接受打印任务");
    user.Press(kListedPages);
    user.Type(kPageList, u"2");
    user.Type(kCopies, u"2");
    user.Type(kOffsetX, u"1");
    user.Press(IDCANCEL);
  });
  Then([](FormUser user) {
    user.Press(setup::kLandscape);
    user.Press(IDOK);
  });
  EXPECT_FALSE(printer.PrintDialog());
  EXPECT_TRUE(printer.Device() == before);
  EXPECT_EQ(printer.PrintRangeType, zrprtAllPages);
  EXPECT_TRUE(printer.SelectionPrintPages.empty());
  EXPECT_EQ(printer.PrintOffsetX, 0);
}

TEST_F(PrinterDialogs, PrintKeepsOffsetsForEachPrinterAndACustomPaper) {
  using namespace print;
  COptionIni& options = COptionIni::OfProcess();
  // Office starts with the offsets that the user later types for Labels. A dialog that saved only
  // what differs from the values it opened with would store nothing for Labels.
  options.SetPrintOffset(u"Office", zrmuCm, 0.25, 1);
  options.SetPrintOffset(u"Labels", zrmuCm, 0, 0);
  printer.PrintOffsetSaveToLocal = 1;
  SetPaper(kCustomPaper, 30, 40);
  Then([](FormUser user) {
    EXPECT_EQ(user[kOffsetX].Text, u"0.25");
    user.Choose(kSheetPaper, u"A5");
    user.Choose(kPrinterList, u"PDF");
    EXPECT_EQ(user[kSheetPaper].Value, zrpkA5);
    user.Choose(kPrinterList, u"Labels");
    EXPECT_EQ(user[kSheetPaper].Value, 0) << "this printer has no such paper";
    EXPECT_EQ(user[kOffsetX].Text, u"0");
    user.Type(kOffsetX, u"0.25");
    user.Type(kOffsetY, u"1");
    user.Press(IDOK);
  });
  EXPECT_TRUE(printer.PrintDialog());
  EXPECT_EQ(printer.PrinterName(), u"Labels");
  // The user changed the paper of the sheets and the printer, so the report's own custom paper
  // must come through untouched.
  EXPECT_EQ(printer.PaperSize(), kCustomPaper);
  EXPECT_EQ(printer.PaperLength(), 40);
  double x = 0, y = 0;
  EXPECT_TRUE(options.GetPrintOffset(u"Labels", zrmuCm, x, y)) << "though they are the same";
  EXPECT_EQ(x, 0.25);
}

TEST_F(PrinterDialogs, PrintStaysOpenUntilTheListHoldsAPage) {
  using namespace print;
  AddPages(3);
  Then([&](FormUser user) {
    user.Press(kListedPages);
    // None of these lists names a page from 1 to 3. Each OK must bring one message and leave the
    // form open; the exchange empties the record for the next pass.
    for (const std::u16string_view list : {u"", u"all", u"4-"}) {
      user.Type(kPageList, list);
      user.Press(IDOK);
      EXPECT_THAT(std::exchange(messages.texts, {}),
                  ElementsAre(GetLangString(TextId::NoPageInRange)));
    }
    // Full-width characters count like plain ones, so the list names page 3. That is enough for
    // the dialog to close, although the choice of even pages then leaves nothing to print.
    user.Type(kPageList, u"３，");
    user.Choose(kPageType, u"偶数页");
    user.Press(IDOK);
  });
  report->Print(true);
  EXPECT_EQ(TakeEvents(), "pages begin end") << "the other side of the sheets is blank";

  // Nobody knows yet how many pages a loop will have.
  Then([](FormUser user) {
    user.Press(kListedPages);
    user.Type(kPageList, u"4");
    user.Press(IDOK);
  });
  // The dialog opens before any pages are made, so page 4 is accepted in it. The single pass
  // yields three pages, and the print ends in the message and an abort instead.
  ASSERT_TRUE(report->BeginLoopPrint(zrpgsAll, true));
  report->LoopPrint();
  report->EndLoopPrint();
  EXPECT_EQ(TakeEvents(), "begin pages aborted");
  EXPECT_THAT(messages.texts, ElementsAre(GetLangString(TextId::NoPageInRange)));
}

// --- the paper -----------------------------------------------------------------------------------

// The pages are those of a preview that was open before the choice.
TEST_F(PrinterDialogs, EveryWordIsPrintedOnWhateverPaperTheUserChooses) {
  AddPages(1);
  ControlOwner& header = **report->ReportHeaders->ItemAt(1);
  dynamic_cast<CZRReportHeader&>(header).Height = 24;
  // Margins of 2.5 cm leave 16 by 24.7 cm of an upright A4. The boxes end at 14.5 + 1.5 = 16 and
  // 23 + 0.8 = 23.8, so both fit there, but not on an upright A5.
  for (const auto& [text, left, top] : {std::tuple(u"right", 14.5, 0), {u"bottom", 0.0, 23}}) {
    auto& box = dynamic_cast<CZRStaticBox&>(*header.OwnedControls().Add(zrctStaticBox));
    box.Text = text;
    box.SetBounds(left, top, left + 1.5, top + 0.8);
  }
  ASSERT_TRUE(engine.GenerateRecordedPages(zrpgsAll));
  report->SharePrintSetupOptions = zrspsoPaperKind | zrspsoPaperOrientation;
  auto& shared = *report->SharePrintSetupObject();

  // Items disabled for a kept design paper are checked and passed over, so the same turns serve
  // both rounds of the loop below.
  const auto press = [&](FormUser user, int id) {
    EXPECT_EQ(user[id].IsEnabled, !report->PrintAsDesignPaper) << id;
    if (user[id].IsEnabled) user.Press(id);
  };
  const auto chooseA5 = [&](FormUser user) {
    EXPECT_EQ(user[setup::kPaper].IsEnabled, !report->PrintAsDesignPaper);
    if (user[setup::kPaper].IsEnabled) user.Choose(setup::kPaper, u"A5");
    press(user, setup::kLandscape);
    user.Press(IDOK);
  };
  const auto accept = [](FormUser user) { user.Press(IDOK); };
  const std::pair<const char*, std::function<void()>> choices[] = {
      {"the page setup",
       [&] {
         Then([&](FormUser user) {
           press(user, page::kLandscape);
           // With a kept paper, landscape can't be pressed and this margin is the one change left;
           // without a change the dialog would return false.
           user.Type(page::kTop, u"2");
           user.Press(IDOK);
         });
         EXPECT_TRUE(printer.PageSetupDialog());
         report->Print(false);
       }},
      {"the printer setup",
       [&] {
         Then(chooseA5);
         EXPECT_TRUE(printer.PrinterSetupDialog());
         report->Print(false);
       }},
      {"the printer's properties",
       [&] {
         // The print dialog opens first and the setup inside it, so the outer form's turn must be
         // queued before chooseA5.
         Then([](FormUser user) {
           user.Press(print::kProperties);
           user.Press(IDOK);
         });
         Then(chooseA5);
         report->Print(true);
       }},
      {"a printer of small papers",
       [&] {
         Then([](FormUser user) {
           user.Choose(kPrinterList, u"Labels");
           user.Press(IDOK);
         });
         report->Print(true);
       }},
      {"the shared setup",
       [&] {
         shared.SetPaperSize(zrpkA5);
         shared.SetPaperOrientation(zrpoLandscape);
         Then(accept);
         report->Print(true);
       }},
  };
  for (const bool keepsPaper : {true, false}) {
    report->PrintAsDesignPaper = keepsPaper;
    for (const auto& [name, choose] : choices) {
      SCOPED_TRACE(name);
      // The choices alter both the printer and the shared setup, so both go back to upright A4
      // before the next one.
      shared.SetPaperSize(zrpkA4);
      shared.SetPaperOrientation(zrpoPortriat);
      printer.SetPrinterName(u"Office");
      printer.SetPaperSize(zrpkA4);
      printer.SetPaperOrientation(zrpoPortriat);
      choose();
      const std::string document = server.TakeJobs().at(0).document;
      for (const char* word : {"P1", "right", "bottom"}) {
        EXPECT_THAT(WordsOf(document), HasSubstr(word)) << SizesOf(document);
      }
      // A4 is 595 by 842 points. Comparing the whole text also demands that there is just one
      // sheet.
      EXPECT_TRUE(!keepsPaper || SizesOf(document) == "595x842 ") << SizesOf(document);
    }
  }

  // A host's own choice is printed as it stands.
  printer.SetPaperSize(zrpkA5);
  printer.SetPaperOrientation(zrpoPortriat);
  // PrintAsDesignPaper is off since the last round. The pages stay as they were made: "right"
  // starts 14.5 cm inside the margin and "bottom" 23 cm down, both off an A5 of 14.8 by 21 cm, so
  // P1 alone remains.
  report->Print(false);
  EXPECT_EQ(WordsOf(server.TakeJobs().at(0).document), "P1|");
}

// --- printer setup -------------------------------------------------------------------------------

TEST_F(PrinterDialogs, SetupKeepsWhatAPrinterInPassingCannotDo) {
  using namespace setup;
  const auto choose = [](FormUser user) {
    user.Choose(kPaper, u"101.6x79.38mm");
    user.Choose(kTray, u"纸盒 2");
    user.Choose(kSides, u"双面，短边翻转");
    user.Press(kLandscape);
    // Labels can't do what was chosen, so the form shows substitutes while it is selected. Going
    // back to Office must restore the choices, so the form has to remember them apart from what it
    // shows.
    user.Choose(kPrinterList, u"Labels");
    EXPECT_FALSE(user[kSides].IsEnabled);
    EXPECT_EQ(user[kTray].Value, zrpskDefault);
    // The value of this item is a position in its list, whereas the sheet paper in the print
    // dialog has the kind of paper as its value.
    EXPECT_EQ(user.Choices(kPaper).at(*user[kPaper].Value), u"(自定义纸张)");
    user.Choose(kPrinterList, u"Office");
    user.Press(IDOK);
  };
  Then(choose);
  EXPECT_TRUE(printer.PrinterSetupDialog());
  EXPECT_EQ(printer.PaperName(), u"101.6x79.38mm");
  EXPECT_EQ(printer.Device().GetTray(), "tray-2");
  EXPECT_EQ(printer.Duplex(), zrdkHorizontal);
  EXPECT_EQ(printer.PaperOrientation(), zrpoLandscape);
}

// --- page setup ----------------------------------------------------------------------------------

std::u16string LengthsOf(FormUser user) {
  using namespace page;
  // The order is width, height, top, bottom, left, right. Texts are compared as the user sees
  // them, so the two decimals of the paper count too.
  std::u16string lengths = user[kWidth].Text;
  for (const int id : {kHeight, kTop, kBottom, kLeft, kRight}) lengths += u' ' + user[id].Text;
  return lengths;
}

TEST_F(PrinterDialogs, PageSetupTurnsTheMarginsWithThePage) {
  using namespace page;
  printer.TopMargin = 1, printer.BottomMargin = 2.5, printer.LeftMargin = 3,
  printer.RightMargin = 4;
  Then([](FormUser user) {
    EXPECT_EQ(LengthsOf(user), u"21.00 29.70 1 2.5 3 4");
    EXPECT_TRUE(user[kWidth].IsReadOnly);
    user.Press(kLandscape);
    // In landscape the left margin 3 becomes the top, the right 4 the bottom, the bottom 2.5 the
    // left and the top 1 the right. Portrait undoes this exactly.
    EXPECT_EQ(LengthsOf(user), u"29.70 21.00 3 4 2.5 1");
    user.Press(kPortrait);
    EXPECT_EQ(LengthsOf(user), u"21.00 29.70 1 2.5 3 4");
    user.Press(kLandscape);
    user.Choose(kPaper, u"A5");
    EXPECT_EQ(LengthsOf(user), u"21.00 14.80 3 4 2.5 1");
    user.Press(IDOK);
  });
  EXPECT_TRUE(printer.PageSetupDialog());
  EXPECT_EQ(printer.PaperSize(), zrpkA5);
  EXPECT_EQ(printer.PaperOrientation(), zrpoLandscape);
  EXPECT_EQ(printer.LeftMargin, 2.5);

  // OK alone doesn't give true: with nothing altered the dialog returns false, just as when it is
  // cancelled.
  Then([](FormUser user) { user.Press(IDOK); });
  EXPECT_FALSE(printer.PageSetupDialog()) << "nothing was changed";
  Then([](FormUser user) {
    user.Type(kLeft, u"1");
    user.Press(IDCANCEL);
  });
  EXPECT_FALSE(printer.PageSetupDialog());
  EXPECT_EQ(printer.LeftMargin, 2.5);
}

TEST_F(PrinterDialogs, PageSetupTakesACustomPaperOnlyWhenTheMarginsFit) {
  using namespace page;
  report->SetUnit(zrmuInch);
  printer.SetPaperOrientation(zrpoLandscape);
  Then([&](FormUser user) {
    EXPECT_EQ(LengthsOf(user), u"11.69 8.27 0.98 0.98 0.98 0.98");
    user.Choose(kPaper, u"(自定义纸张)");
    user.Type(kWidth, u"6");
    user.Type(kHeight, u"4");
    // The paper is 6 by 4 inches with margins of 0.98. A top of 3.1 makes 3.1 + 0.98 = 4.08, more
    // than the height, and a left of 5.1 makes 6.08, more than the width.
    for (const auto& [id, text, message] : {std::tuple(kRight, u"-1", TextId::NegativeMargin),
                                            {kHeight, u"0.4", TextId::PaperTooSmall},
                                            {kTop, u"3.1", TextId::MarginsTooLarge},
                                            {kLeft, u"5.1", TextId::MarginsTooLarge}}) {
      // The good text goes back after each refusal, so the form holds one fault at a time.
      const std::u16string sound = user[id].Text;
      user.Type(id, text);
      user.Press(IDOK);
      EXPECT_THAT(std::exchange(messages.texts, {}), ElementsAre(GetLangString(message)));
      // A refused OK must store nothing, not even the custom paper chosen before.
      EXPECT_EQ(printer.PaperSize(), zrpkA4);
      user.Type(id, sound);
    }
    user.Press(IDOK);
  });
  EXPECT_TRUE(printer.PageSetupDialog());
  EXPECT_EQ(printer.PaperSize(), kCustomPaper);
  // The printer keeps the measures of the upright paper, so in landscape the 4 inches typed as the
  // height are its width. The reopened form shows 6.00 by 4.00 again.
  EXPECT_DOUBLE_EQ(printer.PaperWidth(), 4);

  Then([](FormUser user) { EXPECT_EQ(LengthsOf(user), u"6.00 4.00 0.98 0.98 0.98 0.98"); });
  printer.PageSetupDialog();
}

TEST_F(PrinterDialogs, PageSetupTellsOfWhatItsPrinterSetupChanged) {
  for (const int button : {IDOK, IDCANCEL}) {
    Then([=](FormUser user) {
      user.Press(page::kPrinter);
      user.Press(button);
    });
    Then([=](FormUser user) {
      // The second round picks A4 because the first left A5, so both bring a real change. The
      // nested setup has stored it by the time the page setup closes, which must therefore return
      // true even when cancelled.
      user.Choose(setup::kPaper, button == IDOK ? u"A5" : u"A4");
      user.Press(IDOK);
    });
    EXPECT_TRUE(printer.PageSetupDialog()) << "the pages must be made anew";
  }
}

TEST_F(PrinterDialogs, WhatTheUserChoseReachesTheReportsThatShareIt) {
  using namespace page;
  const auto other = CZRReport::Create();
  other->SetUnit(zrmuInch);
  report->SharePrintSetupOptions = zrspsoPaperMargin | zrspsoSelectedPrinter;
  other->SharePrintSetupOptions = report->SharePrintSetupOptions;
  Then([](FormUser user) {
    user.Press(kPrinter);
    EXPECT_THAT(user.Choices(kPaper), testing::Contains(u"A3")) << "of the new printer";
    // 5.08 cm are the 2 inches that the other report shows below.
    user.Type(kTop, u"5.08");
    user.Press(IDOK);
  });
  Then([](FormUser user) {
    user.Choose(kPrinterList, u"PDF");
    user.Press(IDOK);
  });
  EXPECT_TRUE(printer.PageSetupDialog());

  Then([](FormUser user) { EXPECT_EQ(user[kTop].Text, u"2"); });
  other->Printer->PageSetupDialog();
  EXPECT_EQ(other->Printer->PrinterName(), u"PDF");

  Then([](FormUser user) {
    user.Choose(kPrinterList, u"Labels");
    user.Press(IDOK);
  });
  auto& shared = *report->SharePrintSetupObject();
  EXPECT_TRUE(shared.PrinterSetupDialog());
  // No turn is waiting, so the dialog comes back cancelled, yet the printer chosen in the shared
  // setup has been taken over by then.
  EXPECT_FALSE(printer.PrintDialog());
  EXPECT_EQ(printer.PrinterName(), u"Labels");

  // The paper for which a report was designed is no choice of the user's.
  const auto paper = shared.PaperSize();
  shared.SetPaperOrientation(zrpoPortriat);
  // Everything is shared now and the user accepts, so the printer gets the A5 landscape of the
  // design. The shared setup must keep its former size and orientation, or other reports would
  // follow this design.
  report->PrintAsDesignPaper = 1;
  report->SharePrintSetupEnableAllOptions();
  report->SetDesignPaperSize(zrpkA5);
  report->SetDesignPaperOrientation(zrpoLandscape);
  Then([](FormUser user) { user.Press(IDOK); });
  EXPECT_TRUE(printer.PrintDialog());
  EXPECT_EQ(printer.PaperSize(), zrpkA5);
  EXPECT_EQ(shared.PaperSize(), paper);
  EXPECT_EQ(shared.PaperOrientation(), zrpoPortriat);
}

}  // namespace
