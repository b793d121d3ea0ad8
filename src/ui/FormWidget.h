// Lays a Form out in Qt's layouts and keeps the widgets in step with its items. Each widget has its
// item's id as its object name, and the tab order is the order of the items.
#pragma once

#include <QWidget>
#include <functional>

#include "ui/FormFields.h"

class QBoxLayout;
class QLabel;

class FormWidget final : public QWidget {
 public:
  // Runs a call into the engine. This widget may be gone when it returns.
  using Runner = std::function<void(const std::function<void()>&)>;

  FormWidget(ZRReuse::Form& form, Runner run, QWidget* parent);

  void Update();
  void Command(std::int32_t id);
  // Call this before the form is destroyed.
  void Detach() { form_ = nullptr; }
  // This is called when the form wants its window closed.
  std::function<void()> OnResult;

 private:
  struct Shown {
    const ZRReuse::FormItem& item;
    FormField field;
  };

  void AddTo(QBoxLayout& layout, ZRReuse::FormItem& item);
  QWidget* MakeWidget(ZRReuse::FormItem& item);
  QLayout* MakeLayout(ZRReuse::FormItem& item);
  QLayout* MakeFields(ZRReuse::FormItem& item);
  void Change(std::int32_t id, const std::function<void()>& write);

  ZRReuse::Form* form_;
  const Runner run_;
  std::vector<Shown> shown_;
  // The key that this label marks leads to the next field.
  QLabel* lastLabel_ = nullptr;
  bool isUpdating_ = false;
};
