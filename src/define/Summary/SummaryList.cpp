#include "define/Summary/SummaryList.h"

#include <algorithm>
#include <cmath>

#include "define/CrossTab/CountedRecords.h"
#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

namespace {

double ValueOf(const SummaryItem& item) { return item.Argument ? item.Argument->Evaluate() : 0; }
bool IsNull(const SummaryItem& item) { return item.Argument && item.Argument->HasNullOperand(); }

void AddUp(CSummaryAccumulator& item, double value) {
  // A handler may have set the result, and an outer group begins running totals anew.
  double& result = item.Result->Number;
  if (result != item.Total.Value()) item.Total = CompensatedSum(result);
  item.Total.Add(value);
  result = item.Total.Value();
}

void AddToRunningTotal(CSummaryAccumulator& item, double value) {
  AddUp(item, value);
  item.Share.Add(value);
}

void KeepExtreme(CSummaryAccumulator& item, std::int32_t record) {
  if (!item.Argument || IsNull(item)) return;
  const double value = ValueOf(item);
  double& result = item.Result->Number;
  const bool isBeyond = item.Function == zrsfMin ? value < result : value > result;
  if (item.Record >= 0 && !isBeyond) return;
  result = value;
  item.Record = record;
}

void KeepExtremeText(CSummaryAccumulator& item) {
  if (!item.Argument) return;
  auto text = item.Argument->GetValueText();
  if (item.Texts.empty()) {
    item.Texts.push_back(std::move(text));
  } else if (item.Function == zrsfStrMin ? text < item.Texts[0] : text > item.Texts[0]) {
    item.Texts[0] = std::move(text);
  }
}

void Accumulate(CSummaryAccumulator& item, std::int32_t record) {
  switch (item.Function) {
    case zrsfSum:
    case zrsfAvg: return AddUp(item, ValueOf(item));
    case zrsfSumAcc:
    case zrsfGroupSumAcc: return AddToRunningTotal(item, ValueOf(item));
    case zrsfSumAbs: return AddUp(item, std::abs(ValueOf(item)));
    case zrsfMin:
    case zrsfMax: return KeepExtreme(item, record);
    case zrsfCountBlank:
    case zrsfCountA: item.Result->Number += IsNull(item); return;

    case zrsfVar:
    case zrsfVarP:
    case zrsfStdDev:
    case zrsfStdDevP:
    case zrsfAveDev:
    case zrsfDevSq: return item.Numbers.push_back(ValueOf(item));
    case zrsfAvgA:
    case zrsfMinN:
    case zrsfMaxN:
    case zrsfVarA:
    case zrsfVarPA:
    case zrsfStdDevA:
    case zrsfStdDevPA:
    case zrsfAveDevA:
    case zrsfDevSqA:
      if (!item.Argument || IsNull(item)) return;
      item.Numbers.push_back(ValueOf(item));
      if (item.DisplayField) item.Records.push_back(record);
      return;

    case zrsfStrMin:
    case zrsfStrMax: return KeepExtremeText(item);
    case zrsfDistinct:
    case zrsfJoin:
    case zrsfJoinUnique:
      if (item.Argument) item.Texts.push_back(item.Argument->GetValueText());
      return;
    default: return;
  }
}

double FindRank(CSummaryAccumulator& item) {
  const auto numbers = item.Records.empty() ? std::vector<double>() : item.Numbers;
  const double value = item.Function == zrsfMinN ? item.MinN() : item.MaxN();
  const auto found = std::ranges::find(numbers, value);
  if (found != numbers.end()) item.Record = item.Records[found - numbers.begin()];
  return value;
}

bool FoundNoDate(const CSummaryAccumulator& item) {
  if (!FindsRecord(item.Function) || item.Record >= 0 || !item.Numbers.empty()) return false;
  const auto* const field = item.Argument ? item.Argument->OnlyField() : nullptr;
  return field && field->FieldType() == zrftDateTime;
}

void Finalize(CSummaryAccumulator& item) {
  item.Result->IsBlank = FoundNoDate(item);
  double& result = item.Result->Number;
  std::u16string& text = item.Result->Text;
  switch (item.Function) {
    case zrsfAvg:
      if (item.Count > 0) result /= item.Count;
      return;
    case zrsfCount: result = item.Count; return;
    case zrsfCountA: result = item.Count - result; return;
    case zrsfVar:
    case zrsfVarA: result = item.Var(); return;
    case zrsfVarP:
    case zrsfVarPA: result = item.VarP(); return;
    case zrsfStdDev:
    case zrsfStdDevA: result = item.StdDev(); return;
    case zrsfStdDevP:
    case zrsfStdDevPA: result = item.StdDevP(); return;
    case zrsfAveDev:
    case zrsfAveDevA: result = item.AveDev(); return;
    case zrsfDevSq:
    case zrsfDevSqA: result = item.DevSq(); return;
    case zrsfAvgA: result = item.Average(); return;
    case zrsfMinN:
    case zrsfMaxN: result = FindRank(item); return;
    case zrsfDistinct: result = static_cast<double>(item.DistinctCount()); return;
    case zrsfStrMin:
    case zrsfStrMax: text = item.Texts.empty() ? std::u16string() : item.Texts[0]; return;
    case zrsfJoin: text = item.Join(); return;
    case zrsfJoinUnique: text = item.JoinUnique(); return;
    default: return;
  }
}

}  // namespace

void ResetSummaryAccumulators(SummaryList& summaries) {
  for (auto& item : summaries) {
    if (!IsRunningTotal(item.Function)) item.Result->Number = 0;
    item.Count = 0;
    item.Share = {};
    item.Numbers.clear();
    item.Records.clear();
    item.Texts.clear();
    item.Record = -1;
  }
}

void AccumulateSummaries(SummaryList& summaries, std::int32_t record) {
  for (auto& item : summaries) {
    const auto add = [&item](std::int32_t covered) {
      Accumulate(item, covered);
      ++item.Count;
    };
    ForEachCovered(item, record, add);
  }
}

void FinalizeSummaries(SummaryList& summaries) {
  for (auto& item : summaries) Finalize(item);
}

CZRRecordset& RecordsCoveredBy(const SummaryItem& item, CZRRecordset& rows) {
  return item.Behind.Counted ? *item.Behind.Counted->Records : rows;
}

void ShowFoundRecords(const SummaryList& summaries, CZRRecordset& records) {
  for (const auto& item : summaries) {
    if (!item.DisplayField) continue;
    if (item.Record >= 0) RecordsCoveredBy(item, records).MoveTo(item.Record);
    item.Result->Text = item.Record >= 0 ? item.DisplayField->DisplayText().str() : u"";
  }
}

bool IsSameSummary(const SummaryItem& a, const SummaryItem& b) {
  const bool hasRank = a.Function == zrsfMinN || a.Function == zrsfMaxN;
  const auto textOf = [](const SummaryItem& item) {
    return item.Argument ? std::u16string_view(item.Argument->Text()) : std::u16string_view();
  };
  return a.Function == b.Function && (!hasRank || a.N == b.N) && a.DisplayField == b.DisplayField &&
         a.Behind == b.Behind && textOf(a) == textOf(b);
}

}  // namespace ZRDefine
