/*
 * Keeps a report nested in a control of an outer report, and decides when its template is read
 * from ReportFile. Report makes the nested report on demand, and LoadedReport adds the attempt to
 * load the file. Link is the one place where report_ changes, so that ParentReport follows it.
 * SetReport and AssignProperties first ask StandsIn, for a report within itself would make the
 * walks over controls endless. loadedFile_, triedFile_ and savesReport_ decide whether the report
 * is loaded again or saved with the outer template.
 */
#include "define/Control/CZRSubReport.h"

#include <algorithm>
#include <filesystem>

#include "Reuse/Messages/Messages.h"
#include "Reuse/ZRDataSource/DataLocation.h"
#include "define/Template/TemplateText.h"
#include "platform/text/encoding.h"
#include "shells/IZRSubReport.h"
#include "user_texts.h"

namespace ZRDefine {

const PropertyTable<CZRSubReport>& CZRSubReport::Properties() {
  using SubReport = CZRSubReport;
  static const PropertyTable<SubReport> table{
      Include(CZRControl::Properties()),
      Property(u"CanGrow", &SubReport::CanGrow),
      Property(u"CanShrink", &SubReport::CanShrink),
      Property(u"ParentPageSettings", &SubReport::ParentPageSettings),
      Property(u"ResetPageNumber", &SubReport::ResetPageNumber),
      Property(u"ToNewExcelSheet", &SubReport::ToNewExcelSheet),
      Property(u"HideOnRecordsetEmpty", &SubReport::HideOnRecordsetEmpty),
      StringProperty(u"ReportFile", &SubReport::ReportFile),
      StringProperty(u"RelationFields", &SubReport::RelationFields),
      ReadOnly(Property(u"SpanToNewPage", &SubReport::SpanToNewPage)),
      CustomObject(
          u"Report", [](SubReport& control) { return control.SavesReport(); },
          [](CRPropertyEncoderBase& writer, SubReport& control) {
            const CRPropertyEncoderBase::LeftMargin margin(writer);
            WriteTemplateHeader(writer);
            control.report_->SaveProperties(writer);
          },
          [](CRPropertyDecoderBase& reader, SubReport& control) {
            return control.LoadReport(reader);
          }),
  };
  return table;
}

platform::ComPtr<CZRSubReport> CZRSubReport::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRSubReport>(owner);
}

bool CZRSubReport::StandsIn(const CZRReport& report) const {
  if (&report == OwnerReport()) return true;
  return std::ranges::any_of(report.AllControls(), [&](const auto& control) {
    const auto* const inner = dynamic_cast<CZRSubReport*>(control.get());
    return inner && inner->report_ && StandsIn(*inner->report_);
  });
}

void CZRSubReport::Link(CZRReport* report) {
  // The old link is cut before the new one is made, so a report that is let go names no parent,
  // and linking the same report again still ends with its parent set.
  if (report_) report_->ParentReport = {};
  report_ = report;
  if (report_) report_->ParentReport = OwnerReport();
}

void CZRSubReport::AssignProperties(CZRObject& object) {
  ControlKind::AssignProperties(object);
  const auto* const other = dynamic_cast<CZRSubReport*>(&object);
  if (!other) return;
  if (other->report_ && !StandsIn(*other->report_)) {
    // The contents are copied into this control's own report, for a report has room for one
    // parent.
    Report()->Assign(other->report_.get());
    loadedFile_ = other->loadedFile_;
    savesReport_ = loadedFile_.empty();
  } else {
    Link(nullptr);
  }
}

CZRReport* CZRSubReport::Report() {
  if (!report_) Link(CZRReport::Create().get());
  return report_.get();
}

// Answers whether the report, or one around it, was loaded from that place.
static bool IsOpenIn(const CZRReport* report, const ZRReuse::DataLocation& place) {
  for (; report; report = report->ParentReport.get()) {
    const std::u16string& file = report->LatestLoadedFile.str();
    if (file == place.address) return true;
    std::error_code noFile;
    // Two spellings of one path, such as a relative and an absolute one, differ as text but are
    // the same file. The error code keeps a path that does not exist from throwing.
    if (place.isLocal && std::filesystem::equivalent(platform::ToUtf8(file),
                                                     platform::ToUtf8(place.address), noFile))
      return true;
  }
  return false;
}

CZRReport* CZRSubReport::LoadedReport() {
  const CZRReport* outermost = OwnerReport();
  // A report given by a host has an empty loadedFile_, so it is not outdated, whatever ReportFile
  // says.
  const bool isOutdated = !loadedFile_.empty() && loadedFile_ != ReportFile;
  if (!outermost || ReportFile.empty() || !(isOutdated || Report()->IsBlank())) return Report();
  while (outermost->ParentReport) outermost = outermost->ParentReport.get();
  const std::pair attempt(ReportFile, outermost->Run.generation);
  // The attempt is stored before the load, so a failed one is not repeated on the next call. With
  // file A and generation 3, a second call skips the load; generation 4 tries again if the report
  // is still blank.
  if (std::exchange(triedFile_, attempt) != attempt) LoadFile();
  return Report();
}

// The report that is there takes the template, for a host may handle its events.
void CZRSubReport::LoadFile() {
  const platform::ComPtr<CZRReport> report(Report());
  const platform::Text file = ReportFile;
  loadedFile_ = {};
  hasFailedToLoad_ = false;
  report->Clear();
  if (IsOpenIn(OwnerReport(), *ZRReuse::ResolveDataURL(file))) {
    ZRReuse::ShowErrorMessageIfEnabled(
        ZRReuse::GetLangString(TextId::SubReportInItself, {Name, file}));
  } else if (report->LoadFromFile(file)) {
    loadedFile_ = file;
    savesReport_ = false;
  } else {
    hasFailedToLoad_ = true;
  }
}

bool CZRSubReport::LacksFile() const {
  return hasFailedToLoad_ && triedFile_.first == ReportFile && report_ && report_->IsBlank();
}

void CZRSubReport::SetReport(CZRReport* report) {
  // Giving back the same report must not touch the flags below, or a loaded one would lose its
  // loadedFile_.
  if (report == report_.get()) return;
  // No report can be within itself.
  if (report && StandsIn(*report)) throw platform::HResultError{E_INVALIDARG};
  // This is judged before the old design is copied in, when a blank report still counts as blank.
  savesReport_ = !report || report->IsBlank();
  loadedFile_ = {};
  // A host that gives a blank report, to handle its events and data, keeps the design of the old
  // one.
  if (report && report_ && report->IsBlank() && !report_->IsBlank()) {
    // report_ is still the old report here, so Link has to come last.
    report->Assign(report_.get());
    report->Printer->OnDesignMarginChanged();
  }
  Link(report);
}

void CZRSubReport::_ResetSaveFlag() {
  savesReport_ = true;
  if (report_) report_->ParentReport = OwnerReport();
}

// The report's first property is its version. It is skipped, for that of the whole template holds.
bool CZRSubReport::LoadReport(CRPropertyDecoderBase& reader) {
  return reader.ReadNext() && Report()->LoadProperties(reader);
}

}  // namespace ZRDefine
