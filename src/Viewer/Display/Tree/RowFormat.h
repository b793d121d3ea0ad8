// Raises a section's format event for the current row. Rows are formatted in any order and the
// report outlives the display, so the section gets its former visibility back at the end, and the
// records return to where they stood.
#pragma once

#include "Reuse/Model/ScopedValue.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"
#include "define/Report/RecordsPlace.h"

namespace ZRDisplay {

class RowFormat {
 public:
  RowFormat(CDisplayHelper& helper, ZRDefine::CZRSection& section)
      : place_(*helper.Report),
        section_(section),
        wasVisible_(section.Visible),
        handlersFormat_(helper.HandlersFormat, helper.Report->HandlesSectionFormat(section)) {
    helper.RaiseSectionFormat(section);
  }
  RowFormat(const RowFormat&) = delete;
  RowFormat& operator=(const RowFormat&) = delete;
  ~RowFormat() { section_.Visible = wasVisible_; }

  bool IsVisible() const { return section_.Visible; }

 private:
  const ZRDefine::RecordsPlace place_;
  ZRDefine::CZRSection& section_;
  const VARIANT_BOOL wasVisible_;
  const ZRReuse::ScopedValue<bool> handlersFormat_;
};

}  // namespace ZRDisplay
