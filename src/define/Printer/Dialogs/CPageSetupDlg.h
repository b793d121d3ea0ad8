// Lets the user choose the paper, the orientation and the margins of the next pages. The printer
// object changes when the form is accepted, and through its button for the printer setup.
#pragma once

#include "Reuse/Window/CNumericEdit.h"
#include "define/Printer/CZRPrinter.h"

namespace ZRDefine {

class CPageSetupDlg final : public ZRReuse::Form {
 public:
  explicit CPageSetupDlg(CZRPrinter& printer);

  bool IsModified() const { return isModified_; }

 private:
  void OnCommand(std::int32_t id) override;
  bool OnOK() override;

  void LoadFromPrinter();
  void FillPaperList();
  void SelectPaper(const platform::PrinterPaper& paper);
  void OnPaperChanged();
  void OnOrientationClicked();
  bool Validate();
  void Apply();

  const DeviceSettings::NumberedPaper* ChosenPaper();      // null for a custom one
  void ShowSize(std::int32_t width, std::int32_t length);  // of the upright paper, in tenths
  ZRReuse::CNumericEdit Length(std::int32_t id);

  CZRPrinter& printer_;
  std::vector<DeviceSettings::NumberedPaper> papers_;  // as they are listed
  bool isPortrait_ = true;                             // as the lengths are shown
  bool isModified_ = false;
};

}  // namespace ZRDefine
