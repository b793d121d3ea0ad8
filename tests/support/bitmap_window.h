// Windows without a toolkit, for tests of the viewer controls. A view keeps its pixels as a screen
// would: it paints only what was invalidated, so a missing invalidation shows as a wrong picture.
#pragma once

#include <algorithm>
#include <map>
#include <set>

#include "Reuse/Window/CZRWindowBase.h"
#include "platform/com/object.h"
#include "platform/graphics/device_context.h"
#include "support/recorded_messages.h"

struct StatedEditBox;
struct StatedListBox;

// What a frame and all windows inside of it share.
struct BitmapFamily {
  explicit BitmapFamily(platform::Object& control) : owner(&control) {}

  platform::WeakPtr<platform::Object> owner;
  const ZRReuse::BasicWindow* focus = nullptr;
  std::u16string tooltip, clipboard;
  std::vector<ZRReuse::MenuItem> menu;  // the one that was shown last
  std::int32_t menuChoice = 0;          // what the user chooses in the next one
  ZRReuse::Form* form = nullptr;        // the modeless one that was opened last
  StatedEditBox* editBox = nullptr;     // of these two, the one that was made last
  StatedListBox* listBox = nullptr;
};

template <class Handle>
class StatedWindow : public Handle {
 public:
  explicit StatedWindow(std::shared_ptr<BitmapFamily> shared) : family(std::move(shared)) {}

  bool Exists() const override { return exists; }
  platform::Rect GetRect() const override { return rect; }
  void SetRect(const platform::Rect& place) override { rect = place; }
  void Show(bool isShown) override { shown = isShown; }
  bool IsShown() const override { return exists && shown; }
  void SetFocus() override { family->focus = this; }
  bool HasFocus() const override { return family->focus == this; }

  const std::shared_ptr<BitmapFamily> family;
  platform::Rect rect;
  bool exists = true, shown = true;
};

struct StatedScrollBar final : StatedWindow<ZRReuse::ScrollBar> {
  using StatedWindow::StatedWindow;
  void SetState(std::int32_t lastPosition, std::int32_t pageSize, std::int32_t at) override {
    std::tie(last, page, position) = std::tuple(lastPosition, pageSize, at);
  }
  ZRReuse::ScrollHandler handler;
  std::int32_t last = 0, page = 0, position = 0;
};

struct StatedToolbar final : StatedWindow<ZRReuse::Toolbar> {
  static constexpr std::int32_t kHeight = 28;
  struct State {
    bool isEnabled = true, isChecked = false;
    std::u16string text;
    std::int32_t choice = -1;
  };

  using StatedWindow::StatedWindow;
  void SetItems(const std::vector<ZRReuse::ToolItem>& newItems, std::uint32_t) override {
    items = newItems;
    states.clear();
  }
  std::int32_t GetHeight() const override { return kHeight; }
  void EnableAll(bool enabled) override { isEnabled = enabled; }
  void Enable(std::int32_t id, bool enabled) override { states[id].isEnabled = enabled; }
  void SetChecked(std::int32_t id, bool checked) override { states[id].isChecked = checked; }
  void SetText(std::int32_t id, std::u16string_view text) override { states[id].text = text; }
  std::u16string GetText(std::int32_t id) const override { return states[id].text; }
  void SetChoice(std::int32_t id, std::int32_t index) override { states[id].choice = index; }
  std::int32_t GetChoice(std::int32_t id) const override { return states[id].choice; }

  std::vector<ZRReuse::ToolItem> items;
  mutable std::map<std::int32_t, State> states;
  bool isEnabled = true;
};

struct StatedEditBox final : StatedWindow<ZRReuse::EditBox> {
  using StatedWindow::StatedWindow;
  void SetText(std::u16string_view shown) override { text = shown, isModified = false; }
  std::u16string GetText() const override { return text; }
  bool IsModified() const override { return isModified; }

  // The user replaces the text, and may end with Enter (true) or Escape (false).
  void Type(std::u16string_view typed, std::optional<bool> commits = std::nullopt) {
    text = typed, isModified = true;
    if (commits) handler(*commits);
  }

  ZRReuse::EditHandler handler;
  std::u16string text;
  bool isModified = false;
};

