// A group of the detail grid: records that follow each other with the same values in its fields
// form an instance of it, which has a header and a footer.
#pragma once

#include "Reuse/Utility/Collection.h"
#include "define/Group/CZRGroupSection.h"

namespace ZRDefine {

class CZRDetailGrid;
class CZRRecordset;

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

  // A record for each instance (GroupInstances.h), while the grid's data is prepared.
  CZRRecordset* _Dataset() const { return instances_.get(); }
  void MoveToCurrentRecord();  // to the instance that holds the grid's

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  static const PropertyTable<CZRGroup>& Properties();

  platform::WeakPtr<CZRDetailGrid> grid_;
  platform::ComPtr<CZRRecordset> instances_;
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
