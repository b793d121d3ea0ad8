// The frame of the print preview. It holds the shown pages and the windows that show them, lays
// those out, and turns keys, buttons and menu items into what they do.
//
// Its parts know the frame and reach each other through it. CZRPrintViewer adds what hosts call.
#pragma once

#include "Viewer/CViewerFrame.h"
#include "Viewer/Preview/CPreviewRun.h"
#include "Viewer/Preview/CPreviewTools.h"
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
  CPreviewTools Tools{*this};
  CPrntPageViewWnd PageView{*this};
  std::function<void()> OnCloseButton;  // the engine's own dialog closes here

  const CShownPages& Pages() const { return pages_; }
  void ShowPages(std::shared_ptr<CPageSet> pages);  // null shows none
  void InvalidatePages();

  void ZoomIn();
  void ZoomOut();
  void UpdateUI();

  // --- for the windows inside --------------------------------------------------------------------

  void OnViewChanged(ViewChanges changes);  // brings all up to date, and raises StatusChange
  void OnPagesMoved();
  // Takes the focus. Keys and the wheel go to that view from now on, while it is shown.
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

  void PlaceTool(ZRViewer::ToolCommand command, std::vector<ZRReuse::ToolItem>& items) override;
  void OnToolbarBuilt() override { Tools.UpdateToolbarState(kAllChanged); }
  void OnBoxInput(std::int32_t id, const ZRReuse::BoxInput& input) override;
  void OnBoxChoice(std::int32_t, std::int32_t index) override { Tools.OnZoomSelChange(index); }
  void RunCommand(ZRViewer::ToolCommand command) override;
  void AskToClose();

  void OnKeyDown(std::int32_t shift, std::int32_t key) override;
  void OnChar(char32_t character) override;
  void OnMouseWheel(const ZRReuse::WheelEvent& wheel) override;
  void OnMenuKey(Point point) override { ShowContextMenu(*this, point); }

  CShownPages pages_;
  CPrntRulerBaseWnd horizontalRuler_{*this, true}, verticalRuler_{*this, false};
  CPrntNavWnd navigation_{*this};  // it and the splitter get their windows at the first need
  CzrSplitterWindow splitter_{[this] { RecalcLayout(); }};
  CPrntMultiPageSettingWnd picker_{*this};
  Rect viewContainer_;  // has a sunken edge around rulers and view; empty without navigation
  bool areThumbnailsActive_ = false;
};

}  // namespace ZRPrint
