#include "Viewer/Display/Grid/CDispGridSorting.h"

#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Record/SortSpec.h"
#include "Reuse/Window/UserInterface.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispTextBox.h"
#include "define/Control/CZRFieldBox.h"
#include "define/Grid/GrowingRow.h"
#include "platform/text/locale.h"

namespace ZRDisplay {

using ZRReuse::ScopedValue;

namespace {

// The name is empty for a column that shows anything else than one field.
std::u16string_view FieldOf(const CDispColumn& column) {
  const CDispTextBox* const box = column.ContentCell.SingleTextBox();
  const auto* const field = box ? dynamic_cast<ZRDefine::CZRFieldBox*>(&box->Box) : nullptr;
  return field ? field->DataField.view() : std::u16string_view();
}

// Without groups and charts the rows are the records one by one, and show nothing that depends on
// their order.
bool HasGroupsOrCharts(const ZRDefine::CZRDetailGrid& grid) {
  ZRDefine::ControlList controls;
  grid.ListControls(controls);
  return !grid.Groups->empty() ||
         std::ranges::any_of(controls, [](auto& control) { return control->AsChart(); });
}

}  // namespace

CDispGridSorting::CDispGridSorting(CDispDetailGrid& grid) : grid_(grid) {
  if (!grid.Helper.Settings.Resortable) return;
  const ZRDefine::CZRRecordset& records = *grid.Definition->Recordset;
  const auto isField = [&](auto name) { return records.FieldByName(name) != nullptr; };
  for (const auto& field :
       ZRReuse::ParseSortSpec(records.SortFields, records.SortAsc, false, isField)) {
    for (const CDispColumn* const column : grid.Columns.List) {
      if (platform::SameName(FieldOf(*column), field.name)) {
        columns_.push_back({column, field.ascending});
      }
    }
  }
}

std::optional<bool> CDispGridSorting::IsAscending(const CDispColumn& column) const {
  const auto found = std::ranges::find(columns_, &column, &SortColumn::column);
  return found == columns_.end() ? std::nullopt : std::optional(found->isAscending);
}

void CDispGridSorting::SortByColumn(const CDispColumn& column, bool isAdded) {
  const DisplaySettings& settings = grid_.Helper.Settings;
  if (!settings.Resortable || FieldOf(column).empty()) return;
  const SortColumn entry{&column, !IsAscending(column).value_or(!settings.ResortDefaultAsc)};
  SortColumns columns = isAdded ? columns_ : SortColumns();
  const auto old = std::ranges::find(columns, &column, &SortColumn::column);
  old == columns.end() ? columns.push_back(entry) : void(*old = entry);
  Resort(std::move(columns));
}

void CDispGridSorting::SetSortColumns(std::u16string_view text) {
  Resort(ParseColumns(text, grid_.Helper.Settings.ResortDefaultAsc));
}

// Columns without a direction of their own get the one given.
auto CDispGridSorting::ParseColumns(std::u16string_view text, bool isAscending) const
    -> SortColumns {
  SortColumns columns;
  const auto isColumn = [this](auto name) {
    return grid_.Columns.FindColumnByName(name) != nullptr;
  };
  for (const auto& entry : ZRReuse::ParseSortSpec(text, isAscending, false, isColumn)) {
    const CDispColumn* const column = grid_.Columns.FindColumnByName(entry.name);
    if (column && !FieldOf(*column).empty()) columns.push_back({column, entry.ascending});
  }
  return columns;
}

void CDispGridSorting::SortNewRecords() {
  if (!columns_.empty()) {
    if (!SortRecords(columns_)) columns_.clear();
  } else if (!ZRDefine::BindGrowingRow(*grid_.Definition)) {
    grid_.Definition->Recordset->SortBySortFields();
  }
}

template <class Name>
std::u16string CDispGridSorting::TextOf(const SortColumns& columns, Name nameOf) {
  std::u16string text;
  for (const SortColumn& entry : columns) {
    if (&entry != columns.data()) text += u';';
    text.append(nameOf(*entry.column)).append(entry.isAscending ? u"" : u" DESC");
  }
  return text;
}

std::u16string CDispGridSorting::GetSortColumns() const {
  return TextOf(columns_, [](const CDispColumn& column) { return column.Definition->Name.view(); });
}

// The report's own order stays in its template. Handlers of BeforeSort find the user's there.
bool CDispGridSorting::SortRecords(const SortColumns& columns) {
  // Records that only continue a long text must stay behind the one that they belong to.
  if (ZRDefine::BindGrowingRow(*grid_.Definition)) return false;
  ZRDefine::CZRRecordset& records = *grid_.Definition->Recordset;
  const ScopedValue fields(records.SortFields, platform::Text(TextOf(columns, FieldOf)));
  try {
    grid_.Helper.Report->RaiseBeforeSort(records.SortFields, records);
    return records.Resort(records.SortFields, true, grid_.Helper.Settings.ResortCaseSensitive);
  } catch (...) {
    return false;
  }
}

// When the sort fails, the marks stay on the columns by which the rows are still sorted.
void CDispGridSorting::Resort(SortColumns columns) {
  const ZRReuse::WaitCursor cursor;
  if (!columns.empty() && !SortRecords(columns)) return;
  columns_ = std::move(columns);
  if (columns_.empty()) return grid_.Invalidate();
  if (HasGroupsOrCharts(*grid_.Definition)) grid_.Helper.PrepareDataAgain();
  grid_.ResetRows();
}

}  // namespace ZRDisplay
