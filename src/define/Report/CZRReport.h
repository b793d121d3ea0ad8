// The report: what a host creates first and everything else belongs to.
//
// Fields are properties as hosts see them. Parts that are const exist for the whole life of
// the report; page sections and the detail grid come and go. Each heading below names the file
// that holds its functions.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "Reuse/Messages/CZRException.h"
#include "Reuse/Window/CProgressIndicator.h"
#include "Reuse/ZRDataSource/TextDataLoader.h"
#include "define/Control/CZRControls.h"
#include "define/Control/CZRGraphics.h"
#include "define/Element/CZRFont.h"
#include "define/Export/ExportOptions.h"
#include "define/Expression/ExpressionNames.h"
#include "define/Grid/CZRDetailGrid.h"
#include "define/Parameter/CZRParameter.h"
#include "define/Picture/CZRImageList.h"
#include "define/Printer/CZRPrinter.h"
#include "define/Report/PageGeneration.h"
#include "define/Report/ReportRun.h"
#include "define/Report/ReportSettings.h"
#include "define/Section/CZRPageSection.h"
#include "define/Section/CZRReportSection.h"
#include "platform/com/events.h"

namespace ZRDefine {

class CZRBinaryObject;
class CZRSharePrintSetupObject;
class CZRTextBox;
class CZRUtility;
class CzrScriptEngine;
class ReportPrinting;
struct EventScript;
struct TemplateForm;

class CZRReport : public ControlOwner, public ReportSettings, public ExpressionNames {
 public:
  using Interface = IZorbelReport;
  static constexpr bool kOwnInterfaceOnly = true;
  static platform::ComPtr<CZRReport> Create();
  CZRReport();

  const platform::ComPtr<CZRFont> Font;
  const platform::ComPtr<CZRPrinter> Printer;
  const platform::ComPtr<CZRImageList> ImageList;
  const platform::ComPtr<CZRReportHeaders> ReportHeaders;
  const platform::ComPtr<CZRReportFooters> ReportFooters;
  const platform::ComPtr<CZRParameters> Parameters;
  const platform::ComPtr<CZRControls> FloatControls;
  platform::ComPtr<CZRPageHeader> PageHeader;
  platform::ComPtr<CZRPageFooter> PageFooter;
  platform::ComPtr<CZRDetailGrid> DetailGrid;

  platform::WeakPtr<CZRReport> ParentReport;  // of the report in a sub-report control
  platform::Text LatestLoadedFile;            // or URL

  ReportRun Run;
  platform::ComPtr<CZRDetailGrid> GeneratedGrid;  // runs in place of DetailGrid
  std::unique_ptr<PageGeneration> Pages = CreatePageGeneration(*this);
  CZRGraphics* Graphics();  // made at the first need
  CZRUtility* Utility();    // of the process; for this report until another is asked

  platform::EventSource Events{*this, _IZorbelReportEvents::info};
  HRESULT QueryMore(const IID& id, void** result) { return Events.Query(id, result); }

  std::u16string Version() const;
  std::int32_t Language() const;  // of the engine's texts, for the whole process
  void SetLanguage(std::int32_t language);
  std::uint64_t _ResHinst() const;         // the library that they come from; 0 for the engine
  void SetErrorProcessed(VARIANT_BOOL) {}  // has no effect

  // --- definition: CZRReport.cpp ---------------------------------------------------------------

  void Clear();  // refused with a message while the report runs
  // The same without asking.
  void Reset();
  void SetUnit(ZRUnit unit);  // converts all lengths
  void SetBackImageFile(std::u16string_view location);
  CZRPicture* GetBackImagePicture();  // of this report alone
  HRESULT LoadBackImageFromFile(std::u16string_view location);
  HRESULT LoadBackImageFromMemory(std::uint64_t address, std::int32_t size);
  HRESULT LoadWatermarkFromFile(std::u16string_view location);
  HRESULT LoadWatermarkFromMemory(std::uint64_t address, std::int32_t size);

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
  CZRReportHeader* InsertReportHeader() { return ReportHeaders->Add(); }
  CZRReportFooter* InsertReportFooter() { return ReportFooters->Add(); }
  void DeleteReportHeader(const VARIANT& index) { ReportHeaders->Remove(index); }
  void DeleteReportFooter(const VARIANT& index) { ReportFooters->Remove(index); }
  CZRParameter* AddParameter(std::u16string_view name, ZRParameterDataType type);
  bool HasFloatControl() const { return !FloatControls->empty(); }
  bool IsBlank() const;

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

  struct PrintableSize {
    double width, height;  // in Unit
  };
  PrintableSize GetPrintableSize() const;

  // --- names and controls: ReportLookup.cpp ----------------------------------------------------

