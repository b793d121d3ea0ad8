// A group divides the records of the detail grid. Records that follow each other with the same
// values in the group's fields form an instance of it, which has a header and a footer.
#pragma once

#include "Reuse/Model/Collection.h"
#include "define/Group/CZRGroupSection.h"
#include "define/Group/GroupRun.h"

namespace ZRDefine {

class CZRDetailGrid;

struct GroupSettings {
  platform::Text Name;
  ZRLockType Lock = zrltInherited;
  platform::Text ByFields;     // An example is "City;Street".
  VARIANT_BOOL PageGroup = 0;  // The records of each page form an instance, whatever their values.
  std::int32_t LimitsPerPage = 0;
  platform::Text SortSummaryBox;  // This box of the header or footer orders the instances.
  VARIANT_BOOL SortAsc = 0;
  platform::Text GroupBeginScript, GroupEndScript;
};

class CZRGroup : public CZRObject, public GroupSettings {
 public:
  using Interface = IZRGroup;
  static platform::ComPtr<CZRGroup> Create(CZRDetailGrid& grid);
  explicit CZRGroup(CZRDetailGrid& grid);

  const platform::ComPtr<CZRGroupHeader> Header;
  const platform::ComPtr<CZRGroupFooter> Footer;

  CZRDetailGrid* Parent() const { return grid_.get(); }

  std::int32_t Position() const;  // The outermost group has 1.
  // Answers the nearest group around this one that is no page group.
  CZRGroup* OuterGroup() const;

  // --- while the grid's data is prepared -----------------------------------------------------

  void PrepareRun(CZRReport& report);
  void ReleaseRun() { run_.reset(); }
  GroupRun* Run() const { return run_.get(); }  // It is null without prepared data.

  CZRRecordset* _Dataset() const { return run_ ? run_->Instances.get() : nullptr; }
  // Moves to the instance that holds the grid's current record.
  void MoveToCurrentRecord();
  // Page generation calls these to form the instances of a page group.
  void _BeginOneGroup() const {
    if (const auto run = run_) run->Begin();
  }
  void _ProcessGroupRecord() const {
    if (const auto run = run_) run->AddRecord();
  }
  void _EndOneGroup() const {
    if (const auto run = run_) run->End();
  }

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRGroup>& Properties();

  platform::WeakPtr<CZRDetailGrid> grid_;
  // A step holds the run as well, because its handlers may release the data.
  std::shared_ptr<GroupRun> run_;
};

// The groups of a grid, from the outermost to the innermost.
class CZRGroups : public ZRReuse::Collection<CZRGroup> {
 public:
  using Interface = IZRGroups;
  static platform::ComPtr<CZRGroups> Create(CZRDetailGrid& grid);
  explicit CZRGroups(CZRDetailGrid& grid);

  CZRGroup* Add();

 private:
  platform::WeakPtr<CZRDetailGrid> grid_;
};

}  // namespace ZRDefine
