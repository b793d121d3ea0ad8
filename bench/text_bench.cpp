// Texts per second: measured, broken into lines, and drawn on a bitmap.
#include <benchmark/benchmark.h>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/TextLayout.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kCell = u"华东销售 12,345.67";
constexpr std::u16string_view kMemo =
    u"本合同一式两份，双方各执一份，自签字之日起生效。Any change of this agreement must be made in "
    u"writing and signed by both parties（including "
    u"annexes），否则无效。付款期限为三十日，逾期按日加收"
    u"万分之五的违约金；争议由甲方所在地人民法院管辖。";

const Font* SongFont() { return Font::Get({u"宋体", CY{90000}, 400, 134}); }

void MeasureCell(benchmark::State& state) {
  const CMeasureFont font(SongFont());
  for (auto _ : state) benchmark::DoNotOptimize(font.MeasureText(kCell));
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(MeasureCell);

void WrapMemo(benchmark::State& state) {
  CTextFormatData format;
  format.WordWrap = 1;
  for (auto _ : state)
    benchmark::DoNotOptimize(CalcFormattedTextSize(kMemo, 240, format, SongFont()));
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(WrapMemo);

void Draw(benchmark::State& state, std::u16string_view text, const Rect& rect, double scale) {
  platform::Bitmap page(int(794 * scale), int(1123 * scale), 0xFFFFFFFF);
  platform::DeviceContext context(page);
  context.SetTransform(platform::Transform::Scale(scale, scale));
  CDCDevice device(context);
  const FontSelection font(device, SongFont());
  CTextFormatData format;
  format.WordWrap = rect.Height() > 20;
  for (auto _ : state) DrawTextByFormat(device, text, rect, format);
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK_CAPTURE(Draw, cell, kCell, Rect{10, 10, 130, 29}, 1);
BENCHMARK_CAPTURE(Draw, cell_at_300_dpi, kCell, Rect{10, 10, 130, 29}, 3.125);
BENCHMARK_CAPTURE(Draw, memo, kMemo, Rect{10, 10, 250, 300}, 1);

}  // namespace
}  // namespace ZRReuse
