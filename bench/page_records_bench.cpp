// The texts of a hundred thousand rows, seven to a row: recorded as pages, and replayed.
#include <benchmark/benchmark.h>

#include "Print/Pages/PageReplay.h"
#include "Print/Recorders/CzrMetaDevice.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"

namespace ZRPrint {
namespace {

// Measures the two halves of a page's life apart: drawing into a recording device, and playing the
// records back to another device. RecordPages draws the same table for both. Replay runs once with
// a device that adds no text handling of its own and once with one that lays out each text, so the
// difference between them is the cost of the layout.
constexpr int kRows = 100'000, kRowsOnPage = 53, kColumns = 7, kRowHeight = 19, kWidth = 96;

// Lays texts out as every painting device does, and paints nothing.
class Layouter : public CDrawDevice {
 public:
  DeviceKind GetDeviceKind() const override { return DeviceKind::Painter; }
  void DrawTextInRect(std::u16string_view text, const Rect& rect,
                      const CTextFormatData& format) override {
    // Nobody uses the placement, so without this the compiler could drop the work that is to be
    // measured.
    benchmark::DoNotOptimize(ZRReuse::PlacePlainText(text, rect, format, CurrentFont()));
  }
};

class Discarder : public CDrawDevice {
 public:
  DeviceKind GetDeviceKind() const override { return DeviceKind::Painter; }
};

void RecordPages(CPageSet& pageSet) {
  const Font* const font = Font::Get({u"AR PL UMing CN"});
  const std::u16string_view texts[] = {u"100234", u"2024-03-17", u"北京市朝阳区", u"Notebook A5",
                                       u"12",     u"3,456.70",   u"41,480.40"};
  CTextFormatData format;
  const CPenData pen;
  CzrMetaDevice device(pageSet);
  for (int row = 0; row < kRows; ++row) {
    const int line = row % kRowsOnPage;
    if (line == 0) device.StartPage();
    device.SetViewOrigin(0, -line * kRowHeight);
    const ZRReuse::FontSelection selection(device, font);
    for (int column = 0; column < kColumns; ++column) {
      const ZRReuse::TextColorSelection color(device, 0);
      const std::int32_t left = column * kWidth;
      format.TextAlign = column < 4 ? zrtaMiddleLeft : zrtaMiddleRight;
      device.DrawTextInRect(texts[column], {left, 0, left + kWidth - 1, kRowHeight - 1}, format);
      device.DrawGridVLine(left + kWidth - 1, 0, kRowHeight, pen);
      device.DrawGridHLine(kRowHeight - 1, left, left + kWidth, pen);
    }
    // The last page is seldom full and must be ended too: 100,000 rows fill 1,886 pages and leave
    // 42 rows for one more.
    if (line == kRowsOnPage - 1 || row == kRows - 1) device.EndPage(nullptr);
  }
}

void Record(benchmark::State& state) {
  for (auto _ : state) {
    // A new set in each round, as otherwise the pages of earlier rounds would pile up and be
    // counted again.
    CPageSet pageSet(false);
    RecordPages(pageSet);
    std::size_t bytes = 0;
    for (const CGeneratedPage& page : pageSet.Pages)
      bytes += static_cast<const CPageRecords&>(*page.Content).Bytes().size();
    state.counters["MB"] = double(bytes) / 1e6;
  }
}
BENCHMARK(Record)->Unit(benchmark::kMillisecond);

template <class Device>
void Replay(benchmark::State& state) {
  // Recorded once, outside the loop, so that the time is that of the replay alone.
  CPageSet pageSet(false);
  RecordPages(pageSet);
  for (auto _ : state) {
    Device device;
    for (const CGeneratedPage& page : pageSet.Pages) PlayPageRecords(page, device);
  }
}
BENCHMARK(Replay<Discarder>)->Unit(benchmark::kMillisecond);
BENCHMARK(Replay<Layouter>)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ZRPrint