  CZRControl* ControlByName(std::u16string_view name) const override;
  CZRColumn* ColumnByName(std::u16string_view name) const;  // of the detail grid
  CZRParameter* ParameterByName(std::u16string_view name) const override;
  CZRControl* FindFirstControl();  // of all there are now; FindNextControl walks on
  CZRControl* FindNextControl();
  ControlList AllControls() const;
  std::vector<CZRPageSection*> CollectSections() const;  // but for those of the detail grid

  // --- system variables: ReportVariables.cpp --------------------------------------------------

  // At the moment. Dates are numbers; the group, from 1, matters for group variables only. What
  // does not exist counts 0.
  double CalcSystemVarValue(ZRSystemVarType variable, std::int32_t group) override;
  double SystemVarValue(ZRSystemVarType variable) { return CalcSystemVarValue(variable, 0); }
  double SystemVarValue2(ZRSystemVarType variable, std::int32_t group) {
    return CalcSystemVarValue(variable, group);
  }
  // Early versions had a variable for each of the first groups.
  void NormalizeSystemVar(ZRSystemVarType& variable, std::int32_t& group) const override;
  // Page numbers of a group are counted only when something shows them.
  void PrepareGroupPageVar(ZRSystemVarType variable, std::int32_t group) override;
  bool IsGroupPageTracked(std::int32_t group) const;

  // --- running: CZRReport.cpp and ReportLookup.cpp ---------------------------------------------

  bool Running() const { return Run.depth > 0; }
  bool RunsInParent() const;  // It stands in a sub-report of a report that runs.
  ZRReportDisplayMode DisplayMode() const { return Run.displayMode; }
  bool DataLoaded() const { return Run.dataLoaded; }
  CZRDetailGrid* RunningDetailGrid() const;
  CZRRecordset* DetailRecordset() const;  // of that grid; none without one
  CZRField* FindRecordsetField(std::u16string_view name) const override;
  CZRField* FieldByName(std::u16string_view name) const { return FindRecordsetField(name); }
  CZRField* FieldByDBName(std::u16string_view name) const;
  void MoveToDetailRow(std::int32_t row);  // from 1; 0 stays
  bool FirstPass() const { return Pages && Pages->FirstPass(); }
  double PageBlankHeight() const;
  void ForceNewPage() { Pages->ForceNewPage(); }

  double PixelsPerUnit() const { return Unit == zrmuCm ? 96 / 2.54 : 96; }
  double PixelsToUnit(std::int32_t pixels) const { return pixels / PixelsPerUnit(); }
  std::int32_t UnitToPixels(double length) const;

  // Those of the nearest report that has one, from this one up.
  CZRPicture* FindPreviewBackImage() { return FindBackImage(&CZRReport::BackImagePreview); }
  CZRPicture* FindPrintBackImage() { return FindBackImage(&CZRReport::BackImagePrint); }
  IDispatch* GetAttachedDesigner() const;
  bool StartsWithNewPage() const;
  bool EndsWithNewPage() const;

  // --- events: ReportEvents.cpp ----------------------------------------------------------------
  //
  // Each runs its script and calls the hosts' handlers. What they throw ends the event, never its
  // cause. An event that nobody handles costs a test.

  CZRReport* FiringReport() const;  // of the process: whose event is being handled; else none

  void RaiseInitialize();
  void RaiseProcessBegin();
  void RaiseProcessEnd();
  void RaiseFetchRecord(CZRRecordset& recordset, bool askHost);  // the host before the script
  void RaiseBeforePostRecord(CZRRecordset& recordset);
  // The text is a copy, for handlers change the recordset's.
  void RaiseBeforeSort(platform::Text sortFields, CZRRecordset& recordset);
  void RaiseProcessRecord(CZRRecordset& recordset);
  void RaiseGroupBegin(CZRGroup& group);
  void RaiseGroupEnd(CZRGroup& group);

  void RaiseGeneratePagesBegin();
  void RaiseGeneratePagesEnd();
  void RaisePageStart();
  void RaisePageEnd();
  void RaisePageProcessRecord(CZRRecordset& recordset);
  void RaiseSectionFormat(CZRSection& section);

  void RaiseFieldGetDisplayText(CZRField& field);
  void RaiseTextBoxGetDisplayText(CZRTextBox& box);
  // Handlers paint into the control's rectangle on the device.
  void RaiseControlCustomDraw(CZRControl& control, ZRReuse::CDrawDevice& device,
                              const platform::Rect& rect);
  void RaiseChartRequestData(platform::Object& chart);

  void RaisePrintBegin();  // a handler may load the report anew, or abort
  void RaisePrintEnd();    // the host before the script, as in PrintPage
  void RaisePrintPage(std::int32_t page);
  void RaisePrintAborted();
  void AbortPrint();                                // before the next sheet
  void RaiseExportBegin(platform::Object& option);  // a handler may set Run.abortExport
  void RaiseExportEnd(platform::Object& option);
  void RaiseShowPreviewWnd(platform::Object& viewer);

