/*
 * Makes a label in the colours and font of Qt's tooltips, fits its size to the text and moves it
 * into the top-level window. Painting draws the tooltip's panel first and lets QLabel put the text
 * on it.
 */
#include "ui/TooltipWidget.h"

#include <QStyleOptionFrame>
#include <QStylePainter>
#include <QToolTip>

TooltipWidget::TooltipWidget(const QWidget& view, const QString& text, QPoint topLeft)
    : QLabel(text, view.window()) {
  constexpr int kWidest = 480;
  setObjectName("tooltip");
  setTextFormat(Qt::PlainText);
  setAttribute(Qt::WA_TransparentForMouseEvents);
  setPalette(QToolTip::palette());
  setFont(QToolTip::font());
  // The text colour of a host's style sheet would not suit this ground.
  setStyleSheet("color: " + QToolTip::palette().toolTipText().color().name());
  setMargin(1 + style()->pixelMetric(QStyle::PM_ToolTipLabelFrameWidth, nullptr, this));
  // Measured before the words wrap, so a short text gets just the width of its lines.
  const int width = std::min({sizeHint().width(), kWidest, view.window()->width()});
  setWordWrap(true);
  resize(width, heightForWidth(width));
  const QPoint place = view.mapTo(view.window(), topLeft);
  const QSize room = view.window()->size() - size();
  // In a window 400 wide, a tooltip 150 wide that is asked for at 300 moves to 250. One larger
  // than the window starts at 0.
  move(std::max(std::min(place.x(), room.width()), 0),
       std::max(std::min(place.y(), room.height()), 0));
  show();
}

void TooltipWidget::paintEvent(QPaintEvent* event) {
  QStyleOptionFrame frame;
  frame.initFrom(this);
  QStylePainter(this).drawPrimitive(QStyle::PE_PanelTipLabel, frame);
  QLabel::paintEvent(event);
}
