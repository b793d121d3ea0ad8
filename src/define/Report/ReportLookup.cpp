// The report's controls, sections and parameters by name and in order.
#include "define/Report/CZRReport.h"

namespace ZRDefine {

// The order here settles which section wins when two hold a control of the same name: report
// headers, report footers, page header, then page footer. The pointers are borrowed from the
// report, so don't keep the list across a change to its sections.
std::vector<CZRPageSection*> CZRReport::CollectSections() const {
  std::vector<CZRPageSection*> sections;
  for (const auto& header : *ReportHeaders) sections.push_back(header.get());
  for (const auto& footer : *ReportFooters) sections.push_back(footer.get());
  if (PageHeader) sections.push_back(PageHeader.get());
  if (PageFooter) sections.push_back(PageFooter.get());
  return sections;
}

CZRControl* CZRReport::ControlByName(std::u16string_view name) const {
  // Only a view without any data pointer is turned away here. An empty view that points at
  // characters still goes through the search.
  if (!name.data()) return nullptr;
  for (auto* const section : CollectSections()) {
    if (auto* const found = section->Controls->FindControl(name)) return found;
  }
  if (auto* const found = DetailGrid ? DetailGrid->FindControl(name) : nullptr) return found;
  return FloatControls->FindControl(name);
}

CZRColumn* CZRReport::ColumnByName(std::u16string_view name) const {
  return DetailGrid ? DetailGrid->Columns->ItemByName(name) : nullptr;
}

CZRParameter* CZRReport::ParameterByName(std::u16string_view name) const {
  return Parameters->ItemByName(name);
}

// The walk runs over a list taken now, so controls added or removed between two calls don't shift
// it. Calling this again starts over with a fresh list.
CZRControl* CZRReport::FindFirstControl() {
  foundControls_ = AllControls();
  nextControl_ = 0;
  return FindNextControl();
}

ControlList CZRReport::AllControls() const {
  ControlList controls;
  for (auto* const section : CollectSections()) section->Controls->ListControls(controls);
  if (DetailGrid) DetailGrid->ListControls(controls);
  FloatControls->ListControls(controls);
  return controls;
}

CZRControl* CZRReport::FindNextControl() {
  if (nextControl_ < foundControls_.size()) return foundControls_[nextControl_++].get();
  // With two controls the calls answer index 0, then 1, and the third finds 2 not below the size
  // and empties the list. Later calls then keep answering null until FindFirstControl fills it
  // again.
  foundControls_.clear();
  return nullptr;
}

// --- up the chain of sub-reports -------------------------------------------------------------

IDispatch* CZRReport::GetAttachedDesigner() const {
  for (const CZRReport* report = this; report; report = report->ParentReport.get()) {
    if (report->designer_) return report->designer_;
  }
  return nullptr;
}

// The report's own state is not asked, only that of its ancestors. If A runs and holds B, which
// holds C, then C finds B idle and gets true through B's question to A.
bool CZRReport::RunsInParent() const {
  return ParentReport && (ParentReport->Running() || ParentReport->RunsInParent());
}

// The member pointer picks the flag to obey, and each report on the way up is judged by its own
// flag. One that has the flag off, or no picture, leaves the choice to its parent.
CZRPicture* CZRReport::FindBackImage(VARIANT_BOOL ReportSettings::*shown) {
  for (CZRReport* report = this; report; report = report->ParentReport.get()) {
    auto* const picture = report->*shown ? report->GetBackImagePicture() : nullptr;
    if (picture) return picture;
  }
  return nullptr;
}

// --- the order of sections -------------------------------------------------------------------

static bool IsBefore(ZRNewPageStyle style) {
  return style == zrnpsBefore || style == zrnpsBeforeAfter;
}
static bool IsAfter(ZRNewPageStyle style) {
  return style == zrnpsAfter || style == zrnpsBeforeAfter;
}

// Only the first part that exists decides. A report header without a break before it answers
// false, even if the detail grid behind it asks for one.
bool CZRReport::StartsWithNewPage() const {
  if (!ReportHeaders->empty()) return IsBefore((*ReportHeaders->begin())->NewPage);
  if (DetailGrid) return IsBefore(DetailGrid->NewPage);
  return !ReportFooters->empty() && IsBefore((*ReportFooters->begin())->NewPage);
}

// This mirrors StartsWithNewPage from the end: last footer, then grid, then last header. The tests
// for empty lists must come first, because std::prev needs an element to step back to.
bool CZRReport::EndsWithNewPage() const {
  if (!ReportFooters->empty()) return IsAfter((*std::prev(ReportFooters->end()))->NewPage);
  if (DetailGrid) return IsAfter(DetailGrid->NewPage);
  return !ReportHeaders->empty() && IsAfter((*std::prev(ReportHeaders->end()))->NewPage);
}

// --- while it runs ---------------------------------------------------------------------------

CZRDetailGrid* CZRReport::RunningDetailGrid() const {
  // While a generated grid exists it stands in for the designed one, and the recordset, field and
  // row functions below follow it. A report without a detail grid answers null.
  return DetailGrid && GeneratedGrid ? GeneratedGrid.get() : DetailGrid.get();
}

CZRRecordset* CZRReport::DetailRecordset() const {
  const auto* const grid = RunningDetailGrid();
  return grid ? grid->Recordset.get() : nullptr;
}

CZRField* CZRReport::FindRecordsetField(std::u16string_view name) const {
  const auto* const records = DetailRecordset();
  return records ? records->FieldByName(name) : nullptr;
}

CZRField* CZRReport::FieldByDBName(std::u16string_view name) const {
  const auto* const records = DetailRecordset();
  return records ? records->FieldByDBName(name) : nullptr;
}

void CZRReport::MoveToDetailRow(std::int32_t row) {
  auto* const grid = RunningDetailGrid();
  // Rows count from 1 here and from 0 in the grid, so row 5 moves to 4. Row 0 means no row and
  // moves nothing.
  if (grid && row) grid->MoveToRow(row - 1);
}

}  // namespace ZRDefine
