// The engine's glyphs and cursors as Qt draws them, sharp on a screen of any density.
#pragma once

#include <QCursor>
#include <QIcon>

#include "Reuse/Window/Glyphs.h"
#include "Reuse/Window/Input.h"

// A glyph without a colour of its own takes the ink.
QIcon IconOf(const ZRReuse::Glyph& glyph, const QColor& ink);
QCursor CursorOf(ZRReuse::Cursor cursor, qreal pixelRatio);
