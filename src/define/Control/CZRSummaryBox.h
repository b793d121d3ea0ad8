// A summary of many records: of the group in whose header or footer the box stands, else of all.
#pragma once

#include <memory>

#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "define/Control/CZRTextBox.h"
#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Recordset/CZRField.h"
#include "define/Summary/CSummaryAccumulator.h"

namespace ZRDefine {

struct SummaryBoxSettings {
  ZRSummaryFun SummaryFun = zrsfSum;
  platform::Text DataField;     // or an expression of fields
  platform::Text DisplayField;  // shown of the record with the smallest or largest value
  std::int32_t RankNo = 1;      // of MinN and MaxN
  platform::Text Format;        // taken from the field when empty
  platform::Text ConditionScript;
};

class CZRSummaryBox : public ControlKind<CZRSummaryBox, CZRTextBox, SummaryBoxSettings> {
 public:
  using Interface = IZRSummaryBox;
  static platform::ComPtr<CZRSummaryBox> Create(ControlOwner& owner);
  explicit CZRSummaryBox(ControlOwner& owner) : ControlKind(zrctSummaryBox, owner) {}

  // What to sum up. The result goes into the box, unless a group keeps it for its instances.
  SummaryItem DescribeSummary();
  void CollectSummaries(SummaryCollector& collector) override;
  CZRField* GroupField() const { return groupField_.get(); }  // none outside groups

  std::optional<double> SourceNumber() override { return Value(); }

  double Value();
  void SetValue(double value);

  platform::Text _ExportXlsFormat() override;
  CellValue GetCellValue() override;

  static const PropertyTable<CZRSummaryBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  std::u16string_view GetValueText(platform::Text& buffer) override;

 private:
  bool ShowsText() const { return YieldsText(SummaryFun) || displayField_; }

  std::unique_ptr<CZRRunTimeExpression> data_;
  platform::WeakPtr<CZRField> displayField_, groupField_;
  std::optional<ZRReuse::CDateFormat> dateFormat_;
  ZRReuse::CValueFormatter numberFormat_;
  double value_ = 0;
  bool isBlank_ = false;
  std::u16string text_;
};

}  // namespace ZRDefine
