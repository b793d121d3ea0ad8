#include "application.h"

#include <QApplication>
#include <QThread>
#include <clocale>
#include <mutex>
#include <string>

#include "Reuse/Utility/UserInterface.h"

namespace {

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

// Without the last platform of the list Qt ends the process where there is no display. The
// application stays until the process ends, since a host may keep windows to the last.
void CreateApplication() {
  const KeptLocale locale;
  const QuietQt quiet;
  static QByteArray platforms = qgetenv("QT_QPA_PLATFORM");
  platforms = (platforms.isEmpty() ? QByteArray("wayland;xcb") : platforms) + ";offscreen";
  static char option[] = "-platform";
  static char* arguments[] = {program_invocation_short_name, option, platforms.data(), nullptr};
  static int count = 3;
  new QApplication(count, arguments);
  QApplication::setQuitOnLastWindowClosed(false);
}

}  // namespace

bool CanShowWindows() {
  static std::recursive_mutex mutex;  // threads that ask at once must make one application
  const std::lock_guard lock(mutex);
  if (!QCoreApplication::instance() && ZRReuse::MayHaveDisplay()) CreateApplication();
  const auto* application = qobject_cast<QApplication*>(QCoreApplication::instance());
  return application && application->thread() == QThread::currentThread() &&
         QApplication::platformName() != "offscreen" && QApplication::platformName() != "minimal";
}
