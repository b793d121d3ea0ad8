/*
 * Follows rich text from RTF to what a reader sees, in three stages. The first tests compare the
 * plain text that reading gives. The next lay the text out and draw it on a device that notes each
 * line, picture or fill with its place, so one string shows both places and drawing order. The
 * last put the text into boxes of a report, where expressions are replaced by data, and look at
 * the box's text, the words of an exported PDF or the pixels of its pages.
 */
#include <gmock/gmock.h>

#include "Export/pdf_file.h"
#include "Print/Document/DocumentData.h"
#include "Print/generated_pages.h"
#include "Reuse/RichText/RichLayout.h"
#include "Reuse/RichText/Rtf.h"
#include "define/Control/CZRRichTextBox.h"
#include "platform/files/read_file.h"
#include "platform/text/encoding.h"
#include "support/folders.h"
#include "support/painted_page.h"
#include "support/recorded_messages.h"

namespace {

using namespace ZRReuse;
using platform::FromUtf8, platform::ToUtf8;

// The body follows the code page number directly, so one that starts with plain text needs a blank
// first, which ends the control word. A digit would become part of the number.
CRichText::Pointer Read(const std::string& body) {
  return ReadRtf("{\\rtf1\\ansicpg936" + body + "}", *platform::DefaultReportFont());
}
std::string FileOf(const std::string& name) {
  return platform::ReadFile(TEST_DATA "/richtext/" + name);
}

// Among the cases are input that breaks off and groups nested 100,000 deep, where the text before
// them is kept. In the case that ends with a backslash, the brace added by Read becomes an escaped
// character, and its groups are never closed.
TEST(Rtf, OnlyWhatReadersSeeBecomesText) {
  const std::pair<std::string, std::string> cases[] = {
      {R"( \'d6\'d0\'8e@)", "中嶡"},
      {R"({\fonttbl{\f1\fcharset204 A;}{\f2\fcharset2 Symbol;}}{\f1\'c4}{\f2\'b7}{\f9\'d6\'d0}\u-3913?)",
       "Д•中•"},
      {R"(\u20013?{\uc2\u-10179\'3f\'3f\u56832??}\u65\{b\uc0\u66 c)", "中😀AbBc"},
      {R"( a\{\\\}\~\emdash\lquote b\line c\par\par d\par)", "a{\\}\u00A0—‘b\r\nc\r\n\r\nd"},
      {R"({\info{\title x}}{\header x}{\*\unknown x{y}}{\v x\par}a{\field{\*\fldinst x}{\fldrslt b}})",
       "ab"},
      {R"({\object{\*\objdata 00}{\result a}}{\pict\bin3 }}}}b{\footnote x})", "ab"},
      {R"(\trowd\cellx900\cellx1800\intbl a\cell b\cell\row\pard c)", "a\tb\r\nc"},
      {R"( cut{\b off\)", "cutoff}"},
      {R"(The price is {\deleted 100}{\revised 120} EUR, {\deleted\v0 not }due{\deleted\par}.)",
       "The price is 120 EUR, due."},
      {R"({\mvf once }here {\mvt once}\par\trowd\cellx9\cellx18\intbl{\deleted a\cell}b\cell\row)",
       "here once\r\n\tb"},
      {R"(See {\field{\*\fldinst HYPERLINK "x"}{\*\fldrslt our site}}{\loch\*\cs7  here}{\*\x y})",
       "See our site here"},
      {R"(one\page two\column\par\page three)", "one\r\ntwo\r\n\r\nthree"},
      {" a" + std::string(100000, '{') + "b", "a"}};
  // One case is 100,000 characters long, so a failure shows just the start.
  for (const auto& [rtf, text] : cases)
    EXPECT_EQ(ToUtf8(Read(rtf)->PlainText()), text) << rtf.substr(0, 90);
  // Text that doesn't start as RTF is taken as it stands, braces and backslashes included. Only
  // its line breaks become CR LF.
  EXPECT_EQ(ReadRtf(u"{plain}\n\\par", *platform::DefaultReportFont())->PlainText(),
            u"{plain}\r\n\\par");
}

TEST(Rtf, ValuesAreLinesWithTheirAccentsJoined) {
  // The value takes the place of characters 5 up to 6, the question mark in "Dear ?!". The u and
  // the combining dots after it come out as one letter.
  const CRichText::Replacement value{5, 6, u"Mu\u0308ller\r\n& Co."};
  EXPECT_EQ(Read(" Dear ?!")->Replaced({&value, 1})->PlainText(), u"Dear Müller\r\n& Co.!");
}

TEST(Rtf, SignsOfSymbolFontsAreReadAsReadersSeeThem) {
  const std::string fonts =
      R"({\fonttbl{\f0\fcharset0 Arial;}{\f1\fcharset2 Symbol;}{\f2\fcharset2 Webdings;}})";
  const std::pair<std::string, std::string> cases[] = {
      {R"(50 {\f1 m}g, {\f1\'a3} 5, {\f1\u-3988\'6c} = 550 nm)", "50 µg, ≤ 5, λ = 550 nm"},
      {R"({\f1\'b7\~\u-3936\'a0}{\f2\'a7 m}\u-3947?)", "•\u00A0€▪ m•"},
      // Word writes an inserted sign as a field, mostly with the sign as its result.
      {R"(50 {\field{\*\fldinst SYMBOL 109 \\f "Symbol" \\s 12}{\fldrslt\f1}}g)", "50 µg"},
      {R"({\field{\*\fldinst{\b SYMBOL }{0xFC \\f Wingdings}}{\fldrslt{\f1 }}}.)", "✓."},
      {R"({\field{\*\fldinst SYMBOL 151}{\fldrslt}}{\field{\*\fldinst SYMBOL 109}{\fldrslt x}})",
       "—x"},
      {R"({\deleted{\field{\*\fldinst SYMBOL 109}{\fldrslt}}}{\field{\*\fldinst PAGE}{\fldrslt}})",
       ""}};
  for (const auto& [rtf, text] : cases)
    EXPECT_EQ(ToUtf8(Read(fonts + rtf)->PlainText()), text) << rtf;
  // The sign takes its look from the instruction: bold from the group, the font from \f and the
  // size from \s. The size is counted in ten-thousandths, so 20 points are 200,000 units.
  const auto sign =
      Read(fonts + R"({\field{\*\fldinst{\b SYMBOL 109 \\f "Symbol" \\s 20}}{\fldrslt}})");
  const auto& font = sign->Content.Runs.front().Style.Font->Description();
  EXPECT_TRUE(font.Bold() && font.name == u"Symbol" && font.size.units == 200000);
}

// Notes what is drawn where, as "text@x,y" with the marks of its look.
struct Lines : CDrawDevice {
  DeviceKind GetDeviceKind() const override { return DeviceKind::Painter; }
  void DrawLayoutLine(const CTextLine& line) override {
    Note(ToUtf8(line.Text), {int(line.X), int(line.Y), 0, 0});
  }
  void DrawPicture(const platform::Picture* picture, const Rect& place,
                   const CPictureFormat&) override {
    // Gives the picture's own width and the width it is drawn at, so "picture2as20" is 2 pixels
    // stretched to 20.
    Note("picture" + std::to_string(picture->Size().width) + "as" + std::to_string(place.Width()),
         place);
  }
  void Note(const std::string& what, const Rect& place) {
    seen += (seen.empty() ? "" : " ") + what + '@' + std::to_string(place.left) + ',' +
            std::to_string(place.top);
  }
  std::string seen;
};

// In this font each Latin character is 6 pixels wide, and a line 12 high.
const std::string kEven = R"({\fonttbl{\f0\fcharset134 \'cb\'ce\'cc\'e5;}}\fs18 )";

std::string Drawn(const std::string& body, std::int32_t width = 60, std::int32_t height = 1000) {
  const auto text = Read(kEven + body);
  Lines lines;
  text->LayoutFor(width)->Draw(lines, {0, 0, width, height}, 0, text->Content.Text.size(), 0);
  return lines.seen;
}

// Measures in RTF are twips, 15 to a pixel, and the width is 60. Right-aligned, "ab" starts at 60
// - 12 = 48. In the justified case "aa bb cc" takes 48 pixels, so each of its two blanks gets 6 of
// the 12 left over and bb starts at 24. The last line isn't stretched.
TEST(RichLayout, ParagraphsFollowTheirFormats) {
  // An exact line height sets the text at the foot of its line: b's double line runs from 18 to
  // 42, and c, in a line of 20, stands at 42 + 20 - 12 = 50. The table is 120 pixels wide and is
  // shrunk to 60, so its second cell starts at 30, plus a gap of 2.
  const std::pair<std::string, std::string> cases[] = {
      {R"(\qr ab\par\qc ab)", "ab@48,0 ab@24,12"},
      {R"(\qj aa bb cc dd)", "aa@0,0  @12,0 bb@24,0  @36,0 cc@48,0 dd@0,12"},
      {R"({\listtext\pard 1.\tab}\li270\fi-270\ri180 abc def)", "1.@0,0  @12,0 abc@18,0 def@18,12"},
      {R"(\tqc\tx300\tqr\tx9000\tab ab\tab cd)", " @0,0 ab@14,0  @26,0 cd@47,0"},
      {R"(\deftab300 a\tab b\tab c)", "a@0,0  @6,0 b@20,0  @26,0 c@40,0"},
      {R"(\sb60\sa30 a\par\pard\sl480\slmult1 b\par\sl-300\slmult0 c)", "a@0,4 b@0,18 c@0,50"},
      {R"(\trowd\trleft-90\trgaph30\clvertalb\cellx810\cellx1710\intbl a\cell b\par c\cell\row\pard d)",
       "b@32,0 a@2,12 c@32,12 d@0,24"}};
  for (const auto& [rtf, wanted] : cases) EXPECT_EQ(Drawn(rtf), wanted) << rtf;
  // The third line would run from 24 to 36, past the height of 30, and is left out.
  EXPECT_EQ(Drawn(R"(a\par b\par c)", 60, 30), "a@0,0 b@0,12");
}

TEST(RichLayout, ShadesParagraphsFromIndentToIndent) {
  struct Fills : Lines {
    // Color and lower right corner go into the text, and Note adds the upper left one.
    void FillRect(const Rect& rect, OLE_COLOR color) override {
      Note(std::to_string(color) + "to" + std::to_string(rect.right) + ',' +
               std::to_string(rect.bottom),
           rect);
    }
  } fills;
  const auto text = Read(kEven + R"({\colortbl;\red255;\red9;}\cbpat1\li150\ri75 aa bb cc)"
                                 R"(\par\cbpat0 d\par\pard\cbpat2\par\pard e)");
  // The content is written as RTF and read again, and both versions must draw alike. With indents
  // of 10 and 5 pixels, the shade runs from 10 to 45 of 50. The fills are noted before the text,
  // which they would otherwise cover.
  const std::string written = WriteRtf(text->Content, 0, text->Content.Text.size()).Bytes;
  for (const auto& version : {text, ReadRtf(written, *platform::DefaultReportFont())}) {
    fills.seen.clear();
    version->LayoutFor(50)->Draw(fills, {0, 0, 50, 100}, 0, 100, 0);
    EXPECT_EQ(fills.seen,
              "255to45,12@10,0 255to45,24@10,12 9to50,48@0,36 aa bb@10,0 cc@10,12 d@10,24 e@0,48");
  }
}

TEST(RichLayout, PicturesGetTheHeadersOfTheirFilesAndTheirSize) {
  const std::string bitmap =
      "28000000 02000000 01000000 0100 1800" + std::string(48, '0') + "ff0000 00ff00 0000";
  // The goal of 600 twips is 40 pixels, halved by the scale of 50 percent. The copy in \nonshppict
  // is for readers that don't know \shppict and must not be drawn as well.
  EXPECT_EQ(Drawn(R"({\*\shppict{\pict\dibitmap0\picwgoal600\pichgoal300\picscalex50 )" + bitmap +
                  R"(}}{\nonshppict{\pict\dibitmap0 )" + bitmap + "}}"),
            "picture2as20@0,0");
  const std::string metafile =
      "0100 0900 0003 13000000 0000 07000000 0000 07000000 1b04 6400 6400 0000 0000 03000000 0000";
  // 1440 twips are 96 pixels, but the line is 48 wide, so the picture is drawn smaller.
  EXPECT_EQ(Drawn(R"({\pict\wmetafile8\picwgoal1440\pichgoal720 )" + metafile + "}", 48),
            "picture96as48@0,0");
}

TEST(RichLayout, ARowIsDividedOnlyWhenItIsHigherThanAPage) {
  const auto text =
      Read(kEven + R"(a\par\trowd\cellx450\cellx900\intbl 1\par 2\par 3\cell x\par y\cell\row)");
  const auto layout = text->LayoutFor(60);
  const auto pages = [&](std::int32_t height) {
    std::string seen;
    // Each part starts where the one before ended. Fit has to move on even if not one line fits,
    // or the loop would not end.
    for (RichLayout::Part part{0, 0, false}; !part.IsLast;) {
      const std::size_t first = part.End;
      part = layout->Fit(first, height, height);
      Lines lines;
      layout->Draw(lines, {0, 0, 60, height}, first, part.End, 0);
      seen += lines.seen + '|';
    }
    return seen;
  };
  // The row is 36 high. On pages of 40 it doesn't fit below a, but it fits on a page of its own
  // and moves there whole. Pages of 30 can't hold it anywhere, so it is divided right after a.
  EXPECT_EQ(pages(40), "a@0,0|1@0,0 x@30,0 2@0,12 y@30,12 3@0,24|");
  EXPECT_EQ(pages(30), "a@0,0 1@0,12 x@30,12|2@0,0 y@30,0 3@0,12|");
  // No line of 12 fits into 5, yet the six texts are drawn once each.
  EXPECT_EQ(std::ranges::count(pages(5), '@'), 6);
}

// --- in reports ----------------------------------------------------------------------------------

class RichTextBox : public testing::Test {
 protected:
  RichTextBox() {
    grid.Recordset->AddField(u"Name", zrftString);
    grid.Recordset->AddField(u"Note", zrftBinary);
    grid.ColumnTitle->Visible = 0;
  }
  static ZRDefine::CZRRichTextBox& AddBox(ZRDefine::CZRControls& controls, const std::string& rtf) {
    auto& box = dynamic_cast<ZRDefine::CZRRichTextBox&>(*controls.Add(zrctRichTextBox));
    box.SetBounds(0, 0, 15, 0.5);
    box.CanGrow = 1;
    box.RTF = FromUtf8(rtf);
    return box;
  }
  // Box and cell may both grow, so the row can become as high as the text.
  ZRDefine::CZRRichTextBox& AddToRows(const std::string& rtf) {
    auto& cell = *grid.AddColumn(u"c", u"", u"", 15)->ContentCell();
    cell.SetFreeCell(true);
    cell.SetCanGrow(true);
    return AddBox(*cell.Controls, rtf);
  }
  ZRDefine::CZRRichTextBox& AddToFooter(const std::string& rtf) {
    auto& footer = *report->InsertReportFooter();
    footer.CanGrow = 1;
    return AddBox(*footer.Controls, rtf);
  }
  // Joins the words with single blanks, and one at the end, so line and page breaks don't matter
  // to the tests. An export that fails or shows the user a message fails the test.
  std::string TextOfPdf() {
    const auto file = folder.path / "a.pdf";
    EXPECT_TRUE(report->ExportDirect(zretPDF, file.u16string(), false, false));
    EXPECT_THAT(user.texts, testing::IsEmpty());
    std::istringstream words(
        testing_support::PdfFile(platform::ReadFile(file)).Run("pdftotext -raw $PDF -"));
    std::string text;
    for (std::string word; words >> word;) text += word + ' ';
    return text;
  }

