/*
 * Parses and evaluates arithmetic expressions and compares them with known results. The Expression
 * class supplies a few named values and one function, which the parser asks for while it reads.
 * Random expressions are checked against values computed alongside their text, fixed cases pin
 * down odd input, and the last tests write the tokens back as text and parse them again. Fixed
 * seeds make each run use the same random texts.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <random>

#include "Reuse/Expression/CZRExpression.h"

namespace ZRReuse {
namespace {

class Named : public CExpFunDecoder {
 public:
  Named(std::u16string name, double value) : name_(std::move(name)), value_(value) {}
  double GetValue() override { return value_; }
  std::u16string GetName() const override { return name_; }
  std::u16string GetDisplayText() override { return name_; }
  bool IsNull() override { return false; }

 private:
  std::u16string name_;
  double value_;
};

class Expression : public CZRExpression {
 public:
  // Parsing starts here and not in a base constructor, because only now do the virtual Decode
  // calls reach the overrides below.
  explicit Expression(std::u16string_view text) { Parse(text); }

 protected:
  // A function counts the characters of its argument text, but for parentheses.
  std::unique_ptr<CExpFunDecoder> DecodeFunction(std::u16string_view name,
                                                 std::u16string_view arguments) override {
    // Null tells the parser that the name is unknown, which makes the whole expression invalid.
    if (name != u"Len") return nullptr;
    // Spaces would be counted, so the case Len ( x*(y) ) + 1 giving 4 shows that the argument
    // arrives trimmed: x, * and y make 3.
    const auto count =
        std::ranges::count_if(arguments, [](char16_t c) { return c != u'(' && c != u')'; });
    return std::make_unique<Named>(u"Len(" + std::u16string(arguments) + u")", count);
  }
  std::unique_ptr<CExpFunDecoder> DecodeVariable(std::u16string_view name) override {
    static const std::map<std::u16string_view, double> values{
        {u"a", 10},  {u"b", 3},   {u"c", 2},   {u"Unit Price", 5},
        {u"a]b", 7}, {u"a-b", 8}, {u"单价", 4}};
    const auto found = values.find(name);
    if (found == values.end()) return nullptr;
    return std::make_unique<Named>(CZRExpression::NameToText(name), found->second);
  }
};

// Text and value of a random expression, by ordinary arithmetic.
struct Sample {
  std::u16string text;
  double value;
  // A leading minus has -1 and is put in parentheses wherever a sum would be.
  int strength;  // 0 a sum, 1 a product, 2 a number or a text in parentheses
};

// The right side of a product or quotient needs 2, so 8/(2*2) keeps its parentheses, while the
// left side needs 1 and 2*3*4 goes without.
std::u16string Enclosed(const Sample& sample, int needed) {
  return sample.strength < needed ? u"(" + sample.text + u")" : sample.text;
}

Sample RandomSample(std::mt19937& random, int depth) {
  const auto pick = [&](int count) { return static_cast<int>(random() % count); };
  if (depth == 0 || pick(5) == 0) {
    const int number = pick(10);
    return {std::u16string(1, static_cast<char16_t>(u'0' + number)), double(number), 2};
  }
  // Two statements fix the order of the draws; as arguments of one call they could be drawn either
  // way round, and the seed would not give the same texts everywhere.
  const Sample left = RandomSample(random, depth - 1);
  const Sample right = RandomSample(random, depth - 1);
  switch (pick(5)) {
    case 0: return {left.text + u" + " + Enclosed(right, 1), left.value + right.value, 0};
    case 1: return {left.text + u"-" + Enclosed(right, 1), left.value - right.value, 0};
    case 2: return {Enclosed(left, 1) + u"*" + Enclosed(right, 2), left.value * right.value, 1};
    case 3:
      // Division by zero counts as 0 here, since that is what an expression is expected to give.
      return {Enclosed(left, 1) + u"/" + Enclosed(right, 2),
              right.value == 0 ? 0 : left.value / right.value, 1};
    default: return {u"-(" + left.text + u")", -left.value, -1};
  }
}

TEST(Expression, AgreesWithOrdinaryArithmetic) {
  std::mt19937 random(1);
  for (int i = 0; i < 20000; ++i) {
    const Sample sample = RandomSample(random, 5);
    Expression expression(sample.text);
    ASSERT_TRUE(expression.IsValid()) << testing::PrintToString(sample.text);
    const double value = expression.Evaluate();
    // There is no tolerance, so the parser has to do the same operations in the same order as the
    // sample. NaN differs even from itself and needs its own test.
    ASSERT_TRUE(value == sample.value || (std::isnan(value) && std::isnan(sample.value)))
        << testing::PrintToString(sample.text) << value << " for " << sample.value;
  }
}

TEST(Expression, ReadsSignsNamesAndOddNumbers) {
  // Operands of % are cut to whole numbers: 7.9 % 2.5 is 7 % 2 or 1, and 5 % 0.5 becomes 5 % 0,
  // which gives 0. The sign follows the left side. 9999999999 does not fit, and -2 is the
  // remainder of -2147483648, the lowest 32-bit integer. A missing closing bracket or parenthesis
  // is accepted, as is one too many.
  const std::pair<const char16_t*, double> cases[] = {
      {u"10-2*(3+4)*5", -60},
      {u"a-b-c", 5},
      {u"8/2/2", 2},
      {u"-3*2", -6},
      {u"-(2+3)", -5},
      {u"2*(-3)", -6},
      {u"-a*2", -20},
      {u"7 % 3", 1},
      {u"-7 % 3", -1},
      {u"7.9 % 2.5", 1},
      {u"5 % 0.5", 0},
      {u"5 % 0", 0},
      {u"5 / 0", 0},
      {u"9999999999 % 7", -2},
      {u"1.2.3", 1.2},
      {u".", 0},
      {u"[Unit Price]*2", 10},
      {u"Unit Price * 2", 10},
      {u"[a]b] + 1", 8},
      {u"[a-b]-1", 7},
      {u"[a-b", 8},
      {u"单价*2", 8},
      {u"Len ( x*(y) ) + 1", 4},
      {u"-Len(ab", -2},
      {u"(2", 2},
      {u"2)", 2},
      {u"+2", 2},
      {u" a ", 10},
  };
  for (const auto& [text, value] : cases) {
    Expression expression(text);
    EXPECT_TRUE(expression.IsValid()) << testing::PrintToString(text);
    EXPECT_EQ(expression.Evaluate(), value) << testing::PrintToString(text);
  }
}

TEST(Expression, RefusesWhatIsNone) {
  // A sign is read only at the start or after an opening parenthesis, so 2*-3 fails where 2*(-3)
  // works. An invalid expression evaluates to 0.
  for (const auto text : {u"", u" ", u"-", u"+", u"(", u"2+", u"2*", u"2 3", u"2*-3", u"--3",
                          u"a+Nothing", u"Nothing(2)", u"[", u"2(3)"}) {
    Expression expression(text);
    EXPECT_FALSE(expression.IsValid()) << testing::PrintToString(text);
    EXPECT_EQ(expression.Evaluate(), 0);
  }
}

std::u16string TextOf(const CZRExpression& expression) {
  std::u16string text;
  for (const auto& token : expression.Tokens()) text += CZRExpression::TokenToText(token);
  return text;
}

TEST(Expression, WritesItsTokensBack) {
  // Spaces and trailing zeros go. The long number is written without an exponent, showing the
  // digits of the nearest double to 1 followed by 24 zeros.
  EXPECT_EQ(TextOf(Expression(u"-a*( -2.50 -3) % 10 / Len( x )+1000000000000000000000000")),
            u"-a*(-2.5-3)%10/Len(x)+999999999999999983222784");
}

TEST(Expression, AnyTextIsAnExpressionThatReadsBackOrNone) {
  constexpr std::u16string_view parts[] = {u"a", u"b", u"[a-b]", u"Len(", u"(", u")", u"+", u"-",
                                           u"*", u"/", u"%",     u"2",    u".", u" ", u"[", u"]"};
  std::mt19937 random(5);
  int validCount = 0;
  for (int i = 0; i < 50000; ++i) {
    std::u16string text;
    // Joins up to eight parts at random.
    for (auto count = random() % 9; count > 0; --count) text += parts[random() % std::size(parts)];
    Expression expression(text);
    // Evaluated before the validity check, so invalid expressions are evaluated too and must not
    // crash.
    const double value = expression.Evaluate();
    if (!expression.IsValid()) continue;
    ++validCount;
    Expression again(TextOf(expression));
    EXPECT_TRUE(again.IsValid()) << testing::PrintToString(text);
    EXPECT_EQ(again.Evaluate(), value) << testing::PrintToString(text);
  }
  // Guards against a test that passes because hardly any text was valid.
  EXPECT_GT(validCount, 1000);
}

}  // namespace
}  // namespace ZRReuse
