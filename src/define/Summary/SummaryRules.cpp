/*
 * Holds the steps of which each summary function is made, and the table that puts them together.
 * For each record a Gather function adds to the result, to Numbers or to Texts; at the end a
 * Finish function turns this into the number or text of the result. Gather and Finish of a row
 * belong together, since one reads what the other has left: WithoutNulls, for instance, expects
 * the number of nulls in the result. Several gatherers build on a number or a list that
 * ResetSummaryAccumulators has cleared.
 */
#include "define/Summary/SummaryRules.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "Reuse/Format/ColorTag.h"
#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

namespace {

using Item = CSummaryAccumulator;
using ZRReuse::WithoutColorTag;

// A summary without an argument has the value 0, and IsNull doesn't take it for null.
double ValueOf(const Item& item) { return item.Argument ? item.Argument->Evaluate() : 0; }
bool IsNull(const Item& item) { return item.Argument && item.Argument->HasNullOperand(); }

// --- what is gathered of a record ------------------------------------------------------------

void Nothing(Item&, std::int32_t) {}

void AddUp(Item& item, double value) {
  // A handler may have set the result, and an outer group begins running totals anew.
  double& result = item.Result->Number;
  // If the total stands at 150 and the result was set to 0, a value of 20 must give 20, not 170.
  // The total therefore starts again from the result whenever the two differ.
  if (result != item.Total.Value()) item.Total = CompensatedSum(result);
  item.Total.Add(value);
  result = item.Total.Value();
}

void Values(Item& item, std::int32_t) { AddUp(item, ValueOf(item)); }
void Magnitudes(Item& item, std::int32_t) { AddUp(item, std::abs(ValueOf(item))); }
// Until the summary finishes, the result holds the number of nulls; each adds 1.
void NullsOnly(Item& item, std::int32_t) { item.Result->Number += IsNull(item); }

void RunningValues(Item& item, std::int32_t) {
  const double value = ValueOf(item);
  AddUp(item, value);
  // Share is cleared at each reset while the total runs on, so it tells what this stretch alone
  // has added.
  item.Share.Add(value);
}

template <class IsBeyond>
void Extreme(Item& item, std::int32_t record) {
  if (!item.Argument || IsNull(item)) return;
  const double value = ValueOf(item);
  double& result = item.Result->Number;
  // A Record of -1 marks the first value, so the 0 from the reset is never taken for an extreme.
  // The comparison is strict: of 5, 3 and 3 the minimum stays with the first 3.
  if (item.Record >= 0 && !IsBeyond()(value, result)) return;
  result = value;
  item.Record = record;
}

// No record is left out here, unlike in Present, so one without a value still counts in the
// divisor.
void Numbers(Item& item, std::int32_t) { item.Numbers.push_back(ValueOf(item)); }

void Present(Item& item, std::int32_t record) {
  if (!item.Argument || IsNull(item)) return;
  item.Numbers.push_back(ValueOf(item));
  // Records runs parallel to Numbers: the same index means the same record. Ranked relies on this.
  if (item.DisplayField) item.Records.push_back(record);
}

template <class IsBeyond>
void ExtremeText(Item& item, std::int32_t) {
  if (!item.Argument) return;
  auto text = item.Argument->GetValueText();
  // Texts holds one entry at most, the best so far. Colour tags don't count in the comparison, but
  // the text that wins keeps its own.
  if (item.Texts.empty()) {
    item.Texts.push_back(std::move(text));
  } else if (IsBeyond()(WithoutColorTag(text), WithoutColorTag(item.Texts[0]))) {
    item.Texts[0] = std::move(text);
  }
}

void Texts(Item& item, std::int32_t) {
  if (item.Argument) item.Texts.push_back(item.Argument->GetValueText());
}

// The colour of one value is none of the whole list.
void TextsToJoin(Item& item, std::int32_t) {
  if (!item.Argument) return;
  item.Texts.emplace_back(WithoutColorTag(item.Argument->GetValueText()));
}

// --- how the result is made ------------------------------------------------------------------

void AsGathered(Item&) {}
void Count(Item& item) { item.Result->Number = item.Count; }
// Ten records with three nulls give 10 - 3 = 7.
void WithoutNulls(Item& item) { item.Result->Number = item.Count - item.Result->Number; }
void Mean(Item& item) {
  // Count includes the nulls: 4, null and 8 give 12 / 3 = 4, where the average over Present gives
  // 6. Without records the result stays as it is, and 0 / 0 is avoided.
  if (item.Count > 0) item.Result->Number /= item.Count;
}

template <auto statistic>
void Statistic(Item& item) {
  item.Result->Number = static_cast<double>((item.*statistic)());
}

template <auto rank>
void Ranked(Item& item) {
  // The numbers are copied in the order of Records before the statistic reorders them. Take 7, 2
  // and 9 from records 4, 5 and 6: rank 2 of MinN gives 7, which the copy has at index 0, so the
  // record is 4. Of equal numbers the first record wins. Without a DisplayField Records is empty,
  // and neither copy nor record is needed.
  const auto numbers = item.Records.empty() ? std::vector<double>() : item.Numbers;
  Statistic<rank>(item);  // It reorders the numbers.
  const auto found = std::ranges::find(numbers, item.Result->Number);
  if (found != numbers.end()) item.Record = item.Records[found - numbers.begin()];
}

void OnlyText(Item& item) {
  item.Result->Text = item.Texts.empty() ? std::u16string() : item.Texts[0];
}

template <auto join>
void Joined(Item& item) {
  item.Result->Text = (item.*join)();
}

// --- what a record adds ----------------------------------------------------------------------

using Argument = CZRRunTimeExpression;
double Value(Argument& argument) { return argument.Evaluate(); }
double Magnitude(Argument& argument) { return std::abs(argument.Evaluate()); }
double One(Argument&) { return 1; }
double OneIfNull(Argument& argument) { return argument.HasNullOperand(); }
double OneIfNotNull(Argument& argument) { return !argument.HasNullOperand(); }

}  // namespace

