// What a summary function gathers of the records of a run or a group.
//
// Functions that need every value keep them in Numbers or Texts; all others add to their
// result while the records pass.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "define/Recordset/CZRField.h"
#include "define/Summary/CompensatedSum.h"
#include "zregn6.h"

namespace ZRDefine {

class CountedRecords;
class CZRRunTimeExpression;

// What a summary has come to.
class SummaryResult {
 public:
  SummaryResult() = default;
  SummaryResult(const SummaryResult&) = delete;
  SummaryResult& operator=(const SummaryResult&) = delete;
  virtual ~SummaryResult() = default;
  // Makes a result that differs by record or by instance that of the present one.
  virtual void Update() {}

  double Number = 0;
  std::u16string Text;
  bool IsBlank = false;  // The result would be a date, and no record has one. The number is then 0.
};

// A row of a cross tab stands for several records. A summary may cover those of some keys in place
// of the row.
struct RecordsBehind {
  std::shared_ptr<const CountedRecords> Counted;  // When it is null, the summary covers the rows.
  std::size_t FirstKey = 0, EndKey = SIZE_MAX;
  bool IsOnePerRow = false;  // Each row then counts once, with its first record.

  bool operator==(const RecordsBehind&) const = default;
};

// A summary as a control or an expression asks for it. A handler may give the asker another text
// while the records pass, so the asker shares the result and the argument with whoever adds up.
struct SummaryItem {
  std::int64_t N = 0;  // N is the rank that MinN and MaxN look for.
  ZRSummaryFun Function = zrsfSum;
  std::shared_ptr<SummaryResult> Result;
  std::shared_ptr<CZRRunTimeExpression> Argument;
  platform::ComPtr<CZRField> DisplayField;  // It is shown of the record that holds the result.
  RecordsBehind Behind = {};
};

class CSummaryAccumulator : public SummaryItem {
 public:
  explicit CSummaryAccumulator(const SummaryItem& item) : SummaryItem(item) {}

  std::int32_t Count = 0;  // So many records were added since the last reset.
  CompensatedSum Total;    // This is the exact result of the functions that add up.
  CompensatedSum Share;    // This much was added to a running total since the last reset.
  std::vector<double> Numbers;
  // Each number came from this record. The list is kept only when there is a DisplayField.
  std::vector<std::int32_t> Records;
  std::vector<std::u16string> Texts;
  std::int32_t Record = -1;        // This record holds the result; -1 is none.
  CZRField* GroupField = nullptr;  // This field keeps the result of each instance of a group.

  // Each of these answers 0 when there are too few values.
  double Average() const;
  double AveDev() const;
  double DevSq() const;
  double Var() const;
  double VarP() const;
  double StdDev() const;
  double StdDevP() const;

  // These reorder what was gathered.
  double MinN();
  double MaxN();
  std::size_t DistinctCount();
  std::u16string JoinUnique();

  // Joins the texts with ";". A ";" or "\" inside a text gets a "\" before it.
  std::u16string Join() const;
};

}  // namespace ZRDefine
