/*
 * Keeps the columns, rows and cells of a free grid in sorted maps, and derives its size, its
 * controls and its template data from them. Items are created on demand and stay in the maps when
 * a count is lowered, so whatever walks the grid has to filter by the current counts, mostly
 * through ListCells. Sizes are summed from the columns and rows after a check of the counts.
 * Assigning replaces all items by copies that belong to this grid.
 */
#include "define/FreeGrid/CZRFreeGrid.h"

#include <algorithm>

#include "Reuse/Numbers/LengthUnit.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "define/Grid/GridLineWidths.h"
#include "define/Report/CZRReport.h"
#include "platform/text/locale.h"
#include "shells/IZRFreeGrid.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {

// A grid of 500 by 500 just passes, since only a larger product is refused.
constexpr std::int64_t kMostCells = 250'000;

template <class Key, class Item>
Item* Find(const std::map<Key, platform::ComPtr<Item>>& items, const Key& key) {
  const auto found = items.find(key);
  return found == items.end() ? nullptr : found->second.get();
}

// The map owns the item, and the caller gets a plain pointer that lasts only as long as the entry
// or another reference does.
template <class Key, class Item>
Item* GetOrCreate(std::map<Key, platform::ComPtr<Item>>& items, const Key& key, CZRFreeGrid& grid) {
  if (Item* const item = Find(items, key)) return item;
  return items.emplace(key, Item::Create(grid)).first->second.get();
}

// The copies are made aside, because one grid may stand in a cell of the other.
template <class Key, class Item>
void ReplaceByCopies(std::map<Key, platform::ComPtr<Item>>& items,
                     const std::map<Key, platform::ComPtr<Item>>& others, CZRFreeGrid& grid) {
  std::map<Key, platform::ComPtr<Item>> copies;
  // Items hidden beyond the counts are copied too, so raising a count brings them back in the copy
  // as well.
  for (const auto& [key, other] : others) GetOrCreate(copies, key, grid)->Assign(other.get());
  // The old items are told before the map lets go of them, as somebody else may still hold a
  // reference to one.
  for (const auto& [key, item] : items) item->LeaveGrid();
  items = std::move(copies);
}

// The list of the rows or the columns. It is written even when it is empty.
template <class Item>
auto IndexedItems(std::u16string_view name,
                  std::map<std::int32_t, platform::ComPtr<Item>> CZRFreeGrid::*items,
                  std::int32_t FreeGridSettings::*count) {
  return CustomItems(
      name, [](CZRFreeGrid&) { return true; },
      [=](CRPropertyEncoderBase& writer, CZRFreeGrid& grid) {
        writer.BeginItems(name);
        for (const auto& [index, item] : grid.*items) {
          // ColumnAt and RowAt accept any index, so the map may hold items that are outside the
          // grid. Skipped defaults do no harm, because each written item carries its index.
          if (index < 1 || index > grid.*count || item->IsDefault()) continue;
          writer.BeginIndexedItem(index);
          item->SaveProperties(writer);
        }
        writer.EndItems();
      },
      [=](CRPropertyDecoderBase& reader, CZRFreeGrid& grid) {
        for (std::int32_t index; reader.ReadNext() && reader.GetItemIndex(index);) {
          // The index is not compared with the count. An item beyond it is kept but stays hidden,
          // as if the count had been lowered later.
          if (!GetOrCreate(grid.*items, index, grid)->LoadProperties(reader)) return false;
        }
        // The loop also stops at an item without a readable index, and this tells that case from a
        // proper end of the list.
        return reader.IsEnd();
      });
}

}  // namespace

platform::ComPtr<CZRFreeGrid> CZRFreeGrid::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRFreeGrid>(owner);
}

void CZRFreeGrid::AssignProperties(CZRObject& object) {
  // The reference keeps the other grid alive. It may stand in a cell of this one, and would then
  // lose its owner when the cells are replaced.
  const platform::ComPtr<CZRFreeGrid> other(dynamic_cast<CZRFreeGrid*>(&object));
  ControlKind::AssignProperties(object);
  // An object of another kind has handed over what the base class can take, and has no lines or
  // items to copy.
  if (!other) return;
  ColLinePen->AssignProperties(*other->ColLinePen);
  RowLinePen->AssignProperties(*other->RowLinePen);
  ReplaceByCopies(columns_, other->columns_, *this);
  ReplaceByCopies(rows_, other->rows_, *this);
  ReplaceByCopies(cells_, other->cells_, *this);
}

