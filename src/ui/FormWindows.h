// The three ways in which a form is shown: as a modal dialog, as a dialog beside a control that
// stays usable, and inside a host's window.
#pragma once

#include "Reuse/Window/Form.h"
#include "ui/WindowFamily.h"

void RunFormDialog(ZRReuse::Form& form);
std::unique_ptr<ZRReuse::FormWindow> OpenFormDialog(ZRReuse::Form& form, QWidget& parent,
                                                    std::shared_ptr<WindowFamily> family);
std::unique_ptr<ZRReuse::FormWindow> EmbedFormWidget(ZRReuse::Form& form, QWidget* parent);
