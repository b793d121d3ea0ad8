/*
 * Fills the public Numbers or Texts of a summary accumulator directly and compares its results
 * with values worked out by hand. Gathered builds the numeric ones; the join test sets Texts
 * itself.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {
namespace {

CSummaryAccumulator Gathered(std::vector<double> numbers, std::int64_t rank = 0) {
  CSummaryAccumulator summary({rank, zrsfSum, nullptr, nullptr, {}});
  summary.Numbers = std::move(numbers);
  return summary;
}

TEST(Summary, StatisticsOfNumbers) {
  // The mean is 40 / 8 = 5 and the squared deviations add up to 32, so VarP is 32 / 8 and Var is
  // 32 / 7.
  const auto eight = Gathered({2, 4, 4, 4, 5, 5, 7, 9});
  EXPECT_EQ(eight.Average(), 5);
  EXPECT_EQ(eight.DevSq(), 32);
  EXPECT_EQ(eight.VarP(), 4);
  EXPECT_EQ(eight.StdDevP(), 2);
  EXPECT_DOUBLE_EQ(eight.Var(), 32.0 / 7);
  EXPECT_DOUBLE_EQ(eight.StdDev(), std::sqrt(32.0 / 7));
  EXPECT_EQ(eight.AveDev(), 1.5);

  for (const auto& few : {Gathered({}), Gathered({3})}) {
    for (const double value :
         {few.DevSq(), few.Var(), few.VarP(), few.StdDev(), few.StdDevP(), few.AveDev()}) {
      EXPECT_EQ(value, 0);
    }
  }
  EXPECT_EQ(Gathered({}).Average(), 0);
}

TEST(Summary, RanksCountFromEitherEnd) {
  // Ranks start at 1: -1 and 0 count as 1, and 5 stops at the last of the three numbers.
  const struct {
    std::int64_t rank;
    double smallest, largest;
  } cases[] = {{-1, 1, 3}, {0, 1, 3}, {1, 1, 3}, {2, 2, 2}, {3, 3, 1}, {5, 3, 3}};
  for (const auto& [rank, smallest, largest] : cases) {
    EXPECT_EQ(Gathered({3, 1, 2}, rank).MinN(), smallest) << rank;
    EXPECT_EQ(Gathered({3, 1, 2}, rank).MaxN(), largest) << rank;
  }
  EXPECT_EQ(Gathered({}, 2).MinN(), 0);
  EXPECT_EQ(Gathered({}, 2).MaxN(), 0);
  // NaN compares false with everything, so picking by rank has to cope with numbers that have no
  // order.
  EXPECT_EQ(Gathered(std::vector<double>(100, std::nan("")), 50).MinN() == 0, false);
}

TEST(Summary, JoinsTexts) {
  CSummaryAccumulator summary({0, zrsfJoin, nullptr, nullptr, {}});
  EXPECT_EQ(summary.Join(), u"");
  summary.Texts = {u"b", u"a", u"b", u"A", u"x;y\\"};
  EXPECT_EQ(summary.Join(), u"b;a;b;A;x\\;y\\\\");
  // The order goes by code unit, so A comes before a, and the second b is dropped.
  EXPECT_EQ(summary.JoinUnique(), u"A;a;b;x\\;y\\\\");
  EXPECT_EQ(summary.DistinctCount(), 4u);
}

}  // namespace
}  // namespace ZRDefine
