// Decides which table of a data text feeds which part of a report. The parts are the report's own
// values, the records of its detail grid and of its charts, and the same in its sub-reports.
//
// A table goes to all parts that have its name in XmlTableName, else to the one whose names are
// most like its fields'. The parts keep the names of their tables until the report's data are
// destroyed.
#pragma once

#include <map>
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
  void DeclareTables(CZRReport& report, ZRReuse::TextTables tables);
  // Lists the parts that the table feeds.
  std::vector<DataTableBinding> PartsOf(std::u16string_view table) const;

  auto begin() const { return bindings_.begin(); }
  auto end() const { return bindings_.end(); }

 private:
  void Build(CZRReport& report);
  void JoinTablesOfSameFields(CZRReport& report, ZRReuse::TextTables& tables);
  void FeedRest(CZRReport& report, const ZRReuse::TextTables& tables);

  std::vector<DataTableBinding> bindings_;
  // The records of each of these tables go where those of the second one go.
  std::map<std::u16string, std::u16string, platform::NameLess> joined_;
  std::vector<std::shared_ptr<RecordsUse>> chartRecords_;
};

// Tells whether the report or a part of it has the name in XmlTableName. One recordset may be left
// out.
bool ReportNamesTable(const CZRReport& report, std::u16string_view table,
                      const CZRRecordset* except = nullptr);

}  // namespace ZRDefine
