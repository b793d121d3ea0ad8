// The controls' property pages in a form designer's window.
#include <QColorDialog>
#include <QLineEdit>
#include <QPushButton>
#include <QVBoxLayout>

#include "support/container.h"
#include "ui/on_screen.h"

namespace {

// Shows a control's property page in a window, as a form designer would, and checks that applied
// input reaches the control. Open() gives the page its site and its one object before it activates
// it, then waits for the focus that typed keys need. The tests change a value, wait until the page
// has taken it, call Apply() and read the control's property back.
class PropertyPages : public OnScreen {
 protected:
  void Open(const CLSID& pageClass, IUnknown* control) {
    ZRProcessEvents(0);  // This makes the application, which a widget needs.
    window = std::make_unique<QWidget>();
    page = CreateInstance<IPropertyPage>(pageClass);
    page->SetPageSite(&container);
    page->SetObjects(1, &control);
    QWidget* content = nullptr;
    ASSERT_EQ(page->Activate(window.get(), &content), S_OK);
    (new QVBoxLayout(window.get()))->addWidget(content);
    window->show();
    window->activateWindow();
    ASSERT_TRUE(WaitFor([&] { return window->isActiveWindow(); }));
  }

  // Declared first to outlast the page, which was given its plain address as the site.
  Container container;
  platform::ComPtr<IPropertyPage> page;
  std::unique_ptr<QWidget> window;
};

TEST_F(PropertyPages, ThatOfThePreviewTakesTypedNumbers) {
  const auto viewer = CreateInstance<IZRPrintViewer>(CLSID_ZRPrintViewer);
  Open(CLSID_ZRPrintViewerProps, viewer.get());
  Screenshot(*window, "preview_properties");
  EXPECT_EQ(container.Take(), "");
  Click(Item<QLineEdit>(*window, 20214));
  // The field refuses the x, so 7 and 5 make 75.
  Do("key ctrl+a 7 x 5");
  ASSERT_TRUE(WaitFor([&] { return Item<QLineEdit>(*window, 20214).text() == "75"; }));
  page->Apply();
  EXPECT_EQ(container.Take(), "Dirty Clean");
  std::int32_t zoom = 0;
  viewer->get_ZoomPercent(&zoom);
  EXPECT_EQ(zoom, 75);
}

TEST_F(PropertyPages, ThatOfTheDisplayTakesAChosenColor) {
  const auto viewer = CreateInstance<IZRDisplayViewer>(CLSID_ZRDisplayViewer);
  Open(CLSID_ZRDisplayViewerProps, viewer.get());
  Screenshot(*window, "display_properties");
  WhenShown<QColorDialog>([](QColorDialog& dialog) {
    dialog.setCurrentColor(QColor(0x12, 0x34, 0x56));
    dialog.accept();
  });
  Click(Item<QPushButton>(*window, 1002));
  ASSERT_TRUE(WaitFor([&] { return page->IsPageDirty() == S_OK; }));
  page->Apply();
  OLE_COLOR color = 0;
  viewer->get_SelectionBackColor(&color);
  // An OLE_COLOR holds red in its lowest byte, so red 0x12, green 0x34 and blue 0x56 read as
  // 0x563412.
  EXPECT_EQ(color, 0x563412U);
}

}  // namespace
