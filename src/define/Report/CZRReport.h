// The report: the object that a host creates first, and to which everything else belongs.
//
// CZRReport itself holds the definition. Each job that is done with the definition is a base class
// in a file of its own name, which owns the state of that job. Hosts and the rest of the engine see
// the public members of them all as those of the report, and public fields as properties.
//
//   ReportSettings   the plain properties that a template stores
//   ReportNames      finds controls, fields, parameters and system variables by name
//   ReportData       fetches and prepares the data of a run
//   ReportEvents     raises events and runs the template's scripts
//   ReportFiles      loads and saves templates
//   ReportPrinting   prints, previews and makes documents
//   ReportExport     exports files
//   ReportDesigner   serves designer programs
//
// A handler may do anything to the report, and even release it. So a function that raises events
// holds a reference to the report and to each part that it uses afterwards.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "define/Control/CZRControls.h"
#include "define/Control/CZRGraphics.h"
#include "define/Element/CZRFont.h"
#include "define/Grid/CZRDetailGrid.h"
#include "define/Parameter/CZRParameter.h"
#include "define/Picture/CZRImageList.h"
#include "define/Printer/CZRPrinter.h"
#include "define/Report/PageGeneration.h"
#include "define/Report/ReportData.h"
#include "define/Report/ReportDesigner.h"
#include "define/Report/ReportEvents.h"
#include "define/Report/ReportExport.h"
#include "define/Report/ReportFiles.h"
#include "define/Report/ReportNames.h"
#include "define/Report/ReportPrinting.h"
#include "define/Report/ReportSettings.h"
#include "define/Section/CZRPageSection.h"
#include "define/Section/CZRReportSection.h"

