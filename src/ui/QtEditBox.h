// Makes the box of the preview's quick editor.
#pragma once

#include "Reuse/Window/EditBox.h"
#include "ui/WindowFamily.h"

std::unique_ptr<ZRReuse::EditBox> CreateQtEditBox(std::shared_ptr<WindowFamily> family,
                                                  QWidget& parent, ZRReuse::EditHandler handler);
