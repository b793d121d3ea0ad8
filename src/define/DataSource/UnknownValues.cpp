#include "define/DataSource/UnknownValues.h"

#include <vector>

#include "define/Report/CZRReport.h"

namespace ZRDefine {

struct KeptValues {
  platform::WeakPtr<CZRReport> report;
  std::u16string names;
};
// Few reports have such values at any time, and a report stays in its thread.
static thread_local std::vector<KeptValues> keptValues;

std::u16string TakeUnknownValues(CZRReport& report) {
  std::u16string names;
  std::erase_if(keptValues, [&](KeptValues& kept) {
    if (kept.report.get() == &report) names = std::move(kept.names);
    return !kept.report || kept.report.get() == &report;
  });
  return names;
}

void KeepUnknownValues(CZRReport& report, std::u16string names) {
  TakeUnknownValues(report);
  if (!names.empty()) keptValues.push_back({&report, std::move(names)});
}

}  // namespace ZRDefine
