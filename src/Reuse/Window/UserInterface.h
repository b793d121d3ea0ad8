// What the engine asks of a window system. The engine itself has none: the library
// zregn6ui provides it, loaded at the first need. Without that library or without a display
// messages are logged to standard error, questions are answered No, dialogs are cancelled.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Reuse/Messages/Messages.h"
#include "platform/graphics/geometry.h"

class QWidget;

namespace platform {
class Object;
}

namespace ZRReuse {

class CZRWindowBase;
class DialogWindow;
class Form;
class FormWindow;
class ViewWindow;

class UserInterface {
 public:
  virtual ~UserInterface() = default;
  // Answers whether somebody could answer a question.
  virtual bool HasUser() const { return true; }
  // Answers true when the user answered Yes.
  virtual bool ShowMessage(std::u16string_view text, MessageStyle style) = 0;
  // Shows a message about a request to this address, which the user may want to copy or open.
  virtual void ShowRequestFailure(std::u16string_view text, std::u16string_view address) = 0;
  // These answer the chosen path, which is empty when the user cancels. The extension has no point.
  virtual std::u16string ChooseOpenFile(std::u16string_view typeName, std::u16string_view extension,
                                        std::u16string_view proposedPath) = 0;
  virtual std::u16string ChooseSaveFile(std::u16string_view typeName, std::u16string_view extension,
                                        std::u16string_view proposedPath) = 0;
  virtual std::u16string ChooseFolder(std::u16string_view title) = 0;
  // Shows what a report is doing. An empty text ends that.
  virtual void ShowProgress(std::u16string_view /*text*/) {}
  virtual void AdvanceProgress() {}  // Moves the bar by a step.
  // Each call that turns it on is followed by one that turns it off.
  virtual void ShowWaitCursor(bool /*isOn*/) {}

  // Shows the form above the active window, until its Result is set or the user closes it.
  virtual void RunForm(Form&) {}
  // Shows the form inside a host's window. Answers null where there are no windows.
  virtual std::unique_ptr<FormWindow> EmbedForm(Form&, QWidget* parent);
  // Makes a control's window, still hidden: inside the parent, or on the desktop without one. The
  // owner is kept alive while any handler of that window or its children runs, and none runs once
  // it is gone. Answers null where there are no windows.
  virtual std::unique_ptr<ViewWindow> CreateFrame(CZRWindowBase& handler, platform::Object& owner,
                                                  QWidget* parent, platform::Size size);
  // Makes a hidden dialog above the active window. However it ends, the function runs once and is
  // then destroyed. Answers null where there are no windows.
  virtual std::unique_ptr<DialogWindow> CreateDialog(std::function<void()> onEnd);
  // Lets the windows work for that long, or sleeps where there are none.
  virtual void ProcessEvents(std::int32_t milliseconds);
};

// The engine looks for a function of this type and name in the window module. It answers null while
// the calling thread cannot show windows, or when a user is needed and they would be off screen.
using WindowInterfaceFunction = UserInterface* (*)(bool needsUser);
inline constexpr char kWindowInterfaceFunction[] = "ZRWindowInterface";

// Judges by the environment variables of the process.
bool MayHaveDisplay();

// Answers the interface in use: a replacement set by tests or hosts, else the window system's, else
// the one that only logs.
UserInterface& CurrentUserInterface();
// Answers the interface for windows that wait for nobody, which a host may also have off screen.
UserInterface& UserInterfaceOfControls();
void ReplaceUserInterface(UserInterface* replacement);  // Null ends the replacement.

// Shows the wait cursor until the end of its scope.
class WaitCursor {
 public:
  WaitCursor() { interface_.ShowWaitCursor(true); }
  WaitCursor(const WaitCursor&) = delete;
  WaitCursor& operator=(const WaitCursor&) = delete;
  ~WaitCursor() { interface_.ShowWaitCursor(false); }

 private:
  UserInterface& interface_ = CurrentUserInterface();
};

}  // namespace ZRReuse
