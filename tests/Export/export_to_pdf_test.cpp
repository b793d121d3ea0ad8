// Generated pages as PDF documents.
#include <gmock/gmock.h>

#include "Export/ExportToPDF.h"
#include "Export/pdf_file.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Print/every_operation.h"
#include "Reuse/Messages/CZRException.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

namespace {

using namespace testing_support;
using testing::AllOf;
using testing::HasSubstr;
using testing::StartsWith;
using ZRExport::ExportToPDF;

struct Export {
  ZRPrint::CPageSet pages{false};
  platform::ComPtr<ZRDefine::CZRExportOption> object = ZRDefine::CZRExportOption::Create(zretPDF);
  ZRDefine::CZRE2PDFOption& option = dynamic_cast<ZRDefine::CZRE2PDFOption&>(*object);

  // At 96 pixels to the inch this is an A4 page of 210 × 297 mm.
  Export() { pages.Setup.PageWidth = 794, pages.Setup.PageHeight = 1123; }

  template <class Draw>
  void AddPage(Draw draw) {
    ZRPrint::CzrMetaDevice device(pages);
    draw(device);
    device.EndPage(nullptr);
  }

  PdfFile Run(std::u16string_view title = {}) const {
    ZRReuse::CTaskMemBuffer output;
    ExportToPDF(pages, title, option, output);
    return PdfFile(output.Bytes());
  }
};

TEST(ExportToPDF, TextsCanBeExtracted) {
  for (const bool embedded : {true, false}) {
    SCOPED_TRACE(embedded);
    // The last ones are in no code page: one that shares its glyph, and one beyond 16 bits.
    const std::u16string text = u"报表 (a\\b) $5 é € ¥ Привет ก 한글 カナ 䶮☑ 一⼀𠀀";
    Export run;
    // Embedding and compression are switched together, so the two rounds cover both ways of
    // writing a font and of writing a stream.
    run.option.FontEmbedding = run.option.Compressed = embedded;
    run.AddPage([&](CDrawDevice& device) {
      std::int32_t y = 10;
      for (const auto& [name, charset] : {std::pair{u"宋体", 134}, {u"Arial", 0}}) {
        // A CY counts ten-thousandths, so 120000 is a size of 12 points.
        const FontSelection font(device, Font::Get({name, CY{120000}, 400, std::int16_t(charset)}));
        device.DrawLabelText(text, 10, y += 50);
      }
      // A style that only the markup names.
      device.DrawMarkupText({u"加<b>粗体</b>字", 0, {}, {}}, {10, 200, 300, 250}, true);
    });
    const PdfFile pdf = run.Run();
    EXPECT_TRUE(pdf.IsSound());
    const std::string line = platform::ToUtf8(text) + "\n";
    // The same line is drawn once per font: it must be the first text of the page and occur again
    // after a line break.
    EXPECT_THAT(pdf.Text(), AllOf(StartsWith(line), HasSubstr("\n" + line), HasSubstr("加粗体字")));
  }
}

TEST(ExportToPDF, NamedFontsAreThoseThatShowTheCharacters) {
  // As the reader lists them; Chinese names are in the ANSI code page.
  const std::string song = "\xCB\xCE\xCC\xE5 CID TrueType \n";
  const struct {
    std::u16string family, text;
    std::string fonts;
  } cases[] = {
      // A host changes the name of the report's font, and leaves its charset.
      {u"Times New Roman", u"Total 合计", "TimesNewRoman,BoldItalic TrueType \n" + song},
      {u"宋体", u"Total ¥ 合计", "CourierNew,BoldItalic TrueType \n" + song},
      {u"Microsoft YaHei", u"Total ¥", "Arial,BoldItalic TrueType \n"},
      {u"宋体", u"合한", song + "WenQuanYiZenHei CID TrueType \n"},  // embedded
  };
  for (const auto& each : cases) {
    Export run;
    run.AddPage([&](CDrawDevice& device) {
      const FontSelection font(device, Font::Get({each.family, CY{120000}, 700, 134, true}));
      device.DrawLabelText(each.text, 10, 10);
    });
    // The two heading lines of pdffonts are skipped, and the cut at + removes the tag in front of
    // the name of an embedded subset. A line without + passes that cut whole. What remains is the
    // name and the type with single blanks between them.
    EXPECT_EQ(run.Run().Run("pdffonts $PDF | tail -n +3 | cut -c1-50 | cut -d+ -f2 | tr -s ' '"),
              each.fonts);
  }
}

TEST(ExportToPDF, LettersOfAChineseFamilyKeepTheirWidthsInAStandardFont) {
  Export run;
  run.AddPage([](CDrawDevice& device) {
    const FontSelection font(device, Font::Get({u"宋体", CY{120000}, 400, 134}));
    device.DrawLabelText(u"WM¥i 合计", 100, 10);
  });
  // Positions are in points: 100 pixels are 75. The four letters take half of the 12 points each,
  // which makes 24, so the word ends at 99.
  EXPECT_THAT(run.Run().Run("pdftotext -bbox $PDF - | grep WM"),
              testing::ContainsRegex("xMin=\"75\\.0.*xMax=\"(99\\.0|98\\.9)"));
}

TEST(ExportToPDF, FillingsThatTouchAreOneRectangle) {
  Export run;
  // Without compression grep finds the operators as text. The squares at 10, 20 and 30 touch and
  // become one rectangle of width 30; the gap from 40 to 50 keeps the last one apart.
  run.option.Compressed = 0;
  run.AddPage([](CDrawDevice& device) {
    for (const int left : {10, 20, 30, 50}) device.FillRect({left, 10, left + 10, 20}, 0x404040);
  });
  EXPECT_EQ(run.Run().Run("grep -a ' re$' $PDF"), "10 10 30 10 re\n50 10 10 10 re\n");
}

TEST(ExportToPDF, ChineseTextKeepsItsStyleInANamedFont) {
  // Answers a checksum of the rendered page, so the comparison is about how the text looks and not
  // about the name of its font in the file.
  const auto picture = [](std::int16_t weight, bool italic) {
    Export run;
    run.AddPage([&](CDrawDevice& device) {
      const FontSelection font(device, Font::Get({u"宋体", CY{240000}, weight, 134, italic}));
      device.DrawLabelText(u"合计", 10, 10);
    });
    return run.Run().Run("pdftoppm -r 48 $PDF | cksum");
  };
  const std::string plain = picture(400, false);
  EXPECT_NE(picture(700, false), plain);
  EXPECT_NE(picture(400, true), plain);
}

TEST(ExportToPDF, FontsHaveTheSizeThatWasAskedFor) {
  Export run;
  run.AddPage([](CDrawDevice& device) {
    const FontSelection font(device, FontOf(u"Arial", 10));  // 13 pixels in the layout
    device.DrawLabelText(u"Total", 10, 10);
  });
  // 10 points at a zoom of 3 are 30. The 13 whole pixels of the layout are 9.75 points and would
  // give about 29.
  EXPECT_THAT(run.Run().Run("pdftohtml -xml -zoom 3 -i -stdout $PDF"), HasSubstr("size=\"30\""));
}

TEST(ExportToPDF, PicturesAreStoredOnce) {
  const std::string file =
      platform::EncodeImage(platform::Bitmap(8, 8, 0xFF00FF00), platform::ImageFormat::Png);
  // The document has three pages in any case, and the first ones show both images. The counts for
  // one and three copies agree only if a repeated image is not stored again.
  const auto countImages = [&](int copies) {
    Export run;
    for (int page = 0; page < 3; ++page) {
      run.AddPage([&](CDrawDevice& device) {
        if (page >= copies) return;
        const platform::Picture picture(file);
        device.DrawPicture(&picture, {10, 10, 30, 30}, {});
        device.DrawSystemImage(zrsiChecked, {40, 10, 60, 30}, {});
      });
    }
    return run.Run().Run("grep -ac '/Subtype /Image' $PDF");
  };
  EXPECT_EQ(countImages(3), countImages(1));
}

// From the left to the right edge of its box, however the font's widths are.
TEST(ExportToPDF, LinesHaveTheExtentThatWasMeasured) {
  Export run;
  run.option.FontEmbedding = 1;
  run.AddPage([](CDrawDevice& device) {
    const FontSelection font(device, FontOf(u"Liberation Serif", 11));
    CTextFormatData format;
    format.TextAlign = zrtaTopJustiy;
    format.FontWidthRatio = 0.8;
    device.DrawFormatText(u"SpreadOverTheWidth", {100, 40, 200, 60}, format, true, false);
  });
  const std::string box = run.Run().Run("pdftotext -bbox $PDF - | grep Spread");
  double left = 0, right = 0;
  // The vertical position is read and dropped, so two values count. The box from 100 to 200 pixels
  // is 75 to 150 points wide on the page.
  ASSERT_EQ(
      std::sscanf(box.c_str(), " <word xMin=\"%lf\" yMin=\"%*f\" xMax=\"%lf\"", &left, &right), 2)
      << box;
  EXPECT_NEAR(left, 75, 0.1);
  EXPECT_NEAR(right, 150, 0.1);
}

TEST(ExportToPDF, PagesStandOnTheBackgroundOfTheirReport) {
  const auto report = ZRDefine::CZRReport::Create();
  const std::string picture =
      platform::EncodeImage(platform::Bitmap(8, 8, 0xFF00FF00), platform::ImageFormat::Png);
  report->LoadBackImageFromMemory(reinterpret_cast<std::uint64_t>(picture.data()),
                                  static_cast<std::int32_t>(picture.size()));
  report->BackImagePrint = 1;
  Export run;
  // AddPage ends its pages without a report, so this one is drawn by hand: EndPage has to get the
  // report with the background.
  ZRPrint::CzrMetaDevice device(run.pages);
  device.FillRect({100, 100, 200, 200}, 0x0000FF);
  device.EndPage(report.get());
  const platform::Bitmap page = run.Run().Picture();
  // This pixel lies outside the drawn square and shows the background; the next one lies inside,
  // where the square covers the picture.
  EXPECT_EQ(page.Row(1000)[700], 0xFF00FF00);
  EXPECT_EQ(page.Row(150)[150], 0xFFFF0000);
}

TEST(ExportToPDF, InformationAndBookmarks) {
  Export run;
  run.AddPage([](CDrawDevice&) {});
  run.AddPage([](CDrawDevice&) {});
  run.option.Author = u"作者 é 😀";
  // The first number is the depth and the second the page, counted from 1. A depth of 2 straight
  // after 0 goes just one step down, so é and the entry of depth 1 behind it become siblings.
  run.pages.Bookmarks = {{0, 1, 100, 20, u"第一章"}, {2, 1, 200, 20, u"é"}, {1, 2, 0, 20, u"😀"}};
  const PdfFile pdf = run.Run(u"");
  EXPECT_TRUE(pdf.IsSound());
  EXPECT_THAT(
      pdf.Run("pdfinfo $PDF"),
      AllOf(HasSubstr("Author:          作者 é 😀\n"), HasSubstr("Title:           \n"),
            HasSubstr("Creator:         ZorbelReport\n"), HasSubstr("Pages:           2\n")));
  EXPECT_THAT(pdf.Run("pdftohtml -xml -i -stdout $PDF"),
              HasSubstr("<outline>\n<item page=\"1\">第一章</item>\n"
                        "<outline>\n<item page=\"1\">é</item>\n<item page=\"2\">😀</item>\n"
                        "</outline>\n</outline>"));
}

TEST(ExportToPDF, PasswordsAndPermissions) {
  constexpr struct {
    const char16_t *owner, *user;
    bool mayCopy;
    bool opensForAll;  // without a password
  } kCases[] = {
      {u"", u"", true, true},           {u"", u"", false, true},
      {u"owner", u"", false, true},     {u"", u"user", true, false},
      {u"same", u"same", false, false}, {u"owner", u"user", false, false},
  };
  for (const auto& [owner, user, mayCopy, opensForAll] : kCases) {
    SCOPED_TRACE(platform::ToUtf8(std::u16string(owner) + u'/' + user));
    Export run;
    run.option.OwnerPassword = owner;
    run.option.UserPassword = user;
    run.option.SetDocPermission(zrpdpCopy, mayCopy);
    run.AddPage([](CDrawDevice& device) { device.DrawLabelText(u"秘密", 10, 10); });
    const PdfFile pdf = run.Run(u"标题");
    EXPECT_EQ(pdf.Run("pdfinfo $PDF").find("Incorrect password") == std::string::npos, opensForAll);
    // The user's password opens it, but leaves the restrictions.
    const std::string password = "-upw '" + platform::ToUtf8(user) + "' ";
    EXPECT_THAT(pdf.Run("pdfinfo " + password + "$PDF"),
                AllOf(HasSubstr("标题"), HasSubstr(mayCopy ? "" : "copy:no")));
    const std::string protection =
        pdf.Run("qpdf --show-encryption --password='" + platform::ToUtf8(user) + "' $PDF");
    // The phrase is there exactly when copying was withdrawn, so taking away zrpdpCopy takes away
    // extraction for accessibility too.
    EXPECT_EQ(protection.find("extract for accessibility: not allowed") == protection.npos,
              mayCopy);
    // A password of either kind or a withdrawn permission is enough for encryption; just the first
    // case has none of them.
    const bool isProtected = !opensForAll || !mayCopy || *owner;
    EXPECT_EQ(protection.find("R = 3\n") != protection.npos, isProtected);  // with keys of 128 bits
    // Reading the text after decryption shows that the content was encrypted with the key that the
    // user's password leads to.
    EXPECT_THAT(pdf.Run("qpdf --decrypt --password='" + platform::ToUtf8(user) +
                        "' $PDF out.pdf && pdftotext out.pdf -"),
                HasSubstr("秘密"));
  }
}

TEST(ExportToPDF, AFailureLeavesTheOutputAlone) {
  const auto expectFailure = [](const Export& run, const std::string& text) {
    ZRReuse::CTaskMemBuffer output;
    // The output holds something before the call, so a file written in part would show.
    output.Assign("old");
    try {
      ExportToPDF(run.pages, {}, run.option, output);
      ADD_FAILURE() << "nothing thrown";
    } catch (const ZRReuse::CZRException& exception) {
      EXPECT_THAT(platform::ToUtf8(exception.Text()), HasSubstr(text));
    }
    EXPECT_EQ(output.Bytes(), "old");
  };
  Export tooSmall;
  // 2 pixels are 0.53 mm, which the message rounds to 0.5.
  tooSmall.pages.Setup.PageWidth = 2;
  tooSmall.AddPage([](CDrawDevice&) {});
  expectFailure(tooSmall, "0.5 × 297.1 毫米");
  Export tooLong;
  // 19200 pixels are 200 inches or 14400 points, the classic upper limit of a PDF page. One pixel
  // more makes 5080.3 mm.
  tooLong.pages.Setup.PageHeight = 19201;
  tooLong.AddPage([](CDrawDevice&) {});
  expectFailure(tooLong, "5080.3 毫米");
  Export noSuchPage;
  noSuchPage.AddPage([](CDrawDevice&) {});
  // The bookmark leads to page 7 of a document that has one page.
  noSuchPage.pages.Bookmarks = {{0, 7, 0, 0, u"lost"}};
  expectFailure(noSuchPage, "0X1067");
  Export password;
  password.option.UserPassword = u"пароль😀";
  expectFailure(password, "UserPassword");
}

// A longer file would be damaged.
TEST(ExportToPDF, ADocumentEndsBeforeItGrowsTooLarge) {
  // Another text in the same exception gives false, and exceptions of other types leave the
  // lambda, so true stands for this one limit.
  const auto isRefused = [](auto work) {
    try {
      work();
      return false;
    } catch (const ZRReuse::CZRException& exception) {
      return exception.Text() == ZRReuse::GetLangString(TextId::PdfTooLarge);
    }
  };
  const std::string photo =
      platform::EncodeImage(platform::Bitmap(64, 64), platform::ImageFormat::Jpeg);
  // The limit is the size of two and a half photos: two fit and the third is refused.
  ZRExport::CPDFDocument document(true, photo.size() * 5 / 2);
  EXPECT_TRUE(document.AddJpeg(photo));
  EXPECT_TRUE(document.AddJpeg(photo));
  EXPECT_TRUE(isRefused([&] { document.AddJpeg(photo); }));

  // The photo fits with 10 bytes to spare, so adding it works, and Save fails on what a PDF file
  // needs besides. The output must then still be empty.
  ZRExport::CPDFDocument fullDocument(
      true, photo.size() + 10);  // There is no room for what is around it.
  fullDocument.AddJpeg(photo);
  ZRReuse::CTaskMemBuffer output;
  EXPECT_TRUE(isRefused([&] { fullDocument.Save(output); }));
  EXPECT_TRUE(output.Bytes().empty());
}

}  // namespace
