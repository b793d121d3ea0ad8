// Raises a section's format event for the current row. Rows are formatted in any order and the
// report outlives the display, so the section gets its former visibility back at the end.
#pragma once

#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

class RowFormat {
 public:
  RowFormat(CDisplayHelper& helper, ZRDefine::CZRSection& section)
      : section_(section), wasVisible_(section.Visible) {
    helper.RaiseSectionFormat(section);
  }
  RowFormat(const RowFormat&) = delete;
  RowFormat& operator=(const RowFormat&) = delete;
  ~RowFormat() { section_.Visible = wasVisible_; }

  bool IsVisible() const { return section_.Visible; }

 private:
  ZRDefine::CZRSection& section_;
  const VARIANT_BOOL wasVisible_;
};

}  // namespace ZRDisplay
