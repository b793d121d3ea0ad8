#include "ui/ToolbarWidget.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QCheckBox>
#include <QComboBox>
#include <QKeyEvent>
#include <QLayout>
#include <QLineEdit>
#include <QMouseEvent>
#include <QToolButton>
#include <QValidator>

#include "Reuse/Window/CZRWindowBase.h"
#include "ui/icons.h"
#include "ui/input.h"
#include "ui/texts.h"

using ZRReuse::ToolItem, ZRReuse::ToolKind;

namespace {

constexpr int kImageSize = 16, kListRows = 12;

QIcon IconOf(const platform::Bitmap& picture) {
  const QImage image(reinterpret_cast<const uchar*>(picture.Row(0)), picture.Width(),
                     picture.Height(), QImage::Format_ARGB32_Premultiplied);
  return QPixmap::fromImage(image.copy());
}

QColor InkOn(const QColor& ground) {
  return ground.lightness() < 128 ? QColor(0xF4, 0xF4, 0xF4) : QColor(0x28, 0x28, 0x28);
}

// Limits only what the user types. The limit of QLineEdit would also cut what the engine shows.
class LengthValidator final : public QValidator {
 public:
  LengthValidator(int most, QLineEdit* edit) : QValidator(edit), most_(most), edit_(*edit) {
    connect(edit, &QLineEdit::textChanged, this, [this](auto& text) { shown_ = text.size(); });
  }
  State validate(QString& text, int&) const override {
    const bool isTooLong = text.size() > std::max(most_, shown_) && edit_.isModified();
    return isTooLong ? Invalid : Acceptable;
  }

 private:
  const qsizetype most_;
  const QLineEdit& edit_;
  qsizetype shown_ = 0;
};

// Who clicks into a box wants to type another value, so the click that brings the focus selects the
// old one.
class ValueEdit final : public QLineEdit {
 protected:
  void focusInEvent(QFocusEvent* event) override {
    isEntered_ = event->reason() == Qt::MouseFocusReason;
    QLineEdit::focusInEvent(event);
  }
  void mouseReleaseEvent(QMouseEvent* event) override {
    QLineEdit::mouseReleaseEvent(event);
    const bool isLeft = event->button() == Qt::LeftButton;
    if (std::exchange(isEntered_, false) && isLeft && !hasSelectedText()) selectAll();
  }

 private:
  bool isEntered_ = false;
};

// The list opens at the choice that the typed text begins.
class ChoiceBox final : public QComboBox {
 public:
  void showPopup() override {
    QComboBox::showPopup();
    if (isEditable()) view()->setCurrentIndex(model()->index(FindTyped(), modelColumn()));
  }

 private:
  int FindTyped() const {
    const QString typed = currentText();
    if (const int same = findText(typed, Qt::MatchExactly | Qt::MatchCaseSensitive); same >= 0) {
      return same;
    }
    int match = 0;
    for (int i = 0; i < count() && !typed.isEmpty(); ++i) {
      if (itemText(i).startsWith(typed, Qt::CaseInsensitive)) match = i;
    }
    return match;
  }
};

}  // namespace

ToolbarWidget::ToolbarWidget(std::shared_ptr<WindowFamily> family, QWidget& parent,
                             ZRReuse::ToolbarHandler& handler)
    : QToolBar(&parent), family_(std::move(family)), handler_(handler) {
  setIconSize({kImageSize, kImageSize});
  setMovable(false);
  setContextMenuPolicy(Qt::PreventContextMenu);
  layout()->setContentsMargins(3, 3, 3, 3);
  layout()->setSpacing(2);
  resize(0, 0);
  show();
}

