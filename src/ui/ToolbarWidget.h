// Makes the widgets of a toolbar's items and reports what the user does with them.
#pragma once

#include <QToolBar>
#include <map>

#include "Reuse/Window/Toolbar.h"
#include "ui/WindowFamily.h"

class QLineEdit;

class ToolbarWidget final : public QToolBar {
 public:
  ToolbarWidget(std::shared_ptr<WindowFamily> family, QWidget& parent,
                ZRReuse::ToolbarHandler& handler);

  void SetItems(const std::vector<ZRReuse::ToolItem>& items, const QColor& ground);

  // These give null for an id that no item has. Boxes have an action too, which enables them.
  QAction* ActionOf(std::int32_t id) const;
  QWidget* WidgetOf(std::int32_t id) const;
  QLineEdit* EditOf(std::int32_t id) const;

 private:
  QAction* AddButton(const ZRReuse::ToolItem& item, const QColor& ground);
  QWidget* MakeCheckBox(const ZRReuse::ToolItem& item, const QColor& ink);
  QWidget* MakeEditBox(const ZRReuse::ToolItem& item);
  QWidget* MakeComboBox(const ZRReuse::ToolItem& item);
  int WidthOf(const ZRReuse::ToolItem& item) const;

  void Run(const std::function<void()>& call);
  void ReportInput(std::int32_t id, bool isByEnter);
  // Answers whether the key is one that scrolls.
  bool ScrollByKey(const QKeyEvent& press);
  bool eventFilter(QObject* watched, QEvent* event) override;
  // The frame paints the ground of the toolbar.
  void paintEvent(QPaintEvent*) override {}
  void wheelEvent(QWheelEvent* event) override { family_->TurnWheel(*event); }

  const std::shared_ptr<WindowFamily> family_;
  ZRReuse::ToolbarHandler& handler_;
  std::map<std::int32_t, QAction*> items_;
};
