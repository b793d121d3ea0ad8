// When rows grow to the next row, a text that is too long for its column continues in further
// records, one for each line. The binding says what these records hold.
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
    // Breaks a text into lines as the field's column does.
    std::function<std::vector<std::u16string_view>(std::u16string_view)> breakLines;
  };
  std::vector<WrappedField> wrapped;
  // These fields repeat their value for each line. All others have it only in the first record.
  std::vector<CZRField*> carried;

  // Stores the record that is being appended, and a further one for each further line.
  void Post(CZRRecordset& recordset) const;
};

}  // namespace ZRDefine
