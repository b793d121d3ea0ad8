/*
 * Turns the column names of a control into pointers to the leftmost and rightmost of its columns,
 * and works out places, passes and width changes from those. The constructor does the lookup once.
 * The pointers lead into the vector of columns, and their distance from its start serves as the
 * column's index, so that vector must not be reallocated while this object lives. Place needs a
 * control that names at least one column.
 */
#include "Print/PageTree/ColumnAlignment.h"

#include <algorithm>

#include "Print/Grid/Columns/CPrintAdaptStrategy.h"
#include "Print/PageTree/CPrntSectionRoot.h"

namespace ZRPrint {

constexpr std::int32_t kBesidePage = -10000;

ColumnAlignment::ColumnAlignment(const CPrntColumns& columns, const ZRDefine::CZRControl& control)
    : columns_(columns), control_(control) {
  for (const std::u16string_view name : {control.AlignColumn, control.AlignColumnEx}) {
    if (name.empty()) continue;
    const auto* const column = columns.FindColumn(name);
    if (!column) {
      namesUnknownColumn_ = true;
      continue;
    }
    // Pointers into one vector compare like indexes, so the names may come in either order:
    // columns 4 and 2 give 2 as the first and 4 as the last.
    first_ = first_ ? std::min(first_, column) : column;
    last_ = std::max(last_, column);
  }
  if (first_ && columns.GetTierCount() > 1) {
    place_ = *columns.FindPart(first_ - columns.Columns.data());
  }
}

std::optional<std::pair<std::int32_t, std::int32_t>> ColumnAlignment::GetPasses() const {
  if (namesUnknownColumn_) return std::nullopt;
  const auto passOf = [&](const CPrntColumn* column) {
    return columns_.Strategy->GetOnlyPass(column - columns_.Columns.data());
  };
  const auto first = passOf(first_), last = passOf(last_);
  // One column without a pass of its own is enough to leave the whole range without an answer.
  if (!first || !last) return std::nullopt;
  return std::pair(*first, *last);
}

std::int32_t ColumnAlignment::GetWidthChange() const {
  return first_ ? columns_.GetWidthChange(*first_, *last_) : 0;
}

std::int32_t ColumnAlignment::GetRightFrame(const CPrntSectionRoot& section) const {
  if (columns_.Method == zrcpamResizeToFit) {
    return std::max(columns_.ColLineWidth(),
                    ZRReuse::BorderRightWidth(columns_.Grid.Border->Values()));
  }
  return section.PrintsGridBorder() ? ZRReuse::BorderRightWidth(control_.Border->Values())
                                    : columns_.RightBorder();
}

// The columns of the first one's tier end before the grid's right border.
ZRDefine::AlignedColumns ColumnAlignment::PlaceInTier(const CPrntSectionRoot& section) const {
  // A range that runs on into the next tier is cut at the last column of this one.
  const CPrntColumn* const last = std::min(last_, &columns_.Columns[place_.last]);
  ZRDefine::AlignedColumns aligned{first_->Left + place_.shift,
                                   last->Left + last->Width + place_.shift,
                                   columns_.ColLineWidth()};
  if (aligned.Left == columns_.LeftBorder()) aligned.LeftFrame = columns_.LeftBorder();
  aligned.Down = place_.tier * section.GetTierStep();
  return aligned;
}

ZRDefine::AlignedColumns ColumnAlignment::Place(const CPrntSectionRoot& section,
                                                std::int32_t width) const {
  if (namesUnknownColumn_) return {kBesidePage, kBesidePage + width};
  if (columns_.GetTierCount() > 1 && section.StaysAtLeft()) return PlaceInTier(section);
  std::int32_t x = 0;
  if (section.StaysAtLeft()) {
    // A range may begin in an earlier pass than this one, so the last column is tried next. If
    // neither has a shift, the control goes far to the left of the page.
    auto shift = columns_.GetShiftInPass(first_ - columns_.Columns.data());
    if (!shift) shift = columns_.GetShiftInPass(last_ - columns_.Columns.data());
    x = shift.value_or(kBesidePage) + (section.IsInGrid() ? 0 : columns_.XShift);
  }
  ZRDefine::AlignedColumns aligned{x + first_->Left, x + last_->Left + last_->Width,
                                   columns_.ColLineWidth()};
  if (first_ == &columns_.Columns.front()) {
    const auto& frame = section.PrintsGridBorder() ? control_.Border : columns_.Grid.Border;
    aligned.LeftFrame = ZRReuse::BorderLeftWidth(frame->Values());
  }
  if (last_ == &columns_.Columns.back()) aligned.RightFrame = GetRightFrame(section);
  return aligned;
}

}  // namespace ZRPrint
