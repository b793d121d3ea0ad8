/*
 * Builds, lays out, paints and searches the sections of a report and the detail grid between them.
 * Layout places everything for the current viewport and offset, by one of two ways: around a grid,
 * where section heights and grid size depend on each other, or as a plain stack of sections.
 * Painting and the search by point use the rectangles that the last layout left, so a layout must
 * come first. Many steps differ between the main report and a nested one, which always shows its
 * sections and fits its viewport.
 */
#include "Viewer/Display/Tree/CDispReport.h"

#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Draw/Selections.h"
#include "Viewer/Display/Grid/CDispDetailGrid.h"
#include "Viewer/Display/Grid/DrawGrid.h"
#include "Viewer/Display/Tree/CDispSubReport.h"
#include "Viewer/Display/Tree/RowFormat.h"

namespace ZRDisplay {

using ZRReuse::Axis, ZRReuse::kWhite, ZRReuse::SM_CXVSCROLL;
using ZRViewer::FillAround, ZRViewer::FillSolidRect;

namespace {

// So many rows of the grid always have room in the view.
constexpr std::int32_t kLeastRows = 3;

// The result is null for a report without a running detail grid, and the other methods take that
// as the sign to treat the report as sections only.
std::unique_ptr<CDispDetailGrid> CreateGrid(CDisplayHelper& helper) {
  auto* const grid = helper.Report->RunningDetailGrid();
  return grid ? std::make_unique<CDispDetailGrid>(helper, *grid) : nullptr;
}

std::int32_t HeightOf(std::span<const std::unique_ptr<CDispReportSection>> sections) {
  std::int32_t height = 0;
  for (const auto& section : sections) height += section->Height;
  return height;
}

}  // namespace

// --- building ------------------------------------------------------------------------------------

template <class Definitions>
CDispReport::Sections CDispReport::CreateSections(const Definitions& definitions) {
  Sections sections;
  // Handlers may change the list.
  for (const auto& section : std::vector(definitions.begin(), definitions.end())) {
    const RowFormat format(helper_, *section);
    // A section that is invisible at this moment gets no display object, and as the lists are
    // const after construction, it can't come back later in the life of this tree.
    if (!format.IsVisible()) continue;
    sections.push_back(std::make_unique<CDispReportSection>(helper_, *section));
  }
  return sections;
}

// CreateSections reads helper_, so that member must stay declared before headers_ and footers_.
CDispReport::CDispReport(CDisplayHelper& helper)
    : Width(helper.GetPageWidth()),
      Grid(CreateGrid(helper)),
      helper_(helper),
      headers_(CreateSections(*helper.Report->ReportHeaders)),
      footers_(CreateSections(*helper.Report->ReportFooters)) {
  const auto* const picture = Grid ? nullptr : helper.Report->GetBackImagePicture();
  if (picture && picture->IsValid()) helper.BackPicture = picture->Picture();
}

// The destructor stands here because the header only declares CDispDetailGrid, and the unique_ptr
// needs the complete type to delete it.
CDispReport::~CDispReport() = default;

// The settings that hide sections apply to the main report alone. The result is a view of headers_
// and owns nothing.
CDispReport::ShownSections CDispReport::ShownHeaders() const {
  return helper_.Settings.ShowHeader || !helper_.IsMain() ? headers_ : ShownSections();
}

CDispReport::ShownSections CDispReport::ShownFooters() const {
  return helper_.Settings.ShowFooter || !helper_.IsMain() ? footers_ : ShownSections();
}

std::vector<CDispReportSection*> CDispReport::AllShown() const {
  std::vector<CDispReportSection*> sections;
  for (const auto& section : ShownHeaders()) sections.push_back(section.get());
  for (const auto& section : ShownFooters()) sections.push_back(section.get());
  return sections;
}

// --- layout --------------------------------------------------------------------------------------

bool CDispReport::FitsViewport() const {
  return Grid || helper_.Settings.ResizeToFit || !helper_.IsMain();
}

std::int32_t CDispReport::SectionsHeight() const {
  return HeightOf(ShownHeaders()) + HeightOf(ShownFooters());
}

std::int32_t CDispReport::GetScrolledHeight() const {
  if (!Grid) return FitsViewport() ? 0 : SectionsHeight();
  // For a viewport of 400, sections of 250 and a grid of 200 give 450, which is scrolled; with a
  // grid of 150 all fits and the result is 0. The heights are those of the last layout.
  const std::int32_t height = SectionsHeight() + Grid->GetRect().Height();
  return height > helper_.Viewport().Height() ? height : 0;
}

std::int32_t CDispReport::MeasureHeight(std::int32_t limit) {
  const std::int32_t sections = SectionsHeight();
  if (!Grid) return sections;
  // The grid is offered what the sections leave of the limit, but gets no less than its least rows
  // take. So the result can exceed the limit when the sections are high.
  return sections + std::max(Grid->MeasureHeight(Grid->Rows.Count(), limit - sections),
                             Grid->MeasureHeight(kLeastRows, limit));
}

void CDispReport::Layout() {
  // Subreports and the grid have displays of their own, which would stay where they were if they
  // were not hidden here.
  if (helper_.Viewport().IsEmpty()) {
    for (CDispSubReport* const subReport : helper_.SubReports) subReport->Hide();
    if (Grid) Grid->Hide();
    return;
  }
  // Shown headers leave nothing after the subspan; hidden ones count 0, so all of them are laid
  // out in an empty rectangle, which also hides the subreports inside them. The footers below work
  // alike.
  for (const auto& section : std::span(headers_).subspan(ShownHeaders().size()))
    section->Layout({}, 0);
  for (const auto& section : std::span(footers_).subspan(ShownFooters().size()))
    section->Layout({}, 0);
  Grid ? LayoutAroundGrid() : LayoutWithoutGrid();
}

// The sections' heights decide the grid's, and the grid's scroll bars and centring decide their
// widths. So when they come out otherwise than the last time, all is laid out once more.
void CDispReport::LayoutAroundGrid() {
  const Rect view = helper_.Viewport();
  const std::int32_t begin = view.top - offset_.y;
  // Three turns are the limit, so that sizes which keep changing each other can't hold the loop;
  // the last result then stands.
  for (int turn = 0; turn < 3; ++turn) {
    const std::int32_t above = HeightOf(ShownHeaders()), below = HeightOf(ShownFooters());
    const std::int32_t least = Grid->MeasureHeight(kLeastRows, view.Height());
    // In a view of 600, headers of 80 and footers of 40 leave the grid 480, unless its least rows
    // need more.
    const std::int32_t height = std::max(view.Height() - above - below, least);
    Grid->SetGridRect({view.left, begin + above, view.right, begin + above + height});
    if (helper_.Settings.GridCanShrink) Grid->ShrinkToRows();

    const std::int32_t bar = Grid->Scrolling.BarRoom(Axis::Horizontal);
    std::int32_t overflow = 0;
    LayoutBesideGrid(ShownHeaders(), begin, overflow);
    // The footers start above the room for the horizontal bar. In the example the grid ends at
    // 560; with a bar of 17 the footers run from 543 to 583, and the last 17 pixels of the view
    // stay for the bar.
    const std::int32_t bottom =
        LayoutBesideGrid(ShownFooters(), Grid->GetRect().bottom - bar, overflow);
    emptyArea_ = {view.left, bottom, view.right, view.bottom - bar};
    const bool isSettled = above == HeightOf(ShownHeaders()) && below == HeightOf(ShownFooters()) &&
                           least == Grid->MeasureHeight(kLeastRows, view.Height());
    // SetSectionOverflow stands first because it must learn the overflow on each turn; behind
    // isSettled it would be skipped while the heights still change.
    if (Grid->Scrolling.SetSectionOverflow(overflow) && isSettled) break;
  }
}

std::int32_t CDispReport::LayoutBesideGrid(ShownSections sections, std::int32_t top,
                                           std::int32_t& overflow) {
  const Rect view = helper_.Viewport();
  const std::int32_t width = view.Width() - Grid->Scrolling.BarRoom(Axis::Vertical);
  for (const auto& section : sections) {
    const std::int32_t needed = section->ControlsWidth();
    std::int32_t indent = section->Section.CenterWithDetailGrid ? Grid->Columns.Indent() : 0;
    // An indent that makes the place narrower than the page is reduced until the controls fit.
    // With a width of 800, a page of 700, an indent of 100 and controls of 640, it becomes 80.
    if (width - 2 * indent < Width) indent = std::clamp((width - needed) / 2, 0, indent);
    Rect place{view.left + indent, top, view.left + width - indent, top};
    // Anchored boxes grow where the place is wider than the page, but shrink only where it is too
    // narrow for the controls.
    const auto getWidthChange = [&] {
      // For a page of 700 and controls of 640, a place of 900 gives 200, one of 660 gives 0 and
      // one of 600 gives -40.
      return std::max(place.Width() - Width, std::min(place.Width() - needed, 0));
    };
    section->Layout(place, getWidthChange());
    const std::int32_t lack = helper_.IsMain() ? section->GetOverflow(view.left + width) : 0;
    if (lack > 0) {
      overflow = std::max(overflow, lack);
      place.right += lack;
      // The section becomes wider by what it lacks and moves left by the share scrolled so far.
      // The second layout sees the new width, as getWidthChange reads place by reference.
      place = place.MovedBy(-Grid->Scrolling.SectionShift(lack), 0);
      section->Layout(place, getWidthChange());
    }
    top += section->Height;
  }
  return top;
}

std::int32_t CDispReport::CenteringShift() const {
  if (!helper_.Settings.GridCenterView) return 0;
  // A page wider than the view gets 0, not a negative shift, which would put its left edge out of
  // reach of scrolling.
  return std::max((helper_.Viewport().Width() - Width) / 2, 0);
}

void CDispReport::LayoutWithoutGrid() {
  Rect place = helper_.Viewport();
  if (!FitsViewport()) {
    place.left += CenteringShift();
    place.right = place.left + Width;
  }
  place = place.MovedBy(-offset_.x, -offset_.y);
  for (CDispReportSection* const section : AllShown()) {
    // A report with its own width gives a change of 0 here, so its controls keep their designed
    // widths.
    section->Layout(place, place.Width() - Width);
    place.top += section->Height;
  }
}

void CDispReport::SetOffset(Point offset) {
  const Point old = std::exchange(offset_, offset);
  if (old == offset) return;
  // With a grid, its rectangle depends on the offset too, so all is laid out anew. Otherwise
  // moving is enough: from 0 to 40 the sections go up by 40.
  if (Grid) return Layout();
  for (auto* const section : AllShown()) section->Offset(old.x - offset.x, old.y - offset.y);
}

// --- painting ------------------------------------------------------------------------------------

void CDispReport::Draw(const CellPaint& paint) {
  const ZRReuse::FontSelection font(paint.Device, helper_.Report->Font->UsingFont());
  const Rect view = helper_.Viewport();
  paint.Device.FillRect(view, kWhite);
  if (helper_.BackPicture) DrawBackPicture(paint.Device);
  if (Grid) Grid->MoveToSelection();  // Fields in headers and footers show the selected record.
  {
    const ZRReuse::ClipSelection clip(paint.Device, view);
    for (CDispReportSection* const section : AllShown()) DrawSection(*section, paint);
  }
  if (Grid) {
    const ZRReuse::ClipSelection clip(paint.Device, view);
    DrawGrid(*Grid, paint);
  }
  // This paints outside the view as well, so it has to wait until the clips above have ended.
  DrawSurroundings(paint);
}

// The picture covers the whole paper, of which the sections are the part within the margins.
void CDispReport::DrawBackPicture(ZRReuse::CDrawDevice& device) const {
  const ZRDefine::CZRReport& report = *helper_.Report;
  Size paper{report.UnitToPixels(report.DesignPaperWidth()),
             report.UnitToPixels(report.DesignPaperLength())};
  if (report.DesignPaperOrientation() == zrpoLandscape) std::swap(paper.width, paper.height);
  const Rect view = helper_.Viewport();
  // With a centring shift of 150 and a left margin of 50, the paper starts 100 pixels right of the
  // view's edge, and the sections lie within its margins.
  const Rect place = Rect{0, 0, paper.width, paper.height}.MovedBy(
      view.left + CenteringShift() - offset_.x - report.UnitToPixels(report.DesignLeftMargin()),
      view.top - offset_.y - report.UnitToPixels(report.DesignTopMargin()));
  device.DrawPicture(helper_.BackPicture.get(), place, {.SizeMode = zrpsmStretch});
}

void CDispReport::DrawSection(CDispReportSection& section, const CellPaint& paint) {
  const RowFormat format(helper_, section.Section);
  // Moving by nothing places the controls again after the handlers have run, but keeps the height,
  // so the sections below needn't move during painting.
  if (helper_.HandlersFormat) section.Offset(0, 0);
  const Rect rect = section.GetRect(), view = helper_.Viewport();
  const OLE_COLOR background = ZRReuse::ResolveSystemColor(helper_.Settings.BackgroundColor);
  // White is left out because Draw has already filled the view with it, and filling again would
  // cover the back picture.
  if ((rect.left > view.left || !FitsViewport()) && background != kWhite) {
    FillAround(paint.Context, rect, {view.left, rect.top, view.right, rect.bottom}, background);
  }
  section.DrawContent(paint);
  // One that has been scrolled sideways ends before the view does.
  if (Grid && rect.left < view.left) {
    paint.Device.FillBackground({rect.right, rect.top, view.right, rect.bottom},
                                section.Section.BackColor);
  }
}

void CDispReport::DrawSurroundings(const CellPaint& paint) const {
  const Rect view = helper_.Viewport(), all = helper_.ViewportWithGaps();
  const OLE_COLOR backColor = helper_.Report->BackColor;
  if (backColor != kWhite) FillAround(paint.Context, view, all, backColor);
  if (!emptyArea_.IsEmpty()) paint.Device.FillBackground(emptyArea_, backColor);
  if (!FitsViewport()) {
    // Sections of 900 pixels scrolled by 400 end 500 below the view's top, and the background
    // starts there.
    const Rect below{view.left, view.top + SectionsHeight() - offset_.y, view.right, view.bottom};
    FillSolidRect(paint.Context, below, helper_.Settings.BackgroundColor);
  }
  // The vertical scroll bar is only as high as the grid. Its column goes on above and below it.
  if (Grid && Grid->Scrolling.BarRoom(Axis::Vertical)) {
    ZRViewer::FillUiBack(paint.Context, {all.right - SM_CXVSCROLL, all.top, all.right, all.bottom});
  }
}

// --- points --------------------------------------------------------------------------------------

CDispReportSection* CDispReport::SectionFromPoint(Point point) const {
  for (CDispReportSection* const section : AllShown()) {
    if (section->GetRect().Contains(point)) return section;
  }
  return nullptr;
}

CDispCellRoot* CDispReport::ObjectFromPoint(Point point) const {
  // Sections are asked before the grid because the footers can overlap the bottom of its
  // rectangle, where it keeps room for the horizontal bar.
  if (CDispReportSection* const section = SectionFromPoint(point)) return section;
  return Grid ? Grid->PrepareHit(Grid->HitTest(point)) : nullptr;
}

// Only shown sections are searched; a control in a hidden section or in the grid gives null.
CDispControl* CDispReport::FindControl(const ZRDefine::CZRControl& definition) const {
  for (const CDispReportSection* const section : AllShown()) {
    if (CDispControl* const control = section->FindControl(definition)) return control;
  }
  return nullptr;
}

}  // namespace ZRDisplay
