// Tells which summaries beside the cells of a cross tab cover the records that it counts, and not
// its rows. Those records are gone by the time when the summaries are computed, so they read
// copies.
//
// In a title they cover the columns below it, in a group's header or footer those that the control
// is aligned with, and elsewhere all columns.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "define/Expression/ExpressionNames.h"
#include "define/Summary/SummaryCollector.h"
#include "platform/text/compare.h"

namespace ZRDefine {

class CZRColumnTitleCell;

class CountedSummaries final : public ExpressionNames {
 public:
  struct Keys {
    std::size_t begin = 0, end = SIZE_MAX;
  };

  CountedSummaries(CZRReport& report, const CountedRecords& records)
      : report_(report), records_(records) {}

  // A generated column shows these keys.
  void AddColumn(const std::u16string& name, Keys keys) { columns_[name].keys = keys; }
  // Lets the summary cover records from now on. It then stands under the column of that name, or
  // outside the repeated and total columns. Fails when the copies lack one of its fields.
  bool Cover(const SummaryItem& summary, const std::u16string& column = {},
             bool isOnePerRow = false);

  // Answers the summary as it is meant in the control's place.
  SummaryItem InPlaceOf(const CZRControl& control, const SummaryItem& summary);

 private:
  struct Covering {
    SummaryItem summary;  // It is as somebody wrote it.
    bool isOnePerRow;
  };
  struct Column {
    Keys keys = {};
    std::vector<Covering> covering = {};  // These stand under it.
  };

  Keys KeysBelow(const CZRColumnTitleCell& title) const;
  std::shared_ptr<CZRRunTimeExpression> Bind(const SummaryItem& summary);

  // Fields are those of the copies. All other names are the report's.
  CZRField* FindRecordsetField(std::u16string_view name) const override;
  CZRParameter* ParameterByName(std::u16string_view name) const override;
  CZRControl* ControlByName(std::u16string_view name) const override;
  void NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const override;
  void PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) override;
  double CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) override;

  CZRReport& report_;
  const CountedRecords& records_;
  std::map<std::u16string, Column, platform::NameLess> columns_;
  Column outside_;
};

// Lets the control ask the collector for its summaries, each as it is meant in the control's place.
void CollectSummariesOf(CZRControl& control, SummaryCollector& collector);

}  // namespace ZRDefine
