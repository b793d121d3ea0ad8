#include "define/DataSource/DataTableBindings.h"

#include <algorithm>

#include "define/Chart/CZRChart.h"
#include "define/Control/CZRSubReport.h"
#include "define/FreeGrid/CZRFreeGrid.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {
namespace {

using ZRReuse::TextTable;
using ZRReuse::TextTables;
using Names = std::vector<std::u16string>;

// A score says how well a table suits a part. Each of them adds the percentage of its names that
// the other has too, so equal names score as much as a table that the part asks for by name.
constexpr int kNamed = 200;
// The values of reports are not matched at all when every table has at least this score.
constexpr int kGoodEnough = 40;
// A report needs this much more to take a table away from a recordset.
constexpr int kAdvantage = 50;
// A table gains this when it has the right count of records: several for a recordset, one for the
// values of a report. Otherwise it loses as much.
constexpr int kFittingRecords = 5;

Names Sorted(Names names) {
  std::erase(names, std::u16string());
  std::ranges::sort(names, platform::NameLess());
  return names;
}

Names FieldNames(const CZRRecordset& recordset) {
  Names names;
  for (const auto& field : *recordset.Fields) names.emplace_back(field->DBFieldName());
  return Sorted(std::move(names));
}

Names CollectReportValueNames(CZRReport& report) {
  Names names;
  for (const auto& parameter : *report.Parameters) names.push_back(parameter->Name.str());
  for (const auto& control : report.AllControls()) {
    switch (control->ControlType) {
      case zrctStaticBox:
      case zrctPictureBox:
      case zrctMemoBox:
      case zrctBarcode: names.push_back(control->Name.str()); break;
      case zrctFreeGrid:
        for (const auto* const cell : static_cast<CZRFreeGrid&>(*control).ListCells()) {
          names.push_back(cell->DataName.str());
        }
        break;
      default: break;
    }
  }
  return Sorted(std::move(names));
}

int NamePercentage(const Names& names, const Names& others) {
  if (names.empty()) return 0;
  const auto found = std::ranges::count_if(names, [&](const auto& name) {
    return std::ranges::binary_search(others, name, platform::NameLess());
  });
  return static_cast<int>(100 * found / static_cast<std::ptrdiff_t>(names.size()));
}

int MatchScore(const Names& names, const TextTable& table, bool isRecordset) {
  const int known = NamePercentage(names, table.fieldNames);
  if (known == 0) return 0;
  const bool isFitting = isRecordset ? table.recordCount >= 2 : table.recordCount == 1;
  const int fitting = isFitting ? kFittingRecords : -kFittingRecords;
  return known + NamePercentage(table.fieldNames, names) + fitting;
}

// Finds the best partner for each table.
class Matcher {
 public:
  Matcher(std::vector<DataTableBinding>& bindings, const TextTables& tables) {
    for (const auto& [name, table] : tables) tables_.push_back({name, table});
    for (auto& binding : bindings) parts_.push_back({binding});
  }

  void Match() {
    for (Part& part : parts_) TakeByName(part);
    for (Part& part : parts_) {
      if (part.binding.recordset) Propose(part, FieldNames(*part.binding.recordset));
    }
    AssignProposed();
    if (std::ranges::all_of(tables_,
                            [](const Table& table) { return table.score >= kGoodEnough; })) {
      return;
    }
    for (Part& part : parts_) {
      auto* const report = part.binding.report.get();
      if (!part.binding.recordset && report) Propose(part, CollectReportValueNames(*report));
    }
    AssignProposed();
  }

 private:
  struct Part;
  struct Table {
    std::u16string_view name;
    const TextTable& content;
    int score = 0;  // It says how well the table suits the part that has it.
    Part* part = nullptr;
  };
  struct Part {
    DataTableBinding& binding;
    Table* table = nullptr;
  };
  struct Proposal {
    int score;
    Part* part;
    Table* table;
  };

  void TakeByName(Part& part) {
    if (part.binding.table.empty()) return;
    for (Table& table : tables_) {
      if (!platform::SameName(table.name, part.binding.table)) continue;
      table.score = kNamed;
      part.table = &table;
      return;
    }
    part.binding.table = {};
  }

  void Propose(Part& part, const Names& names) {
    if (part.table) return;
    for (Table& table : tables_) {
      if (table.score >= kNamed) continue;
      const int score = MatchScore(names, table.content, bool(part.binding.recordset));
      if (score >= kNamed) return void(Assign({score, &part, &table}));
      if (score > 0) proposals_.push_back({score, &part, &table});
    }
  }

  // Gives each table to the best of the parts that were proposed for it and can take it.
  void AssignProposed() {
    std::ranges::stable_sort(proposals_, [](const Proposal& a, const Proposal& b) {
      return a.table != b.table ? a.table < b.table : a.score > b.score;
    });
    const Table* assigned = nullptr;
    for (const Proposal& proposal : proposals_) {
      if (proposal.table != assigned && Assign(proposal)) assigned = proposal.table;
    }
    proposals_.clear();
  }

  static bool Assign(const Proposal& proposal) {
    const auto& [score, part, table] = proposal;
    if (table->score >= score || (part->table && part->table->score >= score)) return false;
    if (Part* const other = table->part) {
      const bool isFromRecordset = other->binding.recordset && !part->binding.recordset;
      if (isFromRecordset && score < table->score + kAdvantage) return false;
      other->binding.table = {};
      other->table = nullptr;
    }
    if (part->table) {
      part->table->score = 0;
      part->table->part = nullptr;
    }
    part->binding.table = table->name;
    part->table = table;
    table->part = part;
    table->score = score;
    return true;
  }

  std::vector<Table> tables_;
  std::vector<Part> parts_;
  std::vector<Proposal> proposals_;
};

}  // namespace

void DataTableBindings::DeclareTables(CZRReport& report, const TextTables& tables) {
  if (bindings_.empty()) Build(report);
  Matcher(bindings_, tables).Match();
}

const DataTableBinding* DataTableBindings::FindBindingByName(std::u16string_view table) const {
  const auto found = std::ranges::find_if(bindings_, [&](const DataTableBinding& binding) {
    return !binding.table.empty() && platform::SameName(binding.table, table);
  });
  return found == bindings_.end() ? nullptr : &*found;
}

void DataTableBindings::Build(CZRReport& report) {
  bindings_.push_back({report.XmlTableName, &report, nullptr});
  if (report.DetailGrid) {
    CZRRecordset& recordset = *report.DetailGrid->Recordset;
    recordset.PrepareData(true);
    if (!report.Run.batches) recordset.Empty();
    bindings_.push_back({recordset.XmlTableName, &report, &recordset});
  }
  for (const auto& control : report.AllControls()) {
    if (auto* const subReport = dynamic_cast<CZRSubReport*>(control.get())) {
      Build(*subReport->LoadedReport());
    } else if (auto* const chart = dynamic_cast<CZRChart*>(control.get())) {
      CZRRecordset& recordset = *chart->Recordset;
      if (recordset.Fields->empty()) continue;
      chart->ReleaseCollectedData();
      chartRecords_.push_back(std::make_shared<RecordsUse>(recordset));
      bindings_.push_back({recordset.XmlTableName, &report, &recordset});
    }
  }
}

}  // namespace ZRDefine
