// What the report knows by itself: the time, pages, records, groups.
#include "define/Grid/GroupInstances.h"
#include "define/Report/CZRReport.h"
#include "platform/text/calendar.h"

namespace ZRDefine {

// It knows only the general forms. The variables for groups 1 to 3 must go through
// NormalizeSystemVar first.
static bool CountsGroupPages(ZRSystemVarType variable) {
  return variable == zrsvGroupPageNo || variable == zrsvGroupPageCount;
}

double CZRReport::CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) {
  // Both parameters are copies, so the caller's values stay. After this step the switch needs no
  // cases for the variables of single groups.
  NormalizeSystemVar(variable, group);
  auto* const pages = Pages.get();
  const auto* const grid = RunningDetailGrid();
  auto* const records = DetailRecordset();
  // This position counts from 0, which is why the record number adds 1 below.
  const std::int32_t recordNo = records && records->RecordCount() ? records->RecordNo() : 0;
  switch (variable) {
    case zrsvCurrentDateTime: return platform::CurrentDate();
    case zrsvPageCount: return pages ? static_cast<double>(pages->PageCount()) : 0;
    case zrsvPageNumber: return pages ? static_cast<double>(pages->PageNumber()) : 0;
    case zrsvRecordNo: return recordNo + 1;
    case zrsvRowNo: return grid ? grid->CurrentRow + 1 : 0;
    case zrsvRecordCount: return records ? records->RecordCount() : 0;
    default: {
      // Like the page count, these are known only when all pages have been counted.
      if (pages && CountsGroupPages(variable)) pages->PageCount();
      auto* const instances = grid ? grid->InstancesOfGroup(group) : nullptr;
      // Without a detail grid, or without instances for this group number, the answer is 0.
      return instances
                 ? GroupVariable(*instances, variable, recordNo, pages ? pages->CurrentPageNo() : 0)
                 : 0;
    }
  }
}

void CZRReport::NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const {
  const auto become = [&](ZRSystemVarType general, ZRSystemVarType ofFirstGroup) {
    // The three variables of a kind must have consecutive values. For zrsvGroup3RowNo the distance
    // to zrsvGroup1RowNo is 2, so the group is 3. The group is worked out first because the next
    // line overwrites the variable.
    group = variable - ofFirstGroup + 1;
    variable = general;
  };
  switch (variable) {
    case zrsvGroup1RowNo:
    case zrsvGroup2RowNo:
    case zrsvGroup3RowNo: return become(zrsvGroupRowNo, zrsvGroup1RowNo);
    case zrsvGroup1PageNumber:
    case zrsvGroup2PageNumber:
    case zrsvGroup3PageNumber: return become(zrsvGroupPageNo, zrsvGroup1PageNumber);
    case zrsvGroup1PageCount:
    case zrsvGroup2PageCount:
    case zrsvGroup3PageCount: return become(zrsvGroupPageCount, zrsvGroup1PageCount);
    case zrsvGroup1OrderNo:
    case zrsvGroup2OrderNo:
    case zrsvGroup3OrderNo: return become(zrsvGroupNo, zrsvGroup1OrderNo);
    case zrsvGroupOrderNo:  // of the innermost one
      // Groups count from 1 and the innermost is the last, so their count is its number. With no
      // detail grid the caller's group stays.
      if (DetailGrid) group = DetailGrid->Groups->Count();
      variable = zrsvGroupNo;
      return;
    default: return;
  }
}

// Group 1 has bit 0 and group 3 has the value 4. A number outside 1 to 32 gives 0, which marks
// nothing and matches nothing, and which also avoids a shift that C++ leaves undefined.
static std::uint32_t GroupBit(std::int32_t group) {
  return group >= 1 && group <= 32 ? 1U << (group - 1) : 0;
}

// Marks add up and do not replace each other, so several variables can ask for the same group or
// for different ones.
void CZRReport::PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) {
  if (CountsGroupPages(variable)) Run.trackedGroups |= GroupBit(group);
}

bool CZRReport::IsGroupPageTracked(std::int32_t group) const {
  return (Run.trackedGroups & GroupBit(group)) != 0;
}

}  // namespace ZRDefine
