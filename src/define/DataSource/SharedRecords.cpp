/*
 * Lets a detail grid show the records of a data text that a chart of the same report takes. The
 * sign of sharing is a second entry in the bindings, the last one, with the recordset of the
 * grid's own entry. EndSharing takes that entry off before parts are chosen for a text, and
 * ShareWithGrid may add it again afterwards, told by hasShared what EndSharing answered.
 * ReplaceSharedRecords ends the sharing when the grid gets a record of its own.
 */
#include "define/DataSource/SharedRecords.h"

#include <algorithm>

#include "define/Report/CZRReport.h"

namespace ZRDefine {

using ZRReuse::TextTable;

DataTableBinding* GridOf(Bindings& bindings, const CZRReport& report) {
  const auto found = std::ranges::find_if(bindings, [&](const DataTableBinding& part) {
    return part.recordset && part.recordset->OwnerKind == RecordsetOwner::DetailGrid &&
           part.report.get() == &report;
  });
  return found == bindings.end() ? nullptr : &*found;
}

bool EndSharing(Bindings& bindings, const CZRReport& report) {
  const auto* const grid = GridOf(bindings, report);
  // The last entry counts as the shared one only if it isn't the grid's own entry and has the same
  // recordset.
  if (!grid || grid == &bindings.back() || bindings.back().recordset != grid->recordset) {
    return false;
  }
  bindings.pop_back();
  return true;
}

// Tells whether a chart of the report gets the table, and the records have all that it takes of it.
static bool HasFieldsOfChart(const Bindings& bindings, const CZRReport& report,
                             std::u16string_view name, const TextTable& table,
                             const CZRRecordset& records) {
  return std::ranges::any_of(bindings, [&](const DataTableBinding& part) {
    return part.recordset && part.recordset->OwnerKind == RecordsetOwner::Chart &&
           part.report.get() == &report && platform::SameName(part.table, name) &&
           std::ranges::all_of(table.fieldNames, [&](const auto& field) {
             return !part.recordset->FieldByDBName(field) || records.FieldByDBName(field);
           });
  });
}

void ShareWithGrid(Bindings& bindings, CZRReport& report, const ZRReuse::TextTables& tables,
                   bool hasShared) {
  const auto* const grid = GridOf(bindings, report);
  if (!grid) return;
  const platform::ComPtr<CZRRecordset> records = grid->recordset;
  // The grid has got a table of its own, so shared records must not stay among the new ones.
  if (!grid->table.empty()) {
    if (hasShared) records->Empty();
    return;
  }
  // Records that the grid has without sharing are its own, and stay.
  if (records->RecordCount() > 0 && !hasShared) return;
  if (tables.size() == 1) {
    const auto& [name, table] = *tables.begin();
    if (!ReportNamesTable(report, name) &&
        HasFieldsOfChart(bindings, report, name, table, *records)) {
      return void(bindings.push_back({name, &report, records}));
    }
  }
  // Without a table the grid keeps the shared records that it has.
  if (hasShared && !tables.empty()) bindings.push_back({{}, &report, records});
}

bool HoldsSharedRecords(const CZRRecordset& records) {
  if (records.OwnerKind != RecordsetOwner::DetailGrid || !records.Report) return false;
  const auto& tables = records.Report->Run.tables;
  // The grid's own entry counts one, and a shared entry makes it two.
  return std::ranges::count(tables, &records, [](auto& part) { return part.recordset.get(); }) > 1;
}

void ReplaceSharedRecords(CZRRecordset& records) {
  if (!HoldsSharedRecords(records)) return;
  records.Empty();
  records.Report->Run.tables.DeclareTables(*records.Report, {});
}

}  // namespace ZRDefine
