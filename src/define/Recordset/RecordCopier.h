// Appends records of one recordset to another one that has fields of the same names.
#pragma once

#include <utility>
#include <vector>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class RecordCopier {
 public:
  RecordCopier(CZRRecordset& source, CZRRecordset& target) : source_(source), target_(target) {
    for (const auto& to : *target.Fields) {
      if (CZRField* const from = source.FieldByName(to->Name)) fields_.emplace_back(from, to);
    }
  }

  void Copy(std::int32_t first, std::int32_t end) const {
    if (fields_.empty()) return;
    for (std::int32_t record = first; record < end; ++record) {
      source_.MoveTo(record);
      target_.Append();
      for (const auto& [from, to] : fields_) to->SetValue(from->Value());
      target_.Post();
    }
  }

 private:
  CZRRecordset &source_, &target_;
  std::vector<std::pair<platform::ComPtr<CZRField>, platform::ComPtr<CZRField>>> fields_;
};

}  // namespace ZRDefine
