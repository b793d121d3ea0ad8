// Each group has a recordset of its own, with one record for each of its instances. They stand in
// the order of the detail records.
#pragma once

#include <cstdint>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

// These fields hold the positions of an instance's first and last detail record. A group whose
// pages are tracked also has the numbers of its first and last page.
inline constexpr std::u16string_view kFirstRecordField = u"_BgNo", kLastRecordField = u"_EdNo";
inline constexpr std::u16string_view kFirstPageField = u"_BgPg", kLastPageField = u"_EdPg";

// These read the current instance.
std::int32_t FirstRecordOf(CZRRecordset& instances);
std::int32_t LastRecordOf(CZRRecordset& instances);

// Moves to the instance that holds a detail record. It does nothing while an instance is being
// added.
void MoveToInstanceOf(CZRRecordset& instances, std::int32_t detailRecord);

// Answers a system variable such as GroupRowNo, as it is at that detail record and on that page.
double GroupVariable(CZRRecordset& instances, ZRSystemVarType variable, std::int32_t detailRecord,
                     std::int32_t page);

}  // namespace ZRDefine
