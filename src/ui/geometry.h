// Converts between the engine's points, rectangles and colours and Qt's.
#pragma once

#include <QColor>
#include <QRect>

#include "platform/graphics/geometry.h"

inline QPoint ToQt(platform::Point point) { return {point.x, point.y}; }
inline QRect ToQt(const platform::Rect& rect) {
  // A rectangle whose right lies left of its left becomes one of width 0, not a negative one.
  return {rect.left, rect.top, std::max(rect.Width(), 0), std::max(rect.Height(), 0)};
}
inline platform::Point FromQt(QPoint point) { return {point.x(), point.y()}; }
inline platform::Rect FromQt(const QRect& rect) {
  // QRect::right() is one less than x + width, so it would not do here: x 10 and width 5 give 15.
  return {rect.x(), rect.y(), rect.x() + rect.width(), rect.y() + rect.height()};
}

// The engine's colours are 0x00BBGGRR.
inline QColor ToQtColor(std::uint32_t color) {
  // 0x00FF8000 gives red 0, green 128 and blue 255.
  return QColor(color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF);
}
inline std::uint32_t FromQt(const QColor& color) {
  return static_cast<std::uint32_t>(color.red() | color.green() << 8 | color.blue() << 16);
}