  // Ends the run's scripts with all that they hold; the next one begins anew.
  void CloseScripts() { scripts_.reset(); }

  // --- data: ReportData.cpp and ReportValues.cpp ----------------------------------------------
  //
  // Every run of the report begins with GenerateData. True owes one DestroyData, false none. Runs
  // within a run share its data. When a query fails, the user is told and the answer is false.

  bool GenerateData();
  bool GenerateDataForDisplay();  // It does not wait for the batches that are still to come.
  void DestroyData();
  void _PullData();  // generates data that stay until the next run ends
  // Takes only the steps that load and fetch. The records then count as loaded by the host.
  bool LoadRecords();
  // Around data that the host loads itself, before the report runs.
  void PrepareLoadData();
  // Drops the rows, sums and cross tab that _PullData has made, so that the next run makes them
  // anew. The records stay.
  void DiscardGeneratedData();
  // Names then mean the designed grid's fields again. The cross tab keeps the rows for hosts.
  void DropGeneratedGrid();
  void CancelLoadData();
  bool PrepareRecordset() { return PrepareLoadData(), true; }
  void CancelRecordset() { CancelLoadData(); }

  // XML, JSON or comma-separated values.
  bool LoadDataFromXML(std::u16string_view text);
  bool LoadDataFromURL(std::u16string_view location) { return LoadDataFromURLEx(location, {}); }
  bool LoadDataFromURLEx(std::u16string_view location, std::u16string_view requestText);
  platform::Text ExtractXMLFromURL(std::u16string_view location) {
    return ExtractXMLFromURLEx(location, {});
  }
  platform::Text ExtractXMLFromURLEx(std::u16string_view location, std::u16string_view requestText);
  // For the recordset, or without one for the whole report.
  bool LoadReportDataText(CZRRecordset* recordset, std::u16string_view location,
                          std::u16string_view requestText, ZRReuse::TextDataKind kind);

  // Of the report, its main recordset, or the reports around it.
  std::u16string_view EffectiveConnectionString() const;
  // Appends what the recordset's query finds at its data source.
  void QueryRecords(CZRRecordset& recordset);

  // A parameter takes the value, else a control of the name.
  void SetValueByName(std::u16string_view name, const VARIANT& value);
  void SetTextByName(std::u16string_view name, std::u16string_view text);

  bool ShowProgressUI = false;
  void SetShowProgressUI(VARIANT_BOOL shown);
  void SetProgressText(std::uint32_t id);
  void EndProgress() { progress_.StopProgress(); }

  void About();  // shows the about box; CAbout.cpp

  // --- exports: ReportExport.cpp ---------------------------------------------------------------

  // The host may change the option in ExportBegin. Aborting there is no failure.
  bool ExportDirect(ZRExportType type, std::u16string_view fileName, VARIANT_BOOL showOptionDlg,
                    VARIANT_BOOL doneOpen);
  // The same with an option that the caller has made and set.
  bool ExportWithOption(CZRExportOption& option, bool showsOptionDlg, bool opens);
  void AbortExport() { Run.abortExport = true; }
  // The same in steps, for any number of files with one option.
  CZRExportOption* PrepareExport(ZRExportType type);
  bool Export(VARIANT_BOOL doneOpen);
  void UnprepareExport() { preparedExport_.reset(); }

  // With what suits the report set.
  platform::ComPtr<CZRExportOption> CreateExportOption(ZRExportType type);

  // --- printing and documents: ReportPrinting.cpp ----------------------------------------------
  //
  // They work on the pages that the report has already, such as those of a preview or a loaded
  // document. Without any they make pages of their own.

  void Print(VARIANT_BOOL showPrintDialog) { PrintEx(zrpgsAll, showPrintDialog); }
  void PrintEx(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog);
  // Each LoopPrint between these two adds the pages of one run to a single print job.
  bool BeginLoopPrint(ZRPrintGenerateStyle style, VARIANT_BOOL showPrintDialog);
  void LoopPrint();
  void EndLoopPrint();

  // A modal preview returns when the user has closed it; without a display neither kind does
  // anything.
  void PrintPreview(VARIANT_BOOL showModal) { PrintPreviewEx(zrpgsAll, showModal, true); }
  void PrintPreviewEx(ZRPrintGenerateStyle style, VARIANT_BOOL showModal, VARIANT_BOOL maximize);

  bool PrintDocumentData(CZRBinaryObject* document);
  platform::ComPtr<CZRBinaryObject> GenerateDocumentData();  // empty after a failure
  void GenerateDocumentFile(std::u16string_view location) { SaveDocumentFile(location); }
  bool SaveDocumentFile(std::u16string_view location);  // false when the user has been told why

