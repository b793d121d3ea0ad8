// Does to a form what its window would let the user do, and fails the test for anything else.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "Reuse/Window/Form.h"

// Changes an item of the form as a user would and then calls Command with its id, so that the form
// reacts to the new state. Press, Type and Choose get their item through Usable, which checks that
// the form is still open and the item can be changed.
class FormUser {
 public:
  explicit FormUser(ZRReuse::Form& form) : form_(form) {}

  const ZRReuse::FormItem& operator[](std::int32_t id) const { return form_[id]; }
  std::vector<std::u16string> Choices(std::int32_t id) const {
    std::vector<std::u16string> texts;
    for (const auto& choice : form_[id].Choices) texts.push_back(choice.Text);
    return texts;
  }

  void Press(std::int32_t id) {
    ZRReuse::FormItem& item = Usable(id);
    if (item.Kind == ZRReuse::FormKind::CheckBox) item.IsChecked = !item.IsChecked;
    form_.Command(id);
  }
  void Type(std::int32_t id, std::u16string_view text) {
    Usable(id).Text = text;
    form_.Command(id);
  }
  void Choose(std::int32_t id, std::u16string_view text) {
    ZRReuse::FormItem& list = Usable(id);
    const auto choice = std::ranges::find(list.Choices, text, &ZRReuse::FormChoice::Text);
    // Leaves only this method, so the test goes on without a Command.
    ASSERT_NE(choice, list.Choices.end()) << "list " << id << " has no such choice";
    list.Value = choice->Value;
    form_.Command(id);
  }

 private:
  ZRReuse::FormItem& Usable(std::int32_t id) {
    // Records a failure but doesn't stop: the caller still changes the item.
    EXPECT_TRUE(!form_.Result && form_[id].IsEnabled && !form_[id].IsReadOnly) << "item " << id;
    return form_[id];
  }

  ZRReuse::Form& form_;
};
