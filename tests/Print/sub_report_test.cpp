/*
 * Nests one report in a control of another, runs the outer one and checks what lands on its pages.
 * Most tests change a few properties of the child, its control or the parent's sections, load
 * small tables of cities and amounts, and compare the whole run with one string, where a space
 * parts texts, a line break ends a page and "failed" stands for a run that did not succeed. The
 * parent's run drives the child, so tests never start the child themselves. The last tests build
 * fresh pairs of reports for many layouts and check counts or positions instead of whole strings.
 */
#include "Print/nested_report.h"
#include "Reuse/Messages/Messages.h"
#include "define/Printer/CZRSharePrintSetupObject.h"
#include "support/temporary_folder.h"
#include "user_texts.h"

namespace {

using namespace testing_support;
using namespace ZRDefine;

// The child lists the amounts of its records, without a title.
struct Family {
  // Arrange unpacks a Family by position into parent, child and report, so a new member or another
  // order here breaks it. The parent must also come before the reference that is taken from it.
  GridReport parent, child;
  CZRReport& report = *parent.report;

  Family() {
    parent.grid.ColumnTitle->Visible = child.grid.ColumnTitle->Visible = 0;
    // Without the city column a child's record shows as its amount alone, which keeps the expected
    // strings short.
    child.grid.Columns->ItemAt(1)->Visible = 0;
  }
  // May be called more than once: the controls then share the one child, as in the tests with two
  // headers or with a header and a footer.
  CZRSubReport& AddTo(CZRControls& controls) {
    auto& control = dynamic_cast<CZRSubReport&>(*controls.Add(zrctSubReport));
    control.Dock = zrdsFill;
    control.SetReport(child.report.get());
    return control;
  }
  CZRSubReport& AddTo(CZRSection& section) {
    section.Height = 0.25;
    return AddTo(*section.Controls);
  }
  // Takes lines of city and amount, or JSON. With no details the child is left as it is, for tests
  // where it fetches by script, queries, reads a file or has no grid.
  std::string Pages(std::u16string_view masters, std::u16string_view details = {}) {
    report.LoadDataFromXML(masters);
    if (!details.empty()) child.report->LoadDataFromXML(details);
    return RunToTexts(report);
  }
};

// Having Family as a base gives the tests its members by their bare names. Tests that need an
// untouched pair for each round make a local Family instead.
struct SubReports : testing::Test, Family {
  RecordedMessages messages;

  // The child fetches two records for each of two cities, whose amounts count its fetches.
  void LetChildFetch() {
    // The parameter keeps its value between runs, so the tens of an amount tell which fetch made
    // it: the first gives A 10, B 11, A 12 and the second A 20, B 21, A 22. A second run in the
    // same test goes on counting.
    child.report->AddParameter(u"Fetches", zrptInteger);
    child.grid.Recordset->FetchRecordScript =
        uR"(
      var n = ++Report.ParameterByName('Fetches').AsInteger, records = Report.DetailGrid.Recordset;
      ['A', 'B', 'A'].forEach(function(city, i) {
        records.Append();
        Report.FieldByName('City').AsString = city;
        Report.FieldByName('Amount').AsFloat = 10 * n + i;
        records.Post();
      });)";
  }
};

// Row "a" finds nothing under "A", so keys differ by case. With two fields both must match: A,3
// finds only the 3, and B,7 does not find B,2. An unknown field is passed over, leaving City to
// decide, and no fields at all give each row the full list.
TEST_F(SubReports, EachRowHasTheRecordsWithItsKeys) {
  auto& control = AddTo(ControlsInRow(parent));
  const std::pair<std::u16string_view, std::string_view> cases[] = {
      {u"City", "A 1 3 a B 2\n"},
      {u"City;Amount", "A 3 a B\n"},
      {u"City;Unknown", "A 1 3 a B 2\n"},
      {u"", "A 1 2 3 a 1 2 3 B 1 2 3\n"}};
  for (const auto& [fields, texts] : cases) {
    control.RelationFields = fields;
    EXPECT_EQ(Pages(u"A,3\na,1\nB,7", u"A,1\nB,2\nA,3"), texts);
    // The child's records end with the parent's run.
    EXPECT_FALSE(child.report->Running() || child.report->DataLoaded());
    // The records are gone after a run, so a further run has to load the details again.
    EXPECT_EQ(child.grid.Recordset->RecordCount(), 0);
  }
  EXPECT_TRUE(messages.texts.empty());
}

