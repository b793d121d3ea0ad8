// Pages in a document and back, and documents that are damaged.
#include "Print/Document/DocumentBytes.h"
#include "Print/Document/DocumentData.h"
#include "Print/Pages/PageReplay.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Print/Sheets/printed_report.h"
#include "Print/every_operation.h"
#include "define/Utility/CZRBinaryObject.h"
#include "platform/compression/zlib.h"
#include "platform/files/read_file.h"
#include "support/trace_device.h"
#include "user_texts.h"

namespace {

using namespace testing_support;
using namespace ZRPrint;
using std::int32_t, std::uint16_t, std::uint32_t, std::uint8_t;
using testing::ElementsAre;
using ZRDefine::CZRBinaryObject;

// A number takes the width of its C++ type, so the casts in the callers are part of the format: a
// plain 1 fills four bytes, uint16_t(1) two.
template <class T>
void Put(DocumentWriter& out, const T& value) {
  if constexpr (std::is_arithmetic_v<T>) {
    out.Put<T>(value);
  } else {
    out.PutText(value);
  }
}

std::string Packed(const auto&... values) {
  DocumentWriter out;
  (Put(out, values), ...);
  return out.Bytes;
}

// A file is the size of the plain content in four bytes, then the compressed content. That is why
// tests cut or replace at offset 4.
std::string FileOf(const std::string& content) {
  return Packed(uint32_t(content.size())) + platform::Deflate(content);
}

// Turns a page into the text of its drawing calls, so that pages can be compared by what they
// draw.
std::string TraceOf(const CGeneratedPage& page) {
  TraceDevice trace;
  PlayPageRecords(page, trace);
  return trace.Calls();
}

// A document of two pages, written by hand. The second page has a setup of its own and nothing on
// it.
struct Content {
  // The leading 28 is the size of the entry, itself included: 4 + 8 + 4 * 2 bytes and 4 * 2 for
  // the name. So the name must have four letters, and the L must stay, since it makes the size of
  // the font an eight-byte number.
  static std::string FontEntry(int points, uint16_t styles, std::u16string_view name) {
    return Packed(28, points * 10000L, uint16_t(400), uint16_t(134), styles, uint16_t(4), name);
  }
  std::string header = Packed('<', uint8_t(zrmuInch), uint16_t(2), uint16_t(4));
  std::string setup = Packed(480, 384, 1, 2, 3, 4, 256, 4.0, 5.0, uint8_t(2));
  std::string title = Packed(u"账单", uint8_t(1));
  std::string setups = Packed(1, 559, 794, 5, 6, 7, 8, 11, 5.8, 8.3, uint16_t(1), uint16_t(4));
  std::string assignments = Packed(1, 1, 1);
  std::string fonts = Packed(28) + FontEntry(12, 2 | 8, u"Sans");
  std::string pictures = Packed(0);
  // The first 20 is the size of the whole block, the second that of its one entry: 3 * 4 + 2 * 2 +
  // 2 * 2 bytes.
  std::string bookmarks = Packed(20, 20, 2, 30, uint16_t(40), uint16_t(1), u"附件");
  // Bytes of records for each page: 10 + 16 + 6 = 32 for the first, none for the second. A test
  // that changes the length of the pages must change this too.
  std::string sizes = Packed(32, 0);
  // Each record is a two-byte number, a four-byte size that counts these six bytes as well, and
  // its values. The text "A" at 7, 9 thus takes 6 + 8 + 2 = 16.
  std::string pages = Packed(uint16_t(50), 10, 0, uint16_t(1), 16, 7, 9, u"A", uint16_t(52), 6);

