// Makes the toolbar of a viewer.
#pragma once

#include "Reuse/Window/Toolbar.h"
#include "ui/WindowFamily.h"

// The widget of each item has the item's id as its object name.
std::unique_ptr<ZRReuse::Toolbar> CreateQtToolbar(std::shared_ptr<WindowFamily> family,
                                                  QWidget& parent,
                                                  ZRReuse::ToolbarHandler& handler);
