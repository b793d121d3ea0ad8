// Orders with ten items each, from loaded records to recorded pages: as a related sub-report in
// each row, and as the same rows in one grouped grid. The first may take four times as long as the
// second, and the time per order must not depend on their number.
#include <benchmark/benchmark.h>

#include <fstream>

#include "../tests/support/temporary_folder.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRSubReport.h"

namespace {

using namespace ZRDefine;

constexpr int kItems = 10;

// Order is always the first field, which Load relies on, and it gets no column here. Each further
// text becomes a string field and a column of the same name.
CZRDetailGrid& AddGrid(CZRReport& report, std::initializer_list<const char16_t*> texts) {
  auto& grid = *report.InsertDetailGrid();
  grid.ColumnTitle->Visible = 0;
  grid.Recordset->AddField(u"Order", zrftInteger);
  for (const auto* const name : texts) {
    grid.Recordset->AddField(name, zrftString);
    grid.AddColumn(name, name, name, 3);
  }
  return grid;
}

void AddMemo(CZRSection& section, std::u16string_view text) {
  section.Height = 0.5;
  auto& box = dynamic_cast<CZRMemoBox&>(*section.Controls->Add(zrctMemoBox));
  box.Text = text;
  box.SetBounds(0, 0, 6, 0.5);
}

// All three benchmarks take their item rows from this grid, so that they differ in how orders are
// formed and not in the columns.
CZRDetailGrid& AddItemGrid(CZRReport& report) {
  return AddGrid(report, {u"Date", u"Product", u"Count", u"Price"});
}

// Orders are numbered from 0 as the records come: with ten records each, records 0 to 9 get order
// 0 and records 10 to 19 get order 1. Two reports that are loaded for the same number of orders
// therefore hold matching numbers.
void Load(CZRReport& report, int orders, int recordsOfOrder) {
  report.PrepareLoadData();
  auto& records = *report.DetailGrid->Recordset;
  for (int i = 0; i < orders * recordsOfOrder; ++i) {
    records.StartAppend();
    records.Fields->ItemAt(1)->PutInteger(i / recordsOfOrder);
    // Fields count from 1, and field 1 is the order number. A grid without further fields skips
    // this loop.
    for (int field = 2; field <= records.Fields->Count(); ++field) {
      records.Fields->ItemAt(field)->PutString(u"Green tea 绿茶");
    }
    records.StoreRecord();
  }
}

void Measure(benchmark::State& state, CZRReport& report, const auto& load) {
  auto& engine = ZRPrint::CPrintEngine::Of(report);
  for ([[maybe_unused]] const auto run : state) {
    // Pages of the run before are freed and rows are loaded while the clock stands, so the time is
    // that of generating the data and the pages.
    state.PauseTiming();
    engine.FreeResultPages();
    load(static_cast<int>(state.range(0)));
    state.ResumeTiming();
    const auto data = report.GenerateData();
    if (!data || !engine.GenerateRecordedPages(zrpgsAll)) {
      return state.SkipWithError("no pages");
    }
  }
  state.counters["pages"] = static_cast<double>(engine.GetResultPages()->Pages.size());
}

void OrdersAsGroups(benchmark::State& state) {
  const auto report = CZRReport::Create();
  auto& group = *AddItemGrid(*report).Groups->Add();
  group.ByFields = u"Order";
  AddMemo(*group.Header, u"Order [#Order#]");
  group.Footer->Visible = 0;
  Measure(state, *report, [&](int orders) { Load(*report, orders, kItems); });
}

void OrdersWithSubReports(benchmark::State& state) {
  const auto report = CZRReport::Create();
  auto& grid = AddGrid(*report, {});
  grid.AddColumn(u"Order", u"", u"Order", 2);
  // The four item columns of 3 make 12, which fits in this column's 12.2.
  auto& cell = *grid.AddColumn(u"Items", u"", u"", 12.2)->ContentCell();
  cell.SetFreeCell(1);
  auto& items = dynamic_cast<CZRSubReport&>(*cell.Controls->Add(zrctSubReport));
  items.Dock = zrdsFill;
  items.RelationFields = u"Order";
  AddItemGrid(*items.Report());
  // The outer report gets one record an order and the inner one gets ten. With 10,000 orders, the
  // relation on Order divides 100,000 item records among the rows.
  Measure(state, *report, [&](int orders) {
    Load(*report, orders, 1);
    Load(*items.Report(), orders, kItems);
  });
}

// Each row's sub-report asks the database for itself.
void OrdersWithQueries(benchmark::State& state) {
  // The benchmark library calls this function several times. The static folder is made once and
  // serves all the calls.
  static const TemporaryFolder folder;
  std::ofstream(folder.path / "empty.db");
  const auto report = CZRReport::Create();
  auto& grid = AddGrid(*report, {});
  auto& cell = *grid.AddColumn(u"Items", u"", u"", 12.2)->ContentCell();
  cell.SetFreeCell(1);
  auto& items = dynamic_cast<CZRSubReport&>(*cell.Controls->Add(zrctSubReport));
  items.Dock = zrdsFill;
  items.Report()->AddParameter(u"Order", zrptInteger);
  auto& records = *AddItemGrid(*items.Report()).Recordset;
  records.ConnectionString = (folder.path / "empty.db").u16string();
  // The query reads no table, so the database can be empty. It returns a single row, which has
  // values for only two of the item fields.
  records.QuerySQL = u"SELECT :Order AS Count, 'Green tea' AS Product";
  Measure(state, *report, [&](int orders) { Load(*report, orders, 1); });
}

BENCHMARK(OrdersAsGroups)->Arg(10'000)->Unit(benchmark::kMillisecond);
// The second size shows how the time grows: when the time per order is constant, 20,000 orders
// take twice as long as 10,000.
BENCHMARK(OrdersWithSubReports)->Arg(10'000)->Arg(20'000)->Unit(benchmark::kMillisecond);
BENCHMARK(OrdersWithQueries)->Arg(1'000)->Arg(2'000)->Unit(benchmark::kMillisecond);

}  // namespace
