/*
 * Checks that a font without settings of its own uses its parent's, through several levels, and
 * that the first change gives it a separate font. Taking over an empty font or setting null
 * restores the link to the parent.
 */
#include <gtest/gtest.h>

#include "define/Element/CZRFont.h"

namespace ZRDefine {
namespace {

TEST(Font, FollowsItsParentUntilItIsChanged) {
  const auto report = CZRFont::Create();
  const auto section = CZRFont::Create(report.get());
  const auto control = CZRFont::Create(section.get());
  const auto copy = control->Clone();
  report->SetName(u"Arial");
  report->SetPoint(12);
  EXPECT_EQ(control->UsingFont(), report->UsingFont());
  EXPECT_EQ(control->UsingOleFont(), report.get());
  EXPECT_EQ(control->OleFont(), nullptr);

  // The change copies the inherited Arial into the control, so the report's later name no longer
  // reaches it. The clone was made earlier and still follows.
  control->SetBold(-1);
  report->SetName(u"宋体");
  EXPECT_EQ(control->Name(), u"Arial");
  EXPECT_EQ(control->Weight(), 700);
  EXPECT_EQ(control->UsingFont()->Description(), control->Description());
  EXPECT_EQ(copy->Name(), u"宋体");

  control->AssignProperties(*section);
  EXPECT_EQ(control->UsingFont(), report->UsingFont());
}

TEST(Font, TakesTheFontOfAnother) {
  const auto report = CZRFont::Create();
  const auto control = CZRFont::Create(report.get());
  const auto other = CZRFont::Create();
  other->SetPoint(10.55555);
  // Sizes count ten-thousandths of a point, so 10.55555 becomes 105555.
  EXPECT_EQ(other->Description().size.units, 105555);
  EXPECT_EQ(control->SetOleFont(other->Dispatch()), S_OK);
  // SetOleFont copied the values; changing the source afterwards has no effect.
  other->SetPoint(7);
  EXPECT_EQ(control->Description().size.units, 105555);
  EXPECT_EQ(control->SetOleFont(nullptr), S_OK);
  EXPECT_EQ(control->UsingFont(), report->UsingFont());
  // A font without a parent has nothing to fall back on, so it refuses null.
  EXPECT_EQ(report->SetOleFont(nullptr), E_INVALIDARG);
}

}  // namespace
}  // namespace ZRDefine
