/*
 * Passes the engine's calls for a toolbar on to a ToolbarWidget, which finds an item by its id.
 * Each call looks its item up afresh, so an unknown id, or a toolbar that has gone, changes
 * nothing and reads as an empty value or -1. Buttons are switched through their action, while
 * boxes are checked, filled and read through their own widget.
 */
#include "ui/QtToolbar.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLayout>
#include <QLineEdit>

#include "ui/QtWindow.h"
#include "ui/ToolbarWidget.h"
#include "ui/texts.h"

namespace {

class QtToolbar final : public QtWindow<ZRReuse::Toolbar, ToolbarWidget> {
 public:
  using QtWindow::QtWindow;

  void SetItems(const std::vector<ZRReuse::ToolItem>& items, std::uint32_t ground) override {
    if (Exists()) widget_->SetItems(items, ToQtColor(ground));
  }

  std::int32_t GetHeight() const override { return Exists() ? widget_->sizeHint().height() : 0; }

  // An item that has no room stands in the menu at the toolbar's end.
  platform::Rect GetItemRect(std::int32_t id) const override {
    const QWidget* const item = Find<QWidget>(id);
    if (!item) return {};
    // A layout that is still pending would leave the items at their old places.
    widget_->layout()->activate();
    const int height = widget_->height();
    // In a toolbar 300 wide and 28 high, a hidden item gives the square that starts at x = 272.
    const QRect place =
        item->isHidden() ? QRect(widget_->width() - height, 0, height, height) : item->geometry();
    return FromQt(place.translated(widget_->pos()));
  }

  void EnableAll(bool isEnabled) override {
    if (Exists()) widget_->setEnabled(isEnabled);
  }

  void Enable(std::int32_t id, bool isEnabled) override {
    QWidget* const item = Find<QWidget>(id);
    if (!item) return;
    // Qt would hand the focus to whichever widget comes next.
    if (!isEnabled && item->hasFocus()) widget_->parentWidget()->setFocus();
    // Moving the focus can make a box report its input, and the handler may then replace the
    // items. So the item is looked up again.
    if (Find<QWidget>(id)) widget_->ActionOf(id)->setEnabled(isEnabled);
  }

  void SetChecked(std::int32_t id, bool isChecked) override {
    if (auto* box = Find<QCheckBox>(id)) return box->setChecked(isChecked);
    if (Find<QWidget>(id)) widget_->ActionOf(id)->setChecked(isChecked);
  }

  void SetText(std::int32_t id, std::u16string_view text) override {
    // A text that is not in the list gives index -1, so no choice remains. A box with an edit
    // still shows that text through the next line.
    if (auto* box = Find<QComboBox>(id)) box->setCurrentIndex(box->findText(ToQt(text)));
    if (auto* edit = EditOf(id)) edit->setText(ToQt(text));
  }

  std::u16string GetText(std::int32_t id) const override {
    const QLineEdit* const edit = EditOf(id);
    return edit ? edit->text().toStdU16String() : std::u16string();
  }

  void SetChoice(std::int32_t id, std::int32_t index) override {
    auto* const box = Find<QComboBox>(id);
    if (!box) return;
    box->setCurrentIndex(index);
    // Setting the text also clears the edit's modified mark, so typed text no longer counts as the
    // user's. Index -1 leaves the edit empty.
    if (box->lineEdit()) box->lineEdit()->setText(box->itemText(index));
  }

  std::int32_t GetChoice(std::int32_t id) const override {
    const auto* const box = Find<QComboBox>(id);
    return box ? box->currentIndex() : -1;
  }

 private:
  template <class Widget>
  Widget* Find(std::int32_t id) const {
    // The cast also gives null for an item of another kind.
    return Exists() ? qobject_cast<Widget*>(widget_->WidgetOf(id)) : nullptr;
  }
  QLineEdit* EditOf(std::int32_t id) const { return Exists() ? widget_->EditOf(id) : nullptr; }
};

}  // namespace

std::unique_ptr<ZRReuse::Toolbar> CreateQtToolbar(std::shared_ptr<WindowFamily> family,
                                                  QWidget& parent,
                                                  ZRReuse::ToolbarHandler& handler) {
  // The widget gets a copy of the family, because the next line moves it into the handle.
  auto* const widget = new ToolbarWidget(family, parent, handler);
  return std::make_unique<QtToolbar>(std::move(family), widget);
}
