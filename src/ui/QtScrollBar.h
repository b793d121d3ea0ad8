// Makes the scroll bars of the engine's windows.
#pragma once

#include "Reuse/Window/ScrollBar.h"
#include "ui/WindowFamily.h"

std::unique_ptr<ZRReuse::ScrollBar> CreateQtScrollBar(std::shared_ptr<WindowFamily> family,
                                                      QWidget& parent, ZRReuse::Axis axis,
                                                      ZRReuse::ScrollHandler handler);
