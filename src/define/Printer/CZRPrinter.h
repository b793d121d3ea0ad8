// Page and printer settings: those that the template stores (Design...), and those of the next
// print job, which start from them.
//
// Reports that never print need no printer: the job's paper is the designed one until something
// asks for the printer's.
#pragma once

#include <optional>

#include "Reuse/Numbers/LengthUnit.h"
#include "define/Printer/DeviceSettings.h"
#include "platform/com/object.h"
#include "platform/com/text.h"
#include "zregn6.h"

namespace ZRDefine {

class CRPropertyEncoderBase;
class CRPropertyDecoderBase;
class CZRReport;

inline constexpr double kUsualMargin = 2.5;  // centimetres

// What templates store, in the report's unit.
struct PrinterDesign {
  double DesignLeftMargin = kUsualMargin;
  double DesignRightMargin = kUsualMargin;
  double DesignTopMargin = kUsualMargin;
  double DesignBottomMargin = kUsualMargin;
  double DesignPaperWidth = 21;
  double DesignPaperLength = 29.7F;  // the nearest float, as it is stored everywhere
  // 9 is A4; 255 the printer's own paper, 256 one of DesignPaperWidth and DesignPaperLength.
  std::int32_t DesignPaperSize = 9;
  ZRPaperOrientation DesignPaperOrientation = zrpoPortriat;
  platform::Text DesignPaperName;
  platform::Text DesignPrinterName;
  ZRDrawRotation PrintRotation = zrprRotate0;
  double PrintOffsetX = 0;                  // to the right
  double PrintOffsetY = 0;                  // downwards
  VARIANT_BOOL PrintOffsetSaveToLocal = 0;  // kept on this computer for each printer
};

// Kept for hosts, of no effect.
struct PrinterDesignNotes {
  ZRPaperKind DesignPaperKind{};
  ZRPaperSourceKind DesignPaperSource{};
  ZRCollateKind DesignPrintCollate{};
  ZRDuplexKind DesignPrintDuplex{};
};

struct PrintJobSettings {
  ZRPrintRangeType PrintRangeType = zrprtAllPages;
  ZRPrintPageType PrintPageType = zrpptAllPages;
  platform::Text SelectionPrintPages;  // "1,3,5-12"
  std::int32_t PageCount = 9999;       // the last page that can be asked for
  std::int32_t CurPageNo = 0;          // 0: there is no current page
  std::int32_t SheetPaperSize = 0;     // the paper that sheets are scaled to; 0 leaves them
  ZRSheetPages SheetPages = zrsp1Page;
};

class CZRPrinter : public platform::Object,
                   public PrinterDesign,
                   public PrinterDesignNotes,
                   public PrintJobSettings {
 public:
  using Interface = IZRPrinter;
  static platform::ComPtr<CZRPrinter> Create();

  // Run-time margins.
  double LeftMargin = kUsualMargin, RightMargin = kUsualMargin;
  double TopMargin = kUsualMargin, BottomMargin = kUsualMargin;

  // --- the next job's paper and printer --------------------------------------------------------

  // For whoever reads the paper below: it follows the design, or is the printer's if that says so.
  void RefreshPaper();
  double PaperWidth() const;
  double PaperLength() const;
  std::int32_t PaperSize() const { return device_ ? device_->paperSize : DesignPaperSize; }
  ZRPaperOrientation PaperOrientation() const {
    return device_ ? device_->orientation : DesignPaperOrientation;
  }
  ZRPaperSourceKind PaperSource() const { return device_ ? device_->paperSource : zrpskDefault; }
  void SetPaperWidth(double width);
  void SetPaperLength(double length);
  void SetPaperSize(std::int32_t size) { Device().SetPaperSize(size); }
  void SetPaperOrientation(ZRPaperOrientation orientation) {
    Device().orientation = orientation == zrpoPortriat ? zrpoPortriat : zrpoLandscape;
  }
  void SetPaperSource(ZRPaperSourceKind source) { Device().paperSource = source; }
  std::u16string_view PaperName() { return Device().GetPaperName(); }
  void SetPaperName(std::u16string_view name) { Device().SetPaperName(name); }

  // The default printer stands in for one that there is not.
  std::u16string_view PrinterName();
  void SetPrinterName(std::u16string_view name);

  std::int32_t Copies() { return Device().copies; }
  void SetCopies(std::int32_t copies) { Device().copies = static_cast<std::int16_t>(copies); }
  bool Collate() { return Device().collate; }
  void SetCollate(VARIANT_BOOL collate) { Device().collate = collate; }
  ZRDuplexKind Duplex() { return Device().duplex; }
  void SetDuplex(ZRDuplexKind duplex) { Device().duplex = duplex; }

  // All false without a printer.
  bool CanCollate() { return Device().printer && Device().printer->CanCollate(); }
  bool CanDuplex() { return Device().printer && Device().printer->CanPrintBothSides(); }
  bool Online() { return Device().printer && Device().printer->State().IsOnline(); }
  bool SupportCustomPaper() { return Device().printer && Device().printer->TakesAnyPaperSize(); }
  bool CheckPrinterInstalled();  // tells the user when there is none

  void _OpenPrinter() { Device(); }
  void _ClosePrinter() {}

  // The next job's settings, brought in line with the design.
  DeviceSettings& Device();
  ZRUnit LengthUnit() const { return unit_; }
  // These convert between that unit and the tenths of a millimetre in which papers are measured.
  double FromTenths(std::int32_t length) const;
  std::int32_t ToTenths(double length) const;

  // Each answers true when the user has accepted it, and changes nothing otherwise.
  bool PrintDialog();
  bool PrinterSetupDialog();
  bool PageSetupDialog();

  void LoadPrintOffsets();  // those kept for the printer, if they are kept
  void ResetPrintJob();     // after a job

  // --- the design ------------------------------------------------------------------------------

  void SetDesignLeftMargin(double value) { Change(DesignLeftMargin, value); }
  void SetDesignRightMargin(double value) { Change(DesignRightMargin, value); }
  void SetDesignTopMargin(double value) { Change(DesignTopMargin, value); }
  void SetDesignBottomMargin(double value) { Change(DesignBottomMargin, value); }
  void SetDesignPaperWidth(double value) { Change(DesignPaperWidth, value); }
  void SetDesignPaperLength(double value) { Change(DesignPaperLength, value); }
  void SetDesignPaperSize(std::int32_t value) { Change(DesignPaperSize, value); }
  void SetDesignPaperOrientation(ZRPaperOrientation value) {
    Change(DesignPaperOrientation, value);
  }
  void SetDesignPaperName(std::u16string_view value) { Change(DesignPaperName, value); }
  void SetDesignPrinterName(std::u16string_view value) { Change(DesignPrinterName, value); }
  void SetDesignPaperKind(ZRPaperKind value) { Change(DesignPaperKind, value); }
  void SetDesignPaperSource(ZRPaperSourceKind value) { Change(DesignPaperSource, value); }
  void SetDesignPrintCollate(ZRCollateKind value) { Change(DesignPrintCollate, value); }
  void SetDesignPrintDuplex(ZRDuplexKind value) { Change(DesignPrintDuplex, value); }

  // Ends what a former template or job has left.
  void AttachToReport(CZRReport& report);
  void ResetDesignSettings() { PrinterDesign::operator=({}); }
  void ResetRunTimeSettings();
  // The print job follows the design settings again, in the report's unit.
  void OnDesignMarginChanged();
  void AssignSettings(const CZRPrinter& other) { PrinterDesign::operator=(other); }
  void ConvertUnit(ZRUnit from, ZRUnit to);

  void SaveProperties(CRPropertyEncoderBase& writer);
  bool LoadProperties(CRPropertyDecoderBase& reader);

 private:
  template <class T, class Value>
  void Change(T& setting, const Value& value) {
    if (setting == value) return;
    setting = value;
    OnDesignMarginChanged();
  }

  bool BeginDialog();
  void ApplyDeviceSettings(const DeviceSettings& chosen);
  void FollowDesign();
  void TakeDesignPaper();

  platform::WeakPtr<CZRReport> report_;
  ZRUnit unit_ = zrmuCm;
  std::optional<DeviceSettings> device_;  // from the first need on
  bool isDesignChanged_ = false;          // since the device settings followed it
};

}  // namespace ZRDefine
