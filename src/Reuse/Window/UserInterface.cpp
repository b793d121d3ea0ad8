/*
 * Picks the user interface through which the engine speaks. A replacement comes first, then the
 * window module if there may be a display or the toolkit is loaded, and last an interface that
 * logs messages to stderr and gives empty answers. The choice is made anew at each call, but the
 * window module is looked up only once. In the base class, the optional operations that make
 * windows answer null, so their callers must expect it.
 */
#include "Reuse/Window/UserInterface.h"

#include <dlfcn.h>
#include <link.h>

#include <cstdio>
#include <cstdlib>
#include <thread>

#include "Reuse/Window/DialogWindow.h"
#include "Reuse/Window/Form.h"
#include "Reuse/Window/ViewWindow.h"
#include "platform/files/module_file.h"
#include "platform/text/encoding.h"

namespace ZRReuse {

namespace {

class LoggedInterface final : public UserInterface {
 public:
  bool HasUser() const override { return false; }
  // Writes one line for each message, whatever its text holds.
  bool ShowMessage(std::u16string_view text, MessageStyle) override {
    std::string line = "message: ";
    // The bytes must be unsigned: where char is signed, the UTF-8 bytes above 0x7F would be
    // negative and pass for control characters.
    for (const unsigned char c : platform::ToUtf8(text)) {
      const bool control = c < ' ' || c == 0x7F;
      if (!control) {
        // A run of control characters becomes one space, and none is added after a space. So "a",
        // CR, LF, "b" is logged as "message: a b".
        line += c;
      } else if (line.back() != ' ') {
        line += ' ';
      }
    }
    line += '\n';
    std::fputs(line.c_str(), stderr);
    return false;
  }
  void ShowRequestFailure(std::u16string_view text, std::u16string_view) override {
    ShowMessage(text, MessageStyle::Error);
  }
  std::u16string ChooseOpenFile(std::u16string_view, std::u16string_view,
                                std::u16string_view) override {
    return {};
  }
  std::u16string ChooseSaveFile(std::u16string_view, std::u16string_view,
                                std::u16string_view) override {
    return {};
  }
  std::u16string ChooseFolder(std::u16string_view) override { return {}; }
};

UserInterface* replacementInterface = nullptr;

std::string_view EnvironmentValue(const char* name) {
  const char* const value = std::getenv(name);
  return value ? value : "";
}

// Answers how many libraries the process has loaded so far.
unsigned long long CountLoadedLibraries() {
  unsigned long long count = 0;
  const auto read = [](dl_phdr_info* library, std::size_t, void* result) {
    *static_cast<unsigned long long*>(result) = library->dlpi_adds;
    // A result other than 0 ends the iteration after the first library.
    return 1;  // Every library tells the same.
  };
  dl_iterate_phdr(read, &count);
  return count;
}

// A host that has loaded Qt may have found a display by ways of its own. The loader would search
// the disk for a library that isn't there, so it is asked only after it has loaded others.
bool IsToolkitLoaded() {
  struct Known {
    // A running process reports more than 0, so the first call in each thread does ask the loader.
    unsigned long long libraries = 0;
    bool isLoaded = false;
  };
  thread_local Known known;
  if (const auto libraries = CountLoadedLibraries(); libraries != known.libraries) {
    void* const toolkit = dlopen("libQt6Widgets.so.6", RTLD_LAZY | RTLD_NOLOAD);
    known = {libraries, toolkit != nullptr};
    // Even with RTLD_NOLOAD a successful dlopen adds a reference, which is given back here.
    if (toolkit) dlclose(toolkit);
  }
  return known.isLoaded;
}

UserInterface* WindowInterface(bool needsUser) {
  // Loading the toolkit takes a server longer than making an invoice.
  if (!MayHaveDisplay() && !IsToolkitLoaded()) return nullptr;
  // This runs once, so a module that fails to load isn't tried again. The display test stands
  // before it and is repeated, so a process that gets a display later still has its one try. The
  // module stays open because the function pointer leads into it.
  static const auto function = [] {
    const auto file = platform::ModuleFile().parent_path() / "libzregn6ui.so";
    void* module = dlopen(file.c_str(), RTLD_NOW);
    void* symbol = module ? dlsym(module, kWindowInterfaceFunction) : nullptr;
    return reinterpret_cast<WindowInterfaceFunction>(symbol);
  }();
  return function ? function(needsUser) : nullptr;
}

UserInterface& FindUserInterface(bool needsUser) {
  if (replacementInterface) return *replacementInterface;
  if (UserInterface* windows = WindowInterface(needsUser)) return *windows;
  static LoggedInterface logged;
  return logged;
}

}  // namespace

std::unique_ptr<FormWindow> UserInterface::EmbedForm(Form&, QWidget*) { return nullptr; }

std::unique_ptr<ViewWindow> UserInterface::CreateFrame(CZRWindowBase&, platform::Object&, QWidget*,
                                                       platform::Size) {
  return nullptr;
}

std::unique_ptr<DialogWindow> UserInterface::CreateDialog(std::function<void()>) { return nullptr; }

void UserInterface::ProcessEvents(std::int32_t milliseconds) {
  // There are no events here, but the wait keeps a caller that polls in a loop from spinning.
  std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

bool MayHaveDisplay() {
  const std::string_view platform = EnvironmentValue("QT_QPA_PLATFORM");
  // A platform that is set decides alone: "offscreen" means no display even when DISPLAY is set,
  // and "xcb" means one even when it isn't.
  if (!platform.empty()) return platform != "offscreen" && platform != "minimal";
  return !EnvironmentValue("DISPLAY").empty() || !EnvironmentValue("WAYLAND_DISPLAY").empty();
}

UserInterface& CurrentUserInterface() { return FindUserInterface(true); }
UserInterface& UserInterfaceOfControls() { return FindUserInterface(false); }

// Null brings back the usual search. The pointer isn't owned, so the replacement must live until
// it is taken out again.
void ReplaceUserInterface(UserInterface* replacement) { replacementInterface = replacement; }

}  // namespace ZRReuse
