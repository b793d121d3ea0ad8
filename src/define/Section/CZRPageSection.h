// The header and the footer of every page.
#pragma once

#include "define/Section/CZRSection.h"

namespace ZRDefine {

// This is the base of all sections that belong to the report itself and not to its detail grid.
class CZRPageSection : public CZRSection {
 public:
  CZRPageSection(ZRSectionType type, CZRReport& report);

  CZRReport* Parent() const { return Report(); }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  OLE_COLOR UsualBackColor() const override;
  double UsualHeight() const override { return CmToReportUnit(3); }
  static const PropertyTable<CZRPageSection>& Properties();
};

class CZRPageHeader : public CZRPageSection {
 public:
  using Interface = IZRPageHeader;
  static platform::ComPtr<CZRPageHeader> Create(CZRReport& report);
  explicit CZRPageHeader(CZRReport& report) : CZRPageSection(zrstPageHeader, report) {}
};

class CZRPageFooter : public CZRPageSection {
 public:
  using Interface = IZRPageFooter;
  static platform::ComPtr<CZRPageFooter> Create(CZRReport& report);
  explicit CZRPageFooter(CZRReport& report) : CZRPageSection(zrstPageFooter, report) {}
};

}  // namespace ZRDefine