// --- items -----------------------------------------------------------------------------------

CZRFreeGridColumn* CZRFreeGrid::ColumnAt(std::int32_t column) {
  return GetOrCreate(columns_, column, *this);
}

CZRFreeGridRow* CZRFreeGrid::RowAt(std::int32_t row) { return GetOrCreate(rows_, row, *this); }

CZRFreeGridCell* CZRFreeGrid::CellAt(std::int32_t row, std::int32_t column) {
  const CellPlace place{row, column};
  // Outside the counts the answer is null, so callers must check it, unlike the results of
  // ColumnAt and RowAt.
  return IsShown(place) ? GetOrCreate(cells_, place, *this) : nullptr;
}

CZRFreeGridColumn* CZRFreeGrid::_Column(std::int32_t column) const {
  return column >= 1 && column <= ColumnCount ? Find(columns_, column) : nullptr;
}

CZRFreeGridRow* CZRFreeGrid::_Row(std::int32_t row) const {
  return row >= 1 && row <= RowCount ? Find(rows_, row) : nullptr;
}

CZRFreeGridCell* CZRFreeGrid::_Cell(std::int32_t row, std::int32_t column) const {
  const CellPlace place{row, column};
  return IsShown(place) ? Find(cells_, place) : nullptr;
}

bool CZRFreeGrid::IsShown(const CellPlace& place) const {
  const auto [row, column] = place;
  return row >= 1 && row <= RowCount && column >= 1 && column <= ColumnCount;
}

// The key starts with the row, so the map's order gives the cells row by row. Cells nobody has
// asked for are missing from the list. The list is a copy, so a walk through it is not upset when
// a cell is added to the map.
std::vector<CZRFreeGridCell*> CZRFreeGrid::ListCells() const {
  std::vector<CZRFreeGridCell*> cells;
  for (const auto& [place, cell] : cells_) {
    if (IsShown(place)) cells.push_back(cell.get());
  }
  return cells;
}

CZRFreeGridCell* CZRFreeGrid::CellByDataName(std::u16string_view name) const {
  for (auto* const cell : ListCells()) {
    // If several cells have the name, the first one in row order is taken.
    if (cell->HasDataName(name)) return cell;
  }
  return nullptr;
}

// --- sizes -----------------------------------------------------------------------------------

std::int32_t CZRFreeGrid::ColLineWidth() const { return ShownColLineWidth(*this); }

std::int32_t CZRFreeGrid::RowLineWidth() const { return ShownRowLineWidth(*this); }

void CZRFreeGrid::CheckCounts() const {
  // Counts below 1 are taken as 1. Otherwise 1,000,000 rows with no columns would give 0 and pass,
  // although Height makes an object for every row. The 64-bit product matters too: 100,000 by
  // 100,000 is 10,000,000,000, too much for 32 bits.
  if (std::int64_t{std::max(RowCount, 1)} * std::max(ColumnCount, 1) > kMostCells) {
    throw ZRReuse::CZRException(TextId::FreeGridTooLarge, {Name});
  }
}

double CZRFreeGrid::PixelsToUnit(double pixels) const {
  const auto* const report = OwnerReport();
  // Without a report there is no scale to convert by, so the result is 0. Fractions of a pixel are
  // cut off first.
  return report ? report->PixelsToUnit(ZRReuse::TruncateToInteger(pixels)) : 0;
}

// The border takes the place of the line behind the last column, and of that below the last row.
double CZRFreeGrid::Width() {
  // The check must come before the loop, because ColumnAt creates each column that is missing.
  CheckCounts();
  double width = 0;
  for (std::int32_t column = 1; column <= ColumnCount; ++column) width += ColumnAt(column)->Width;
  return width + PixelsToUnit(OuterWidth(0) - ColLinePen->Width);
}

double CZRFreeGrid::Height() {
  // As in Width, the loop creates the missing rows, so too large a count has to fail before it.
  CheckCounts();
  double height = 0;
  for (std::int32_t row = 1; row <= RowCount; ++row) height += RowAt(row)->Height;
  return height + PixelsToUnit(OuterHeight(0) - RowLinePen->Width);
}

void CZRFreeGrid::ChangeUnit(ZRUnit from, ZRUnit to) {
  CZRControl::ChangeUnit(from, to);
  const auto convert = [&](double& length) {
    length = ZRReuse::ConvertLengthUnit(length, from, to);
  };
  // This goes through the maps rather than the counts, so hidden columns, rows and cells are
  // converted too and have the right size when they come back.
  for (const auto& [index, column] : columns_) convert(column->Width);
  for (const auto& [index, row] : rows_) convert(row->Height);
  for (const auto& [place, cell] : cells_) cell->Controls->ChangeUnit(from, to);
}

