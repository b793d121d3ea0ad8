/*
 * Makes the widget for one item of a form, together with a function that brings the widget up to
 * date from the item. In the other direction, the widget's signals pass a small step to the
 * caller's changed, and that step writes the new state into the item. The functions and signal
 * handlers keep references to the item, so it must outlive the widget and stay at its address.
 * Signals for changed texts, indexes and tree rows also fire when the update function sets them,
 * so changed can be called during an update.
 */
#include "ui/FormFields.h"

#include <QCheckBox>
#include <QColorDialog>
#include <QComboBox>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPainter>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QRegularExpression>
#include <QTreeWidget>
#include <QValidator>

#include "Reuse/Draw/ColorNames.h"
#include "ui/geometry.h"
#include "ui/painting.h"
#include "ui/texts.h"

namespace {

using ZRReuse::FormItem, ZRReuse::FormKind;

// Measures in digits of the widget's own font: with digits 7 pixels wide, 3 characters take 3 * 7
// + 12 = 33 pixels.
int WidthOfCharacters(const QWidget& widget, int count) {
  return count * widget.fontMetrics().horizontalAdvance('0') + 12;
}

FormField MakeLabel(const FormItem& item) {
  auto* const label = new QLabel;
  // Left to itself, Qt would guess the format and could show a text with tags as rich text.
  label->setTextFormat(Qt::PlainText);
  return {label, [label, &item] { label->setText(ToQt(item.Text)); }};
}

// Many keyboards have a comma where others have the decimal point. In a whole number either of them
// can only part thousands.
class NumberValidator final : public QValidator {
 public:
  NumberValidator(FormKind kind, QObject* parent) : QValidator(parent), kind_(kind) {}

  // Changes the text before it judges it, so a typed or pasted separator is converted or dropped
  // rather than refused. An empty text and a lone "-" are acceptable, since they occur while a
  // number is being typed; whoever reads the item must expect them.
  State validate(QString& text, int& cursor) const override {
    static const QRegularExpression separators("[.,]"), number("^[-+0-9]*\\.?[0-9]*$");
    if (kind_ == FormKind::LengthEdit) {
      text.replace(',', '.');
    } else {
      // The cursor moves back by the separators before it, which must be counted before they are
      // removed: "1,234" with the cursor at 5 becomes "1234" with the cursor at 4.
      cursor -= text.first(cursor).count(separators);
      text.remove(separators);
    }
    return number.match(text).hasMatch() ? Acceptable : Invalid;
  }

