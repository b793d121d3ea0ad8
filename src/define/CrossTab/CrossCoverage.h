// Says what the summaries of a cross tab cover. That depends on where they stand, and on what the
// designed columns show.
#pragma once

#include <set>

#include "define/CrossTab/CellSummary.h"
#include "define/CrossTab/CrossLayout.h"

namespace ZRDefine {

// Says what the definition makes of the source's fields.
struct FieldRoles {
  using Fields = std::vector<platform::ComPtr<CZRField>>;
  Fields horizontal, vertical;  // Their values make the keys and the rows.
  Fields disabled;              // They are neither summed nor repeated.
};

// A summary stands in a cell, in a group's header or footer under a column, in a title, or anywhere
// else beside the cells.
struct SummaryPlace {
  enum Kind { Cell, Group, Title, Beside };
  Kind kind = Beside;
  const DesignedColumn* column = nullptr;       // The first two kinds have one.
  std::size_t firstKey = 0, endKey = SIZE_MAX;  // The columns there show these keys.
};

// In a cell a summary covers one row, in a group's header or footer the instance, and elsewhere the
// whole table. Of these it counts the part that belongs to the keys.
struct Coverage {
  enum Counted {
    Records,  // Each record counts.
    Rows,     // Each row with such records counts once, with the value that these share.
    Numbers,  // Each row counts once, with its number in the column.
    Values,   // Each value counts that the columns show.
  };
  Counted counted;
  std::size_t firstKey, endKey;

  // The generated rows have what the other two count.
  bool IsOfRecords() const { return counted == Records || counted == Rows; }
};

class CrossCoverage {
 public:
  CrossCoverage(const CrossLayout& layout, const FieldRoles& roles, const CZRRecordset& source);

  Coverage Of(const SummaryCall& call, const SummaryPlace& place) const;
  // Answers whether a row has one value of the field, which all its records share.
  bool IsOfRow(const CZRField& field) const;
  // Answers whether a number in a total column is the sum of the cells, and not one computed of the
  // row's totals.
  bool AddsUpCells(CZRControl& control) const;

 private:
  void NoteShownBy(CZRControl& control, const DesignedColumn& column, const CZRRecordset& source);
  Coverage::Counted InCell(const SummaryCall& call, const DesignedColumn& column) const;
  bool ShowsNumbersFor(const SummaryCall& call, const DesignedColumn& column) const;
  Coverage::Counted UnderColumn(const SummaryCall& call, const DesignedColumn& column) const;
  bool IsOfRow(const SummaryCall& call) const;
  bool IsSumOfField(const SummaryCall& call) const;
  bool AreValuesEnough(const SummaryCall& call) const;

  const FieldRoles& roles_;
  // The cells of the columns show these summaries, and add up these fields.
  std::set<std::pair<const DesignedColumn*, std::u16string>> shown_;
  std::set<std::pair<const DesignedColumn*, const CZRField*>> summed_;
  // Cross columns do so with these, and list columns show these fields.
  std::set<std::u16string> repeated_;
  std::set<const CZRField*> inCells_, listed_;
};

}  // namespace ZRDefine
