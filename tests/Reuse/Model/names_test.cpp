/*
 * Tests the tables that turn names into numbers and back, for enumerations, flag sets and colours.
 * Reading ignores case and may accept several spellings, whereas writing gives one, so a text need
 * not come back as it was.
 */
#include <gtest/gtest.h>

#include "Reuse/Draw/ColorNames.h"
#include "enum_names.h"

namespace ZRReuse {
namespace {

TEST(EnumNames, ReadsEverySpellingAndWritesTheFirst) {
  EXPECT_EQ(FindIdByName(ZRBarcodeDirectionNames, u"dbottomtotop"), 4);
  EXPECT_EQ(FindNameById(ZRBarcodeDirectionNames, 4), u"BottomToTop");
  EXPECT_EQ(FindIdByName(ZRTextAlignNames, u"TopJustify"), std::nullopt);
  // A number without a name gives a view with null data, which sets it apart from an empty name.
  EXPECT_EQ(FindNameById(ZRTextAlignNames, 19).data(), nullptr);
}

TEST(EnumNames, FlagSets) {
  // One bar at the end is allowed. An empty name elsewhere or an unknown one voids the whole set.
  const struct {
    std::u16string_view names;
    std::optional<std::int32_t> flags;
  } cases[] = {{u"", 0},
               {u"PaperMargin|PaperKind", 3},
               {u"PaperMargin|", 1},
               {u"|PaperMargin", {}},
               {u"PaperMargin||PaperKind", {}},
               {u"PaperMargin|Nope", {}}};
  for (const auto& each : cases) {
    EXPECT_EQ(FlagsOfNames(ZRSharePrintSetupOptionNames, each.names), each.flags)
        << "case " << &each - cases;
  }
  // The bit 64 has no name and is left out.
  EXPECT_EQ(NamesOfFlags(ZRSharePrintSetupOptionNames, 3 | 64), u"PaperMargin|PaperKind");
}

TEST(ColorNames, NamesAndDigits) {
  EXPECT_EQ(ColorToText(0x8000000F), u"BtnFace");
  // Reading resolves a system colour to its real value, so the high bit that marks it is gone.
  EXPECT_EQ(ColorFromText(u"btnface"), ResolveSystemColor(0x8000000F));
  EXPECT_FALSE(*ColorFromText(u"btnface") & 0x80000000);
  EXPECT_EQ(ColorToText(0x123456), u"00123456");
  // Digits are hexadecimal, with red in the lowest byte. More than fit into 32 bits give the
  // highest value.
  const struct {
    std::u16string_view text;
    std::optional<OLE_COLOR> color;
  } cases[] = {{u"Red", 0xFF}, {u"00123456", 0x123456}, {u"ffFFff", 0xFFFFFF}, {u"12 3", {}},
               {u"", {}},      {u"#FF0000", {}},        {u"123456789A", 0xFFFFFFFF}};
  for (const auto& each : cases) {
    EXPECT_EQ(ColorFromText(each.text), each.color) << "case " << &each - cases;
  }
}

}  // namespace
}  // namespace ZRReuse
