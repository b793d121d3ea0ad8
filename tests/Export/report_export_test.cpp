// The report's own way to files: their names, what the host hears and may change, and what happens
// to them afterwards.
#include <gmock/gmock.h>

#include <ctime>
#include <fstream>

#include "Print/PrintEngine/CPrintEngine.h"
#include "define/Control/CZRStaticBox.h"
#include "define/Export/CWebPictures.h"
#include "define/Export/ExportFormats.h"
#include "define/Printer/COptionIni.h"
#include "define/Report/CZRReport.h"
#include "platform/files/path.h"
#include "platform/files/read_file.h"
#include "platform/script/engine.h"
#include "support/desktop_programs.h"
#include "support/event_log.h"
#include "support/recorded_messages.h"

namespace {

using namespace ZRDefine;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;
namespace fs = std::filesystem;

// Finds file anywhere in the text, so a test does not depend on the wording around it.
MATCHER_P(Names, file, "") { return arg.find(file) != arg.npos; }

std::u16string TextOf(const fs::path& path) { return platform::TextOfPath(path); }

std::vector<std::string> FilesIn(const fs::path& folder) {
  std::vector<std::string> names;
  for (const auto& file : fs::directory_iterator(folder)) names.push_back(file.path().filename());
  // The order of a directory listing is unspecified, but the tests compare whole lists.
  std::ranges::sort(names);
  return names;
}

// A report of two pages. Events write their names into its tag.
struct Exports : testing::Test {
  static const fs::path& Home() {
    // Made on first use and kept until the process ends, because the environment points to it for
    // all tests of the suite.
    static const TemporaryFolder home;
    return home.path;
  }
  static void SetUpTestSuite() {
    setenv("HOME", Home().c_str(), 1);
    setenv("XDG_DATA_HOME", Home().c_str(), 1);
    setenv("XDG_CONFIG_HOME", Home().c_str(), 1);
    // The documents folder is only named here, not created; the first export without a folder has
    // to make it.
    std::ofstream(Home() / "user-dirs.dirs") << "# comment\nXDG_DOCUMENTS_DIR=\"$HOME/文档\"\n";
  }

  const TemporaryFolder folder;
  const DesktopPrograms programs;
  RecordedMessages messages;
  const platform::ComPtr<CZRReport> report = CZRReport::Create();
  platform::ScriptEngine host;

  Exports() {
    report->Title = u"月/报";
    for (const auto text : {u"first", u"second"}) {
      auto& section = *report->InsertReportHeader();
      // A page break after each of the two headers puts the second one on a page of its own.
      section.NewPage = zrnpsAfter;
      section.Height = 1;
      auto& box = dynamic_cast<CZRStaticBox&>(*section.Controls->Add(zrctStaticBox));
      box.SetBounds(0, 0, 3, 1);
      box.Text = text;
    }
    host.AddItem(u"report", report->Dispatch());
    // Defines global functions such as onInitialize. A test that defines onExportBegin anew
    // replaces the one made here, and ExportBegin then no longer appears in the tag.
    Run(u"['Initialize', 'ExportBegin', 'ExportEnd'].forEach(function (name) {"
        u"  this['on' + name] = function () { report.Tag += name + ' '; };"
        u"});");
    // Comes after the script, so that the handlers exist when the names with the prefix are
    // connected.
    host.ConnectEvents(report->Dispatch(), u"on");
  }
  // host is declared after report and so destroyed before it. Disconnecting first keeps the report
  // from calling into an engine that is gone.
  ~Exports() override { host.DisconnectEvents(report->Dispatch()); }

