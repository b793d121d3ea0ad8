// Gives the fields of a recordset back their present formats at the end of the scope, whatever
// handlers make of them meanwhile.
#pragma once

#include <vector>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class FormatsAsFound {
 public:
  explicit FormatsAsFound(const CZRRecordset& records) {
    for (const auto& field : *records.Fields) formats_.push_back({field, field->Format});
  }
  FormatsAsFound(const FormatsAsFound&) = delete;
  FormatsAsFound& operator=(const FormatsAsFound&) = delete;
  ~FormatsAsFound() {
    for (const auto& [field, format] : formats_) {
      if (field->Format != format) field->SetFormat(format);
    }
  }

 private:
  struct Found {
    platform::ComPtr<CZRField> field;
    platform::Text format;
  };
  std::vector<Found> formats_;
};

}  // namespace ZRDefine
