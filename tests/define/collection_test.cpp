/*
 * Tests the collection template through a minimal element and collection. Hosts count positions
 * from 1 and get S_OK with no item for what is absent. Enumerators work on the live list, so a
 * removal shows even in one made before it. The last test uses the same elements to check Assign.
 */
#include "Reuse/Model/Collection.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "define/Element/CZRObject.h"
#include "shells/IZRColumn.h"
#include "shells/IZRColumns.h"

namespace ZRReuse {
namespace {
using namespace std::literals;
using platform::ComPtr;
using platform::Text;
using platform::Variant;

class Column : public ZRDefine::CZRObject {
 public:
  using Interface = IZRColumn;
  explicit Column(Text name) : Name(std::move(name)) {}
  Text Name;
  void SaveProperties(ZRDefine::CRPropertyEncoderBase&) override {}
  bool LoadProperties(ZRDefine::CRPropertyDecoderBase&) override { return false; }

 protected:
  // Copies Tag alone, which is why the Assign test looks at Tag.
  void AssignProperties(CZRObject& other) override { Tag = other.Tag; }
};

class Columns : public Collection<Column> {
 public:
  using Interface = IZRColumns;
  void AddNamed(Text name) { Append(platform::MakeObject<Column>(std::move(name))); }
};

ComPtr<Columns> MakeColumns(std::initializer_list<Text> names) {
  auto columns = platform::MakeObject<Columns>();
  for (const auto& name : names) columns->AddNamed(name);
  return columns;
}

std::u16string Names(const Columns& columns) {
  std::u16string names;
  for (const auto& column : columns) names += column->Name.str();
  return names;
}

TEST(Collection, FindsByPositionAndByName) {
  // The first item is named 2, so the text 2 must find position 1 and not the second item. A null
  // name and an empty one differ: the empty text finds item 4, the null text nothing.
  const auto columns = MakeColumns({u"2", u"b", Text(), u""});
  IDispatch* const item = columns->ItemAt(1)->Dispatch();
  const struct {
    Variant index;
    int position;  // 0: none
  } cases[] = {
      {1, 1},
      {0, 0},
      {4, 4},
      {5, 0},
      {-1, 0},
      {u"2", 1},
      {u"B", 2},
      {u"b2", 0},
      {u"", 4},
      {Text(), 0},
      {Variant(true), 0},
      {Variant(2.6), 3},
      {item, 0},
      {Variant(), 0},
  };
  // A fraction is rounded, 2.6 to 3. A Boolean, an item's own interface and an empty variant find
  // nothing.
  for (const auto& each : cases) {
    EXPECT_EQ(columns->Item(each.index), columns->ItemAt(each.position))
        << "case " << &each - cases;
  }
  EXPECT_EQ(columns->IndexByName(u"c"), -1);
}

TEST(Collection, GivesHostsNoneForWhatIsNotThere) {
  const auto host = platform::QueryFor<IZRColumns>(MakeColumns({u"a"}).get());
  for (const auto position : {0, 2}) {
    // A bogus start value proves that the call overwrites it with null.
    auto* item = reinterpret_cast<IZRColumn*>(1);
    EXPECT_EQ(host->ItemAt(position, &item), S_OK);
    EXPECT_EQ(item, nullptr);
  }
  EXPECT_EQ(host->Remove(Variant(u"x")), S_OK);
  std::int32_t count;
  EXPECT_EQ(host->get_Count(&count), S_OK);
  EXPECT_EQ(count, 1);
}

TEST(Collection, MovesItemsWithinItsEnds) {
  // The order is the final position, held within 1 and the count: moving 1 to 2 gives BAC, 99 puts
  // an item last, and an index that finds nothing changes nothing.
  const struct {
    Variant index;
    int order;
    std::u16string_view names;
  } cases[] = {{1, 3, u"BCA"}, {3, INT32_MAX, u"ABC"}, {u"c", 0, u"CAB"}, {2, 1, u"BAC"},
               {4, 1, u"ABC"}, {u"x", 1, u"ABC"},      {1, 2, u"BAC"},    {2, 99, u"ACB"}};
  for (const auto& each : cases) {
    const auto columns = MakeColumns({u"A", u"B", u"C"});
    columns->ChangeItemOrder(each.index, each.order);
    EXPECT_EQ(Names(*columns), each.names) << "case " << &each - cases;
  }
}

TEST(Collection, EnumeratorsOutliveChanges) {
  auto columns = MakeColumns({u"a", u"b", u"c"});
  const auto items = columns->_NewEnum();
  Variant item;
  EXPECT_EQ(items->Next(1, &item, nullptr), S_OK);
  EXPECT_EQ(platform::EngineObject<Column>(item.dispatch)->Name, u"a");
  ComPtr<IEnumVARIANT> copy;
  EXPECT_EQ(items->Clone(copy.Out()), S_OK);
  columns->Remove(Variant(3));
  VARIANT rest[3]{};
  std::uint32_t fetched;
  EXPECT_EQ(items->Next(3, rest, &fetched), S_FALSE);
  EXPECT_EQ(fetched, 1u);
  // These are plain VARIANTs, so the reference to the second item has to be released by hand.
  VariantClear(rest);
  columns->RemoveAll();
  // The last pointer held here goes, yet the enumerators stay usable and find an empty list.
  columns.reset();
  EXPECT_EQ(copy->Next(1, rest, &fetched), S_FALSE);
  EXPECT_EQ(items->Reset(), S_OK);
  EXPECT_EQ(items->Skip(1), S_FALSE);
}

TEST(ReportElement, AssignTakesElementsOnly) {
  const auto columns = MakeColumns({u"a", u"b"});
  const auto host = platform::QueryFor<IZRColumn>(columns->ItemAt(1));
  columns->ItemAt(1)->Tag = u"old";
  columns->ItemAt(2)->Tag = u"new";
  // Null, an object that is no element, and the element itself all succeed without a change.
  for (IDispatch* harmless :
       {static_cast<IDispatch*>(nullptr), columns->Dispatch(), columns->ItemAt(1)->Dispatch()}) {
    EXPECT_EQ(host->Assign(harmless), S_OK);
    EXPECT_EQ(columns->ItemAt(1)->Tag, u"old");
  }
  EXPECT_EQ(host->Assign(columns->ItemAt(2)->Dispatch()), S_OK);
  EXPECT_EQ(columns->ItemAt(1)->Tag, u"new");
  EXPECT_EQ(host->_ObjSave(), E_UNEXPECTED);  // outside of the designer's protocol
}

}  // namespace
}  // namespace ZRReuse