// --- the controls in the cells ---------------------------------------------------------------

// The box of a plain cell goes by the cell's DataName.
CZRControl* CZRFreeGrid::FindControl(std::u16string_view name) {
  // The grid's own match comes first, so a control in a cell with the same name is not reached.
  if (auto* const self = CZRControl::FindControl(name)) return self;
  for (auto* const cell : ListCells()) {
    // A free cell is searched through its own controls, which may hold further grids. For a plain
    // cell the name is compared with the cell, and its first control is the answer.
    auto* const found = cell->FreeCell()          ? cell->Controls->FindControl(name)
                        : cell->HasDataName(name) ? cell->Controls->ItemAt(1)
                                                  : nullptr;
    if (found) return found;
  }
  return nullptr;
}

void CZRFreeGrid::ListControls(ControlList& list) {
  CZRControl::ListControls(list);
  for (auto* const cell : ListCells()) {
    // Only the contents of free cells are listed. The box of a plain cell is left out here, though
    // FindControl can find it.
    if (cell->FreeCell()) cell->Controls->ListControls(list);
  }
}

void CZRFreeGrid::Prepare(CZRReport&) {
  for (auto* const cell : ListCells()) {
    // Unlike ListControls, this covers plain cells too, so their boxes are prepared like the
    // controls of free cells.
    for (const auto& control : *cell->Controls) control->PrepareIfChanged();
  }
}

void CZRFreeGrid::CollectSummaries(SummaryCollector& collector) {
  for (auto* const cell : ListCells()) {
    // Plain cells take part here as well, so summaries in their boxes are collected together with
    // those in free cells.
    for (const auto& control : *cell->Controls) control->CollectSummaries(collector);
  }
}

// --- template --------------------------------------------------------------------------------

const PropertyTable<CZRFreeGrid>& CZRFreeGrid::Properties() {
  using Grid = CZRFreeGrid;
  // The table is built at the first call and then shared by all free grids. It holds pointers to
  // members, not to the data of one grid.
  static const PropertyTable<Grid> table{
      Include(CZRControl::Properties()),
      Property(u"ColumnCount", &Grid::ColumnCount),
      Property(u"RowCount", &Grid::RowCount),
      Property(u"TitleRows", &Grid::TitleRows),
      Property(u"TitleRepeat", &Grid::TitleRepeat),
      Property(u"GrowToBottom", &Grid::GrowToBottom),
      Property(u"ShowColLine", &Grid::ShowColLine),
      Property(u"ShowRowLine", &Grid::ShowRowLine),
      NestedObject(u"ColLine", &Grid::ColLinePen),
      NestedObject(u"RowLine", &Grid::RowLinePen),
      NestedObject(u"Font", &Grid::Font),
      IndexedItems(u"FreeGridColumn", &Grid::columns_, &Grid::ColumnCount),
      IndexedItems(u"FreeGridRow", &Grid::rows_, &Grid::RowCount),
      CustomItems(
          u"FreeGridCell", [](Grid&) { return true; },
          [](CRPropertyEncoderBase& writer, Grid& grid) { grid.SaveCells(writer); },
          [](CRPropertyDecoderBase& reader, Grid& grid) { return grid.LoadCells(reader); }),
  };
  return table;
}

void CZRFreeGrid::SaveCells(CRPropertyEncoderBase& writer) const {
  writer.BeginItems(u"FreeGridCell");
  for (const auto& [place, cell] : cells_) {
    // With 5 rows, a cell in row 7 is not written, but it stays in the map. Cells with nothing but
    // defaults are left out because a missing cell means the same.
    if (!IsShown(place) || cell->IsDefault()) continue;
    writer.BeginCellItem(place.first, place.second);
    cell->SaveProperties(writer);
  }
  writer.EndItems();
}

bool CZRFreeGrid::LoadCells(CRPropertyDecoderBase& reader) {
  for (CellPlace place; reader.ReadNext() && reader.GetItemRowCol(place.first, place.second);) {
    // A cell that fails to load ends the reading at once, and the cells read before it stay in the
    // grid.
    if (!GetOrCreate(cells_, place, *this)->LoadProperties(reader)) return false;
  }
  return reader.IsEnd();
}

}  // namespace ZRDefine
