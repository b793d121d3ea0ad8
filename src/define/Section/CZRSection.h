// A horizontal part of a report with controls in it: page and report headers and footers, and
// those of the detail grid's groups.
#pragma once

#include "Reuse/Draw/CPictureFormat.h"
#include "define/Control/CZRControls.h"
#include "define/Element/CZRFont.h"
#include "define/Template/PropertyTable.h"

namespace ZRDefine {

struct SectionSettings {
  platform::Text Name;
  ZRLockType Lock = zrltInherited;
  VARIANT_BOOL Visible = 1;
  VARIANT_BOOL KeepTogether = 1;  // on one page
  VARIANT_BOOL CanGrow = 0;
  VARIANT_BOOL CanShrink = 0;
  OLE_COLOR BackColor = ZRReuse::kWhite;
  double Height = 0;  // in the report's unit
  platform::Text BookmarkText;
  platform::Text FormatScript;  // runs before the section is laid out
};

class CZRSection : public ControlOwner, public SectionSettings {
 public:
  CZRSection(ZRSectionType type, CZRReport& report, CZRFont& parentFont);

  const ZRSectionType SectionType;
  const platform::ComPtr<CZRFont> Font;
  const platform::ComPtr<CZRControls> Controls;

  CZRReport* Report() const { return report_.get(); }
  HRESULT _HasSectionFormatScript() const { return FormatScript.IsNull() ? S_FALSE : S_OK; }

  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::Section; }
  CZRReport* OwnerReport() override { return Report(); }
  CZRFont& OwnerFont() const override { return *Font; }
  OLE_COLOR OwnerBackColor() const override { return BackColor; }
  CZRControls& OwnedControls() const override { return *Controls; }

  virtual void ChangeUnit(ZRUnit from, ZRUnit to);

 protected:
  // A new section has these, so a template leaves them out.
  virtual OLE_COLOR UsualBackColor() const = 0;
  virtual double UsualHeight() const = 0;
  double CmToReportUnit(double centimetres) const;

  // Everything but the controls, whose place differs.
  static const PropertyTable<CZRSection>& Properties();
  void AssignProperties(CZRObject& other) override;

 private:
  platform::WeakPtr<CZRReport> report_;
};

}  // namespace ZRDefine
