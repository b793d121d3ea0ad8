// A million orders of ten fields: read from a text of comma-separated values, sorted by two
// keys, and walked; and as many from a database.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "define/DataSource/CzrDataSourceBase.h"
#include "define/Report/CZRReport.h"
#include "platform/database/database.h"
#include "platform/files/path.h"

namespace ZRDefine {
namespace {

// Measures a recordset with a million orders: filling it from a text or a database, sorting it and
// reading every field. NewOrders gives all benchmarks the same ten fields, and OrdersAsText the
// same values. The two loading benchmarks make a new recordset in each round and check its record
// count. The other two load once before the loop and work on the same records in all rounds.
constexpr int kRecords = 1'000'000;

// The order of the fields is that of the values in OrdersAsText and of the columns in the query of
// LoadFromDatabase. A new field must be added in all three places.
platform::ComPtr<CZRRecordset> NewOrders() {
  auto orders = CZRRecordset::Create(RecordsetOwner::Host);
  orders->AddField(u"No", zrftInteger);
  orders->AddField(u"Customer", zrftString);
  orders->AddField(u"City", zrftString);
  orders->AddField(u"Article", zrftString);
  orders->AddField(u"Price", zrftFloat);
  orders->AddField(u"Amount", zrftCurrency);
  orders->AddField(u"Pieces", zrftInteger);
  orders->AddField(u"Day", zrftDateTime);
  orders->AddField(u"Paid", zrftBoolean);
  orders->AddField(u"Note", zrftString);
  return orders;
}

std::u16string OrdersAsText() {
  constexpr std::u16string_view cities[] = {u"北京",     u"上海", u"Guangzhou", u"深圳",
                                            u"Hangzhou", u"成都", u"Xi'an"};
  std::u16string text;
  const auto add = [&](std::uint32_t number) {
    const std::string digits = std::to_string(number);
    text.append(digits.begin(), digits.end());
  };
  std::uint32_t random = 1;
  for (int i = 0; i < kRecords; ++i) {
    // Unsigned arithmetic wraps at 32 bits by definition, so the text is the same in each run. The
    // first number is 2745024, and its upper bits give "0,Customer 670,Xi'an,A usual name of an
    // article,41.25,167.5,0,2024-5-14,1,note".
    random = random * 214013 + 2531011;
    add(i);
    text += u",Customer ";
    add((random >> 12) % 1000003);
    text.append(u",").append(cities[(random >> 16) % std::size(cities)]);
    text += u",A usual name of an article,";
    add(random >> 16);
    text += u".25,";
    add(random >> 14);
    text += u".5,";
    add(random >> 24);
    text += u",2024-5-";
    add((random >> 16) % 28 + 1);
    // The bit that decides this is the lowest one of random >> 16. Unpaid orders end with an empty
    // note.
    text += random & 0x10000 ? u",1,note\n" : u",0,\n";
  }
  return text;
}

// The peak belongs to the whole process and includes the source text and earlier benchmarks. To
// compare two figures, run each benchmark in a process of its own.
void Finish(benchmark::State& state) {
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  state.counters["peak_MB"] = static_cast<double>(usage.ru_maxrss) / 1024;
}

void LoadFromText(benchmark::State& state) {
  const std::u16string text = OrdersAsText();
  // Each unit of UTF-16 takes two bytes.
  state.counters["text_MB"] = static_cast<double>(text.size()) * 2 / 1048576;
  for (auto _ : state) {
    const auto orders = NewOrders();
    if (!orders->LoadDataFromXML(text) || orders->RecordCount() != kRecords)
      state.SkipWithError("not loaded");
  }
  Finish(state);
}
BENCHMARK(LoadFromText)->Unit(benchmark::kSecond);

void LoadFromDatabase(benchmark::State& state) {
  const auto file = std::filesystem::temp_directory_path() / "zregn-bench.db";
  // Creates the file or empties it, so that "create table" does not meet the table of an
  // interrupted run.
  std::ofstream(file, std::ios::trunc);
  const auto path = platform::TextOfPath(file);
  // The database object is a temporary, gone at the end of this statement and before the first
  // fetch.
  platform::Database(path).Run(
      u"create table orders as with recursive numbers(no) as "
      u"(select 1 union all select no + 1 from numbers where no < 1000000) "
      u"select no, 'customer ' || no customer, 'Hangzhou' city, 'an article' article, "
      u"no * 0.25 price, no * 0.5 amount, no % 100 pieces, date('2024-01-01') day, no % 2 paid, "
      u"'note' note from numbers");
  const auto report = CZRReport::Create();
  for (auto _ : state) {
    const auto orders = NewOrders();
    // Makes the recordset ready for the records that FetchData appends.
    orders->PrepareData();
    // The data source is made anew in each round, so its setup is part of the time.
    CreateDataSource({*report, orders.get(), path, u"select * from orders"})->FetchData();
    if (orders->RecordCount() != kRecords) state.SkipWithError("not loaded");
  }
  std::filesystem::remove(file);
  Finish(state);
}
BENCHMARK(LoadFromDatabase)->Unit(benchmark::kSecond);

void SortByTwoKeys(benchmark::State& state) {
  const auto orders = NewOrders();
  orders->LoadDataFromXML(OrdersAsText());
  // With seven cities, about 143,000 orders share each one, so the second key decides most of the
  // order.
  for (auto _ : state) orders->Resort(u"City;Customer DESC", 1, 0);
  Finish(state);
}
BENCHMARK(SortByTwoKeys)->Unit(benchmark::kSecond);

void WalkAllFields(benchmark::State& state) {
  const auto orders = NewOrders();
  orders->LoadDataFromXML(OrdersAsText());
  for (auto _ : state) {
    double sum = 0;
    // First goes back to the start, as the round before left the recordset at its end.
    for (orders->First(); !orders->Eof(); orders->Next()) {
      for (const auto& field : *orders->Fields) {
        if (!field->IsNull()) sum += static_cast<double>(field->Helper().GetRawData().size());
      }
    }
    // Keeps the compiler from dropping the sum, and with it the reading of the fields.
    benchmark::DoNotOptimize(sum);
  }
  Finish(state);
}
BENCHMARK(WalkAllFields)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace ZRDefine
