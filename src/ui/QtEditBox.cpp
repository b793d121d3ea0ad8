#include "ui/QtEditBox.h"

#include <QKeyEvent>
#include <QPlainTextEdit>
#include <QTextBlock>
#include <QtMath>

#include "ui/QtWindow.h"
#include "ui/texts.h"

namespace {

class EditWidget final : public QPlainTextEdit {
 public:
  EditWidget(std::shared_ptr<WindowFamily> family, QWidget& parent, ZRReuse::EditHandler handler)
      : QPlainTextEdit(&parent), family_(std::move(family)), handler_(std::move(handler)) {
    setObjectName("quick editor");
    setStyleSheet("QPlainTextEdit { border: 1px solid palette(highlight) }");
    document()->setDocumentMargin(1);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    resize(0, 0);
    show();
  }

  // Chinese characters come from another font, which may need more room than the widget's own.
  int GetLineHeight() const {
    const QTextBlock block = document()->firstBlock();
    blockBoundingRect(block);  // This lays out the text.
    const QTextLine line = block.layout()->lineAt(0);
    return std::max(fontMetrics().height(), line.isValid() ? qCeil(line.height()) : 0);
  }

 private:
  // The signals are blocked once the engine has let go of this box.
  void End(bool commits) {
    if (!signalsBlocked()) family_->Run([handler = handler_, commits] { handler(commits); });
  }

  void keyPressEvent(QKeyEvent* event) override {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isEnter && event->modifiers() & (Qt::ShiftModifier | Qt::ControlModifier)) {
      insertPlainText("\n");
    } else if (isEnter || event->key() == Qt::Key_Escape) {
      End(isEnter);
    } else {
      QPlainTextEdit::keyPressEvent(event);
    }
  }

  void focusOutEvent(QFocusEvent* event) override {
    QPlainTextEdit::focusOutEvent(event);
    if (event->reason() != Qt::PopupFocusReason) End(true);
  }

  void wheelEvent(QWheelEvent* event) override { family_->TurnWheel(*event); }

  const std::shared_ptr<WindowFamily> family_;
  const ZRReuse::EditHandler handler_;
};

class QtEditBox final : public QtWindow<ZRReuse::EditBox, EditWidget> {
 public:
  using QtWindow::QtWindow;

  // On a page that is zoomed out the box is still high enough for a line. Otherwise Qt would scroll
  // the line out of sight.
  void SetRect(const platform::Rect& rect) override {
    if (!Exists()) return;
    QRect place = ToQt(rect);
    const int lacking = widget_->GetLineHeight() + 4 - place.height();
    if (lacking > 0 && !place.isEmpty()) place.adjust(0, -lacking / 2, 0, (lacking + 1) / 2);
    widget_->setGeometry(place);
  }

  void SetText(std::u16string_view text) override {
    if (!Exists()) return;
    widget_->setPlainText(ToQt(text));
    widget_->document()->setModified(false);
  }

  // The plain text of Qt would have ordinary blanks in place of those that don't break.
  std::u16string GetText() const override {
    if (!Exists()) return {};
    QString text = widget_->document()->toRawText();
    return text.replace(QChar::ParagraphSeparator, '\n').toStdU16String();
  }

  bool IsModified() const override { return Exists() && widget_->document()->isModified(); }
};

}  // namespace

std::unique_ptr<ZRReuse::EditBox> CreateQtEditBox(std::shared_ptr<WindowFamily> family,
                                                  QWidget& parent, ZRReuse::EditHandler handler) {
  auto* const widget = new EditWidget(family, parent, std::move(handler));
  return std::make_unique<QtEditBox>(std::move(family), widget);
}
