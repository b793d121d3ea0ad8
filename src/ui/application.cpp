#include "ui/application.h"

#include <dlfcn.h>

#include <QApplication>
#include <QLibraryInfo>
#include <QThread>
#include <QTranslator>
#include <QWidget>
#include <algorithm>
#include <clocale>
#include <mutex>
#include <string>

#include "Reuse/Messages/Language.h"
#include "Reuse/Window/UserInterface.h"

namespace {

// Only an application that this module has made has a child of this name.
constexpr char kOwnTranslator[] = "zregn6 texts";

// Qt sets the locale of the process; the host's printf must not notice.
class KeptLocale {
 public:
  KeptLocale() : locale_(std::setlocale(LC_ALL, nullptr)) {}
  ~KeptLocale() { std::setlocale(LC_ALL, locale_.c_str()); }

 private:
  std::string locale_;
};

// Platforms are tried in turn, and Qt reports each one that is not there.
class QuietQt {
 public:
  QuietQt() : handler_(qInstallMessageHandler([](auto, auto&, auto&) {})) {}
  ~QuietQt() { qInstallMessageHandler(handler_); }

 private:
  QtMessageHandler handler_;
};

bool HostUses(const char* toolkit) {
  void* const library = dlopen(toolkit, RTLD_LAZY | RTLD_NOLOAD);
  if (library) dlclose(library);
  return library;
}

// Without the last platform of the list Qt ends the process where there is no display. The
// application stays until the process ends, since a host may keep windows to the last.
void CreateApplication() {
  const KeptLocale locale;
  const QuietQt quiet;
  // Qt reads the arguments as long as the application lives, and takes out those that it knows. The
  // host may end that application, and the next one needs them all again.
  static char option[] = "-platform";
  static QByteArray platforms;
  static char* arguments[4];
  static int count;
  platforms = qgetenv("QT_QPA_PLATFORM");
  platforms = (platforms.isEmpty() ? QByteArray("wayland;xcb") : platforms) + ";offscreen";
  std::ranges::copy(std::to_array({program_invocation_short_name, option, platforms.data()}),
                    arguments);
  count = 3;
  // On GNOME and its like Qt takes its dialogs from GTK 3, which crash in a process with GTK 4.
  if (HostUses("libgtk-4.so.1")) QApplication::setDesktopSettingsAware(false);
  new QApplication(count, arguments);
  QApplication::setQuitOnLastWindowClosed(false);
  (new QTranslator(qApp))->setObjectName(kOwnTranslator);
}

// Qt's own texts, as those of its file dialog, are English until a translation is installed.
void FollowLanguage(QTranslator& texts) {
  const int language = ZRReuse::CurrentLanguage();
  if (texts.property("language") == language) return;
  texts.setProperty("language", language);
  QApplication::removeTranslator(&texts);
  const QLocale locale(QString::fromStdString(platform::NameOfLocale(ZRReuse::CurrentLanguage())));
  if (texts.load(locale, "qtbase", "_", QLibraryInfo::path(QLibraryInfo::TranslationsPath))) {
    QApplication::installTranslator(&texts);
  }
}

bool IsOffScreen() {
  return QApplication::platformName() == "offscreen" || QApplication::platformName() == "minimal";
}

}  // namespace

bool CanMakeWindows() {
  // Threads that ask at the same time must make only one application.
  static std::recursive_mutex mutex;
  const std::lock_guard lock(mutex);
  if (!QCoreApplication::instance() && ZRReuse::MayHaveDisplay()) CreateApplication();
  const auto* application = qobject_cast<QApplication*>(QCoreApplication::instance());
  if (!application || application->thread() != QThread::currentThread()) return false;
  auto* const texts =
      application->findChild<QTranslator*>(kOwnTranslator, Qt::FindDirectChildrenOnly);
  // A host that has made the application knows where its windows go.
  if (!texts) return true;
  FollowLanguage(*texts);
  return !IsOffScreen();
}

bool CanShowWindows() { return CanMakeWindows() && !IsOffScreen(); }

// A late message of the window system can make a window active that has just been closed. That
// window is about to be deleted, and would take the new one with it.
QWidget* OwnerOfNewWindow() {
  QWidget* owner = QApplication::activeWindow();
  while (owner && owner->isHidden()) {
    owner = owner->parentWidget() ? owner->parentWidget()->window() : nullptr;
  }
  return owner;
}
