// Pages, the toolbar, and records that come in batches.
#include <fstream>
#include <numeric>

#include "Viewer/Display/shown_grid.h"
#include "support/folders.h"
#include "support/http_server.h"
#include "support/temporary_folder.h"
#include "user_texts.h"

namespace {

using namespace ZRViewer;

// Adds the toolbar, pages and batches to the grid fixture. Show makes the first run, so what that
// run needs, such as RowsPerPage or the batch settings, has to be set before ShowWithToolbar.
struct Paging : ShownGrid {
  Paging() { viewer->ShowToolbar = 1; }
  // The toolbar takes its height from the window, so adding it leaves 120 pixels for the titles
  // and five rows of 20.
  void ShowWithToolbar(int records) { Show(records, {317, 120 + StatedToolbar::kHeight}); }
  // The last batch is cut at the total: 25 records in tens come as 10, 10 and 5. Size and total
  // are captured by value because the handler runs after this call has returned.
  void ServeBatches(int size, int total) {
    viewer->BatchGetRecord = 1;
    viewer->BatchWantRecords = size;
    events->On["BatchFetchRecord"] = [=, this] {
      Append(viewer->BatchStartRecNo, std::min(size, total - viewer->BatchStartRecNo));
    };
  }
  ToolbarHandler& User() { return *viewer; }
  std::u16string Indicator() { return Tools().GetText(kPageBox); }
  // Reads in the order of the recordset, not of the rows shown, and leaves the cursor at the end.
  std::vector<int> RecordNumbers() {
    std::vector<int> numbers;
    for (grid.Recordset->First(); !grid.Recordset->Eof(); grid.Recordset->Next()) {
      numbers.push_back(Field(u"No").AsInteger());
    }
    return numbers;
  }
  static std::vector<int> UpTo(int end) {
    std::vector<int> numbers(end);
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
  }
};

TEST_F(Paging, TheToolbarChoosesPagesAndTurnsThem) {
  ShowWithToolbar(25);
  EXPECT_EQ(std::ranges::count(Tools().items, kNextPageButton, &ToolItem::Id), 0);
  User().OnBoxChoice(kPageModeBox, 2);
  EXPECT_EQ(events->Take(), "StatusChange StatusChange");
  EXPECT_EQ(Indicator(), u"1/2");
  User().OnBoxInput(kRowsBox, {u"10", true});
  User().OnCommand(kLastPageButton);
  EXPECT_EQ(VisibleRows(), std::pair(20, 24));
  EXPECT_FALSE(Tools().states[kNextPageButton].isEnabled);
  // The box accepts its own form, so "2/3" opens page two, while text without a number leaves the
  // page as it was.
  User().OnBoxInput(kPageBox, {u"2/3", true});
  User().OnBoxInput(kPageBox, {u"x", true});
  EXPECT_EQ(Indicator(), u"2/3");
  viewer->SetSelRowNo(3);
  EXPECT_EQ(viewer->CurPageNo(), 1);

  // The event comes before the command is carried out, so a handler that clears
  // DefaultToolbarCommand keeps the page from turning.
  events->On["ToolbarCommandClick"] = [&] { viewer->DefaultToolbarCommand = 0; };
  User().OnCommand(kNextPageButton);
  EXPECT_EQ(viewer->CurPageNo(), 1);
}

TEST_F(Paging, AdaptivePagesFollowTheHeightOfTheView) {
  // With -1 a page takes the rows that fit. Five fit at first, so 21 rows make five pages and the
  // last holds row 20 alone.
  viewer->RowsPerPage = -1;
  ShowWithToolbar(21);
  EXPECT_EQ(Indicator(), u"1/5");
  EXPECT_FALSE(Bar(Axis::Vertical).IsShown());
  viewer->LastPage();
  EXPECT_EQ(VisibleRows(), std::pair(20, 20));
  // The 220 pixels below the titles hold eleven rows, which makes two pages, and the view stays on
  // the one with row 20.
  viewer->Window().SetRect({0, 0, 317, 240 + StatedToolbar::kHeight});
  EXPECT_EQ(Indicator(), u"2/2");
  // Only ten pixels are left for rows, yet a page still takes one row, hence 21 pages.
  viewer->Window().SetRect({0, 0, 317, 30 + StatedToolbar::kHeight});
  EXPECT_EQ(viewer->PageCount(), 21);
}

TEST_F(Paging, APageBeginsAtItsTopUnlessItIsOpenedForARow) {
  viewer->RowsPerPage = 10;
  ShowWithToolbar(30);
  // This offset must not carry over: page two opens at row 10, not at row 14.
  viewer->SetVScrollPos(4);
  viewer->NextPage();
  EXPECT_EQ(VisibleRows(), std::pair(10, 14));
  // Row 28 is the ninth of page three and only five rows fit, so the page has to scroll to it.
  viewer->SetSelRowNo(28);
  EXPECT_TRUE(Shown().Rows.FindVisible(28));
  viewer->SetRowsPerPage(15);
  EXPECT_EQ(VisibleRows(), std::pair(0, 4));
}

TEST_F(Paging, AGridWithoutRowsHasOnePage) {
  ShowWithToolbar(0);
  for (const int rows : {1, 10, -1, INT32_MAX, 0}) {
    viewer->SetRowsPerPage(rows);
    viewer->LastPage();
    viewer->SetSelRowNo(0);
    Press(VK_DOWN);
    View().Click({50, 30});
    View().Look();
    EXPECT_EQ(std::tuple(viewer->PageCount(), viewer->CurPageNo(), viewer->SelRowNo()),
              std::tuple(1, 1, -1));
  }
}

TEST_F(Paging, TheLastPageFetchesTheNextBatch) {
  AddCityGroup();
  // Fourteen rows are exactly one batch here: ten records in two cities, each with a header and a
  // footer. Each batch border is therefore a page border too, until the last batch brings seven
  // rows.
  viewer->RowsPerPage = 14;
  ServeBatches(10, 25);
  ShowWithToolbar(99);  // FetchRecord is not asked.
  // The plus sign tells that more batches may follow, so the number of pages is not final.
  EXPECT_EQ(Indicator(), u"1/1+");
  EXPECT_FALSE(Tools().states[kLastPageButton].isEnabled);
  viewer->NextPage();
  EXPECT_EQ(Indicator(), u"2/2+");
  viewer->NextPage();
  viewer->NextPage();
  EXPECT_EQ(Indicator(), u"3/3");
  EXPECT_EQ(std::tuple(viewer->BatchNo, viewer->BatchFinished, viewer->RowCount()),
            std::tuple(3, 1, 35));
  EXPECT_EQ(RecordNumbers(), UpTo(25));
}

TEST_F(Paging, LastPageGoesToTheFirstPageOfTheNextBatch) {
  viewer->RowsPerPage = 5;
  ServeBatches(15, 100);
  ShowWithToolbar(0);
  // The first batch fills three pages. The call fetches fifteen more records, which makes six
  // pages, and stops at page four, where the new ones begin.
  viewer->LastPage();
  EXPECT_EQ(Indicator(), u"4/6+");
}

TEST_F(Paging, TheToolbarLeavesOutButtonsWithoutAPictureAndThoseOfThePreview) {
  viewer->ResetToolbarContent();
  viewer->AddToolbarCustomButton(1, u"", u"Sign");
  viewer->AddToolbarCustomButton(2, u"" TEST_DATA "/pictures/interlaced16.png", u"Seal");
  viewer->AddToolbarControl(zrtctZoomIn);
  ShowWithToolbar(1);
  EXPECT_THAT(Tools().items, ElementsAre(testing::Field(&ToolItem::Id, kFirstCustomId + 2)));
}

TEST_F(Paging, ScrollingBeyondTheRowsFetchesBatchesFromAWebServer) {
  const HttpServer server([](const HttpServer::Request& request) {
    const int first = std::stoi(request.path.substr(1));
    std::string rows = "<xml>";
    for (int no = first; no < std::min(first + 8, 20); ++no) {
      rows += "<row No='" + std::to_string(no) + "'/>";
    }
    return HttpServer::Answer{200, rows + "</xml>", "zr_batch_total: 20\r\n"};
  });
  ServeBatches(8, 20);
  // Replaces the handler that ServeBatches has just set; only its batch properties are still
  // wanted.
  events->On["BatchFetchRecord"] = [&] {
    const std::string url = server.Url('/' + std::to_string(viewer->BatchStartRecNo));
    EXPECT_TRUE(report->LoadDataFromURL(platform::FromUtf8(url)));
  };
  ShowWithToolbar(0);
  EXPECT_EQ(viewer->TotalRecord, 20);
  // Eight rows with five in view leave three to scroll, so these turns reach the end of the batch
  // without asking for another.
  for (int turn = 0; turn < 3; ++turn) Frame().OnMouseWheel({-WHEEL_DELTA});
  EXPECT_EQ(viewer->RowCount(), 8);
  for (int turn = 0; turn < 30; ++turn) Frame().OnMouseWheel({-WHEEL_DELTA});
  EXPECT_EQ(VisibleRows(), std::pair(15, 19));
  EXPECT_EQ(RecordNumbers(), UpTo(20));
  EXPECT_THAT(desktop.texts, IsEmpty());
}

TEST_F(Paging, TheToolbarExportsAllBatchesInTheColumnsOfTheUser) {
  const TemporaryFolder folder;
  const auto file = folder.path / "grid.csv";
  ServeBatches(10, 95);
  ShowWithToolbar(0);
  // Drags the title of the second column, No, before City. The exported line then begins with the
  // number, while the order in the report must not change.
  Drag({150, 10}, {10, 10});
  User().OnCommand(kPostLayoutBox);
  reportEvents->On["ExportBegin"] = [&] {
    auto& option = dynamic_cast<CZRExportOption&>(*reportEvents->LastObject);
    option.FileName = file.u16string();
    option.AbortOpenFile = 1;
  };
  desktop.inForm = [](Form& options) { options.Command(IDOK); };
  View().family->menuChoice = 32792;
  User().OnCommand(kExportButton);
  std::stringstream text;
  text << std::ifstream(file).rdbuf();
  EXPECT_THAT(text.str(), testing::HasSubstr(R"("94","C18","item 94")"));
  // One line of titles and 95 records.
  EXPECT_EQ(std::ranges::count(text.str(), '\n'), 96);
  EXPECT_THAT(desktop.texts, IsEmpty());
  EXPECT_EQ(report->DetailGrid->ColumnByShowOrder(1)->Name, u"No") << "the report keeps its own";
}

TEST_F(Paging, PagesOfTheReportGetAllBatchesAndPrepareThemOnce) {
  ServeBatches(10, 95);
  ShowWithToolbar(0);
  reportEvents->Take();
  auto data = report->GenerateData();
  ASSERT_TRUE(data);  // Every print and export begins so.
  EXPECT_EQ(grid.RowList.size(), 95);
  // The log was emptied after the first batch, so this counts the events of GenerateData alone:
  // one for each record, however many batches brought them.
  EXPECT_EQ(reportEvents->Count("ProcessRecord"), 95);
  data.End();
  EXPECT_EQ(viewer->RowCount(), 95);
}

// A city has five records, so the second one comes in two batches.
TEST_F(Paging, LaterBatchesAreSortedInAmongTheOthers) {
  AddCityGroup();
  ServeBatches(8, 20);
  ShowWithToolbar(0);
  viewer->SetSortColumns(u"No DESC");
  viewer->QuickRefresh();
  EXPECT_EQ(viewer->SortColumns(), u"No DESC");
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  data.End();
  EXPECT_EQ(viewer->RowCount(), 20 + 2 * 4);
  // Row 0 is the header of C0, rows 1 to 5 are its records from 4 down to 0, and rows 6 and 7 are
  // a footer and a header. Record 9 at row 8 came in the second batch, yet stands before 7, 6 and
  // 5 of the first.
  EXPECT_EQ(NoOfRow(1) + ' ' + NoOfRow(8), "4 9");
}

TEST_F(Paging, ABatchThatCouldNotBeLoadedIsAskedForAgain) {
  const TemporaryFolder folder;
  const std::u16string file = (folder.path / "grid.csv").u16string();
  std::string asked;
  bool isServerDown = false;
  ServeBatches(10, 25);
  events->On["BatchFetchRecord"] = [&] {
    asked += std::to_string(viewer->BatchNo);
    if (isServerDown) {
      EXPECT_FALSE(report->LoadDataFromURL(u"/no/such/folder/batch.xml"));
    } else {
      Append(viewer->BatchStartRecNo, std::min(10, 25 - viewer->BatchStartRecNo));
    }
  };
  ShowWithToolbar(0);
  isServerDown = true;
  viewer->SetVScrollPos(99);
  // The failed batch is not counted, so BatchNo is back at 1 and the next request is for batch 2
  // again.
  EXPECT_EQ(std::tuple(viewer->RowCount(), viewer->BatchNo, viewer->BatchFinished),
            std::tuple(10, 1, 0));
  EXPECT_FALSE(report->ExportDirect(zretCSV, file, false, false));
  EXPECT_EQ(desktop.texts.back(), GetLangString(TextId::RecordsMissing));
  EXPECT_EQ(viewer->RowCount(), 10);

  isServerDown = false;
  EXPECT_TRUE(report->ExportDirect(zretCSV, file, false, false));
  // Batch 1 came with the start. Batch 2 was asked for by the scrolling, by the refused export and
  // by this one, which then went on to batch 3.
  EXPECT_EQ(std::pair(viewer->RowCount(), asked), std::pair(25, std::string("12223")));
}

TEST_F(Paging, TheReportForgetsAViewerThatHasEnded) {
  ServeBatches(10, 95);
  ShowWithToolbar(3);
  viewer.reset();
  EXPECT_FALSE(report->Running());
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  // With the viewer gone, the records come from FetchRecord, which appends three, and no batch is
  // asked for.
  EXPECT_EQ(RecordNumbers(), UpTo(3));
  data.End();
}

TEST_F(Paging, NoBatchIsAskedForWhenTheDataFail) {
  report->ConnectionString = u"/no/such/folder/orders.db";
  report->QuerySQL = u"SELECT 1";
  ServeBatches(10, 95);
  ShowWithToolbar(0);
  EXPECT_EQ(desktop.texts.size(), 1);
  EXPECT_EQ(std::tuple(viewer->Running, viewer->BatchNo, viewer->BatchFinished),
            std::tuple(true, 0, 1));
  EXPECT_EQ(Pixel({50, 50}), kWhite);
}

}  // namespace
