// Page and printer settings: those that the template stores (Design...), and those of the next
// print job, which start from them.
//
// Reports that never print need no printer: the job's paper is the designed one until something
// asks for the printer's. From then on the job's settings stand in DeviceSettings.h.
//
// CUPS drivers bring no dialogs, so all of a printer's are our own forms (Dialogs/).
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

inline constexpr double kUsualMargin = 2.5;  // It is in centimetres.

// Templates store these settings. Lengths are in the report's unit.
struct PrinterDesign {
  double DesignLeftMargin = kUsualMargin;
  double DesignRightMargin = kUsualMargin;
  double DesignTopMargin = kUsualMargin;
  double DesignBottomMargin = kUsualMargin;
  double DesignPaperWidth = 21;
  double DesignPaperLength = 29.7F;  // Stored templates have the nearest float here.
  // The number 9 is A4, 255 is the paper in the printer, and 256 is one of the size above.
  std::int32_t DesignPaperSize = 9;
  ZRPaperOrientation DesignPaperOrientation = zrpoPortriat;
  platform::Text DesignPaperName;
  platform::Text DesignPrinterName;
  ZRDrawRotation PrintRotation = zrprRotate0;
  // The offsets move the print to the right and down.
  double PrintOffsetX = 0;
  double PrintOffsetY = 0;
  VARIANT_BOOL PrintOffsetSaveToLocal = 0;  // This computer keeps offsets for each printer.
};

// Hosts can put and read these settings, but they have no effect.
struct PrinterDesignNotes {
  ZRPaperKind DesignPaperKind{};
  ZRPaperSourceKind DesignPaperSource{};
  ZRCollateKind DesignPrintCollate{};
  ZRDuplexKind DesignPrintDuplex{};
};

struct PrintJobSettings {
  ZRPrintRangeType PrintRangeType = zrprtAllPages;
  ZRPrintPageType PrintPageType = zrpptAllPages;
  platform::Text SelectionPrintPages;  // It reads like "1,3,5-12".
  std::int32_t PageCount = 9999;       // This is the last page that can be asked for.
  std::int32_t CurPageNo = 0;          // With 0 there is no current page.
  std::int32_t SheetPaperSize = 0;     // Sheets are scaled to this paper, unless it is 0.
  ZRSheetPages SheetPages = zrsp1Page;
};

class CZRPrinter : public platform::Object,
                   public PrinterDesign,
                   public PrinterDesignNotes,
                   public PrintJobSettings {
 public:
  using Interface = IZRPrinter;
  static platform::ComPtr<CZRPrinter> Create();

  // These are the margins of the next pages. They follow each change of the design.
  double LeftMargin = kUsualMargin, RightMargin = kUsualMargin;
  double TopMargin = kUsualMargin, BottomMargin = kUsualMargin;

  // --- the next job's paper and printer --------------------------------------------------------

  // Whoever makes pages calls this before reading the paper. It applies changes of the design, and
  // asks the printer only when the design wants the printer's own paper.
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

  // A name that no printer has selects the default printer.
  std::u16string_view PrinterName();
  void SetPrinterName(std::u16string_view name);

  std::int32_t Copies() { return Device().copies; }
  void SetCopies(std::int32_t copies) { Device().copies = static_cast<std::int16_t>(copies); }
  bool Collate() { return Device().collate; }
  void SetCollate(VARIANT_BOOL collate) { Device().collate = collate; }
  ZRDuplexKind Duplex() { return Device().duplex; }
  void SetDuplex(ZRDuplexKind duplex) { Device().duplex = duplex; }

  // These four answer false without a printer.
  bool CanCollate() { return Device().printer && Device().printer->CanCollate(); }
  bool CanDuplex() { return Device().printer && Device().printer->CanPrintBothSides(); }
  bool Online() { return Device().printer && Device().printer->State().IsOnline(); }
  bool SupportCustomPaper() { return Device().printer && Device().printer->TakesAnyPaperSize(); }
  bool CheckPrinterInstalled();  // It tells the user when there is none.

  // CUPS needs no open printer, so hosts that call these two only get the settings loaded.
  void _OpenPrinter() { Device(); }
  void _ClosePrinter() {}

  // Answers the next job's settings, after bringing them in line with the design.
  DeviceSettings& Device();
  // Tells whether the user, or the setup that reports share, has chosen the paper that the device
  // has now. Pages made for another one are scaled to it. What a host puts is printed as it stands.
  bool HasChosenPaper() { return chosenPaper_ && Device().HasPaperOf(*chosenPaper_); }
  // Call this after a choice. It gets the settings from before.
  void NoteChosenPaper(const DeviceSettings& before);
  ZRUnit LengthUnit() const { return unit_; }
  // These convert between that unit and the tenths of a millimetre in which papers are measured.
  double FromTenths(std::int32_t length) const;
  std::int32_t ToTenths(double length) const;

  // Each answers true when the user has accepted it, and changes nothing otherwise.
  bool PrintDialog();
  bool PrinterSetupDialog();
  bool PageSetupDialog();

  // With PrintOffsetSaveToLocal, takes the offsets that this computer keeps for the printer.
  void LoadPrintOffsets();
  // Takes back the page range and the copies when a job has ended.
  void ResetPrintJob();

  // --- the design ------------------------------------------------------------------------------

  void SetDesignLeftMargin(double value) { Change(DesignLeftMargin, value); }
  void SetDesignRightMargin(double value) { Change(DesignRightMargin, value); }
  void SetDesignTopMargin(double value) { Change(DesignTopMargin, value); }
  void SetDesignBottomMargin(double value) { Change(DesignBottomMargin, value); }
  void SetDesignPaperWidth(double value) { Change(DesignPaperWidth, value); }
  void SetDesignPaperLength(double value) { Change(DesignPaperLength, value); }
  // A paper with known measures brings its width and length.
  void SetDesignPaperSize(std::int32_t value);
  void SetDesignPaperOrientation(ZRPaperOrientation value) {
    Change(DesignPaperOrientation, value);
  }
  void SetDesignPaperName(std::u16string_view value) { Change(DesignPaperName, value); }
  void SetDesignPrinterName(std::u16string_view value) { Change(DesignPrinterName, value); }
  void SetDesignPaperKind(ZRPaperKind value) { Change(DesignPaperKind, value); }
  void SetDesignPaperSource(ZRPaperSourceKind value) { Change(DesignPaperSource, value); }
  void SetDesignPrintCollate(ZRCollateKind value) { Change(DesignPrintCollate, value); }
  void SetDesignPrintDuplex(ZRDuplexKind value) { Change(DesignPrintDuplex, value); }

  // Takes the report's unit, and resets the margins and sheets that a former job has left.
  void AttachToReport(CZRReport& report);
  void ResetDesignSettings() { PrinterDesign::operator=({}); }
  void ResetRunTimeSettings();
  // The print job follows the design settings again, in the report's unit.
  void OnDesignMarginChanged();
  void AssignSettings(const CZRPrinter& other) { PrinterDesign::operator=(other); }
  void ConvertUnit(ZRUnit from, ZRUnit to);
  // Answers whether the designed width and length are those that a new report has.
  bool HasUsualPaperSize() const;
  void TakeSizeOfNumberedPaper();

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
  bool KeepsDesignPaper() const;

  platform::WeakPtr<CZRReport> report_;
  ZRUnit unit_ = zrmuCm;
  std::optional<DeviceSettings> device_;  // It is set from the first need on.
  std::optional<DeviceSettings> chosenPaper_;
  bool isDesignChanged_ = false;  // The device settings have not followed the design yet.
};

}  // namespace ZRDefine