 private:
  const FormKind kind_;
};

FormField MakeEdit(FormItem& item, const FieldChange& changed) {
  auto* const edit = new QLineEdit;
  // Without a positive length, Qt's own limit stays.
  if (item.MaxLength > 0) edit->setMaxLength(item.MaxLength);
  if (item.Characters > 0) {
    edit->setFixedWidth(WidthOfCharacters(*edit, item.Characters));
  } else {
    // Most paths show whole, but a long one doesn't widen its dialog for ever.
    const int textWidth = edit->fontMetrics().horizontalAdvance(ToQt(item.Text)) + 16;
    // With digits 7 pixels wide the limits are 180 and 404: a text that needs 316 gets just that,
    // and one that needs 600 gets 404. The width is settled here once and doesn't follow later
    // texts.
    edit->setMinimumWidth(
        std::clamp(textWidth, WidthOfCharacters(*edit, 24), WidthOfCharacters(*edit, 56)));
  }
  if (item.Kind != FormKind::Edit) edit->setValidator(new NumberValidator(item.Kind, edit));
  QObject::connect(edit, &QLineEdit::textChanged, [&item, changed](const QString& text) {
    changed([&] { item.Text = text.toStdU16String(); });
  });
  return {edit, [edit, &item] {
            // Setting even the same text would send the cursor to the end while the user is typing
            // in the middle.
            if (edit->text() != ToQt(item.Text)) edit->setText(ToQt(item.Text));
            edit->setReadOnly(item.IsReadOnly);
            // A fresh palette sets no colours of its own, so a field that can be written again
            // returns to the usual background.
            QPalette colors;
            if (item.IsReadOnly) colors.setBrush(QPalette::Base, colors.window());
            edit->setPalette(colors);
          }};
}

// Of its own accord Qt's edit would be nearly as high as wide.
class LetterEdit final : public QPlainTextEdit {
  QSize sizeHint() const override {
    return {WidthOfCharacters(*this, 56), 8 * fontMetrics().lineSpacing()};
  }
};

FormField MakeMultiLineEdit(FormItem& item, const FieldChange& changed) {
  auto* const edit = new LetterEdit;
  edit->setTabChangesFocus(true);
  QObject::connect(edit, &QPlainTextEdit::textChanged, [edit, &item, changed] {
    changed([&] { item.Text = edit->toPlainText().toStdU16String(); });
  });
  return {edit, [edit, &item] {
            // The edit gives its lines back with "\n" alone. Compared with "\r\n", the texts would
            // differ at every update, and each time the cursor and the undo steps would be lost.
            const QString text = ToQt(item.Text).replace("\r\n", "\n");
            if (edit->toPlainText() != text) edit->setPlainText(text);
          }};
}

FormField MakeButton(QAbstractButton* button, FormItem& item, const FieldChange& changed) {
  // Unlike toggled, this signal comes only from a click and not from setChecked below. A push
  // button isn't checkable: it reports false, and its click counts only as a call of changed.
  QObject::connect(button, &QAbstractButton::clicked, [&item, changed](bool isChecked) {
    changed([&] { item.IsChecked = isChecked; });
  });
  return {button, [button, &item] {
            button->setText(ToQt(item.Text));
            button->setChecked(item.IsChecked);
          }};
}

QPushButton* MakePushButton(const FormItem& item) {
  auto* const button = new QPushButton;
  // In a dialog, Qt would let any focused push button take the Enter key; here only OK and Cancel
  // may.
  button->setAutoDefault(item.Id == ZRReuse::IDOK || item.Id == ZRReuse::IDCANCEL);
  button->setDefault(item.Id == ZRReuse::IDOK);
  if (item.Text == u"...") button->setFixedWidth(WidthOfCharacters(*button, 3));
  return button;
}

FormField MakeList(FormItem& item, const FieldChange& changed) {
  auto* const list = new QComboBox;
  list->setMaxVisibleItems(item.ListRows);
  // Without this some styles ignore the limit.
  list->setStyleSheet("combobox-popup: 0");
  list->setSizeAdjustPolicy(QComboBox::AdjustToContents);
  if (item.Kind == FormKind::ComboBox) {
    list->setEditable(true);
    // The rows must stay those of item.Choices, so Enter doesn't add the typed text to them.
    // Without a completer, typing isn't extended to a similar choice either.
    list->setInsertPolicy(QComboBox::NoInsert);
    list->setCompleter(nullptr);
    QObject::connect(list, &QComboBox::editTextChanged, [&item, changed](const QString& text) {
      changed([&] { item.Text = text.toStdU16String(); });
    });
  } else {
    QObject::connect(list, &QComboBox::currentIndexChanged, [list, &item, changed] {
      changed([&] { item.Value = list->currentData().toInt(); });
    });
  }
  return {list, [list, &item, shown = std::vector<ZRReuse::FormChoice>()]() mutable {
            // The rows are rebuilt only when the choices differ from those last shown, which this
            // function keeps for itself between calls.
            if (shown != item.Choices) {
              shown = item.Choices;
              list->clear();
              for (const auto& [text, value] : shown) list->addItem(ToQt(text), value);
            }
            if (!list->isEditable()) {
              // No row is selected without a value, and none either when the value isn't among the
              // choices, as findData then answers -1.
              list->setCurrentIndex(item.Value ? list->findData(*item.Value) : -1);
            } else if (list->currentText() != ToQt(item.Text)) {
              list->setEditText(ToQt(item.Text));
            }
          }};
}

FormField MakeColorButton(FormItem& item, const FieldChange& changed) {
  constexpr QSize kSwatch(40, 14);
  auto* const button = new QPushButton("...");
  button->setAutoDefault(false);
  button->setIconSize(kSwatch);
  QObject::connect(button, &QPushButton::clicked, [button, &item, changed] {
    // The dialog lives below the button, so that it ends with the form.
    auto* const dialog = new QColorDialog(button->property("color").value<QColor>(), button);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    // This comes only when the dialog is accepted, so cancelling leaves the item as it was.
    QObject::connect(dialog, &QColorDialog::colorSelected, [&item, changed](const QColor& color) {
      changed([&] { item.Value = static_cast<std::int32_t>(FromQt(color)); });
    });
    // Returns at once instead of running a loop of its own, which is why the dialog is on the heap
    // and deletes itself.
    dialog->open();
  });
  return {button, [button, &item, kSwatch] {
            const QColor color = ToQtColor(
                ZRReuse::ResolveSystemColor(static_cast<OLE_COLOR>(item.Value.value_or(0))));
            // Drawn at twice the size, 80 by 28, for sharp screens; the frame of 2 pixels is 1
            // wide at the icon's size.
            QImage swatch(kSwatch * 2, QImage::Format_RGB32);
            swatch.fill(Qt::darkGray);
            QPainter(&swatch).fillRect(swatch.rect().adjusted(2, 2, -2, -2), color);
            button->setIcon(QPixmap::fromImage(swatch));
            // The next click opens the dialog with this colour, already resolved from a system
            // colour.
            button->setProperty("color", color);
          }};
}

FormField MakeCheckTree(FormItem& item, const FieldChange& changed) {
  auto* const tree = new QTreeWidget;
  tree->setHeaderHidden(true);
  tree->setMinimumSize(WidthOfCharacters(*tree, 30), 16 * tree->fontMetrics().height());
  std::vector<QTreeWidgetItem*> rows, path;
  for (const ZRReuse::FormNode& node : item.Nodes) {
    // The path holds the last row of each level above the node. For levels 0, 1, 1, 0 it is cut to
    // 0, 1, 1 and 0 entries, so the middle two rows go below the first and the last one is at the
    // top again. A level that skips one hangs below the row before it.
    path.resize(std::min<std::size_t>(path.size(), node.Level));
    auto* const row = new QTreeWidgetItem(path.empty() ? tree->invisibleRootItem() : path.back());
    row->setText(0, ToQt(node.Text));
    // The row remembers its index in item.Nodes. Rows are made only here, so the nodes must keep
    // their number and order as long as the tree lives.
    row->setData(0, Qt::UserRole, static_cast<int>(rows.size()));
    rows.push_back(row);
    path.push_back(row);
  }
  // Connected after the rows are filled, as setting their texts and data would already fire this
  // signal.
  QObject::connect(tree, &QTreeWidget::itemChanged, [&item, changed](QTreeWidgetItem* row) {
    changed([&] {
      item.Value = row->data(0, Qt::UserRole).toInt();
      item.Nodes[*item.Value].IsChecked = row->checkState(0) == Qt::Checked;
    });
  });
  return {tree, [rows, &item] {
            for (std::size_t i = 0; i < rows.size(); ++i) {
              ZRReuse::FormNode& node = item.Nodes[i];
              rows[i]->setCheckState(0, node.IsChecked ? Qt::Checked : Qt::Unchecked);
              // A wish to expand or collapse is used up by the first update, so later ones leave
              // alone what the user has opened or closed.
              if (const auto wish = std::exchange(node.Expand, std::nullopt))
                rows[i]->setExpanded(*wish);
            }
          }};
}

class PictureWidget final : public QWidget {
 public:
  explicit PictureWidget(const FormItem& item) {
    // Taken once; a later change of PictureSize doesn't resize the widget.
    setFixedSize(item.PictureSize.width, item.PictureSize.height);
  }
  decltype(FormItem::Paint) Paint;

