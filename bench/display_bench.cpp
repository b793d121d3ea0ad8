// The grid on screen with a million sales in two groups with sums. The first picture and a sort
// should cost little more than the report's own work for them, which is timed in turn with them:
// "ratio" is the one by the other. A scroll step should cost the same everywhere.
#include <benchmark/benchmark.h>

#include <ctime>

#include "Viewer/Display/CZRDisplayViewer.h"
#include "define/Control/CZRSummaryBox.h"
#include "platform/text/encoding.h"
#include "support/bitmap_window.h"

namespace {

using namespace ZRDefine;

// Compares the processor time of the report's own work with that of the viewer doing the same and
// painting, then measures single scroll steps. Sales ties a report with two groups to a viewer
// whose window is painted into a bitmap. Each benchmark makes one Sales and calls Start before its
// loop, which loads the records, starts the viewer and paints once. The first two add up both
// times themselves and pass them to Report.
constexpr int kRecords = 1'000'000;

struct Sales {
  Sales() {
    for (const std::u16string_view name :
         {u"Region", u"Customer", u"Product", u"No", u"Pieces", u"Price", u"Amount"}) {
      // Read before the column is added: the first three names find 0, 1 and 2 columns and become
      // texts, the other four become numbers.
      const bool isText = grid.Columns->Count() < 3;
      grid.Recordset->AddField(name, isText ? zrftString : zrftFloat);
      grid.AddColumn(name, name, name, 3);
    }
    for (const auto* const field : {u"Region", u"Customer"}) {
      auto& group = *grid.Groups->Add();
      group.ByFields = field;
      dynamic_cast<CZRSummaryBox&>(*group.Footer->Controls->Add(zrctSummaryBox)).DataField =
          u"Amount";
    }
    viewer->Report = report;
    viewer->Site.CreateControlWindow(nullptr, 900, 860, nullptr);
  }

  void Load() {
    // Built at the first load and shared by every Sales in the process, so later loads reuse it.
    static const std::u16string text = [] {
      std::string rows = "Region,Customer,Product,No,Pieces,Price,Amount\n";
      for (std::int64_t i = 0; i < kRecords; ++i) {
        // Regions have 100,000 records and customers 50, so a customer never crosses a region. The
        // remainders scatter products and amounts: record 1 has product 940 and amount 4738. The
        // 64-bit counter is needed because i * 104729 passes the range of 32 bits.
        for (const auto number : {i / 100'000, i / 50, i * 7919 % 997, i, i % 7, i % 1000}) {
          rows += std::to_string(number) + ',';
        }
        rows += std::to_string(i * 104729 % 99991) + '\n';
      }
      return platform::FromUtf8(rows);
    }();
    report->LoadDataFromXML(text);
  }
  void Start() {
    Load();
    viewer->Start();
    Paint();
  }
  void Paint() {
    platform::DeviceContext context(screen);
    // Called directly, so the painting is done when Paint returns and falls within the measured
    // time. The rectangle covers the whole bitmap.
    static_cast<ZRReuse::CZRWindowBase&>(viewer->View).OnPaint(context, {0, 0, 896, 856});
  }

  // The order of the members matters: the grid is inserted into the report and so must follow it,
  // and the viewer, declared last, is destroyed first.
  BitmapDesktop desktop;
  platform::Bitmap screen{896, 856};
  const platform::ComPtr<CZRReport> report = CZRReport::Create();
  CZRDetailGrid& grid = *report->InsertDetailGrid();
  const platform::ComPtr<ZRDisplay::CZRDisplayViewer> viewer =
      ZRDisplay::CZRDisplayViewer::Create();
};

// std::clock counts the processor time of the whole process, so waiting adds nothing, while work
// on several threads adds up.
double SecondsOf(const std::function<void()>& work) {
  const std::clock_t start = std::clock();
  work();
  return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

void Report(benchmark::State& state, double without, double with) {
  state.counters["report_s"] = without / static_cast<double>(state.iterations());
  state.counters["display_s"] = with / static_cast<double>(state.iterations());
  state.counters["ratio"] = with / without;
}

void DisplayFirstPicture(benchmark::State& state) {
  Sales sales;
  sales.Start();  // Fonts and the text are made only once.
  double without = 0, with = 0;
  for (auto _ : state) {
    // Stopped outside both measurements, so that each round starts the viewer afresh.
    sales.viewer->Stop();
    ZRDefine::DataUse data;
    without += SecondsOf([&] { sales.Load(), data = sales.report->GenerateData(); });
    data.End();
    with += SecondsOf([&] { sales.Start(); });
  }
  Report(state, without, with);
}
BENCHMARK(DisplayFirstPicture)->Iterations(5)->Unit(benchmark::kSecond);

void DisplaySort(benchmark::State& state) {
  Sales sales;
  sales.Start();
  // Run before each of the two measurements. Otherwise the second would sort records that the
  // first had already put in order of amount.
  const auto restoreOrder = [&] { sales.grid.Recordset->Resort(u"No", true, false); };
  double without = 0, with = 0;
  for (auto _ : state) {
    restoreOrder();
    without += SecondsOf([&] {
      sales.grid.Recordset->Resort(u"Amount", true, false);
      sales.grid.PrepareData();
    });
    restoreOrder();
    with += SecondsOf([&] { sales.viewer->SetSortColumns(u"Amount"), sales.Paint(); });
  }
  Report(state, without, with);
}
BENCHMARK(DisplaySort)->Iterations(5)->Unit(benchmark::kSecond);

// With "beside", the header of each region stands beside its 100,000 rows.
void DisplayScrollStep(benchmark::State& state) {
  Sales sales;
  CZRGroupHeader& header = *sales.grid.Groups->ItemAt(1)->Header;
  header.OccupyColumn = static_cast<VARIANT_BOOL>(state.range(1));
  header.OccupiedColumns = u"Region";
  sales.Start();
  const auto top = static_cast<std::int32_t>(state.range(0));
  // Set before the loop, so that the first timed step moves by one row and not from the start of
  // the grid.
  sales.viewer->SetVScrollPos(top);
  std::int32_t step = 0;
  for (auto _ : state) {
    // The remainder is taken before the addition: from 0 the positions run 1, 2, up to 1999, and
    // the 2000th step returns to 0.
    sales.viewer->SetVScrollPos(top + ++step % 2000);
    sales.Paint();
  }
}
BENCHMARK(DisplayScrollStep)
    ->ArgNames({"row", "beside"})
    ->ArgsProduct({{0, kRecords + 30'000}, {0, 1}})
    ->Iterations(2000)
    ->Unit(benchmark::kMillisecond);

}  // namespace
