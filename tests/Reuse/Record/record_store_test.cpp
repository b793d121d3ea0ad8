/*
 * Checks a store of records against plain lists of texts. The fields of a table carry values both
 * ways: a test puts values into them and has the store append or overwrite a record, and moving
 * the cursor loads a record back into the same fields. So whoever reads a field sees the record
 * that was loaded last. The sort and filter tests compare the active order, which decides what
 * records a walk meets.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <deque>
#include <random>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Record/CRecordStore.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

using testing::ElementsAre;

// A store with its fields.
struct Table {
  // A deque leaves its elements in place when it grows at the end, so the pointers collected while
  // fields are added stay good. A vector would move them.
  std::deque<RecordField> fields;
  std::unique_ptr<CRecordStore> store;

  explicit Table(std::initializer_list<ZRFieldType> types, std::int32_t length = 0,
                 bool editable = true) {
    std::vector<RecordField*> columns;
    for (const auto type : types) {
      fields.emplace_back().SetFieldType(type);
      if (type == zrftString) fields.back().Length = length;
      columns.push_back(&fields.back());
    }
    store = std::make_unique<CRecordStore>(columns, editable);
  }
  // The store was given pointers to the fields, so it goes first.
  ~Table() { store.reset(); }

  // Clearing first leaves the fields without a text null, as the third of three is after two
  // texts. There may be fewer texts than fields, not more.
  void Add(std::initializer_list<std::u16string_view> texts) {
    store->ClearFields();
    auto field = fields.begin();
    for (const auto text : texts) (field++)->PutString(text);
    store->Append();
  }
  // Reads the field, not the store. Null has its own text to tell it from an empty string.
  std::u16string At(std::size_t field) {
    return fields[field].IsNull() ? u"(null)" : fields[field].Helper().GetString();
  }
  // Walks the active order, so under a filter it lists just the filter's records. The cursor ends
  // on the last of them.
  std::vector<std::u16string> Column(std::size_t field) {
    std::vector<std::u16string> texts;
    for (int i = 0; i < store->Count(); ++i) {
      store->MoveTo(i);
      texts.push_back(At(field));
    }
    return texts;
  }
};

// All types, values of every size and nulls, against a plain list of texts.
TEST(RecordStore, GivesBackWhatItWasGiven) {
  for (const bool editable : {true, false}) {
    Table table({zrftString, zrftBinary, zrftInteger, zrftFloat, zrftCurrency, zrftBoolean,
                 zrftDateTime, zrftString, zrftInteger, zrftString},
                0, editable);
    // The constructor gives one length to all string fields, but here only field 7 is to be cut,
    // so the store is built anew once that length is set.
    table.store.reset();
    table.fields[7].Length = 5;
    std::vector<RecordField*> columns;
    for (auto& field : table.fields) columns.push_back(&field);
    table.store = std::make_unique<CRecordStore>(columns, editable);

    std::mt19937 random(7);
    std::vector<std::vector<std::u16string>> expected;
    for (int i = 0; i < 300; ++i) {
      const std::u16string text(std::size_t{random() % 2 ? random() % 300 : random() % 40000 + 1},
                                u'文');
      const std::u16string values[] = {
          text,       u"AQID",       u"-7", u"2.5", u"-0.01", u"1", u"2024/2/29 13:05:09",
          u"sieben!", u"2147483647", u"x"};
      table.store->ClearFields();
      expected.emplace_back();
      for (std::size_t field = 0; field < columns.size(); ++field) {
        // An empty text is not put at all and so is expected as null. Field 7 keeps five
        // characters: "sieben!" comes back as "siebe".
        const bool isNull = random() % 3 == 0 || values[field].empty();
        if (!isNull) columns[field]->PutString(values[field]);
        expected.back().push_back(isNull ? u"(null)" : field == 7 ? u"siebe" : values[field]);
      }
      table.store->Append();
    }
    for (int i = 0; i < 2000; ++i) {
      // Records are visited in random order, so a null must also wipe what the record before left
      // in the field.
      const std::size_t record = random() % expected.size(), field = random() % columns.size();
      table.store->MoveTo(static_cast<std::int32_t>(record));
      ASSERT_EQ(table.At(field), expected[record][field]) << record << ' ' << field;
    }
  }
}

TEST(RecordStore, OverwritesOneRecordOnly) {
  Table table({zrftString, zrftInteger, zrftString}, 4);
  table.Add({u"one", u"", u"eins"});
  table.Add({u"two", u"2", u"zwei"});
  table.Add({u"three", u"3"});
  for (int i = 0; i < 3; ++i) {
    table.store->MoveTo(i);
    table.fields[1].PutInteger(100 + i);
    // MoveTo has loaded the whole record, so the third field, which is not touched, is written
    // back as it was. With a length of 4, "edited" becomes "edit".
    i == 1 ? table.fields[0].Clear() : table.fields[0].PutString(u"edited");
    table.store->Overwrite();
  }
  EXPECT_THAT(table.Column(0), ElementsAre(u"edit", u"(null)", u"edit"));
  EXPECT_THAT(table.Column(1), ElementsAre(u"100", u"101", u"102"));
  EXPECT_THAT(table.Column(2), ElementsAre(u"eins", u"zwei", u"(null)"));
}

TEST(RecordStore, MovesAndStopsAtTheEnds) {
  Table table({zrftInteger});
  CRecordStore& store = *table.store;
  EXPECT_EQ(store.Position(), -1);
  store.Next();
  store.Last();
  EXPECT_EQ(table.At(0), u"(null)");
  for (const auto text : {u"0", u"1", u"2", u"3"}) table.Add({text});

  using Step = std::function<void()>;
  // The cursor may stand at -1 or at the count, here 4, while the fields keep showing the nearest
  // record. Next and Prior step on from the record shown: Prior from 4 shows 2, as 3 was already
  // seen. MoveBy counts from the cursor itself, 4 - 2 = 2, and stops at the ends. After
  // ReplaceOrder, Next goes to the first record.
  const struct {
    Step step;
    std::int32_t cursor;
    const char16_t* shown;
  } walk[] = {
      {[&] { store.First(); }, 0, u"0"},
      {[&] { store.Prior(); }, -1, u"0"},
      {[&] { store.Prior(); }, -1, u"0"},
      {[&] { store.Next(); }, 1, u"1"},
      {[&] { store.Last(); }, 3, u"3"},
      {[&] { store.Next(); }, 4, u"3"},
      {[&] { store.Next(); }, 4, u"3"},
      {[&] { store.Prior(); }, 2, u"2"},
      {[&] { store.MoveBy(9); }, 4, u"3"},
      {[&] { store.MoveBy(-2); }, 2, u"2"},
      {[&] { store.MoveBy(-9); }, -1, u"0"},
      {[&] { store.MoveTo(-5); }, -1, u"0"},
      {[&] { store.MoveTo(99); }, 4, u"3"},
      {[&] { store.MoveTo(1); }, 1, u"1"},
      {[&] { store.ReplaceOrder({store.ActiveOrder()[2]}), store.Next(); }, 0, u"2"},
  };
  int number = 0;
  for (const auto& [step, cursor, shown] : walk) {
    step();
    EXPECT_EQ(store.Cursor(), cursor) << "step " << number;
    EXPECT_EQ(table.At(0), shown) << "step " << number++;
  }
}

// Compares the key's values in two records. Nulls come first, and what is no number comes last.
int Compare(CRecordStore& store, CRecordStore::Record a, CRecordStore::Record b,
            const SortKey& key) {
  // Loading the second record overwrites the fields, so the values of the first are taken out into
  // a tuple.
  const auto read = [&](CRecordStore::Record record) {
    store.LoadRecord(record);
    const auto& value = key.field->Helper();
    return std::tuple(key.field->IsNull(), value.GetFloat(), value.GetVariant());
  };
  const auto [aIsNull, aNumber, aValue] = read(a);
  const auto [bIsNull, bNumber, bValue] = read(b);
  // With only a null this is 0 - 1 = -1, which puts a first. Two nulls are equal.
  if (aIsNull || bIsNull) return bIsNull - aIsNull;
  if (key.field->FieldType() == zrftString) {
    return platform::CompareText(platform::ViewOf(aValue.bstr), platform::ViewOf(bValue.bstr),
                                 key.caseSensitive);
  }
  if (std::isnan(aNumber) || std::isnan(bNumber)) return std::isnan(aNumber) - std::isnan(bNumber);
  return (aNumber > bNumber) - (aNumber < bNumber);
}

// The store sorts by keys of bytes. They must give the order that comparing the values gives.
TEST(RecordStore, SortsAsValuesCompare) {
  Table table({zrftString, zrftFloat, zrftInteger});
  const std::u16string words[] = {u"",   u"a", u"A",    u"ab",   u"b",  u"Äb",
                                  u"10", u"9", u"北京", u"上海", u"a b"};
  // With null, 11 words and 9 values make 99 pairs, so 500 records must repeat some and the tie
  // rule is tested too.
  const double numbers[] = {0.0, -0.0, -1.5, 1e300, -1e-300, 2, std::nan(""), 1e-9};
  std::mt19937 random(3);
  for (int i = 0; i < 500; ++i) {
    table.store->ClearFields();
    table.fields[0].PutString(words[random() % std::size(words)]);
    if (random() % 4) table.fields[1].PutFloat(numbers[random() % std::size(numbers)]);
    table.fields[2].PutInteger(static_cast<std::int32_t>(random()));
    table.store->Append();
  }
  // The bits of kind run through the eight mixes of three flags. Kind 5 sets the first flag of the
  // text key and that of the number key.
  for (int kind = 0; kind < 8; ++kind) {
    const std::vector<SortKey> keys{{&table.fields[0], (kind & 1) != 0, (kind & 2) != 0},
                                    {&table.fields[1], (kind & 4) != 0, true}};
    auto expected = table.store->ActiveOrder();
    std::ranges::sort(expected, [&](auto a, auto b) {
      for (const SortKey& key : keys) {
        // A descending key turns the whole order round, so its nulls come last.
        if (const int order = Compare(*table.store, a, b, key)) return (order < 0) == key.ascending;
      }
      // Equal records follow their record numbers, in the direction of the last key. That leaves
      // no ties, so the result can't depend on the order the previous round left.
      return keys.back().ascending ? a < b : a > b;
    });
    table.store->Sort(keys);
    EXPECT_EQ(table.store->ActiveOrder(), expected) << kind;
  }
  table.store->Sort(std::vector<SortKey>{{&table.fields[2]}});
  table.store->Next();
  EXPECT_EQ(table.store->Cursor(), 0);
  EXPECT_TRUE(std::ranges::is_sorted(table.store->ActiveOrder(), [&](auto a, auto b) {
    return Compare(*table.store, a, b, {&table.fields[2]}) < 0;
  }));
}

TEST(RecordStore, KeepsItsRecordsWhenMemoryRunsOut) {
  Table table({zrftString});
  table.Add({u"kept"});
  // The text of 40,000 UTF-16 units needs 80,000 bytes, more than this limit.
  platform::SetLargestBlock(60000);
  table.store->ClearFields();
  table.fields[0].PutString(std::u16string(40000, u'x'));
  EXPECT_THROW(table.store->Append(), CZRException);
  // The limit would outlast the test, so it is lifted before anything else is stored.
  platform::SetLargestBlock(SIZE_MAX);
  EXPECT_THAT(table.Column(0), ElementsAre(u"kept"));
  table.Add({u"next"});
  EXPECT_THAT(table.Column(0), ElementsAre(u"kept", u"next"));
}

// Moved for every megabyte, a million records take a minute to load.
TEST(RecordStore, SeldomMovesItsRecordsToGrow) {
  Table table({zrftString});
  const std::u16string text(20000, u'x');
  const std::byte* place = nullptr;
  int moves = 0;
  for (int i = 0; i < 1000; ++i) {
    table.Add({text});
    table.store->First();
    const std::byte* const now = table.store->ValueBytes(0)->data();
    // A new address for the first record's value means that the records moved. The first round
    // counts as well, since place starts as null.
    moves += now != place;
    place = now;
  }
  EXPECT_LE(moves, 12);
}

TEST(RecordStore, AFilterIsWalkedAndGrows) {
  Table table({zrftInteger});
  for (const auto text : {u"0", u"1", u"2", u"3"}) table.Add({text});
  const auto& order = table.store->ActiveOrder();
  table.store->SetFilter(CRecordStore::Order{order[3], order[1]});
  // A record appended under a filter joins the end of the filter's order.
  table.Add({u"4"});
  EXPECT_THAT(table.Column(0), ElementsAre(u"3", u"1", u"4"));
  table.store->Sort(std::vector<SortKey>{{&table.fields[0]}});
  EXPECT_THAT(table.Column(0), ElementsAre(u"1", u"3", u"4"));
  // An empty order is a filter that lets nothing through, while {} takes the filter off and brings
  // back the order of appending.
  table.store->SetFilter(CRecordStore::Order());
  EXPECT_TRUE(table.fields[0].IsNull());
  table.store->SetFilter({});
  EXPECT_THAT(table.Column(0), ElementsAre(u"0", u"1", u"2", u"3", u"4"));
  table.store->Clear();
  EXPECT_TRUE(table.fields[0].IsNull());
}

}  // namespace
}  // namespace ZRReuse
