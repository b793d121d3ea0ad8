/*
 * Shows a list whose texts are not stored but fetched by row whenever Qt needs them. SetEntries
 * passes a count and a text function to the model, which the view reads. A change of selection and
 * a click both end in Choose, which queues the report and then runs the handler through the
 * family. The text function must stay usable until the entries are replaced or the box is
 * destroyed.
 */
#include "ui/QtListBox.h"

#include <QAbstractListModel>
#include <QHelpEvent>
#include <QListView>
#include <QToolTip>

#include "ui/QtWindow.h"
#include "ui/texts.h"

namespace {

using TextOfEntry = ZRReuse::ListBox::TextOfEntry;

class Entries final : public QAbstractListModel {
 public:
  using QAbstractListModel::QAbstractListModel;

  // The count and the function change together inside the reset, so the view never asks the old
  // function for a row of the new list. The reset also clears the view's selection.
  void Set(int count, TextOfEntry textOf) {
    beginResetModel();
    count_ = count;
    textOf_ = std::move(textOf);
    endResetModel();
  }

 private:
  // Entries have no children, so only the invisible root has rows.
  int rowCount(const QModelIndex& parent) const override { return parent.isValid() ? 0 : count_; }
  QVariant data(const QModelIndex& index, int role) const override {
    if (role != Qt::DisplayRole || !index.isValid()) return {};
    // Each entry stays on one line: "A\r\nB" becomes "A B".
    return ToQt(textOf_(index.row())).remove('\r').replace('\n', ' ');
  }

  int count_ = 0;
  TextOfEntry textOf_;
};

class ListWidget final : public QListView {
 public:
  ListWidget(std::shared_ptr<WindowFamily> family, QWidget& parent, ZRReuse::ListHandler handler)
      : QListView(&parent), family_(std::move(family)), handler_(std::move(handler)) {
    constexpr int kTextPixels = 16;
    QFont larger = font();
    larger.setPixelSize(kTextPixels);
    setFont(larger);
    setObjectName("list");
    setModel(Model);
    // Qt measures one entry and takes its size for the others, which spares it fetching every text
    // for the layout.
    setUniformItemSizes(true);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setContextMenuPolicy(Qt::PreventContextMenu);
    // A click on the entry that is chosen already leads back to its place.
    connect(this, &QListView::clicked, [this](const QModelIndex& index) { Choose(index.row()); });
    resize(0, 0);
    show();
  }

  // This initializer runs after the base is built and before the constructor's body, which needs
  // the model.
  Entries* const Model = new Entries(this);

 private:
  void selectionChanged(const QItemSelection& chosen, const QItemSelection& former) override {
    QListView::selectionChanged(chosen, former);
    // Only newly chosen entries are reported; clearing the selection is not. A click on another
    // entry changes the selection and is then also a click, so the handler can get the same index
    // twice.
    if (!chosen.isEmpty()) Choose(chosen.first().top());
  }

  // An entry that the list is too narrow for shows all of its text under the pointer.
  bool viewportEvent(QEvent* event) override {
    if (event->type() != QEvent::ToolTip) return QListView::viewportEvent(event);
    const auto& help = static_cast<QHelpEvent&>(*event);
    const QModelIndex entry = indexAt(help.pos());
    const QString text = entry.data().toString();
    // In an entry 180 pixels wide the limit is 176: a text of 177 pixels counts as cut, one of 176
    // does not. For a text that fits, the empty string hides a tooltip still showing from another
    // entry.
    const bool isCut = fontMetrics().horizontalAdvance(text) > visualRect(entry).width() - 4;
    QToolTip::showText(help.globalPos(),
                       isCut ? PlainTooltip(text.trimmed().toStdU16String()) : QString(), this);
    return true;
  }

  // A handler may replace the entries or end the window, which Qt can't bear in the middle of
  // changing its selection.
  void Choose(int index) {
    const auto report = [this, index] {
      // The signals are checked when the report is delivered, not when it is queued, so a box that
      // was let go in between stays silent. The handler is copied because running it may destroy
      // this widget.
      if (!signalsBlocked()) family_->Run([handler = handler_, index] { handler(index); });
    };
    QMetaObject::invokeMethod(this, report, Qt::QueuedConnection);
  }

  const std::shared_ptr<WindowFamily> family_;
  const ZRReuse::ListHandler handler_;
};

class QtListBox final : public QtWindow<ZRReuse::ListBox, ListWidget> {
 public:
  using QtWindow::QtWindow;
  // This drops the text function, so no later repaint can call into what it refers to.
  ~QtListBox() override { SetEntries(0, {}); }

  void SetEntries(std::int32_t count, TextOfEntry textOf) override {
    if (widget_) widget_->Model->Set(count, std::move(textOf));
  }
};

}  // namespace

std::unique_ptr<ZRReuse::ListBox> CreateQtListBox(std::shared_ptr<WindowFamily> family,
                                                  QWidget& parent, ZRReuse::ListHandler handler) {
  // The widget takes a copy of the family, so it must be made before the family is moved into the
  // box.
  auto* const widget = new ListWidget(family, parent, std::move(handler));
  return std::make_unique<QtListBox>(std::move(family), widget);
}
