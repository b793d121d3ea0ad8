/*
 * Checks what export options answer before a file is written: the defaults of seven types, their
 * file extensions, the permissions of a PDF file, the skipping of the dialog and the names of the
 * files. The tests create an option by its type through CZRExportOption::Create, then look at it
 * through the COM interface or through the members of its class. They share no object and depend
 * on no order; the table of types serves the first one.
 */
#include <gtest/gtest.h>

#include "define/Export/ExportOptions.h"
#include "user_texts.h"

namespace ZRDefine {
namespace {

using platform::QueryFor;

constexpr struct {
  ZRExportType type;
  std::uint32_t extension, description;
  bool hasCells, looksLikePages;
} kTypes[] = {
    {zretXLS, 27032, 27003, true, true},   {zretTXT, 27031, 27000, true, false},
    {zretHTM, 27025, 27002, true, false},  {zretRTF, 27029, 27010, true, true},
    {zretPDF, 27027, 27009, false, false}, {zretCSV, 27023, 27001, true, false},
    {zretIMG, 27030, 27011, false, false},
};

TEST(ExportOptions, EachTypeAnswersAsItselfWithItsDefaults) {
  for (const auto& expected : kTypes) {
    SCOPED_TRACE(expected.type);
    const auto object = CZRExportOption::Create(expected.type);
    const auto option = QueryFor<IZRExportOption>(object.get());
    ASSERT_TRUE(option);
    ZRExportType type{};
    EXPECT_EQ(option->get_ExportType(&type), S_OK);
    EXPECT_EQ(type, expected.type);
    std::uint32_t extension = 1, description = 1;
    EXPECT_EQ(option->_GetFileTextResID(&extension, &description), S_OK);
    EXPECT_EQ(extension, expected.extension);
    EXPECT_EQ(description, expected.description);

    platform::ComPtr<IZRE2CellOption> cells;
    EXPECT_EQ(option->get_AsE2CellOption(cells.Out()), expected.hasCells ? S_OK : E_NOINTERFACE);
    ASSERT_EQ(bool(cells), expected.hasCells);
    VARIANT_BOOL sameAsPrint = 0;
    // Without the cell interface the value stays 0, which is what the table holds for PDF and IMG.
    if (cells) cells->get_SameAsPrint(&sameAsPrint);
    EXPECT_EQ(sameAsPrint, expected.looksLikePages);
  }
}

TEST(ExportOptions, FileTypeFollowsTheFormatChosen) {
  const auto workbook = CZRExportOption::Create(zretXLS);
  dynamic_cast<CZRE2XLSOption&>(*workbook).ToXlsxFormat = -1;
  EXPECT_EQ(workbook->FileTexts().extension, TextId::XlsxExtension);
  const auto image = CZRExportOption::Create(zretIMG);
  dynamic_cast<CZRE2IMGOption&>(*image).ImageType = zreitGIF;
  EXPECT_EQ(image->FileTexts().extension, TextId{});
}

TEST(ExportOptions, PermissionsAreWithdrawnOneByOne) {
  const auto object = CZRExportOption::Create(zretPDF);
  auto& option = dynamic_cast<CZRE2PDFOption&>(*object);
  option.SetDocPermission(zrpdpCopy, 0);
  // Withdrawing one permission must leave the others: Print and Edit still stand after Copy and
  // the value 9 are gone.
  option.SetDocPermission(ZRPDFDocPermission(9), 0);
  EXPECT_TRUE(option.GetDocPermission(zrpdpPrint));
  EXPECT_FALSE(option.GetDocPermission(zrpdpCopy));
  EXPECT_TRUE(option.GetDocPermission(zrpdpEdit));
  EXPECT_FALSE(option.GetDocPermission(ZRPDFDocPermission(9)));
  option.SetDocPermission(zrpdpCopy, -1);
  EXPECT_TRUE(option.GetDocPermission(zrpdpCopy));
}

TEST(ExportOptions, TheDialogIsSkippedOnce) {
  const auto option = CZRExportOption::Create(zretCSV);
  option->AbortShowOptionDlg = 1;
  EXPECT_TRUE(option->ShowOptionDlg());
  // The call has cleared the flag, so it holds for one call and not for the next.
  EXPECT_FALSE(option->AbortShowOptionDlg);
}

TEST(ExportOptions, NameEachFileOfAnExport) {
  // File 0 has the name as given. For pictures the number goes before the extension, and a dot in
  // the folder begins none: /a.b/r becomes /a.b/r_1. With HTM the further files go to the folder
  // img beside the page.
  const struct {
    ZRExportType type;
    std::u16string_view file, second;
  } cases[] = {
      {zretIMG, u"/a.b/r.v1.png", u"/a.b/r.v1_1.png"},
      {zretIMG, u"/a.b/r", u"/a.b/r_1"},
      {zretHTM, u"/a/r.htm", u"/a/img/zrimg1.jpg"},
      {zretHTM, u"r.htm", u"img/zrimg1.jpg"},
  };
  for (const auto& [type, file, second] : cases) {
    const auto option = CZRExportOption::Create(type);
    option->FileName = file;
    EXPECT_EQ(option->NameOfFile(0), file);
    EXPECT_EQ(option->NameOfFile(1), second);
  }
}

}  // namespace
}  // namespace ZRDefine