TEST_F(SubReports, ARowWithoutRecordsShowsThoseOfNobodyElse) {
  AddTo(ControlsInRow(parent)).RelationFields = u"City";
  // The header shows a field outside the detail rows. For B, which has no records, it must stay
  // blank instead of keeping A's 5 or taking C's 6.
  AddMemo(*child.report->InsertReportHeader(), u"to [#Amount#]");
  EXPECT_EQ(Pages(u"A,1\nB,1\nC,1", u"A,5\nC,6"), "A to 5 5 B to  C to 6 6\n");
}

TEST_F(SubReports, KeysAreComparedAcrossTypesAndNullsMatchNulls) {
  AddTo(ControlsInRow(parent)).RelationFields = u"Amount";
  // The parent's key is now the text "2.0" and the child's the number 2; they match by value. B
  // has no amount, and finds the record without one but not the record with 0.
  parent.grid.Recordset->FieldByName(u"Amount")->SetFieldType(zrftString);
  // Shows the names again, since the record with the null amount could not be recognised
  // otherwise.
  child.grid.Columns->ItemAt(1)->Visible = 1;
  EXPECT_EQ(
      Pages(uR"({"t":[{"City":"A", "Amount":"2.0"}, {"City":"B"}]})",
            uR"({"t":[{"City":"zero", "Amount":0}, {"City":"two", "Amount":2}, {"City":"null"}]})"),
      "A two 2 B null\n");
}

// A header has no row to take a key from, so both records appear although the relation names City.
TEST_F(SubReports, OutsideRowsTheRelationIsIgnored) {
  AddTo(*report.InsertReportHeader()).RelationFields = u"City";
  EXPECT_EQ(Pages(u"A,9", u"A,1\nB,2"), "1 2 A 9\n");
}

TEST_F(SubReports, StandingOutOfASectionThatGrowsAreWhole) {
  auto& section = *report.InsertReportHeader();
  section.CanGrow = true;
  auto& control = AddTo(section);
  control.Dock = zrdsNone;
  // The control starts where the section ends and is as high as the section, so it lies wholly
  // outside the designed height. Only growth can make room for it.
  control.Top = control.Height = section.Height;
  control.Width = 4;
  EXPECT_EQ(Pages(u"A,9", u"A,1\nB,2\nA,3"), "1 2 3 A 9\n");
}

// So an index can show the pages that the parent's rows have noted in the drawing pass.
TEST_F(SubReports, ThatAskForThePassAreMadeInEach) {
  // The child consists of one text that names the parent's pass. Reusing the layout of the
  // counting pass would print "counted".
  child.report->DeleteDetailGrid();
  AddMemo(*child.report->InsertReportHeader(), u"").GetDisplayTextScript =
      u"Sender.DisplayText = Report.ParentReport.FirstPass ? 'counted' : 'drawn';";
  auto& footer = *report.InsertReportFooter();
  footer.CanGrow = true;
  AddTo(footer);
  EXPECT_EQ(Pages(u"A,9"), "A 9 drawn\n");
}

// One fetch serves the whole run and is filtered for each row, so the second A shows 10 and 12
// again.
TEST_F(SubReports, ARelatedChildFetchesOnceUnlessItsParametersChange) {
  LetChildFetch();
  auto& control = AddTo(ControlsInRow(parent));
  control.RelationFields = u"City";
  EXPECT_EQ(Pages(u"A,1\nB,1\nA,2"), "A 10 12 B 11 A 10 12\n");
  // A parameter named like a parent's field takes the row's value. The first two rows both have 1
  // and share fetch 2; the third has 2, which causes fetch 3 with 30 and 32.
  child.report->AddParameter(u"Amount", zrptFloat);
  EXPECT_EQ(Pages(u"A,1\nB,1\nA,2"), "A 20 22 B 21 A 30 32\n");
}

