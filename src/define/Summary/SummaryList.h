// Several summaries over the same records: of a run, or of an instance of a group. Reset them,
// accumulate every record, then finalize.
#pragma once

#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

using SummaryList = std::vector<CSummaryAccumulator>;

void ResetSummaryAccumulators(SummaryList& summaries);  // Running totals keep their result.
// Adds the current record, whose position is given.
void AccumulateSummaries(SummaryList& summaries, std::int32_t record);
void FinalizeSummaries(SummaryList& summaries, std::int32_t recordCount);

}  // namespace ZRDefine