  std::string All() const {
    return header + setup + title + setups + assignments + fonts + pictures + bookmarks + sizes +
           pages;
  }
};

using Documents = PrintedReport;

TEST_F(Documents, AreReadAndWrittenInTheirFormat) {
  ASSERT_TRUE(engine.LoadDocumentData(FileOf(Content().All())));
  EXPECT_EQ(report->Title.str(), u"账单");
  EXPECT_EQ(report->Unit, zrmuInch);
  EXPECT_DOUBLE_EQ(printer.PaperLength(), 5);
  EXPECT_EQ(printer.PaperOrientation(), zrpoLandscape);
  const CPageSet& pages = *engine.GetResultPages();
  EXPECT_TRUE(pages.MirrorMargins);
  EXPECT_EQ(pages.Pages.at(1).Setup,
            (PageSetupRecord{559, 794, 5, 6, 7, 8, zrpkA5, 5.8, 8.3, zrpoPortriat, zrpskManual}));
  EXPECT_TRUE(pages.Resources()->GetFont(0)->Description().strikethrough);
  EXPECT_THAT(TraceOf(pages.Pages[0]), testing::HasSubstr("DrawLabelText \"A\" 7 9"));
  EXPECT_EQ(pages.Bookmarks.at(0).Top, 30);

  const std::string saved = report->GenerateDocumentData()->Bytes();
  EXPECT_EQ(saved.substr(0, 4), Packed(uint32_t(Content().All().size())));
  // Compared after inflating, so the test doesn't depend on how the bytes were compressed.
  EXPECT_EQ(platform::Inflate(saved.substr(4)), Content().All());
}

// Records name a font by its place in the list. If the two equal entries were merged on loading,
// number 2 would no longer lead to Mono.
TEST_F(Documents, KeepTheNumbersOfEqualFonts) {
  Content content;
  content.fonts = Packed(84) + Content::FontEntry(9, 0, u"Sans") +
                  Content::FontEntry(9, 0, u"Sans") + Content::FontEntry(20, 0, u"Mono");
  // Byte 6 follows the number and size of the first record, so it is the low byte of its font
  // number.
  content.pages[6] = 2;
  ASSERT_TRUE(engine.LoadDocumentData(FileOf(content.All())));
  EXPECT_THAT(TraceOf(engine.GetResultPages()->Pages[0]), testing::HasSubstr("\"Mono\" 20"));
}

TEST_F(Documents, MayHoldRecordsThatTheRecorderNeverWrites) {
  const auto record = [](uint16_t number, const auto&... values) {
    const std::string bytes = Packed(values...);
    return Packed(number, int32_t(6 + bytes.size())) + bytes;
  };
  Content content;
  content.pages = record(50, 0) + record(51) + record(52) +  // The outer font stays selected.
                  record(70, 0, 0, 0, 0) + record(72) +      // The clip hides nothing.
                  record(1, 7, 9, u"A") + record(28, 50, 60, uint16_t(2), uint16_t(10), 0, 90000);
  // Here 10 + 6 + 6 + 22 + 6 + 16 + 26 = 92 bytes. The angle of the pie is in thousandths of a
  // degree: 90000 is drawn as 90.
  content.sizes = Packed(int32_t(content.pages.size()), 0);
  ASSERT_TRUE(engine.LoadDocumentData(FileOf(content.All())));
  EXPECT_THAT(
      TraceOf(engine.GetResultPages()->Pages[0]),
      testing::ContainsRegex("\"Sans\" 12.*\nDrawLabelText \"A\" 7 9\nPie 50 60 10 0 90 stroke"));
}

TEST_F(Documents, KeepEveryKindOfDrawing) {
  const auto pages = std::make_shared<CPageSet>(false);
  pages->Setup = {.PageWidth = 300, .PageHeight = 200};
  CzrMetaDevice device(*pages);
  DrawFigures(device);
  DrawLinesAndPictures(device);
  DrawTexts(device);
  device.EndPage(nullptr);
  const Document loaded = UnpackDocument(PackDocument({u"", zrmuCm, pages->Setup, pages}));
  EXPECT_EQ(TraceOf(loaded.Pages->Pages.at(0)), TraceOf(pages->Pages[0]));
  // The picture's own bytes are compared as well, apart from the trace of the calls.
  EXPECT_EQ(loaded.Pages->Resources()->Pictures().at(0)->Bytes(), TestPicture()->Bytes());
}

TEST_F(Documents, KeepTheBackgroundOfTheirReport) {
  const auto letter = ZRDefine::CZRReport::Create();
  letter->BackImage = ZRDefine::CZRPicture::Create(TestPicture()->Bytes());
  letter->PageDivideCount = 2;
  // Just one of the two uses is on in each round, so a mix-up of print and preview would show.
  for (const bool isPrinted : {false, true}) {
    letter->BackImagePrint = isPrinted;
    letter->BackImagePreview = !isPrinted;
    ASSERT_TRUE(CPrintEngine::Of(*letter).GenerateRecordedPages(zrpgsAll));
    std::string document = letter->GenerateDocumentData()->Bytes();
    for (int copies = 0; copies < 2; ++copies) {  // The second is made from the first.
      ASSERT_TRUE(engine.LoadDocumentData(document));
      const PageBackground background = GetBackground(engine.GetResultPages()->Pages.at(0));
      const auto& shown = isPrinted ? background.InPrint : background.InPreview;
      ASSERT_TRUE(shown);
      EXPECT_EQ(shown->Bytes(), TestPicture()->Bytes());
      EXPECT_FALSE(isPrinted ? background.InPreview : background.InPrint);
      EXPECT_EQ(background.LogicalPages, 2);
      // Saved from the report that loaded the document and was given no background itself, so the
      // pages must carry it.
      document = report->GenerateDocumentData()->Bytes();
    }
  }
}

TEST_F(Documents, ThatAreDamagedEndInAMessage) {
  const auto expectRefused = [&](const std::string& file, TextId message) {
    // Puts pages in place first, so that their absence afterwards shows that a refused document
    // removes them.
    engine.SetResultPages(std::make_shared<CPageSet>(false));
    EXPECT_FALSE(report->PrintDocumentData(CZRBinaryObject::Create(file).get()));
    EXPECT_THAT(std::exchange(messages.texts, {}), ElementsAre(GetLangString(message)));
    EXPECT_FALSE(engine.GetResultPages());
  };
  const std::string whole = Content().All(), file = FileOf(whole);
  expectRefused("", TextId::WrongFileFormat);
  // A cut stream and a false size both fail in decompression, while the huge size below is
  // answered as a wrong format.
  expectRefused(file.substr(0, file.size() - 9), TextId::DataNotDecompressed);
  expectRefused(Packed(9) + file.substr(4), TextId::DataNotDecompressed);
  expectRefused(Packed(0xF0000000) + file.substr(4), TextId::WrongFileFormat);
  // Every shorter beginning of the content is packed properly, so it inflates well and the reader
  // itself must notice the early end.
  for (std::size_t size = 1; size < whole.size(); ++size) {
    expectRefused(FileOf(whole.substr(0, size)), TextId::WrongFileFormat);
  }

  // Each case overwrites bytes of one part and keeps its length. For example, "\5" at 22 in the
  // fonts claims five letters for a name of four, and "\1" at 6 in the pages asks for font 1 where
  // only font 0 exists.
  const struct {
    std::string Content::*part;
    std::size_t offset;
    std::string bytes;
  } cases[] = {
      {&Content::header, 0, ">"},          {&Content::header, 1, "\3"},
      {&Content::setup, 0, Packed(0)},     {&Content::setups, 0, Packed(-1)},
      {&Content::assignments, 4, "\2"},    {&Content::assignments, 8, "\2"},
      {&Content::fonts, 4, Packed(0)},     {&Content::fonts, 22, "\5"},
      {&Content::bookmarks, 4, Packed(0)}, {&Content::bookmarks, 8, "\3"},
      {&Content::sizes, 4, "\1"},          {&Content::pages, 6, "\1"},
  };
  for (const auto& [part, offset, bytes] : cases) {
    SCOPED_TRACE(&bytes - &cases[0].bytes);
    Content content;
    (content.*part).replace(offset, bytes.size(), bytes);
    expectRefused(FileOf(content.All()), TextId::WrongFileFormat);
  }
  // An optional block after the pages has ten bytes for each page, so two pages need 20. The first
  // two cases are too short, the last two fail by a value in the second entry.
  const std::string noBackground = Packed(0, 0, uint16_t(1));
  for (const std::string& backgrounds :
       {Packed(9), Packed(10) + noBackground, Packed(20) + noBackground + Packed(0, 1, uint16_t(1)),
        Packed(20) + noBackground + Packed(0, 0, uint16_t(60000))}) {
    expectRefused(FileOf(whole + backgrounds), TextId::WrongFileFormat);
  }
  // Many of the refused documents held a readable title, yet nothing of them may reach the report.
  EXPECT_TRUE(report->Title.empty());
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(Documents, ArePrintedWithoutTheirReport) {
  const TemporaryFolder folder;
  const auto path = folder.path / "statement.zrd";
  AddPages(2);
  SetPaper(zrpkA5, 14.8, 21);
  report->Title = std::u16string(40000, u'x');
  ASSERT_TRUE(report->SaveDocumentFile(path.u16string()));
  EXPECT_FALSE(engine.GetResultPages());

  const auto reader = ZRDefine::CZRReport::Create();
  // True means that the document was read, even though nothing was printed.
  EXPECT_TRUE(reader->PrintDocumentData(CZRBinaryObject::Create(platform::ReadFile(path)).get()));
  EXPECT_TRUE(server.TakeJobs().empty()) << "the dialog was cancelled";
  EXPECT_EQ(reader->Title.view().size(), 32767u);
  reader->Print(false);
  const auto job = server.TakeJobs().at(0);
  EXPECT_EQ(WordsOf(job.document), "P1|P2|");
  // Sizes are in points: 14.8 cm / 2.54 * 72 is about 420, and 21 cm about 595.
  EXPECT_EQ(SizesOf(job.document), "420x595 420x595 ");
  EXPECT_EQ(job.title.size(), 127u);

  // Clearing also drops the loaded pages, so the next print gives one page without words.
  reader->Clear();
  reader->Print(false);
  EXPECT_EQ(WordsOf(server.TakeJobs().at(0).document), "|") << "another report";
}

TEST_F(Documents, ThatCannotBeSavedLeaveTheOldFile) {
  const TemporaryFolder folder;
  const auto path = folder.path / "statement.zrd";
  std::ofstream(path) << "old";
  const auto pages = std::make_shared<CPageSet>(false);
  // One page more than a uint16_t can count. The refusal must come before the old file is touched.
  pages->Pages.resize(65536);
  engine.SetResultPages(pages);
  EXPECT_FALSE(report->SaveDocumentFile(path.u16string()));
  EXPECT_THAT(messages.texts, ElementsAre(GetLangString(TextId::DocumentTooManyPages)));
  EXPECT_EQ(platform::ReadFile(path), "old");

  // Without the oversized pages, the save gets as far as the path, which fails because its parent
  // is a file.
  engine.FreeResultPages();
  EXPECT_FALSE(report->SaveDocumentFile((path / "below a file.zrd").u16string()));
  EXPECT_THAT(platform::ToUtf8(messages.texts.back()), testing::HasSubstr("below a file.zrd"));
}

}  // namespace
