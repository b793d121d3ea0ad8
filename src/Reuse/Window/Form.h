// Every dialog and property page of the engine is a Form: a tree of items that says what it shows,
// and the logic that belongs to it. It knows no toolkit.
//
// The form holds the state and its window only mirrors it. The window writes what the user does
// into the item, calls Command with the item's id, and then shows all items as they now are. So a
// form's logic just reads and changes its items, and tests can play the user without a window.
// FormItems.h has the functions that make items.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/graphics/geometry.h"

class QWidget;

namespace platform {
class DeviceContext;
}

namespace ZRReuse {

inline constexpr std::int32_t IDOK = 1, IDCANCEL = 2;

enum class FormKind {
  // These arrange their Items.
  Column,
  Row,
  Fields,  // It is a table whose rows are a label and its field, so the items come in pairs.
  Group,   // It is a column in a frame with a caption. Its radio buttons exclude each other.
  Space,   // It takes the room that a row or a column has left.

  Label,
  Edit,
  MultiLineEdit,
  NumericEdit,  // It takes a whole number, and drops a comma or a point that parts thousands.
  LengthEdit,   // It takes a number with decimals, and makes a point of a comma.
  CheckBox,
  RadioButton,
  DropDownList,
  ComboBox,  // It is an edit with a list of choices.
  Button,
  ColorButton,  // It shows the colour of its Value and lets the user choose another.
  CheckTree,
  Picture,
};

struct FormChoice {
  std::u16string Text;
  std::int32_t Value = 0;
  bool operator==(const FormChoice&) const = default;
};

// The nodes of a tree stand in the order in which they show, each below the last of a lower level.
struct FormNode {
  std::u16string Text;
  std::int32_t Level = 0;
  bool IsChecked = false;
  std::optional<bool> Expand = true;  // The window opens or folds the node, and then resets this.
};

struct FormItem {
  FormKind Kind = FormKind::Column;
  std::int32_t Id = 0;    // The id is 0 where nobody asks for the item.
  std::u16string Text{};  // The text is what an edit holds, or a caption in which "&" marks a key.
  std::vector<FormItem> Items{};

  bool IsEnabled = true, IsReadOnly = false, IsChecked = false;
  // It is the value of the chosen choice, a colour, or the index of the node that the user toggled
  // last.
  std::optional<std::int32_t> Value{};
  std::vector<FormChoice> Choices{};
  std::vector<FormNode> Nodes{};
  std::int32_t MaxLength = 0;  // The user can type so many characters. With 0 there is no limit.
  // A field is so many characters wide. With 0 it takes the room that there is.
  std::int32_t Characters = 0;
  std::int32_t ListRows = 12;  // An open list shows so many choices at once.

  platform::Size PictureSize{};
  std::function<void(platform::DeviceContext&, const platform::Rect&)> Paint{};

  // Writes the item's value into the variable that it is bound to.
  std::function<void(const FormItem&)> Store{};
};

class Form {
 public:
  Form();  // A new form has the buttons OK and Cancel.
  Form(const Form&) = delete;
  Form& operator=(const Form&) = delete;
  virtual ~Form() = default;

  // While a window shows the form, its items may change but none may come or go.
  std::u16string Title;
  FormItem Content;
  // They stand below the content, those before IDOK at its left. Enter is IDOK, Escape IDCANCEL.
  std::vector<FormItem> Buttons;

  FormItem* Find(std::int32_t id);
  FormItem& operator[](std::int32_t id);  // The item must exist.

  // Shows the form above the active window until it is closed. Answers true when it closed with
  // IDOK; without a display it is cancelled at once.
  bool DoModal();
  // The user has changed or pressed that item.
  void Command(std::int32_t id);
  void StoreBoundValues();

  // Through these three the form's logic asks something of its window.
  std::optional<std::int32_t> Result;  // IDOK or IDCANCEL closes the window.
  std::int32_t FocusId = 0;  // That item gets the keyboard focus. The window resets the id.
  bool WantsBeep = false;    // The window beeps and resets this.

 protected:
  virtual void OnCommand(std::int32_t /*id*/) {}  // It hears of every id but IDOK and IDCANCEL.
  // True stores the bound values and closes the form, false keeps it open.
  virtual bool OnOK() { return true; }
};

// The window of a form that is not modal. Destroying this handle closes it; the form must live
// at least as long as the handle.
class FormWindow {
 public:
  virtual ~FormWindow() = default;
  virtual bool IsOpen() const = 0;
  virtual QWidget* GetWidget() const = 0;
  virtual void Update() = 0;  // Call it when the form has changed by other means than a command.
  // Moves the window aside when it covers that place of the window below it.
  virtual void Uncover(const platform::Rect& /*place*/) {}
};

}  // namespace ZRReuse
