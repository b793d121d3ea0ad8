/*
 * Holds a reference to a report for as long as its data are in use, and gives up both together.
 */
#include "define/Report/DataUse.h"

#include "define/Report/CZRReport.h"

namespace ZRDefine {

DataUse::DataUse() = default;

DataUse::DataUse(CZRReport& report) : report_(&report) {}

DataUse::DataUse(DataUse&& other) noexcept = default;

DataUse& DataUse::operator=(DataUse&& other) noexcept {
  std::swap(report_, other.report_);
  // The other object now holds this one's former use, which ends here.
  other.End();
  return *this;
}

DataUse::~DataUse() { End(); }

void DataUse::End() {
  // The pointer is emptied first, so a further End does nothing.
  if (const auto report = std::exchange(report_, nullptr)) report->DestroyData();
}

}  // namespace ZRDefine
