// Where pages lie on the paper that comes out of the printer.
#include <fontconfig/fontconfig.h>

#include "Print/Recorders/CzrMetaDevice.h"
#include "Print/Sheets/printed_report.h"
#include "Reuse/Draw/Selections.h"
#include "platform/files/read_file.h"
#include "support/folders.h"

namespace {

using namespace testing_support;
using namespace ZRPrint;

// An upright A4 in pixels of 1/96 inch: 210 / 25.4 * 96 is about 794.
constexpr PageSetupRecord kUpright{.PageWidth = 794, .PageHeight = 1123};
constexpr PageSetupRecord kWide{
    .PageWidth = 1123, .PageHeight = 794, .PaperOrientation = zrpoLandscape};

struct Sheets : PrintedReport {
  // Records drawings as finished pages and makes them the engine's result, so Print uses them like
  // the pages of a preview and the report needs no content.
  void SetPages(int count, const PageSetupRecord& setup, auto draw) {
    const auto pages = std::make_shared<CPageSet>(false);
    pages->Setup = setup;
    CzrMetaDevice device(*pages);
    for (int page = 0; page < count; ++page) {
      draw(device, page);
      device.EndPage(nullptr);
    }
    engine.SetResultPages(pages);
  }

  // Red tells the page, and green marks its top left quarter. The filling is larger than the page,
  // so a page that isn't clipped spoils its neighbours.
  void SetColoredPages(int count, const PageSetupRecord& setup) {
    // Page 3 is filled with 30, its red value, and 0xFF00 adds full green. Blue stays 0, which
    // tells a page from white paper.
    SetPages(count, setup, [&](CDrawDevice& device, int page) {
      device.FillRect({-2000, -2000, 4000, 4000}, page * 10);
      device.FillRect({0, 0, setup.PageWidth / 2, setup.PageHeight / 2}, page * 10 | 0xFF00);
    });
  }

  PdfFile Printed() {
    report->Print(false);
    return PdfFile(server.TakeJobs().at(0).document);
  }

