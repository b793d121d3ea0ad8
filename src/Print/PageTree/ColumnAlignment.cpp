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
      isLost_ = true;
      continue;
    }
    first_ = first_ ? std::min(first_, column) : column;
    last_ = std::max(last_, column);
  }
}

// With the lines between columns and the grid's frame, if the control has lines there itself.
HorizontalSpan ColumnAlignment::GetColumnsSpan(const CPrntSectionRoot& section) const {
  HorizontalSpan span{first_->Left, last_->Left + last_->Width};
  const std::int32_t line = columns_.ColLineWidth();
  const auto& gridBorder = columns_.Grid.Border->Values();
  const auto& border = control_.Border->Values();
  const std::int32_t left = ZRReuse::BorderLeftWidth(border);
  const std::int32_t right = ZRReuse::BorderRightWidth(border);
  const bool isFirst = first_ == &columns_.Columns.front();
  const bool isLast = last_ == &columns_.Columns.back();
  const bool isInFrame = section.PrintsGridBorder();

  if (left > 0) {
    span.left -= !isFirst ? line : isInFrame ? left : ZRReuse::BorderLeftWidth(gridBorder);
  }
  if (!isLast) {
    if (right <= 0) span.right -= line;
  } else if (right > 0) {
    const std::int32_t frame = ZRReuse::BorderRightWidth(gridBorder);
    const bool fills = columns_.Method == zrcpamResizeToFit;
    span.right += fills ? std::max(line, frame) : isInFrame ? right : columns_.RightBorder();
  }
  return span;
}

HorizontalSpan ColumnAlignment::Place(const CPrntSectionRoot& section, std::int32_t width) const {
  if (isLost_) return {kBesidePage, kBesidePage + width};
  HorizontalSpan span = GetColumnsSpan(section);
  if (!section.IsInGrid()) {
    auto shift = columns_.GetShiftInPass(first_ - columns_.Columns.data());
    if (!shift) shift = columns_.GetShiftInPass(last_ - columns_.Columns.data());
    span.left += columns_.XShift + shift.value_or(kBesidePage);
    span.right += columns_.XShift + shift.value_or(kBesidePage);
  }
  if (control_.AlignColumnSide == zracsLeft) return {span.left, span.left + width};
  if (control_.AlignColumnSide == zracsRight) return {span.right - width, span.right};
  return span;
}

}  // namespace ZRPrint
