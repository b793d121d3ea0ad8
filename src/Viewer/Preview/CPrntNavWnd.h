// The navigation pane. One of its two tabs lists the bookmarks, or the pages where there are none;
// the other shows the thumbnails.
#pragma once

#include "Viewer/Preview/CPrntThumbViewWnd.h"

namespace ZRPrint {

class CPrntNavWnd final : public ZRReuse::CZRWindowBase {
 public:
  explicit CPrntNavWnd(CPrintViewerWnd& frame) : Thumbnails(frame), frame_(frame) {}

  // The frame calls this when it has new pages.
  void ResetNavPane();

  CPrntThumbViewWnd Thumbnails;

 private:
  enum Tab { kBookmarks, kThumbnails };

  Rect GetTabRect(Tab tab) const;
  void ShowNavTab(Tab tab);
  void FillBookmarkList();
  void ShowEntry(std::int32_t index);

  void OnCreate() override;
  void OnSize() override;
  void OnPaint(platform::DeviceContext& context, const Rect& exposed) override;
  void OnMouseUp(const ZRReuse::MouseEvent& mouse) override;

  CPrintViewerWnd& frame_;
  Tab activeTab_ = kBookmarks;
  std::unique_ptr<ZRReuse::ListBox> list_ = std::make_unique<ZRReuse::ListBox>();
};

}  // namespace ZRPrint
