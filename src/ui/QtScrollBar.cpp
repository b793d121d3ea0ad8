/*
 * Reports the user's scrolling to the engine and shows the position that the engine sets. An
 * action goes through Report to the handler as a scroll code with the position Qt would move to.
 * The handler decides, and a new position comes back through SetState, possibly while it still
 * runs. The bar's value thus follows the engine alone.
 */
#include "ui/QtScrollBar.h"

#include <QScrollBar>

#include "ui/QtWindow.h"

namespace {

using ZRReuse::ScrollCode;

// Dragging the thumb and jumping to either end fall under the default, since the wanted position
// that goes with the code says enough: a jump to the start arrives as ThumbTrack with 0.
ScrollCode CodeOf(int action) {
  switch (action) {
    case QScrollBar::SliderSingleStepSub: return ScrollCode::LineBack;
    case QScrollBar::SliderSingleStepAdd: return ScrollCode::LineForward;
    case QScrollBar::SliderPageStepSub: return ScrollCode::PageBack;
    case QScrollBar::SliderPageStepAdd: return ScrollCode::PageForward;
    default: return ScrollCode::ThumbTrack;
  }
}

class ScrollBarWidget final : public QScrollBar {
 public:
  ScrollBarWidget(std::shared_ptr<WindowFamily> family, QWidget& parent, ZRReuse::Axis axis,
                  ZRReuse::ScrollHandler handler)
      : QScrollBar(axis == ZRReuse::Axis::Vertical ? Qt::Vertical : Qt::Horizontal, &parent),
        family_(std::move(family)),
        handler_(std::move(handler)) {
    setContextMenuPolicy(Qt::PreventContextMenu);
    setCursor(Qt::ArrowCursor);
    setAutoFillBackground(true);
    // The pages begin at the left in every language.
    setLayoutDirection(Qt::LeftToRight);
    resize(0, 0);
    connect(this, &QScrollBar::actionTriggered, [this](int action) { Report(action); });
    show();
  }

 private:
  // Qt has moved the thumb by its own rules and would keep it there. The engine's position holds.
  void Report(int action) {
    // The handler may end the window and this bar with it, so no member is touched afterwards
    // without this check.
    const QPointer<ScrollBarWidget> alive(this);
    // The wanted position is read before the handler runs, for SetState may change it during the
    // call.
    family_->Run([handler = handler_, action, wanted = sliderPosition()] {
      handler(CodeOf(action), wanted);
    });
    if (!alive) return;
    const QSignalBlocker silent(this);
    // Qt sends actionTriggered after moving the slider but before taking its position as the
    // value. Putting the slider back on the value leaves Qt nothing to take over. If the engine
    // has gone from 10 to 12 while Qt wanted 13, the bar stays at 12. The blocker keeps this
    // correction from being announced as a move.
    setSliderPosition(value());
  }

  // The wheel goes to the family, so the bar doesn't scroll by Qt's own steps.
  void wheelEvent(QWheelEvent* event) override { family_->TurnWheel(*event); }

  const std::shared_ptr<WindowFamily> family_;
  const ZRReuse::ScrollHandler handler_;
};

class QtScrollBar final : public QtWindow<ZRReuse::ScrollBar, ScrollBarWidget> {
 public:
  using QtWindow::QtWindow;

  void SetState(std::int32_t lastPosition, std::int32_t page, std::int32_t position) override {
    if (!Exists()) return;
    const QSignalBlocker silent(widget_);
    // The range precedes the value, which Qt confines to the range in force: with an old range of
    // 0 to 100, a position of 250 would end up as 100.
    widget_->setRange(0, lastPosition);
    // A page of 0 or less counts as 1, so a page step still moves the thumb.
    widget_->setPageStep(std::max(page, 1));
    widget_->setValue(position);
    // With a last position of 0 there is nowhere to scroll, and the bar is disabled.
    widget_->setEnabled(lastPosition > 0);
  }
};

}  // namespace

std::unique_ptr<ZRReuse::ScrollBar> CreateQtScrollBar(std::shared_ptr<WindowFamily> family,
                                                      QWidget& parent, ZRReuse::Axis axis,
                                                      ZRReuse::ScrollHandler handler) {
  auto* const widget = new ScrollBarWidget(family, parent, axis, std::move(handler));
  return std::make_unique<QtScrollBar>(std::move(family), widget);
}
