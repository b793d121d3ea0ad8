/*
 * Builds a tree of Qt layouts and widgets from a form once, in the constructor, and from then on
 * only refreshes what stands in it. MakeWidget records each widget beside its item in shown_, and
 * Update walks that list to bring content, state and focus over from the form. A user's edit goes
 * the other way: the field's callback reaches Change, which writes the item, and Command, which
 * hands the id to the form through the runner and then calls Update. The items are held by
 * reference, so they must not move or die before Detach is called.
 */
#include "ui/FormWidget.h"

#include <QApplication>
#include <QBoxLayout>
#include <QGridLayout>
#include <QGroupBox>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>

#include "Reuse/Model/ScopedValue.h"
#include "ui/texts.h"

using ZRReuse::FormItem, ZRReuse::FormKind;

namespace {

bool IsLayout(const FormItem& item) {
  return item.Kind == FormKind::Column || item.Kind == FormKind::Row ||
         item.Kind == FormKind::Fields;
}

// On desktops where Enter presses buttons, such as GNOME, Qt's groups, boxes and lists would keep
// that key from the dialog.
class EnterForDialog final : public QObject {
 public:
  // The field becomes the filter's parent and deletes it, so MakeWidget need not keep the pointer.
  explicit EnterForDialog(QWidget* field) : QObject(field) { field->installEventFilter(this); }

 private:
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() != QEvent::KeyPress) return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    if (key != Qt::Key_Return && key != Qt::Key_Enter) return false;
    // Returning true keeps the key from the field itself, while ignoring the event makes Qt offer
    // it to the parent widgets in turn, up to the dialog.
    event->ignore();
    return true;
  }
};

bool KeepsEnter(FormKind kind) {
  return kind == FormKind::Group || kind == FormKind::CheckBox || kind == FormKind::RadioButton ||
         kind == FormKind::DropDownList || kind == FormKind::ComboBox;
}

}  // namespace

FormWidget::FormWidget(ZRReuse::Form& form, Runner run, QWidget* parent)
    : QWidget(parent), form_(&form), run_(std::move(run)) {
  auto* const layout = new QVBoxLayout(this);
  AddTo(*layout, form.Content);
  layout->addStretch();
  if (!form.Buttons.empty()) {
    auto* const buttons = new QHBoxLayout;
    for (FormItem& button : form.Buttons) {
      // Buttons listed before OK stay at the left; the stretch pushes OK and those after it to the
      // right.
      if (button.Id == ZRReuse::IDOK) buttons->addStretch();
      AddTo(*buttons, button);
    }
    layout->addSpacing(4);
    layout->addLayout(buttons);
  }
  // Qt can only chain widgets of the same window, so this waits until the layouts have been added
  // and have given the widgets their parent. Widgets without focus are skipped: for a field, a
  // label and a second field, the two fields are linked directly.
  QWidget* previous = nullptr;
  for (const Shown& shown : shown_) {
    if (shown.field.Widget->focusPolicy() == Qt::NoFocus) continue;
    if (previous) setTabOrder(previous, shown.field.Widget);
    previous = shown.field.Widget;
  }
  // OnResult is still empty here, so this first pass closes nothing, even if the form already has
  // a result.
  Update();
}

void FormWidget::AddTo(QBoxLayout& layout, FormItem& item) {
  if (item.Kind == FormKind::Space) {
    // A space parts its neighbours even where no room is left.
    layout.addSpacing(12);
    return layout.addStretch(1);
  }
  if (IsLayout(item)) return layout.addLayout(MakeLayout(item));
  QWidget* const widget = MakeWidget(item);
  // A button leaves the room of its row to the fields beside it.
  if (item.Kind == FormKind::Button && layout.direction() == QBoxLayout::LeftToRight) {
    widget->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
  }
  layout.addWidget(widget);
}

