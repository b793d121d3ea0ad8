/*
 * Carries a form from its display to its answer. DoModal hands the form to the current user
 * interface, whose window reports what the user does to Command. Command updates radio buttons and
 * calls OnCommand, or ends the form by setting Result. The bound values reach their variables once
 * OnOK has agreed, or when StoreBoundValues is called directly.
 */
#include "Reuse/Window/Form.h"

#include <stdexcept>

#include "Reuse/Window/FormItems.h"
#include "Reuse/Window/UserInterface.h"
#include "user_texts.h"

namespace ZRReuse {

namespace {

FormItem* FindIn(std::vector<FormItem>& items, std::int32_t id) {
  for (FormItem& item : items) {
    if (item.Id == id) return &item;
    if (FormItem* inner = FindIn(item.Items, id)) return inner;
  }
  return nullptr;
}

void UncheckRadioButtons(FormItem& parent) {
  for (FormItem& item : parent.Items) {
    if (item.Kind == FormKind::RadioButton) item.IsChecked = false;
    // A nested group is passed over, because its radio buttons exclude only each other.
    if (item.Kind != FormKind::Group) UncheckRadioButtons(item);
  }
}

// Gives the innermost group around the item of that id, or else the scope itself.
FormItem* GroupAround(std::int32_t id, FormItem& parent, FormItem* scope) {
  for (FormItem& item : parent.Items) {
    if (item.Id == id) return scope;
    FormItem* const inner = item.Kind == FormKind::Group ? &item : scope;
    if (FormItem* group = GroupAround(id, item, inner)) return group;
  }
  return nullptr;
}

void StoreAll(const FormItem& item) {
  if (item.Store) item.Store(item);
  for (const FormItem& inner : item.Items) StoreAll(inner);
}

}  // namespace

Form::Form() : Buttons{forms::Button(IDOK, TextId::Ok), forms::Button(IDCANCEL, TextId::Cancel)} {}

FormItem* Form::Find(std::int32_t id) {
  FormItem* const item = FindIn(Content.Items, id);
  return item ? item : FindIn(Buttons, id);
}

FormItem& Form::operator[](std::int32_t id) {
  if (FormItem* item = Find(id)) return *item;
  throw std::out_of_range("the form has no item " + std::to_string(id));
}

bool Form::DoModal() {
  // The answer of an earlier run must not count for this one.
  Result.reset();
  CurrentUserInterface().RunForm(*this);
  return Result == IDOK;
}

void Form::Command(std::int32_t id) {
  if (id == IDCANCEL) {
    Result = IDCANCEL;
  } else if (id != IDOK) {
    if (FormItem* item = FindIn(Content.Items, id); item && item->Kind == FormKind::RadioButton) {
      // The item was just found in Content, so GroupAround doesn't answer null here.
      UncheckRadioButtons(*GroupAround(id, Content, &Content));
      item->IsChecked = true;
    }
    OnCommand(id);
  } else if (OnOK()) {
    StoreBoundValues();
    Result = IDOK;
  }
}

void Form::StoreBoundValues() { StoreAll(Content); }

}  // namespace ZRReuse
