// One use of a report's data, by an export, a print or a viewer. CZRReport::GenerateData begins it,
// and it ends with this object. Uses share the data, which go with the last one.
#pragma once

#include "platform/com/pointer.h"

namespace ZRDefine {

class CZRReport;

class [[nodiscard]] DataUse {
 public:
  DataUse();  // It uses nothing.
  DataUse(DataUse&& other) noexcept;
  DataUse& operator=(DataUse&& other) noexcept;
  ~DataUse();

  explicit operator bool() const { return report_ != nullptr; }
  CZRReport* Report() const { return report_.get(); }  // Null means that nothing is used.
  void End();

 private:
  friend class ReportData;
  explicit DataUse(CZRReport& report);

  platform::ComPtr<CZRReport> report_;
};

}  // namespace ZRDefine
