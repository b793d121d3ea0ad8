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
  CheckButton,  // it stays pressed while it is checked
  CheckBox,
  EditBox,
  ComboBox,  // an edit box with a list of choices
  DropDownList,
};

struct ToolItem {
  ToolKind Kind = ToolKind::Separator;
  std::int32_t Id = 0;
  std::u16string Text{};  // the tooltip of a button, or the caption of a check box
  Glyph Image{};
  std::shared_ptr<const platform::Bitmap> Picture{};  // a host's own, in place of the image
  std::int32_t Characters = 0;                        // the width of a box, in average characters
  std::int32_t MaxLength = 0;                         // of what is typed into a box
  std::vector<std::u16string> Choices{};
};

struct BoxInput {
  std::u16string Text;
  bool IsModified = false;  // the user has typed since the last input or the last SetText
  bool IsByEnter = false;   // else the box has lost the focus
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
  virtual std::int32_t GetHeight() const { return 0; }  // that its items need
  virtual platform::Rect GetItemRect(std::int32_t /*id*/) const { return {}; }  // in the parent

  virtual void EnableAll(bool) {}  // the items keep their own state beneath
  virtual void Enable(std::int32_t /*id*/, bool) {}
  virtual void SetChecked(std::int32_t /*id*/, bool) {}

  // A combo box also chooses the first of its choices that equals the text, or none.
  virtual void SetText(std::int32_t /*id*/, std::u16string_view) {}
  virtual std::u16string GetText(std::int32_t /*id*/) const { return {}; }
  virtual void SetChoice(std::int32_t /*id*/, std::int32_t /*index*/) {}
  virtual std::int32_t GetChoice(std::int32_t /*id*/) const { return -1; }  // -1 is none
};

}  // namespace ZRReuse