// The fourth row is laid out twice, since it moves to the next page.
TEST_F(SubReports, AnUnrelatedChildFetchesOnceForEachRow) {
  // D keeps 40 to 42 on the new page: laying the row out again does not fetch again, which would
  // show 50 to 52.
  LetChildFetch();
  AddTo(ControlsInRow(parent));
  EXPECT_EQ(Pages(u"A,1\nB,1\nC,1\nD,1"), "A 10 11 12 B 20 21 22 C 30 31 32\nD 40 41 42\n");
}

// The room for the first row is looked for before it begins.
TEST_F(SubReports, RunOnceForEachRowBelowATextAndTitles) {
  AddMemo(*report.InsertReportHeader(), u"head");
  parent.grid.ColumnTitle->Visible = 1;
  report.AddParameter(u"Runs", zrptInteger);
  // The child counts its own starts in the parent, where the footer prints them. A trial run in
  // search of room would make the count 3.
  child.report->ProcessBeginScript = u"++Report.ParentReport.ParameterByName('Runs').AsInteger";
  AddTo(ControlsInRow(parent));
  AddMemo(*report.InsertReportFooter(), u"[#{Runs}#] runs");
  EXPECT_EQ(Pages(u"A,1\nB,1"), "head City Amount A B 2 runs\n");
}

TEST_F(SubReports, WhoseLastLineIsHiddenDoNotHideTheLinesOfTheNext) {
  LetChildFetch();
  // Hides the third record of a fetch, 12 or 22, which is the last line of the child in that row.
  // If the hidden state were carried over, 20 would be lost at the start of the next row.
  child.grid.ColumnContent->FormatScript =
      u"Sender.Visible = Report.FieldByName('Amount').AsInteger % 10 != 2;";
  auto& control = AddTo(ControlsInRow(parent));
  EXPECT_EQ(Pages(u"A,1\nB,1"), "A 10 11 B 20 21\n");
  // This run makes the third fetch, after one for each row of the run before. A's last record, 32,
  // is hidden, and B must still show 31.
  control.RelationFields = u"City";
  EXPECT_EQ(Pages(u"A,1\nB,1"), "A 30 B 31\n");
}

TEST_F(SubReports, ParametersComeFromFieldsAndParametersOfTheParent) {
  child.report->DeleteDetailGrid();
  AddMemo(*child.report->InsertReportHeader(), u"[#City#]/[#Clerk#]");
  // Both names are parameters of the parent, but City is also a field of its rows. In a row the
  // field wins; in the header, where there is no row, the parameter's "given" is used for both.
  for (const auto* const name : {u"City", u"Clerk"}) {
    child.report->AddParameter(name, zrptString);
    report.AddParameter(name, zrptString)->SetAsString(u"given");
  }
  auto& inRow = AddTo(ControlsInRow(parent));
  // Turns off only the filling from the parent's parameters: Clerk stays blank while City still
  // comes from the row.
  inRow.Tag = u"AutoParam=0";
  EXPECT_EQ(Pages(u"A,1"), "A A/\n");
  inRow.Tag = {};
  EXPECT_EQ(Pages(u"A,1"), "A A/given\n");
  inRow.SetReport(nullptr);
  AddTo(*report.InsertReportHeader());
  EXPECT_EQ(Pages(u"A,1"), "given/given A\n");
}

TEST_F(SubReports, EachOccurrenceHasFreshScriptVariables) {
  AddTo(ControlsInRow(parent)).RelationFields = u"City";
  child.report->GlobalScript = u"var seen = 0;";
  // Counts the records of one occurrence. Were the variable kept from row A, B would print n3
  // instead of n1.
  child.grid.Recordset->ProcessRecordScript = u"++seen;";
  AddMemo(*child.report->InsertReportFooter(), u"").GetDisplayTextScript =
      u"Sender.DisplayText = 'n' + seen;";
  EXPECT_EQ(Pages(u"A,1\nB,1", u"A,1\nB,2\nA,3"), "A 1 3 n2 B 2 n1\n");
}

