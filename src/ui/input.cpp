/*
 * Finds the numbers of keys in tables, and builds the states of buttons and modifiers from the
 * flags of Qt's events. VirtualKeyOf tries letters and function keys first, then named keys, then
 * the rows of characters. Nothing is kept between events, so each result depends on its event
 * alone.
 */
#include "ui/input.h"

#include <cmath>
#include <string_view>

namespace {

constexpr std::pair<int, std::int32_t> kNamedKeys[] = {
    {Qt::Key_Backspace, 8}, {Qt::Key_Tab, 9},       {Qt::Key_Backtab, 9},     {Qt::Key_Clear, 12},
    {Qt::Key_Return, 13},   {Qt::Key_Enter, 13},    {Qt::Key_Shift, 16},      {Qt::Key_Control, 17},
    {Qt::Key_Alt, 18},      {Qt::Key_Pause, 19},    {Qt::Key_CapsLock, 20},   {Qt::Key_Escape, 27},
    {Qt::Key_Space, 32},    {Qt::Key_PageUp, 33},   {Qt::Key_PageDown, 34},   {Qt::Key_End, 35},
    {Qt::Key_Home, 36},     {Qt::Key_Left, 37},     {Qt::Key_Up, 38},         {Qt::Key_Right, 39},
    {Qt::Key_Down, 40},     {Qt::Key_Print, 44},    {Qt::Key_Insert, 45},     {Qt::Key_Delete, 46},
    {Qt::Key_Menu, 93},     {Qt::Key_NumLock, 144}, {Qt::Key_ScrollLock, 145}};

// The characters of each row stand on keys with consecutive numbers, as on an American keyboard.
struct KeyRow {
  std::u16string_view characters;
  std::int32_t firstKey;
};
// The minus is at index 13 and so gives 109.
constexpr KeyRow kKeypad{u"0123456789*+,-./", 96};
// The shifted characters have rows of their own with the same first key, so both ; and : give 186.
constexpr KeyRow kKeyRows[] = {{u"0123456789", '0'}, {u")!@#$%^&*(", '0'}, {u";=,-./`", 186},
                               {u":+<_>?~", 186},    {u"[\\]'", 219},      {u"{|}\"", 219}};

std::int32_t KeyInRow(const KeyRow& row, int key) {
  // Qt's special keys lie far above 0x7F, and the cast would cut them down to a character:
  // 0x01000030 would pass for 0.
  const auto index = key > 0x7F ? row.characters.npos : row.characters.find(char16_t(key));
  return index == row.characters.npos ? 0 : row.firstKey + static_cast<std::int32_t>(index);
}

}  // namespace

std::int32_t ShiftStatesOf(Qt::KeyboardModifiers modifiers) {
  return (modifiers & Qt::ShiftModifier ? zrssShift : 0) |
         (modifiers & Qt::AltModifier ? zrssAlt : 0) |
         (modifiers & Qt::ControlModifier ? zrssCtrl : 0);
}

std::int32_t ShiftStatesOf(const QKeyEvent& event) {
  // The event's own key counts as down on a press and as up on a release, whatever the modifiers
  // say. Pressing Shift while Ctrl is held gives both states, and releasing it leaves zrssCtrl.
  const std::int32_t own = event.key() == Qt::Key_Shift     ? zrssShift
                           : event.key() == Qt::Key_Alt     ? zrssAlt
                           : event.key() == Qt::Key_Control ? zrssCtrl
                                                            : 0;
  const std::int32_t states = ShiftStatesOf(event.modifiers());
  return event.type() == QEvent::KeyRelease ? states & ~own : states | own;
}

std::int32_t VirtualKeyOf(const QKeyEvent& event) {
  const int key = event.key();
  if (key >= Qt::Key_A && key <= Qt::Key_Z) return key;
  // F5 gives 116.
  if (key >= Qt::Key_F1 && key <= Qt::Key_F24) return 112 + key - Qt::Key_F1;
  for (const auto& [named, number] : kNamedKeys) {
    if (named == key) return number;
  }
  // This comes after the named keys, so that Enter and the arrows of the keypad keep their
  // numbers. It must come before the other rows: 1 gives 97 here but 49 there.
  if (event.modifiers() & Qt::KeypadModifier) return KeyInRow(kKeypad, key);
  for (const KeyRow& row : kKeyRows) {
    if (const std::int32_t number = KeyInRow(row, key)) return number;
  }
  return 0;
}

std::optional<ZRReuse::MouseEvent> MouseEventOf(const QMouseEvent& event) {
  ZRReuse::MouseEvent mouse;
  switch (event.button()) {
    // A move has no button of its own and leaves Button as it was initialised.
    case Qt::NoButton:
    case Qt::LeftButton: break;
    case Qt::RightButton: mouse.Button = zrmbRight; break;
    case Qt::MiddleButton: mouse.Button = zrmbMiddle; break;
    default: return std::nullopt;
  }
  // A cast alone rounds towards zero, so a point at -0.5, just outside the widget, would land on 0
  // inside it.
  mouse.At = {static_cast<std::int32_t>(std::floor(event.position().x())),
              static_cast<std::int32_t>(std::floor(event.position().y()))};
  // Qt leaves a button out of buttons() once it is released, so a release names it in Button
  // alone.
  mouse.Shift = ShiftStatesOf(event.modifiers()) |
                (event.buttons() & Qt::LeftButton ? zrssLeft : 0) |
                (event.buttons() & Qt::RightButton ? zrssRight : 0) |
                (event.buttons() & Qt::MiddleButton ? zrssMiddle : 0) |
                (event.type() == QEvent::MouseButtonDblClick ? zrssDouble : 0);
  return mouse;
}
