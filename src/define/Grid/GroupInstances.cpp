#include "define/Grid/GroupInstances.h"

#include <algorithm>

namespace ZRDefine {

namespace {

std::int32_t ValueOf(CZRRecordset& instances, std::u16string_view name) {
  auto* const field = instances.FieldByName(name);
  return field ? field->AsInteger() : 0;
}

// Moves to the instance whose range holds the number. The ranges ascend. While pages are being
// counted, the search ends at the first range that has no end yet.
void MoveToRange(CZRRecordset& instances, std::u16string_view firstName,
                 std::u16string_view lastName, std::int32_t number) {
  auto* const first = instances.FieldByName(firstName);
  auto* const last = instances.FieldByName(lastName);
  if (!first || !last || instances.IsBusy() || instances.RecordCount() == 0) return;
  if (instances.Bof() || instances.Eof()) instances.MoveTo(instances.RecordNo());
  while (!instances.Bof() && first->AsInteger() > number) instances.Prior();
  while (!instances.Eof() && !last->IsNull() && last->AsInteger() < number) instances.Next();
}

}  // namespace

std::int32_t FirstRecordOf(CZRRecordset& instances) {
  return ValueOf(instances, kFirstRecordField);
}
std::int32_t LastRecordOf(CZRRecordset& instances) { return ValueOf(instances, kLastRecordField); }

void MoveToInstanceOf(CZRRecordset& instances, std::int32_t detailRecord) {
  MoveToRange(instances, kFirstRecordField, kLastRecordField, detailRecord);
}

double GroupVariable(CZRRecordset& instances, ZRSystemVarType variable, std::int32_t detailRecord,
                     std::int32_t page) {
  switch (variable) {
    case zrsvGroupCount: return instances.RecordCount();
    case zrsvGroupNo:
      // The instance that is being formed is counted next.
      if (instances.IsAppending()) return instances.RecordCount() + 1;
      MoveToInstanceOf(instances, detailRecord);
      return instances.RecordNo() + 1;
    case zrsvGroupRowNo:
      MoveToInstanceOf(instances, detailRecord);
      return detailRecord - FirstRecordOf(instances) + 1;
    case zrsvGroupRowCount:
      MoveToInstanceOf(instances, detailRecord);
      return LastRecordOf(instances) - FirstRecordOf(instances) + 1;
    case zrsvGroupPageNo:
    case zrsvGroupPageCount: {
      const std::int32_t before = instances.RecordNo();
      MoveToRange(instances, kFirstPageField, kLastPageField, page);
      const std::int32_t first = ValueOf(instances, kFirstPageField);
      const std::int32_t end =
          ValueOf(instances, kLastPageField);  // It is 0 while pages are counted.
      if (!instances.IsBusy()) instances.MoveTo(before);
      const bool isPresent = variable == zrsvGroupPageNo;
      if (isPresent && first == 0) return 1;  // The instance is about to begin on this page.
      // A page before the first instance, or after the last, counts as its nearest page.
      const std::int32_t last = isPresent && end > 0 ? std::clamp(page, first, end)
                                : isPresent          ? page
                                                     : end;
      return last - first + 1;
    }
    default: return 0;
  }
}

}  // namespace ZRDefine
