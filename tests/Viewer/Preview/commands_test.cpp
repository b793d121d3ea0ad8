// The toolbar and the menus, the run with its printing and documents, and the quick editor.
#include "Export/pdf_file.h"
#include "Viewer/Preview/CZRPrintViewerProps.h"
#include "Viewer/Preview/preview.h"
#include "support/desktop_programs.h"
#include "support/form_user.h"
#include "support/print_server.h"
#include "user_texts.h"

namespace testing_support {
namespace {

using testing::ElementsAre, testing::HasSubstr, testing::Not, testing::SizeIs, testing::StartsWith;

constexpr std::int32_t kPdfButton = 25043;

template <class Item>
std::vector<int> IdsOf(const std::vector<Item>& items) {
  std::vector<int> ids;
  for (const Item& item : items) ids.push_back(item.Id);
  return ids;
}

// A file that cannot be opened gives an empty string, not an error.
std::string BytesOf(const std::filesystem::path& file) {
  return (std::stringstream() << std::ifstream(file).rdbuf()).str();
}

// --- toolbar and menus ---------------------------------------------------------------------------

TEST_F(Preview, TheToolbarShowsWhatCanBeDone) {
  viewer->AddToolbarControl(zrtctFind);
  Open();
  // The order counts as well as the content; the zeros stand between the groups of buttons.
  EXPECT_THAT(IdsOf(Toolbar().items),
              ElementsAre(25040, 0, 25044, 25045, 25046, 0, 25017, 25042, 25043, 25028, 0, 25054,
                          25047, 25048, 0, 25049, 25050, 10001, 0, 25032, 25051, 10002, 25052,
                          25033, 0, 25029, 25038, 25039));
  const auto disabled = [&] {
    std::vector<int> ids;
    for (const auto& [id, state] : Toolbar().states) {
      // The copy button is left out of the comparison. The ids come in the order of the states,
      // which is not that of the toolbar.
      if (!state.isEnabled && id != kCopyButton) ids.push_back(id);
    }
    return ids;
  };
  EXPECT_THAT(disabled(), ElementsAre(kFirstPageButton, kPriorPageButton));
  // The zoom is held at 800 percent, as the box shows below, so zooming in is disabled together
  // with the two buttons that lead further on.
  viewer->OnCommand(kLastPageButton), viewer->SetZoomPercent(900);
  EXPECT_THAT(disabled(), ElementsAre(kLastPageButton, kZoomInButton, kNextPageButton));
  // Several pages at once have no zoom of their own to choose, so its box and both buttons are
  // disabled, though the box goes on showing the last value.
  viewer->OnCommand(kPriorPageButton), viewer->SetViewMode(zrpvmMultiPage);
  EXPECT_THAT(disabled(), ElementsAre(kZoomBox, kZoomInButton, kZoomOutButton));
  EXPECT_EQ(Toolbar().GetText(kPageBox), u"6/7");
  EXPECT_EQ(Toolbar().GetText(kZoomBox), u"800%");
}

TEST_F(Preview, TheBoxesTakeNumbersAndRefuseTheRest) {
  Open();
  ToolbarHandler& user = *viewer;
  // Puts the text into the box as typing would, reports it, and returns what the viewer has made
  // of it. Refused text must be replaced by the current value and not left standing.
  const auto type = [&](int box, const char16_t* text) {
    Toolbar().SetText(box, text);
    user.OnBoxInput(box, {text, true, true});
    return Toolbar().GetText(box);
  };
  // Only the number before the slash counts: 5 is taken and the 12 gives way to the true count. A
  // page beyond the end, such as 99, becomes the last one.
  EXPECT_EQ(type(kPageBox, u"5/12"), u"5/7");
  EXPECT_EQ(type(kPageBox, u"abc"), u"5/7");
  EXPECT_EQ(type(kPageBox, u"99"), u"7/7");
  EXPECT_EQ(type(kZoomBox, u"75"), u"75%");
  EXPECT_EQ(type(kZoomBox, u"-3"), u"75%");

  // Choice 1 is a fit and not a fixed percentage. Updating the toolbar must not turn it into a
  // number, which the change of size afterwards would reveal.
  user.OnBoxChoice(kZoomBox, 1);
  const int fitted = viewer->ZoomPercent();
  viewer->UpdateToolbar();
  Frame().SetRect({0, 0, 1184, 600});
  EXPECT_EQ(viewer->ZoomPercent(), fitted + 100) << "the fit follows the window";
  EXPECT_EQ(Toolbar().GetChoice(kZoomBox), 1);
  // Choice 8 is a fixed 150 percent, so the next change of size leaves it alone.
  user.OnBoxChoice(kZoomBox, 8);
  Frame().SetRect({0, 0, 800, 600});
  EXPECT_EQ(viewer->ZoomPercent(), 150);
}

TEST_F(Preview, TheContextMenuOffersWhatTheToolbarHolds) {
  Open();
  // The list is emptied first so that it holds the items of this click only.
  const auto menu = [&] {
    Family().menu.clear();
    ViewWindow().Click({9, 9}, 0, zrmbRight);
    return IdsOf(Family().menu);
  };
  // The simulated menu answers with this item, so the first click both lists the menu and switches
  // the selection mode on.
  Family().menuChoice = kToggleSelectionItem;
  EXPECT_THAT(menu(), ElementsAre(25039, 32830, 0, 25049, 25050, 0, 25044, 32831, 25045));
  EXPECT_TRUE(Toolbar().states[kMouseSelectButton].isChecked);
  // A group whose controls are gone takes its separator along. Removing the page setup as well
  // leaves no zero at the end.
  viewer->RemoveToolbarControl(zrtctClip), viewer->RemoveToolbarControl(zrtctPrint);
  EXPECT_THAT(menu(), ElementsAre(25049, 25050, 0, 25045));
  viewer->RemoveToolbarControl(zrtctPageSetup);
  EXPECT_THAT(menu(), ElementsAre(25049, 25050));
  viewer->SetOptionValue(zrpvoShowContentMenu, 0);
  EXPECT_THAT(menu(), ElementsAre());
}

TEST_F(Preview, EachItemOfBothFileMenusExportsItsType) {
  Open();
  std::vector<int> types;
  reportEvents->Handler = [&](std::string_view event) {
    if (event != "ExportBegin") return;
    const auto& option = dynamic_cast<ZRDefine::CZRExportOption&>(*reportEvents->LastObject);
    // Mail exports are noted as negative numbers to tell them from plain ones. The unary plus
    // promotes the other branch, so that both have the same type.
    types.push_back(option.MailExportFile ? -option.ExportType() : +option.ExportType());
    // Stops each export as soon as its type is known, so that none is carried out.
    report->AbortExport();
  };
  // Two toolbar buttons come first and give 1 and 5, then seven menu items give 1 to 7, and the
  // seven for mail give -1 to -7.
  for (const int id : {25042, 25043, 32789, 32791, 32790, 32834, 32799, 32792, 32796, 32813, 32817,
                       32815, 32836, 32814, 32816, 32818}) {
    viewer->OnCommand(id);
  }
  EXPECT_THAT(types, ElementsAre(1, 5, 1, 2, 3, 4, 5, 6, 7, -1, -2, -3, -4, -5, -6, -7));
}

// --- the run -------------------------------------------------------------------------------------

TEST_F(Preview, ARunHoldsDataAndPagesFromStartToStop) {
  // The first value tells whether the data were loaded, the second whether pages were made. Take
  // empties the log, so each call covers only what has happened since the one before.
  const auto runs = [&] {
    const std::string log = reportEvents->Take();
    return std::pair(log.find("Initialize") != log.npos, log.find("GeneratePagesEnd") != log.npos);
  };
  viewer->Start();
  viewer->SetReport(report.get());
  viewer->Start();
  EXPECT_FALSE(viewer->Running) << "it has no window yet";
  // The starts above were kept waiting: the run begins now, without another call of Start.
  viewer->Site.CreateControlWindow(nullptr, 800, 600, nullptr);
  EXPECT_EQ(runs(), std::pair(true, true));
  EXPECT_EQ(events->Take(), "CurPageChange(1) StatusChange");
  // A viewer that is already running ignores a second start.
  viewer->Start();
  EXPECT_EQ(runs(), std::pair(false, false));

  WriteRows(10);
  viewer->LastPage();
  // Makes pages from the records it already holds, so the ten rows just written are not seen and
  // seven pages remain. Refresh loads the data again and arrives at two. Both begin at page one.
  viewer->QuickRefresh();
  EXPECT_EQ(runs(), std::pair(false, true));
  EXPECT_EQ(Toolbar().GetText(kPageBox), u"1/7");
  viewer->Refresh();
  EXPECT_EQ(runs(), std::pair(true, true));
  EXPECT_EQ(viewer->PageCount(), 2);

  viewer->Window().Destroy();
  // Without a window neither call may bring the run back.
  viewer->Stop(), viewer->QuickRefresh();
  EXPECT_FALSE(viewer->Running || report->Running() || viewer->PageCount());
  Open();
  viewer.reset();
  // The end of the viewer must also release the pages held by the print engine of the report.
  EXPECT_FALSE(report->Running() || CPrintEngine::Of(*report).GetResultPages());
}

TEST_F(Preview, WhatAHandlerAsksForDuringAnExportHappensOnceAfterIt) {
  Open();
  // Runs an export whose first event makes the request, and returns how often the data were loaded
  // as a result. The viewer still runs right after the request, which shows that it has been put
  // off.
  const auto initializations = [&](const std::function<void()>& request) {
    reportEvents->On["ExportBegin"] = [&] {
      report->AbortExport();
      request();
      EXPECT_TRUE(viewer->Running);
      // Empties the log at the moment of the request, so that the counts cover only what follows
      // it.
      reportEvents->Take();
    };
    viewer->OnCommand(kPdfButton);
    return reportEvents->Count("Initialize");
  };
  EXPECT_EQ(initializations([&] { viewer->QuickRefresh(); }), 0);
  EXPECT_EQ(reportEvents->Count("GeneratePagesEnd"), 1);
  // Requests made during the export merge into one. A full refresh includes the quick one, so the
  // data are loaded once and not three times.
  EXPECT_EQ(initializations([&] { viewer->QuickRefresh(), viewer->Refresh(), viewer->Refresh(); }),
            1);
  EXPECT_EQ(initializations([&] { viewer->Stop(), viewer->Start(); }), 1);
  EXPECT_EQ(viewer->PageCount(), 7);
  // The last word counts: a stop after a refresh leaves nothing to load and nothing running.
  EXPECT_EQ(initializations([&] { viewer->Refresh(), viewer->Stop(); }), 0);
  EXPECT_FALSE(viewer->Running || report->Running());
}

TEST_F(Preview, DataThatFailAreToldOnceAndLeaveNothingRunning) {
  report->DetailGrid->Groups->Add()->ByFields = u"City";
  report->DetailGrid->Recordset->QuerySQL = PathOf("missing.csv");
  report->QuerySQL = u"";
  Open();
  EXPECT_THAT(desktop.texts, SizeIs(1));
  // Unlike a viewer whose run has succeeded, this one holds neither data nor pages after the
  // message.
  EXPECT_FALSE(viewer->Running || report->Running() || viewer->PageCount());
}

TEST_F(Preview, TwoViewersOfOneReportKeepTheirPages) {
  Open();
  const auto second = CZRPrintViewer::Create();
  second->Site.CreateControlWindow(nullptr, 300, 200, nullptr);
  second->SetReport(report.get());
  second->Start();
  // The report must go on running here, because the second viewer still shows its pages.
  viewer->Stop();
  desktop.chosenPath = PathOf("second.zrd");
  reportEvents->Take();
  second->DoToolbarCommand(zrtctSaveDocument);
  EXPECT_EQ(reportEvents->Take(), "") << "it saves the pages that it shows";
  second->Stop();
  // Only when the last viewer has stopped does the report let go of its data and pages.
  EXPECT_FALSE(report->Running() || CPrintEngine::Of(*report).GetResultPages());
  EXPECT_TRUE(viewer->LoadFromDocumentFile(desktop.chosenPath));
  EXPECT_EQ(viewer->PageCount(), 7);
}

TEST_F(Preview, PrintsThePagesThatItShowsOrOnlyTheirContent) {
  PrintServer server;
  report->Printer->SetPrinterName(u"Office");
  report->ColumnByName(u"City")->TitleCell()->PrintType() = zrptForm;
  // Reads the text of the first job, and throws if nothing was printed.
  const auto printed = [&] { return PdfFile(server.TakeJobs().at(0).document).Text(); };
  viewer->ShowPrintDlg = 0;
  Open();
  const Rect second = PageRect(2);
  // The first point lies on page two and makes it the current page, the second lies beside the
  // pages and must leave it so. Both prints therefore hold c9, the first row of page two, and not
  // c17 from page three.
  for (const Point clicked : {Point{second.left + 9, second.top + 9}, Point{2, 9}}) {
    Family().menuChoice = kPrintCurrentPageItem;
    ViewWindow().Click(clicked, 0, zrmbRight);
    EXPECT_THAT(printed(),
                testing::AllOf(HasSubstr("City"), HasSubstr("c9"), Not(HasSubstr("c17"))))
        << "beside the pages the current one stays";
  }
  EXPECT_EQ(report->Printer->CurPageNo, 0);

  // This style shows form and content together but prints the content alone, so the title is
  // missing on paper while the page on the screen still begins with it.
  viewer->SetGenerateStyle(zrpgsPreviewAll);
  viewer->Refresh();
  Press('P', zrssCtrl);
  EXPECT_THAT(printed(), testing::AllOf(Not(HasSubstr("City")), HasSubstr("c1"), HasSubstr("c56")));
  EXPECT_THAT(TextOfPage(1), StartsWith("City"));

  reportEvents->Handler = [&](std::string_view event) {
    // The comma operator puts all three calls under the one condition. The refresh is asked for in
    // the middle of the print and has to wait.
    if (event == "PrintBegin") report->AbortPrint(), WriteRows(1), viewer->Refresh();
  };
  viewer->OnCommand(kPrintCurrentPageItem);
  // The range was narrowed to the current page for this print, and must be put back even though
  // the print was aborted.
  EXPECT_EQ(report->Printer->PrintRangeType, zrprtAllPages) << "for the next print";
  EXPECT_EQ(viewer->PageCount(), 1) << "the refresh has waited for the end of the print";
}

TEST_F(Preview, CorrectionsReachPreprintedFormsAndNoFilesOfData) {
  PrintServer server;
  report->Printer->SetPrinterName(u"Office");
  report->ColumnByName(u"City")->TitleCell()->PrintType() = zrptForm;
  std::ofstream(folder.path / "sales.csv") << "Rome,1\n,2\nOslo,3\n";
  viewer->ShowPrintDlg = 0;
  viewer->EditMode = zrpemClickToEdit;
  viewer->SetGenerateStyle(zrpgsPreviewAll);
  Open();
  const auto correct = [&](int y, std::u16string_view text) {
    ViewWindow().Click(At(1, 40, y));
    Family().editBox->Type(text, true);
  };
  // A lambda cannot name itself in its own initializer when declared with auto, so std::function
  // is used for the descent through nested items.
  std::function<bool(const FormItem&)> tells = [&](const FormItem& item) {
    return item.Text == GetLangString(TextId::NoCorrectionsInFile) ||
           std::ranges::any_of(item.Items, tells);
  };
  std::string told;
  // Adds one letter for each form, so the string records in order which exports carried the
  // notice.
  desktop.inForm = [&](Form& form) { told += tells(form.Content) ? 'y' : 'n'; };
  viewer->DoToolbarCommand(zrtctExportCSV);
  correct(60, u"Bern");
  // Corrects the same place again; only the later text is expected in print.
  correct(60, u"Amsterdam");
  correct(90, u"filled in");
  for (const auto command : {zrtctExportCSV, zrtctExportPDF}) viewer->DoToolbarCommand(command);
  // The first CSV export comes before any correction and needs no notice. The second has it,
  // because corrections do not reach a file of data, and the PDF does without, because it takes
  // them over.
  EXPECT_EQ(told, "nyn");

  viewer->DoToolbarCommand(zrtctPrint);
  const std::string printed = PdfFile(server.TakeJobs().at(0).document).Text();
  EXPECT_THAT(printed, testing::AllOf(HasSubstr("Amsterdam"), HasSubstr("filled in"),
                                      HasSubstr("Oslo"), Not(HasSubstr("Rome"))));
  EXPECT_THAT(printed, Not(HasSubstr("City")));
}

// --- documents -----------------------------------------------------------------------------------

TEST_F(Preview, SavesAndMailsOnlyWhatItMay) {
  const DesktopPrograms programs;
  Open();
  std::ofstream(folder.path / "old.zrd") << "precious";
  // The name lacks its ending, which the viewer adds. It thus meets the existing file and has to
  // ask before replacing it.
  desktop.chosenPath = PathOf("old");
  viewer->DoToolbarCommand(zrtctMailSaveDocument);
  EXPECT_EQ(desktop.lastStyle, MessageStyle::YesNo);
  EXPECT_EQ(BytesOf(folder.path / "old.zrd"), "precious");
  // A file cannot serve as a folder, so saving fails, and without a saved document no mail may be
  // started.
  desktop.chosenPath = PathOf("old.zrd/below.zrd");
  viewer->DoToolbarCommand(zrtctMailSaveDocument);
  EXPECT_FALSE(programs.Started("xdg-email"));

  desktop.chosenPath = PathOf("old");
  desktop.answer = true;
  viewer->DoToolbarCommand(zrtctMailSaveDocument);
  EXPECT_THAT(programs.Arguments("xdg-email"), testing::Contains(folder.path / "old.zrd"));
  EXPECT_TRUE(viewer->LoadFromDocumentFile(PathOf("old.zrd")));
}

TEST_F(Preview, ADocumentStandsInForTheReportUntilTheNextStart) {
  Open();
  report->SaveDocumentFile(PathOf("sales.zrd"));
  // Changes the data behind the document, so that the seven pages below can come only from the
  // file and the single page after Refresh only from the report.
  WriteRows(1);
  EXPECT_TRUE(viewer->LoadFromDocumentFile(PathOf("sales.zrd")));
  EXPECT_FALSE(viewer->Running || report->Running());
  // A document brings pages but no records, so there is nothing to export until the report runs
  // again.
  EXPECT_FALSE(Toolbar().states[kExportButton].isEnabled);
  EXPECT_THAT(TextOfPage(7), HasSubstr("c56 5600"));
  viewer->Refresh();
  EXPECT_EQ(viewer->PageCount(), 1);
  EXPECT_TRUE(Toolbar().states[kExportButton].isEnabled);

  for (const char* name : {"missing.zrd", "sales.csv"}) {
    // Loads a good document first, so that each failure has pages to clear away. The second name
    // is a file of data, not a document.
    viewer->LoadFromDocumentFile(PathOf("sales.zrd"));
    desktop.texts.clear();
    EXPECT_FALSE(viewer->LoadFromDocumentFile(PathOf(name)));
    EXPECT_EQ(desktop.texts.size(), 1u) << name;
    EXPECT_EQ(viewer->PageCount(), 0);
    EXPECT_TRUE(Toolbar().states[kExportButton].isEnabled);
  }
}

// --- the quick editor ----------------------------------------------------------------------------

TEST_F(Preview, AQuickEditReachesDocumentsAndPdf) {
  std::ofstream(folder.path / "sales.csv") << "Rome,1\n,2\nOslo,3\n";
  viewer->EditMode = zrpemClickToEdit;
  Open();
  // Returns the box after the click, so that a caller can read its text, type into it or close it.
  const auto edit = [&](int y) -> StatedEditBox& {
    ViewWindow().Click(At(1, 40, y));
    return *Family().editBox;
  };
  EXPECT_EQ(edit(60).text, u"Rome");
  edit(60).handler(false);
  Drag(ViewWindow(), {At(1, 40, 60), At(1, 40, 80)});
  EXPECT_FALSE(Family().editBox->IsShown()) << "a drag is no click";
  edit(60).Type(u"Amsterdam", true);
  edit(60).Type(u"Bern", true);
  // The line break makes the row higher, which is why the row below is clicked at 110 next.
  edit(90).Type(u"a\nb", true);
  // The false at the end gives the edit up, so Oslo stays.
  edit(110).Type(u"never", false);
  EXPECT_EQ(TextOfPage(1), "City Amount\r\nBern 1\r\na\r\nb 2\r\nOslo 3");

  // The editor is left open on purpose: saving and exporting must first take over what has been
  // typed.
  edit(110).Type(u"Still open");
  desktop.chosenPath = PathOf("edited.zrd");
  viewer->DoToolbarCommand(zrtctSaveDocument);
  ASSERT_TRUE(report->ExportDirect(zretPDF, PathOf("edited.pdf"), false, false));
  EXPECT_THAT(PdfFile(BytesOf(folder.path / "edited.pdf")).Text(), HasSubstr("Still open"));
  ASSERT_TRUE(viewer->LoadFromDocumentFile(desktop.chosenPath));
  EXPECT_THAT(TextOfPage(1), HasSubstr("Bern 1\r\na\r\nb 2\r\nStill open 3"));
}

TEST_F(Preview, AsksBeforeAPageSetupTakesCorrectionsBack) {
  viewer->EditMode = zrpemClickToEdit;
  Open();
  const PrintServer server;  // Without a printer there is no page setup.
  desktop.inForm = [](Form& form) {
    constexpr int kTopMargin = 215;
    FormUser user(form);
    user.Type(kTopMargin, u"0.4");
    user.Press(IDOK);
  };
  viewer->DoToolbarCommand(zrtctPageSetup);
  EXPECT_THAT(desktop.texts, ElementsAre()) << "there is none yet";
  ViewWindow().Click(At(1, 40, 60));
  Family().editBox->Type(u"Bern", true);
  // The refusal has to come first, since it must leave the correction in place. The consent then
  // takes it back, after which there would be nothing to ask about.
  for (const bool answer : {false, true}) {
    desktop.answer = answer;
    viewer->DoToolbarCommand(zrtctPageSetup);
    // Takes the messages out, so that the next turn sees only its own.
    EXPECT_THAT(std::exchange(desktop.texts, {}),
                ElementsAre(GetLangString(TextId::TakeBackCorrections)));
    EXPECT_EQ(TextOfPage(1).find("Bern") != std::string::npos, !answer);
  }
}

TEST_F(Preview, TheEditorStaysOnItsTextAndNeverOutlivesItsPages) {
  viewer->EditMode = zrpemDblClickToEdit;
  Open();
  DoubleClick(ViewWindow(), At(2, 40, 60));
  StatedEditBox& box = *Family().editBox;
  const Rect place = box.rect;
  Turn(-1);
  // Scrolling by one wheel turn moves the pages up by 72 pixels, and the open editor has to move
  // with its text.
  EXPECT_EQ(box.rect, place.MovedBy(0, -72));
  box.Type(u"kept");
  // Leaving the page closes the editor but keeps what was typed, although nobody has confirmed it.
  viewer->LastPage();
  EXPECT_FALSE(box.IsShown());
  EXPECT_THAT(TextOfPage(2), HasSubstr("kept"));

  DoubleClick(ViewWindow(), At(7, 40, 60));
  box.Type(u"lost");
  WriteRows(1);
  viewer->Refresh();
  // The edited page seven no longer exists after the refresh, so the late call must not write its
  // text anywhere.
  box.handler(true);  // the loss of the focus comes late
  EXPECT_EQ(TextOfPage(1), "City Amount\r\nc1 100");
}

// --- containers ----------------------------------------------------------------------------------

TEST_F(Preview, ItsPropertyPageShowsTheFirstControlAndWritesToAll) {
  const auto second = CZRPrintViewer::Create();
  // These values differ from what is asked of the second control, so it can have got them only
  // through the property page, which reads them from the first.
  viewer->SetViewMode(zrpvmMultiPage), viewer->SetColPages(5), viewer->SetShowRuler(0);
  viewer->SetGenerateStyle(zrpgsOnlyForm);
  ComPtr<IPropertyPage> page;
  ASSERT_EQ(CreatePrintViewerProps(nullptr, IPropertyPage::iid, (void**)page.Out()), S_OK);
  IUnknown* controls[] = {viewer->Dispatch(), second->Dispatch()};
  page->SetObjects(2, controls);
  page->Activate(nullptr, nullptr);
  Form& form = *desktop.page;
  // Only these fields are changed. The five columns and the hidden ruler are not touched here, yet
  // Apply writes them to both controls.
  form[20213].Text = u"4", form[20214].Text = u"", form[20218].IsChecked = true;
  page->Apply();
  EXPECT_THAT((std::array<int, 9>{second->ViewMode(), second->ColPages(), second->RowPages(),
                                  second->ZoomPercent(), second->GenerateStyle, !!second->ShowRuler,
                                  !!second->ShowToolbar, !!second->ShowMarginCorner,
                                  !!second->ShowBookmark}),
              ElementsAre(zrpvmMultiPage, 5, 4, 10, zrpgsOnlyForm, 0, 1, 1, 1));
}

// --- handlers that pull the ground away ----------------------------------------------------------

class Mischief : public Preview, public testing::WithParamInterface<int> {};

// The mischief is done once in a session, in each of its events in turn.
TEST_P(Mischief, InTheMiddleOfAnyEventLeavesAllSound) {
  WriteRows(10);
  // The value 1 only lets the loop begin; each session then counts its own events anew. If an
  // undisturbed session has three, moments 0 to 2 strike one each, moment 3 strikes none, and the
  // loop ends.
  for (int moment = 0, seen = 1; moment <= seen; ++moment) {
    viewer = CZRPrintViewer::Create();
    viewer->EditMode = zrpemClickToEdit;
    viewer->ShowBookmark = 1;
    viewer->SetReport(report.get());
    events = EventLog::Connect(*viewer, _IZRPrintViewerEvents::info);
    // Does not keep the viewer alive, so it can show after the reset whether a reference has been
    // left behind.
    const platform::WeakPtr<CZRPrintViewer> weak(viewer);
    seen = 0;
    events->Handler = reportEvents->Handler = [&](std::string_view event) {
      // Events that come for records or sections are not counted, or the number of sessions would
      // grow with the data.
      const bool isPerRecord = event.ends_with("Record") || event == "SectionFormat";
      if (isPerRecord || seen++ != moment) return;
      switch (GetParam()) {
        case 0: return viewer->Window().Destroy();
        case 1: return viewer->Refresh();
        case 2: return viewer->QuickRefresh();
        case 3: return viewer->Stop(), viewer->SetReport(nullptr);
        default: viewer->LoadFromDocumentFile(PathOf("missing.zrd"));
      }
    };
    desktop.chosenPath = PathOf("saved.zrd");
    const std::function<void()> steps[] = {
        [&] { viewer->Site.CreateControlWindow(nullptr, 600, 300, nullptr), viewer->Start(); },
        [&] {
          Drag(ViewWindow(), {{100, 70}, {100, -200}});
        },
        [&] { Family().listBox->handler(0); },
        [&] {
          ViewWindow().Click({100, 70});
        },
        [&] { Press(VK_END, zrssCtrl); },
        [&] {
          viewer->OnCommand(kMouseSelectButton), Drag(ViewWindow(), {{99, 70}, {200, 99}});
        },
        [&] {
          DoubleClick(ViewWindow(), {100, 70});
        },
        [&] {
          Child<CPrntRulerBaseWnd>().Click({3, 3});
        },
        [&] { viewer->OnCommand(kPdfButton); },
        [&] { viewer->QuickRefresh(); },
        [&] { Frame().Look(); },
    };
    for (const auto& step : steps) {
      // The first step creates the window, so it runs unchecked. Later steps need one and are
      // dropped once the mischief has destroyed it.
      if (&step != steps && !viewer->Window().Exists()) break;
      step();
    }
    // The handlers refer to variables of this turn and could still strike while the viewer ends,
    // so they are removed first.
    events->Handler = reportEvents->Handler = nullptr;
    viewer.reset();
    ASSERT_FALSE(weak) << moment;
    // The same report serves the next session, so it must be at rest with no pages left.
    ASSERT_FALSE(report->Running() || CPrintEngine::Of(*report).GetResultPages()) << moment;
  }
}

// The upper end is not included, so the parameters are 0 to 4, and 4 takes the default branch.
INSTANTIATE_TEST_SUITE_P(Preview, Mischief, testing::Range(0, 5));

}  // namespace
}  // namespace testing_support