TEST_F(SubReports, ASectionWithNothingButAnEmptyChildIsLeftOut) {
  auto& group = *parent.grid.Groups->Add();
  group.ByFields = u"City";
  group.Header->Visible = 0;
  // The break belongs to the footer and must vanish with it. City A has no items, so A and B share
  // the first page, and only B's footer starts a new one.
  group.Footer->NewPage = zrnpsBefore;
  auto& control = AddTo(*group.Footer);
  control.RelationFields = u"City";
  // Needed because the child's header would print "items" even without records.
  control.HideOnRecordsetEmpty = 1;
  AddMemo(*child.report->InsertReportHeader(), u"items");
  EXPECT_EQ(Pages(u"A,7\nB,8", u"B,1"), "A 7 B 8\nitems 1\n");
}

TEST_F(SubReports, ASectionWithNothingButEmptyChildrenNeedsNoPage) {
  auto& header = *report.InsertReportHeader();
  // If the header counted as printed, its break would leave an empty page before the row.
  header.NewPage = zrnpsAfter;
  for (int i = 0; i < 2; ++i) AddTo(header).HideOnRecordsetEmpty = 1;
  EXPECT_EQ(Pages(u"A,7"), "A 7\n");
}

TEST_F(SubReports, TheParentBreaksItsPagesAroundAChildThatAsksForIt) {
  AddMemo(*report.InsertReportHeader(), u"before");
  AddTo(*report.InsertReportHeader());
  // The child stands on the parent's pages, so its wish for breaks before and after must divide
  // those: the text above, the child and the parent's row get a page each.
  child.grid.NewPage = zrnpsBeforeAfter;
  EXPECT_EQ(Pages(u"A,9", u"A,1"), "before\n1\nA 9\n");
}

TEST_F(SubReports, PageHeadersOfTheChildShowOnlyWhereTheParentHasNone) {
  AddTo(*report.InsertReportHeader());
  AddMemo(*child.report->InsertPageHeader(), u"child");
  EXPECT_EQ(Pages(u"A,9", u"A,1"), "child 1 A 9\n");
  // A page footer of the parent is enough to suppress the child's page header; the two need not be
  // of the same kind.
  AddMemo(*report.InsertPageFooter(), u"parent");
  EXPECT_EQ(Pages(u"A,9", u"A,1"), "1 A 9 parent\n");
}

TEST_F(SubReports, ThatShareAPageDoNotCoverTheirPageFooters) {
  // Both rows hold a child with a page footer on the same page. The footer appears once, below the
  // amounts of both.
  AddTo(ControlsInRow(parent));
  AddMemo(*child.report->InsertPageFooter(), u"foot");
  EXPECT_EQ(Pages(u"A,1\nB,2", u"X,7"), "A 7 B 7 foot\n");
}

TEST_F(SubReports, PagesOfTheirOwnStandOnceAroundTheColumnsThatGoOnOnNewPages) {
  AddMemo(*report.InsertReportHeader(), u"cover");
  // Gives the child pages of its own, so the parent's page ends before it and a new one begins
  // after it.
  AddTo(*report.InsertReportHeader()).ParentPageSettings = 0;
  AddMemo(*report.InsertReportHeader(), u"top");
  AddTo(*report.InsertReportFooter()).ParentPageSettings = 0;
  AddMemo(*report.InsertReportFooter(), u"end");
  // The two columns no longer fit side by side, so the amount goes to a page of its own.
  parent.grid.Columns->ItemAt(1)->Width = parent.grid.Columns->ItemAt(2)->Width = 2;
  parent.grid.PrintAdaptTryToOnePage = 0;
  for (const auto method : {zrcpamToNewPage, zrcpamToNewPageEx}) {
    parent.grid.PrintAdaptMethod = method;
    // With repeating on, "top" stands again above the second column. The cover and the child's
    // pages must not be repeated in either setting, as the columns do not reach them.
    parent.grid.PrintAdaptRepeat = 1;
    EXPECT_EQ(Pages(u"A,9", u"X,1"), "cover\n1\ntop A\ntop 9\n1\nend\n");
    parent.grid.PrintAdaptRepeat = 0;
    EXPECT_EQ(Pages(u"A,9", u"X,1"), "cover\n1\ntop A\n9\n1\nend\n");
  }
}

