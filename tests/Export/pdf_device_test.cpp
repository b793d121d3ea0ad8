// What is drawn on a page of a PDF document, seen by another program.
#include <fontconfig/fontconfig.h>
#include <gmock/gmock.h>
#include <zlib.h>

#include "Export/pdf_file.h"
#include "Print/every_operation.h"
#include "Reuse/Draw/CDCDevice.h"
#include "platform/compression/zlib.h"
#include "support/arcs_and_paths.h"
#include "support/folders.h"
#include "support/photo.h"

namespace {

using namespace testing_support;
using platform::Bitmap;

// Both sides are multiples of 8 (38 and 20 squares), so the squares in Difference never reach past
// the edge of a bitmap.
constexpr platform::Size kPage{304, 160};

template <class Draw>
Bitmap Painted(Draw draw) {
  // Opaque white stands for the paper, which is also the ground of the picture made from the PDF.
  Bitmap bitmap(kPage.width, kPage.height, 0xFFFFFFFF);
  platform::DeviceContext context(bitmap);
  ZRReuse::CDCDevice device(context);
  draw(device);
  return bitmap;
}

// The largest difference of a colour, averaged over squares of 8 pixels: programs smooth edges
// and letters each in their way.
int Difference(const Bitmap& a, const Bitmap& b) {
  constexpr int kSide = 8;
  int largest = 0;
  for (int top = 0; top < kPage.height; top += kSide)
    for (int left = 0; left < kPage.width; left += kSide)
      for (const int shift : {0, 8, 16}) {
        // Differences are summed with their signs, so an edge that is only smoothed differently
        // nearly cancels out. A column of 8 pixels that is black in place of white gives 8 * 255 /
        // 64 = 31, which the usual tolerance of 35 lets pass; two such columns give 63 and fail.
        int sum = 0;
        for (int y = top; y < top + kSide; ++y)
          for (int x = left; x < left + kSide; ++x)
            sum += int(a.Row(y)[x] >> shift & 0xFF) - int(b.Row(y)[x] >> shift & 0xFF);
        largest = std::max(largest, std::abs(sum) / (kSide * kSide));
      }
  return largest;
}

template <class Draw>
void ExpectLikeBitmap(Draw draw, int tolerance = 35) {
  // draw runs twice, here on the PDF and below on a bitmap, so it must keep no state between its
  // calls.
  const PdfFile pdf = DrawnPdf(kPage, true, draw);
  EXPECT_TRUE(pdf.IsSound());
  const Bitmap picture = pdf.Picture();
  // Difference reads kPage pixels from both bitmaps. A smaller picture would be read beyond its
  // end, so a wrong size has to leave the function here.
  ASSERT_EQ(picture.Width(), kPage.width);
  ASSERT_EQ(picture.Height(), kPage.height);
  EXPECT_LE(Difference(picture, Painted(draw)), tolerance);
}

TEST(PdfDevice, FiguresAndLinesLookAsOnABitmap) {
  ExpectLikeBitmap(DrawFigures);
  ExpectLikeBitmap([](CDrawDevice& device) {
    const PenSelection pen(device, CPenData{3});
    for (const auto draw : {DrawLineFromArc, DrawLineFromEllipseArc, DrawTwoHalfCircles, DrawRing})
      draw(device);
  });
  ExpectLikeBitmap([](CDrawDevice& device) {
    DrawLinesAndPictures(device);
    device.FillRect({268, 28, 282, 50}, kWhite);  // two pixels, which each program blurs itself
  });
}

TEST(PdfDevice, TextsLookAsOnABitmap) {
  ExpectLikeBitmap([](CDrawDevice& device) {
    DrawTexts(device);
    device.FillRect({240, 80, 262, 104}, kWhite);  // the same two pixels
  });
  // Marks keep to their letters in a widened line.
  ExpectLikeBitmap([](CDrawDevice& device) {
    const FontSelection font(device, FontOf(u"DejaVu Sans", 24));
    device.DrawLayoutLine({u"E\u0301E\u0301E\u0301E", 10, 10, 280});
  });
  // Styles that the font lacks, with rules, at angles and within scaled modes.
  ExpectLikeBitmap([](CDrawDevice& device) {
    // CY counts in ten-thousandths, so 180000 is a size of 18; 700 is the weight of bold.
    platform::FontDescription style{u"AR PL UMing CN", CY{180000}, 700};
    style.italic = style.underline = style.strikethrough = true;
    const FontSelection font(device, Font::Get(style));
    device.DrawLabelText(u"粗斜体 Bold", 10, 10);
    device.DrawRotateText(u"粗斜", 200, 120, 30);
    const ScaledMode mode(device, 2);
    // Without the mode this text would start at 200, below a page of 160 pixels, so it is seen
    // only if the scale applies.
    device.DrawLabelText(u"粗斜体", 20, 200);
  });
}

TEST(PdfDevice, FontsWithCffOutlinesAreEmbeddedEvenWhenTheirFileIsGone) {
  {
    // The folder lives only in this block. Its end deletes the font file, and everything drawn
    // later has to manage with what was loaded before.
    const TemporaryFolder folder;
    std::filesystem::copy(TEST_DATA "/fonts/cff.otf", folder.path);
    FcConfigAppFontAddFile(nullptr,
                           reinterpret_cast<const FcChar8*>((folder.path / "cff.otf").c_str()));
    // Asks for the font while its file still exists. Without this the first use would come after
    // the deletion.
    FontOf(u"Noto Sans CJK JP", 24);
  }
  const auto draw = [](CDrawDevice& device) {
    const FontSelection font(device, FontOf(u"Noto Sans CJK JP", 24));
    // The two strokes look alike but are different characters, the radical U+2F00 and the
    // ideograph U+4E00. A font may draw both with one glyph, yet the text read back below must
    // still tell them apart.
    device.DrawLabelText(u"报表 ⼀一 ABC", 10, 10);
  };
  ExpectLikeBitmap(draw);
  const PdfFile pdf = DrawnPdf(kPage, true, draw);
  // The name that pdffonts gives to embedded CFF outlines in a CID font.
  EXPECT_THAT(pdf.Run("pdffonts $PDF"), testing::HasSubstr("CID Type 0C"));
  EXPECT_EQ(pdf.Text(), "报表 ⼀一 ABC\n");
}

TEST(PdfDevice, AVariableFontIsEmbeddedInTheStyleThatIsDrawn) {
  const char* const file = TEST_DATA "/fonts/variable.ttf";
  FcConfigAppFontAddFile(nullptr, reinterpret_cast<const FcChar8*>(file));
  ExpectLikeBitmap([](CDrawDevice& device) {
    // Both weights come from one font file and stand on the same page, so embedding the file in
    // just one style would draw one of the words wrongly.
    const FontSelection regular(device, FontOf(u"Variable Bars", 24));
    device.DrawLabelText(u"II", 10, 10);
    const FontSelection bold(device, Font::Get({u"Variable Bars", CY{240000}, 700}));
    device.DrawLabelText(u"II", 100, 10);
  });
}

TEST(PdfDevice, ALetterThatIsDrawnAsASignIsFoundAsOne) {
  for (const bool embedsFonts : {false, true}) {
    const PdfFile pdf = DrawnPdf(kPage, embedsFonts, [](CDrawDevice& device) {
      const FontSelection greek(device, FontOf(u"Symbol", 24));
      // In Symbol the letter m is drawn as µ, the code A3 as ≤ and 6C as λ; F06C is that last code
      // moved to the private area. The text of the PDF has to hold the signs that are seen, not
      // the letters that were passed in.
      device.DrawLabelText(u"5 m\u00A3\uF06C", 10, 10);
      const FontSelection ticks(device, FontOf(u"Wingdings", 24));
      device.DrawLabelText(u"\u00FC", 200, 10);
    });
    // The gap between the two texts becomes a number of spaces that depends on pdftotext's layout,
    // so one or more are accepted.
    EXPECT_THAT(pdf.Text(), testing::ContainsRegex("^5 µ≤λ +✓\n$"));
  }
}

TEST(PdfDevice, WhatIsSelectedLastsAsLongAsItsSelection) {
  ExpectLikeBitmap([](CDrawDevice& device) {
    const FontSelection font(device, FontOf(u"AR PL UMing CN", 24));
    // Colours hold red in the lowest byte: 0x0000FF is red, 0x00FF00 green and 0xFF0000 blue.
    const FillColorSelection fill(device, 0x00FF00);
    {
      const TextColorSelection color(device, 0x0000FF);
      device.DrawLabelText(u"红", 10, 10);
    }
    device.Rectangle({60, 10, 100, 50});
    {
      const ClipSelection outer(device, Rect{110, 10, 150, 50});
      // The two clips overlap in {110, 30, 150, 50}. The rectangle drawn below reaches beyond that
      // on every side, so the edges that show come from the clips.
      const ClipSelection inner(device, Rect{100, 30, 200, 100});
      const FillColorSelection other(device, 0xFF0000);
      device.Rectangle({90, 0, 300, 150});
    }
    {
      // Pages within pages are clipped only at their sides.
      const ClipSelection sides(device, Rect{220, -(1 << 30), 280, 1 << 30});
      // The clip cuts the sides to 220 and 280, while top and bottom stay at 70 and 120. Limits as
      // large as 2^30 must not overflow on their way into the PDF.
      device.FillRect({200, 70, 300, 120}, 0x800000);
    }
    // The blocks above have ended, so this is green again and unclipped, and the text after it has
    // its first colour back.
    device.Rectangle({160, 10, 200, 50});
    device.DrawLabelText(u"黑", 210, 10);
    device.MoveViewOrigin(-10, -60);
    device.FillRect({0, 0, 40, 40}, 0x808080);
    const ClipSelection clip(device, Rect{60, 60, 80, 100});  // in pixels of the page
    device.FillRect({0, 0, 400, 400}, 0x808080);
  });
}

TEST(PdfDevice, UnfinishedPathsLeaveNothing) {
  const PdfFile pdf = DrawnPdf(kPage, true, [](CDrawDevice& device) {
    device.MoveTo(10, 10);
    // Neither this arc nor the path below is ever stroked or filled. They must leave no mark, nor
    // half a path in front of the text that would make the document invalid.
    device.AngleArc({50, 50}, 20, 30, 30);
    device.PathOpen = true;
    device.BeginPath();
    device.LineTo(100, 100);
    device.EndPath();
    device.PathOpen = false;
    device.DrawLabelText(u"Text", 10, 10);
  });
  EXPECT_TRUE(pdf.IsSound());
  // No tolerance is needed, since the same program draws both pictures and the pages should be
  // equal.
  EXPECT_EQ(Difference(pdf.Picture(),
                       DrawnPdf(kPage, true,
                                [](CDrawDevice& device) { device.DrawLabelText(u"Text", 10, 10); })
                           .Picture()),
            0);
}

// A picture with quarters of different colours.
std::shared_ptr<const platform::Picture> Quarters(platform::ImageFormat format,
                                                  std::uint32_t lastQuarter) {
  Bitmap bitmap(32, 32, 0xFFFF0000);
  // Red is at the upper left, green below it, blue at the upper right and lastQuarter at the lower
  // right. With no two corners alike, each turn or mirroring is visible.
  for (int y = 0; y < 32; ++y)
    for (int x = 0; x < 32; ++x)
      if (x > 15 || y > 15)
        bitmap.Row(y)[x] = x < 16 ? 0xFF00FF00 : y < 16 ? 0xFF0000FF : lastQuarter;
  return std::make_shared<const platform::Picture>(EncodeImage(bitmap, format));
}

TEST(PdfDevice, PicturesLookAsOnABitmap) {
  const auto jpeg = Quarters(platform::ImageFormat::Jpeg, 0xFF000000);
  const auto png = Quarters(platform::ImageFormat::Png, 0x60404040);  // half transparent
  const auto draw = [&](CDrawDevice& device) {
    // A coloured ground shows where a picture lets it through.
    device.FillRect({0, 0, 304, 80}, 0x80FFFF);
    std::int32_t x = 8;
    // The rounds start at x = 8, 40 and 72, and their second halves 96 further right, so the last
    // picture ends at 200, before the tiles at 208.
    for (const auto rotation : {zrprmNone, zrprmLeft, zrprmFlip}) {
      CPictureFormat format;
      format.RotateMode = rotation;
      device.DrawPicture(jpeg.get(), {x, 8, x + 32, 40}, format);
      device.DrawPicture(png.get(), {x, 48, x + 32, 80}, format);
      format.TransparentMode = zrptmOverlying;
      device.DrawPicture(jpeg.get(), {x + 96, 8, x + 128, 40}, format);
      format.TransparentMode = zrptmBackground;
      device.DrawPicture(png.get(), {x + 96, 48, x + 128, 80}, format);
      x += 32;
    }
    // The box is 48 pixels wide and high and the picture 32, so the tiles at the right and at the
    // bottom are cut.
    CPictureFormat tiles;
    tiles.SizeMode = zrpsmTile;
    device.DrawPicture(png.get(), {208, 8, 256, 56}, tiles);
  };
  ExpectLikeBitmap(draw, 60);  // the other program draws them up to a pixel larger
}

TEST(PdfDevice, PhotosAndScansStandAsOnABitmap) {
  const auto quarters = Quarters(platform::ImageFormat::Jpeg, 0xFF000000);
  Bitmap scan(30, 32, 0xFFFFFFFF);
  // Row y gets y dark pixels from column 2 on. The longest run, in row 27, ends at column 28 and
  // fits the width of 30. The slanted shape would betray a mirrored or turned scan.
  for (int y = 4; y < 28; ++y) std::fill_n(scan.Row(y) + 2, y, 0xFF202020);
  const platform::Picture text(EncodeImage(scan, platform::ImageFormat::Tiff));
  ExpectLikeBitmap([&](CDrawDevice& device) {
    // The orientation values of Exif run from 1 to 8 and cover each turn with and without
    // mirroring.
    for (int orientation = 1; orientation <= 8; ++orientation) {
      const auto photo = std::make_shared<const platform::Picture>(
          WithOrientation(quarters->Bytes(), orientation));
      const std::int32_t x = orientation * 32 - 24;
      CPictureFormat format;
      device.DrawPicture(photo.get(), {x, 8, x + 32, 40}, format);
      // The second row adds a rotation of the control to the one stored in the photo, so their
      // order matters too.
      format.RotateMode = zrprmRight;
      device.DrawPicture(photo.get(), {x, 48, x + 32, 80}, format);
    }
    device.DrawPicture(&text, {8, 88, 38, 120}, {});
  });
}

std::string BigEndian(std::uint32_t number) {
  std::string bytes;
  // The cast keeps the lowest byte: 32 becomes 00 00 00 20.
  for (const int shift : {24, 16, 8, 0}) bytes += static_cast<char>(number >> shift);
  return bytes;
}

std::string PngChunk(std::string content) {
  // content starts with the chunk's type of four letters. The checksum covers the type, but the
  // length does not, hence the - 4 below: IEND has length 0. Content of fewer than four bytes
  // would make that length wrap around.
  const auto sum = crc32_z(0, reinterpret_cast<const Bytef*>(content.data()), content.size());
  return BigEndian(content.size() - 4) + content + BigEndian(sum);
}

// A picture of 32 by 32 pixels, whose rows are all the same.
std::string PngOf(int bits, int colorType, const std::string& row, const std::string& chunks) {
  std::string rows;
  // Each row begins with its filter type, 0 for none. The caller's row must hold exactly 32
  // pixels: 4 bytes at 1 bit, 16 at 4 bits, 32 for greys of 8 bits and 96 for colours.
  for (int y = 0; y < 32; ++y) rows += '\0' + row;
  const std::string head = "IHDR" + BigEndian(32) + BigEndian(32) + char(bits) + char(colorType);
  // The three zeros complete IHDR: compression, filter method and no interlacing. The extra chunks
  // go before IDAT, where PLTE and tRNS have to stand.
  return "\x89PNG\r\n\x1A\n" + PngChunk(head + std::string(3, '\0')) + chunks +
         PngChunk("IDAT" + platform::Deflate(rows)) + PngChunk("IEND");
}

TEST(PdfDevice, PngFilesOfEveryFormLookAsOnABitmap) {
  // The length is given because the literal contains zero bytes, at which it would otherwise end.
  // The entries are red, green and blue.
  const std::string palette = PngChunk("PLTE" + std::string("\xFF\0\0\0\xFF\0\0\0\xFF", 9));
  const std::string halves = std::string(8, '\0') + std::string(8, '\x11');  // in numbers of 4 bits
  const std::string greys = std::string(16, '\x40') + std::string(16, '\xC0');
  std::string colors;
  // Red rises from 0 to 248 while blue falls from 255 to 7, so swapped channels would show.
  for (int x = 0; x < 32; ++x) colors += {char(x * 8), '\x80', char(255 - x * 8)};
  std::string damaged = PngOf(8, 2, colors, {});
  // IEND takes the last 12 bytes and the checksum of IDAT the 4 before them. This byte is
  // therefore the first of the last four in the compressed data, where zlib keeps its own
  // checksum: the pixels are intact, but neither sum fits.
  damaged[damaged.size() - 20] ^= 1;
  // A gAMA of 100000 means a gamma of 1, so the same greys are to be shown differently from those
  // without it. The tRNS chunk has one entry, which makes palette colour 0 translucent and leaves
  // the others opaque.
  const std::string files[] = {
      PngOf(1, 0, std::string("\0\0\xFF\xFF", 4), {}),
      PngOf(8, 0, greys, {}),
      PngOf(8, 0, greys, PngChunk("gAMA" + BigEndian(100000))),
      PngOf(4, 3, halves, palette),
      PngOf(4, 3, halves, palette + PngChunk("tRNS" + std::string(1, '\x40'))),
      PngOf(8, 2, colors, {}),
      damaged,
  };
  ExpectLikeBitmap(
      [&](CDrawDevice& device) {
        std::int32_t x = 8;
        for (const auto& file : files) {
          const auto picture = std::make_shared<const platform::Picture>(file);
          EXPECT_EQ(picture->Size(), (platform::Size{32, 32}));
          device.DrawPicture(picture.get(), {x, 8, x + 32, 40}, {});
          x += 40;
        }
      },
      60);
}

}  // namespace
