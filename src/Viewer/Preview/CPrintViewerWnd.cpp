/*
 * Ties the main view to the thumbnails, rulers, toolbar and print run. New pages enter through
 * ShowPages, and later changes of the main view come back through OnViewChanged, which updates the
 * other parts before the host hears of them. A layout gives the navigation pane its share first,
 * then the rulers, then the main view, and afterwards lets a waiting run start. Keys, buttons and
 * menu items end in calls to the view, the run or the toolbar. Mouse positions come in the
 * coordinates of an inner window and are turned into the frame's before an event carries them.
 */
#include "Viewer/Preview/CPrintViewerWnd.h"

#include "Viewer/ExportCommands.h"
#include "Viewer/UiPainting.h"
#include "define/Report/CZRReport.h"

namespace ZRPrint {

using namespace ZRReuse;
using namespace ZRViewer;
using Event = _IZRPrintViewerEvents;

CPrintViewerWnd::CPrintViewerWnd(const ControlClass& controlClass)
    : CViewerFrame(controlClass, ViewerKind::Preview,
                   zrpvoShowContentMenu | zrpvoDblClickSwitchViewMode) {}

// --- the pages -----------------------------------------------------------------------------------

// The main view comes last, for it raises events.
void CPrintViewerWnd::ShowPages(std::shared_ptr<CPageSet> pages) {
  // The view gives up what it has of the old pages before the assignment below lets go of their
  // set.
  PageView.ForgetPages();
  pages_ = CShownPages(std::move(pages));
  navigation_.ResetNavPane();
  PageView.ResetPages();
}

void CPrintViewerWnd::InvalidatePages() {
  PageView.Window().Invalidate();
  navigation_.Thumbnails.Window().Invalidate();
}

// The event is raised last, so that a handler finds thumbnails, rulers and toolbar already showing
// the new state.
void CPrintViewerWnd::OnViewChanged(ViewChanges changes) {
  navigation_.Thumbnails.SetCurPage(PageView.GetCurPage());
  OnPagesMoved();
  Tools.UpdateToolbarState(changes);
  RaiseStatusChange();
}

void CPrintViewerWnd::OnPagesMoved() {
  UpdateRulers();
  PageView.Editor.FollowPage();
}

void CPrintViewerWnd::UpdateRulers() {
  const ZRDefine::CZRReport* const report = Run.GetCurrentReport();
  const std::int32_t page = PageView.GetCurPage();
  // The paper's rectangle is relative to the main view, while the rulers take it in the frame's
  // coordinates. With the view at (20, 50), a paper that starts at (10, 10) in it is passed on as
  // starting at (30, 60).
  const Point origin = ToFrame(PageView, {});
  const Rect paper = PageView.State().GetPaperRect(page).MovedBy(origin.x, origin.y);
  for (CPrntRulerBaseWnd* ruler : {&horizontalRuler_, &verticalRuler_}) {
    ruler->ShowPage(pages_.GetSetup(page), report ? report->Unit : zrmuCm, paper);
  }
}

void CPrintViewerWnd::ZoomIn() {
  const std::int32_t zoom = PageView.GetZoomPercent();
  // Steps are 10 below 100 percent and 50 from there on, and no step jumps over 100: 95 gives 100,
  // and then 150.
  Tools.ZoomTo(zoom < 100 ? std::min(zoom + 10, 100) : zoom + 50);
}

void CPrintViewerWnd::ZoomOut() {
  const std::int32_t zoom = PageView.GetZoomPercent();
  // This mirrors ZoomIn: 130 gives 100 instead of 80, and 100 gives 90.
  Tools.ZoomTo(zoom > 100 ? std::max(zoom - 50, 100) : zoom - 10);
}

void CPrintViewerWnd::UpdateUI() {
  InvalidatePages();
  for (const CZRWindowBase* window : std::initializer_list<const CZRWindowBase*>{
           this, &horizontalRuler_, &verticalRuler_, &navigation_}) {
    window->Window().Invalidate();
  }
}

// --- the layout ----------------------------------------------------------------------------------

void CPrintViewerWnd::CreateChildren() {
  horizontalRuler_.Create(*this);
  verticalRuler_.Create(*this);
  PageView.Create(*this);
}

void CPrintViewerWnd::LayoutView(const Rect& area) {
  const bool showsNavigation = ShowBookmark && IsUserMode();
  // Only LayoutNavigation fills this again, so a hidden pane leaves it empty and OnPaint draws no
  // edge.
  viewContainer_ = {};
  LayoutRulersAndView(showsNavigation ? LayoutNavigation(area) : area);
  navigation_.Window().Show(showsNavigation);
  splitter_.Window().Show(showsNavigation);
  // The rulers and the quick editor take their places from the main view, which must have its new
  // rectangle by now.
  OnPagesMoved();
}

// Gives the area that is left for the rulers and the main view.
Rect CPrintViewerWnd::LayoutNavigation(const Rect& area) {
  if (!navigation_.Window().Exists()) {
    navigation_.Create(*this);
    splitter_.Create(*this);
  }
  const Rect bar = splitter_.Place(area);
  navigation_.Window().SetRect({area.left, area.top, bar.left, area.bottom});
  // A view without a window ignores SetCurPage, so a pane that was just created has not followed
  // the main view yet.
  if (pages_.GetCount() > 0) navigation_.Thumbnails.SetCurPage(PageView.GetCurPage());
  viewContainer_ = {bar.right, area.top, area.right, area.bottom};
  // Two pixels stay free for the sunken edge on the left, top and bottom. The right side has no
  // edge, and so the area keeps its full width there.
  return {bar.right + 2, area.top + 2, area.right, area.bottom - 2};
}

void CPrintViewerWnd::LayoutRulersAndView(Rect area) {
  // The horizontal ruler takes the full width, and the vertical one begins below it. Hidden rulers
  // keep their old rectangles and leave the whole area to the view.
  if (ShowRuler) {
    horizontalRuler_.Window().SetRect(
        {area.left, area.top, area.right, area.top + kRulerThickness});
    area.top += kRulerThickness;
    verticalRuler_.Window().SetRect(
        {area.left, area.top, area.left + kRulerThickness, area.bottom});
    area.left += kRulerThickness;
  }
  horizontalRuler_.Window().Show(ShowRuler && IsUserMode());
  verticalRuler_.Window().Show(ShowRuler && IsUserMode());
  PageView.Window().SetRect(area);
  PageView.Window().Show(IsUserMode());
}

void CPrintViewerWnd::OnLaidOut() {
  // A fit is worked out from the view's size, so it has to wait until the windows are placed.
  Tools.OnControlSize();
  Run.OnWindowReady();
}

void CPrintViewerWnd::OnShowBookmarkChanged() {
  Tools.UpdateToolbarChecks();
  RecalcLayout();
}

void CPrintViewerWnd::OnPaint(DeviceContext& context, const Rect& exposed) {
  CViewerFrame::OnPaint(context, exposed);
  if (viewContainer_.IsEmpty()) return;
  DrawEdge(context, viewContainer_, Edge::Sunken, BF_LEFT | BF_TOP | BF_BOTTOM);
}

Point CPrintViewerWnd::ToFrame(const CZRWindowBase& source, Point point) const {
  if (&source == this) return point;
  const Rect place = source.Window().GetRect();
  point = {place.left + point.x, place.top + point.y};
  // The thumbnails lie inside the navigation pane, so their points need a second step. With the
  // thumbnails at (0, 24) in the pane and the pane at (0, 30) in the frame, (5, 5) becomes (5,
  // 59).
  return &source == &navigation_.Thumbnails ? ToFrame(navigation_, point) : point;
}

// --- commands ------------------------------------------------------------------------------------

void CPrintViewerWnd::ShowContextMenu(const CZRWindowBase& source, Point point) {
  if (!GetOptionValue(zrpvoShowContentMenu)) return;
  const std::int32_t id = Window().TrackMenu(Tools.MakeContextMenu(), ToFrame(source, point));
  // The id is 0 when nothing was chosen. The window can also have been destroyed while the menu
  // was open.
  if (id && Window().Exists()) OnCommand(id);
}

void CPrintViewerWnd::OnCommand(std::int32_t id) {
  switch (id) {
    case kMouseDragButton: return PageView.SetSelectionMode(false);
    case kMouseSelectButton: return PageView.SetSelectionMode(true);
    case kToggleSelectionItem: return PageView.SetSelectionMode(!PageView.IsSelectionMode());
    case kCopyButton: return PageView.CopySelection();
    case kPrintCurrentPageItem: return Run.PrintFromPreview(ShowPrintDlg, true);
    default: CViewerFrame::OnCommand(id);
  }
}

void CPrintViewerWnd::RunCommand(ToolCommand command) {
  // All export commands share one method, which is told the command. A command that has no case
  // below does nothing here.
  if (IsExportCommand(command)) return Run.ExportReport(command);
  switch (command) {
    case zrtctPrint: return Run.PrintFromPreview(ShowPrintDlg);
    case zrtctPageSetup: return Run.SetUpPage();
    case zrtctPrinterSetup: return Run.SetUpPrinter();
    case zrtctSaveDocument: Run.SaveDocumentFile(); return;
    case zrtctMailSaveDocument: return Run.MailDocumentFile();
    case zrtctContinuousPage: return PageView.SetViewMode(zrpvmContinuousPage);
    case zrtctSinglePage: return PageView.SetViewMode(zrpvmSinglePage);
    case zrtctMultiPage: {
      const Rect button = GetToolbar().GetItemRect(kMultiPageButton);
      // The picker opens at the button's lower left corner.
      return picker_.ShowMultiPagePicker({button.left, button.bottom});
    }
    case zrtctZoomIn: return ZoomIn();
    case zrtctZoomOut: return ZoomOut();
    case zrtctBookmark: ShowBookmark = !ShowBookmark; return OnShowBookmarkChanged();
  }
}

// A host may store the pages in its handler, which spares the user a question.
void CPrintViewerWnd::AskToClose(By whom) {
  RaiseCloseButtonClick();
  // The callback is tested after the event, since a handler may have ended the dialog, which
  // clears it.
  if (OnCloseButton) OnCloseButton(whom == By::User);
}

// --- keys and the wheel --------------------------------------------------------------------------

void CPrintViewerWnd::ActivateView(CPrntBasePageViewWnd& view) {
  areThumbnailsActive_ = view.IsThumbnailView();
  Window().SetFocus();
}

CPrntBasePageViewWnd& CPrintViewerWnd::GetActiveView() {
  // The flag is cleared for good once the thumbnails are hidden. When they are shown again, keys
  // stay with the main view until ActivateView names the thumbnails.
  areThumbnailsActive_ &= ShowBookmark && navigation_.Thumbnails.Window().IsShown();
  if (areThumbnailsActive_) return navigation_.Thumbnails;
  return PageView;
}

void CPrintViewerWnd::OnKeyDown(std::int32_t shift, std::int32_t key) {
  if (key == VK_ESCAPE) {
    AskToClose(By::User);
  } else if (shift & zrssCtrl && key == 'C') {
    PageView.CopySelection();
  } else if (shift & zrssCtrl && key == 'P') {
    // Ctrl+P goes through the toolbar's command handling instead of calling the run directly.
    OnToolbarCommand(zrtctPrint);
  } else {
    GetActiveView().OnKeyDown(shift, key);
  }
  // The host hears of every key, including those handled above, and only after the preview has
  // acted on them.
  RaiseKeyDown(shift, key);
}

void CPrintViewerWnd::OnChar(char32_t character) {
  if (character == '-') ZoomOut();
  if (character == '=') ZoomIn();
  RaiseKeyPress(character);
}

void CPrintViewerWnd::OnMouseWheel(const WheelEvent& wheel) {
  // Without Ctrl the wheel scrolls the active view. With Ctrl it zooms the main view by one step
  // for each event, however large the delta is, even while the thumbnails are active.
  if (!(wheel.Shift & zrssCtrl)) return GetActiveView().ScrollByWheel(wheel);
  wheel.Delta > 0 ? ZoomIn() : ZoomOut();
}

// --- events --------------------------------------------------------------------------------------

void CPrintViewerWnd::ReportMouseDown(const CZRWindowBase& source, MouseEvent mouse) {
  RaiseMouseDown({ToFrame(source, mouse.At), mouse.Button, mouse.Shift});
  if (mouse.Button == zrmbLeft) RaiseClick();
}

void CPrintViewerWnd::ReportDblClk(const CZRWindowBase& source, MouseEvent mouse) {
  // A double click reaches the host as a further MouseDown with the double flag, and for the left
  // button as DblClick after it.
  RaiseMouseDown({ToFrame(source, mouse.At), mouse.Button, mouse.Shift | zrssDouble});
  if (mouse.Button == zrmbLeft) RaiseDblClick();
}

// Hosts may rely on finding the flag of a double click in every move.
void CPrintViewerWnd::ReportMouseMove(const CZRWindowBase& source, MouseEvent mouse) {
  RaiseMouseMove({ToFrame(source, mouse.At), mouse.Button, mouse.Shift | zrssDouble});
}

void CPrintViewerWnd::ReportMouseUp(const CZRWindowBase& source, MouseEvent mouse) {
  RaiseMouseUp({ToFrame(source, mouse.At), mouse.Button, mouse.Shift});
  // The menu comes after the event and gets the untranslated point, because ShowContextMenu calls
  // ToFrame itself.
  if (mouse.Button == zrmbRight) ShowContextMenu(source, mouse.At);
}

void CPrintViewerWnd::RaiseCurPageChange(std::int32_t page) {
  Events.Fire(Event::CurPageChange, page);
}

void CPrintViewerWnd::RaiseRulerClick(bool isHorizontal) {
  // The handler gets a 16-bit 1 for the horizontal ruler and 0 for the vertical one, not the -1 of
  // VARIANT_TRUE.
  Events.Fire(Event::RulerClick, VARIANT{.vt = VT_I2, .i2 = isHorizontal});
}

void CPrintViewerWnd::RaiseRulerDblClick(bool isHorizontal) {
  Events.Fire(Event::RulerDblClick, VARIANT{.vt = VT_I2, .i2 = isHorizontal});
}

void CPrintViewerWnd::RaisePageClick() { Events.Fire(Event::PageClick); }
void CPrintViewerWnd::RaisePageDblClick() { Events.Fire(Event::PageDblClick); }

}  // namespace ZRPrint