TEST_F(SubReports, PagesOfItsOwnFollowTheSharedPrintSetup) {
  AddTo(*report.InsertReportHeader()).ParentPageSettings = 0;
  child.report->PrintAsDesignPaper = 0;
  child.report->SharePrintSetupOptions = zrspsoPaperOrientation;
  auto& shared = *report.SharePrintSetupObject();
  const ZRPaperOrientation before = shared.PaperOrientation();
  shared.SetPaperOrientation(zrpoLandscape);
  EXPECT_EQ(Pages(u"A,9", u"A,1"), "1\nA 9\n");
  // The pages keep the setup they were made with, so the shared object can be restored before they
  // are checked.
  shared.SetPaperOrientation(before);
  const auto& pages = ZRPrint::CPrintEngine::Of(report).GetResultPages()->Pages;
  EXPECT_EQ(pages.at(0).Setup.PaperOrientation, zrpoLandscape);
  EXPECT_EQ(pages.at(1).Setup.PaperOrientation, zrpoPortriat);
}

TEST_F(SubReports, BookmarksStandOnceAndBelowThatOfTheSection) {
  auto& header = *report.InsertReportHeader();
  header.BookmarkText = u"all";
  auto& control = AddTo(header);
  child.grid.ColumnContent->BookmarkText = u"[#City#]";
  // High rows push the third one over the page end: A begins at 30 and B at 127, so C would begin
  // at 224 and end at 321. It opens page 2 at 30 instead.
  child.grid.ColumnContent->Height = 1;
  for (const bool hasOwnPages : {false, true}) {
    // Both ways of placing the child must yield the same marks, at the same pages and heights.
    control.ParentPageSettings = !hasOwnPages;
    child.report->LoadDataFromXML(u"A,1\nB,2\nC,3");
    auto data = report.GenerateData();
    ASSERT_TRUE(data);
    std::ostringstream marks;
    for (const auto& mark : GeneratedPages(report).set->Bookmarks) {
      marks << platform::ToUtf8(mark.Text) << mark.Level << " page " << mark.Page;
      if (mark.Level > 0) marks << " at " << mark.Top;
      marks << ", ";
    }
    data.End();
    EXPECT_EQ(marks.str(), "all0 page 1, A1 page 1 at 30, B1 page 1 at 127, C1 page 2 at 30, ");
  }
}

// The error must reach the parent's result, and the child must not be left in a running state.
TEST_F(SubReports, AFailingQueryOfTheChildFailsTheParent) {
  AddTo(ControlsInRow(parent));
  child.grid.Recordset->ConnectionString = u"XML";
  child.grid.Recordset->QuerySQL = u"/nowhere/items.xml";
  EXPECT_EQ(Pages(u"A,1\nB,2"), "failed");
  EXPECT_FALSE(child.report->Running());
}

TEST_F(SubReports, FilesAreLoadedUnlessTheyAreMissingOrHoldThemselves) {
  const TemporaryFolder folder;
  const auto file = (folder.path / "child.zrf").u16string();
  const auto refer = [&](CZRReport& from) {
    auto& footer = *from.InsertReportFooter();
    auto& control = dynamic_cast<CZRSubReport&>(*footer.Controls->Add(zrctSubReport));
    control.Dock = zrdsFill;
    control.ReportFile = file;
  };
  refer(report);
  EXPECT_EQ(Pages(u"A,9"), "failed");
  EXPECT_EQ(messages.texts.size(), 3u);

  messages.texts.clear();
  // The child's footer now refers to the very file the child is saved to. The parent still prints
  // it one level deep and reports the inner reference once, without failing.
  refer(*child.report);
  // The child finds its records by this name among the tables loaded into the parent.
  child.grid.Recordset->XmlTableName = u"items";
  ASSERT_TRUE(child.report->SaveToFile(file));
  EXPECT_EQ(Pages(uR"({"orders":[{"City":"A", "Amount":9}], "items":[{"Amount":1}]})"), "A 9 1\n");
  ASSERT_EQ(messages.texts.size(), 1u);
  EXPECT_EQ(messages.texts[0], ZRReuse::GetLangString(TextId::SubReportInItself, {u"", file}));
}

