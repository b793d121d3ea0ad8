// A box in which the user edits a text of several lines, in place. Enter with Shift or Ctrl breaks
// the line.
#pragma once

#include <functional>
#include <string>

#include "Reuse/Window/BasicWindow.h"

namespace ZRReuse {

// The user has ended the edit. Enter and the loss of the focus commit it; Escape does not.
using EditHandler = std::function<void(bool commits)>;

class EditBox : public BasicWindow {
 public:
  virtual void SetText(std::u16string_view) {}
  virtual std::u16string GetText() const { return {}; }  // Its lines end with LF.
  // Answers whether the user has changed the text since SetText.
  virtual bool IsModified() const { return false; }
};

}  // namespace ZRReuse
