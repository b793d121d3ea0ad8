/*
 * Keeps the number of the present row and the report's data together while the grid walks over its
 * rows. ShowRow changes both. ShowInstance moves only the data, so it belongs inside an Excursion,
 * whose end brings the data back. The section set by Placing, and its state, decide whether the
 * present row counts as placed.
 */
#include "Print/Grid/CRowCursor.h"

#include <algorithm>
#include <stdexcept>

namespace ZRPrint {

using ZRDefine::DetailRowKind;
using State = CPrntSectionRoot::State;

CRowCursor::CRowCursor(ZRDefine::CZRDetailGrid& grid, std::size_t groupCount)
    : grid_(grid), rows_(grid.RowList) {
  const auto groups = static_cast<std::int32_t>(groupCount);
  if (std::ranges::any_of(rows_, [=](const auto& row) { return row.group >= groups; })) {
    throw std::runtime_error("a group was removed after the data had been prepared");
  }
  const auto isFooter = [](const auto& row) { return row.kind == DetailRowKind::GroupFooter; };
  const auto last = std::find_if_not(rows_.rbegin(), rows_.rend(), isFooter);
  // The distance from the reverse end is a forward index: with six rows of which the last two are
  // footers it is 4, and without footers at the end it is Count().
  firstOfLastFooters_ = static_cast<std::int32_t>(rows_.rend() - last);
}

std::int32_t CRowCursor::CountRecordsFrom(std::int32_t row, std::int32_t atMost) const {
  std::int32_t count = 0;
  while (count < atMost && row < Count() && IsRecord(row++)) ++count;
  return count;
}

std::int32_t CRowCursor::GetLastFooterFrom(std::int32_t row) const {
  while (row + 1 < Count() && rows_[row + 1].kind == DetailRowKind::GroupFooter) ++row;
  return row;
}

bool CRowCursor::IsAmongLastFooters(std::int64_t rowsLater) const {
  return Current() + rowsLater >= firstOfLastFooters_;
}

std::int32_t CRowCursor::GetComingRow() const {
  if (coming_) return *coming_;
  const bool isPlaced = !section_ || section_->GetState() == State::Placed;
  // Row 4 gives 5 when its section is placed or there is none, and 4 until then. Before the first
  // row the answer is 0.
  return Current() + isPlaced;
}

std::int32_t CRowCursor::GetPlacedRow() const {
  return IsPlacedInPart() ? Current() : GetComingRow() - 1;
}

void CRowCursor::ShowRow(std::int32_t row) {
  // An empty list gives -1 here, and then no data is moved.
  row = grid_.CurrentRow = std::min(row, Count() - 1);
  if (row >= 0) grid_.MoveToRow(rows_[row]);
}

void CRowCursor::ShowInstance(std::size_t group, std::int32_t instance, DetailRowKind as) {
  grid_.MoveToRow({as, static_cast<std::int32_t>(group), instance});
}

bool CRowCursor::IsPlacing(const CPrntDetailChildSectionBase& section) const {
  return section_ == &section && !holdsPage_;
}

CPrntDetailChildSectionBase* CRowCursor::GetWaitingSection() const {
  if (!section_ || section_->GetPieceIndex() >= 0) return nullptr;
  const State state = section_->GetState();
  return state == State::Preparing || state == State::Placing ? section_ : nullptr;
}

CRowCursor::Excursion::Excursion(CRowCursor& rows, std::int32_t row)
    : rows_(rows), present_(rows.Current()), hold_(rows) {
  rows.ShowRow(row);
}

CRowCursor::Excursion::~Excursion() {
  try {
    // hold_ is released only after this body, so the page can't end before the data is back.
    rows_.ShowRow(present_);
  } catch (...) {  // A handler has taken the data away. The next row will fail for it too.
  }
}

}  // namespace ZRPrint