TEST_F(SubReports, ANewFileReplacesTheReportOfAnEarlierOne) {
  const TemporaryFolder folder;
  const auto save = [&](const char16_t* name) {
    const auto letter = CZRReport::Create();
    AddMemo(*letter->InsertReportHeader(), name);
    const auto file = folder.path / name;
    EXPECT_TRUE(letter->SaveToFile(file.u16string()));
    return file.u16string();
  };
  auto& control = AddTo(*report.InsertReportHeader());
  control.SetReport(nullptr);
  // The control has a report even before a file is named. Loading a file must fill this same
  // object, or a host connected to it would lose its events.
  const platform::ComPtr<CZRReport> connected(control.Report());  // A host handles its events.
  for (const auto& file : {save(u"english"), save(u"deutsch")}) {
    control.ReportFile = file;
    const auto name = platform::ToUtf8(std::filesystem::path(file).filename().u16string());
    EXPECT_EQ(Pages(u"A,9"), name + " A 9\n");
    EXPECT_EQ(control.Report(), connected.get());
    // A copy and the saved form carry the reference to the file, not the contents loaded from it.
    const auto copy = CZRReport::Create();
    copy->Assign(&report);
    EXPECT_EQ(copy->SaveToStr(), report.SaveToStr());
    EXPECT_EQ(report.SaveToStr().find(u"MemoBox"), std::u16string::npos) << "the file has the text";
  }
  // A file that cannot be loaded must fail the run, not leave the earlier letter in place.
  control.ReportFile = u"/nowhere/francais";
  EXPECT_EQ(Pages(u"A,9"), "failed");
  EXPECT_EQ(messages.texts.size(), 3u);
}

TEST_F(SubReports, AreMissedOnlyWhereTheyArePrinted) {
  const TemporaryFolder folder;
  const auto letter = CZRReport::Create();
  AddMemo(*letter->InsertReportHeader(), u"letter");
  const auto file = (folder.path / "letter.zrf").u16string();
  ASSERT_TRUE(letter->SaveToFile(file));
  for (const bool isInRow : {false, true}) {
    Family family;
    auto& control = isInRow ? family.AddTo(ControlsInRow(family.parent))
                            : family.AddTo(*family.report.InsertReportHeader());
    control.SetReport(nullptr);
    control.Name = u"Letter";
    control.ReportFile = u"/nowhere/letter.zrf";
    EXPECT_EQ(family.Pages(u"A,9"), "failed");
    // A hidden control does not load its file, so the same wrong path no longer matters.
    control.Visible = 0;
    EXPECT_EQ(family.Pages(u"A,9"), isInRow ? "A\n" : "A 9\n");
    control.Visible = 1;
    // The script corrects the path at the start of the run, so the file may be looked for only
    // after it.
    family.report.InitializeScript =
        u"Report.ControlByName('Letter').AsSubReport.ReportFile = '" + file + u"';";
    EXPECT_EQ(family.Pages(u"A,9"), isInRow ? "A letter\n" : "letter A 9\n");
  }
}

// The rest of the page has little room in both columns, and the pages after it have all of theirs.
TEST_F(SubReports, GoOnFromLowPageColumnsBelowAHighHeader) {
  // Steps of 5 pixels move the start of the child through the last stretch of the page.
  for (const int heightAbove : {180, 185, 190, 195, 200, 205, 210}) {
    Family family;
    family.report.InsertReportHeader()->Height = heightAbove * kPixel;
    family.parent.grid.PageColumnCount = 2;
    family.parent.grid.ColumnContent->KeepTogether = 0;
    family.AddTo(ControlsInRow(family.parent));
    family.child.grid.ColumnTitle->Visible = 1;
    family.child.grid.ColumnTitle->RepeatStyle = zrrsOnPage;
    std::string pages = family.Pages(u"A,9", u"A,1\nB,2\nC,3\nD,4\nE,5\nF,6\nG,7\nH,8\nI,9");
    // The child stands in place of the parent's amount, so the only 9 is that of the child's last
    // record. None means that the end was lost, two that it was repeated.
    EXPECT_EQ(std::ranges::count(pages, '9'), 1) << pages;
  }
}

// --- wherever the page ends ------------------------------------------------------------------

