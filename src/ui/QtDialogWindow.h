// Makes the window in which a report shows its own preview.
#pragma once

#include <functional>
#include <memory>

#include "Reuse/Window/DialogWindow.h"

std::unique_ptr<ZRReuse::DialogWindow> CreateQtDialogWindow(std::function<void()> onEnd);
