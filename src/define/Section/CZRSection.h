// A horizontal part of a report with controls in it: page and report headers and footers, and
// those of the detail grid's groups. CZRSection is their base. This folder also holds the sections
// of the report itself, while those of the grid stand in Grid/ and Group/.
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
  VARIANT_BOOL KeepTogether = 1;  // The section moves to the next page rather than be split.
  VARIANT_BOOL CanGrow = 0;
  VARIANT_BOOL CanShrink = 0;
  OLE_COLOR BackColor = ZRReuse::kWhite;
  double Height = 0;  // It is in the report's unit.
  platform::Text BookmarkText;
  platform::Text FormatScript;  // It runs each time before the section is measured.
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
  // A new section has this colour and this height, so a template leaves them out.
  virtual OLE_COLOR UsualBackColor() const = 0;
  virtual double UsualHeight() const = 0;
  double CmToReportUnit(double centimetres) const;

  // The table lacks the controls, because each kind of section writes them at another place.
  static const PropertyTable<CZRSection>& Properties();
  void AssignProperties(CZRObject& other) override;

 private:
  platform::WeakPtr<CZRReport> report_;
};

}  // namespace ZRDefine