  // Shows the first sheet as rows of letters: "a" for the first page, "A" for its top left quarter.
  std::string PrintedMap(int columns, int rows) {
    const platform::Bitmap paper = Printed().Picture();
    std::string map;
    for (int row = 0; row < rows; ++row, map += ' ') {
      for (int column = 0; column < columns; ++column) {
        // Takes the pixel in the middle of each cell, away from the edges. Red is rounded to the
        // nearest ten: 28 gives (28 + 5) / 10 = 3, the letter d or D.
        const std::uint32_t pixel = paper.Row((2 * row + 1) * paper.Height() / rows /
                                              2)[(2 * column + 1) * paper.Width() / columns / 2];
        map += pixel & 0xFF ? '.' : (pixel & 0xFF00 ? 'A' : 'a') + ((pixel >> 16 & 0xFF) + 5) / 10;
      }
    }
    return map;
  }
};

// A landscape sheet lies on the paper turned clockwise.
TEST_F(Sheets, TakeSeveralPagesInAGrid) {
  // The values 0 and 3 for onASheet count as one page. Two upright pages lie side by side on a
  // turned sheet, so on the paper b is below a. The 17th page falls on a second sheet, which the
  // map leaves out.
  const struct {
    int pages, onASheet;
    PageSetupRecord setup;
    ZRDrawRotation rotation;
    int columns, rows;
    std::string map;
  } cases[] = {
      {2, 1, kUpright, zrprRotate0, 2, 2, "Aa aa "},
      {2, 3, kUpright, zrprRotate0, 2, 2, "Aa aa "},
      {2, 0, kUpright, zrprRotate180, 2, 2, "aa aA "},
      {1, 1, kWide, zrprRotate0, 2, 2, "aA aa "},
      {2, 2, kUpright, zrprRotate0, 2, 4, "aA aa bB bb "},
      {2, 2, kWide, zrprRotate0, 2, 4, "Aa aa Bb bb "},
      {3, 4, kUpright, zrprRotate0, 4, 4, "AaBb aabb Cc.. cc.. "},
      {4, 4, {.PageWidth = 1123, .PageHeight = 794}, zrprRotate270, 4, 4, "aabb AaBb ccdd CcDd "},
      {17, 16, kUpright, zrprRotate0, 8, 8,
       "AaBbCcDd aabbccdd EeFfGgHh eeffgghh IiJjKkLl iijjkkll MmNnOoPp mmnnoopp "},
  };
  for (const auto& [pages, onASheet, setup, rotation, columns, rows, map] : cases) {
    SetColoredPages(pages, setup);
    printer.SetPaperOrientation(setup.PaperOrientation);
    printer.SheetPages = static_cast<ZRSheetPages>(onASheet);
    printer.PrintRotation = rotation;
    EXPECT_EQ(PrintedMap(columns, rows), map);
    EXPECT_EQ(printer.PaperOrientation(), setup.PaperOrientation);
  }
}

TEST_F(Sheets, OfAnotherPaperKeepTheShapeOfThePage) {
  // For its width this page is twice as long as A5, 2.828 against 1.414. It fills the height and
  // half the width, leaving a quarter blank on each side.
  SetColoredPages(1, {.PageWidth = 1000, .PageHeight = 2828});
  printer.SheetPaperSize = zrpkA5;
  EXPECT_EQ(PrintedMap(4, 2), ".Aa. .aa. ");
  EXPECT_NEAR(Printed().Picture().Width(), 560, 1);
  EXPECT_EQ(printer.PaperSize(), zrpkA4);
}

TEST_F(Sheets, ShowPagesAtTheirTrueSizeMovedByTheOffsetsAndInGray) {
  SetPages(1, kUpright, [](CDrawDevice& device, int) {
    device.FillRect({96, 96, 700, 1000}, 0xFF);
  });
  // 1.27 cm are 48 pixels to the right and -0.635 cm are 24 upwards, which moves the rectangle to
  // 144, 72, 748, 976. The points checked lie within two pixels of those edges.
  printer.PrintOffsetX = 1.27;
  printer.PrintOffsetY = -0.635;
  report->MonoPrint = 1;
  const platform::Bitmap paper = Printed().Picture();
  const auto isWhite = [&](int x, int y) { return paper.Row(y)[x] == 0xFFFFFFFF; };
  EXPECT_TRUE(isWhite(142, 500) && !isWhite(145, 500) && !isWhite(746, 500) && isWhite(749, 500));
  EXPECT_TRUE(isWhite(400, 70) && !isWhite(400, 73) && !isWhite(400, 974) && isWhite(400, 977));
  const std::uint32_t pixel = paper.Row(500)[400];
  EXPECT_EQ(pixel & 0xFFFFFF, (pixel & 0xFF) * 0x010101);
}

TEST_F(Sheets, ShowTextsWhoseFontForbidsEmbedding) {
  std::string font = platform::ReadFile(TEST_DATA "/fonts/cff.otf");
  const std::size_t entry = font.find("OS/2");
  // A directory entry holds the tag, a checksum and a four-byte offset, high byte first. Only the
  // two low bytes are read, so the table must begin below 65536.
  const std::size_t table = std::uint8_t(font[entry + 10]) << 8 | std::uint8_t(font[entry + 11]);
  font[table + 9] = 2;  // the licence is restricted
  const TemporaryFolder folder;
  const std::string file = folder.path / "restricted.otf";
  // The temporary stream is closed at the end of this statement, so the file is complete when
  // fontconfig reads it.
  std::ofstream(file) << font;
  FcConfigAppFontAddFile(nullptr, reinterpret_cast<const FcChar8*>(file.c_str()));

  SetPages(1, kUpright, [](CDrawDevice& device, int) {
    const ZRReuse::FontSelection selection(device, Font::Get({u"Noto Sans CJK JP"}));
    device.DrawLabelText(u"ABC", 100, 100);
  });
  const PdfFile printed = Printed();
  EXPECT_EQ(printed.Text(), "ABC\n");
  EXPECT_THAT(printed.Run("pdffonts $PDF"),
              testing::AllOf(testing::ContainsRegex(" no +no "),
                             testing::Not(testing::HasSubstr(" yes "))));
}

// Printers blacken every dot that a bar touches.
TEST_F(Sheets, HaveBarsOfWholeDots) {
  constexpr int kDot = 96;  // in a scaled mode whose factor is the printer's resolution
  printer.SetPrinterName(u"Labels");
  printer.SetPaperSize(ZRDefine::kCustomPaper);
  printer.SetPaperWidth(5.08);
  printer.SetPaperLength(2.54);
  std::string wanted;
  SetPages(1, {.PageWidth = 192, .PageHeight = 96}, [&](CDrawDevice& device, int) {
    device.BeginScaled(203);
    // One inch is 96 * 203 scaled units, so a dot of 1/203 inch is 96. The first bar starts at 20
    // * 203 / 96, about 42.3 dots, so printing has to move the bars onto whole dots.
    for (int bar = 0, left = 20 * 203; bar < 40; ++bar, left += 5 * kDot) {
      device.FillScaledRect({left, 0, left + (bar % 3 + 1) * kDot, 96 * 203}, 0);
      wanted += std::string(bar % 3 + 1, '1') + std::string(4 - bar % 3, '0');
    }
    device.EndScaled();
  });
  // One row across the printable area, with ten pixels for each dot.
  const platform::Bitmap row = Printed().Picture("-r 2030 -x 254 -y 1000 -W 3500 -H 1");
  std::string dots(350, '0');
  for (int x = 0; x < row.Width(); ++x) {
    // One pixel that isn't white blackens its whole dot. A bar lying across the edge of a dot
    // would come out too wide, and the wanted pattern would not be found.
    if (row.Row(0)[x] != 0xFFFFFFFF) dots[x / 10] = '1';
  }
  EXPECT_THAT(dots, testing::HasSubstr('0' + wanted));
}

TEST_F(Sheets, KeepTheBackgroundOfBars) {
  printer.SetPrinterName(u"Labels");
  printer.SetPaperSize(ZRDefine::kCustomPaper);
  printer.SetPaperWidth(5.08);
  printer.SetPaperLength(2.54);
  SetPages(1, {.PageWidth = 192, .PageHeight = 96}, [&](CDrawDevice& device, int) {
    // Red is the low byte here, so this is yellow, which the bitmap holds as 0xFFFFFF00. The bar
    // covers 80 / 2 = 40 to 120 / 2 = 60, so pixel 50 is black and 100 shows the background.
    device.FillRect({0, 0, 192, 96}, 0x00FFFF);
    device.BeginScaled(2);
    device.FillScaledRect({80, 0, 120, 192}, 0);
    device.EndScaled();
  });
  const platform::Bitmap sheet = Printed().Picture();
  EXPECT_EQ(sheet.Row(48)[50], 0xFF000000);
  EXPECT_EQ(sheet.Row(48)[100], 0xFFFFFF00);
}

}  // namespace
