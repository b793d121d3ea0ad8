// Makes the items of a Form, so that a dialog reads as the list of its rows:
//
//   Content = Column({Fields({Label(TextId::PictureFolder), Bound(Edit(283), option.PicturePath)}),
//                     Bound(CheckBox(244, TextId::OmitEmptyRows), option.SupressEmptyLines)});
#pragma once

#include <concepts>

#include "Reuse/Messages/Language.h"
#include "Reuse/Window/Form.h"
#include "platform/com/text.h"

namespace ZRReuse::forms {

FormItem Column(std::vector<FormItem> items);
FormItem Row(std::vector<FormItem> items);
FormItem Fields(std::vector<FormItem> labelsAndFields);
FormItem Group(TextId text, std::vector<FormItem> items);
FormItem Space();

FormItem Label(TextId text);
FormItem Label(std::u16string text, std::int32_t id = 0);
FormItem Edit(std::int32_t id, std::int32_t characters = 0);
FormItem MultiLineEdit(std::int32_t id);
FormItem NumericEdit(std::int32_t id);
FormItem LengthEdit(std::int32_t id);
FormItem CheckBox(std::int32_t id, TextId text);
FormItem RadioButton(std::int32_t id, TextId text);
FormItem DropDownList(std::int32_t id, std::vector<FormChoice> choices);
FormItem ComboBox(std::int32_t id, std::vector<FormChoice> choices);
FormItem Button(std::int32_t id, TextId text);
FormItem Button(std::int32_t id, std::u16string text);
FormItem ColorButton(std::int32_t id);
FormItem CheckTree(std::int32_t id, std::vector<FormNode> nodes);
FormItem Picture(std::int32_t id, platform::Size size, decltype(FormItem::Paint) paint);

// Answers what an item holds, as a whole number: 1 or 0 for a box that is checked or not, the value
// of a list or a colour, or the number in an edit (0 when it holds none). A list without a choice
// has no value.
std::optional<std::int32_t> GetInteger(const FormItem& item);
void SetInteger(FormItem& item, std::int32_t value);
// Chooses the list's first choice when none has that value. The list has at least one.
void SelectOrFirst(FormItem& list, std::int32_t value);

// The item shows the variable's value, and writes its own back when the form is accepted. The
// variable must outlive the form.
FormItem Bound(FormItem item, platform::Text& variable);

template <class T>
requires std::integral<T> || std::is_enum_v<T> FormItem Bound(FormItem item, T& variable) {
  SetInteger(item, static_cast<std::int32_t>(variable));
  item.Store = [&variable](const FormItem& shown) {
    if (const auto value = GetInteger(shown)) variable = static_cast<T>(*value);
  };
  return item;
}

}  // namespace ZRReuse::forms
