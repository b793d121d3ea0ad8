/*
 * Runs the display of one report: it takes the data, builds the tree from it, and passes layout,
 * measuring and painting on to the root. GenerateData must have succeeded before
 * CreateDiplayHelper builds anything. Without a tree, layout and painting do nothing and the
 * measured height is 0. Painting and format events put the report in screen view just for their
 * own duration.
 */
#include "Viewer/Display/Tree/CDisplayHelper.h"

#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Window/UserInterface.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Tree/CDispReport.h"
#include "Viewer/Display/Tree/CDispSubReport.h"
#include "define/Report/ReportFailure.h"

namespace ZRDisplay {

CDisplayHelper::CDisplayHelper(DisplayHost& host, ZRDefine::CZRReport& report,
                               const CDisplayHelper* parent)
    : Host(host), Settings(host.Settings()), Report(&report), Parent(parent) {}

// data_ is declared after root_ and would be released first, so the tree is taken down here while
// its data still stands.
CDisplayHelper::~CDisplayHelper() { DestroyTree(); }

bool CDisplayHelper::GenerateData() {
  data_ = Report->GenerateDataForDisplay();
  return static_cast<bool>(data_);
}

void CDisplayHelper::CreateDiplayHelper() {
  DestroyTree();
  if (!data_) return;
  const bool isBuilt = TryStep(*Report, {"Display\\DisplayWnd", "CreateDiplayHelper", 67}, [&] {
    root_ = std::make_unique<CDispReport>(*this);
    // root_ is assigned by now, so Root() and Grid() already answer while the nested reports are
    // built.
    for (CDispSubReport* const subReport : SubReports) subReport->BuildNested();
  });
  // A failed build can leave root_ null but SubReports or Columns filled, so all of it is cleared.
  if (!isBuilt) DestroyTree();
}

void CDisplayHelper::DestroyTree() {
  SubReports.clear();
  root_.reset();
  Columns = nullptr;
  BackPicture.reset();
}

void CDisplayHelper::PrepareDataAgain() {
  const platform::ComPtr<ZRDefine::CZRDetailGrid> grid(Report->RunningDetailGrid());
  if (!data_ || !grid || grid->IsCrossTab()) return;
  const ZRReuse::WaitCursor cursor;
  // Charts keep what they have collected until a new generation begins.
  Report->Run.BeginGeneration();
  grid->PrepareData();
}

CDispDetailGrid* CDisplayHelper::Grid() const { return root_ ? root_->Grid.get() : nullptr; }

bool CDisplayHelper::IsReportFree() const {
  const auto* const records = Report->DetailRecordset();
  return Report->DisplayMode() == zrrdmIdle && !(records && records->IsBusy());
}

void CDisplayHelper::SetViewport(const Rect& viewport, const Rect& withGaps) {
  viewport_ = viewport;
  withGaps_ = withGaps;
  Layout();
}

void CDisplayHelper::Layout() {
  if (root_) root_->Layout();
}

std::int32_t CDisplayHelper::MeasureHeight(std::int32_t width, std::int32_t limit) {
  if (!root_) return 0;
  // Only a changed width lays the tree out anew. With width 600 and limits 400, then 300, the
  // viewport keeps its height of 400 and just the root hears of 300.
  if (viewport_.Width() != width) SetViewport({0, 0, width, limit});
  return root_->MeasureHeight(limit);
}

void CDisplayHelper::Draw(const CellPaint& paint) {
  if (!root_ || viewport_.IsEmpty() || !IsReportFree()) return;
  const ZRReuse::ScopedValue mode(Report->Run.displayMode, zrrdmScreenView);
  root_->Draw(paint);
}

void CDisplayHelper::RaiseSectionFormat(ZRDefine::CZRSection& section) {
  const ZRReuse::ScopedValue mode(Report->Run.displayMode, zrrdmScreenView);
  Report->RaiseSectionFormat(section);
}

}  // namespace ZRDisplay