enum Option { InRow = 1, Divides = 2, Titles = 4, Breaks = 8, InFreeGrid = 16, AllOptions = 32 };

// The options are bits that combine freely: 21 is 1 + 4 + 16, a child in a row, with titles,
// inside a free grid.
void Arrange(Family& family, int options, int heightAbove) {
  auto& [parent, child, report] = family;
  report.InsertReportHeader()->Height = heightAbove * kPixel;
  AddMemo(*report.InsertReportFooter(), u"end");
  CZRSection* section = parent.grid.ColumnContent.get();
  // Outside a row the child gets a second header of its own, below the one that only takes up
  // height.
  if (!(options & InRow)) (section = report.InsertReportHeader())->Height = 0.25;
  section->KeepTogether = !(options & Divides);
  CZRControls* controls = options & InRow ? &ControlsInRow(parent) : section->Controls.get();
  if (options & InFreeGrid) {
    auto& grid = AddFreeGrid(*controls, {u"form", u""});
    grid.TitleRepeat = (options & Titles) != 0;
    // The grid's row must divide as its section does, since either one could hold the child
    // together.
    grid.RowAt(2)->KeepTogether = section->KeepTogether;
    grid.CellAt(2, 1)->SetFreeCell(1);
    // From here on the child goes into the second row of the grid, below the text "form".
    controls = grid.CellAt(2, 1)->Controls.get();
  }
  family.AddTo(*controls).PaddingTop = 2;
  for (GridReport* const each : {&parent, &child}) {
    each->grid.ColumnTitle->Visible = (options & Titles) != 0;
    each->grid.ColumnTitle->RepeatStyle = zrrsOnPage;
  }
  if (options & Breaks) {
    // The break falls after the third record, where the city changes from A to B.
    auto& group = child.AddGroup(u"City", u"group");
    group.Footer->NewPage = zrnpsAfter;
  }
}

TEST_F(SubReports, NoRowIsLostDoubledOrCoveredWhereverThePageEnds) {
  for (int options = 0; options < AllOptions; ++options) {
    for (const int heightAbove : {1, 70, 141, 188, 213, 216, 236, 240}) {
      // The odd heights 1, 141 and 213 get 13 records, which need more room; the others get 4.
      const int rows = heightAbove % 2 ? 13 : 4;
      SCOPED_TRACE(testing::Message() << "options " << options << ", above " << heightAbove);
      Family family;
      Arrange(family, options, heightAbove);
      std::string details, wanted, found;
      for (int row = 0; row < rows; ++row) {
        // Amounts from 100 to 112 have three digits and begin with 1, which tells them from the
        // parent's 1 and 2 and from titles when the pages are read back.
        details += (row < 3 ? "A," : "B,") + std::to_string(100 + row) + '\n';
        wanted += std::to_string(100 + row) + ' ';
      }
      family.report.LoadDataFromXML(u"X,1\nY,2");
      family.child.report->LoadDataFromXML(platform::FromUtf8(details));
      auto data = family.report.GenerateData();
      ASSERT_TRUE(data);
      const GeneratedPages pages(family.report);
      ASSERT_TRUE(pages.done);
      ASSERT_EQ(pages.Count(), ZRPrint::CPrintEngine::Of(family.report).PageCount());
      for (std::size_t page = 0; page < pages.Count(); ++page) {
        int bottom = 30;
        for (const auto& [text, rect] : pages.TextsOf(page)) {
          const bool isAmount = text.size() == 3 && text[0] == '1';
          if (!isAmount && text != "end") continue;
          // Texts must come in order from the top margin down, each starting no higher than the
          // last one ended, so an overlap fails here.
          ASSERT_GE(rect.top, bottom) << text;
          // The assignment inside the check carries the bottom on to the next text; without it
          // overlaps would go unnoticed.
          ASSERT_LE(bottom = rect.bottom, 274) << text;
          found += text + ' ';
        }
      }
      // The parent has two rows, so a child in a row appears twice in full, and one in a header
      // once. Comparing the whole sequence finds lost, doubled and misplaced records alike.
      ASSERT_EQ(found, (options & InRow ? wanted + wanted : wanted) + "end ");
    }
  }
}

}  // namespace