void ToolbarWidget::SetItems(const std::vector<ToolItem>& items, const QColor& ground) {
  // One of the old items may be in the middle of its click, so they are deleted later.
  items_.clear();
  if (isAncestorOf(QApplication::focusWidget()) && family_->Frame)
    family_->Frame->Window().SetFocus();
  for (QAction* action : actions()) {
    if (QWidget* old = widgetForAction(action)) old->setObjectName({});
    removeAction(action);
    action->deleteLater();
  }
  // Unlike the usual picture on the button of the toolbar's menu, an arrow has that button's ink.
  if (auto* menu = findChild<QToolButton*>("qt_toolbar_ext_button")) {
    menu->setPalette(ground);
    menu->setArrowType(Qt::DownArrow);
  }
  for (const ToolItem& item : items) {
    QAction* action = nullptr;
    switch (item.Kind) {
      case ToolKind::Separator: addSeparator(); continue;
      case ToolKind::Button:
      case ToolKind::CheckButton: action = AddButton(item, ground); break;
      case ToolKind::CheckBox: action = addWidget(MakeCheckBox(item, InkOn(ground))); break;
      case ToolKind::EditBox: action = addWidget(MakeEditBox(item)); break;
      case ToolKind::ComboBox:
      case ToolKind::DropDownList: action = addWidget(MakeComboBox(item)); break;
    }
    items_[item.Id] = action;
    widgetForAction(action)->setObjectName(QString::number(item.Id));
    widgetForAction(action)->installEventFilter(this);
  }
}

QAction* ToolbarWidget::AddButton(const ToolItem& item, const QColor& ground) {
  // The text shows in the menu of a toolbar that is too narrow, and in place of a missing picture.
  QAction* const action = addAction(ToQt(item.Text).replace('&', "&&"));
  // In the colours of a dark desktop a pressed button would hide its glyph, which suits the
  // toolbar. A host's style sheet may give the buttons a ground of their own.
  QWidget* const button = widgetForAction(action);
  button->setPalette(ground);
  button->ensurePolished();
  const QColor own = button->palette().button().color();
  const QColor ink = InkOn(own.alpha() < 128 ? ground : own);
  action->setIcon(item.Picture ? IconOf(*item.Picture) : IconOf(item.Image, ink));
  action->setToolTip(PlainTooltip(item.Text));
  action->setCheckable(item.Kind == ToolKind::CheckButton);
  connect(action, &QAction::triggered, [this, action, id = item.Id](bool isChecked) {
    action->setChecked(!isChecked);
    Run([&] { handler_.OnCommand(id); });
  });
  return action;
}

QWidget* ToolbarWidget::MakeCheckBox(const ToolItem& item, const QColor& ink) {
  auto* const box = new QCheckBox(ToQt(item.Text));
  QPalette colors = box->palette();
  for (const auto group : {QPalette::Active, QPalette::Inactive}) {
    colors.setColor(group, QPalette::WindowText, ink);
  }
  box->setPalette(colors);
  box->setFocusPolicy(Qt::TabFocus);
  connect(box, &QCheckBox::clicked, [this, box, id = item.Id](bool isChecked) {
    box->setChecked(!isChecked);
    Run([&] { handler_.OnCommand(id); });
  });
  return box;
}

// The width is measured with an "x". Qt's average character is a Chinese one in fonts that have
// those.
int ToolbarWidget::WidthOf(const ToolItem& item) const {
  return item.Characters * fontMetrics().horizontalAdvance('x') + 10;
}

QWidget* ToolbarWidget::MakeEditBox(const ToolItem& item) {
  auto* const edit = new ValueEdit;
  edit->setFixedWidth(WidthOf(item));
  if (item.MaxLength > 0) edit->setValidator(new LengthValidator(item.MaxLength, edit));
  return edit;
}

