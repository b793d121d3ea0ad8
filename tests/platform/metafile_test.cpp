/*
 * Checks how Picture reads, sizes and paints EMF and WMF metafiles, judging by single pixels of
 * the result. One test loads drawings from the test data, while others build EMF files in memory,
 * where Emf() turns lists of numbers into records behind a fixed header. PixelAt() takes places in
 * the picture's own units, so the tests do not depend on the resolution that Picture chooses. The
 * last tests feed it excessive work and damaged bytes.
 */
#include <gtest/gtest.h>

#include <bit>
#include <fstream>
#include <random>

#include "platform/imaging/picture.h"
#include "support/folders.h"

namespace {

using platform::ImageFormat;
using platform::Picture;

constexpr std::uint32_t kWhite = 0xFFFFFFFF, kBlack = 0xFF000000, kClear = 0;
constexpr std::size_t kPlaceableHeader = 22;

std::string File(const std::string& name) {
  std::ifstream file(TEST_DATA "/pictures/" + name, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// In a picture that is taken to be so wide.
std::uint32_t PixelAt(const Picture& picture, double width, double x, double y) {
  // One scale serves both directions, so pixels must be square. With 720 pixels for a width of 240
  // the scale is 3, and the place (10, 60) is read from column 30 of row 180.
  const double scale = picture.Pixels()->Width() / width;
  return picture.Pixels()->Row(int(y * scale))[int(x * scale)];
}

TEST(Metafiles, ShowWhatAnotherProgramDrew) {
  const struct {
    std::string bytes;
    ImageFormat format;
    int width;
  } kFiles[] = {{File("seal.emf"), ImageFormat::Emf, 240},
                {File("seal.wmf"), ImageFormat::Wmf, 240},
                {File("seal.wmf").substr(kPlaceableHeader), ImageFormat::Wmf, 1024}};
  const struct {
    const char* what;
    double x, y;
    std::uint32_t pixel;
  } kPlaces[] = {{"ring", 10, 60, 0xFFC00000},           {"in the ring", 25, 70, kClear},
                 {"star's tip", 60, 40, 0xFFC00000},     {"star's middle", 60, 60, kClear},
                 {"box", 155, 30, 0xFF0060C0},           {"its edge", 155, 10, kBlack},
                 {"its corner", 130, 10, kClear},        {"bitmap's top", 198, 18, 0xFFFF0000},
                 {"bitmap's foot", 222, 42, 0xFFFFC800}, {"curve", 172.5, 80, 0xFF008000},
                 {"stem of H", 14, 130, 0xFF0060C0},     {"within H", 20, 128, kClear}};
  for (const auto& [bytes, format, width] : kFiles) {
    SCOPED_TRACE(bytes.size());
    const Picture picture(bytes);
    ASSERT_EQ(picture.Format(), format);
    EXPECT_NEAR(picture.Size().width, width, 2);
    EXPECT_NEAR(picture.Size().height, width * 2 / 3, 2);
    EXPECT_GT(picture.Pixels()->Width(), 2 * width);  // for printing
    // The places are given for a width of 240 and hold for the third file too, whose units are
    // finer, because only the proportion to the whole width counts.
    for (const auto& [what, x, y, pixel] : kPlaces)
      EXPECT_EQ(PixelAt(picture, 240, x, y), pixel) << what;
  }
}

// A record's type, then its numbers.
using Records = std::vector<std::vector<std::int32_t>>;
// clang-format off
enum { kPolygon = 3, kWindowExtent = 9, kWindowOrigin, kMapMode = 17, kExclude = 29, kIntersect,
       kSave = 33, kRestore, kWorld, kSelect = 37, kRectangle = 43, kPie = 47, kDirection = 57,
       kBeginPath = 59, kEndPath, kClipToPath = 67, kStretchBitmap = 81 };
// clang-format on

// 96 pixels square, with a white brush and no pen.
std::string Emf(Records records) {
  // The frame of 2540 hundredths of a millimetre is 25.4 mm, and a device with 960 pixels over 254
  // mm makes that 96 pixels.
  records.insert(records.begin(), {{1, 0, 0, 95, 95, 0, 0,   2540, 2540, 0x464D4520, 0x10000,
                                    0, 0, 1, 0,  0,  0, 960, 960,  254,  254},
                                   {kSelect, std::int32_t(0x80000008)}});
  std::string file;
  for (auto& record : records) {
    // The size in bytes goes second and counts itself: a rectangle's type and four numbers become
    // six values, so 24 is written.
    record.insert(record.begin() + 1, std::int32_t(record.size() + 1) * 4);
    file.append(reinterpret_cast<const char*>(record.data()), record.size() * 4);
  }
  return file;
}

TEST(Metafiles, MapAndClipTheirShapes) {
  const std::vector all{int(kRectangle), 0, 0, 96, 96}, corner{int(kRectangle), 0, 0, 48, 48};
  // The arc runs from (96, 48) to (48, 0), counterclockwise unless kDirection says otherwise,
  // which makes it the upper right quarter.
  const std::vector pie{int(kPie), 0, 0, 96, 96, 96, 48, 48, 0};
  const auto real = [](float value) { return std::bit_cast<std::int32_t>(value); };
  // In the plain kWorld case x doubles and y moves down by 48, so the corner fills the lower half.
  // In map mode 2 a unit is a tenth of a millimetre and y points up, so 127 is 12.7 mm or 48
  // pixels. Restoring by -2 goes back to the first of two saves, and the restore after it finds
  // nothing left to undo.
  const struct {
    Records records;
    std::string_view quarters;  // painted or not: the upper two, then the lower two
  } kCases[] = {
      {{{999, 1, 2}, corner}, "#..."},
      {{{kWindowOrigin, -48, 0}, corner}, ".#.."},
      {{{kMapMode, 8}, {kWindowExtent, 1, -1}, {kWindowOrigin, 0, 96}, corner}, "..#."},
      {{{kMapMode, 2}, {kRectangle, 127, -127, 254, -254}}, "...#"},
      {{{kWorld, real(2), 0, 0, real(1), 0, real(48)}, corner}, "..##"},
      {{{kIntersect, 48, 0, 96, 96}, {kExclude, 0, 0, 96, 48}, all}, "...#"},
      {{{kSave},
        {kIntersect, 0, 0, 1, 1},
        {kWindowOrigin, 9, 99},
        {kSave},
        {kRestore, -2},
        {kRestore, -1},
        corner},
       "#..."},
      {{{kBeginPath}, pie, {kEndPath}, {kClipToPath, 5}, all}, ".#.."},
      {{{kDirection, 2}, pie}, "#.##"},
      // Absurd numbers spoil nothing that comes after them.
      {{{kPolygon, 0, 0, 0, 0, INT32_MAX, 1, 1}, {kRestore, INT32_MIN}, corner}, "#..."},
      {{{kSave},
        {kWorld, real(3e38f), 0, 0, real(3e38f), real(3e38f), 0},
        all,
        {kRestore, -1},
        corner},
       "#..."},
      {{{kStretchBitmap, 0,  0,  0,  0,     0,     0,        0, 0, 9, 9, 80, 40, 120, 4, 0,
         0xCC0020,       96, 96, 40, 11000, 11000, 0x180001, 0, 0, 0, 0, 0,  0,  0},
        corner},
       "#..."},
  };
  for (const auto& test : kCases) {
    const Picture picture(Emf(test.records));
    ASSERT_EQ(picture.Size(), (platform::Size{96, 96}));
    std::string quarters;
    // Both 30 and 66 lie 18 from the middle lines, away from the edges and inside the pie's
    // circle, whose radius is 48.
    for (const int y : {30, 66})
      for (const int x : {30, 66}) quarters += PixelAt(picture, 96, x, y) == kClear ? '.' : '#';
    EXPECT_EQ(quarters, test.quarters) << "case " << &test - kCases;
  }
}

TEST(Metafiles, EndWhereTheyBecomeTooMuchWork) {
  Records records(100000, {kRectangle, 0, 0, 96, 96});
  records.push_back({kSelect, std::int32_t(0x80000004)});  // black
  // Were this last rectangle drawn, the middle would be black; white shows that drawing ended
  // earlier.
  records.push_back(records.front());
  EXPECT_EQ(PixelAt(Picture(Emf(records)), 96, 48, 48), kWhite);
}

TEST(Metafiles, SurviveDamage) {
  // The fixed seed gives the same damage on each run, so a failure can be repeated.
  std::mt19937 random(7);
  for (const std::string& whole : {File("seal.emf"), File("seal.wmf")}) {
    const Picture cut(whole.substr(0, whole.size() * 3 / 4));
    ASSERT_NE(cut.Format(), ImageFormat::Unknown);
    EXPECT_EQ(PixelAt(cut, 240, 10, 60), 0xFFC00000);
    EXPECT_EQ(Picture(whole.substr(0, 20)).Format(), ImageFormat::Unknown);
    for (int round = 0; round < 100; ++round) {
      std::string bytes = whole;
      for (int i = 0; i < 20; ++i) bytes[random() % bytes.size()] = char(random());
      EXPECT_LE(Picture(bytes).Pixels()->Width(), 2400);
    }
  }
}

}  // namespace
