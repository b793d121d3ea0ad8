/*
 * Decides how a record whose texts are too long for their columns spreads over several rows.
 * BindGrowingRow looks at the grid's string fields, the controls in its content cells and the
 * fields of its groups. From these it fills a GrowBinding with the fields to break, each paired
 * with a function that cuts a text to its column's width, and with the fields to carry along.
 */
#include "define/Grid/GrowingRow.h"

#include <algorithm>

#include "Reuse/Draw/TextLayout.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Control/CZRPictureBox.h"
#include "define/Control/ExpressionControl.h"
#include "define/Grid/CZRDetailGrid.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

namespace {

using FieldList = std::vector<CZRField*>;

bool Contains(const FieldList& fields, const CZRField* field) {
  return std::ranges::find(fields, field) != fields.end();
}

// Answers the first column that shows the field in a cell of fixed size, unless it is hidden.
const CZRColumn* FixedColumnOf(const CZRDetailGrid& grid, const CZRField& field) {
  // A box that grows or shrinks its font copes with a long text by itself, so its column doesn't
  // count.
  const auto fits = [&](const auto& column) {
    const auto* const box = dynamic_cast<CZRFieldBox*>(column->ContentCell()->TextBox());
    return box && !box->CanGrow && !box->ShrinkFontToFit && box->DataField == field.Name;
  };
  // Visibility is tested after the search. If the first match is hidden the answer is null, even
  // when a later visible column shows the same field.
  const auto found = std::ranges::find_if(*grid.Columns, fits);
  return found != grid.Columns->end() && (*found)->Visible ? found->get() : nullptr;
}

// The function that is returned keeps copies of the width, format and font, so it stays usable
// after this call. A column of 200 pixels with paddings of 4 on both sides breaks its texts at
// 192. The lines are views into the text passed in, which must outlive them.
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

// The list can hold null when a box names no field of the recordset. That does no harm, because
// the caller only looks up real fields in it.
FieldList FieldsShownBy(CZRControl& control, const CZRRecordset& records) {
  if (const auto* const box = dynamic_cast<CZRFieldBox*>(&control)) {
    return {records.FieldByName(box->DataField)};
  }
  if (const auto* const box = dynamic_cast<CZRPictureBox*>(&control)) {
    return {records.FieldByName(box->DataField)};
  }
  auto* const text = dynamic_cast<ExpressionControl*>(&control);
  return text ? text->ParsedText().CollectFields() : FieldList();
}

}  // namespace

std::unique_ptr<GrowBinding> BindGrowingRow(const CZRDetailGrid& grid) {
  if (!grid.ColumnContent->GrowToNextRow || grid.IsCrossTab() || !grid.Report()) return nullptr;
  auto binding = std::make_unique<GrowBinding>();
  FieldList texts, shown, grouping;
  for (const auto& field : *grid.Recordset->Fields) {
    if (field->FieldType() == zrftString) texts.push_back(field.get());
  }
  for (const auto& group : *grid.Groups) {
    for (auto* const field : grid.Recordset->ParseFieldList(group->ByFields)) {
      grouping.push_back(static_cast<CZRField*>(field));
    }
  }
  for (auto* const field : texts) {
    // A group's field stays whole, or each of its lines would begin a new instance.
    if (Contains(grouping, field)) continue;
    const auto* const column = FixedColumnOf(grid, *field);
    if (column) binding->wrapped.push_back({field, LineBreakerOf(*column, *grid.Report())});
  }
  for (const auto& cell : *grid.ColumnContent->ContentCells) {
    for (const auto& control : *cell->Controls) {
      for (auto* const field : FieldsShownBy(*control, *grid.Recordset)) shown.push_back(field);
    }
  }
  // Null fields and duplicates are dropped here, so a field that two groups share is carried once.
  const auto carry = [&](CZRField* field) {
    if (field && !Contains(binding->carried, field)) binding->carried.push_back(field);
  };
  // String fields that no content control shows are carried, and then the grouping fields of
  // whatever type, so that further lines keep the group values of their record.
  for (auto* const field : texts) {
    if (!Contains(shown, field)) carry(field);
  }
  for (auto* const field : grouping) carry(field);
  return binding;
}

}  // namespace ZRDefine
