// Values become texts; texts are measured, wrapped and drawn. A grid page does it for a few
// hundred cells.
#include <benchmark/benchmark.h>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/CValueFormatter.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kCell = u"上海第二百货公司 No. 42";
constexpr std::u16string_view kMemo =
    u"报表引擎把模板和数据变成页面，供预览、打印和导出。The engine turns a template and data into "
    u"pages（1,234.50元），which a host shows, prints and exports.";
constexpr std::u16string_view kMarkup =
    u"<b>报表引擎</b>把<font color=#0000FF>模板和数据</font>变成页面，供<u>预览</u>、打印和导出。";

CTextFormatData Wrapped() {
  CTextFormatData format;
  format.WordWrap = 1;
  return format;
}

void FormatValue(benchmark::State& state) {
  // The part after the semicolon is for negative values, which stand in brackets: -1234.5 becomes
  // (1,234.50).
  const CValueFormatter formatter(u"#,##0.00;(#,##0.00)");
  std::u16string text;
  // Rising by 1.37 from -50,000, the value passes zero at the 36,497th turn, so a long run uses
  // both parts of the format.
  double value = -50000;
  for (auto _ : state) {
    // Append adds to what the text holds, so without this the string would grow with each turn.
    text.clear();
    formatter.Append(value += 1.37, text);
    benchmark::DoNotOptimize(text);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(FormatValue);

void MeasureCell(benchmark::State& state) {
  // DoNotOptimize keeps the compiler from dropping a call whose result nobody reads.
  for (auto _ : state)
    benchmark::DoNotOptimize(CalcFormattedTextSize(kCell, 200, {}, platform::DefaultGuiFont()));
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(MeasureCell);

void WrapMemo(benchmark::State& state) {
  const CTextFormatData format = Wrapped();
  for (auto _ : state)
    benchmark::DoNotOptimize(
        PlacePlainText(kMemo, {0, 0, 200, 200}, format, platform::DefaultGuiFont()));
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(WrapMemo);

void MeasureMarkup(benchmark::State& state) {
  // The source gets its text before the loop, so that copying it is not timed.
  CMarkupTextSource source;
  source.Text = kMarkup;
  for (auto _ : state)
    benchmark::DoNotOptimize(CalcMarkupTextHeight(source, 200, platform::DefaultGuiFont()));
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(MeasureMarkup);

// At so many dots per inch.
void DrawCell(benchmark::State& state) {
  // The device draws through the context, and the context on the bitmap. Declared in this order,
  // they are destroyed in reverse.
  platform::Bitmap bitmap(800, 600, 0xFFFFFFFF);
  platform::DeviceContext context(bitmap);
  // The cast keeps the fraction of the quotient. Whatever the layout resolution is, 300 makes the
  // text 3.125 times as wide and high in pixels as 96.
  const double scale = static_cast<double>(state.range()) / platform::kLayoutDpi;
  context.SetTransform(platform::Transform::Scale(scale, scale));
  CDCDevice device(context);
  for (auto _ : state) device.DrawTextInRect(kCell, {10, 10, 210, 30}, {});
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(DrawCell)->Arg(96)->Arg(300);

}  // namespace
}  // namespace ZRReuse
