#pragma once

#include <string_view>

namespace ZRDefine {

class CZRField;
class CZRRecordset;

// Answers the field that gets the values of a data text's column, or null. It has the column's
// name, or one that SaveDataToXML writes so.
CZRField* FieldOfColumn(const CZRRecordset& recordset, std::u16string_view column);

}  // namespace ZRDefine
