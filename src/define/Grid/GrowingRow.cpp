// How the recordset continues long texts in further records, which the grid's columns decide.
#include <algorithm>

#include "Reuse/Draw/TextLayout.h"
#include "define/Control/CZRBarcode.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRMemoBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Grid/CZRDetailGrid.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

namespace {

using FieldList = std::vector<CZRField*>;

bool Contains(const FieldList& fields, const CZRField* field) {
  return std::ranges::find(fields, field) != fields.end();
}

// The column that shows the field in a cell of fixed size.
const CZRColumn* FixedColumnOf(const CZRDetailGrid& grid, const CZRField& field) {
  const auto fits = [&](const auto& column) {
    const auto* const box = dynamic_cast<CZRFieldBox*>(column->ContentCell()->TextBox());
    return box && !box->CanGrow && !box->ShrinkFontToFit && box->DataField == field.Name;
  };
  const auto found = std::ranges::find_if(*grid.Columns, fits);
  return found != grid.Columns->end() && (*found)->Visible ? found->get() : nullptr;
}

auto LineBreakerOf(const CZRColumn& column, const CZRReport& report) {
  const auto& cell = *column.ContentCell();
  const auto width = report.UnitToPixels(column.Width) - cell.PaddingLeft() - cell.PaddingRight();
  auto format = cell.TextFormat()->Values();
  format.WordWrap = 1;
  return [=, font = cell.Font->UsingFont()](std::u16string_view text) {
    std::vector<std::u16string_view> lines;
    for (const auto& line : ZRReuse::SplitTextIntoLines(text, width, format, font)) {
      lines.push_back(text.substr(line.Start, line.End - line.Start));
    }
    return lines;
  };
}

FieldList FieldsShownBy(CZRControl& control, const CZRRecordset& records) {
  if (const auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    return {records.FieldByName(box->DataField)};
  }
  if (const auto* const box = dynamic_cast<CZRPictureBox*>(&control)) {
    return {records.FieldByName(box->DataField)};
  }
  if (auto* const box = dynamic_cast<CZRMemoBox*>(&control)) {
    return box->ParsedText().CollectFields();
  }
  if (auto* const box = dynamic_cast<CZRBarcode*>(&control)) {
    return box->ParsedText().CollectFields();
  }
  return {};
}

}  // namespace

std::unique_ptr<GrowBinding> CZRDetailGrid::BindGrowingRow() const {
  if (!ColumnContent->GrowToNextRow || isCrossTab_ || !Report()) return nullptr;
  auto binding = std::make_unique<GrowBinding>();
  FieldList texts, shown, grouping;
  for (const auto& field : *Recordset->Fields) {
    if (field->FieldType() == zrftString) texts.push_back(field.get());
  }
  for (const auto& group : *Groups) {
    for (auto* const field : Recordset->ParseFieldList(group->ByFields)) {
      grouping.push_back(static_cast<CZRField*>(field));
    }
  }
  for (auto* const field : texts) {
    if (Contains(grouping, field)) continue;  // each of its lines would begin a group
    const auto* const column = FixedColumnOf(*this, *field);
    if (column) binding->wrapped.push_back({field, LineBreakerOf(*column, *Report())});
  }
  for (const auto& cell : *ColumnContent->ContentCells) {
    for (const auto& control : *cell->Controls) {
      for (auto* const field : FieldsShownBy(*control, *Recordset)) shown.push_back(field);
    }
  }
  const auto carry = [&](CZRField* field) {
    if (field && !Contains(binding->carried, field)) binding->carried.push_back(field);
  };
  for (auto* const field : texts) {
    if (!Contains(shown, field)) carry(field);
  }
  for (auto* const field : grouping) carry(field);
  return binding;
}

}  // namespace ZRDefine
