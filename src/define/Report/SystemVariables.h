// What the report knows by itself: the time, pages, records, groups.
#pragma once

#include <cstdint>

#include "zregn6.h"

namespace ZRDefine {

class CZRReport;

// At the moment. Dates are numbers; the group, from 1, matters for group variables only. What
// does not exist counts 0.
double CalcSystemVarValue(CZRReport& report, ZRSystemVarType variable, std::int32_t group);

// Early versions had a variable for each of the first groups.
void NormalizeSystemVar(const CZRReport& report, ZRSystemVarType& variable, std::int32_t& group);

// Page numbers of a group are counted only when something shows them.
void PrepareGroupPageVar(CZRReport& report, ZRSystemVarType variable, std::int32_t group);

// Not known while records are shown without pages.
bool IsPageVariable(ZRSystemVarType variable);

}  // namespace ZRDefine
