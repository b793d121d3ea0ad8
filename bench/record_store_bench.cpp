// A million orders of ten fields: loaded, sorted by two keys, and walked.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <memory>
#include <string>

#include "Reuse/Record/CRecordStore.h"

namespace ZRReuse {
namespace {

constexpr int kRecords = 1'000'000;
constexpr ZRFieldType kTypes[] = {zrftInteger,  zrftString,  zrftString,   zrftString,  zrftFloat,
                                  zrftCurrency, zrftInteger, zrftDateTime, zrftBoolean, zrftString};

struct Orders {
  RecordField fields[std::size(kTypes)];
  std::unique_ptr<CRecordStore> store;

  Orders() {
    std::vector<RecordField*> columns;
    for (std::size_t i = 0; i < std::size(kTypes); ++i) {
      fields[i].SetFieldType(kTypes[i]);
      columns.push_back(&fields[i]);
    }
    store = std::make_unique<CRecordStore>(std::move(columns), false);
  }

  void Load() {
    const std::u16string cities[] = {u"北京",     u"上海", u"Guangzhou", u"深圳",
                                     u"Hangzhou", u"成都", u"Xi'an"};
    std::u16string customer = u"Customer 000000";
    std::uint32_t random = 1;
    for (int i = 0; i < kRecords; ++i) {
      random = random * 214013 + 2531011;
      for (int digit = 0, rest = random >> 12; digit < 6; ++digit, rest /= 10) {
        customer[9 + digit] = static_cast<char16_t>(u'0' + rest % 10);
      }
      store->ClearFields();
      fields[0].PutInteger(i);
      fields[1].PutString(customer);
      fields[2].PutString(cities[(random >> 16) % std::size(cities)]);
      fields[3].PutString(u"A usual line of an order's text");
      fields[4].PutFloat(random * 0.01);
      fields[5].PutCurrency({static_cast<std::int64_t>(random) * 100});
      fields[6].PutInteger(static_cast<std::int32_t>(random >> 20));
      fields[7].PutDateTime(45000 + (random >> 22));
      fields[8].PutBoolean(random & 0x10000);
      if (i % 4) fields[9].PutString(u"note");
      store->Append();
    }
  }
};

double PeakMegabytes() {
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  return static_cast<double>(usage.ru_maxrss) / 1024;
}

void LoadRecords(benchmark::State& state) {
  for (auto _ : state) Orders().Load();
  state.counters["peak_MB"] = PeakMegabytes();
}
BENCHMARK(LoadRecords)->Unit(benchmark::kSecond);

void SortByTwoKeys(benchmark::State& state) {
  Orders orders;
  orders.Load();
  const SortKey keys[] = {{&orders.fields[2], true, false}, {&orders.fields[1], false, false}};
  for (auto _ : state) benchmark::DoNotOptimize(orders.store->SortIndexCopy(keys));
  state.counters["peak_MB"] = PeakMegabytes();
}
BENCHMARK(SortByTwoKeys)->Unit(benchmark::kSecond);

void WalkAllFields(benchmark::State& state) {
  Orders orders;
  orders.Load();
  for (auto _ : state) {
    double sum = 0;
    for (orders.store->First(); orders.store->Cursor() < kRecords; orders.store->Next()) {
      for (RecordField& field : orders.fields) {
        if (!field.IsNull()) sum += static_cast<double>(field.Helper().GetRawData().size());
      }
    }
    benchmark::DoNotOptimize(sum);
  }
  state.counters["peak_MB"] = PeakMegabytes();
}
BENCHMARK(WalkAllFields)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace ZRReuse
