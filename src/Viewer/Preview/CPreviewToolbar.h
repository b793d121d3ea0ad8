// What the preview offers its user: the items of its toolbar with their state, the two boxes for
// zoom and page, and the context menu.
#pragma once

#include "Viewer/CToolbarContent.h"
#include "Viewer/Preview/CPrntPageViewWnd.h"

namespace ZRPrint {

// Only the preview has these items. Their commands raise no ToolbarCommandClick.
enum PreviewToolId : std::int32_t {
  kZoomBox = 10001,
  kPageBox = 10002,
  kMouseDragButton = ZRViewer::IdOfButton(TextId::DragWithMouse),
  kMouseSelectButton = ZRViewer::IdOfButton(TextId::SelectWithMouse),
  kCopyButton = ZRViewer::IdOfButton(TextId::Copy),
  kToggleSelectionItem = 32830,
  kPrintCurrentPageItem = 32831,
};

// Each of the two boxes is rewritten only for its own change, since the user may be typing in it.
enum ViewChanges { kPageChanged = 1, kZoomChanged = 2, kAllChanged = 3 };

class CPreviewToolbar {
 public:
  explicit CPreviewToolbar(CPrintViewerWnd& frame) : frame_(frame) {}

  void PlaceTool(ZRViewer::ToolCommand command, std::vector<ZRReuse::ToolItem>& items) const;
  std::vector<ZRReuse::MenuItem> MakeContextMenu() const;

  void UpdateToolbarState(ViewChanges changes);
  void UpdateToolbarChecks();

  void ZoomTo(std::int32_t percent);
  // The zoom box shows the fit, and while it does, the zoom follows the size of the control.
  void ZoomToFit(ZoomFit fit);
  void OnControlSize();

  void OnBoxInput(std::int32_t id, const ZRReuse::BoxInput& input);
  void OnZoomSelChange(std::int32_t index);

 private:
  void SetZoom(std::int32_t percent, std::optional<ZoomFit> fit);

  CPrintViewerWnd& frame_;
  // This is the fit that has given the present zoom, if any has.
  std::optional<ZoomFit> fit_;
};

}  // namespace ZRPrint
