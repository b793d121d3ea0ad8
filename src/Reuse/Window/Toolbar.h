// A row of buttons and boxes, each known by its command id. It paints no ground of its own: what
// its parent paints there shows through.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Reuse/Window/BasicWindow.h"
#include "Reuse/Window/Glyphs.h"
#include "platform/graphics/bitmap.h"

namespace ZRReuse {

enum class ToolKind {
  Separator,
  Button,
  CheckButton,  // It stays pressed while it is checked.
  CheckBox,
  EditBox,
  ComboBox,  // It is an edit box with a list of choices.
  DropDownList,
};

struct ToolItem {
  ToolKind Kind = ToolKind::Separator;
  std::int32_t Id = 0;
  std::u16string Text{};  // The text is a button's tooltip, or a check box's caption.
  Glyph Image{};
  // A host's own picture takes the place of the image.
  std::shared_ptr<const platform::Bitmap> Picture{};
  std::int32_t Characters = 0;  // A box is so many average characters wide.
  std::int32_t MaxLength = 0;   // The user can type so many characters into a box.
  std::vector<std::u16string> Choices{};
};

struct BoxInput {
  std::u16string Text;
  bool IsModified = false;  // The user has typed since the last input or the last SetText.
  bool IsByEnter = false;   // The user has pressed Enter; otherwise the box has lost the focus.
};

class ToolbarHandler {
 public:
  // A button or a check box was clicked. Neither changes by itself: the handler calls SetChecked.
  virtual void OnCommand(std::int32_t id) = 0;
  virtual void OnBoxInput(std::int32_t id, const BoxInput& input) = 0;
  virtual void OnBoxChoice(std::int32_t id, std::int32_t index) = 0;

 protected:
  ~ToolbarHandler() = default;
};

// Ids that no item has are ignored. No operation calls the handler.
class Toolbar : public BasicWindow {
 public:
  // All items begin enabled, unchecked and empty. Images are drawn to stand out from the ground.
  virtual void SetItems(const std::vector<ToolItem>&, std::uint32_t /*groundColor*/) {}
  virtual std::int32_t GetHeight() const { return 0; }  // Answers the height that the items need.
  // The rectangle counts in the toolbar's parent.
  virtual platform::Rect GetItemRect(std::int32_t /*id*/) const { return {}; }

  virtual void EnableAll(bool) {}  // Each item keeps its own state beneath.
  virtual void Enable(std::int32_t /*id*/, bool) {}
  virtual void SetChecked(std::int32_t /*id*/, bool) {}

  // A combo box also chooses the first of its choices that equals the text, or none.
  virtual void SetText(std::int32_t /*id*/, std::u16string_view) {}
  virtual std::u16string GetText(std::int32_t /*id*/) const { return {}; }
  virtual void SetChoice(std::int32_t /*id*/, std::int32_t /*index*/) {}
  // It is -1 when nothing is chosen.
  virtual std::int32_t GetChoice(std::int32_t /*id*/) const { return -1; }
};

}  // namespace ZRReuse