  // The settings that SharePrintSetupOptions names go from the process's shared object to this
  // report's printer, and back.
  CZRSharePrintSetupObject* SharePrintSetupObject() const;
  void ApplySharePrintSetup();
  void StoreSharePrintSetup();

  // --- templates: ReportFiles.cpp and ReportTemplate.cpp ---------------------------------------

  bool LoadFromFile(std::u16string_view location) { return LoadFromURL(location); }
  bool LoadFromURL(std::u16string_view location);
  bool LoadFromStr(std::u16string_view text);  // its bytes may be any storage form
  bool LoadFromVariant(const VARIANT& value);  // bytes of any storage form, or a template text
  bool LoadFromMemory(std::uint64_t address, std::int32_t size);
  bool SaveToFile(std::u16string_view location) { return SaveToURL(location); }
  bool SaveToURL(std::u16string_view location);
  std::u16string SaveToStr();
  platform::Variant SaveToVariant();
  std::string SaveToBytes();  // for the engine: throws when it fails
  bool SaveToMemory(std::uint64_t& address, std::int32_t& size);  // the caller frees the block

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

  // --- designers: ReportDesigner.cpp -----------------------------------------------------------
  //
  // A designer moves single elements through keyword texts: between Begin and End it calls
  // _ObjSave or _ObjLoad of each. End resets the report that it is called on, so it is called
  // on the proxy report, which all designers of the process share.

  // Addresses of what the process shares: a picture object, and the names of an amount's places.
  std::uint64_t _SystemImage(ZRSystemImage image) const;
  std::uint64_t _GetMoneyLabelVarHandle() const;
  void _AttachDesigner(IDispatch* designer) { designer_ = designer; }
  bool HasOwnDesigner() const { return designer_ != nullptr; }  // That of a parent is not its own.
  platform::ComPtr<CZRReport> _CreateProxyReport();
  void _DestroyProxyReport();
  void _ObjSaveBegin();
  HRESULT _ObjSaveEnd(std::uint64_t& address, std::int32_t& size);  // the caller frees the block
  void _ObjLoadBegin(std::uint64_t address, std::int32_t size);
  bool _ObjLoadEof() const;
  void _ObjLoadEnd();
  HRESULT _ObjSave();  // a whole report, with its opening
  HRESULT _ObjLoad();
  void Design(VARIANT_BOOL /*modal*/, VARIANT_BOOL /*maximized*/) {}  // has no effect

  // --- as the owner of floating controls -----------------------------------------------------

  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::Report; }
  CZRReport* OwnerReport() override { return this; }
  CZRFont& OwnerFont() const override { return *Font; }
  OLE_COLOR OwnerBackColor() const override { return ZRReuse::kWhite; }
  CZRControls& OwnedControls() const override { return *FloatControls; }

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  void ThrowIfNotReplaceable() const;
  void ForgetDataOfFormerGrid();
  bool BeginRun(bool processesRecords);
  bool LoadOwnData();
  bool FetchRecords();
  void ProcessRecords();
  template <class Steps>
  void Fire(Steps steps) noexcept;
  template <class... Arguments>
  void RaiseToHost(DISPID event, const Arguments&... arguments);
  template <class... Arguments>
  void Raise(const EventScript& script, DISPID event, const Arguments&... arguments);
  template <class... Arguments>
  void RaiseHostFirst(const EventScript& script, DISPID event, const Arguments&... arguments);
  void RaiseScript(const EventScript& script);
  void ExecuteEventScript(const EventScript& script);
  void ShowScriptError(const ZRReuse::CZRException& error);
  bool DoExportToFile(CZRExportOption& option, bool opens);
  ReportPrinting& Printing();
  bool LoadFromBytes(std::string_view bytes);
  bool LoadFromText(std::u16string_view text, const TemplateForm& form);
  std::u16string SaveToText();
  bool DoSaveToFile(std::u16string_view path);
  CZRPicture* FindBackImage(VARIANT_BOOL ReportSettings::*shown);

  std::shared_ptr<CzrScriptEngine> scripts_;  // since the first script of a run
  std::shared_ptr<ReportPrinting> printing_;  // since the first print or document
  platform::ComPtr<CZRGraphics> graphics_;
  ZRReuse::CProgressIndicator progress_;
  platform::ComPtr<CZRExportOption> preparedExport_;
  platform::ComPtr<CZRPicture> fileBackImage_;  // from BackImageFile
  IDispatch* designer_ = nullptr;               // not counted
  ControlList foundControls_;
  std::size_t nextControl_ = 0;
  bool loading_ = false;
};

}  // namespace ZRDefine
