// Barcodes as a scanner meets them: a report draws them, and other programs read or make the same.
#include <gmock/gmock.h>

#include <bitset>
#include <random>
#include <set>

#include "Export/pdf_file.h"
#include "Reuse/Barcode/C1DBarcodeCore.h"
#include "Reuse/Barcode/CPDF417Core.h"
#include "Reuse/Barcode/CQRCodeCore.h"
#include "Reuse/Barcode/QRVersions.h"
#include "define/Control/CZRBarcode.h"
#include "define/Report/CZRReport.h"
#include "platform/files/read_file.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"
#include "support/trace_device.h"

namespace {

using namespace ZRDefine;
using namespace ZRReuse;
using platform::FromUtf8;
using testing::AnyOf, testing::HasSubstr;
using testing_support::PdfFile;

std::string Output(const std::string& command) { return PdfFile("").Run(command); }

std::string AsciiFrom(int first, int last) {
  std::string text;
  for (int c = first; c <= last; ++c) text += static_cast<char>(c);
  return text;
}

// The members are initialised in the order they stand: the section refers into the report and the
// barcode into the section, so moving them would bind references to something not yet made. The
// constructor's body runs after that and can use all three.
class Barcodes : public testing::Test {
 protected:
  Barcodes() {
    report->SetUnit(zrmuInch);
    // The check character is on unless a test turns it off, so the texts read back can be longer
    // than those set. In type 4 the values of CODE39 add up to 75, which leaves 32 modulo 43, the
    // value of W: hence CODE39W.
    barcode.CheckSum = 1;
    Resize(4, 1.5);
  }

  // The page has a quarter of an inch around the barcode.
  void Resize(double width, double height) {
    CZRPrinter& printer = *report->Printer;
    printer.DesignPaperSize = kCustomPaper;
    printer.DesignPaperWidth = width + 0.5;
    printer.DesignPaperLength = height + 0.6;
    printer.LeftMargin = printer.TopMargin = printer.RightMargin = printer.BottomMargin = 0.25;
    section.Height = height;
    barcode.SetBounds(0, 0, width, height);
  }
  void Set(int type, const std::string& text) {
    barcode.BarcodeType = static_cast<ZRBarcodeType>(type);
    barcode.Text = FromUtf8(text);
  }

  std::string Export(ZRExportType type) {
    CZRExportOption& option = *report->PrepareExport(type);
    if (auto* image = dynamic_cast<CZRE2IMGOption*>(&option)) {
      std::tie(image->ImageType, image->DPI, image->DrawPageBox) = std::tuple(zreitPNG, 300, 0);
    }
    const auto file = folder.path / (type == zretPDF ? "a.pdf" : "a.png");
    option.FileName = file.u16string();
    EXPECT_TRUE(report->Export(false));
    return file;
  }
  // With -bytes the reader prints nothing but the content, fit for comparing whole. An empty
  // argument instead gives its full report, with the symbology identifier, the quoted text and
  // whether the symbol is mirrored.
  std::string ReadPicture(const std::string& options = "-bytes") {
    return Output("ZXingReader -noscale " + options + " '" + Export(zretIMG) + "'");
  }
  std::string ReadPdf() {
    return PdfFile(platform::ReadFile(Export(zretPDF)))
        .Run("pdftoppm -singlefile -r 300 -gray $PDF p; ZXingReader -noscale -bytes p.pgm");
  }
  std::string Calls() {
    testing_support::TraceDevice device;
    barcode.Draw(device, {0, 0, 300, 100});
    return device.Calls();
  }

