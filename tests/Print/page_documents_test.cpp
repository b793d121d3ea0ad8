// Pages as documents store them: ours, those of other writers, and damaged ones.
#include <gmock/gmock.h>

#include "Print/Document/FlatPageRecords.h"
#include "Print/Pages/PageReplay.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Print/every_operation.h"
#include "Reuse/Messages/CZRException.h"
#include "support/trace_device.h"

namespace {

using namespace ZRPrint;
using namespace testing_support;

template <class... Values>
std::string FlatRecord(std::uint16_t number, const Values&... values) {
  std::string bytes;
  const auto add = [&](const auto& value) {
    if constexpr (std::is_convertible_v<decltype(value), std::u16string_view>) {
      const std::u16string_view text = value;
      bytes.append(reinterpret_cast<const char*>(text.data()), text.size() * 2);
    } else {
      bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
  };
  (add(values), ...);
  const auto size = static_cast<std::uint32_t>(bytes.size() + 6);
  const std::string body = std::exchange(bytes, {});
  add(number), add(size);
  return bytes + body;
}

std::string Replayed(std::string_view flat) {
  CPageSet pageSet(false);
  pageSet.Resources()->AddFont(FontOf(u"Sans", 9));
  UnflattenPageRecords(flat, pageSet);
  TraceDevice trace;
  PlayPageRecords(pageSet.Pages.back(), trace);
  return trace.Calls();
}

TEST(PageDocuments, HoldPackedRecords) {
  CPageSet pageSet(false);
  CzrMetaDevice device(pageSet);
  {
    FontSelection font(device, FontOf(u"Sans", 9));
    CTextFormatData format;
    format.TextAlign = zrtaMiddleRight;
    format.EndEllipsis = 1;
    device.DrawTextInRect(u"ab", {1, 2, 30, 40}, format);
    device.DrawRotateText(u"c", 5, 6, -30.5);
  }
  device.DrawPenHLine(7, 8, 9, {0.5, 0x123456, zrpsDot});
  device.BeginScaled(10);
  device.FillScaledRect({1, 2, 3, 4}, 0xFF);
  device.EndScaled();
  device.EndPage(nullptr);

  EXPECT_EQ(FlattenPageRecords(pageSet, pageSet.Pages[0]),
            FlatRecord(50, 0) + FlatRecord(3, Rect{1, 2, 30, 40}, 0x224, u"ab") +
                FlatRecord(2, 5, 6, -30500, u"c") +
                FlatRecord(33, 7, 8, 9, 500, 0x123456, std::int16_t(zrpsDot)) + FlatRecord(85, 10) +
                FlatRecord(87, Rect{1, 2, 3, 4}, 0xFF) + FlatRecord(52) + FlatRecord(86));
}

// Their coordinates count from a view origin, but for those of clips.
TEST(PageDocuments, OfOtherWritersReplayInPixelsOfThePage) {
  const std::string page = FlatRecord(81, -10, -20) + FlatRecord(50, 0) + FlatRecord(59) +
                           FlatRecord(32, Rect{0, 0, 4, 4}, 0, 90000, std::uint8_t(5)) +
                           FlatRecord(3, Rect{0, 0, 50, 20}, 0x121, u"after an odd size") +
                           FlatRecord(60) + FlatRecord(80, -100, 0) +
                           FlatRecord(70, Rect{110, 20, 115, 25}) +
                           FlatRecord(22, Rect{0, 0, 9, 9}, 0xFF) + FlatRecord(71) + FlatRecord(52);
  EXPECT_EQ(Replayed(page),
            "EllipseArc 10 20 14 24 0 90 pie open clockwise\n"
            "SelectFont \"Sans\" 7.5\n"
            "DrawTextInRect \"after an odd size\" 10 20 60 40 align 33 wrap\n"
            "PushClipRect 110 20 115 25\n"
            "FillRect 110 20 119 29 #FF0000\n"
            "DeselectFont\n"
            "PopClipRect\n");
}

TEST(PageDocuments, DamagedOnesFailOrLoseWhatIsDamaged) {
  const std::string fill = FlatRecord(22, Rect{0, 0, 9, 9}, 0xFF);
  const std::string shown = "FillRect 0 0 9 9 #FF0000\n";
  EXPECT_EQ(Replayed(FlatRecord(99, 1, 2, 3) + fill), shown);
  EXPECT_EQ(Replayed(FlatRecord(52) + FlatRecord(71) + FlatRecord(86) + fill), shown);
  EXPECT_EQ(Replayed(FlatRecord(22, 0x7FFFFFFF) + fill), shown) << "too short";
  EXPECT_EQ(Replayed(FlatRecord(53, 0xFF) + FlatRecord(82) + fill),
            "BeginScaled 6\n" + shown + "EndScaled\n");
  const std::string noSuchPicture = FlatRecord(11, Rect{0, 0, 9, 9}),
                    noSuchFont = FlatRecord(50, 1);
  for (const std::string& page :
       {fill.substr(0, 20), fill + "\x16", std::string(6, '\0'), noSuchPicture, noSuchFont})
    EXPECT_THROW(Replayed(page), CZRException);
}

}  // namespace
