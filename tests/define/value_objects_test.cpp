/*
 * Exercises small objects that hold a value: a date, a block of bytes and a list of pictures. Most
 * checks concern the state after a failure, since these objects report it through their results
 * and don't keep the former value. The byte object is passed through variants, files and recordset
 * fields, and the picture list is checked for its order and its positions, which start at 1.
 */
#include <gtest/gtest.h>

#include "define/Picture/CZRImageList.h"
#include "define/Recordset/CZRRecordset.h"
#include "define/Utility/CZRBinaryObject.h"
#include "define/Utility/CZRDateTime.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"

namespace ZRDefine {
namespace {
using platform::Variant;

TEST(DateTime, SplitsDates) {
  const auto time = CZRDateTime::Create();
  EXPECT_GE(time->Year(), 2024);
  // Whole days since 30 December 1899 plus a fraction: half a day is 12 o'clock, and day 2 is 1
  // January 1900, a Monday, hence 1 below.
  time->SetAsFloat(2.5);
  EXPECT_EQ(time->Hour(), 12);
  EXPECT_EQ(time->DayOfWeek(), 1);
  time->ValueFromDate(2024, 12, 31);
  EXPECT_EQ(time->DayOfYear(), 366);
  EXPECT_EQ(time->Format(u"yyyy-M-d"), u"2024-12-31");
  // A day that doesn't exist isn't carried over into March. It makes the whole value invalid, and
  // each getter then has its own answer for that.
  time->ValueFromDate(2024, 2, 30);
  EXPECT_EQ(time->Year(), -1);
  EXPECT_EQ(time->Format(u"yyyy-MM-dd"), u"Invalid DateTime");
  EXPECT_EQ(time->DayOfWeek(), -2);
}

TEST(BinaryObject, TakesAndGivesBytes) {
  const TemporaryFolder folder;
  const auto path = (folder.path / "a").u16string();
  const auto object = CZRBinaryObject::Create();
  // An object without bytes has nothing to save: no file, and an empty variant.
  EXPECT_FALSE(object->SaveToFile(path));
  EXPECT_EQ(object->SaveToVariant().vt, VT_EMPTY);
  // A text is taken as Base64, so these four characters become three bytes.
  EXPECT_TRUE(object->LoadFromVariant(Variant(u"YWJj")));
  EXPECT_EQ(object->Bytes(), "abc");
  EXPECT_TRUE(object->SaveToFile(path));

  const auto other = CZRBinaryObject::Create();
  EXPECT_TRUE(other->LoadFromVariant(object->SaveToVariant()));
  EXPECT_EQ(other->AsBase64Text(), u"YWJj");
  // A number is refused, and the bytes held before are gone as well.
  EXPECT_FALSE(other->LoadFromVariant(Variant(1)));
  EXPECT_EQ(other->DataSize(), 0);
  EXPECT_TRUE(other->LoadFromFile(path));
  EXPECT_EQ(other->Bytes(), "abc");

  RecordedMessages user;
  EXPECT_FALSE(other->LoadFromFile(path + u"b"));
  EXPECT_EQ(user.texts.size(), 1u);
  EXPECT_TRUE(other->Bytes().empty());
}

TEST(BinaryObject, TakesTheBytesOfAField) {
  const auto records = CZRRecordset::Create(RecordsetOwner::Host, nullptr);
  auto* const photo = records->AddField(u"Photo", zrftBinary);
  auto* const name = records->AddField(u"Name", zrftString);
  records->PrepareData();
  records->Append();
  name->SetAsString(u"abc");
  // Starts with bytes, so that the failed load has something to clear.
  const auto object = CZRBinaryObject::Create("old");
  EXPECT_FALSE(object->LoadFromField(photo));
  EXPECT_TRUE(object->Bytes().empty());
  // The length is given because a zero byte stands in the middle.
  photo->SetValue(Variant::Bytes("a\0b", 3));
  EXPECT_TRUE(object->LoadFromField(photo));
  EXPECT_EQ(object->Bytes(), std::string("a\0b", 3));
  // Refused for the type of the field, though it does hold a text.
  EXPECT_FALSE(object->LoadFromField(name));
  records->Post();
}

TEST(ImageList, KeepsPicturesInOrder) {
  const auto list = CZRImageList::Create();
  const auto first = CZRPicture::Create("1");
  list->Add(first.get());
  // Adds no entry. The list ends up as first, "2", first, and removing entry 1 leaves "2" and
  // first.
  list->Add(nullptr);
  // Takes the address of the bytes as a number, followed by their length. Address 0 is refused.
  EXPECT_EQ(list->AddFromMemory(reinterpret_cast<std::uintptr_t>("2"), 1), S_OK);
  EXPECT_EQ(list->AddFromMemory(0, 1), E_INVALIDARG);
  list->Add(first.get());
  EXPECT_EQ(list->Remove(1), S_OK);
  EXPECT_EQ(list->Count(), 2);
  EXPECT_EQ(list->Item(1)->Bytes(), "2");
  EXPECT_EQ(list->Item(2), first.get());
  EXPECT_EQ(list->Remove(3), E_INVALIDARG);

  IZRPicture* picture = nullptr;
  EXPECT_EQ(platform::QueryFor<IZRImageList>(list.get())->get_Item(0, &picture), E_INVALIDARG);
}

}  // namespace
}  // namespace ZRDefine