  const TemporaryFolder folder;
  const RecordedMessages user;
  const platform::ComPtr<CZRReport> report = CZRReport::Create();
  CZRReportSection& section = *report->InsertReportHeader();
  CZRBarcode& barcode = dynamic_cast<CZRBarcode&>(*section.Controls->Add(zrctBarcode));
};

// The expected texts show what the encoders add or drop. Type 14 gets its check digit, 9638507
// becoming 96385074. In type 25 the element 10 has no fixed length, so the character 0x1D ends it
// before 21, while 01 takes 14 digits and needs none.
TEST_F(Barcodes, AReaderGivesTheTextBackFromPicturesAndPdf) {
  // Newer readers turn pairs of Code 39 into their characters, and give Codabar's start and stop.
  const std::tuple<int, std::string, testing::Matcher<std::string>> cases[] = {
      {1, "12-3456789", "0123456789"},
      {4, "CODE*39", "CODE39W"},
      {5, "a+1", AnyOf("+A/K1Q", "a+1Q")},
      {6, "AB\t12", "AB\t12"},
      {7, "Ab~12", "Ab~12"},
      {8, "12-345", "12-345"},
      {9, "CODE 93", "CODE 93"},
      {10, "a$1", "a$1"},
      {13, "40-15$6", AnyOf("40-15$6", "A40-15$6B")},
      {14, "9638507", "96385074"},
      {15, "690123456789", "6901234567892"},
      {16, "03600029145", "036000291452"},
      {17, "425261", "04252614"},
      {18, "123453", "11234538"},
      {21, "(01)12(10)AB(21)7", "011210AB 217"},
      {22, "(10)ab", "10ab"},
      {23, "(10)123", "10123"},
      {24, "12345AB1234567", "12345AB1234567"},
      {25, "(01)12345678901231(10)AB(21)7",
       "011234567890123110AB\x1D"
       "217"},
      {26, "15400141288763", "15400141288763"},
      {50, "单号 Hello, 1234567890123!", "单号 Hello, 1234567890123!"},
      {51, "单号20240101", "单号20240101"},
      {52, "设备001", "设备001"},
      {53, "(10)ab(21)7",
       "10ab\x1D"
       "217"},
      {54, "(10)a%bcdefg(21)hijk(22)ABCDEFGHIJKLMNOPQ(91)RST",
       "10a%bcdefg\x1D"
       "21hijk\x1D"
       "22ABCDEFGHIJKLMNOPQ\x1D"
       "91RST"}};
  barcode.BarRatio = 2.5;
  for (const auto& [type, text, wanted] : cases) {
    Set(type, text);
    EXPECT_THAT(ReadPicture(), wanted) << type;
    EXPECT_THAT(ReadPdf(), wanted) << type;
  }
}

TEST_F(Barcodes, ReadersLearnOfGS1AndOfKanji) {
  for (const auto& [type, mark] : {std::pair(25, "]C1"), {53, "]d2"}, {54, "]Q3"}}) {
    Set(type, "(01)12345678901231(10)A");
    // The identifiers stand in the full report and not among the bytes, hence the empty options.
    // The second check is about the caption: it keeps the brackets, which are not part of the
    // encoded content.
    EXPECT_THAT(ReadPicture(""), HasSubstr(mark));
    EXPECT_THAT(Calls(), HasSubstr("\"(01)12345678901231(10)A\""));
  }
  Set(51, "单号20240101");
  EXPECT_THAT(ReadPicture(""), HasSubstr("\"单号20240101\""));
  // Under code page 932 these ten characters fit the kanji mode at 13 bits each: 130 bits and 12
  // of header make 142, within the 152 that version 1 holds at its lowest level. As 20 bytes they
  // would take 172.
  report->CodePage = 932;
  Set(51, "点茗点茗点茗点茗点茗");  // as bytes it would need the next version
  barcode.QRCodeVersion = 1;
  EXPECT_THAT(ReadPicture(""), HasSubstr("\"点茗点茗点茗点茗点茗\""));
}

TEST_F(Barcodes, EveryDirectionCanBeRead) {
  Resize(2, 2);
  for (const int type : {15, 24, 50, 51, 52}) {
    for (const auto direction : {zrbdRightToLeft, zrbdTopToBottom, zrbdBottomToTop}) {
      Set(type, "6901234567892");
      barcode.Direction = direction;
      const std::string read = ReadPicture("");
      EXPECT_THAT(read, HasSubstr("\"6901234567892\"")) << type << " " << direction;
      // Readers accept mirrored matrix symbols and still return the right text, so the text alone
      // would not show a symbol drawn the wrong way round.
      EXPECT_THAT(read, testing::Not(HasSubstr("IsMirrored: true")));
    }
  }
}

TEST_F(Barcodes, EveryCharacterHasItsBars) {
  Resize(16, 0.6);
  std::string pairs;
  for (int i = 164; i < 200; ++i) pairs += std::to_string(i).substr(1);
  const std::string plain = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ-. $/+%";
  barcode.CheckSum = 0;
  for (const auto& [type, text] : {std::pair(4, plain),
                                   {6, AsciiFrom(1, 95)},
                                   {8, pairs},
                                   {10, AsciiFrom(1, 64)},
                                   {10, AsciiFrom(65, 127)}}) {
    Set(type, text);
    EXPECT_EQ(ReadPicture(), text) << type;
  }
  const std::string codabar = "0123456789-$:/.+";
  Set(13, codabar);
  EXPECT_THAT(ReadPicture(), AnyOf(codabar, "A" + codabar + "B"));
}

TEST_F(Barcodes, LettersAndDigitsCountHoweverTheyAreTyped) {
  // Full-width forms count as their ASCII counterparts. Types 4 and 9 raise small letters, types
  // 10 and 24 keep them. The label sn: falls away in type 4, which has no colon, but stays in type
  // 24, which can encode one.
  const std::tuple<int, std::string, std::string> cases[] = {
      {4, "a12345", "A12345"},
      {9, "Ａ－ｂ1２－", "A-B12"},
      {10, "ａ1", "a1"},
      {15, "６９０1234567892", "6901234567892"},
      {24, "Ａb－１2", "Ab-12"},
      // What stands before a colon is a label, of which only what the type holds was ever read.
      {4, "sn:12345", "12345"},
      {4, "sn：a-1", "A-1"},
      {9, "单号：１2ab", "12AB"},
      {24, "sn:1", "sn:1"},
      // The bytes of some Chinese characters would be letters.
      {4, "单号　朱镕１2", "12"}};
  barcode.CheckSum = 0;
  for (const auto& [type, text, wanted] : cases) {
    Set(type, text);
    EXPECT_EQ(ReadPicture(), wanted) << type << " " << text;
  }
}

TEST_F(Barcodes, BarsOfWholeDotsStaySoInAPicture) {
  Resize(7.77, 0.5);
  Set(7, "The quick brown fox jumps over the lazy dog, again and again and again");
  // The bar width counts dots of 1/300 inch, and Export draws at 300 DPI too, so a module is
  // exactly 2 pixels. Bars of type 7 are one to four modules wide, which gives the four widths
  // expected below.
  barcode.BarDPI = 300;
  barcode.BarWidth = 2;
  const platform::Bitmap picture = platform::DecodeImage(platform::ReadFile(Export(zretIMG)));
  std::set<std::ptrdiff_t> widths;
  const std::uint32_t *const row = picture.Row(100), *const end = row + picture.Width();
  for (auto* bar = row; (bar = std::find(bar, end, 0xFF000000)) != end;) {
    // The search runs to pure white, so a gray pixel at the right edge of a bar is counted with it
    // and yields a width such as 3, which the expected set lacks.
    const auto* const space = std::find(bar, end, 0xFFFFFFFF);
    widths.insert(space - std::exchange(bar, space));
  }
  EXPECT_THAT(widths, testing::ElementsAre(2, 4, 6, 8));
}

TEST_F(Barcodes, TheBarWidthFollowsTheUnitUnlessItCountsDots) {
  barcode.BarWidth = 0.01;
  report->SetUnit(zrmuCm);
  EXPECT_NEAR(barcode.BarWidth, 0.0254, 1e-9);
  barcode.BarDPI = 300;
  barcode.BarWidth = 2;
  report->SetUnit(zrmuInch);
  EXPECT_EQ(barcode.BarWidth, 2);
}

TEST_F(Barcodes, WhatCannotBeEncodedDrawsNothing) {
  const std::pair<int, std::string> cases[] = {{1, "abc"},
                                               {5, "é"},
                                               {6, "a"},
                                               {7, "\t"},
                                               {13, "1x"},
                                               {24, "单"},
                                               {25, "0112"},
                                               {27, "0"},
                                               {27, std::string(21, '9')},
                                               {40, "1"},
                                               {50, std::string(1900, 'A')},
                                               {51, std::string(7090, '1')},
                                               {53, "(10)设"},
                                               {54, "(1)2"}};
  for (const auto& [type, text] : cases) {
    Set(type, text);
    EXPECT_THAT(Calls(), testing::Not(testing::ContainsRegex("Fill|Draw"))) << type;
  }
}

// --- the encoders alone --------------------------------------------------------------------------

// Gives the rows of modules that zint makes, as texts of 0 and 1.
std::vector<std::string> ZintRows(const std::string& arguments) {
  std::vector<std::string> rows(1);
  for (const char c : Output("zint --dump " + arguments)) {
    if (c == '\n') rows.emplace_back();
    // A hexadecimal digit stands for four modules, A for 1010. Rows are therefore padded to a
    // multiple of four, and callers must ignore what follows the last real module.
    if (std::isxdigit(c))
      rows.back() += std::bitset<4>(std::stoi(std::string(1, c), nullptr, 16)).to_string();
  }
  rows.pop_back();
  return rows;
}

// Gives the bars and spaces of a row as 'n' for narrow and 'w' for any wider one.
std::string Elements(const std::string& row) {
  std::string elements;
  // The row ends at its last dark module, which cuts off zint's padding. For 1011000 the end is 4
  // and the result nnw. The minimum is needed for the last bar, where the search may find no other
  // module and return npos.
  for (std::size_t at = 0, end = row.rfind('1') + 1; at < end;) {
    const std::size_t next = std::min(row.find_first_not_of(row[at], at), end);
    elements += next - std::exchange(at, next) > 1 ? 'w' : 'n';
  }
  return elements;
}

TEST(LinearBarcodes, ThoseThatNoReaderKnowsHaveZintsElements) {
  const std::tuple<int, std::string, std::string> cases[] = {
      {2, "1234567890", "-b 7"},      {3, "1234567890", "-b 2"}, {11, "1234567", "-b 47 --vers 1"},
      {11, "8901", "-b 47 --vers 1"}, {19, "13", "-b 13"},       {19, "14", "-b 13"},
      {20, "52495", "-b 13"},         {20, "90001", "-b 13"}};
  for (const auto& [type, text, options] : cases) {
    std::string elements;
    for (const BarRun& run :
         C1DBarcodeCore{static_cast<ZRBarcodeType>(type), true}.Encode(text).Runs) {
      elements += run.WidthIndex ? 'w' : 'n';
    }
    if (type == 2) elements.pop_back();  // the stop ends with a space
    EXPECT_EQ(elements, Elements(ZintRows(options + " -d " + text).at(0))) << type << " " << text;
  }
}

TEST(LinearBarcodes, BarsOfSeveralHeightsStandAsZintsDo) {
  const auto track = [](int type, const std::string& text, auto isOnTrack) {
    std::string bars;
    for (const BarRun& run :
         C1DBarcodeCore{static_cast<ZRBarcodeType>(type), false}.Encode(text).Runs) {
      if (run.Kind != ModuleKind::Space) bars += isOnTrack(run) ? '1' : '0';
    }
    return bars;
  };
  const auto isUpper = [](BarRun run) {
    return run.Kind == ModuleKind::Bar || run.Kind == ModuleKind::UpperHalfBar;
  };
  const auto zint = [](const std::string& arguments) {
    const auto rows = ZintRows(arguments);
    std::string bars;
    for (std::size_t i = 0; i < rows[0].size(); ++i) {
      // A column dark in either of the first two rows holds a bar; the digit tells whether it
      // reaches the top row. Light columns are gaps and leave no digit.
      if (rows[0][i] == '1' || rows[1][i] == '1') bars += rows[0][i];
    }
    return bars;
  };
  // The encoder takes the check digit as part of its text, while zint adds its own: the digits 1
  // to 9 sum to 45, and 5 completes the 50.
  EXPECT_EQ(track(12, "1234567895", isUpper), zint("-b 40 -d 123456789"));
  EXPECT_EQ(track(12, "000000", isUpper), zint("-b 40 -d 00000"));
  EXPECT_EQ(track(28, "29876543", isUpper), zint("-b 53 -d 29876543"));
  EXPECT_EQ(track(27, "91", [](BarRun run) { return run.WidthIndex > 0; }), "011100");
}

// Reads the modules back from a picture in which each is that many pixels wide and high.
std::string ReadModules(const ModuleGrid& grid, int width, int height) {
  const TemporaryFolder folder;
  std::string picture = "P5 " + std::to_string((grid.Columns + 8) * width) + " " +
                        std::to_string((grid.Rows + 8) * height) + " 255\n";
  for (int y = 0; y < (grid.Rows + 8) * height; ++y) {
    for (int x = -4; x < grid.Columns + 4; ++x) {
      // The division comes before the subtraction because it rounds towards zero: with y starting
      // below zero, the last margin row would fall on row 0.
      const int row = y / height - 4;
      const bool isInside = x >= 0 && x < grid.Columns && row >= 0 && row < grid.Rows;
      picture.append(width, isInside && grid.Dark[row * grid.Columns + x] ? '\0' : '\xFF');
    }
  }
  // The stream is a temporary and closes at the end of this statement, so the file is complete
  // before the reader opens it.
  std::ofstream(folder.path / "a.pgm", std::ios::binary) << picture;
  return Output("ZXingReader -noscale -ispure -format QRCode,PDF417 -bytes '" +
                (folder.path / "a.pgm").string() + "'");
}

// Stretches of digits, capitals, small letters, punctuation and other bytes, in random turns.
std::string MixedText(std::size_t length, std::mt19937& random) {
  const std::string kinds[] = {"0123456789", "ABCXYZ $%:", "abcxyz", ";<@[~!\n,",
                               "\x01\x80\xE8\xFF"};
  std::string text;
  while (text.size() < length) {
    const std::string& kind = kinds[random() % std::size(kinds)];
    // Two stretches in three are short, 0 to 3 characters, the others up to 59, so the encoder
    // meets both frequent changes of mode and long runs.
    for (auto count = random() % 3 ? random() % 4 : random() % 60; count > 0; --count)
      text += kind[random() % kind.size()];
  }
  return text.substr(0, length);
}

TEST(QRCode, EveryVersionAndLevelCanBeRead) {
  std::mt19937 random(1);
  for (int version = 1; version <= 40; ++version) {
    for (int level = 1; level <= 4; ++level) {
      // Three quarters of the data codewords leave room for the mode changes. Version 1 at level 1
      // has 19 of them, which gives 14 characters. Levels count from 1 here, and from 0 in
      // DataCodewords.
      const std::string text =
          MixedText(kQRVersions[version - 1].DataCodewords(level - 1) * 3 / 4, random);
      const ModuleGrid grid = CQRCodeCore{false, false, version, level, 0}.Encode(text);
      ASSERT_EQ(grid.Rows, 4 * version + 17);
      EXPECT_EQ(ReadModules(grid, 2, 2), text) << version << " " << level;
    }
  }
}

TEST(QRCode, ItEqualsZintsWithAnyMaskAndWithTheBest) {
  for (const auto& [version, level] : {std::pair(1, 1), {2, 4}, {7, 2}, {12, 3}}) {
    for (int mask = 0; mask <= 8; ++mask) {
      const ModuleGrid grid = CQRCodeCore{false, false, version, level, mask}.Encode("HELLO WORLD");
      std::string ours, theirs;
      for (const auto dark : grid.Dark) ours += static_cast<char>('0' + dark);
      const std::string options = "-b 58 -d 'HELLO WORLD' --vers " + std::to_string(version) +
                                  " --secure " + std::to_string(level);
      // Mask 0 lets both programs choose the best. The fixed masks count from 1 here and from 0 in
      // zint, hence the subtraction.
      for (const std::string& row :
           ZintRows(options + (mask ? " --mask " + std::to_string(mask - 1) : ""))) {
        // A row of 21 modules arrives padded to 24.
        theirs += row.substr(0, grid.Columns);
      }
      EXPECT_TRUE(ours == theirs) << version << " " << mask;
    }
  }
}

TEST(QRCode, TheSmallestVersionThatHoldsTheTextIsTaken) {
  // Several texts sit at the edge of version 1, whose lowest level holds 152 bits. The letters abc
  // with 30 digits fit by changing mode: 36 bits for the letters and 114 for the digits make 150.
  // A forced version that is too small, or 41, gives no rows.
  const std::tuple<std::string, int, int> cases[] = {
      {std::string(41, '7'), 0, 21},    {std::string(42, '7'), 0, 25},
      {std::string(42, '7'), 1, 0},     {"A1B2C3D4E5F6G7H8I9J0K1L2M", 0, 21},
      {"a1b2c3d4e5f6g7h8i", 0, 21},     {"abc" + std::string(30, '1'), 0, 21},
      {std::string(7089, '7'), 0, 177}, {"1", 41, 0}};
  for (const auto& [text, version, size] : cases) {
    EXPECT_EQ((CQRCodeCore{false, false, version, 1, 1}.Encode(text).Rows), size)
        << text.substr(0, 50);
  }
}

TEST(PDF417, MixedTextsCanBeReadInAnyShape) {
  std::mt19937 random(2);
  const auto choose = [&](int most) {
    return static_cast<int>(random() % 2 ? random() % most : 0);
  };
  for (int i = 0; i < 100; ++i) {
    const std::string text = MixedText(1 + random() % (i % 10 ? 60 : 900), random);
    const CPDF417Core core{choose(100), choose(35), choose(10), false, 0.3};
    EXPECT_EQ(ReadModules(core.Encode(text), 2, 6), text) << i;
  }
}

TEST(PDF417, TheShapeFollowsTheWishesAndTheArea) {
  const std::string text(100, 'A');
  // A wish gives way where the symbol would grow too large: 29 columns by 32 rows are 928
  // codewords, the most the standard allows, although 100 rows and 40 columns were asked for.
  const std::tuple<CPDF417Core, int, int> cases[] = {{{0, 0, 0, false, 1 / 3.0}, 4, 17},
                                                     {{0, 7, 0, true, 1}, 7, 10},
                                                     {{3, 0, 0, false, 1}, 23, 3},
                                                     {{100, 40, 0, false, 1}, 29, 32}};
  for (const auto& [core, columns, rows] : cases) {
    const ModuleGrid grid = core.Encode(text);
    // A codeword is 17 modules wide. Start, stop and the two row indicators add 69; the simple
    // form ends in a bar of one module and lacks the right indicator, so it adds 35. Seven columns
    // give 154.
    EXPECT_EQ(grid.Columns, 17 * columns + (core.IsSimple ? 35 : 69));
    EXPECT_EQ(grid.Rows, rows);
  }
}

}  // namespace
