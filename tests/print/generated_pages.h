// Makes the pages of a report and shows them as text, or as pictures to look at:
//
//   GeneratedPages pages(*report);
//   EXPECT_EQ(pages.Texts(), "title 48, first 96\n");
//
// With ZR_PICTURES set to a folder, every page is written there too.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "Print/PrintEngine/CPrintEngine.h"
#include "Print/PrintEngine/PageReplay.h"
#include "define/Report/CZRReport.h"
#include "platform/imaging/codecs.h"
#include "support/trace_device.h"

namespace testing_support {

class GeneratedPages {
 public:
  explicit GeneratedPages(ZRDefine::CZRReport& report)
      : done(ZRPrint::CPrintEngine::Of(report).GenerateRecordedPages(zrpgsAll)),
        set(ZRPrint::CPrintEngine::Of(report).GetResultPages()) {
    if (set) WritePictures();
  }

  const bool done;
  ZRPrint::CPageSet* const set;

  std::size_t Count() const { return set ? set->Pages.size() : 0; }

  std::string Calls(std::size_t page) const {
    TraceDevice device;
    ZRPrint::PlayPageRecords(set->Pages.at(page), device);
    return device.Calls();
  }

  // The texts of each page on a line, with their tops: "title 48, first 96".
  std::string Texts() const {
    std::string result;
    for (std::size_t page = 0; page < Count(); ++page) {
      std::istringstream calls(Calls(page));
      std::string separator;
      for (std::string line; std::getline(calls, line);) {
        const auto from = line.find('"'), to = line.rfind('"');
        if (!line.starts_with("Draw") || from == to) continue;
        std::istringstream rect(line.substr(to + 1));
        int left, top;
        rect >> left >> top;
        result += separator + line.substr(from + 1, to - from - 1) + ' ' + std::to_string(top);
        separator = ", ";
      }
      result += '\n';
    }
    return result;
  }

 private:
  void WritePictures() const {
    const char* const folder = std::getenv("ZR_PICTURES");
    if (!folder) return;
    const auto* const test = testing::UnitTest::GetInstance()->current_test_info();
    for (std::size_t i = 0; i < Count(); ++i) {
      const auto& page = set->Pages[i];
      platform::Bitmap bitmap(page.Setup.PageWidth, page.Setup.PageHeight, 0xFFFFFFFF);
      platform::DeviceContext context(bitmap);
      ZRPrint::PrintPageToDC(page, context, {0, 0, bitmap.Width(), bitmap.Height()});
      const auto name = std::string(test->name()) + '-' + std::to_string(i + 1) + ".png";
      std::ofstream(std::filesystem::path(folder) / name, std::ios::binary)
          << platform::EncodeImage(bitmap, platform::ImageFormat::Png);
    }
  }
};

}  // namespace testing_support
