/*
 * Takes a list of summaries through reset, accumulation and finish, and leaves what differs
 * between functions to the table behind RulesOf. The accumulators carry the state from step to
 * step, and the outcome lands in the shared Result. ShowFoundRecords needs the record that
 * gathering or finishing has found, so it comes after FinalizeSummaries.
 */
#include "define/Summary/SummaryList.h"

#include "define/CrossTab/CountedRecords.h"
#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Recordset/CZRRecordset.h"
#include "define/Summary/SummaryRules.h"

namespace ZRDefine {

namespace {

bool FoundNoDate(const CSummaryAccumulator& item) {
  // MinN and MaxN have no Record before they finish, so their gathered numbers must be tested as
  // well.
  if (!FindsRecord(item.Function) || item.Record >= 0 || !item.Numbers.empty()) return false;
  const auto* const field = item.Argument ? item.Argument->OnlyField() : nullptr;
  return field && field->FieldType() == zrftDateTime;
}

}  // namespace

void ResetSummaryAccumulators(SummaryList& summaries) {
  for (auto& item : summaries) {
    // Total is not cleared here. AddUp notices that it differs from the number and starts it again
    // from there.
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
    const auto gather = RulesOf(item.Function).Gather;
    const auto add = [&](std::int32_t covered) {
      gather(item, covered);
      // The count also rises for a record that Gather leaves out.
      ++item.Count;
    };
    ForEachCovered(item, record, add);
  }
}

void FinalizeSummaries(SummaryList& summaries) {
  for (auto& item : summaries) {
    item.Result->IsBlank = FoundNoDate(item);
    RulesOf(item.Function).Finish(item);
  }
}

CZRRecordset& RecordsCoveredBy(const SummaryItem& item, CZRRecordset& rows) {
  return item.Behind.Counted ? *item.Behind.Counted->Records : rows;
}

void ShowFoundRecords(const SummaryList& summaries, CZRRecordset& records) {
  for (const auto& item : summaries) {
    if (!item.DisplayField) continue;
    // DisplayText reads the current record, so the move must come first.
    if (item.Record >= 0) RecordsCoveredBy(item, records).MoveTo(item.Record);
    item.Result->Text = item.Record >= 0 ? item.DisplayField->DisplayText().str() : u"";
  }
}

bool IsSameSummary(const SummaryItem& a, const SummaryItem& b) {
  const auto textOf = [](const SummaryItem& item) {
    return item.Argument ? std::u16string_view(item.Argument->Text()) : std::u16string_view();
  };
  // The rank matters just for functions that use it. Arguments are compared by their text, and a
  // missing one equals an empty one.
  return a.Function == b.Function && (!HasRank(a.Function) || a.N == b.N) &&
         a.DisplayField == b.DisplayField && a.Behind == b.Behind && textOf(a) == textOf(b);
}

}  // namespace ZRDefine
