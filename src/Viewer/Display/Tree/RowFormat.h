// Raises a section's format event for the current row. Rows are formatted in any order and the
// report outlives the display, so the section gets its former visibility and height back at the
// end, the fields get their formats, and the records return to where they stood.
#pragma once

#include <optional>

#include "Reuse/Model/ScopedValue.h"
#include "Viewer/Display/Tree/CDisplayHelper.h"
#include "define/Recordset/FormatsAsFound.h"
#include "define/Report/RecordsPlace.h"
#include "define/Section/SectionAsFound.h"

namespace ZRDisplay {

class RowFormat {
 public:
  RowFormat(CDisplayHelper& helper, ZRDefine::CZRSection& section)
      : place_(*helper.Report),
        section_(section),
        found_(section),
        handlersFormat_(helper.HandlersFormat, helper.Report->HandlesSectionFormat(section)) {
    const auto* const records = helper.Report->DetailRecordset();
    if (helper.HandlersFormat && records) formats_.emplace(*records);
    helper.RaiseSectionFormat(section);
  }
  RowFormat(const RowFormat&) = delete;
  RowFormat& operator=(const RowFormat&) = delete;

  bool IsVisible() const { return section_.Visible; }

 private:
  const ZRDefine::RecordsPlace place_;
  ZRDefine::CZRSection& section_;
  const ZRDefine::SectionAsFound found_;
  const ZRReuse::ScopedValue<bool> handlersFormat_;
  std::optional<ZRDefine::FormatsAsFound> formats_;
};

}  // namespace ZRDisplay
