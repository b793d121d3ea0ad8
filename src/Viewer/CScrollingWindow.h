// A window with scroll bars at its right and bottom edge. Each bar shows while there is something
// to scroll, and takes its room from the client area.
#pragma once

#include "Reuse/Window/CZRWindowBase.h"
#include "Viewer/CZRScrollImpl.h"

namespace ZRViewer {

class CScrollingWindow : public ZRReuse::CZRWindowBase, public CZRScrollImpl {
 public:
  platform::Rect ClientRect() const final;

  // Call this after SetScrollRange. When a bar comes or goes, OnClientSize runs before it returns.
  void PlaceScrollBars();
  // Moves what the client area shows, for an OnScrolled whose positions count in pixels.
  void ScrollClient(Axis axis, std::int32_t delta);

 protected:
  // Runs when the client area has changed its size. A derived class usually sets its ranges here.
  virtual void OnClientSize() = 0;
  virtual void OnPaintClient(platform::DeviceContext& context, const platform::Rect& exposed) = 0;

 private:
  void OnCreate() final;
  void OnSize() final;
  void OnPaint(platform::DeviceContext& context, const platform::Rect& exposed) final;

  bool showsHorizontal_ = false, showsVertical_ = false;
  // So many calls of PlaceScrollBars are under way, one within the other.
  int placingDepth_ = 0;
};

}  // namespace ZRViewer
