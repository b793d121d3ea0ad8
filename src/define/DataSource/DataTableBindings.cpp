#include "define/DataSource/DataTableBindings.h"

#include <algorithm>

#include "define/Chart/CZRChart.h"
#include "define/Control/CZRSubReport.h"
#include "define/DataSource/FieldOfColumn.h"
#include "define/DataSource/SharedRecords.h"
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
      case zrctShapeBox:
      case zrctLine:
      case zrctSystemVarBox:
      case zrctFieldBox:
      case zrctSummaryBox:
      case zrctRichTextBox:
      case zrctSubReport:
      case zrctChart: break;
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

// Columns whose names stand for those of fields get these.
static void UseNamesOfFields(const Bindings& bindings, TextTables& tables) {
  for (auto& [name, table] : tables) {
    for (auto& column : table.fieldNames) {
      for (const auto& part : bindings) {
        const auto* const field = part.recordset ? FieldOfColumn(*part.recordset, column) : nullptr;
        if (field) column = field->DBFieldName();
      }
    }
    std::ranges::sort(table.fieldNames, platform::NameLess());
  }
}

// The first text with tables replaces the records that these grids had, and later ones add to them.
static void EmptyFedGrids(const Bindings& bindings) {
  for (const auto& part : bindings) {
    const bool isFedGrid = part.recordset && !part.table.empty() &&
                           part.recordset->OwnerKind == RecordsetOwner::DetailGrid;
    if (isFedGrid && !part.report->Run.batches) part.recordset->Empty();
  }
}

void DataTableBindings::DeclareTables(CZRReport& report, TextTables tables) {
  const bool isFirst = bindings_.empty();
  if (isFirst) Build(report);
  const bool hasShared = EndSharing(bindings_, report);
  joined_.clear();
  UseNamesOfFields(bindings_, tables);
  JoinTablesOfSameFields(report, tables);
  Matcher(bindings_, tables).Match();
  FeedRest(report, tables);
  if (isFirst) EmptyFedGrids(bindings_);
  ShareWithGrid(bindings_, report, tables, hasShared);
}

// Records under several names are those of one table, unless a part of the report wants only some.
void DataTableBindings::JoinTablesOfSameFields(CZRReport& report, TextTables& tables) {
  for (auto next = tables.begin(); next != tables.end();) {
    const auto table = next++;
    const auto isLike = [&](const auto& other) {
      return other.second.joinsOthers &&
             ZRReuse::SameNames(other.second.fieldNames, table->second.fieldNames) &&
             !ReportNamesTable(report, other.first);
    };
    const auto first = std::find_if(tables.begin(), table, isLike);
    if (first == table || !isLike(*table)) continue;
    joined_[table->first] = first->first;
    first->second.recordCount += table->second.recordCount;
    tables.erase(table);
  }
}

// Tells whether the part asks for no table by name, and has all fields of this one.
static bool MayTake(const DataTableBinding& part, const TextTable& table) {
  if (!part.report || table.fieldNames.empty()) return false;
  const auto& wanted = part.recordset ? part.recordset->XmlTableName : part.report->XmlTableName;
  return wanted.empty() &&
         NamePercentage(table.fieldNames, part.recordset
                                              ? FieldNames(*part.recordset)
                                              : CollectReportValueNames(*part.report)) == 100;
}

// Tells whether the records have one of the table's fields.
static bool HasFieldOf(const CZRRecordset& records, const TextTable& table) {
  return std::ranges::any_of(table.fieldNames,
                             [&](const auto& field) { return records.FieldByDBName(field); });
}

// Finds a part for each table that has none, but may go where another one goes.
void DataTableBindings::FeedRest(CZRReport& report, const TextTables& tables) {
  DataTableBinding* const grid = GridOf(bindings_, report);
  for (const auto& [name, table] : tables) {
    if (table.fillsGrid && grid && grid->table.empty() &&
        (PartsOf(name).empty() || HasFieldOf(*grid->recordset, table))) {
      grid->table = name;
    }
    if (!table.joinsOthers || !PartsOf(name).empty()) continue;
    auto found = bindings_.end();
    for (auto part = bindings_.begin(); part != bindings_.end(); ++part) {
      const bool isBetter = found == bindings_.end() || (part->recordset && !found->recordset);
      if (isBetter && MayTake(*part, table)) found = part;
    }
    if (found == bindings_.end()) continue;
    if (found->table.empty()) {
      found->table = name;
    } else {
      joined_[name] = found->table.str();
    }
  }
}

std::vector<DataTableBinding> DataTableBindings::PartsOf(std::u16string_view table) const {
  std::u16string name(table);
  for (auto joined = joined_.find(name); joined != joined_.end(); joined = joined_.find(name)) {
    name = joined->second;
  }
  std::vector<DataTableBinding> parts;
  std::ranges::copy_if(bindings_, std::back_inserter(parts), [&](const DataTableBinding& binding) {
    return !binding.table.empty() && platform::SameName(binding.table, name);
  });
  return parts;
}

bool ReportNamesTable(const CZRReport& report, std::u16string_view table,
                      const CZRRecordset* except) {
  const auto isNamed = [&](const platform::Text& name) {
    return !name.empty() && platform::SameName(name, table);
  };
  const auto isNamedBy = [&](const CZRRecordset& recordset) {
    return &recordset != except && isNamed(recordset.XmlTableName);
  };
  if (isNamed(report.XmlTableName)) return true;
  if (report.DetailGrid && isNamedBy(*report.DetailGrid->Recordset)) return true;
  return std::ranges::any_of(report.AllControls(), [&](const auto& control) {
    const auto* const chart = dynamic_cast<CZRChart*>(control.get());
    if (chart) return isNamedBy(*chart->Recordset);
    auto* const subReport = dynamic_cast<CZRSubReport*>(control.get());
    return subReport && ReportNamesTable(*subReport->LoadedReport(), table);
  });
}

void DataTableBindings::Build(CZRReport& report) {
  bindings_.push_back({report.XmlTableName, &report, nullptr});
  if (report.DetailGrid) {
    CZRRecordset& recordset = *report.DetailGrid->Recordset;
    recordset.PrepareData(true);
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
