/*
 * Encodes small bitmaps or builds files byte by byte, then checks what the decoder makes of them:
 * pixels, orientation, limits and damage. Pixels are 32-bit numbers with alpha in the top byte,
 * then red, green and blue. Helpers turn bitmaps into plain lists of colours that can be compared
 * at once. Random data comes from a generator with a fixed seed, so a failure repeats.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
// The library's header needs the ones above.
#include <jpeglib.h>
#include <zlib.h>

#include <cmath>
#include <cstring>
#include <random>

#include "platform/files/read_file.h"
#include "platform/graphics/device_context.h"
#include "platform/imaging/image_head.h"
#include "platform/imaging/picture.h"
#include "support/folders.h"
#include "support/photo.h"

namespace {

using namespace std::string_view_literals;
using platform::Bitmap;
using platform::ImageFormat;
using platform::Turn;

constexpr std::uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF,
                        kWhite = 0xFFFFFFFF, kClear = 0;

// The first row sets the width, so there must be one, and no other may be longer or it would be
// copied past its end. The class of the same name is written platform::Picture here to keep the
// two apart.
Bitmap Picture(std::initializer_list<std::initializer_list<std::uint32_t>> rows) {
  Bitmap bitmap(static_cast<int>(rows.begin()->size()), static_cast<int>(rows.size()));
  int y = 0;
  for (const auto& row : rows) std::copy(row.begin(), row.end(), bitmap.Row(y++));
  return bitmap;
}

std::vector<std::uint32_t> PixelsOf(const Bitmap& bitmap) {
  // The row after the last serves as the end of the pixels, which relies on rows that follow each
  // other without gaps.
  return {bitmap.Row(0), bitmap.Row(bitmap.Height())};
}

constexpr ImageFormat kWritten[] = {ImageFormat::Bmp, ImageFormat::Gif, ImageFormat::Jpeg,
                                    ImageFormat::Png, ImageFormat::Tiff};

TEST(Images, ComeBackFromEveryFormat) {
  const Bitmap picture = Picture({{kRed, kGreen, kClear}, {kWhite, kBlue, kRed}});
  // Only PNG brings the clear pixel back; the other formats compared here have white in its place.
  const Bitmap onWhite = Picture({{kRed, kGreen, kWhite}, {kWhite, kBlue, kRed}});
  for (const ImageFormat format : kWritten) {
    const std::string file = EncodeImage(picture, format);
    EXPECT_EQ(platform::RecognizeImage(file), format);
    const Bitmap read = platform::DecodeImage(file);
    ASSERT_EQ(read.Width(), 3) << int(format);
    ASSERT_EQ(read.Height(), 2);
    if (format == ImageFormat::Jpeg) continue;  // loses colours
    EXPECT_EQ(PixelsOf(read), PixelsOf(format == ImageFormat::Png ? picture : onWhite))
        << int(format);
  }
}

TEST(Images, JpegKeepsPlainAreasAndResolution) {
  Bitmap picture(16, 16, kRed);
  picture.DotsPerInch = 300;
  const std::string file = EncodeImage(picture, ImageFormat::Jpeg);
  // The bytes follow the JFIF mark and version: unit 1 for inches, then 0x012C, which is 300,
  // across and down.
  EXPECT_EQ(file.substr(13, 5), "\1\1\x2C\1\x2C"sv);  // 300 dots per inch
  const std::uint32_t pixel = platform::DecodeImage(file).Row(8)[8];
  EXPECT_GT(pixel >> 16 & 0xFF, 250u);
  // Green sits above blue in these 16 bits, so the bound holds green below 5 and says nothing of
  // blue.
  EXPECT_LT(pixel & 0xFFFF, 0x0500u);
}

TEST(Images, GifReducesManyColours) {
  Bitmap picture(40, 40);
  // Gives 1600 different colours where a GIF's palette holds 256. The last pixel is 39 * 6 = 234
  // in red and green, which the reduced palette must match within 16.
  for (int y = 0; y < 40; ++y)
    for (int x = 0; x < 40; ++x) picture.Row(y)[x] = 0xFF000000 | (x * 6) << 16 | (y * 6) << 8;
  const Bitmap read = platform::DecodeImage(EncodeImage(picture, ImageFormat::Gif));
  const std::uint32_t corner = read.Row(39)[39];
  EXPECT_NEAR(corner >> 16 & 0xFF, 234, 16);
  EXPECT_NEAR(corner >> 8 & 0xFF, 234, 16);
}

std::string Bytes(std::initializer_list<std::string_view> parts) {
  std::string bytes;
  for (const std::string_view part : parts) bytes += part;
  return bytes;
}

// Files as other programs write them: header, palette, pixels.
TEST(Images, OldBitmapFormsAreRead) {
  // Palette entries are stored as blue, green, red and a spare byte, so index 0 is red and index 1
  // is green.
  const std::string_view twoColors = "\0\0\xFF\0\0\xFF\0\0"sv;  // red, green
  // Builds the 40-byte info header. The 2 near its end is the number of colours used, so the
  // palette has two entries even at 4 or 8 bits a pixel.
  const auto info = [](std::string_view size, char bits, char compression) {
    return Bytes({"\x28\0\0\0"sv,
                  size,
                  "\1\0"sv,
                  {&bits, 1},
                  "\0"sv,
                  {&compression, 1},
                  "\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\2\0\0\0\0\0\0\0"sv});
  };
  // The file header leaves the offset of the pixels at zero, so they have to be found right behind
  // the palette.
  const auto file = [](const std::string& rest) {
    return Bytes({"BM\0\0\0\0\0\0\0\0\0\0\0\0"sv, rest});
  };
  // The second height is -2, which means that the rows are stored from the top down.
  const std::string_view size3x2 = "\3\0\0\0\2\0\0\0"sv,
                         size3x2TopDown = "\3\0\0\0\xFE\xFF\xFF\xFF"sv;

  // Rows are stored from the bottom up and filled to four bytes. 0x40 is 010, the lower row of
  // red, green, red; 0x80 is 100, the upper one.
  const std::string oneBit =
      file(Bytes({info(size3x2, 1, 0), twoColors, "\x40\0\0\0\x80\0\0\0"sv}));
  EXPECT_EQ(PixelsOf(platform::DecodeImage(oneBit)),
            PixelsOf(Picture({{kGreen, kRed, kRed}, {kRed, kGreen, kRed}})));

  // Each half byte is a pixel: 01 0 gives red, green, red for the first row, and 10 1 the opposite
  // for the second.
  const std::string topDown =
      file(Bytes({info(size3x2TopDown, 4, 0), twoColors, "\x01\0\0\0\x10\x10\0\0"sv}));
  EXPECT_EQ(PixelsOf(platform::DecodeImage(topDown)),
            PixelsOf(Picture({{kRed, kGreen, kRed}, {kGreen, kRed, kGreen}})));

  // A run, the end of its row, three single pixels, the end.
  const std::string runs =
      file(Bytes({info(size3x2, 8, 1), twoColors, "\3\1\0\0\0\3\0\1\0\0\0\1"sv}));
  EXPECT_EQ(PixelsOf(platform::DecodeImage(runs)),
            PixelsOf(Picture({{kRed, kGreen, kRed}, {kGreen, kGreen, kGreen}})));
}

TEST(Images, IconsTakeTheirLargestPictureAndItsMask) {
  // The directory takes 6 + 2 * 16 = 38 bytes, so the first picture starts at 0x26 and, being 48
  // bytes long, puts the second at 0x56. Changing the length of either one means changing these
  // numbers.
  const std::string_view entries =
      "\0\0\1\0\2\0"
      "\1\1\0\0\1\0\x18\0\x30\0\0\0\x26\0\0\0"
      "\2\1\0\0\1\0\x18\0\x34\0\0\0\x56\0\0\0"sv;
  const std::string_view small =
      "\x28\0\0\0\1\0\0\0\2\0\0\0\1\0\x18\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0"
      "\xFF\xFF\xFF\0\0\0\0\0"sv;
  // The header says a height of 2 for one row, because the mask counts as a second half. The mask
  // byte 0x40 is 01, which clears the second pixel although its colour is green.
  const std::string_view large =
      "\x28\0\0\0\2\0\0\0\2\0\0\0\1\0\x18\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0"
      "\0\0\xFF\0\xFF\0\0\0\x40\0\0\0"sv;
  EXPECT_EQ(PixelsOf(platform::DecodeImage(Bytes({entries, small, large}))),
            PixelsOf(Picture({{kRed, kClear}})));
}

TEST(Images, ACutGifShowsTheRowsItHas) {
  Bitmap picture(200, 200);
  // Random pixels hardly compress, so file length follows the number of rows and half the file
  // holds about 100 of them. The checks stop at row 50 and start again at 150 to leave room on
  // both sides.
  std::mt19937 random(1);
  for (int y = 0; y < 200; ++y)
    for (int x = 0; x < 200; ++x) picture.Row(y)[x] = random() % 2 ? kRed : kBlue;
  const std::string file = EncodeImage(picture, ImageFormat::Gif);
  const Bitmap read = platform::DecodeImage(file.substr(0, file.size() / 2));
  ASSERT_EQ(read.Height(), 200);
  EXPECT_TRUE(std::equal(read.Row(0), read.Row(50), picture.Row(0)));
  // Rows that were cut off stay clear, and the bitmap keeps its full height.
  EXPECT_EQ(std::count(read.Row(150), read.Row(200), kClear), 50 * 200);
}

TEST(Images, BrokenFilesDoNoHarm) {
  Bitmap picture(24, 20, kBlue);
  std::mt19937 random(1);
  std::vector<std::string> files;
  for (const ImageFormat format : kWritten) files.push_back(EncodeImage(picture, format));
  // Adds a file with orientation data, so that its reading meets damage too.
  files.push_back(testing_support::WithOrientation(EncodeImage(picture, ImageFormat::Jpeg), 6));
  for (const std::string& file : files) {
    // The step grows with the length: the first bytes are cut one at a time, later ones more
    // coarsely. Here and below the result doesn't matter, only that the decoder returns.
    for (std::size_t length = 0; length < file.size(); length += 1 + length / 16)
      platform::DecodeImage(file.substr(0, length));
    for (int i = 0; i < 300; ++i) {
      std::string changed = file;
      for (int k = 0; k < 3; ++k) changed[random() % changed.size()] = static_cast<char>(random());
      platform::DecodeImage(changed);
    }
  }
  EXPECT_TRUE(platform::DecodeImage("BM").IsEmpty());
  EXPECT_TRUE(platform::DecodeImage("no picture").IsEmpty());
}

TEST(Images, Turn) {
  const Bitmap picture = Picture({{kRed, kGreen, kBlue}, {kWhite, kClear, kRed}});
  // Left is a quarter turn against the clock: the right column, blue over red, becomes the top
  // row. Flip swaps top and bottom, Mirror swaps left and right.
  EXPECT_EQ(PixelsOf(Turned(picture, Turn::Left)),
            PixelsOf(Picture({{kBlue, kRed}, {kGreen, kClear}, {kRed, kWhite}})));
  EXPECT_EQ(PixelsOf(Turned(picture, Turn::Right)),
            PixelsOf(Picture({{kWhite, kRed}, {kClear, kGreen}, {kRed, kBlue}})));
  EXPECT_EQ(PixelsOf(Turned(picture, Turn::Flip)),
            PixelsOf(Picture({{kWhite, kClear, kRed}, {kRed, kGreen, kBlue}})));
  EXPECT_EQ(PixelsOf(Turned(picture, Turn::Mirror)),
            PixelsOf(Picture({{kBlue, kGreen, kRed}, {kRed, kClear, kWhite}})));
}

// A grey picture that is stored in a scan for each frequency of so many of its channels.
std::string JpegOfManyScans(int channels) {
  jpeg_compress_struct writer;
  jpeg_error_mgr errors;
  writer.err = jpeg_std_error(&errors);
  jpeg_create_compress(&writer);
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  // The library allocates the buffer and sets both variables; the buffer is freed by the caller at
  // the end.
  jpeg_mem_dest(&writer, &bytes, &size);
  writer.image_width = writer.image_height = 16;
  writer.input_components = 3;
  writer.in_color_space = JCS_RGB;
  jpeg_set_defaults(&writer);
  // The first scan holds the lowest frequency of all three channels. Each channel asked for adds
  // 63 more, so 1 gives 64 scans and 3 give 190.
  std::vector<jpeg_scan_info> scans{{3, {0, 1, 2, 0}, 0, 0, 0, 0}};
  for (int channel = 0; channel < channels; ++channel)
    for (int frequency = 1; frequency < 64; ++frequency)
      scans.push_back({1, {channel, 0, 0, 0}, frequency, frequency, 0, 0});
  // Has to come after jpeg_set_defaults, which clears it. The library keeps the pointer, so the
  // vector must not grow or go away before the compression ends.
  writer.scan_info = scans.data();
  writer.num_scans = static_cast<int>(scans.size());
  jpeg_start_compress(&writer, TRUE);
  std::vector<unsigned char> row(16 * 3, 0x40);
  for (JSAMPROW rows = row.data(); writer.next_scanline < 16;)
    jpeg_write_scanlines(&writer, &rows, 1);
  jpeg_finish_compress(&writer);
  // Pointer and size are final only once jpeg_finish_compress has run.
  std::string file(reinterpret_cast<char*>(bytes), size);
  jpeg_destroy_compress(&writer);
  std::free(bytes);
  return file;
}

TEST(Images, AJpegOfHundredsOfScansIsGivenUp) {
  // 64 scans still decode to the grey that was written. With 190 the bitmap keeps its size but is
  // white, not empty.
  EXPECT_EQ(platform::DecodeImage(JpegOfManyScans(1)).Row(8)[8], 0xFF404040);
  EXPECT_EQ(platform::DecodeImage(JpegOfManyScans(3)).Row(8)[8], kWhite);
}

TEST(Images, PhotosThatAreReducedAsTheyAreDecodedLookTheSame) {
  Bitmap photo(1600, 1200);
  for (int y = 0; y < photo.Height(); ++y) {
    for (int x = 0; x < photo.Width(); ++x) {
      const auto wave = [&](double length) {
        // Stays between 28 and 228, so no channel is clipped. The three lengths give red, green
        // and blue detail of different fineness.
        return std::uint32_t(128 + 100 * std::sin(x / length) * std::cos(y / length / 2));
      };
      photo.Row(y)[x] = 0xFF000000 | wave(40) << 16 | wave(9) << 8 | wave(200);
    }
  }
  const platform::Picture picture(EncodeImage(photo, ImageFormat::Jpeg));
  // The sizes are a little under a half, exactly a quarter and about a twelfth of the photo, so
  // the decoder can reduce by different steps. The expected picture is decoded in full and reduced
  // only when drawn.
  for (const platform::Size size : {platform::Size{790, 590}, {400, 300}, {130, 97}}) {
    Bitmap expected(size.width, size.height);
    platform::DeviceContext(expected).DrawBitmap(platform::DecodeImage(picture.Bytes()),
                                                 {0, 0, size.width, size.height},
                                                 platform::Blend::Over);
    const auto pixels = picture.PixelsFor(size, {});
    int largest = 0;
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x)
        for (const int shift : {0, 8, 16})
          largest = std::max(largest, std::abs(int(pixels->Row(y)[x] >> shift & 0xFF) -
                                               int(expected.Row(y)[x] >> shift & 0xFF)));
    // The largest difference in any colour of any pixel may be 3 of 255; alpha is not compared.
    EXPECT_LE(largest, 3) << size.width;
  }
}

TEST(Images, InterlacedPngOf16BitsHasEveryRow) {
  const Bitmap read =
      platform::DecodeImage(platform::ReadFile(TEST_DATA "/pictures/interlaced16.png"));
  ASSERT_EQ(read.Height(), 8);
  // Each pixel is 4 lighter than the one before, from black up to 0xFCFCFC at index 63.
  for (std::uint32_t i = 0; i < 64; ++i) EXPECT_EQ(read.Row(0)[i], 0xFF000000 + i * 0x040404) << i;
}

// The corners of a picture that is stored red and green above blue and white, for each orientation.
const std::vector<std::uint32_t> kShownCorners[] = {
    {kRed, kGreen, kBlue, kWhite}, {kGreen, kRed, kWhite, kBlue}, {kWhite, kBlue, kGreen, kRed},
    {kBlue, kWhite, kRed, kGreen}, {kRed, kBlue, kGreen, kWhite}, {kBlue, kRed, kWhite, kGreen},
    {kWhite, kGreen, kBlue, kRed}, {kGreen, kWhite, kRed, kBlue}};

TEST(Images, TiffStandsAsItsOrientationSays) {
  std::string file = EncodeImage(Picture({{kRed, kGreen}, {kBlue, kWhite}}), ImageFormat::Tiff);
  // The entry for the unit of the resolution becomes the one for the orientation.
  const std::size_t entry = file.find("\x28\x01\x03\0\x01\0\0\0"sv);
  ASSERT_NE(entry, file.npos);
  // Tags are stored low byte first, so this turns 0x0128 into 0x0112. Type and count can stay, as
  // both entries hold one short number.
  file[entry] = 0x12;
  for (int orientation = 1; orientation <= 8; ++orientation) {
    // The value follows 2 bytes of tag, 2 of type and 4 of count.
    file[entry + 8] = static_cast<char>(orientation);
    EXPECT_EQ(PixelsOf(platform::DecodeImage(file)), kShownCorners[orientation - 1]) << orientation;
  }
}

// The colours in the middle of each quarter, without what the format has lost of them.
std::vector<std::uint32_t> CornersOf(const Bitmap& bitmap) {
  std::vector<std::uint32_t> corners;
  // The points lie well inside each quarter, away from the edges where colours blend.
  for (const int y : {bitmap.Height() / 4, bitmap.Height() * 3 / 4}) {
    for (const int x : {bitmap.Width() / 4, bitmap.Width() * 3 / 4}) {
      std::uint32_t color = 0xFF000000;
      for (const int shift : {0, 8, 16})
        if (bitmap.Row(y)[x] >> shift & 0x80) color |= 0xFFu << shift;
      corners.push_back(color);
    }
  }
  return corners;
}

TEST(Images, PhotosStandUprightInEverySize) {
  Bitmap stored(320, 160);
  for (int y = 0; y < 160; ++y)
    for (int x = 0; x < 320; ++x)
      stored.Row(y)[x] = y < 80 ? (x < 160 ? kRed : kGreen) : (x < 160 ? kBlue : kWhite);
  for (int orientation = 1; orientation <= 8; ++orientation) {
    SCOPED_TRACE(orientation);
    const platform::Picture photo(testing_support::WithOrientation(
        EncodeImage(stored, ImageFormat::Jpeg), orientation, orientation % 2));
    // Orientations 5 to 8 swap width and height.
    const bool liesOnSide = orientation > 4;
    EXPECT_EQ(photo.Size(), liesOnSide ? (platform::Size{160, 320}) : (platform::Size{320, 160}));
    const auto& corners = kShownCorners[orientation - 1];
    EXPECT_EQ(CornersOf(*photo.Pixels()), corners);
    // The small size goes through the reduced decoding, which has to turn the picture as well.
    EXPECT_EQ(CornersOf(*photo.PixelsFor({30, 20}, {})), corners);

    std::string asStored = photo.Bytes();
    // Changes the bytes so that decoding them shows the stored layout, whatever orientation the
    // photo had.
    platform::KeepAsStored(asStored);
    EXPECT_EQ(CornersOf(platform::DecodeImage(asStored)), kShownCorners[0]);
  }
}

TEST(Images, AnImageBeyondTheLimitsIsKnownFromItsHead) {
  std::string png = EncodeImage(Bitmap(1, 1, kRed), ImageFormat::Png);
  // Width and height start at byte 16, after the signature, the length and the name of the first
  // chunk, each with the high byte first.
  png.replace(16, 8, "\0\0\x40\0\0\0\x40\0"sv);  // 16,384 by 16,384
  // The checksum covers the 4 bytes of the chunk's name and its 13 of data, and stands right
  // behind them at byte 29. Without a new one the file would be damaged, not just too large.
  const auto sum = crc32_z(0, reinterpret_cast<const Bytef*>(png.data()) + 12, 17);
  for (int i = 0; i < 4; ++i) png[29 + i] = static_cast<char>(sum >> (24 - 8 * i));
  EXPECT_TRUE(platform::IsTooLarge(png));
  EXPECT_EQ(platform::Picture(png).Format(), ImageFormat::Unknown);
  // Twenty bytes end after the width, so the size is not known yet and the answer is no.
  EXPECT_FALSE(platform::IsTooLarge(png.substr(0, 20)));
}

// Scientific programs write such files. Their size says nothing, for there are no colours to show.
TEST(Images, ATiffOfFloatingPointNumbersIsNoPicture) {
  std::string file = EncodeImage(Bitmap(8, 8, kRed), ImageFormat::Tiff);
  // The entry for the unit of the resolution becomes the one for the format of the numbers.
  const std::size_t entry = file.find("\x28\x01\x03\0\x01\0\0\0"sv);
  ASSERT_NE(entry, file.npos);
  // Tag 0x0153 tells the format of the samples, and its value 3 means floating point.
  file.replace(entry, 2, "\x53\x01"sv);
  file[entry + 8] = 3;
  const platform::Picture picture(file);
  // Either outcome is allowed as long as they agree: the width is zero exactly when there are no
  // pixels.
  EXPECT_EQ(picture.Size().width == 0, picture.Pixels()->IsEmpty());
}

// Follows the directories of the file from one page to the next.
TEST(Images, TiffHoldsEveryPage) {
  const std::string file = platform::EncodeTiff(
      2, [](std::size_t page) { return page == 0 ? Bitmap(5, 5, kRed) : Bitmap(6, 4, kBlue); });
  // Copies into the low bytes of a zeroed number, which works for 2 or 4 bytes where both file and
  // machine put the low byte first.
  const auto number = [&](std::size_t position, std::size_t size) {
    std::uint32_t value = 0;
    std::memcpy(&value, file.data() + position, size);
    return value;
  };
  int pages = 0;
  // The offset of the first directory is at byte 4. Each directory has a 2-byte count, 12 bytes
  // for each entry and then the offset of the next one, where zero ends the chain.
  for (std::uint32_t next = number(4, 4); next; ++pages)
    next = number(next + 2 + 12 * number(next, 2), 4);
  EXPECT_EQ(pages, 2);
}

}  // namespace
