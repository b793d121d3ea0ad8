/*
 * Fills a detail grid's empty recordset with 100 made-up records. Fields that the grid groups by
 * keep a value over a run of records, so that groups appear, while the others are drawn anew for
 * each record. Both kinds share one generator, so the order of seeding and drawing decides the
 * values.
 */
#include "define/DataSource/SampleData.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "Reuse/Text/AppendInteger.h"
#include "Reuse/Text/NameList.h"
#include "define/Grid/CZRDetailGrid.h"
#include "platform/text/calendar.h"

namespace ZRDefine {
namespace {

// The generator is written out so that a design shows the same numbers on every system.
class Random {
 public:
  void Seed(std::uint32_t seed) { state_ = seed; }
  // The state wraps modulo 2^32, and 15 of its upper bits are reduced to 0 through limit - 1.
  // Seed(0) leads to the state 2531011, whose bits give 38, so Below(10) is 8.
  std::int32_t Below(std::int32_t limit) {
    state_ = state_ * 214013 + 2531011;
    return static_cast<std::int32_t>(state_ >> 16 & 0x7FFF) % limit;
  }

 private:
  std::uint32_t state_ = 1;
};

std::u16string Numbered(std::u16string_view name, std::int32_t number) {
  return std::u16string(name) + u' ' + ZRReuse::IntegerText(number);
}

class SampleKeyField {
 public:
  explicit SampleKeyField(CZRField& field) : field_(field) {}

  // The counter's old value is the seed, and the level stretches the run. For the first value
  // Below(10) is 8, so level 1 lasts 9 records and level 2 lasts 18.
  void StartValue(std::int32_t level, Random& random) {
    random.Seed(value_++);
    recordsLeft_ = level * (random.Below(10) + 1);
  }
  bool NeedsNewValue() const { return recordsLeft_ == 0; }

  void Put(Random& random) {
    --recordsLeft_;
    switch (field_.FieldType()) {
      case zrftString:
        return field_.PutString(Numbered(field_.Name, static_cast<std::int32_t>(value_)));
      case zrftInteger: return field_.PutInteger(static_cast<std::int32_t>(value_));
      case zrftFloat:
      case zrftCurrency: random.Seed(10000); return field_.PutFloat(random.Below(10000) / 100.0);
      case zrftBoolean: return field_.PutBoolean(random.Below(2) == 0);
      // The time of day is cut off, so that it can't split a group.
      case zrftDateTime: return field_.PutDateTime(std::floor(platform::CurrentDate()) + value_);
      default: return;
    }
  }

 private:
  CZRField& field_;
  std::int32_t recordsLeft_ = 0;
  std::uint32_t value_ = 0;
};

void PutVaried(CZRField& field, Random& random) {
  // About one value in twenty is left out, so the design also shows fields without one.
  if (random.Below(20) == 0) return;
  switch (field.FieldType()) {
    case zrftString: return field.PutString(Numbered(field.Name, random.Below(10000)));
    case zrftInteger: return field.PutInteger(random.Below(10000) - 5000);
    case zrftFloat:
    case zrftCurrency: return field.PutFloat((random.Below(10000) - 5000) / 100.0);
    case zrftBoolean: return field.PutBoolean(random.Below(2) == 0);
    case zrftDateTime:
      return field.PutDateTime(platform::CurrentDate() + random.Below(10000) / 100.0);
    default: return;
  }
}

}  // namespace

void GenerateSampleData(CZRDetailGrid& grid) {
  CZRRecordset& recordset = *grid.Recordset;
  if (recordset.RecordCount() > 0) return;
  std::vector<SampleKeyField> keys;
  std::vector<CZRField*> others;
  for (const auto& field : *recordset.Fields) others.push_back(field.get());
  for (const auto& fields : grid.GroupFields()) {
    const auto fieldOf = [&](std::u16string_view name) { return recordset.FieldByName(name); };
    for (CZRField* const field : ZRReuse::FindNamed(fields, fieldOf)) {
      keys.emplace_back(*field);
      // Otherwise PutVaried would overwrite the key's value and break up its group.
      std::erase(others, field);
    }
  }
  Random random;
  for (std::uint32_t record = 0; record < 100; ++record) {
    recordset.Append();
    for (std::size_t i = 0; i < keys.size(); ++i) {
      if (keys[i].NeedsNewValue()) {  // The inner groups get new values with it.
        for (std::size_t k = i; k < keys.size(); ++k) {
          keys[k].StartValue(static_cast<std::int32_t>(keys.size() - k), random);
        }
      }
      keys[i].Put(random);
    }
    // Seeding by record makes these values independent of how many numbers the keys have drawn.
    random.Seed(record);
    for (CZRField* const field : others) PutVaried(*field, random);
    recordset.Post();
  }
}

}  // namespace ZRDefine
