// Lets the user choose the paper, the orientation and the margins of the next pages. The printer
// object changes when the form is accepted, and through its button for the printer setup. Reports
// that keep the paper of their design let only the margins be chosen.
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

  const DeviceSettings::NumberedPaper* ChosenPaper();  // It is null for a custom paper.
  // The lengths are tenths of a millimetre, of the upright paper.
  void ShowSize(std::int32_t width, std::int32_t length);
  ZRReuse::CNumericEdit Length(std::int32_t id);

  CZRPrinter& printer_;
  std::vector<DeviceSettings::NumberedPaper> papers_;  // They are in the order of the list.
  bool isPortrait_ = true;  // The fields show their lengths for this orientation.
  bool isModified_ = false;
};

}  // namespace ZRDefine
