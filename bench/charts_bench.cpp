// A chart in the footer of each group of four records, fed by the grid's records or by records of
// its own. The time per chart must not depend on their number.
#include <benchmark/benchmark.h>

#include "Print/PrintEngine/CPrintEngine.h"
#include "define/Chart/CZRChart.h"
#include "define/Report/CZRReport.h"

namespace {

using namespace ZRDefine;

void Fill(CZRRecordset& records, int groups) {
  CZRField& customer = *records.AddField(u"Customer", zrftInteger);
  CZRField& quarter = *records.AddField(u"Quarter", zrftInteger);
  CZRField& amount = *records.AddField(u"Amount", zrftFloat);
  if (groups > 0) records.PrepareData();
  for (int i = 0; i < 4 * groups; ++i) {
    records.StartAppend();
    customer.PutInteger(i / 4);
    quarter.PutInteger(i % 4 + 1);
    amount.PutFloat(i % 17 * 12.5);
    records.StoreRecord();
  }
}

void ChartsInGroups(benchmark::State& state) {
  const int groups = static_cast<int>(state.range(0));
  const auto report = CZRReport::Create();
  auto& grid = *report->InsertDetailGrid();
  Fill(*grid.Recordset, groups);
  grid.AddColumn(u"Amount", u"Amount", u"Amount", 12);
  auto& group = *grid.Groups->Add();
  group.ByFields = u"Customer";
  group.Footer->Height = 4;
  auto& chart = dynamic_cast<CZRChart&>(*group.Footer->Controls->Add(zrctChart));
  chart.SetBounds(0, 0, 10, 4);
  Fill(*chart.Recordset, state.range(1) ? groups : 0);
  chart.GroupField = u"Quarter";
  CZRChartSeries& series = *chart.Series->Add();
  series.YValueField = u"Amount";
  series.LabelText = u"[#ChartVar(YVal)#]";
  grid.PrepareData();

  auto& engine = ZRPrint::CPrintEngine::Of(*report);
  for ([[maybe_unused]] const auto run : state) {
    ++report->Run.generation;  // so that the data are collected each time
    engine.GenerateRecordedPages(zrpgsAll);
  }
  state.counters["pages"] = static_cast<double>(engine.GetResultPages()->Pages.size());
  state.counters["per chart"] = benchmark::Counter(
      groups, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
BENCHMARK(ChartsInGroups)
    ->ArgNames({"groups", "own records"})
    ->ArgsProduct({{10'000, 20'000}, {0, 1}})
    ->Unit(benchmark::kMillisecond);

}  // namespace
