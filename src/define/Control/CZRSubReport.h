// The control that holds a whole report within a section or a row of another one. SubReportData
// gives that report its data.
#pragma once

#include "define/Control/ControlKind.h"
#include "define/Report/CZRReport.h"
#include "define/SubReport/SubReportData.h"

namespace ZRDefine {

struct SubReportSettings {
  VARIANT_BOOL CanGrow = 1;
  VARIANT_BOOL CanShrink = 0;
  VARIANT_BOOL SpanToNewPage = 0;
  VARIANT_BOOL ParentPageSettings = 1;
  VARIANT_BOOL ResetPageNumber = 1;
  VARIANT_BOOL ToNewExcelSheet = 0;
  VARIANT_BOOL HideOnRecordsetEmpty = 0;
  // The template in this file is loaded when the report is to be shown while it is blank, or while
  // it has come from another file.
  platform::Text ReportFile;
  // In a row, the report shows only the records that have the row's values in these fields.
  platform::Text RelationFields;
};

class CZRSubReport : public ControlKind<CZRSubReport, CZRControl, SubReportSettings> {
 public:
  using Interface = IZRSubReport;
  static platform::ComPtr<CZRSubReport> Create(ControlOwner& owner);
  explicit CZRSubReport(ControlOwner& owner) : ControlKind(zrctSubReport, owner) {}

  // Report makes a blank report at the first need, where ExistingReport answers null.
  CZRReport* Report();
  CZRReport* ExistingReport() const { return report_.get(); }
  // This is like Report, but a blank one first loads the template in ReportFile. When that fails
  // the user is told, once for each load of the outermost report's data, and the report is blank.
  CZRReport* LoadedReport();
  // Tells whether the report is still blank after that, because its file could not be loaded.
  bool LacksFile() const;
  void SetReport(CZRReport* report);
  // A report that the host gave beside a ReportFile is saved with the template only after this
  // call.
  void _ResetSaveFlag();

  SubReportData Data{*this};

  static const PropertyTable<CZRSubReport>& Properties();

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  // Nothing but the template can bring back a report without a file.
  bool SavesReport() const {
    return (savesReport_ || ReportFile.empty()) && report_ && !report_->IsBlank();
  }
  void LoadFile();
  // Answers whether this control stands in that report or in one of its sub-reports, at any depth.
  bool StandsIn(const CZRReport& report) const;
  void Link(CZRReport* report);
  bool LoadReport(CRPropertyDecoderBase& reader);

  platform::ComPtr<CZRReport> report_;
  bool savesReport_ = true;
  platform::Text loadedFile_;  // The report came from this ReportFile. Other reports have none.
  // This holds the file that was tried last, and the generation of the outermost report's data at
  // that time.
  std::pair<platform::Text, std::int32_t> triedFile_;
  bool hasFailedToLoad_ = false;
};

}  // namespace ZRDefine
