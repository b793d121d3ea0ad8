// Makes the list of the preview's navigation pane.
#pragma once

#include "Reuse/Window/ListBox.h"
#include "ui/WindowFamily.h"

std::unique_ptr<ZRReuse::ListBox> CreateQtListBox(std::shared_ptr<WindowFamily> family,
                                                  QWidget& parent, ZRReuse::ListHandler handler);