  const TemporaryFolder folder;
  const RecordedMessages user;
  const platform::ComPtr<ZRDefine::CZRReport> report = ZRDefine::CZRReport::Create();
  // Refers to a grid inside the report, so it has to be declared after it.
  ZRDefine::CZRDetailGrid& grid = *report->InsertDetailGrid();
};

// Leaves the outer group open, so whoever uses it adds the closing brace.
const std::string kHead = R"({\rtf1{\fonttbl{\f0 Liberation Serif;}})";

TEST_F(RichTextBox, ValuesReplaceExpressionsAndAreNeverCommands) {
  report->AddParameter(u"Dear", zrptString)->SetValue(platform::Variant(u"To"));
  // An expression is found in the text, not in the RTF: its braces may be escaped, and a group may
  // end in the middle of a name. One that names nothing known stays as it is.
  AddToRows(kHead + R"([#\{Dear\}#] {\b [#Na}me#]. [#none#]})");
  // This mark is never closed, and 130 characters follow it. It must stay plain text and not
  // swallow the real expression behind it.
  std::string stray = "[#";
  for (int i = 0; i < 65; ++i) stray += " x";
  AddToFooter(kHead + stray + " [#Count(Name)#] letters}");
  report->LoadDataFromXML(uR"({"rows": [{"Name": "Li"}, {"Name": "{\\v a}\r\nb"}]})");
  EXPECT_EQ(TextOfPdf(), R"(To Li. [#none#] To {\v a} b. [#none#] )" + stray + " 2 letters ");
}

TEST_F(RichTextBox, AFieldHoldsItAsBytesOrAsUnits) {
  auto& box = AddToRows("");
  box.DataField = u"Note";
  report->PrepareLoadData();
  const std::u16string units = u"{\\rtf1 中[#Name#]}";
  // The second case is the same text as UTF-16 units. It contains zero bytes, so its length is
  // passed along.
  const std::pair<std::string, std::u16string> cases[] = {
      {"{\\rtf1\\ansicpg936 \xD6\xD0[#Name#]}", u"中Li"},
      {{reinterpret_cast<const char*>(units.data()), units.size() * 2}, u"中Li"},
      {"{\\rtf a}", u""}};
  for (const auto& [bytes, wanted] : cases) {
    grid.Recordset->Append();
    report->FieldByName(u"Name")->SetValue(platform::Variant(u"Li"));
    report->FieldByName(u"Note")->SetValue(platform::Variant::Bytes(bytes.data(), bytes.size()));
    // Fetched while the record is still being entered, before Post, so both fields must already
    // show their new values.
    EXPECT_EQ(box._FetchExportText().str(), wanted);
    grid.Recordset->Post();
  }
}

TEST_F(RichTextBox, FollowsATextThatIsSetBetweenRecords) {
  auto& box = AddToRows(kHead + "first}");
  report->PrepareLoadData();
  // Fetching once before the change makes sure that a text already read is replaced by the new
  // one.
  EXPECT_EQ(box._FetchExportText(), u"first");
  box.RTF = FromUtf8(kHead + "second}");
  EXPECT_EQ(box._FetchExportText(), u"second");
}

TEST(RichTextField, MayGoBeforeTheBoxDoes) {
  const auto report = ZRDefine::CZRReport::Create();
  report->InsertDetailGrid()->Recordset->AddField(u"Note", zrftString);
  auto& box = dynamic_cast<ZRDefine::CZRRichTextBox&>(
      *report->InsertPageHeader()->Controls->Add(zrctRichTextBox));
  box.DataField = u"Note";
  box.RTF = u"{\\rtf1 own}";
  // While the field exists it wins over the box's own text, even with no record to show. Once it
  // is removed, the box must fall back to its own RTF.
  EXPECT_TRUE(box._FetchExportText().empty());
  report->DetailGrid->Recordset->RemoveAllFields();
  EXPECT_EQ(box._FetchExportText(), u"own");
}

TEST_F(RichTextBox, EveryWordOfThirtyPagesStandsOnce) {
  std::string rtf = kHead, words;
  for (int i = 1; i <= 16000; ++i) {
    const std::string word = "w" + std::to_string(i) + " ";
    words += word;
    // A table row opens after word 900, 1800 and so on and closes 60 words later. Word 60 is left
    // out, since no row is open yet. Elsewhere a paragraph ends every 170 words.
    rtf += word + (i % 900 == 0               ? R"(\par\trowd\cellx8000\intbl )"
                   : i % 900 == 60 && i > 900 ? R"(\cell\row\pard )"
                   : i % 170 == 0             ? "\\par "
                                              : "");
  }
  AddToRows(rtf + "}");
  report->LoadDataFromXML(uR"({"rows": [{"Name": "Li"}]})");
  // Compared as a whole, so a word that is lost, doubled or out of place fails. EXPECT_EQ would
  // print both texts, over 100,000 characters each.
  EXPECT_TRUE(TextOfPdf() == words);
}

TEST_F(RichTextBox, PagesLookTheSameFromADocument) {
  report->AddParameter(u"Name", zrptString)->SetValue(platform::Variant(u"李雷"));
  report->Printer->DesignPaperSize = ZRDefine::kCustomPaper;
  report->Printer->DesignPaperLength = 9;
  for (const std::string file : {"notice.rtf", "contract.rtf"}) AddToFooter(FileOf(file));
  auto data = report->GenerateData();
  ASSERT_TRUE(data);
  const testing_support::GeneratedPages pages(*report);
  ASSERT_GT(pages.Count(), 2u);
  const auto made = ZRPrint::CPrintEngine::Of(*report).GetResultPages();
  // Packs the pages into a document and unpacks them, to be compared with those just made.
  const auto stored =
      ZRPrint::UnpackDocument(ZRPrint::PackDocument({u"", zrmuCm, made->Pages[0].Setup, made}))
          .Pages;
  const auto picture = [](const ZRPrint::CGeneratedPage& page, ZRPrint::PageColors colors) {
    platform::Bitmap bitmap(page.Setup.PageWidth, page.Setup.PageHeight, 0xFFFFFFFF);
    platform::DeviceContext context(bitmap);
    testing_support::PrintPageToDC(page, context, {0, 0, bitmap.Width(), bitmap.Height()},
                                   zrprRotate0, colors);
    // Copies the pixels, as the bitmap ends with the call. The row after the last marks the end.
    return std::vector(bitmap.Row(0), bitmap.Row(bitmap.Height()));
  };
  // Compares the lower two color bytes with the upper two, so the three must be equal: 0x636363
  // gives 0x6363 twice, 0x0000FF gives 0x00FF and 0.
  const auto isGray = [](std::uint32_t pixel) { return (pixel & 0xFFFF) == (pixel >> 8 & 0xFFFF); };
  for (std::size_t i = 0; i < pages.Count(); ++i) {
    EXPECT_TRUE(picture(made->Pages[i], {}) == picture(stored->Pages[i], {})) << i;
  }
  // The page must have color to begin with, or the check for gray below would prove nothing.
  EXPECT_FALSE(std::ranges::all_of(picture(made->Pages[0], ZRPrint::PageColors::Full), isGray));
  EXPECT_TRUE(std::ranges::all_of(picture(made->Pages[0], ZRPrint::PageColors::Gray), isGray));
}

}  // namespace
