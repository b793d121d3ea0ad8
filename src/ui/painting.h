// Lets the engine paint a widget, so that the screen shows what pictures and PDF files show.
#pragma once

#include <QWidget>
#include <functional>

#include "platform/graphics/device_context.h"

// Call this from a paint event. The context draws in the widget's logical pixels. It begins filled
// with the ground, which may be transparent, and reaches as far as the rectangle that the painter
// is given.
void PaintWithEngine(
    QWidget& widget, const QRect& exposed, const QColor& ground,
    const std::function<void(platform::DeviceContext&, const platform::Rect&)>& painter);