QWidget* ToolbarWidget::MakeComboBox(const ToolItem& item) {
  auto* const box = new ChoiceBox;
  box->setMaxVisibleItems(std::max<int>(kListRows, std::min<int>(item.Choices.size(), 20)));
  for (const std::u16string& choice : item.Choices) box->addItem(ToQt(choice));
  if (item.Kind == ToolKind::ComboBox) {
    box->setEditable(true);
    box->setLineEdit(new ValueEdit);
    box->setInsertPolicy(QComboBox::NoInsert);
    box->setCompleter(nullptr);
    if (item.MaxLength > 0) box->setValidator(new LengthValidator(item.MaxLength, box->lineEdit()));
  }
  box->setCurrentIndex(-1);
  box->setFixedWidth(std::max(WidthOf(item), box->sizeHint().width()));
  box->setFocusPolicy(item.Kind == ToolKind::ComboBox ? Qt::StrongFocus : Qt::TabFocus);
  connect(box, &QComboBox::activated, [this, box, id = item.Id](int index) {
    if (box->lineEdit()) box->lineEdit()->setModified(false);
    Run([&] { handler_.OnBoxChoice(id, index); });
  });
  return box;
}

QAction* ToolbarWidget::ActionOf(std::int32_t id) const {
  const auto item = items_.find(id);
  return item == items_.end() ? nullptr : item->second;
}

QWidget* ToolbarWidget::WidgetOf(std::int32_t id) const { return widgetForAction(ActionOf(id)); }

QLineEdit* ToolbarWidget::EditOf(std::int32_t id) const {
  auto* const box = qobject_cast<QComboBox*>(WidgetOf(id));
  return box ? box->lineEdit() : qobject_cast<QLineEdit*>(WidgetOf(id));
}

// The signals are blocked once the engine has let go of this toolbar.
void ToolbarWidget::Run(const std::function<void()>& call) {
  if (!signalsBlocked()) family_->Run(call);
}

void ToolbarWidget::ReportInput(std::int32_t id, bool isByEnter) {
  QLineEdit* const edit = EditOf(id);
  const ZRReuse::BoxInput input{edit->text().toStdU16String(), edit->isModified(), isByEnter};
  edit->setModified(false);
  Run([&] { handler_.OnBoxInput(id, input); });
}

// A combo box that the user can type in keeps the focus after a choice. These keys then go on
// scrolling, and don't choose something else.
bool ToolbarWidget::ScrollByKey(const QKeyEvent& press) {
  const std::int32_t shift = ShiftStatesOf(press), key = VirtualKeyOf(press);
  const bool scrolls = key == ZRReuse::VK_PRIOR || key == ZRReuse::VK_NEXT ||
                       key == ZRReuse::VK_UP || key == ZRReuse::VK_DOWN;
  if (!scrolls || shift & zrssAlt) return false;
  Run([&] { family_->Frame->OnKeyDown(shift, key); });
  return true;
}

// Enter and the loss of the focus are the only ways in which typed text reaches the engine. A
// combo box would otherwise also report Enter as a choice.
bool ToolbarWidget::eventFilter(QObject* watched, QEvent* event) {
  if (event->type() == QEvent::Wheel) {
    family_->TurnWheel(static_cast<QWheelEvent&>(*event));
    return true;
  }
  const bool isKey = event->type() == QEvent::KeyPress;
  if (!isKey && event->type() != QEvent::FocusOut) return false;
  const std::int32_t id = watched->objectName().toInt();
  if (WidgetOf(id) != watched || !EditOf(id)) return false;
  if (isKey) {
    const auto& press = static_cast<QKeyEvent&>(*event);
    if (qobject_cast<QComboBox*>(watched) && ScrollByKey(press)) return true;
    const int key = press.key();
    if (key != Qt::Key_Return && key != Qt::Key_Enter) return false;
    ReportInput(id, true);
    return true;
  }
  // A list that opens takes the focus from its box too, but for no such reason.
  const auto* const box = qobject_cast<QComboBox*>(watched);
  const bool opensList = box && box->view()->isVisible();
  const QPointer<QObject> alive(watched);
  if (static_cast<QFocusEvent&>(*event).reason() != Qt::PopupFocusReason && !opensList) {
    ReportInput(id, false);
  }
  return !alive;
}
