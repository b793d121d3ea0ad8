/*
 * Puts COM interfaces over two small C++ classes, each of which names its interface with the alias
 * Interface. Calls go in through that interface, or by name through IDispatch, and the tests then
 * look at the C++ members to see what arrived.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/com/shell.h"
#include "shells/IZRPen.h"
#include "shells/IZRPageHeader.h"

namespace platform {
namespace {
using namespace std::literals;

class Pen : public Object {
 public:
  using Interface = IZRPen;
  double Width = 1;
  ZRPenStyle Style() const { return style; }
  void SetStyle(ZRPenStyle value) { style = value; }
  ZRPenStyle style = zrpsSolid;
};

class Header : public Object {
 public:
  using Interface = IZRPageHeader;
  Text Name, Tag;
  VARIANT_BOOL Visible = 1;
  void Assign(Header* other) { Name = other->Name; }
  HRESULT _HasSectionFormatScript() { return S_FALSE; }
};

TEST(ComObject, ServesFieldsAndFunctionsAsProperties) {
  const auto pen = MakeObject<Pen>();
  const auto host = QueryFor<IZRPen>(pen.get());
  ASSERT_TRUE(host);
  EXPECT_EQ(host->put_Width(2.5), S_OK);
  EXPECT_EQ(pen->Width, 2.5);
  EXPECT_EQ(host->put_Style(zrpsDot), S_OK);
  ZRPenStyle style{};
  EXPECT_EQ(host->get_Style(&style), S_OK);
  EXPECT_EQ(style, zrpsDot);
  EXPECT_EQ(host->get_Style(nullptr), E_POINTER);
  // Pen has no member for Color, yet the interface has the call, which answers E_NOTIMPL.
  OLE_COLOR color;
  EXPECT_EQ(host->get_Color(&color), E_NOTIMPL);
}

TEST(ComObject, TextsKeepNullApartFromEmptyAndEndAtNull) {
  const auto header = MakeObject<Header>();
  const auto host = QueryFor<IZRSection>(header.get());
  BSTR name;
  ASSERT_EQ(host->get_Name(&name), S_OK);
  EXPECT_EQ(name, nullptr);
  // The view has five characters with a null in the middle; only the two before it are kept.
  host->put_Name(BstrArg(u"ab\0cd"sv));
  EXPECT_EQ(header->Name.str(), u"ab");
}

TEST(ComObject, CallsByNameAndWeakLinks) {
  auto header = MakeObject<Header>();
  IDispatch* host = header->Dispatch();
  DISPID id;
  // Names are found whatever the case of their letters.
  ASSERT_EQ(host->GetIDOfName(u"vISIBLE", &id), S_OK);
  // The value stays 0, which as VT_BOOL is false. Visible starts as 1, so the change shows.
  Variant value(0);
  value.vt = VT_BOOL;
  EXPECT_EQ(host->Invoke(id, DISPATCH_PROPERTYPUT, {&value, 1}, nullptr), S_OK);
  EXPECT_EQ(header->Visible, 0);
  const auto other = MakeObject<Header>();
  other->Name = u"Other";
  // The object travels as an IDispatch, and Assign gets it as a Header pointer.
  const Variant argument(other->Dispatch());
  ASSERT_EQ(host->GetIDOfName(u"Assign", &id), S_OK);
  EXPECT_EQ(host->Invoke(id, DISPATCH_METHOD, {&argument, 1}, nullptr), S_OK);
  EXPECT_EQ(header->Name, u"Other");
  ASSERT_EQ(host->GetIDOfName(u"_hasSectionFormatScript", &id), S_OK);
  // The method's own HRESULT comes back from Invoke, even a success code other than S_OK.
  EXPECT_EQ(host->Invoke(id, DISPATCH_METHOD, {nullptr, 0}, nullptr), S_FALSE);

  const WeakPtr<Header> weak(header);
  EXPECT_EQ(weak.get(), header.get());
  // The weak link holds no reference, so dropping the strong one ends the object and empties the
  // link.
  header.reset();
  EXPECT_FALSE(weak);
}

}  // namespace
}  // namespace platform
