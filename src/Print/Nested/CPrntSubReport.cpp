/*
 * Loads the data of a sub-report and places its report either inside the control, through
 * GenerateNested, or on pages that are appended to the parent's run, through OutputOwnPages. Both
 * ways begin with GenerateData, whose null result means that nothing is shown. The loaded data
 * belongs to one measure key of the section, and goes when another key comes, when the section is
 * idle, or in EndOccurrence. Pages of its own are kept in ownPages_, so that a later pass can skip
 * them or take them without a new run.
 */
#include "Print/Nested/CPrntSubReport.h"

#include <utility>

#include "Print/PageTree/CPrntReport.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRPrint {

using ZRDefine::CZRReport;

CPrntSubReport::CPrntSubReport(CPrntCellRoot& cell, ZRDefine::CZRSubReport& control)
    : CPrntCompositControl(cell, control), SubReport(control) {
  CanShrink = control.CanShrink;
}

// A report without its details must not pass for complete, so a failure ends the parent's run.
platform::ComPtr<CZRReport> CPrntSubReport::GenerateData() {
  const std::int32_t key = Cell.Section.GetMeasureKey();
  if (dataKey_ != key) ReleaseData();
  const platform::ComPtr<CZRReport> child(SubReport.LoadedReport());
  // LoadedReport must come before this test, for only then is a removal noticed that happened
  // during the loading.
  if (!SubReport.OwnerReport()) return nullptr;  // A handler has removed the control.
  if (SubReport.LacksFile() || !SubReport.Data.GenerateChildData())
    throw ZRReuse::CZRException(TextId::SubReportWithoutData, {SubReport.Name});
  // The key is noted only after a successful load. For a new key ReleaseData has reset it, so the
  // throw above leaves no key behind that names missing data.
  dataKey_ = key;
  auto* const records = child->DetailRecordset();
  // A count of 0 hides the report only with HideOnRecordsetEmpty. A report without a recordset is
  // shown in any case.
  return SubReport.HideOnRecordsetEmpty && records && records->RecordCount() < 1 ? nullptr : child;
}

void CPrntSubReport::EndOccurrence() {
  CPrntCompositControl::EndOccurrence();
  ReleaseData();
}

void CPrntSubReport::ReleaseData() {
  dataKey_.reset();
  SubReport.Data.EndOccurrence();
}

CPrntSubReport::Content CPrntSubReport::GenerateNested() {
  Content content;
  const auto child = GenerateData();
  // With an inner width of 0 or less the content stays empty, and the page events are not raised
  // either.
  if (child && Definition->InnerWidth(GetPlacedWidth()) > 0) {
    const auto numbering = SubReport.ResetPageNumber ? Numbering::Own : Numbering::OfParent;
    child->RaiseGeneratePagesBegin();
    content = RunNested(*child, GetPlacedWidth(), numbering, [](CPageRun& run) { run.Generate(); });
    child->RaiseGeneratePagesEnd();
  }
  // Only a section that is being placed may find that it needs another page.
  const CPrntSectionRoot& section = Cell.Section;
  if (section.GetState() == CPrntSectionRoot::State::Idle || section.IsPageRepeated()) {
    // Otherwise the data stays loaded for the pages that follow, until EndOccurrence.
    ReleaseData();
  }
  return content;
}

// --- pages of its own ------------------------------------------------------------------------

void CPrntSubReport::OutputOwnPages(std::int32_t bookmarkLevel, std::u16string title) {
  const auto child = GenerateData();
  if (!child) return;
  Run.ClosePage();
  // A counting pass runs the report each time, while the drawing pass does so only if the kept
  // pages are not final.
  if (!Run.Drawing || !ownPages_.areFinal) RunOnOwnPages(*child);
  CPageSet& pages = *ownPages_.set;
  if (Run.Drawing && !title.empty()) {
    // The title becomes the parent of the report's bookmarks: one at level 1 goes down to level 2,
    // and the title is put in front of them.
    for (CBookmark& bookmark : pages.Bookmarks) ++bookmark.Level;
    pages.Bookmarks.insert(pages.Bookmarks.begin(), {.Page = 1, .Text = std::move(title)});
  }
  Run.AppendPages(ownPages_.count, pages, *child, bookmarkLevel);
}

void CPrntSubReport::SkipOwnPages() {
  // There is no set if GenerateData gave null before, and then there is nothing to skip.
  if (ownPages_.set) Run.SkipPages(ownPages_.count);
}

bool CPrntSubReport::IsExportedToNewSheet() const {
  return SubReport.ToNewExcelSheet && Run.Cells && Run.Cells->Layout().HasSheets;
}

void CPrntSubReport::ExportToNewSheet() {
  if (const auto child = GenerateData()) Run.Cells->AddSheetReport(*child);
}

// Pages that go on with the parent's numbers are only counted until the parent's count is known.
void CPrntSubReport::RunOnOwnPages(CZRReport& child) {
  NestedPlace place;
  if (!SubReport.ResetPageNumber) place.PageNumberBefore = Run.GetPageNumber();
  // With numbers of its own the report does not wait for the parent's count, so even a counting
  // pass can draw its pages.
  const bool draws = Run.Drawing || SubReport.ResetPageNumber;
  const std::int64_t reads = Run.GetPassBoundReads();
  auto pages = std::make_unique<CPageSet>(child.MirrorMargins, &Run.PageSet);
  const auto device = Run.Device.CreateNestedDevice(*pages);
  child.ApplySharePrintSetup();
  child.RaiseGeneratePagesBegin();
  CPageRun run(Run, std::move(place), child, *device, *pages);
  {
    // The block ends this object before the end event is raised.
    const auto following = CPrintEngine::Of(child).FollowNestedRun(run);
    draws ? run.Generate() : run.CountReportPages();
  }
  child.RaiseGeneratePagesEnd();
  // Moving the pointer leaves the page set at its address, so the references in run and device
  // stay valid. A changed count of reads means that the pages used a value of this pass, so they
  // are not final.
  ownPages_ = {std::move(pages), run.GetPageCount(), draws && Run.GetPassBoundReads() == reads};
}

}  // namespace ZRPrint