 private:
  void paintEvent(QPaintEvent* event) override {
    try {
      // Groups are tinted in some styles, and that shows through.
      PaintWithEngine(*this, event->rect(), Qt::transparent,
                      [this](auto& context, const auto&) { Paint(context, FromQt(rect())); });
      // The form works without its picture, and a message would make it paint again.
    } catch (...) {
    }
  }
};

FormField MakePicture(const FormItem& item) {
  auto* const picture = new PictureWidget(item);
  return {picture, [picture, &item] {
            picture->Paint = item.Paint;
            picture->update();
          }};
}

}  // namespace

// The widget has no parent yet, so the caller must place or delete it. It shows its state only
// after the returned function has run once. Labels and pictures never call changed, and a kind
// without a case of its own becomes a label.
FormField MakeFormField(FormItem& item, const FieldChange& changed) {
  switch (item.Kind) {
    case FormKind::Edit:
    case FormKind::NumericEdit:
    case FormKind::LengthEdit: return MakeEdit(item, changed);
    case FormKind::MultiLineEdit: return MakeMultiLineEdit(item, changed);
    case FormKind::CheckBox: return MakeButton(new QCheckBox, item, changed);
    case FormKind::RadioButton: return MakeButton(new QRadioButton, item, changed);
    case FormKind::Button: return MakeButton(MakePushButton(item), item, changed);
    case FormKind::DropDownList:
    case FormKind::ComboBox: return MakeList(item, changed);
    case FormKind::ColorButton: return MakeColorButton(item, changed);
    case FormKind::CheckTree: return MakeCheckTree(item, changed);
    case FormKind::Picture: return MakePicture(item);
    default: return MakeLabel(item);
  }
}
