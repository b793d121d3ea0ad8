#include "Viewer/Preview/CPrintPreviewDlg.h"

#include "Print/Pages/PageTexts.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Window/DialogWindow.h"
#include "Reuse/Window/UserInterface.h"
#include "Viewer/Preview/CZRPrintViewer.h"
#include "define/Report/CZRReport.h"
#include "user_texts.h"

namespace ZRPrint {
namespace {

// A window of this size holds the whole toolbar, and an A4 page at its own width.
constexpr Size kFirstSize{900, 660};

// The window keeps this object alive, and with it the viewer and the report, until it ends.
class CPrintPreviewDlg : public std::enable_shared_from_this<CPrintPreviewDlg> {
 public:
  explicit CPrintPreviewDlg(ZRDefine::CZRReport& report) : report_(&report) {}
  // A host may keep the viewer beyond the end of this dialog.
  ~CPrintPreviewDlg() { viewer_->OnCloseButton = nullptr; }

  void Run(ZRPrintGenerateStyle style, bool isModal, bool isMaximized) {
    window_ = ZRReuse::CurrentUserInterface().CreateDialog(
        [self = shared_from_this()] { self->viewer_->Window().Destroy(); });
    if (!window_) return;
    // Making the pages can fail, and a handler can close the viewer's window.
    const struct Unshown {
      CPrintPreviewDlg& dialog;
      ~Unshown() {
        if (!dialog.isShown_) dialog.window_->Close();
      }
    } unshown{*this};
    Start(style);
    OfferToHost();
    if (!viewer_->Window().Exists()) return;
    window_->Show(kFirstSize, isMaximized, isModal);
    isShown_ = true;
    viewer_->Window().SetFocus();
    isModal ? window_->WaitForEnd() : OfferToHost();
  }

 private:
  void Start(ZRPrintGenerateStyle style) {
    window_->SetCloseQuestion([this] { return MayLoseCorrections(); });
    viewer_->OnCloseButton = [this](bool isUser) {
      if (!isUser || MayLoseCorrections()) window_->PostClose();
    };
    viewer_->Site.CreateControlWindow(window_->GetWidget(), kFirstSize.width, kFirstSize.height,
                                      nullptr);
    viewer_->AddToolbarControl(zrtctSep);
    viewer_->AddToolbarControl(zrtctClose);
    viewer_->SetReport(report_.get());
    viewer_->SetGenerateStyle(style);
    viewer_->Start();
    std::u16string title = ZRReuse::GetLangString(TextId::PrintPreview);
    if (!report_->Title.empty()) title += u" - " + report_->Title.str();
    window_->SetTitle(title);
  }

  bool MayLoseCorrections() const {
    const auto kept = shared_from_this();  // A program may end the window during the question.
    viewer_->PageView.Editor.EndEdit(true);
    const auto pages = viewer_->Pages().GetSet();
    return !pages || !HasUnsavedCorrections(*pages) ||
           ZRReuse::AskYesNo(ZRReuse::GetLangString(TextId::DiscardCorrections));
  }

  // The toolbar is built afterwards, so that a handler can still change what it holds.
  void OfferToHost() {
    report_->RaiseShowPreviewWnd(*viewer_);
    viewer_->UpdateToolbar();
  }

  const platform::ComPtr<ZRDefine::CZRReport> report_;
  const platform::ComPtr<CZRPrintViewer> viewer_ = CZRPrintViewer::Create();
  std::unique_ptr<ZRReuse::DialogWindow> window_;
  bool isShown_ = false;
};

}  // namespace

void ShowPreviewDialog(ZRDefine::CZRReport& report, ZRPrintGenerateStyle style, bool isModal,
                       bool isMaximized) {
  std::make_shared<CPrintPreviewDlg>(report)->Run(style, isModal, isMaximized);
}

}  // namespace ZRPrint
