#include "define/Report/RecordsPlace.h"

#include "define/Report/CZRReport.h"

namespace ZRDefine {

RecordsPlace::RecordsPlace(const CZRReport& report) {
  for (const auto* place = &report; place; place = place->ParentReport.get()) {
    const auto* const grid = place->RunningDetailGrid();
    if (!grid) continue;
    Add(grid->Recordset.get());
    for (const auto& group : *grid->Groups) Add(group->_Dataset());
  }
}

void RecordsPlace::Add(CZRRecordset* records) {
  const auto* const store = records ? records->Store() : nullptr;
  if (store) {
    places_.push_back(
        {platform::ComPtr(records), store, store->Moves(), store->Cursor(), records->OpenCount()});
  }
}

RecordsPlace::~RecordsPlace() {
  for (const auto& place : places_) {
    try {
      Restore(place);
    } catch (...) {  // The records are gone. Whoever needs them next will fail for it too.
    }
  }
}

// Records that were loaded anew have no place to return to.
void RecordsPlace::Restore(const Place& place) const {
  auto& records = *place.records;
  auto* const store = records.Store();
  if (store != place.store) return;
  while (records.OpenCount() > place.open) records.Cancel();
  if (!returns_ || records.IsBusy()) return;
  if (store->Moves() != place.moves || store->Cursor() != place.cursor)
    store->ReturnTo(place.cursor);
}

}  // namespace ZRDefine