// AddTo and this method call each other for nested items. A group comes here from MakeWidget and
// is laid out like a column. The layout has no parent yet; the caller must install it.
QLayout* FormWidget::MakeLayout(FormItem& item) {
  if (item.Kind == FormKind::Fields) return MakeFields(item);
  auto* const layout = new QBoxLayout(item.Kind == FormKind::Row ? QBoxLayout::LeftToRight
                                                                 : QBoxLayout::TopToBottom);
  for (FormItem& inner : item.Items) AddTo(*layout, inner);
  // A group that stands beside a higher one keeps its items at its top.
  if (item.Kind == FormKind::Group) layout->addStretch();
  return layout;
}

// The items fill two columns by turns: item 0 goes to row 0, column 0, and item 5 to row 2, column
// 1. The second column takes the spare width.
QLayout* FormWidget::MakeFields(FormItem& item) {
  auto* const table = new QGridLayout;
  table->setColumnStretch(1, 1);
  for (int i = 0; i < static_cast<int>(item.Items.size()); ++i) {
    FormItem& inner = item.Items[i];
    // With an alignment Qt gives the widget no more than its preferred width; without one it fills
    // the cell.
    const bool keepsWidth = inner.Characters > 0 || inner.Kind == FormKind::ColorButton;
    if (IsLayout(inner)) {
      table->addLayout(MakeLayout(inner), i / 2, i % 2);
    } else {
      table->addWidget(MakeWidget(inner), i / 2, i % 2,
                       keepsWidth ? Qt::AlignLeft : Qt::Alignment());
    }
  }
  return table;
}

QWidget* FormWidget::MakeWidget(FormItem& item) {
  FormField field;
  if (item.Kind == FormKind::Group) {
    // The inner items are made before the group is recorded, so they precede it in shown_.
    auto* const group = new QGroupBox;
    group->setLayout(MakeLayout(item));
    field = {group, [group, &item] { group->setTitle(ToQt(item.Text)); }};
  } else {
    field = MakeFormField(item, [this, id = item.Id](const auto& write) { Change(id, write); });
  }
  if (KeepsEnter(item.Kind)) new EnterForDialog(field.Widget);
  // Only a label that marks a key is tied to a field. Other labels may show data with a "&" in it.
  if (lastLabel_ && item.Kind != FormKind::Label) lastLabel_->setBuddy(field.Widget);
  const bool hasKey = item.Id == 0 && item.Text.find(u'&') != std::u16string::npos;
  // The tie reaches only the very next widget, for each call sets this anew. A label "&Name"
  // followed by an edit field leads to that field, but a second label between them replaces or
  // clears it. The cast gives null for a button or box whose own text marks a key.
  lastLabel_ = hasKey ? qobject_cast<QLabel*>(field.Widget) : nullptr;
  if (item.Id) field.Widget->setObjectName(QString::number(item.Id));
  shown_.push_back({item, field});
  return field.Widget;
}

void FormWidget::Update() {
  if (!form_) return;
  // A change signal that Show sets off in a widget would come back as if the user had made the
  // change. While this flag is set, Change drops it.
  const ZRReuse::ScopedValue updating(isUpdating_, true);
  // The requests for focus and for a beep are cleared as they are read, so each is met once and a
  // later Update leaves the focus where the user has put it.
  const std::int32_t focusId = std::exchange(form_->FocusId, 0);
  for (const auto& [item, field] : shown_) {
    field.Show();
    field.Widget->setEnabled(item.IsEnabled);
    if (!focusId || item.Id != focusId) continue;
    field.Widget->setFocus();
    if (auto* edit = qobject_cast<QLineEdit*>(field.Widget)) edit->selectAll();
  }
  if (std::exchange(form_->WantsBeep, false)) QApplication::beep();
  if (form_->Result && OnResult) OnResult();
}

void FormWidget::Change(std::int32_t id, const std::function<void()>& write) {
  if (!form_ || isUpdating_) return;
  // The item is written first, so the form's command already finds the new value.
  write();
  Command(id);
}

void FormWidget::Command(std::int32_t id) {
  if (!form_) return;
  const QPointer<FormWidget> alive(this);
  // The runner is copied, for the command may end this widget.
  const Runner run = run_;
  run([&] { form_->Command(id); });
  // The command may also have detached the form, which Update checks for itself.
  if (alive) Update();
}
