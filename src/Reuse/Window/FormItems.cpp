/*
 * Builds form items and moves values between them and the program's variables. The makers turn
 * text ids into strings at once, so a later change of language doesn't reach an item already made.
 * SetInteger and GetInteger choose by Kind where a number lives: in IsChecked, in Value or in
 * Text. Bound loads a variable into an item and leaves it a Store function, which the form runs
 * when it is accepted.
 */
#include "Reuse/Window/FormItems.h"

#include <algorithm>

#include "Reuse/Messages/Language.h"
#include "Reuse/Text/AppendInteger.h"
#include "platform/text/locale.h"

namespace ZRReuse::forms {

FormItem Column(std::vector<FormItem> items) {
  return {.Kind = FormKind::Column, .Items = std::move(items)};
}
FormItem Row(std::vector<FormItem> items) {
  return {.Kind = FormKind::Row, .Items = std::move(items)};
}
FormItem Fields(std::vector<FormItem> labelsAndFields) {
  return {.Kind = FormKind::Fields, .Items = std::move(labelsAndFields)};
}
FormItem Group(TextId text, std::vector<FormItem> items) {
  return {.Kind = FormKind::Group, .Text = GetLangString(text), .Items = std::move(items)};
}
FormItem Space() { return {FormKind::Space}; }

FormItem Label(TextId text) { return Label(GetLangString(text)); }
FormItem Label(std::u16string text, std::int32_t id) {
  return {FormKind::Label, id, std::move(text)};
}
FormItem Edit(std::int32_t id, std::int32_t characters) {
  return {.Kind = FormKind::Edit, .Id = id, .Characters = characters};
}
FormItem MultiLineEdit(std::int32_t id) { return {FormKind::MultiLineEdit, id}; }
static FormItem NumberEdit(FormKind kind, std::int32_t id) {
  return {.Kind = kind, .Id = id, .MaxLength = 30, .Characters = 9};
}
FormItem NumericEdit(std::int32_t id) { return NumberEdit(FormKind::NumericEdit, id); }
FormItem LengthEdit(std::int32_t id) { return NumberEdit(FormKind::LengthEdit, id); }
FormItem CheckBox(std::int32_t id, TextId text) {
  return {FormKind::CheckBox, id, GetLangString(text)};
}
FormItem RadioButton(std::int32_t id, TextId text) {
  return {FormKind::RadioButton, id, GetLangString(text)};
}
FormItem DropDownList(std::int32_t id, std::vector<FormChoice> choices) {
  return {.Kind = FormKind::DropDownList, .Id = id, .Choices = std::move(choices)};
}
FormItem ComboBox(std::int32_t id, std::vector<FormChoice> choices) {
  return {.Kind = FormKind::ComboBox, .Id = id, .Choices = std::move(choices)};
}
FormItem Button(std::int32_t id, TextId text) { return Button(id, GetLangString(text)); }
FormItem Button(std::int32_t id, std::u16string text) {
  return {FormKind::Button, id, std::move(text)};
}
FormItem ColorButton(std::int32_t id) {
  // The value starts at 0, so that GetInteger has an answer before a colour is set.
  return {.Kind = FormKind::ColorButton, .Id = id, .Value = 0};
}
FormItem CheckTree(std::int32_t id, std::vector<FormNode> nodes) {
  return {.Kind = FormKind::CheckTree, .Id = id, .Nodes = std::move(nodes)};
}
FormItem Picture(std::int32_t id, platform::Size size, decltype(FormItem::Paint) paint) {
  return {.Kind = FormKind::Picture, .Id = id, .PictureSize = size, .Paint = std::move(paint)};
}

std::optional<std::int32_t> GetInteger(const FormItem& item) {
  switch (item.Kind) {
    case FormKind::CheckBox:
    case FormKind::RadioButton: return item.IsChecked;
    case FormKind::DropDownList:
    case FormKind::ColorButton: return item.Value;
    // A combo box comes here too: its number is read from its text, not from its Value.
    default: return platform::LeadingInteger(item.Text);
  }
}

void SetInteger(FormItem& item, std::int32_t value) {
  switch (item.Kind) {
    case FormKind::CheckBox:
    case FormKind::RadioButton: item.IsChecked = value != 0; break;
    case FormKind::ColorButton: item.Value = value; break;
    case FormKind::DropDownList:
      // A value that no choice has leaves the list without one. With the choices 1 and 2, setting
      // 5 empties Value, and a bound variable then keeps its 5 unless the user chooses something.
      item.Value.reset();
      if (std::ranges::count(item.Choices, value, &FormChoice::Value)) item.Value = value;
      break;
    default: item.Text.clear(); AppendInteger(item.Text, value);
  }
}

void SelectOrFirst(FormItem& list, std::int32_t value) {
  SetInteger(list, value);
  // An empty list makes at() throw std::out_of_range.
  if (!list.Value) list.Value = list.Choices.at(0).Value;
}

FormItem Bound(FormItem item, platform::Text& variable) {
  item.Text = variable.str();
  // The item is moved into the form's tree after this. So the function captures only the variable
  // and is handed the item as it then stands; a reference to this local item would dangle.
  item.Store = [&variable](const FormItem& shown) { variable = shown.Text; };
  return item;
}

}  // namespace ZRReuse::forms
