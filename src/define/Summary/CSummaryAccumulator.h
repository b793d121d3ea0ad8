// What a summary function gathers of the records of a run or a group.
//
// Functions that need every value keep them in Numbers or Texts; all others add to their
// result while the records pass.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "define/Summary/CompensatedSum.h"
#include "zregn6.h"

namespace ZRDefine {

class CZRField;
class CZRRunTimeExpression;

// A summary as a control or an expression asks for it. Nothing here is owned: the asker
// outlives the summing.
struct SummaryItem {
  std::int64_t N = 0;  // the rank of MinN and MaxN
  ZRSummaryFun Function = zrsfSum;
  double* Result = nullptr;
  std::u16string* Text = nullptr;
  CZRRunTimeExpression* Argument = nullptr;
  CZRField* DisplayField = nullptr;  // shown of the record that holds the result
  // Becomes true where the result would be a date and no record has one. The result is then 0.
  bool* IsBlank = nullptr;
};

// Whether the result is the value of one record, so that the record can be shown.
constexpr bool FindsRecord(ZRSummaryFun function) {
  return function == zrsfMin || function == zrsfMax || function == zrsfMinN || function == zrsfMaxN;
}

constexpr bool IsRunningTotal(ZRSummaryFun function) {
  return function == zrsfSumAcc || function == zrsfGroupSumAcc;
}

constexpr bool YieldsText(ZRSummaryFun function) {
  return function == zrsfStrMin || function == zrsfStrMax || function == zrsfJoin ||
         function == zrsfJoinUnique;
}

class CSummaryAccumulator : public SummaryItem {
 public:
  explicit CSummaryAccumulator(const SummaryItem& item) : SummaryItem(item) {}

  CompensatedSum Total;  // The result of the functions that add up, before it is rounded.
  CompensatedSum Share;  // What the records since the last reset have added to a running total.
  std::vector<double> Numbers;
  std::vector<std::int32_t> Records;  // of the numbers, while a field is to be shown
  std::vector<std::u16string> Texts;
  std::int32_t Record = -1;        // that holds the result
  CZRField* GroupField = nullptr;  // keeps the result of each group

  // 0 where there are too few values.
  double Average() const;
  double AveDev() const;
  double DevSq() const;
  double Var() const;
  double VarP() const;
  double StdDev() const;
  double StdDevP() const;

  // These reorder what was gathered.
  double MinN();
  double MaxN();
  std::size_t DistinctCount();
  std::u16string JoinUnique();

  // Separated by ";"; a ";" or "\" of a text follows a "\".
  std::u16string Join() const;
};

}  // namespace ZRDefine
