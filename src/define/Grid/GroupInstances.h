// The records of a group: one for each of its instances, in the order of the detail records.
#pragma once

#include <cstdint>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

// Their fields: the positions of the instance's first and last detail record, and, for groups
// whose pages are tracked, the numbers of its first and last page.
inline constexpr std::u16string_view kFirstRecordField = u"_BgNo", kLastRecordField = u"_EdNo";
inline constexpr std::u16string_view kFirstPageField = u"_BgPg", kLastPageField = u"_EdPg";

// Of the current instance.
std::int32_t FirstRecordOf(CZRRecordset& instances);
std::int32_t LastRecordOf(CZRRecordset& instances);

// Makes the instance current that holds a detail record. Nothing while instances are being added.
void MoveToInstanceOf(CZRRecordset& instances, std::int32_t detailRecord);

// The value of a system variable about the group.
double GroupVariable(CZRRecordset& instances, ZRSystemVarType variable, std::int32_t detailRecord,
                     std::int32_t page);

}  // namespace ZRDefine
