// The text box that shows a summary. In a group's header or footer it sums up the records of that
// instance, and elsewhere all records.
#pragma once

#include <memory>

#include "Reuse/Format/CDateFormat.h"
#include "Reuse/Format/CValueFormatter.h"
#include "define/Control/CZRTextBox.h"
#include "define/Expression/CZRRunTimeExpression.h"
#include "define/Recordset/CZRField.h"
#include "define/Summary/SummaryCollector.h"

namespace ZRDefine {

struct SummaryBoxSettings {
  ZRSummaryFun SummaryFun = zrsfSum;
  platform::Text DataField;  // It names a field, or is an expression of fields.
  // The box shows this field of the record that has the smallest or largest value.
  platform::Text DisplayField;
  std::int32_t RankNo = 1;  // It is the N of MinN and MaxN.
  platform::Text Format;    // An empty one is replaced by the field's.
  platform::Text ConditionScript;

  bool operator==(const SummaryBoxSettings&) const = default;
};

class CZRSummaryBox : public ControlKind<CZRSummaryBox, CZRTextBox, SummaryBoxSettings> {
 public:
  using Interface = IZRSummaryBox;
  static platform::ComPtr<CZRSummaryBox> Create(ControlOwner& owner);
  explicit CZRSummaryBox(ControlOwner& owner) : ControlKind(zrctSummaryBox, owner) {}

  SummaryItem DescribeSummary();  // Says what is to be summed up.
  void CollectSummaries(SummaryCollector& collector) override;
  // Answers the field in which a group keeps these results, or null outside groups.
  CZRField* GroupField() const { return value_.Field.get(); }

  std::optional<double> SourceNumber() override { return Value(); }

  double Value();
  void SetValue(double value);

  platform::Text _ExportXlsFormat() override;
  CellValue GetCellValue() override;

  static const PropertyTable<CZRSummaryBox>& Properties();

 protected:
  void Prepare(CZRReport& report) override;
  bool HasChanged() const override { return prepared_ != *this; }
  std::u16string_view GetValueText(platform::Text& buffer) override;

 private:
  bool ShowsText() const;

  SummaryBoxSettings prepared_;
  std::shared_ptr<CZRRunTimeExpression> data_;
  platform::WeakPtr<CZRField> displayField_;
  std::optional<ZRReuse::CDateFormat> dateFormat_;
  ZRReuse::CValueFormatter numberFormat_;
  SummaryValue value_;
};

}  // namespace ZRDefine
