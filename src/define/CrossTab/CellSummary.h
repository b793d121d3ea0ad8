// The summaries that cells show where the sums of fields don't suffice. Each covers the records of
// its cell, in a total column those of the row.
#pragma once

#include <memory>

#include "define/CrossTab/FieldReferences.h"
#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

// Describes a summary of a designed text or box. What it points to belongs to that control.
struct SummaryCall {
  ZRSummaryFun function = zrsfSum;
  std::int64_t rank = 0;  // It is the N of MinN and MaxN.
  const CZRRunTimeExpression* argument =
      nullptr;  // It is null or not valid in Count() or Count(*).
  CZRField* displayField = nullptr;
  std::u16string separator = {};  // It stands between the texts of a Join.

  bool HasArgument() const { return argument && argument->IsValid(); }
  CZRField* OnlyField() const;  // Answers the field that is the whole argument, or null.
  // Summaries with the same text are the same. All counts of records are.
  std::u16string Text() const;
};

// Such a summary is the sum of what its records add, and that of their values.
bool AddsUp(ZRSummaryFun function);
bool IsSum(ZRSummaryFun function);

std::vector<SummaryCall> ListSummaryCalls(CZRControl& control);
SummaryCall CallOf(const SummaryItem& summary);
// Lists the fields that the summary reads, also the one that it shows.
std::vector<CZRField*> FieldsOf(const SummaryCall& call);
SummaryCall CallIn(const CExpressionText& text, const CExpSummaryFunField& call);

class CellSummary {
 public:
  using Record = ZRReuse::CRecordStore::Record;

  // One of the source's fields stands in for an argument that is missing.
  CellSummary(CZRRecordset& source, const SummaryCall& call, const CZRField* standIn);

  const std::u16string Text;
  const ZRSummaryFun Function;
  const platform::ComPtr<CZRField> DisplayField;

  // Answers what the source's current record adds to a summary that adds up.
  double PartOfRecord() const;
  // Answers whether the current record has a value for the summary.
  bool HasValue() const;

  // Makes the field fit for the results. They look like the argument's field where they are of its
  // kind.
  void Define(CZRField& result) const;
  SummaryItem Describe() const;
  std::u16string ShownText(std::u16string_view text) const;
  // Puts the DisplayField of the source's record into the field.
  void PutFoundValue(Record record, CZRField& field) const;
  Record CurrentRecord() const { return source_->Store()->CurrentRecord(); }

 private:
  const platform::ComPtr<CZRRecordset> source_;
  const std::int64_t rank_;
  const std::u16string separator_;
  const std::shared_ptr<CZRRunTimeExpression> argument_;
};

}  // namespace ZRDefine
