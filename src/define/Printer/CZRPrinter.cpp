/*
 * Joins the page settings of a template with those of the next print job. Changes of the design
 * only set a flag, and Device() brings the job's settings in line at the next access. The const
 * getters of the paper do not go through Device(), so RefreshPaper must come before them. Dialogs
 * start with BeginDialog, and accepted settings are noted as the chosen paper and handed to the
 * report to be shared. Lengths are in unit_, but the device measures paper in tenths of a
 * millimetre.
 */
#include "define/Printer/CZRPrinter.h"

#include "Reuse/Messages/Messages.h"
#include "Reuse/Numbers/PaperSizes.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "define/Printer/COptionIni.h"
#include "define/Printer/Dialogs/CPageSetupDlg.h"
#include "define/Printer/Dialogs/CZRPrintDialog.h"
#include "define/Printer/Dialogs/CZRPrinterSetupDialog.h"
#include "define/Report/CZRReport.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "shells/IZRPrinter.h"
#include "user_texts.h"

namespace ZRDefine {

// The driver's own forms are known by name, for their numbers differ between printers.
static bool IsPaperKnownByName(const PrinterDesign& design) {
  const auto size = design.DesignPaperSize;
  return size > 118 && size != 255 && size != 256;
}

static const PropertyTable<PrinterDesign>& Properties() {
  using Design = PrinterDesign;
  // The strings are the keys under which templates store the values, so they must stay as they
  // are, "Oriention" included.
  static const PropertyTable<Design> table{
      StringProperty(u"PrinterName", &Design::DesignPrinterName),
      When(IsPaperKnownByName, StringProperty(u"Name", &Design::DesignPaperName)),
      Property(u"Size", &Design::DesignPaperSize),
      Property(u"Width", &Design::DesignPaperWidth),
      Property(u"Height", &Design::DesignPaperLength),
      EnumProperty(u"Oriention", &Design::DesignPaperOrientation, ZRReuse::ZRPaperOrientationNames),
      Property(u"LeftMargin", &Design::DesignLeftMargin),
      Property(u"TopMargin", &Design::DesignTopMargin),
      Property(u"RightMargin", &Design::DesignRightMargin),
      Property(u"BottomMargin", &Design::DesignBottomMargin),
      EnumProperty(u"PrintRotation", &Design::PrintRotation, ZRReuse::ZRDrawRotationNames),
      Property(u"PrintOffsetX", &Design::PrintOffsetX),
      Property(u"PrintOffsetY", &Design::PrintOffsetY),
      Property(u"PrintOffsetSaveToLocal", &Design::PrintOffsetSaveToLocal),
  };
  return table;
}

platform::ComPtr<CZRPrinter> CZRPrinter::Create() { return platform::MakeObject<CZRPrinter>(); }

void CZRPrinter::SaveProperties(CRPropertyEncoderBase& writer) { Properties().Save(writer, *this); }
bool CZRPrinter::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

void CZRPrinter::SetDesignPaperSize(std::int32_t value) {
  if (DesignPaperSize == value) return;
  DesignPaperSize = value;
  // This comes first because it takes the report's unit, to which the paper's measures are then
  // converted.
  OnDesignMarginChanged();
  TakeSizeOfNumberedPaper();
}

bool CZRPrinter::HasUsualPaperSize() const {
  const PrinterDesign usual;
  return DesignPaperWidth == usual.DesignPaperWidth && DesignPaperLength == usual.DesignPaperLength;
}

void CZRPrinter::TakeSizeOfNumberedPaper() {
  const ZRReuse::PaperSize* const paper = ZRReuse::FindPaperSize(DesignPaperSize);
  // A number without known measures leaves the width and length as they were.
  if (!paper) return;
  DesignPaperWidth = FromTenths(paper->width);
  DesignPaperLength = FromTenths(paper->length);
}

void CZRPrinter::AttachToReport(CZRReport& report) {
  report_ = &report;
  unit_ = report.Unit;
  // The unit must be set before, for the usual margin is converted to it.
  ResetRunTimeSettings();
}

void CZRPrinter::ResetRunTimeSettings() {
  LeftMargin = RightMargin = TopMargin = BottomMargin = ZRReuse::CmToUnit(kUsualMargin, unit_);
  SheetPaperSize = 0;
  SheetPages = zrsp1Page;
  PrintRotation = zrprRotate0;
}

// Changes of the paper, the printer and other design settings come here too, not only those of
// margins. Margins that a host has set for the job are overwritten at once, while the device
// follows at the next call of Device().
void CZRPrinter::OnDesignMarginChanged() {
  isDesignChanged_ = true;
  if (report_) unit_ = report_->Unit;
  LeftMargin = DesignLeftMargin;
  RightMargin = DesignRightMargin;
  TopMargin = DesignTopMargin;
  BottomMargin = DesignBottomMargin;
}

// The device's paper is measured in tenths of a millimetre whatever the unit is, so it is not
// converted. The caller must name the unit that the lengths really have.
void CZRPrinter::ConvertUnit(ZRUnit from, ZRUnit to) {
  for (double* length : {&LeftMargin, &RightMargin, &TopMargin, &BottomMargin, &DesignLeftMargin,
                         &DesignRightMargin, &DesignTopMargin, &DesignBottomMargin,
                         &DesignPaperWidth, &DesignPaperLength, &PrintOffsetX, &PrintOffsetY}) {
    *length = ZRReuse::ConvertLengthUnit(*length, from, to);
  }
  unit_ = to;
}

// --- the next job ----------------------------------------------------------------------------

DeviceSettings& CZRPrinter::Device() {
  if (!device_) device_ = DeviceSettings::OfDefaultPrinter();
  // The flag must be cleared before the call, for FollowDesign uses setters that call Device()
  // again and would otherwise recurse without end. The device must exist by then, since
  // TakeDesignPaper reads it directly.
  if (std::exchange(isDesignChanged_, false)) FollowDesign();
  return *device_;
}

void CZRPrinter::FollowDesign() {
  // The printer comes first, because another printer replaces the whole settings except the
  // orientation, and would undo a paper set before.
  if (!DesignPrinterName.empty()) SetPrinterName(DesignPrinterName);
  TakeDesignPaper();
  SetPaperOrientation(DesignPaperOrientation);
}

void CZRPrinter::TakeDesignPaper() {
  // The design wants the printer's own paper, so what the device has stays.
  if (DesignPaperSize == zrpkPrinterPaper) return;
  if (IsPaperKnownByName(*this) && !DesignPaperName.IsNull()) {
    device_->SetPaperName(DesignPaperName);
  } else {
    device_->SetPaperSize(DesignPaperSize);
  }
  // Only a custom paper takes its measures from the design. Other papers are known by their number
  // or name.
  if (device_->paperSize != kCustomPaper) return;
  device_->paperWidth = ToTenths(DesignPaperWidth);
  device_->paperLength = ToTenths(DesignPaperLength);
}

void CZRPrinter::RefreshPaper() {
  if (device_ || DesignPaperSize == zrpkPrinterPaper) Device();
}

double CZRPrinter::FromTenths(std::int32_t length) const {
  return ZRReuse::CmToUnit(length / 100.0, unit_);
}
std::int32_t CZRPrinter::ToTenths(double length) const {
  // A centimetre has 100 tenths of a millimetre. The half rounds to the nearest one, so 21.59 cm
  // gives 2159 even if the product comes out slightly below that.
  return ZRReuse::TruncateToInteger(ZRReuse::ConvertLengthUnit(length, unit_, zrmuCm) * 100 + 0.5);
}

double CZRPrinter::PaperWidth() const {
  return device_ ? FromTenths(device_->GetPaper().width) : DesignPaperWidth;
}
double CZRPrinter::PaperLength() const {
  return device_ ? FromTenths(device_->GetPaper().length) : DesignPaperLength;
}
void CZRPrinter::SetPaperWidth(double width) { Device().paperWidth = ToTenths(width); }
void CZRPrinter::SetPaperLength(double length) { Device().paperLength = ToTenths(length); }

std::u16string_view CZRPrinter::PrinterName() {
  const auto& printer = Device().printer;
  return printer ? std::u16string_view(printer->name) : std::u16string_view();
}

// Without a printer, or with the name that it has already, nothing changes. Otherwise the new
// printer's settings replace the old ones, copies and paper included, and only the orientation is
// carried over. When the report prints on its design paper, that paper is then set again.
void CZRPrinter::SetPrinterName(std::u16string_view name) {
  DeviceSettings& device = Device();
  if (!device.printer || device.printer->name == name) return;
  auto printer = platform::FindPrinter(name);
  const ZRPaperOrientation orientation = device.orientation;
  device =
      printer ? DeviceSettings::OfPrinter(std::move(printer)) : DeviceSettings::OfDefaultPrinter();
  device.orientation = orientation;
  if (KeepsDesignPaper()) TakeDesignPaper();
}

bool CZRPrinter::CheckPrinterInstalled() {
  if (Device().printer) return true;
  ZRReuse::ShowMessageByIdIfEnabled(TextId::NoPrinter, ZRReuse::MessageStyle::Error);
  return false;
}

void CZRPrinter::LoadPrintOffsets() {
  if (PrintOffsetSaveToLocal) {
    // If nothing is stored for this printer, the offsets stay as they are.
    COptionIni::OfProcess().GetPrintOffset(PrinterName(), unit_, PrintOffsetX, PrintOffsetY);
  }
}

void CZRPrinter::ResetPrintJob() {
  PrintRangeType = zrprtAllPages;
  PrintPageType = zrpptAllPages;
  SelectionPrintPages = u"";
  PageCount = -1;
  // This goes through Device(), so it loads the printer's settings if nothing has done so yet.
  SetCopies(1);
}

// --- dialogs ---------------------------------------------------------------------------------

// The host's handlers run while a dialog is shown and may let go of the printer, so each dialog
// holds it.
using KeptPrinter = platform::ComPtr<CZRPrinter>;

bool CZRPrinter::KeepsDesignPaper() const { return report_ && report_->PrintAsDesignPaper; }

bool CZRPrinter::BeginDialog() {
  if (!CheckPrinterInstalled()) return false;
  if (report_) report_->ApplySharePrintSetup();
  Device().keepsPaper = KeepsDesignPaper();
  return true;
}

void CZRPrinter::NoteChosenPaper(const DeviceSettings& before) {
  // Only another paper counts as a choice. When a dialog is accepted with the same paper, an
  // earlier choice stays.
  if (!Device().HasPaperOf(before)) chosenPaper_ = Device();
}

void CZRPrinter::ApplyDeviceSettings(const DeviceSettings& chosen) {
  // The new settings must be in place before NoteChosenPaper, which compares the device with the
  // former ones.
  const DeviceSettings before = std::exchange(Device(), chosen);
  NoteChosenPaper(before);
  if (report_) report_->StoreSharePrintSetup();
}

bool CZRPrinter::PrintDialog() {
  const KeptPrinter kept(this);
  if (!BeginDialog()) return false;
  LoadPrintOffsets();
  // PrinterName() answers a view into the device's printer, which ApplyDeviceSettings replaces, so
  // the name is copied.
  const std::u16string formerPrinter(PrinterName());
  CZRPrintDialog dialog(*this);
  if (!dialog.DoModal()) return false;

  ApplyDeviceSettings(dialog.Device);
  // Another printer needs an entry of its own even when the offsets are the same. PrinterName() is
  // already the chosen one here, and the comparison must come before the offsets are taken over
  // below.
  if (PrintOffsetSaveToLocal && (dialog.OffsetX != PrintOffsetX || dialog.OffsetY != PrintOffsetY ||
                                 PrinterName() != formerPrinter)) {
    COptionIni::OfProcess().SetPrintOffset(PrinterName(), unit_, dialog.OffsetX, dialog.OffsetY);
  }
  PrintOffsetX = dialog.OffsetX;
  PrintOffsetY = dialog.OffsetY;
  // Only the part with the page range and sheets is assigned. The device settings came in above.
  PrintJobSettings::operator=(dialog.Job);
  return true;
}

bool CZRPrinter::PrinterSetupDialog() {
  const KeptPrinter kept(this);
  if (!BeginDialog()) return false;
  CZRPrinterSetupDialog dialog(Device(), CZRPrinterSetupDialog::kSetup);
  if (!dialog.DoModal()) return false;
  ApplyDeviceSettings(dialog.Device);
  // The user's choice of printer stays, but the paper and orientation of the design are put back
  // over what was chosen.
  if (KeepsDesignPaper()) {
    TakeDesignPaper();
    SetPaperOrientation(DesignPaperOrientation);
  }
  return true;
}

bool CZRPrinter::PageSetupDialog() {
  const KeptPrinter kept(this);
  if (!BeginDialog()) return false;
  // The dialog works on this printer itself and not on a copy of the settings, so the state from
  // before is needed to tell what has changed.
  const DeviceSettings before = Device();
  CPageSetupDlg dialog(*this);
  const bool isApplied = dialog.DoModal() && dialog.IsModified();
  // This runs after a cancelled dialog too, since a paper that changed meanwhile remains in the
  // device.
  NoteChosenPaper(before);
  if (isApplied && report_) report_->StoreSharePrintSetup();
  // Its button for the printer setup may have changed the paper, even when the user then cancels.
  return isApplied || Device() != before;
}

}  // namespace ZRDefine
