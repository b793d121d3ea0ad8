// The window in which a report shows its own preview.
#include "Reuse/Window/DialogWindow.h"
#include "Viewer/Preview/preview.h"
#include "define/Utility/CZRBinaryObject.h"
#include "support/print_server.h"
#include "user_texts.h"

namespace testing_support {
namespace {

// The user closes it by asking MayClose, as a real window does.
struct StatedDialog final : DialogWindow {
  explicit StatedDialog(std::function<void()> ended) : onEnd(std::move(ended)) {}

  QWidget* GetWidget() const override { return nullptr; }
  void SetTitle(std::u16string_view) override {}
  void SetCloseQuestion(std::function<bool()> question) override { MayClose = question; }
  void Show(Size, bool, bool) override {}
  void WaitForEnd() override {}
  // The callback is taken out before it runs, so a second Close, even one made from inside the
  // callback, finds nothing to call.
  void Close() override {
    if (const auto end = std::exchange(onEnd, nullptr)) end();
  }
  // This only notes the request. The end callback waits for Close, so a test can read isClosing
  // and go on using the preview.
  void PostClose() override { isClosing = true; }

  std::function<void()> onEnd;
  std::function<bool()> MayClose;
  bool isClosing = false;
};

struct DialogDesktop : BitmapDesktop {
  std::unique_ptr<DialogWindow> CreateDialog(std::function<void()> onEnd) override {
    auto made = std::make_unique<StatedDialog>(std::move(onEnd));
    // The caller owns the window; this plain pointer is good only for as long as the caller keeps
    // it.
    dialog = made.get();
    return made;
  }
  StatedDialog* dialog = nullptr;
};

class PreviewDialog : public Preview {
 protected:
  PreviewDialog() {
    // The handler must stand before PrintPreviewEx, because the lines after that call already use
    // the viewer it stores, which replaces the one the base class made.
    reportEvents->On["ShowPreviewWnd"] = [this] {
      viewer = dynamic_cast<CZRPrintViewer*>(reportEvents->LastObject);
      viewer->EditMode = zrpemClickToEdit;
      viewer->ShowPrintDlg = 0;
    };
    report->Printer->SetPrinterName(u"Office");
    report->PrintPreviewEx(zrpgsAll, false, false);
    viewer->Refresh();  // Only now are texts to be corrected.
    // The base class connected its log to its own viewer, so the replacement needs a new one.
    events = EventLog::Connect(*viewer, _IZRPrintViewerEvents::info);
  }
  // The body runs before the members are destroyed, so the end callback still finds the desktop
  // and the report.
  ~PreviewDialog() override { dialogs.dialog->Close(); }

  void Correct() const {
    ViewWindow().Click(At(1, 40, 60));
    Family().editBox->Type(u"Bern", true);
  }
  // Answers whether the window asks before it lets the user's Escape close it.
  bool Asks() {
    dialogs.texts.clear();
    dialogs.dialog->isClosing = false;
    Press(VK_ESCAPE);
    const bool asks = std::ranges::count(dialogs.texts, GetLangString(TextId::DiscardCorrections));
    // A question answered with no gives !true || false, so the window must stay open; without a
    // question it must close.
    EXPECT_EQ(dialogs.dialog->isClosing, !asks || dialogs.answer);
    return asks;
  }

  const PrintServer server;
  DialogDesktop dialogs;
};

TEST_F(PreviewDialog, AsksBeforeCorrectionsAreLost) {
  EXPECT_FALSE(Asks());
  const auto exports = [&](ZRExportType type, const char* name) {
    // The copies are needed: type and name are gone by the time a case runs its action.
    return [=, this] { report->ExportDirect(type, PathOf(name), false, false); };
  };
  // The order counts. The second case leaves a.csv as a plain file, so the third can't create
  // a.pdf below it, and the host's handler comes last because it stays connected.
  const struct {
    const char* name;
    std::function<void()> act;
    bool asks;
  } cases[] = {
      {"nothing", [] {}, true},
      {"a file of cells lacks them", exports(zretCSV, "a.csv"), true},
      {"a file that can't be written", exports(zretPDF, "a.csv/a.pdf"), true},
      {"another page", [&] { viewer->SetCurPageNo(2), viewer->OnCommand(kPrintCurrentPageItem); },
       true},
      {"the page", [&] { viewer->SetCurPageNo(1), viewer->OnCommand(kPrintCurrentPageItem); },
       false},
      {"all pages", [&] { viewer->DoToolbarCommand(zrtctPrint); }, false},
      {"a PDF", exports(zretPDF, "a.pdf"), false},
      {"pictures", exports(zretIMG, "a.tif"), false},
      {"a document", [&] { report->SaveDocumentFile(PathOf("a.zrd")); }, false},
      {"the host",
       [&] {
         events->On["CloseButtonClick"] = [&] { report->GenerateDocumentData(); };
       },
       false},
  };
  for (const auto& [name, act, asks] : cases) {
    // An earlier case may have left page 2 current, while Correct clicks on page 1.
    viewer->SetCurPageNo(1);
    Correct();
    act();
    EXPECT_EQ(Asks(), asks) << name;
  }
}

TEST_F(PreviewDialog, AsksOnlyTheUser) {
  Correct();
  EXPECT_FALSE(dialogs.dialog->MayClose());
  EXPECT_TRUE(Asks());
  EXPECT_THAT(TextOfPage(1), testing::HasSubstr("Bern")) << "No leaves all as it is";
  dialogs.answer = true;
  EXPECT_TRUE(dialogs.dialog->MayClose());
  // Saying yes above did not drop the correction, so Escape asks once more.
  EXPECT_TRUE(Asks());

  dialogs.texts.clear();
  viewer->DoToolbarCommand(zrtctClose);
  EXPECT_TRUE(dialogs.dialog->isClosing);
  EXPECT_THAT(dialogs.texts, testing::IsEmpty());
}

}  // namespace
}  // namespace testing_support