struct StatedListBox final : StatedWindow<ZRReuse::ListBox> {
  using StatedWindow::StatedWindow;
  void SetEntries(std::int32_t entries, TextOfEntry text) override {
    count = entries, textOf = text;
  }
  ZRReuse::ListHandler handler;
  std::int32_t count = 0;
  TextOfEntry textOf;
};

struct StatedFormWindow final : ZRReuse::FormWindow {
  explicit StatedFormWindow(ZRReuse::Form& shown) : form(shown) { form.Result.reset(); }
  bool IsOpen() const override { return !form.Result; }
  QWidget* GetWidget() const override { return nullptr; }
  void Update() override {}
  ZRReuse::Form& form;
};

class BitmapWindow final : public StatedWindow<ZRReuse::ViewWindow> {
 public:
  using Rect = platform::Rect;

  BitmapWindow(std::shared_ptr<BitmapFamily> shared, ZRReuse::CZRWindowBase& windowHandler,
               BitmapWindow* parent)
      : StatedWindow(std::move(shared)), handler(windowHandler), parent_(parent) {
    if (parent_) parent_->children.push_back(this);
  }
  ~BitmapWindow() override {
    if (parent_) std::erase(parent_->children, this);
    for (BitmapWindow* child : children) child->parent_ = nullptr;
  }
  static BitmapWindow& Of(const ZRReuse::CZRWindowBase& handler) {
    return dynamic_cast<BitmapWindow&>(handler.Window());
  }

  // --- what a test does
  // ----------------------------------------------------------------------------

  // Paints what is invalid, and gives the window with its children as the user would see it.
  platform::Bitmap Look() {
    for (const Rect& part : std::exchange(invalid_, {})) {
      platform::DeviceContext context(pixels_);
      context.SetClip(part);
      handler.OnPaint(context, part);
    }
    platform::Bitmap picture = pixels_;
    for (BitmapWindow* child : children) {
      if (!child->IsShown()) continue;
      Copy(child->Look(), picture, child->rect.IntersectedWith(All()), child->rect.left,
           child->rect.top);
    }
    return picture;
  }
  void Click(platform::Point at, std::int32_t shift = 0, ZRMouseButton button = zrmbLeft) {
    const platform::ComPtr<platform::Object> kept(family->owner.get());
    handler.OnMouseDown({at, button, shift});
    handler.OnMouseUp({at, button, shift});
  }
  void RunTimers() {
    for (const std::int32_t id : std::exchange(timers, {})) handler.OnTimer(id);
  }

  ZRReuse::CZRWindowBase& handler;
  std::vector<BitmapWindow*> children;
  std::set<std::int32_t> timers;  // those that run

  // --- what the engine does
  // ------------------------------------------------------------------------

  void SetRect(const Rect& place) override {
    const bool isResized = place.Width() != rect.Width() || place.Height() != rect.Height();
    rect = place;
    if (!isResized || !exists) return;
    pixels_ = platform::Bitmap(rect.Width(), rect.Height(), 0xFFFF00FF);
    invalid_.clear();
    Invalidate();
    if (&handler.Window() == this) handler.OnSize();
  }
  void Destroy() override {
    if (!exists || std::exchange(isEnding_, true)) return;
    const platform::ComPtr<platform::Object> kept(family->owner.get());
    handler.OnDestroy();
    for (BitmapWindow* child : std::vector(children)) child->Destroy();
    exists = false;
  }

