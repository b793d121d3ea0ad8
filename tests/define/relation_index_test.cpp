/*
 * Looks up a stored key of 12 by values of other field types, which match only if they give 12 in
 * the key's type.
 */
#include <gtest/gtest.h>

#include "define/SubReport/RelationIndex.h"

namespace ZRDefine {
namespace {

TEST(RelationIndex, ComparesValuesInTheTypeOfTheKey) {
  const struct {
    ZRFieldType keyType, valueType;
    const char16_t* value;
    std::size_t found;
  } cases[] = {
      {zrftInteger, zrftString, u"12", 1},
      {zrftString, zrftInteger, u"12", 1},
      {zrftInteger, zrftBinary, u"AAEC", 0},
      {zrftInteger, zrftString, u"", 0},
  };
  for (const auto& [keyType, valueType, text, found] : cases) {
    ZRReuse::RecordField key, value;
    key.SetFieldType(keyType);
    value.SetFieldType(valueType);
    ZRReuse::CRecordStore store({&key}, false);
    // Append stores what the key field holds at that moment, so the 12 must be put first, as a
    // text where the key is a string.
    key.PutInteger(12);
    store.Append();
    value.PutString(text);
    ZRReuse::RecordField *const keys[] = {&key}, *const values[] = {&value};
    EXPECT_EQ(RelationIndex(store, keys).Find(values).size(), found) << keyType << valueType;
  }
}

}  // namespace
}  // namespace ZRDefine