// Without a default, the compiler names each function that has no row.
SummaryRules RulesOf(ZRSummaryFun function) {
  using enum SummaryRules::Looks;
  using enum SummaryRules::Nulls;
  using enum SummaryRules::Traits;
  using Less = std::less<>;
  using Greater = std::greater<>;
  constexpr auto kNoParts = nullptr;
  switch (function) {
    // The columns follow the members of SummaryRules: Gather, Finish, Look, Null, Part and Also. A
    // row that ends early has no traits.
    case zrsfSum: return {Values, AsGathered, LikeField, Empty, Value};
    case zrsfSumAbs: return {Magnitudes, AsGathered, LikeField, Empty, Magnitude};
    case zrsfSumAcc: return {RunningValues, AsGathered, LikeField, Empty, Value, IsRunning};
    case zrsfGroupSumAcc:
      return {RunningValues, AsGathered, LikeField, Empty, Value, IsRunning | RestartsInGroup};

    // Nothing needs gathering, because AccumulateSummaries counts the records itself.
    case zrsfCount: return {Nothing, Count, Number, Counted, One};
    case zrsfCountA: return {NullsOnly, WithoutNulls, Number, Counted, OneIfNotNull};
    case zrsfCountBlank: return {NullsOnly, AsGathered, Number, Counted, OneIfNull};
    case zrsfDistinct: return {Texts, Statistic<&Item::DistinctCount>, Number, Counted, kNoParts};

    case zrsfMin: return {Extreme<Less>, AsGathered, LikeField, LeftOut, kNoParts, FindsRecord};
    case zrsfMax: return {Extreme<Greater>, AsGathered, LikeField, LeftOut, kNoParts, FindsRecord};
    // A rank can't be settled while the records pass, so these two keep the numbers that Extreme
    // does without.
    case zrsfMinN:
      return {Present, Ranked<&Item::MinN>, LikeField, LeftOut, kNoParts, FindsRecord | HasRank};
    case zrsfMaxN:
      return {Present, Ranked<&Item::MaxN>, LikeField, LeftOut, kNoParts, FindsRecord | HasRank};

    case zrsfAvg: return {Values, Mean, LikeField, Empty, kNoParts};
    case zrsfVar: return {Numbers, Statistic<&Item::Var>, LikeField, Empty, kNoParts};
    case zrsfVarP: return {Numbers, Statistic<&Item::VarP>, LikeField, Empty, kNoParts};
    case zrsfStdDev: return {Numbers, Statistic<&Item::StdDev>, LikeField, Empty, kNoParts};
    case zrsfStdDevP: return {Numbers, Statistic<&Item::StdDevP>, LikeField, Empty, kNoParts};
    case zrsfAveDev: return {Numbers, Statistic<&Item::AveDev>, LikeField, Empty, kNoParts};
    // Squared deviations don't add up, as each part has its own mean: 1 and 3 give 2, 5 and 7 give
    // 2, but all four together give 20.
    case zrsfDevSq: return {Numbers, Statistic<&Item::DevSq>, LikeField, Empty, kNoParts};

    case zrsfAvgA: return {Present, Statistic<&Item::Average>, LikeField, LeftOut, kNoParts};
    case zrsfVarA: return {Present, Statistic<&Item::Var>, LikeField, LeftOut, kNoParts};
    case zrsfVarPA: return {Present, Statistic<&Item::VarP>, LikeField, LeftOut, kNoParts};
    case zrsfStdDevA: return {Present, Statistic<&Item::StdDev>, LikeField, LeftOut, kNoParts};
    case zrsfStdDevPA: return {Present, Statistic<&Item::StdDevP>, LikeField, LeftOut, kNoParts};
    case zrsfAveDevA: return {Present, Statistic<&Item::AveDev>, LikeField, LeftOut, kNoParts};
    case zrsfDevSqA: return {Present, Statistic<&Item::DevSq>, LikeField, LeftOut, kNoParts};

    case zrsfStrMin: return {ExtremeText<Less>, OnlyText, Text, Empty, kNoParts};
    case zrsfStrMax: return {ExtremeText<Greater>, OnlyText, Text, Empty, kNoParts};
    case zrsfJoin: return {TextsToJoin, Joined<&Item::Join>, Text, Empty, kNoParts, Joins};
    case zrsfJoinUnique:
      return {TextsToJoin, Joined<&Item::JoinUnique>, Text, Empty, kNoParts, Joins};
  }
  // A value that is no enumerator ends here. Its summary gathers nothing, and its number stays as
  // the reset left it.
  return {Nothing, AsGathered, Number, Empty, kNoParts};
}

}  // namespace ZRDefine
