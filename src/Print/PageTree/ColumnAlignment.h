// Finds the columns of the detail grid that a control names in AlignColumn and AlignColumnEx, and
// tells where they stand in the present pass.
#pragma once

#include "Print/Grid/Columns/CPrntColumns.h"
#include "define/Placement/PlacedControl.h"

namespace ZRPrint {

class CPrntSectionRoot;

class ColumnAlignment {
 public:
  ColumnAlignment(const CPrntColumns& columns, const ZRDefine::CZRControl& control);

  // A control that names an unknown column stands beside the page, and keeps the given width there.
  ZRDefine::AlignedColumns Place(const CPrntSectionRoot& section, std::int32_t width) const;
  // Answers in which tier of a wrapped grid the control's first column stands.
  std::int32_t GetTier() const { return place_.tier; }
  // Answers the first and the last pass over the columns that print the control's, or nothing if no
  // pass has them for itself.
  std::optional<std::pair<std::int32_t, std::int32_t>> GetPasses() const;
  // Answers how much wider the control's columns are printed than they were designed.
  std::int32_t GetWidthChange() const;

 private:
  ZRDefine::AlignedColumns PlaceInTier(const CPrntSectionRoot& section) const;
  std::int32_t GetRightFrame(const CPrntSectionRoot& section) const;

  const CPrntColumns& columns_;
  const ZRDefine::CZRControl& control_;
  const CPrntColumn *first_ = nullptr, *last_ = nullptr;  // They are the same for one column.
  bool namesUnknownColumn_ = false;
  ColumnPart place_{};  // In a wrapped grid these are the columns that stand with the first one.
};

}  // namespace ZRPrint