  std::unique_ptr<ViewWindow> CreateChild(ZRReuse::CZRWindowBase& child) override {
    return std::make_unique<BitmapWindow>(family, child, this);
  }
  std::unique_ptr<ViewWindow> CreatePopup(ZRReuse::CZRWindowBase& child, platform::Point at,
                                          platform::Size size) override {
    auto popup = CreateChild(child);
    popup->SetRect({at.x, at.y, at.x + size.width, at.y + size.height});
    return popup;
  }
  std::unique_ptr<ZRReuse::Toolbar> CreateToolbar(ZRReuse::ToolbarHandler&) override {
    return std::make_unique<StatedToolbar>(family);
  }
  std::unique_ptr<ZRReuse::ScrollBar> CreateScrollBar(ZRReuse::Axis,
                                                      ZRReuse::ScrollHandler scroll) override {
    auto bar = std::make_unique<StatedScrollBar>(family);
    bar->handler = std::move(scroll);
    return bar;
  }
  std::unique_ptr<ZRReuse::EditBox> CreateEditBox(ZRReuse::EditHandler ended) override {
    auto box = std::make_unique<StatedEditBox>(family);
    (family->editBox = box.get())->handler = std::move(ended);
    return box;
  }
  std::unique_ptr<ZRReuse::ListBox> CreateListBox(ZRReuse::ListHandler chosen) override {
    auto box = std::make_unique<StatedListBox>(family);
    (family->listBox = box.get())->handler = std::move(chosen);
    return box;
  }
  std::unique_ptr<ZRReuse::FormWindow> OpenForm(ZRReuse::Form& form) override {
    family->form = &form;
    return std::make_unique<StatedFormWindow>(form);
  }

  void Invalidate(const std::optional<Rect>& part = std::nullopt) override {
    const Rect inside = part.value_or(All()).IntersectedWith(All());
    if (inside == All()) invalid_.clear();
    if (!inside.IsEmpty() && !std::ranges::count(invalid_, All())) invalid_.push_back(inside);
  }
  void Scroll(const Rect& wanted, std::int32_t dx, std::int32_t dy) override {
    const Rect area = wanted.IntersectedWith(All());
    const Rect kept = area.MovedBy(dx, dy).IntersectedWith(area);
    if (kept.IsEmpty()) return Invalidate(area);
    Copy(platform::Bitmap(pixels_), pixels_, kept, dx, dy);
    for (const Rect& part : std::vector(invalid_)) {
      Invalidate(part.MovedBy(dx, dy).IntersectedWith(area));
    }
    Invalidate(Rect{area.left, area.top, area.right, kept.top});
    Invalidate(Rect{area.left, kept.bottom, area.right, area.bottom});
    Invalidate(Rect{area.left, area.top, kept.left, area.bottom});
    Invalidate(Rect{kept.right, area.top, area.right, area.bottom});
  }

  std::int32_t TrackMenu(std::span<const ZRReuse::MenuItem> items, platform::Point) override {
    family->menu.assign(items.begin(), items.end());
    return std::exchange(family->menuChoice, 0);
  }
  void ShowTooltip(std::u16string_view text, platform::Point) override { family->tooltip = text; }
  void HideTooltip() override { family->tooltip.clear(); }
  void SetClipboardText(std::u16string_view text) override { family->clipboard = text; }
  void StartTimer(std::int32_t id, std::int32_t) override { timers.insert(id); }
  void StopTimer(std::int32_t id) override { timers.erase(id); }

 private:
  Rect All() const { return {0, 0, rect.Width(), rect.Height()}; }

  // Fills that part of the target with the source's pixels, moved by the distance.
  static void Copy(const platform::Bitmap& source, platform::Bitmap& target, const Rect& part,
                   std::int32_t dx, std::int32_t dy) {
    for (std::int32_t y = part.top; y < part.bottom; ++y) {
      std::copy_n(source.Row(y - dy) + part.left - dx, part.Width(), target.Row(y) + part.left);
    }
  }

  BitmapWindow* parent_;
  platform::Bitmap pixels_;
  std::vector<Rect> invalid_;
  bool isEnding_ = false;
};

// While this lives, controls and property pages get the windows above.
struct BitmapDesktop : RecordedMessages {
  std::unique_ptr<ZRReuse::ViewWindow> CreateFrame(ZRReuse::CZRWindowBase& handler,
                                                   platform::Object& owner, QWidget*,
                                                   platform::Size size) override {
    auto frame =
        std::make_unique<BitmapWindow>(std::make_shared<BitmapFamily>(owner), handler, nullptr);
    frame->SetRect({0, 0, size.width, size.height});
    return frame;
  }
  std::unique_ptr<ZRReuse::FormWindow> EmbedForm(ZRReuse::Form& form, QWidget*) override {
    page = &form;
    return std::make_unique<StatedFormWindow>(form);
  }

  ZRReuse::Form* page = nullptr;  // the property page that was activated last
};
