/*
 * Implements a group of a detail grid and the ordered list that holds such groups. A group owns
 * its header and footer, while its settings are saved, loaded and copied together with theirs.
 * PrepareRun gives it a GroupRun, whose recordset of instances can then be moved along with the
 * grid's current record.
 */
#include "define/Group/CZRGroup.h"

#include "define/Grid/CZRDetailGrid.h"
#include "define/Grid/GroupInstances.h"
#include "enum_names.h"
#include "shells/IZRGroup.h"
#include "shells/IZRGroups.h"

namespace ZRDefine {

const PropertyTable<CZRGroup>& CZRGroup::Properties() {
  using Group = CZRGroup;
  // A setting added to GroupSettings is copied by AssignProperties without more ado, but needs an
  // entry here to be saved and loaded.
  static const PropertyTable<Group> table{
      StringProperty(u"Name", &Group::Name),
      EnumProperty(u"Lock", &Group::Lock, ZRReuse::ZRLockTypeNames),
      TextProperty(u"Tag", &Group::Tag),
      StringProperty(u"ByFields", &Group::ByFields),
      Property(u"PageGroup", &Group::PageGroup),
      Property(u"LimitsPerPage", &Group::LimitsPerPage),
      StringProperty(u"SortSummaryBox", &Group::SortSummaryBox),
      Property(u"SortAsc", &Group::SortAsc),
      TextProperty(u"GroupBeginScript", &Group::GroupBeginScript),
      TextProperty(u"GroupEndScript", &Group::GroupEndScript),
      NestedObject(u"GroupHeader", &Group::Header),
      NestedObject(u"GroupFooter", &Group::Footer),
  };
  return table;
}

platform::ComPtr<CZRGroup> CZRGroup::Create(CZRDetailGrid& grid) {
  return platform::MakeObject<CZRGroup>(grid);
}

// Header and Footer are declared before grid_ and so are made first. They take the grid as an
// argument, because Parent() can't answer yet.
CZRGroup::CZRGroup(CZRDetailGrid& grid)
    : Header(CZRGroupHeader::Create(*this, grid)),
      Footer(CZRGroupFooter::Create(*this, grid)),
      grid_(&grid) {}

std::int32_t CZRGroup::Position() const { return grid_ ? grid_->Groups->PositionOf(this) : 0; }

CZRGroup* CZRGroup::OuterGroup() const {
  // Group 3 tries 2 and then 1. Without a grid Position() is 0, so the loop never starts and grid_
  // isn't touched.
  for (auto position = Position() - 1; position > 0; --position) {
    auto* const group = grid_->Groups->ItemAt(position);
    if (group && !group->PageGroup) return group;
  }
  return nullptr;
}

void CZRGroup::PrepareRun(CZRReport& report) { run_ = std::make_shared<GroupRun>(*this, report); }

void CZRGroup::MoveToCurrentRecord() {
  if (run_ && grid_) MoveToInstanceOf(*run_->Instances, grid_->Recordset->RecordNo());
}

void CZRGroup::SaveProperties(CRPropertyEncoderBase& writer) { Properties().Save(writer, *this); }
bool CZRGroup::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

// The settings, including the name, are copied, and the header and footer take over values but
// stay the same objects. The grid and the run remain this group's own.
void CZRGroup::AssignProperties(CZRObject& object) {
  const auto* const other = dynamic_cast<CZRGroup*>(&object);
  if (!other) return;
  Tag = other->Tag;
  GroupSettings::operator=(*other);
  Header->Assign(other->Header.get());
  Footer->Assign(other->Footer.get());
}

platform::ComPtr<CZRGroups> CZRGroups::Create(CZRDetailGrid& grid) {
  return platform::MakeObject<CZRGroups>(grid);
}

CZRGroups::CZRGroups(CZRDetailGrid& grid) : grid_(&grid) {}

CZRGroup* CZRGroups::Add() {
  // The sections of a new group read the grid's report in their constructor, so it must exist
  // before Create is called.
  if (!grid_ || !grid_->Report()) throw platform::HResultError{E_UNEXPECTED};
  Append(CZRGroup::Create(*grid_));
  // Items count from 1, so this is the group just appended, now the innermost.
  return ItemAt(Count());
}

}  // namespace ZRDefine
