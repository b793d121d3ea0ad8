// The pages of a sales statement: seven columns, and a group for each customer with a sum in its
// footer. The time per record must not depend on their number.
#include <benchmark/benchmark.h>

#include "Print/PrintEngine/CPrintEngine.h"
#include "define/Control/CZRSummaryBox.h"
#include "define/Report/CZRReport.h"

namespace {

using namespace ZRDefine;

// Builds a report with a given number of records and times how the print engine makes pages from
// it. NewReport sets up columns, group and sum, appends the records and prepares the data, so that
// GeneratePages times the paging alone. The engine belongs to the report and keeps the pages of
// its last run, which are counted after the loop.
platform::ComPtr<CZRReport> NewReport(int records) {
  auto report = CZRReport::Create();
  auto& grid = *report->InsertDetailGrid();
  constexpr const char16_t* kColumns[] = {u"Order", u"Date",  u"Product", u"Customer",
                                          u"Count", u"Price", u"Amount"};
  for (const auto* const name : kColumns) {
    // Compares pointers, not texts. This works because name is a copy of an element of kColumns.
    const bool isNumber = name == kColumns[4] || name == kColumns[5] || name == kColumns[6];
    grid.Recordset->AddField(name, isNumber ? zrftFloat : zrftString);
    grid.AddColumn(name, name, name, 2.4);
  }
  grid.ColumnTitle->RepeatStyle = zrrsOnPage;
  auto& group = *grid.Groups->Add();
  group.ByFields = u"Customer";
  group.Header->Height = group.Footer->Height = 0.5;
  auto& sum = dynamic_cast<CZRSummaryBox&>(*group.Footer->Controls->Add(zrctSummaryBox));
  sum.DataField = u"Amount";
  sum.SetBounds(10, 0, 14, 0.5);

  // Must come before the records are appended, and PrepareData after them, as it works on what
  // they hold.
  grid.PrepareRecordset();
  auto& fields = *grid.Recordset->Fields;
  for (int i = 0; i < records; ++i) {
    grid.Recordset->StartAppend();
    fields.ItemAt(1)->PutString(u"A-10025");
    fields.ItemAt(2)->PutString(u"2024/3/18");
    fields.ItemAt(3)->PutString(u"Green tea 绿茶 250 g");
    // The customer changes every twelve records: 0 to 11 have A, 12 to 23 have B, then A comes
    // again. So the number of runs grows with the records, and 1,000 of them make 84.
    fields.ItemAt(4)->PutString(std::u16string(1, static_cast<char16_t>(u'A' + i / 12 % 2)));
    fields.ItemAt(5)->PutFloat(i % 17);
    fields.ItemAt(6)->PutFloat(12.5);
    fields.ItemAt(7)->PutFloat(i % 17 * 12.5);
    grid.Recordset->StoreRecord();
  }
  grid.PrepareData();
  return report;
}

void GeneratePages(benchmark::State& state) {
  const auto report = NewReport(static_cast<int>(state.range(0)));
  auto& engine = ZRPrint::CPrintEngine::Of(*report);
  for ([[maybe_unused]] const auto run : state) engine.GenerateRecordedPages(zrpgsAll);
  state.counters["pages"] = static_cast<double>(engine.GetResultPages()->Pages.size());
  // Inverting the rate gives the time for one record: ten rounds of 1,000 records in 2 seconds are
  // 5,000 per second, shown as 0.0002 seconds.
  state.counters["per record"] = benchmark::Counter(
      static_cast<double>(state.range(0)),
      benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}
BENCHMARK(GeneratePages)
    ->Arg(1'000)
    ->Arg(10'000)
    ->Arg(100'000)
    ->Arg(200'000)
    ->Unit(benchmark::kMillisecond);

}  // namespace
