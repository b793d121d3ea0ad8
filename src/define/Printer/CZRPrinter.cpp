#include "define/Printer/CZRPrinter.h"

#include "define/Report/CZRReport.h"
#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "shells/IZRPrinter.h"

namespace ZRDefine {

// The driver's own forms are known by name, for their numbers differ between printers.
static bool IsPaperKnownByName(const PrinterDesign& design) {
  const auto size = design.DesignPaperSize;
  return size > 118 && size != 255 && size != 256;
}

static const PropertyTable<PrinterDesign>& Properties() {
  using Design = PrinterDesign;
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

void CZRPrinter::AttachToReport(CZRReport& report) {
  report_ = &report;
  unit_ = report.Unit;
  ResetRunTimeSettings();
}

void CZRPrinter::ResetRunTimeSettings() {
  LeftMargin = RightMargin = TopMargin = BottomMargin = ZRReuse::CmToUnit(kUsualMargin, unit_);
  SheetPaperSize = 0;
  SheetPages = zrsp1Page;
  PrintRotation = zrprRotate0;
}

void CZRPrinter::OnDesignMarginChanged() {
  if (report_) unit_ = report_->Unit;
  LeftMargin = DesignLeftMargin;
  RightMargin = DesignRightMargin;
  TopMargin = DesignTopMargin;
  BottomMargin = DesignBottomMargin;
}

void CZRPrinter::ConvertUnit(ZRUnit from, ZRUnit to) {
  for (double* length : {&LeftMargin, &RightMargin, &TopMargin, &BottomMargin, &DesignLeftMargin,
                         &DesignRightMargin, &DesignTopMargin, &DesignBottomMargin,
                         &DesignPaperWidth, &DesignPaperLength, &PrintOffsetX, &PrintOffsetY}) {
    *length = ZRReuse::ConvertLengthUnit(*length, from, to);
  }
  unit_ = to;
}

}  // namespace ZRDefine
