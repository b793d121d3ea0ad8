// A group of the detail grid: records that follow each other with the same values in its fields
// form an instance of it, which has a header and a footer.
#pragma once

#include "Reuse/Model/Collection.h"
#include "define/Group/CZRGroupSection.h"
#include "define/Group/GroupRun.h"

namespace ZRDefine {

class CZRDetailGrid;

struct GroupSettings {
  platform::Text Name;
  ZRLockType Lock = zrltInherited;
  platform::Text ByFields;     // such as "City;Street"
  VARIANT_BOOL PageGroup = 0;  // an instance for each page instead
  std::int32_t LimitsPerPage = 0;
  platform::Text SortSummaryBox;  // of the header or footer, whose value orders the instances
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

  std::int32_t Position() const;  // in the grid, from 1
  CZRGroup* OuterGroup() const;   // the nearest one around it whose instances are not pages

  // --- while the grid's data is prepared -----------------------------------------------------

  void PrepareRun(CZRReport& report) { run_ = std::make_shared<GroupRun>(*this, report); }
  void ReleaseRun() { run_.reset(); }
  GroupRun* Run() const { return run_.get(); }  // else none

  CZRRecordset* _Dataset() const { return run_ ? run_->Instances.get() : nullptr; }
  void MoveToCurrentRecord();  // to the instance that holds the grid's
  // Page generation forms the instances of page groups.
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
  std::shared_ptr<GroupRun> run_;  // shared with its steps, whose handlers may release the data
};

// The outermost first.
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
