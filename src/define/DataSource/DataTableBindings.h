// Decides which table of a data text feeds which part of a report. The parts are the report's own
// values, the records of its detail grid and of its charts, and the same in its sub-reports.
//
// A table goes to the part that has its name in XmlTableName, else to the one whose names are most
// like its fields'. The parts keep the names of their tables until the report's data are destroyed.
#pragma once

#include <memory>
#include <vector>

#include "Reuse/ZRDataSource/TextDataAdaptor.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class RecordsUse;

struct DataTableBinding {
  platform::Text table;  // It is empty while no table feeds the part.
  platform::WeakPtr<CZRReport> report;
  platform::ComPtr<CZRRecordset> recordset;  // It is null when the part is the report's own values.
};

class DataTableBindings {
 public:
  // Finds a part for each table, before the records are loaded. The first call empties all
  // recordsets that a table can go to.
  void DeclareTables(CZRReport& report, const ZRReuse::TextTables& tables);
  const DataTableBinding* FindBindingByName(std::u16string_view table) const;

  auto begin() const { return bindings_.begin(); }
  auto end() const { return bindings_.end(); }

 private:
  void Build(CZRReport& report);

  std::vector<DataTableBinding> bindings_;
  std::vector<std::shared_ptr<RecordsUse>> chartRecords_;
};

}  // namespace ZRDefine
