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
  virtual bool HasUser() const { return true; }  // who could answer a question
  // True when the user answered Yes.
  virtual bool ShowMessage(std::u16string_view text, MessageStyle style) = 0;
  // A message about a request to this address, which the user may want to copy or open.
  virtual void ShowRequestFailure(std::u16string_view text, std::u16string_view address) = 0;
  // The chosen path; empty when cancelled. Extension without a point.
  virtual std::u16string ChooseOpenFile(std::u16string_view typeName, std::u16string_view extension,
                                        std::u16string_view proposedPath) = 0;
  virtual std::u16string ChooseSaveFile(std::u16string_view typeName, std::u16string_view extension,
                                        std::u16string_view proposedPath) = 0;
  virtual std::u16string ChooseFolder(std::u16string_view title) = 0;
  // What a report is doing; an empty text ends it.
  virtual void ShowProgress(std::u16string_view /*text*/) {}
  virtual void AdvanceProgress() {}              // moves the bar by a step
  virtual void ShowWaitCursor(bool /*isOn*/) {}  // once off for each on

  // Shows the form above the active window, until its Result is set or the user closes it.
  virtual void RunForm(Form&) {}
  // Shows the form inside a host's window. Null where there are no windows.
  virtual std::unique_ptr<FormWindow> EmbedForm(Form&, QWidget* parent);
  // Makes a control's window, still hidden: inside the parent, or on the desktop without one. The
  // owner is kept alive while any handler of that window or its children runs, and none runs once
  // it is gone. Null where there are no windows.
  virtual std::unique_ptr<ViewWindow> CreateFrame(CZRWindowBase& handler, platform::Object& owner,
                                                  QWidget* parent, platform::Size size);
  // Makes a hidden dialog above the active window. However it ends, the function runs once and is
  // then destroyed. Null where there are no windows.
  virtual std::unique_ptr<DialogWindow> CreateDialog(std::function<void()> onEnd);
  virtual void ProcessEvents(std::int32_t milliseconds);  // sleeps where there are no windows
};

// What the engine looks for in the window module by this name. The function answers null while
// the calling thread cannot show windows, or when a user is needed and they would be off screen.
using WindowInterfaceFunction = UserInterface* (*)(bool needsUser);
inline constexpr char kWindowInterfaceFunction[] = "ZRWindowInterface";

// By what the environment of the process says.
bool MayHaveDisplay();

// The interface in use: a replacement set by tests or hosts, else the window system's, else
// the one that only logs.
UserInterface& CurrentUserInterface();
// The same for windows that wait for nobody, which a host may also have off screen.
UserInterface& UserInterfaceOfControls();
void ReplaceUserInterface(UserInterface* replacement);  // null ends the replacement

// Until the end of its scope.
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
