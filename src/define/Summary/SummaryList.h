// Several summaries over the same records: of a run, or of an instance of a group. Reset them,
// accumulate every record, then finalize.
#pragma once

#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

class CZRRecordset;

using SummaryList = std::vector<CSummaryAccumulator>;

void ResetSummaryAccumulators(SummaryList& summaries);  // Running totals keep their result.
// Adds the current record, whose position is given, or the records behind it.
void AccumulateSummaries(SummaryList& summaries, std::int32_t record);
void FinalizeSummaries(SummaryList& summaries);
// Answers the records among which a summary over the rows of a grid has found one.
CZRRecordset& RecordsCoveredBy(const SummaryItem& item, CZRRecordset& rows);
// Gives each summary that has a DisplayField the text of the record that it has found. It moves in
// the records.
void ShowFoundRecords(const SummaryList& summaries, CZRRecordset& records);

// Answers whether both have the same result over the same records.
bool IsSameSummary(const SummaryItem& a, const SummaryItem& b);

}  // namespace ZRDefine
