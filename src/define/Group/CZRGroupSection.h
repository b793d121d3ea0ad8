// The header and the footer of a group, which stand before and after the records of each instance.
#pragma once

#include "define/Section/CZRSection.h"

namespace ZRDefine {

class CZRDetailGrid;
class CZRGroup;

// These settings stand in a struct of their own so that one assignment copies them all. A new one
// also needs an entry in a property table to be saved.
struct GroupSectionSettings {
  ZRNewPageStyle NewPage = zrnpsNone;
  ZRNewPageColumnStyle NewPageColumn = zrncsNone;
  VARIANT_BOOL PrintGridBorder = 1;
  VARIANT_BOOL HNewPageFixed = 0;
  VARIANT_BOOL RepeatOnPage = 0;
};

// The common base of both sections. It adds to a plain section the link to its group, through
// which it finds its name, its usual colour and the instance that belongs to the current record.
class CZRGroupSection : public CZRSection, public GroupSectionSettings {
 public:
  CZRGroupSection(ZRSectionType type, CZRGroup& group, CZRDetailGrid& grid);

  // This is null once the group is gone, so callers have to test it.
  CZRGroup* Group() const { return group_.get(); }
  CZRGroup* Parent() const { return Group(); }
  // Hosts see the name of the group. The section's own name appears only in templates.
  std::u16string_view Name() const;
  void SetName(std::u16string_view name);

  ControlOwnerKind OwnerKind() const override { return ControlOwnerKind::GroupSection; }
  // It brings the group's instances to the grid's current record, and does nothing without a group
  // or prepared data.
  void MoveGroupToRecord() override;

 protected:
  OLE_COLOR UsualBackColor() const override;
  // The height is 1.2 cm, converted to the unit of the report.
  double UsualHeight() const override { return CmToReportUnit(1.2); }
  static const PropertyTable<CZRGroupSection>& Properties();
  void AssignProperties(CZRObject& other) override;

 private:
  // The group owns this section, so the link back is weak. A strong one would form a ring that
  // keeps both alive for good.
  platform::WeakPtr<CZRGroup> group_;
};

// Except for GroupKeepTogether, the settings below OccupyColumn are saved only while it is set.
struct GroupHeaderSettings {
  VARIANT_BOOL OccupyColumn = 0;  // The header stands beside its records, in OccupiedColumns.
  VARIANT_BOOL SameAsColumn = 1;
  VARIANT_BOOL IncludeFooter = 0;
  platform::Text OccupiedColumns;
  ZROCGroupHeaderVAlign VAlign = zrbaTop;
  ZRGrpKpTogetherStyle GroupKeepTogether = zrgktsNone;
};

class CZRGroupHeader : public CZRGroupSection, public GroupHeaderSettings {
 public:
  using Interface = IZRGroupHeader;
  static platform::ComPtr<CZRGroupHeader> Create(CZRGroup& group, CZRDetailGrid& grid);
  CZRGroupHeader(CZRGroup& group, CZRDetailGrid& grid)
      : CZRGroupSection(zrstGroupHeader, group, grid) {}

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  // This hides the function of the same name in the base class, whose table it includes.
  static const PropertyTable<CZRGroupHeader>& Properties();
};

// Like the header's settings, these are kept apart from the shared ones, so that a footer can copy
// them from another footer alone.
struct GroupFooterSettings {
  VARIANT_BOOL PrintAtBottom = 0;  // The footer stands at the bottom of the page.
  VARIANT_BOOL AppendBlankRowExclude = 0;
};

class CZRGroupFooter : public CZRGroupSection, public GroupFooterSettings {
 public:
  using Interface = IZRGroupFooter;
  static platform::ComPtr<CZRGroupFooter> Create(CZRGroup& group, CZRDetailGrid& grid);
  CZRGroupFooter(CZRGroup& group, CZRDetailGrid& grid)
      : CZRGroupSection(zrstGroupFooter, group, grid) {}

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRGroupFooter>& Properties();
};

}  // namespace ZRDefine
