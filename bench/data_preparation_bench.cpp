// A million sales in three nested groups, from 10 regions to 100,000 customers, with ten
// summaries: from sorted records to the row list.
#include <benchmark/benchmark.h>
#include <sys/resource.h>
#include <unistd.h>

#include <fstream>

#include "define/Control/CZRSummaryBox.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {
namespace {

// Times how the detail grid turns loaded records into its rows, with three nested groups and their
// summaries. NewSales builds the report and fills its recordset once, and the timed loop then
// calls PrepareData alone. With the argument 1, the groups are also ordered by their sums. Memory
// is read before and after the loop, so the records and the prepared rows can be told apart.
constexpr int kRecords = 1'000'000;

// The box for the sum is named because PrepareGroups refers to it as "Sum" when it orders the
// groups, so each group needs one. Counts take the field No, the other functions the product of
// price and pieces.
void AddGroup(CZRDetailGrid& grid, std::u16string_view field,
              std::initializer_list<ZRSummaryFun> functions) {
  auto& group = *grid.Groups->Add();
  group.ByFields = field;
  for (const auto function : functions) {
    auto& box = dynamic_cast<CZRSummaryBox&>(*group.Footer->Controls->Add(zrctSummaryBox));
    box.SummaryFun = function;
    if (function == zrsfSum) box.Name = u"Sum";
    box.DataField = function == zrsfCount ? u"No" : u"Price*Pieces";
  }
}

platform::ComPtr<CZRReport> NewSales() {
  auto report = CZRReport::Create();
  auto& grid = *report->InsertDetailGrid();
  for (const auto* const name : {u"Region", u"City", u"Customer"}) {
    grid.Recordset->AddField(name, zrftString);
  }
  for (const auto* const name : {u"No", u"Pieces"}) grid.Recordset->AddField(name, zrftInteger);
  grid.Recordset->AddField(u"Price", zrftFloat);
  AddGroup(grid, u"Region", {zrsfSum, zrsfAvg, zrsfMax});
  AddGroup(grid, u"City", {zrsfSum, zrsfAvg, zrsfMin, zrsfCount});
  AddGroup(grid, u"Customer", {zrsfSum, zrsfMax, zrsfCount});

  grid.PrepareRecordset();
  const auto put = [&](std::int32_t field, int number) {
    grid.Recordset->Fields->ItemAt(field)->PutInteger(number);
  };
  // The divisions keep equal keys next to each other and nest the groups. Record 250,123 is in
  // region 2, city 250 and customer 25012, with 6 pieces at a price of 123.
  for (int i = 0; i < kRecords; ++i) {
    grid.Recordset->StartAppend();
    put(1, i / 100'000);
    put(2, i / 1'000);
    put(3, i / 10);
    put(4, i);
    put(5, i % 7);
    put(6, i % 1'000);
    grid.Recordset->StoreRecord();
  }
  return report;
}

double ResidentMegabytes() {
  double pages = 0, resident = 0;
  // The first two numbers in statm are the total and the resident size, both counted in pages.
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return resident * static_cast<double>(getpagesize()) / (1 << 20);
}

double PeakMegabytes() {
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  // Linux gives this in kilobytes. It is the peak of the whole process so far, so it never falls
  // from one benchmark to the next.
  return static_cast<double>(usage.ru_maxrss) / 1024;
}

void PrepareGroups(benchmark::State& state) {
  const auto report = NewSales();
  if (state.range(0)) {
    for (const auto& group : *report->DetailGrid->Groups) group->SortSummaryBox = u"Sum";
  }
  state.counters["records_MB"] = ResidentMegabytes();
  for (auto _ : state) report->DetailGrid->PrepareData();
  state.counters["prepared_MB"] = ResidentMegabytes();
  state.counters["peak_MB"] = PeakMegabytes();
  state.counters["rows"] = static_cast<double>(report->DetailGrid->RowList.size());
}
BENCHMARK(PrepareGroups)->ArgName("ordered_by_sum")->Arg(0)->Arg(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace ZRDefine
