// Rows that grow to the next row: a text too long for its column continues in further records,
// one for each line.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

namespace ZRDefine {

class CZRField;
class CZRRecordset;

struct GrowBinding {
  struct WrappedField {
    CZRField* field;
    // The lines of the text as the field's column breaks it.
    std::function<std::vector<std::u16string_view>(std::u16string_view)> breakLines;
  };
  std::vector<WrappedField> wrapped;
  std::vector<CZRField*> carried;  // have their value in every record; all others only in the first

  // Stores the record that is being appended, as one or more.
  void Post(CZRRecordset& recordset) const;
};

}  // namespace ZRDefine
