// A million sales in no order become a cross tab with 500 keys: from loaded records to prepared
// rows. Beside it, SQLite groups the same records in memory. To measure them in turn:
//
//   bin/benchmarks --benchmark_filter=CrossTab --benchmark_repetitions=5
//                  --benchmark_enable_random_interleaving
#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <random>

#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"

namespace ZRDefine {
namespace {

// Feeds the same kind of pseudo-random sales to the report's cross tab and to SQLite, and times
// how long each takes to sum them by customer and product. MakeSales hands each sale to a callback
// that stores it, and this loading stays outside the timed loops. Both sides then subtract their
// results from the total that MakeSales answered, and a remainder other than zero marks the run as
// failed. The yardstick subtracts inside its timed loop, so it depends on running exactly one
// iteration.
constexpr int kRecords = 1'000'000, kKeys = 500;

// Answers the sum of the amounts, by which each side is checked.
template <class Take>
double MakeSales(std::int64_t rows, int keys, const Take& take) {
  // The fixed seed and the fixed order of the three draws give the same sales for the same
  // arguments, so the two benchmarks work on equal records.
  std::mt19937 random(1);
  double total = 0;
  for (int i = 0; i < kRecords; ++i) {
    const auto customer = "Customer " + std::to_string(random() % rows);
    const auto product = "Product " + std::to_string(random() % keys);
    // Amounts are quarters from 0 to 249.75, for example 999 / 4.0. A double holds such sums
    // exactly, and a million of them stay below 250 million, so adding them in another order gives
    // the same total and the checks can compare with zero.
    const double amount = random() % 1000 / 4.0;
    take(customer, product, amount);
    total += amount;
  }
  return total;
}

// The order in which the fields are added matters: CrossTab fills them by position, 1 for
// Customer, 2 for Product and 3 for Amount.
platform::ComPtr<CZRReport> NewCrossTab() {
  auto report = CZRReport::Create();
  auto& grid = *report->InsertDetailGrid();
  grid.Recordset->AddField(u"Customer", zrftString);
  grid.Recordset->AddField(u"Product", zrftString);
  grid.Recordset->AddField(u"Amount", zrftFloat);
  grid.AddColumn(u"Customer", u"Customer", u"Customer", 3);
  grid.AddColumn(u"Amount", u"[#Product#]", u"Amount", 2);
  grid.AddColumn(u"Total", u"Total", u"Amount", 2);
  grid.SetIsCrossTab(1);
  grid.CrossTab->VCrossFields = u"Customer";
  grid.CrossTab->HCrossFields = u"Product";
  grid.CrossTab->TotalCols = 1;
  return report;
}

void CrossTab(benchmark::State& state) {
  const auto report = NewCrossTab();
  auto& source = *report->DetailGrid->Recordset;
  // Comes before the first StartAppend, as the records are put straight into the recordset here
  // instead of being loaded from a text.
  report->PrepareLoadData();
  double total = MakeSales(state.range(0), static_cast<int>(state.range(1)),
                           [&](const auto& customer, const auto& product, double amount) {
                             source.StartAppend();
                             source.Fields->ItemAt(1)->PutString(platform::FromUtf8(customer));
                             source.Fields->ItemAt(2)->PutString(platform::FromUtf8(product));
                             source.Fields->ItemAt(3)->PutFloat(amount);
                             source.StoreRecord();
                           });
  // Declared outside the loop so that it still holds what GenerateData answered when the rows are
  // read below.
  DataUse data;
  for (auto _ : state) data = report->GenerateData();

  // Each amount must be found once in the prepared rows. A lost one leaves total above zero, and
  // one counted twice takes it below.
  auto& rows = *report->DetailRecordset();
  for (rows.First(); !rows.Eof(); rows.Next()) total -= rows.FieldByName(u"Amount")->AsFloat();
  if (total != 0) state.SkipWithError("The totals are not those of the records.");
  state.counters["rows"] = static_cast<double>(report->RunningDetailGrid()->RowList.size());
}
BENCHMARK(CrossTab)
    ->ArgNames({"rows", "keys"})
    ->Args({2'000, kKeys})
    ->Args({100'000, kKeys})
    ->Args({100, 20'000})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

Statement Prepare(sqlite3* database, const char* sql) {
  sqlite3_stmt* statement = nullptr;
  sqlite3_prepare_v2(database, sql, -1, &statement, nullptr);
  return {statement, sqlite3_finalize};
}

void CrossTabYardstick(benchmark::State& state) {
  sqlite3* database = nullptr;
  sqlite3_open(":memory:", &database);
  // Declared before the insert statement and so destroyed after it: sqlite3_close refuses a
  // connection that still has statements to finalize.
  const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> closing(database, sqlite3_close);
  // The open transaction takes in all the inserts up to the commit. Without it each insert would
  // be a transaction of its own.
  sqlite3_exec(database, "create table sales (customer text, product text, amount real); begin",
               nullptr, nullptr, nullptr);
  const auto insert = Prepare(database, "insert into sales values (?, ?, ?)");
  double total = MakeSales(state.range(0), kKeys,
                           [&](const auto& customer, const auto& product, double amount) {
                             // With a null destructor SQLite keeps the pointer and copies nothing.
                             // The strings live until this callback returns, and the step has read
                             // them by then.
                             sqlite3_bind_text(insert.get(), 1, customer.c_str(), -1, nullptr);
                             sqlite3_bind_text(insert.get(), 2, product.c_str(), -1, nullptr);
                             sqlite3_bind_double(insert.get(), 3, amount);
                             sqlite3_step(insert.get());
                             // A statement that was stepped must be reset before new values can be
                             // bound to it for the next sale.
                             sqlite3_reset(insert.get());
                           });
  sqlite3_exec(database, "commit", nullptr, nullptr, nullptr);
  for (auto _ : state) {
    // Prepared anew in each round, so the time includes compiling the query as well as reading its
    // rows.
    const auto sums =
        Prepare(database, "select customer, product, sum(amount) from sales group by 1, 2");
    while (sqlite3_step(sums.get()) == SQLITE_ROW) total -= sqlite3_column_double(sums.get(), 2);
  }
  if (total != 0) state.SkipWithError("The sums are not those of the records.");
}
BENCHMARK(CrossTabYardstick)
    ->ArgName("rows")
    ->Arg(2'000)
    ->Arg(100'000)
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace
}  // namespace ZRDefine
