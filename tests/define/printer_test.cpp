// The printer of a report, on a computer whose only printer writes files.
#include <gmock/gmock.h>

#include <cstdlib>
#include <fstream>

#include "define/Printer/COptionIni.h"
#include "define/Report/CZRReport.h"
#include "platform/files/read_file.h"
#include "platform/text/encoding.h"
#include "support/temporary_folder.h"

namespace ZRDefine {
namespace {

// Points HOME to a temporary folder, where the PDF files then appear, and CUPS to a server that
// does not exist, so that no printer of the computer is found. The folder is a member and
// therefore exists before the constructor body uses its path.
struct Printing : testing::Test {
  Printing() {
    setenv("HOME", folder.path.c_str(), 1);
    setenv("CUPS_SERVER", "/nowhere", 1);
  }
  const TemporaryFolder folder;
};

TEST_F(Printing, DocumentsBecomeFilesUnderNamesOfTheirOwn) {
  const auto printer = platform::FindPrinter(u"PDF");
  ASSERT_TRUE(printer);
  EXPECT_TRUE(printer->Print("first", {u"Sum 2/3"}));
  // A second document with the same title must not overwrite the first, so it gets -2. The slash
  // cannot be part of a file name and becomes an underscore.
  EXPECT_TRUE(printer->Print("second", {u"Sum 2/3"}));
  EXPECT_EQ(platform::ReadFile(folder.path / "PDF/Sum 2_3.pdf"), "first");
  EXPECT_EQ(platform::ReadFile(folder.path / "PDF/Sum 2_3-2.pdf"), "second");
  // The title takes 300 bytes in UTF-8, more than the 255 that common file systems allow for a
  // name.
  EXPECT_TRUE(printer->Print("a title longer than a file's name", {std::u16string(100, u'账')}));
  EXPECT_FALSE(platform::FindPrinter(u"none"));
}

TEST_F(Printing, ThePaperFollowsTheDesignUntilThePrinterIsAsked) {
  const auto report = CZRReport::Create();
  CZRPrinter& printer = *report->Printer;
  EXPECT_EQ(printer.PaperLength(), 29.7F);
  printer.SetDesignPaperSize(256);
  printer.SetDesignPaperWidth(10);
  printer.SetDesignPaperLength(15.5);
  printer.SetDesignPaperOrientation(zrpoLandscape);
  EXPECT_EQ(printer.PrinterName(), u"PDF");
  EXPECT_EQ(printer.PaperSize(), 256);
  EXPECT_EQ(printer.PaperLength(), 15.5);
  EXPECT_EQ(printer.PaperOrientation(), zrpoLandscape);

  // A setting of the printer's own goes before the design. An unknown name or an empty orientation
  // removes it, and the design's 256 and landscape apply again.
  printer.SetPaperName(u"a5");
  EXPECT_EQ(printer.PaperSize(), zrpkA5);
  EXPECT_EQ(printer.PaperWidth(), 14.8);
  printer.SetPaperName(u"none of them");
  EXPECT_EQ(printer.PaperSize(), 256);
  printer.SetPaperSize(zrpkA3);
  EXPECT_EQ(printer.PaperName(), u"A3");
  printer.SetPaperOrientation({});
  EXPECT_EQ(printer.PaperOrientation(), zrpoLandscape);

  printer.SetDesignPaperSize(zrpkPrinterPaper);
  EXPECT_EQ(printer.PaperName(), u"A3");
  printer.SetPaperWidth(0);
  EXPECT_EQ(printer.PaperWidth(), 21);
  printer.SetCopies(3);
  printer.ResetPrintJob();
  EXPECT_EQ(printer.Copies(), 1);
}

TEST(PrinterTemplate, APaperNamedByItsNumberAloneHasItsSize) {
  const struct {
    std::u16string template_;
    double width, length;
  } cases[] = {
      {u"", 21, 29.7},
      {u"'Unit': 'inch'", 8.27, 11.69},
      {u"'Printer': {'Size': 1}", 21.59, 27.94},
      {u"'Unit': 'inch', 'Printer': {'Size': 1}", 8.5, 11},
      {u"'Unit': 'inch', 'Printer': {'Size': 1, 'Width': 5, 'Height': 6}", 5, 6},
      {u"'Printer': {'Size': 256}", 21, 29.7},
  };
  for (const auto& [template_, width, length] : cases) {
    std::u16string text =
        u"{'Version': '6.8.0.0'" + (template_.empty() ? u"" : u", " + template_) + u"}";
    std::ranges::replace(text, u'\'', u'"');
    const auto report = CZRReport::Create();
    ASSERT_TRUE(report->LoadFromStr(text));
    EXPECT_NEAR(report->Printer->PaperWidth(), width, 0.01) << platform::ToUtf8(text);
    EXPECT_NEAR(report->Printer->PaperLength(), length, 0.01) << platform::ToUtf8(text);
  }
}

TEST(OptionIni, RemembersOffsetsAndTheExportFolderBesideOtherSections) {
  const TemporaryFolder folder;
  const auto file = folder.path / "a/option.ini";
  double x = 7, y = 7;
  {
    COptionIni options(file);
    EXPECT_FALSE(options.GetPrintOffset(u"P", zrmuCm, x, y));
    // A failed lookup leaves the caller's numbers untouched.
    EXPECT_EQ(x, 7);
    options.SetPrintOffset(u"P", zrmuCm, 0.25, -0.5);
    options.SetExportPath(u"/tmp/出口");
  }
  const std::string stored = platform::ReadFile(file);
  // Offsets are stored in thousandths of a centimetre: 0.25 becomes 250.
  EXPECT_EQ(stored, "[PrintOffset]\r\nP\r\n250\r\n-500\r\n\r\n[ExportPath]\r\n/tmp/出口\r\n\r\n");
  std::ofstream(file) << "[Other]\nb\n\nc\n" << stored;
  {
    COptionIni options(file);
    EXPECT_TRUE(options.GetPrintOffset(u"P", zrmuInch, x, y));
    EXPECT_DOUBLE_EQ(y, -0.5 / 2.54);
    EXPECT_EQ(options.GetExportPath(), u"/tmp/出口");
    // Eleven more printers push out P, the oldest entry, while a stays first. Each offset of
    // 0.0005 inch is 0.00127 cm, stored as 1.
    for (char16_t printer = u'a'; printer < u'l'; ++printer) {
      options.SetPrintOffset({&printer, 1}, zrmuInch, 0.0005, 0);
    }
    EXPECT_FALSE(options.GetPrintOffset(u"P", zrmuCm, x, y));
  }
  const std::string last = platform::ReadFile(file);
  EXPECT_THAT(last, testing::StartsWith("[PrintOffset]\r\na\r\n1\r\n0\r\n"));
  // The foreign section survives, but moves behind the known ones and loses its blank line.
  EXPECT_THAT(last, testing::EndsWith("\r\n\r\n[Other]\r\nb\r\nc\r\n"));
}

}  // namespace
}  // namespace ZRDefine
