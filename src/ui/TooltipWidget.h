// A tooltip that may stand over its subject, because the mouse goes through it. Qt's own is a
// separate window, which would take the mouse from the view below and so be gone at once.
#pragma once

#include <QLabel>

class TooltipWidget final : public QLabel {
 public:
  // The tooltip keeps within the view's top-level window. Its object name is "tooltip".
  TooltipWidget(const QWidget& view, const QString& text, QPoint topLeft);

 private:
  void paintEvent(QPaintEvent* event) override;
};
