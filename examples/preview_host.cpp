// The print preview inside a Qt program's own window:  example_preview examples/statement.zrf
#include <platform/com/control.h>
#include <platform/com/pointer.h>
#include <platform/com/text.h>
#include <zregn6.h>

#include <QApplication>
#include <QMainWindow>

// The class's factory makes the object and is asked for Interface at once, so no second query is
// needed. The factory is released on return, and the caller owns the object.
template <class Interface>
platform::ComPtr<Interface> Create(const CLSID& id) {
  platform::ComPtr<IClassFactory> factory;
  platform::ComPtr<Interface> object;
  DllGetClassObject(id, IClassFactory::iid, (void**)factory.Out());
  factory->CreateInstance(nullptr, Interface::iid, (void**)object.Out());
  return object;
}

int main(int count, char** arguments) {
  QApplication application(count, arguments);
  const auto report = Create<IZorbelReport>(CLSID_ZorbelReport);
  VARIANT_BOOL isLoaded = 0;
  // value(1) gives an empty text when there is no argument, where an index would be out of range.
  const std::u16string file = application.arguments().value(1).toStdU16String();
  report->LoadFromFile(platform::BstrArg(file), &isLoaded);
  if (!isLoaded) return 1;

  const auto viewer = Create<IZRPrintViewer>(CLSID_ZRPrintViewer);
  QMainWindow window;
  QWidget* preview = nullptr;
  platform::QueryFor<IControlWindow>(viewer.get())
      ->CreateControlWindow(&window, 900, 700, &preview);
  // The window now owns the widget. It is declared after viewer, so it is destroyed first.
  window.setCentralWidget(preview);
  window.show();
  viewer->put_Report(report.get());
  viewer->Start();
  return application.exec();
}
