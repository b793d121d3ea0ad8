// Generated pages as pictures.
#include <gmock/gmock.h>

#include "Export/ExportToImage.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Reuse/Messages/CZRException.h"
#include "platform/imaging/image.h"

namespace {

using platform::ImageFormat;
using testing::ElementsAre;

constexpr std::uint32_t kWhite = 0xFFFFFFFF, kBlack = 0xFF000000, kRed = 0xFFFF0000;

// Pages of 60×40 and 30×50, each with a red square at (10, 20).
struct Export {
  ZRPrint::CPageSet pages{false};
  platform::ComPtr<ZRDefine::CZRExportOption> object = ZRDefine::CZRExportOption::Create(zretIMG);
  ZRDefine::CZRE2IMGOption& option = dynamic_cast<ZRDefine::CZRE2IMGOption&>(*object);

  Export() {
    for (const auto& [width, height] : {std::pair{60, 40}, {30, 50}}) {
      pages.Setup.PageWidth = width, pages.Setup.PageHeight = height;
      ZRPrint::CzrMetaDevice device(pages);
      // Drawing colours have red in the lowest byte, so 0x0000FF is the red that decoded pixels
      // hold as 0xFFFF0000.
      device.FillRect({10, 20, 20, 30}, 0x0000FF);
      device.EndPage(nullptr);
    }
  }

  // Answers one string per file. Without part lengths the bytes are a single file; otherwise the
  // files lie one after another, and start moves on by each length: lengths of 3 and 5 give the
  // parts at 0 and 3.
  std::vector<std::string> Run() const {
    ZRReuse::CTaskMemBuffer output;
    ZRExport::ExportToImage(pages, option, output);
    if (output.PartLengths().empty()) return {std::string(output.Bytes())};
    std::vector<std::string> files;
    for (std::size_t start = 0; const std::size_t length : output.PartLengths())
      files.emplace_back(output.Bytes().substr(std::exchange(start, start + length), length));
    return files;
  }
};

bool IsNear(std::uint32_t pixel, std::uint32_t wanted) {  // as far as JPEG keeps it
  // Blue, green and red are compared one by one, each within 25 steps; alpha is left out.
  for (const int shift : {0, 8, 16}) {
    if (std::abs(int(pixel >> shift & 0xFF) - int(wanted >> shift & 0xFF)) > 25) return false;
  }
  return true;
}

TEST(ExportToImage, WritesAFileForEachPage) {
  for (const auto& [type, format] : {std::pair{zreitBMP, ImageFormat::Bmp},
                                     {zreitPNG, ImageFormat::Png},
                                     {zreitJPEG, ImageFormat::Jpeg}}) {
    SCOPED_TRACE(int{type});
    Export run;
    run.option.ImageType = type;
    // This is twice the 96 of the layout: the pages become 120×80 and 60×100, and the square
    // reaches from 20 to 40 across and from 40 to 60 down, so row 50 meets it and row 20 doesn't.
    run.option.DPI = 192;
    const auto files = run.Run();
    ASSERT_EQ(files.size(), 2u);
    for (const std::string& file : files) {
      ASSERT_EQ(platform::RecognizeImage(file), format);
      const auto image = platform::DecodeImage(file);
      EXPECT_EQ(image.Width(), &file == &files[0] ? 120 : 60);
      EXPECT_EQ(image.Height(), &file == &files[0] ? 80 : 100);
      EXPECT_PRED2(IsNear, image.Row(50)[30], kRed);
      EXPECT_PRED2(IsNear, image.Row(20)[30], kWhite);
      EXPECT_PRED2(IsNear, image.Row(0)[30], kBlack) << "the page's frame";
    }
  }
}

TEST(ExportToImage, PutsAllPagesBelowOneAnother) {
  Export run;
  run.option.ImageType = zreitPNG;
  run.option.AllInOne = 1;
  run.option.VertGap = 5;
  run.option.DrawPageBox = 0;
  const auto image = platform::DecodeImage(run.Run().at(0));
  ASSERT_EQ(image.Width(), 60);
  ASSERT_EQ(image.Height(), 40 + 5 + 50);
  std::vector<std::uint32_t> column;  // its changes of colour, from top to bottom
  for (std::int32_t y = 0; y < image.Height(); ++y) {
    if (column.empty() || image.Row(y)[15] != column.back()) column.push_back(image.Row(y)[15]);
  }
  // The column at 15 passes through both squares. The second page begins at 45, below 40 rows and
  // a gap of 5, so the grey stripe is the gap and the second square starts at row 65.
  EXPECT_THAT(column, ElementsAre(kWhite, kRed, kWhite, 0xFF808080, kWhite, kRed, kWhite));
  EXPECT_EQ(image.Row(65)[15], kRed);
  EXPECT_EQ(image.Row(65)[45], kWhite) << "beside the narrow page";
}

// More rows than any device draws on at once.
TEST(ExportToImage, AllInOneHasRoomForManyPages) {
  Export run;
  run.option.ImageType = zreitPNG;
  run.option.AllInOne = 1;
  run.option.DPI = 960;
  // 960 DPI make ten pixels of one, so a page is 10×20000 and both together are 40000 high.
  run.pages.Pages[0].Setup = run.pages.Pages[1].Setup = {.PageWidth = 1, .PageHeight = 2000};
  const std::string file = run.Run().at(0);
  // Bytes 16 to 23 of a PNG file are its width and height, highest byte first: 0x0A is 10 and
  // 0x9C40 is 40000. The length is given because the string has zeros in it.
  EXPECT_EQ(file.substr(16, 8), std::string("\0\0\0\x0A\0\0\x9C\x40", 8)) << "10×40000";
}

TEST(ExportToImage, TiffFilesHoldAllPages) {
  Export run;
  run.option.AllInOne = 1;
  const auto files = run.Run();
  ASSERT_EQ(files.size(), 1u);
  const auto first = platform::DecodeImage(files[0]);
  // A height of 40 is the first page alone; stacked pages would need at least 90.
  EXPECT_EQ(first.Height(), 40);
  EXPECT_EQ(first.Row(25)[15], kRed);
}

TEST(ExportToImage, SaysWhatItCannotWrite) {
  // Answers an empty string when nothing was thrown, so a missing error fails the comparison.
  const auto failure = [](auto change) {
    Export run;
    run.option.ImageType = zreitPNG;
    change(run.option);
    try {
      run.Run();
    } catch (const ZRReuse::CZRException& exception) {
      return exception.Text();
    }
    return std::u16string();
  };
  EXPECT_EQ(failure([](auto& option) { option.ImageType = zreitGIF; }), u"无效的图像类型。");
  const std::u16string ending = u" 像素的图像，请调整导出选项中的分辨率(DPI)或图像类型。";
  EXPECT_EQ(failure([](auto& option) { option.DPI = 0; }), u"无法生成 0×0" + ending);
  // 96000 DPI enlarge the first page of 60×40 a thousandfold.
  EXPECT_EQ(failure([](auto& option) { option.DPI = 96000; }), u"无法生成 60000×40000" + ending);
}

}  // namespace
