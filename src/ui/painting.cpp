#include "ui/painting.h"

#include <QPainter>
#include <QPointer>

#include "ui/geometry.h"

// The bitmap is aligned to the pixels of the window on the screen. One of the rectangle's size
// times the ratio would be scaled again at ratios like 1.25, and blur.
void PaintWithEngine(
    QWidget& widget, const QRect& exposed, const QColor& ground,
    const std::function<void(platform::DeviceContext&, const platform::Rect&)>& painter) {
  const QTransform toDevice = QPainter(&widget).deviceTransform();
  const QRect pixels = toDevice.mapRect(QRectF(exposed)).toAlignedRect();
  platform::Bitmap bitmap(pixels.width(), pixels.height(), qPremultiply(ground.rgba()));
  if (bitmap.IsEmpty()) return;
  const QPointer<QWidget> alive(&widget);
  {
    platform::DeviceContext context(bitmap);
    context.SetTransform({toDevice.m11(), 0, 0, toDevice.m22(), toDevice.dx() - pixels.x(),
                          toDevice.dy() - pixels.y()});
    // At such ratios the outermost pixels belong in part to the neighbours of the exposed area.
    painter(context, FromQt(exposed.adjusted(-1, -1, 1, 1).intersected(widget.rect())));
  }
  if (!alive) return;
  const QImage image(
      reinterpret_cast<const uchar*>(bitmap.Row(0)), bitmap.Width(), bitmap.Height(),
      ground.alpha() == 255 ? QImage::Format_RGB32 : QImage::Format_ARGB32_Premultiplied);
  QPainter screen(&widget);
  screen.setWorldTransform(toDevice.inverted());
  screen.drawImage(pixels.topLeft(), image);
}
