// Report headers and footers, which stand at the beginning and the end of a report, and their two
// collections.
#pragma once

#include <optional>

#include "Reuse/Model/Collection.h"
#include "define/Section/CZRPageSection.h"

namespace ZRDefine {

// These fields form a struct of their own so that AssignProperties can copy them in one
// assignment. A field added here is copied without more code, but is saved only if the property
// table lists it too.
struct ReportSectionSettings {
  ZRNewPageStyle NewPage = zrnpsNone;
  VARIANT_BOOL RepeatOnPage = 0;
  VARIANT_BOOL CenterWithDetailGrid = 1;
};

class CZRReportSection : public CZRPageSection, public ReportSectionSettings {
 public:
  using CZRPageSection::CZRPageSection;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  // This hides the base's function of the same name and does not override it, so each class must
  // call its own table when it saves and loads.
  static const PropertyTable<CZRReportSection>& Properties();
  void AssignProperties(CZRObject& other) override;
};

class CZRReportHeader : public CZRReportSection {
 public:
  using Interface = IZRReportHeader;
  static platform::ComPtr<CZRReportHeader> Create(CZRReport& report);
  explicit CZRReportHeader(CZRReport& report) : CZRReportSection(zrstReportHeader, report) {}
};

// Headers lack these settings, which is why they are not part of ReportSectionSettings.
struct ReportFooterSettings {
  VARIANT_BOOL PrintAtBottom = 0;  // The footer moves down to the bottom of its page.
  VARIANT_BOOL AppendBlankRowExclude = 0;
};

class CZRReportFooter : public CZRReportSection, public ReportFooterSettings {
 public:
  using Interface = IZRReportFooter;
  static platform::ComPtr<CZRReportFooter> Create(CZRReport& report);
  explicit CZRReportFooter(CZRReport& report) : CZRReportSection(zrstReportFooter, report) {}

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  static const PropertyTable<CZRReportFooter>& Properties();
  void AssignProperties(CZRObject& other) override;
};

template <class Section, class I>
class ReportSections : public ZRReuse::Collection<Section> {
 public:
  using Interface = I;
  explicit ReportSections(CZRReport& report) : report_(&report) {}

  // The new section goes to the end with its usual settings. Its owner is the collection, so a
  // caller that keeps the pointer longer needs a reference of its own.
  Section* Add() {
    // A host can hold the collection longer than the report lives, and a section can't be made
    // without a report.
    if (!report_) throw platform::HResultError{E_UNEXPECTED};
    auto section = Section::Create(*report_);
    this->Append(section);
    return section.get();
  }
  // A position that does not exist leaves the host's variable as it was.
  std::optional<Section*> ItemAt(std::int32_t position) const {
    // Null from the base becomes an empty optional, which tells a missing position from a result.
    auto* const section = ZRReuse::Collection<Section>::ItemAt(position);
    return section ? std::optional(section) : std::nullopt;
  }

 private:
  // A strong reference would keep the report alive for as long as a host holds one of its
  // collections.
  platform::WeakPtr<CZRReport> report_;
};

class CZRReportHeaders : public ReportSections<CZRReportHeader, IZRReportHeaders> {
 public:
  using ReportSections::ReportSections;
  static platform::ComPtr<CZRReportHeaders> Create(CZRReport& report);
};

class CZRReportFooters : public ReportSections<CZRReportFooter, IZRReportFooters> {
 public:
  using ReportSections::ReportSections;
  static platform::ComPtr<CZRReportFooters> Create(CZRReport& report);
};

}  // namespace ZRDefine
