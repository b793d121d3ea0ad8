// A whole report within a section or a row of another one.
#pragma once

#include "define/Control/ControlKind.h"
#include "define/Report/CZRReport.h"

namespace ZRDefine {

struct SubReportSettings {
  VARIANT_BOOL CanGrow = 1;
  VARIANT_BOOL CanShrink = 0;
  VARIANT_BOOL SpanToNewPage = 0;
  VARIANT_BOOL ParentPageSettings = 1;
  VARIANT_BOOL ResetPageNumber = 1;
  VARIANT_BOOL ToNewExcelSheet = 0;
  VARIANT_BOOL HideOnRecordsetEmpty = 0;
  platform::Text ReportFile;  // loaded for printing while the report is blank
  // In a row, the report shows only the records that have the row's values in these fields.
  platform::Text RelationFields;
};

class CZRSubReport : public ControlKind<CZRSubReport, CZRControl, SubReportSettings> {
 public:
  using Interface = IZRSubReport;
  static platform::ComPtr<CZRSubReport> Create(ControlOwner& owner);
  explicit CZRSubReport(ControlOwner& owner) : ControlKind(zrctSubReport, owner) {}

  CZRReport* Report();  // made at the first need
  void SetReport(CZRReport* report);
  // A report that the host gave is saved with the template only after this.
  void _ResetSaveFlag();

  static const PropertyTable<CZRSubReport>& Properties();

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  bool SavesReport() const { return savesReport_ && report_ && !report_->IsBlank(); }
  bool StandsIn(const CZRReport& report) const;  // at any depth
  void Link(CZRReport* report);
  bool LoadReport(CRPropertyDecoderBase& reader);

  platform::ComPtr<CZRReport> report_;
  bool savesReport_ = true;
};

}  // namespace ZRDefine
