// How a page view arranges its pages: each view mode has a state that says where the pages lie,
// what the scroll bars count, and how the view answers scrolling, clicks and keys.
//
// Rectangles are the pages' frames (CShownPages.h), in pixels of the view's client area.
#pragma once

#include "Reuse/Window/ScrollBar.h"
#include "Viewer/Preview/CShownPages.h"

namespace ZRPrint {

using ZRReuse::Axis;

class CPrntBasePageViewWnd;

struct PageRange {
  std::int32_t first = 1, last = 0;
  bool Contains(std::int32_t page) const { return page >= first && page <= last; }
};

struct ScrollMetrics {
  std::int32_t maximum = 0, page = 0, line = 0;
};

class CViewModeState {
 public:
  explicit CViewModeState(CPrntBasePageViewWnd& view) : view_(view) {}
  CViewModeState(const CViewModeState&) = delete;
  CViewModeState& operator=(const CViewModeState&) = delete;

  virtual PageRange GetVisiblePageRange() const = 0;
  virtual Rect GetPageRect(std::int32_t page) const = 0;
  Rect GetPaperRect(std::int32_t page) const { return GetPageRect(page).ShrunkBy(kPageRing); }
  // Gives 0 where there is no paper.
  std::int32_t PageAtPoint(Point point) const;
  virtual ScrollMetrics GetScrollMetrics(Axis axis) const = 0;

  virtual void ScrollToCurrentPage() {}
  // Makes the page current and shows the band of that top and height, in pixels of the page.
  virtual void ShowPagePosition(std::int32_t page, std::int32_t top, std::int32_t height);

  virtual void OnScrolled(Axis axis, std::int32_t delta) = 0;
  virtual void OnPageMouseDown(std::int32_t /*page*/) {}
  // Answers true when the key has done something, so that it shall not scroll.
  virtual bool OnKeyDown(std::int32_t /*shift*/, std::int32_t /*key*/) { return false; }

 protected:
  ~CViewModeState() = default;

  CPrntBasePageViewWnd& view_;
};

// The base of the two modes that show pages at the view's zoom and scroll by pixels.
class CNormalPageViewModeState : public CViewModeState {
 public:
  CNormalPageViewModeState(CPrntBasePageViewWnd& view, const std::int32_t& zoom)
      : CViewModeState(view), zoom_(zoom) {}

  void OnScrolled(Axis axis, std::int32_t delta) override;

 protected:
  // Tells where the frame of a paper of that length begins: it is centred while it fits, and else
  // stands at the edge.
  std::int32_t PlaceFrame(Axis axis, std::int32_t paperLength) const;
  Rect FrameAt(std::int32_t page, Point topLeft) const;
  std::int32_t ToZoomedPixels(std::int32_t page, std::int32_t length) const;

  const std::int32_t& zoom_;
};

class CContinousPageViewModeState final : public CNormalPageViewModeState {
 public:
  using CNormalPageViewModeState::CNormalPageViewModeState;

  PageRange GetVisiblePageRange() const override;
  Rect GetPageRect(std::int32_t page) const override;
  ScrollMetrics GetScrollMetrics(Axis axis) const override;
  void ScrollToCurrentPage() override;
  void ShowPagePosition(std::int32_t page, std::int32_t top, std::int32_t height) override;
  void OnScrolled(Axis axis, std::int32_t delta) override;
  void OnPageMouseDown(std::int32_t page) override;

 private:
  void ScrollKeepingPage(std::int64_t delta);

  // While this is set, scrolling does not change the current page.
  bool keepsPage_ = false;
};

class CSinglePageViewModeState final : public CNormalPageViewModeState {
 public:
  using CNormalPageViewModeState::CNormalPageViewModeState;

  PageRange GetVisiblePageRange() const override;
  Rect GetPageRect(std::int32_t page) const override;
  ScrollMetrics GetScrollMetrics(Axis axis) const override;
  void ShowPagePosition(std::int32_t page, std::int32_t top, std::int32_t height) override;
  bool OnKeyDown(std::int32_t shift, std::int32_t key) override;
};

// A grid of pages that fills the view, whatever the zoom. It scrolls by rows.
class CMultiPageViewModeState final : public CViewModeState {
 public:
  using CViewModeState::CViewModeState;

  std::int32_t ColPages = 3, RowPages = 2;

  PageRange GetVisiblePageRange() const override;
  Rect GetPageRect(std::int32_t page) const override;
  ScrollMetrics GetScrollMetrics(Axis axis) const override;
  void ScrollToCurrentPage() override;
  void OnScrolled(Axis axis, std::int32_t delta) override;
  void OnPageMouseDown(std::int32_t page) override;
  bool OnKeyDown(std::int32_t shift, std::int32_t key) override;
};

}  // namespace ZRPrint