namespace ZRDefine {

class CZRUtility;

class CZRReport : public ControlOwner,
                  public ReportSettings,
                  public ReportNames,
                  public ReportData,
                  public ReportEvents,
                  public ReportFiles,
                  public ReportPrinting,
                  public ReportExport,
                  public ReportDesigner {
 public:
  using Interface = IZorbelReport;
  static constexpr bool kOwnInterfaceOnly = true;
  static platform::ComPtr<CZRReport> Create();
  CZRReport();

  // These parts exist for the whole life of the report.
  const platform::ComPtr<CZRFont> Font;
  const platform::ComPtr<CZRPrinter> Printer;
  const platform::ComPtr<CZRImageList> ImageList;
  const platform::ComPtr<CZRReportHeaders> ReportHeaders;
  const platform::ComPtr<CZRReportFooters> ReportFooters;
  const platform::ComPtr<CZRParameters> Parameters;
  const platform::ComPtr<CZRControls> FloatControls;
  const std::unique_ptr<PageGeneration> Pages;
  // These three are null until they are inserted.
  platform::ComPtr<CZRPageHeader> PageHeader;
  platform::ComPtr<CZRPageFooter> PageFooter;
  platform::ComPtr<CZRDetailGrid> DetailGrid;

  // If a sub-report control shows this report, the parent is the report that holds the control.
  platform::WeakPtr<CZRReport> ParentReport;

  CZRGraphics* Graphics();
  // The reports of a thread share the utility object. What it creates belongs to the report that
  // was asked for it last.
  CZRUtility* Utility();

  void About();
  std::u16string Version() const;
  // The language of the engine's texts is a setting of the whole process.
  std::int32_t Language() const;
  void SetLanguage(std::int32_t language);
  void SetErrorProcessed(VARIANT_BOOL) {}  // It has no effect.

  // --- the whole definition --------------------------------------------------------------------

  // Both give the report the definition of a new one. Clear throws while that is not allowed, as
  // during a run, and Reset does not check.
  void Clear();
  void Reset();
  bool IsBlank() const;  // The report has no section and no detail grid.

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;
  // Unlike other elements, a report writes and reads its own opening for a designer.
  HRESULT _ObjSave();
  HRESULT _ObjLoad();

  // --- parts -----------------------------------------------------------------------------------

  CZRDetailGrid* InsertDetailGrid();
  CZRPageHeader* InsertPageHeader();
  CZRPageFooter* InsertPageFooter();
  void DeleteDetailGrid() { DetailGrid.reset(); }
  void DeletePageHeader() { PageHeader.reset(); }
  void DeletePageFooter() { PageFooter.reset(); }
  CZRReportHeader* ReportHeader(const VARIANT& index) const { return ReportHeaders->Item(index); }
  CZRReportFooter* ReportFooter(const VARIANT& index) const { return ReportFooters->Item(index); }
  std::int32_t ReportHeaderCount() const { return ReportHeaders->Count(); }
  std::int32_t ReportFooterCount() const { return ReportFooters->Count(); }
  CZRReportHeader* InsertReportHeader();
  CZRReportFooter* InsertReportFooter();
  void DeleteReportHeader(const VARIANT& index);
  void DeleteReportFooter(const VARIANT& index);
  CZRParameter* AddParameter(std::u16string_view name, ZRParameterDataType type);
  bool HasFloatControl() const { return !FloatControls->empty(); }

  // Lists the report headers, report footers, page header and page footer, in this order.
  std::vector<CZRPageSection*> CollectSections() const;
  // These say whether the first part asks for a new page before it, and the last one after it.
  bool StartsWithNewPage() const;
  bool EndsWithNewPage() const;

  // --- pictures --------------------------------------------------------------------------------

  void SetBackImageFile(std::u16string_view location);
  // Answers BackImage, else the picture in BackImageFile, else null.
  CZRPicture* GetBackImagePicture();
  // These answer the picture of this report, or else of the nearest one around it, that is to be
  // shown in a preview or in print.
  CZRPicture* FindPreviewBackImage() { return FindBackImage(&CZRReport::BackImagePreview); }
  CZRPicture* FindPrintBackImage() { return FindBackImage(&CZRReport::BackImagePrint); }
  HRESULT LoadBackImageFromFile(std::u16string_view location);
  HRESULT LoadBackImageFromMemory(std::uint64_t address, std::int32_t size);
  HRESULT LoadWatermarkFromFile(std::u16string_view location);
  HRESULT LoadWatermarkFromMemory(std::uint64_t address, std::int32_t size);

  // --- paper and pages -------------------------------------------------------------------------

  double DesignLeftMargin() const { return Printer->DesignLeftMargin; }
  double DesignRightMargin() const { return Printer->DesignRightMargin; }
  double DesignTopMargin() const { return Printer->DesignTopMargin; }
  double DesignBottomMargin() const { return Printer->DesignBottomMargin; }
  double DesignPaperWidth() const { return Printer->DesignPaperWidth; }
  double DesignPaperLength() const { return Printer->DesignPaperLength; }
  std::int32_t DesignPaperSize() const { return Printer->DesignPaperSize; }
  ZRPaperOrientation DesignPaperOrientation() const { return Printer->DesignPaperOrientation; }
  std::u16string_view DesignPaperName() const { return Printer->DesignPaperName; }
  void SetDesignLeftMargin(double value) { Printer->SetDesignLeftMargin(value); }
  void SetDesignRightMargin(double value) { Printer->SetDesignRightMargin(value); }
  void SetDesignTopMargin(double value) { Printer->SetDesignTopMargin(value); }
  void SetDesignBottomMargin(double value) { Printer->SetDesignBottomMargin(value); }
  void SetDesignPaperWidth(double value) { Printer->SetDesignPaperWidth(value); }
  void SetDesignPaperLength(double value) { Printer->SetDesignPaperLength(value); }
  void SetDesignPaperSize(std::int32_t value) { Printer->SetDesignPaperSize(value); }
  void SetDesignPaperOrientation(ZRPaperOrientation value) {
    Printer->SetDesignPaperOrientation(value);
  }
  void SetDesignPaperName(std::u16string_view value) { Printer->SetDesignPaperName(value); }
  void _RefreshPrinter() { Printer->OnDesignMarginChanged(); }

  void SharePrintSetupSetOptionEnabled(ZRSharePrintSetupOption option, VARIANT_BOOL enabled);
  bool SharePrintSetupGetOptionEnabled(ZRSharePrintSetupOption option) const;
  void SharePrintSetupEnableAllOptions() { SharePrintSetupOptions = 0xFFFF; }
  void SharePrintSetupDisableAllOptions() { SharePrintSetupOptions = 0; }

  // Handlers use these three while pages are made.
  bool FirstPass() const { return Pages->FirstPass(); }
  double PageBlankHeight() const;
  void ForceNewPage() { Pages->ForceNewPage(); }

  // --- lengths, which are in Unit unless they are called pixels --------------------------------

  void SetUnit(ZRUnit unit);  // It converts all lengths of the report.
  double PixelsPerUnit() const { return Unit == zrmuCm ? 96 / 2.54 : 96; }
  double PixelsToUnit(std::int32_t pixels) const { return pixels / PixelsPerUnit(); }
  std::int32_t UnitToPixels(double length) const;

  struct PrintableSize {
    double width, height;
  };
  // Answers the size of the designed paper within its margins.
  PrintableSize GetPrintableSize() const;

  // --- as the owner of floating controls -----------------------------------------------------

  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::Report; }
  CZRReport* OwnerReport() override { return this; }
  CZRFont& OwnerFont() const override { return *Font; }
  OLE_COLOR OwnerBackColor() const override { return ZRReuse::kWhite; }
  CZRControls& OwnedControls() const override { return *FloatControls; }

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  CZRPicture* FindBackImage(VARIANT_BOOL ReportSettings::*shown);

  // These two are made at the first need. The picture is the one that BackImageFile names.
  platform::ComPtr<CZRGraphics> graphics_;
  platform::ComPtr<CZRPicture> fileBackImage_;
  std::int32_t backImageTried_ = -1;  // A missing file is looked for once in each load of data.
};

}  // namespace ZRDefine
