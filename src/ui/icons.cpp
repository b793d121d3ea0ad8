/*
 * Draws glyphs from SVG resources that are coloured as text before they are rendered. IconOf hands
 * the coloured SVG to a GlyphEngine, which renders it anew at each size it is asked for. CursorOf
 * answers with one of Qt's own shapes, or paints such an icon onto a pixmap.
 */
#include "ui/icons.h"

#include <QFile>
#include <QIconEngine>
#include <QPainter>
#include <QSvgRenderer>

#include "ui/geometry.h"

namespace {

class GlyphEngine final : public QIconEngine {
 public:
  explicit GlyphEngine(QByteArray svg) : svg_(std::move(svg)) {}

  QIconEngine* clone() const override { return new GlyphEngine(svg_); }

  void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State) override {
    painter->save();
    if (mode == QIcon::Disabled) painter->setOpacity(0.3);
    QSvgRenderer(svg_).render(painter, rect);
    painter->restore();
  }

  QPixmap pixmap(const QSize& size, QIcon::Mode mode, QIcon::State state) override {
    QPixmap result(size);
    // A new pixmap holds undefined pixels, and the glyph does not cover them all.
    result.fill(Qt::transparent);
    QPainter painter(&result);
    paint(&painter, result.rect(), mode, state);
    return result;
  }

 private:
  const QByteArray svg_;
};

// A light disc below the glyph keeps it visible on any ground.
QCursor CursorOfGlyph(const ZRReuse::Glyph& glyph, qreal pixelRatio) {
  constexpr int kSize = 26, kMargin = 4;
  // At a ratio of 2 the picture has 52 pixels a side, while the painter still counts 26 units.
  QPixmap picture(QSize(kSize, kSize) * pixelRatio);
  picture.setDevicePixelRatio(pixelRatio);
  picture.fill(Qt::transparent);
  QPainter painter(&picture);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(Qt::NoPen);
  painter.setBrush(QColor(255, 255, 255, 200));
  painter.drawEllipse(0, 0, kSize, kSize);
  IconOf(glyph, Qt::black)
      .paint(&painter, kMargin, kMargin, kSize - 2 * kMargin, kSize - 2 * kMargin);
  // The painter must let go of the picture before the cursor copies it.
  painter.end();
  return QCursor(picture, kSize / 2, kSize / 2);
}

}  // namespace

QIcon IconOf(const ZRReuse::Glyph& glyph, const QColor& ink) {
  QFile file(QString::fromStdString(":/zregn6/" + std::string(glyph.Name) + ".svg"));
  // A glyph without a resource gives a null icon, which paints nothing.
  if (!file.open(QFile::ReadOnly)) return {};
  // A Color of 0 counts as none, so a glyph cannot ask for black by itself.
  const QColor color = glyph.Color ? ToQtColor(glyph.Color) : ink;
  // The name has the form #rrggbb, which SVG understands. The icon owns the engine.
  return QIcon(new GlyphEngine(file.readAll().replace("currentColor", color.name().toLatin1())));
}

QCursor CursorOf(ZRReuse::Cursor cursor, qreal pixelRatio) {
  using enum ZRReuse::Cursor;
  switch (cursor) {
    // Arrow shares the last return with values outside the list.
    case Arrow: break;
    case IBeam: return Qt::IBeamCursor;
    case Hand: return Qt::OpenHandCursor;
    case GrabbingHand: return Qt::ClosedHandCursor;
    case Finger: return Qt::PointingHandCursor;
    case Magnify: return CursorOfGlyph(ZRReuse::glyphs::kZoomIn, pixelRatio);
    case Affirm: return CursorOfGlyph(ZRReuse::glyphs::kAffirm, pixelRatio);
    case Negative: return Qt::ForbiddenCursor;
    case ResizeColumn: return Qt::SplitHCursor;
    case MoveColumn: return Qt::DragMoveCursor;
  }
  return Qt::ArrowCursor;
}
