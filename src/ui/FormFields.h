// The widget of each kind of form item that is not a mere arrangement of others.
#pragma once

#include <QWidget>
#include <functional>

#include "Reuse/Window/Form.h"

struct FormField {
  // The widget has no parent yet.
  QWidget* Widget;
  // This makes the widget show the item as it now is.
  std::function<void()> Show;
};

// The widget calls this when the user has changed or pressed it. The argument writes that into the
// item; it is not called when the form is gone.
using FieldChange = std::function<void(const std::function<void()>& write)>;

FormField MakeFormField(ZRReuse::FormItem& item, const FieldChange& changed);
