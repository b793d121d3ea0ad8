// The frame of the print preview. It holds the shown pages and the windows that show them, lays
// those out, and turns keys, buttons and menu items into what they do. Its parts know the frame and
// reach each other through it. CZRPrintViewer adds what hosts call.
//
// CPreviewRun holds the report's data from Start to Stop and hands the frame a page set. The frame
// shares that set with the print engine (CShownPages.h), so no handler can free pages under a
// paint. A CViewModeState for each view mode says where the pages lie. Each paint replays the
// exposed pages; only glyphs and reduced pictures are cached. A quick edit exchanges the records of
// its page.
#pragma once

#include "Viewer/CViewerFrame.h"
#include "Viewer/Preview/CPreviewRun.h"
#include "Viewer/Preview/CPreviewToolbar.h"
#include "Viewer/Preview/CPrntMultiPageSettingWnd.h"
#include "Viewer/Preview/CPrntNavWnd.h"
#include "Viewer/Preview/CPrntPageViewWnd.h"
#include "Viewer/Preview/CPrntRulerBaseWnd.h"
#include "Viewer/Preview/CzrSplitterWindow.h"

namespace ZRPrint {

class CPrintViewerWnd : public ZRViewer::CViewerFrame {
 public:
  VARIANT_BOOL ShowRuler = 1, ShowMarginCorner = 1, ShowBookmark = 0, ShowPrintDlg = 1;
  ZRPreviewEditMode EditMode = zrpemDisable;
  ZRPrintGenerateStyle GenerateStyle = zrpgsAll;

  CPreviewRun Run{*this};
  CPreviewToolbar Tools{*this};
  CPrntPageViewWnd PageView{*this};
  // The engine's own preview dialog sets this, in order to close when the user or a program asks
  // for it.
  std::function<void(bool isUser)> OnCloseButton;

  const CShownPages& Pages() const { return pages_; }
  // With null the preview shows no pages.
  void ShowPages(std::shared_ptr<CPageSet> pages);
  void InvalidatePages();

  void Refresh() final { Run.Refresh(); }
  void FirstPage() final { PageView.SetCurPage(1); }
  void PriorPage() final { PageView.SetCurPage(PageView.GetCurPage() - 1); }
  void NextPage() final { PageView.SetCurPage(PageView.GetCurPage() + 1); }
  void LastPage() final { PageView.SetCurPage(pages_.GetCount()); }
  void ZoomIn();
  void ZoomOut();
  void UpdateUI();

  // --- for the windows inside --------------------------------------------------------------------

  // Brings thumbnails, rulers and toolbar up to date with the main view, and raises StatusChange.
  void OnViewChanged(ViewChanges changes);
  // Lets the rulers and the quick editor follow the pages of the main view.
  void OnPagesMoved();
  // Gives the frame the focus. Keys and the wheel go to that view from now on, while it is shown.
  void ActivateView(CPrntBasePageViewWnd& view);
  void ShowContextMenu(const CZRWindowBase& source, Point point);

  // These raise the mouse's events, which the main view and the rulers have in common.
  void ReportMouseDown(const CZRWindowBase& source, ZRReuse::MouseEvent mouse);
  void ReportDblClk(const CZRWindowBase& source, ZRReuse::MouseEvent mouse);
  void ReportMouseMove(const CZRWindowBase& source, ZRReuse::MouseEvent mouse);
  void ReportMouseUp(const CZRWindowBase& source, ZRReuse::MouseEvent mouse);

  void RaiseCurPageChange(std::int32_t page);
  void RaiseRulerClick(bool isHorizontal);
  void RaiseRulerDblClick(bool isHorizontal);
  void RaisePageClick();
  void RaisePageDblClick();

  void OnCommand(std::int32_t id) override;

 protected:
  explicit CPrintViewerWnd(const ZRViewer::ControlClass& controlClass);

  void OnShowBookmarkChanged();

 private:
  void CreateChildren() override;
  void LayoutView(const Rect& area) override;
  Rect LayoutNavigation(const Rect& area);
  void LayoutRulersAndView(Rect area);
  void UpdateRulers();
  void OnLaidOut() override;
  void OnDeactivate() override { Run.Stop(); }
  void OnPaint(platform::DeviceContext& context, const Rect& exposed) override;
  Point ToFrame(const CZRWindowBase& source, Point point) const;
  CPrntBasePageViewWnd& GetActiveView();

  void PlaceTool(ZRViewer::ToolCommand command, std::vector<ZRReuse::ToolItem>& items) override {
    Tools.PlaceTool(command, items);
  }
  void OnToolbarBuilt() override { Tools.UpdateToolbarState(kAllChanged); }
  void OnBoxInput(std::int32_t id, const ZRReuse::BoxInput& input) override {
    Tools.OnBoxInput(id, input);
  }
  void OnBoxChoice(std::int32_t, std::int32_t index) override { Tools.OnZoomSelChange(index); }
  void RunCommand(ZRViewer::ToolCommand command) override;
  void AskToClose(By whom) override;

  void OnKeyDown(std::int32_t shift, std::int32_t key) override;
  void OnChar(char32_t character) override;
  void OnMouseWheel(const ZRReuse::WheelEvent& wheel) override;
  void OnMenuKey(Point point) override { ShowContextMenu(*this, point); }

  CShownPages pages_;
  CPrntRulerBaseWnd horizontalRuler_{*this, true}, verticalRuler_{*this, false};
  // The navigation pane and the splitter get their windows when they are first shown.
  CPrntNavWnd navigation_{*this};
  CzrSplitterWindow splitter_{[this] { RecalcLayout(); }};
  CPrntMultiPageSettingWnd picker_{*this};
  // A sunken edge is painted on this rectangle, around the rulers and the main view. It is empty
  // while the navigation pane is hidden.
  Rect viewContainer_;
  bool areThumbnailsActive_ = false;
};

}  // namespace ZRPrint
