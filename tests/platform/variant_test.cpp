/*
 * Conversions between variant types are checked through one table, whose results are all turned
 * into text for comparison. Converted does both steps and names the error when the first one
 * fails. DefaultValue stands in for an object, so that converting an object leads through Invoke
 * to the value it holds.
 */
#include "platform/com/variant.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

#include "platform/text/encoding.h"

namespace platform {
namespace {
using namespace std::literals;

// An object whose default member gives a value.
struct DefaultValue final : IDispatch {
  explicit DefaultValue(Variant given) : value(std::move(given)) {}
  HRESULT QueryInterface(const IID&, void**) override { return E_NOINTERFACE; }
  // The objects live on the stack of a test, so counting references must not delete them.
  std::uint32_t AddRef() override { return 1; }
  std::uint32_t Release() override { return 1; }
  HRESULT GetTypeInfo(const InterfaceInfo**) override { return E_NOTIMPL; }
  HRESULT GetIDOfName(const char16_t*, DISPID*) override { return DISP_E_UNKNOWNNAME; }
  HRESULT Invoke(DISPID member, std::uint16_t, const DISPPARAMS&, VARIANT* result) override {
    return member == DISPID_VALUE ? VariantCopy(result, &value) : DISP_E_MEMBERNOTFOUND;
  }
  Variant value;
};

// Both as text, so that one table holds every kind.
std::string Converted(const Variant& source, VARTYPE type) {
  // The old text shows that a failed conversion leaves its target as it was.
  Variant result(u"old");
  const HRESULT code = VariantChangeType(result, source, type);
  if (FAILED(code)) {
    EXPECT_EQ(ViewOf(result.bstr), u"old");
    return code == DISP_E_OVERFLOW ? "overflow" : code == DISP_E_TYPEMISMATCH ? "mismatch" : "?";
  }
  EXPECT_EQ(result.vt, type);
  // Source and target are the same variant here, so the source must be read before the target is
  // cleared.
  EXPECT_EQ(VariantChangeType(result, result, VT_BSTR), S_OK);
  return ToUtf8(ViewOf(result.bstr));
}

TEST(VariantConversion, FollowsOneTable) {
  const Variant bytes = Variant::Bytes("ab", 2);
  DefaultValue number(u"2.5");
  // The default value of this object is an object again. The table expects a mismatch for it, so
  // one step is followed and not two.
  DefaultValue object{Variant(&number)};
  // Halves go to the even neighbour: 12.5 gives 12 and 13.5 gives 14. Currency does the same from
  // its ten-thousandths, so -25000 gives -2 but -25001 gives -3. 1e15 overflows as currency,
  // because 1e19 ten-thousandths exceed 64 bits.
  const struct {
    Variant source;
    VARTYPE type;
    std::string_view expected;
  } cases[] = {
      {12.5, VT_I4, "12"},
      {13.5, VT_I4, "14"},
      {-2.5, VT_I4, "-2"},
      {CY{135000}, VT_I4, "14"},
      {CY{-25000}, VT_I4, "-2"},
      {CY{-25001}, VT_I4, "-3"},
      {u"13.5", VT_I4, "14"},
      {u" 1,234 ", VT_I4, "1234"},
      {3e9, VT_I4, "overflow"},
      {u"3000000000", VT_I4, "overflow"},
      {70000, VT_I2, "overflow"},
      {-1, VT_UI4, "overflow"},
      {NAN, VT_I4, "overflow"},
      {u"12ab", VT_I4, "mismatch"},
      {u"", VT_R8, "mismatch"},
      {u"1e400", VT_R8, "mismatch"},
      {u"0.5", VT_R8, "0.5"},
      {0.12345, VT_CY, "0.1234"},
      {1e15, VT_CY, "overflow"},
      {u"-12.5", VT_CY, "-12.5"},
      {true, VT_BSTR, "-1"},
      {true, VT_I4, "-1"},
      {u"true", VT_BOOL, "-1"},
      {u"0.0", VT_BOOL, "0"},
      {u"yes", VT_BOOL, "mismatch"},
      {0.25, VT_BOOL, "-1"},
      {Variant::Date(45285.4375), VT_BSTR, "2023/12/25 10:30:00"},
      {Variant::Date(45285.4375), VT_R8, "45285.4375"},
      {u"2023-12-25", VT_DATE, "2023/12/25"},
      {u"soon", VT_DATE, "mismatch"},
      {45285, VT_DATE, "2023/12/25"},
      {1e9, VT_DATE, "overflow"},
      {Variant(), VT_BSTR, ""},
      {Variant(), VT_I4, "0"},
      {Variant::Null(), VT_BSTR, "mismatch"},
      {bytes, VT_BSTR, "mismatch"},
      {&number, VT_I4, "2"},
      {&number, VT_BSTR, "2.5"},
      {&object, VT_I4, "mismatch"},
      {1, VT_ARRAY | VT_UI1, "mismatch"},
  };
  for (const auto& c : cases) {
    // The rows have no names, so the distance from the start of the table tells which one failed.
    EXPECT_EQ(Converted(c.source, c.type), c.expected) << "case " << &c - cases << " to " << c.type;
  }
}

TEST(VariantConversion, ReadsThroughReferencesAndKeepsBytesAndGuids) {
  double number = 2.5;
  Variant reference;
  reference.vt = VT_R8 | VT_BYREF;
  reference.byref = &number;
  EXPECT_EQ(Converted(reference, VT_I4), "2");

  const Variant bytes = Variant::Bytes("ab", 2);
  Variant copy;
  ASSERT_EQ(VariantChangeType(copy, bytes, VT_ARRAY | VT_UI1), S_OK);
  // The copy needs an array of its own, as two variants with one array would both own it.
  EXPECT_NE(copy.array, bytes.array);
  EXPECT_EQ(copy.array->bytes[1], 'b');

  GUID id{0x12345678, 0x9ABC, 0xDEF0, {1, 2, 3, 4, 5, 6, 7, 8}};
  VARIANT guid{VT_GUID, {}};
  guid.guid = &id;
  EXPECT_EQ(Converted(guid, VT_BSTR), "{12345678-9ABC-DEF0-0102-030405060708}");
}

}  // namespace
}  // namespace platform
