// Makes the pages of a report and shows them as text, or as pictures to look at:
//
//   GeneratedPages pages(*report);
//   EXPECT_EQ(pages.Texts(), "title 48, first 96\n");
//
// With ZR_PICTURES set to a folder, a picture of the pages is written there too.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Draw/CDCDevice.h"
#include "define/Report/CZRReport.h"
#include "platform/imaging/codecs.h"
#include "support/painted_page.h"
#include "support/trace_device.h"

namespace testing_support {

// Generates the pages of the report at once and then answers questions about them. The page set is
// not owned, so the report must outlive this object. It may be null when nothing was generated:
// Count then gives 0, but Calls and Picture need a page set.
class GeneratedPages {
 public:
  explicit GeneratedPages(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style = zrpgsAll)
      : done(ZRPrint::CPrintEngine::Of(report).GenerateRecordedPages(style)),
        set(ZRPrint::CPrintEngine::Of(report).GetResultPages().get()) {
    if (set) WritePicture();
  }

  // Must be declared before the page set: members are initialised in this order, and the pages
  // have to be generated before they are fetched.
  const bool done;
  ZRPrint::CPageSet* const set;

  std::size_t Count() const { return set ? set->Pages.size() : 0; }

  std::string Calls(std::size_t page) const {
    TraceDevice device;
    ZRPrint::PlayPageRecords(set->Pages.at(page), device);
    return device.Calls();
  }

  struct PlacedText {
    std::string text;
    Rect rect;
  };
  // Whole gives the rectangle as it was drawn, Visible only what the clips in force leave of it,
  // which may be empty.
  enum class Extent { Whole, Visible };
  std::vector<PlacedText> TextsOf(std::size_t page, Extent extent = Extent::Whole) const {
    std::vector<PlacedText> texts;
    std::istringstream calls(Calls(page));
    std::vector<Rect> clips;
    for (std::string line; std::getline(calls, line);) {
      // The clips in force are kept as a stack: a push adds one, a pop takes the last away, and a
      // reset drops them all.
      if (line.starts_with("PushClipRect")) clips.push_back(RectIn(line.substr(line.find(' '))));
      if (line == "PopClipRect" && !clips.empty()) clips.pop_back();
      if (line == "ResetClip") clips.clear();
      // The text runs from the first quote to the last, so quotes inside it are kept, and the
      // rectangle follows it. Without quotes both searches fail alike and the line is skipped.
      const auto from = line.find('"'), to = line.rfind('"');
      if (!line.starts_with("Draw") || from == to) continue;
      Rect rect = RectIn(line.substr(to + 1));
      if (extent == Extent::Visible) {
        for (const Rect& clip : clips) rect = rect.IntersectedWith(clip);
      }
      texts.push_back({line.substr(from + 1, to - from - 1), rect});
    }
    return texts;
  }

  // The texts of each page on a line, with their tops: "title 48, first 96".
  std::string Texts() const {
    std::string result;
    for (std::size_t page = 0; page < Count(); ++page) {
      std::string separator;
      for (const auto& [text, rect] : TextsOf(page)) {
        // Leaves the separator empty before the first text of a page only.
        result += std::exchange(separator, ", ") + text + ' ' + std::to_string(rect.top);
      }
      result += '\n';
    }
    return result;
  }

  // A PNG picture of all pages, three in a row and at twice their size.
  std::string Picture() const {
    constexpr int kAcross = 3, kScale = 2, kGap = 8;
    int width = 0, height = 0;  // of a page's place
    for (const auto& page : set->Pages) {
      width = std::max(width, page.Setup.PageWidth * kScale + kGap);
      height = std::max(height, page.Setup.PageHeight * kScale + kGap);
    }
    const int count = static_cast<int>(Count());
    // Each page gets a place as large as the largest one needs. Four pages make three columns and
    // (4 + 2) / 3 = 2 rows.
    platform::Bitmap bitmap(std::min(count, kAcross) * width + kGap,
                            (count + kAcross - 1) / kAcross * height + kGap, 0xFF808080);
    platform::DeviceContext context(bitmap);
    for (int i = 0; i < count; ++i) {
      const auto& page = set->Pages[i];
      const Rect paper =
          Rect{0, 0, page.Setup.PageWidth * kScale, page.Setup.PageHeight * kScale}.MovedBy(
              kGap + i % kAcross * width, kGap + i / kAcross * height);
      CDCDevice(context).FillRect(paper, kWhite);
      testing_support::PrintPageToDC(page, context, paper);
    }
    return platform::EncodeImage(bitmap, platform::ImageFormat::Png);
  }

 private:
  static Rect RectIn(const std::string& numbers) {
    Rect rect;
    std::istringstream(numbers) >> rect.left >> rect.top >> rect.right >> rect.bottom;
    return rect;
  }

  void WritePicture() const {
    const char* const folder = std::getenv("ZR_PICTURES");
    if (!folder) return;
    // There is no current test outside a running one, so with the variable set, pages may be made
    // only within a test. A slash in the name would lead to another folder. Further pages of the
    // same test replace the picture.
    std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
    std::ranges::replace(name, '/', '-');
    std::ofstream(std::filesystem::path(folder) / (name + ".png"), std::ios::binary) << Picture();
  }
};

}  // namespace testing_support