  // The ASSERT leaves only this function; after a failing script the test itself goes on.
  void Run(std::u16string_view script) { ASSERT_FALSE(host.Run(script)); }
  // Empties the tag as well, so each call returns just the events since the one before.
  std::u16string Seen() { return std::exchange(report->Tag, {}).str(); }
  bool Export(ZRExportType type, const fs::path& file, bool opens = false) {
    return report->ExportDirect(type, TextOf(file), 0, opens);
  }
};

TEST_F(Exports, CompletesFileNames) {
  // An empty name is made from the title, whose slash cannot stand in a file name. Names without a
  // folder go to the documents folder, a missing folder is created, and %20 in a file URL becomes
  // a space.
  const struct {
    fs::path given, wanted;
  } cases[] = {
      {"", Home() / "文档/月报.pdf"},
      {"x.v1", Home() / "文档/x.v1"},
      {folder.path / "new/r", folder.path / "new/r.pdf"},
      {"file://" + (folder.path / "a%20b.pdf").string(), folder.path / "a b.pdf"},
  };
  for (const auto& [given, wanted] : cases) {
    EXPECT_TRUE(Export(zretPDF, given)) << given;
    ASSERT_TRUE(fs::exists(wanted)) << wanted;
    EXPECT_THAT(platform::ReadFile(wanted), StartsWith("%PDF"));
  }
  EXPECT_THAT(messages.texts, IsEmpty());
}

TEST_F(Exports, APointMayAlsoBelongToTheName) {
  // The first five names contain spaces, and what follows their last point is part of the name. In
  // the other five it counts as an ending and nothing is added, even for x.2025.
  const struct {
    const char *given, *file;
  } cases[] = {
      {"Rechnung 31.12.2025", "Rechnung 31.12.2025.pdf"},
      {"Report v1.2", "Report v1.2.pdf"},
      {"Dr. Meier & Co. KG", "Dr. Meier & Co. KG.pdf"},
      {"Meier & Co.", "Meier & Co..pdf"},
      {"1. Quartal", "1. Quartal.pdf"},
      {"data.dat", "data.dat"},
      {"EXPORT.001", "EXPORT.001"},
      {"LOG2.001", "LOG2.001"},
      {"x.2025", "x.2025"},
      {"31.12.2025.pdf", "31.12.2025.pdf"},
  };
  for (const auto& [given, file] : cases) {
    // A new folder for each case, so that the list holds nothing but this export's file.
    const TemporaryFolder made;
    EXPECT_TRUE(Export(zretPDF, made.path / given));
    EXPECT_THAT(FilesIn(made.path), ElementsAre(file));
  }
  const auto option = report->CreateExportOption(zretIMG);
  option->FileName = u"Scan 3.4";
  // The number goes to the end of the whole name. If .4 were taken for an ending, it would be put
  // in front of it.
  EXPECT_EQ(option->NameOfFile(1), u"Scan 3.4_1");
}

TEST_F(Exports, TheNameChoosesTheKindOfFile) {
  // Each file is known by its first bytes. The case of the ending does not matter, and .gif, which
  // is not among the kinds written, gives a TIFF, whose mark is II.
  const struct {
    ZRExportType type;
    const char *name, *start;
  } cases[] = {{zretXLS, "a.xls", "\xD0\xCF"},  {zretXLS, "a.XLSX", "PK"},
               {zretIMG, "a.png", "\x89PNG"},   {zretIMG, "a.jpg", "\xFF\xD8"},
               {zretIMG, "a.jpeg", "\xFF\xD8"}, {zretIMG, "a.bmp", "BM"},
               {zretIMG, "a.tif", "II"},        {zretIMG, "a.gif", "II"}};
  for (const auto& [type, name, start] : cases) {
    EXPECT_TRUE(Export(type, folder.path / name));
    EXPECT_THAT(platform::ReadFile(folder.path / name), StartsWith(start)) << name;
  }
  // What the host has chosen stays.
  Run(u"function onExportBegin(option) { option.AsE2IMGOption.ImageType = 2; }");
  EXPECT_TRUE(Export(zretIMG, folder.path / "b.jpg"));
  EXPECT_THAT(platform::ReadFile(folder.path / "b.jpg"), StartsWith("\x89PNG"));
}

TEST_F(Exports, WebPagesKeepTheirPicturesInASharedFolder) {
  const auto addShape = [&](OLE_COLOR color, double left) -> CZRControl& {
    auto& shape = *(*report->ReportHeaders->ItemAt(1))->Controls->Add(zrctShapeBox);
    shape.SetBounds(left, 0, left + 1, 1);
    shape.BackStyle = zrbkNormal;
    shape.BackColor = color;
    return shape;
  };
  const fs::path pictures = folder.path / "img";
  const auto pictureOf = [&](const std::string& page) {
    const std::string text = platform::ReadFile(folder.path / page);
    // Takes the first picture that the page names, up to the closing quote. On a page without one,
    // substr throws and the test fails.
    const std::size_t start = text.find("img/zrimg");
    return platform::ReadFile(folder.path / text.substr(start, text.find('"', start) - start));
  };
  CZRControl& red = addShape(0x0000FF, 4);
  EXPECT_TRUE(Export(zretHTM, folder.path / "a.htm"));
  EXPECT_THAT(FilesIn(pictures), ElementsAre("zrimg1.jpg"));
  // Kept to prove later that exports of other pages have not overwritten this picture.
  const std::string shown = pictureOf("a.htm");
  red.Visible = false;
  addShape(0x00FF00, 6);
  {
    // This export runs at the same time, and fails in the end.
    CWebPictures other(TextOf(folder.path / "c.htm"), u"img");
    EXPECT_THAT(other.FileOf(1), Names(u"zrimg2.jpg"));
    EXPECT_TRUE(Export(zretHTM, folder.path / "b.htm"));
  }
  EXPECT_THAT(FilesIn(pictures), ElementsAre("zrimg1.jpg", "zrimg3.jpg"));
  // Compared inside EXPECT_TRUE, so that a failure does not print the bytes of the pictures.
  EXPECT_TRUE(pictureOf("a.htm") == shown);

  // A page takes its own places again, and leaves those that it no longer needs.
  CZRControl& blue = addShape(0xFF0000, 8);
  EXPECT_TRUE(Export(zretHTM, folder.path / "b.htm"));
  EXPECT_THAT(FilesIn(pictures), ElementsAre("zrimg1.jpg", "zrimg2.jpg", "zrimg3.jpg"));
  blue.Visible = false;
  EXPECT_TRUE(Export(zretHTM, folder.path / "b.htm"));
  EXPECT_THAT(FilesIn(pictures), ElementsAre("zrimg1.jpg", "zrimg3.jpg"));
  EXPECT_TRUE(pictureOf("a.htm") == shown);
}

// Pages that were removed since have left gaps between the pictures of the others.
TEST_F(Exports, WebPagesFindRoomAmongThousandsOfPictures) {
  fs::create_directory(folder.path / "img");
  for (int number = 1; number <= 10'000; ++number) {
    // Leaves out 1, 2, the first numbers around each thousand and 10,000, 30 gaps in all. The 1000
    // pictures below fill them at most and must find the rest of their room beyond the last
    // number.
    if (number == 2 || number % 1000 < 3) continue;
    std::ofstream(folder.path / ("img/zrimg" + std::to_string(number) + ".jpg")) << "another's";
  }
  // clock counts processor time, so waiting for other processes does not use up the limit.
  const std::clock_t start = std::clock();
  for (int page = 0; page < 500; ++page) {
    CWebPictures pictures(TextOf(folder.path / (std::to_string(page) + ".htm")), u"img");
    for (const std::size_t picture : {1, 2}) {
      const fs::path file = platform::NativePath(pictures.FileOf(picture));
      // A reserved file has to be empty. Any other content would mean that a picture of another
      // page, or of an earlier round, had been handed out.
      ASSERT_EQ(platform::ReadFile(file), "") << file;
      std::ofstream(file) << "taken";
    }
    // Without this the destructor would release both places and the next round would find them
    // free again.
    pictures.Keep();
  }
  EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
}

TEST_F(Exports, RemembersAFolderThatTheUserChose) {
  const auto option = report->PrepareExport(zretPDF);
  const auto file = folder.path / "chosen/a.pdf";
  option->FileName = TextOf(file);
  // Marks the folder as picked by the user, which is what makes a successful export remember it.
  option->ExportPathPicked = true;
  EXPECT_TRUE(report->Export(0));

  // a.pdf is a file, so no folder can be made at its place and the export fails.
  option->FileName = TextOf(file / "no folder");
  option->ExportPathPicked = true;
  EXPECT_FALSE(report->Export(0));
  // The flag is not set again here. The failed export must have cleared it, or this folder would
  // replace "chosen" and c.pdf would land beside a.pdf.
  option->FileName = TextOf(folder.path / "a.pdf");  // The host goes on with the same option.
  EXPECT_TRUE(report->Export(0));
  EXPECT_TRUE(Export(zretPDF, folder.path / "b.pdf"));  // given by the host
  EXPECT_TRUE(Export(zretPDF, "c.pdf"));
  EXPECT_THAT(FilesIn(folder.path / "chosen"), ElementsAre("a.pdf", "c.pdf"));
  // The setting outlives this test, and CompletesFileNames counts on the documents folder being
  // used for bare names.
  COptionIni::OfProcess().SetExportPath({});
}

TEST_F(Exports, WritesSeveralFilesOrNone) {
  Run(u"function onExportBegin(option) { option.AsE2IMGOption.ImageType = 2; }");
  EXPECT_TRUE(Export(zretIMG, folder.path / "r.png"));
  EXPECT_THAT(FilesIn(folder.path), ElementsAre("r.png", "r_1.png"));

  const auto old = platform::ReadFile(folder.path / "r.png");
  // Another resolution changes the bytes of r.png, without which the comparison below could not
  // tell whether the file was replaced.
  Run(u"function onExportBegin(option) { option.AsE2IMGOption.ImageType = 2; "
      u"option.AsE2IMGOption.DPI = 50; }");
  fs::remove(folder.path / "r_1.png");
  // A folder in the place of the second file makes writing fail there. The first file must then
  // keep its old content, and no temporary file may stay behind.
  fs::create_directory(folder.path / "r_1.png");
  EXPECT_FALSE(Export(zretIMG, folder.path / "r.png"));
  EXPECT_THAT(messages.texts, ElementsAre(Names(u"r_1.png")));
  EXPECT_TRUE(platform::ReadFile(folder.path / "r.png") == old);
  EXPECT_THAT(FilesIn(folder.path), ElementsAre("r.png", "r_1.png"));
}

TEST_F(Exports, TellsTheHostOfEachExport) {
  EXPECT_TRUE(Export(zretPDF, folder.path / "a.pdf"));
  EXPECT_EQ(Seen(), u"ExportBegin Initialize ExportEnd ");

  // The export before has used up its option, so another one has to be prepared first.
  EXPECT_FALSE(report->Export(0)) << "nothing is prepared";
  EXPECT_EQ(report->PrepareExport(zretIMG)->ExportType(), zretIMG);
  report->UnprepareExport();
  EXPECT_FALSE(report->Export(0));
  // PrepareExport fires ExportBegin at once. Neither the release of the option nor the refused
  // exports add an event.
  EXPECT_EQ(Seen(), u"ExportBegin ");

  // a.pdf is a file, so nothing can be written below it. A failed export has begun but never
  // reports ExportEnd.
  EXPECT_FALSE(Export(zretCSV, folder.path / "a.pdf/b.csv"));
  EXPECT_THAT(messages.texts, ElementsAre(Names(u"a.pdf")));
  EXPECT_EQ(Seen(), u"ExportBegin Initialize ");

  Run(u"function onExportBegin() { report.AbortExport(); }");
  // An export that the host aborts counts as success, although it writes no file. The tag stays
  // empty because the script has replaced the recording handler and Initialize is not reached.
  EXPECT_TRUE(Export(zretPDF, folder.path / "c.pdf"));
  EXPECT_EQ(Seen(), u"");
  EXPECT_THAT(FilesIn(folder.path), ElementsAre("a.pdf"));
}

// A list without its last records must not replace the whole one of yesterday.
TEST_F(Exports, FailWhenTheHostThrowsInPlaceOfARecord) {
  CZRRecordset& records = *report->InsertDetailGrid()->Recordset;
  records.AddField(u"Tea", zrftString);
  const auto events = EventLog::Connect(*report, _IZorbelReportEvents::info);
  // Errors thrown in these events are dropped: the export succeeds and no message appears. Only
  // FetchRecord below is different.
  for (const auto* const other : {"Initialize", "BeforePostRecord", "SectionFormat", "ExportEnd"})
    events->On[other] = [] { throw std::runtime_error("dropped"); };
  EXPECT_TRUE(Export(zretCSV, folder.path / "teas.csv"));
  EXPECT_THAT(messages.texts, IsEmpty());

  // The first record arrives whole before the error, so there is a shortened list that could be
  // written by mistake.
  events->On["FetchRecord"] = [&] {
    records.Append();
    records.Post();
    throw std::runtime_error("the list is gone");
  };
  std::ofstream(folder.path / "teas.csv") << "yesterday";
  EXPECT_FALSE(Export(zretCSV, folder.path / "teas.csv"));
  EXPECT_EQ(platform::ReadFile(folder.path / "teas.csv"), "yesterday");
  EXPECT_THAT(messages.texts, ElementsAre(Names(u"the list is gone")));
  // After the failure the report must be neither running nor holding the partial data, or a later
  // run would start from them.
  EXPECT_FALSE(report->Running() || report->DataLoaded());
}

TEST_F(Exports, ShowsItsProgressToTheEnd) {
  report->SetShowProgressUI(true);
  for (const auto type : {zretPDF, zretIMG, zretCSV}) {
    messages.progress.clear();
    EXPECT_TRUE(Export(type, folder.path / "a.out"));
    const auto& progress = messages.progress;
    // Stops the test before size() - 2 can wrap around. The last text is empty, which clears the
    // display, so the message about the file comes just before it.
    ASSERT_GE(progress.size(), 2u);
    EXPECT_EQ(progress[progress.size() - 2], u"正在导出报表数据到文件...");
    EXPECT_EQ(progress.back(), u"");
  }
}

TEST_F(Exports, UsesAndKeepsThePagesOfAView) {
  auto& engine = ZRPrint::CPrintEngine::Of(*report);
  ASSERT_TRUE(engine.GenerateRecordedPages(zrpgsAll));
  const auto pages = engine.GetResultPages();
  EXPECT_TRUE(Export(zretPDF, folder.path / "a.pdf"));
  // The same pages are still there: the export has neither replaced nor freed what a view shows.
  EXPECT_EQ(engine.GetResultPages(), pages);
  EXPECT_EQ(Seen(), u"ExportBegin ExportEnd ") << "no data are needed";
  engine.FreeResultPages();
  EXPECT_TRUE(Export(zretPDF, folder.path / "a.pdf"));
  // With no pages at hand the export generates its own, and must not leave them to the engine.
  EXPECT_FALSE(engine.GetResultPages());
}

TEST_F(Exports, OpensAndMailsTheFile) {
  const auto file = folder.path / "a.pdf";
  // The last argument asks for the file to be opened, and xdg-open gets just its path.
  EXPECT_TRUE(Export(zretPDF, file, true));
  EXPECT_THAT(programs.Arguments("xdg-open"), ElementsAre(file));

  Run(u"function onExportBegin(option) {"
      u"  option.AbortOpenFile = true;"
      u"  option.MailExportFile = true;"
      u"  option.MailTo = 'a@b.cn';"
      u"}");
  EXPECT_TRUE(Export(zretPDF, "", true));
  const auto mail = programs.Arguments("xdg-email");
  // Guards the indexes below: 2 is the subject and 4 the attached file.
  ASSERT_EQ(mail.size(), 6u);
  // The subject keeps the slash of the title, which the file name loses.
  EXPECT_THAT(mail[2], testing::MatchesRegex("月/报20[0-9]{6}")) << "the title and today";
  const fs::path attached = mail[4];
  EXPECT_EQ(attached.filename(), "月报.pdf");
  // A mailed export without a name goes to a folder that only its owner can enter.
  EXPECT_EQ(fs::status(attached.parent_path()).permissions(), fs::perms::owner_all);
  EXPECT_THAT(platform::ReadFile(attached), StartsWith("%PDF"));
  EXPECT_FALSE(programs.Started("xdg-open"));
  // The mail program may read the file after the export has returned, so the export leaves the
  // folder and the test has to remove it.
  fs::remove_all(attached.parent_path());
}

TEST_F(Exports, AMailHoldsTheWholeReport) {
  // Gives the report a picture, so that a web page has something besides its text to send along.
  auto& shape = *(*report->ReportHeaders->ItemAt(1))->Controls->Add(zrctShapeBox);
  shape.SetBounds(4, 0, 6, 1);
  Run(u"function onExportBegin(option) {"
      u"  option.MailExportFile = true;"
      u"  if (option.ExportType == 7) option.AsE2IMGOption.ImageType = 2;"
      u"}");
  for (const ExportFormat& format : ExportFormats()) {
    const TemporaryFolder made;
    EXPECT_TRUE(Export(format.Type, made.path / "r"));
    std::vector<std::string> attached;
    const auto mail = programs.Arguments("xdg-email");
    // Each round finds the next --attach and steps on to the name after it, so an option without a
    // value at the end would be read past.
    for (auto each = mail.begin(); (each = std::find(each, mail.end(), "--attach")) != mail.end();)
      attached.push_back(fs::path(*++each).filename());
    EXPECT_EQ(attached, FilesIn(made.path));
    EXPECT_EQ(attached.size(), format.Type == zretIMG ? 2u : 1u) << format.Type;
    if (format.Type == zretHTM) {
      // A web page that is mailed carries its pictures inside itself, so it stays one file without
      // an img folder. /9j/ is the beginning of every JPEG in Base64, the bytes FF D8 FF.
      EXPECT_THAT(platform::ReadFile(made.path / "r.htm"),
                  testing::HasSubstr("<img src=\"data:image/jpeg;base64,/9j/"));
    }
  }
}

TEST_F(Exports, SheetsOfSqueezedColumnsDoNotLookLikePages) {
  const auto looksLikePages = [&] {
    // A new option is created each time, because SameAsPrint is preset from the columns that the
    // grid has at that moment.
    const auto option = report->CreateExportOption(zretXLS);
    return dynamic_cast<CZRE2XLSOption&>(*option).SameAsPrint != 0;
  };
  EXPECT_TRUE(looksLikePages());
  auto& grid = *report->InsertDetailGrid();  // 16 cm between the margins
  EXPECT_TRUE(looksLikePages());
  for (int i = 0; i < 16; ++i) grid.Columns->Add();
  EXPECT_TRUE(looksLikePages());
  // One column more than the 16 added above tips the preset. With zrcpamWrap below, the same
  // columns no longer count as squeezed.
  grid.Columns->Add();
  EXPECT_FALSE(looksLikePages());
  grid.PrintAdaptMethod = zrcpamWrap;
  EXPECT_TRUE(looksLikePages());
}

}  // namespace
