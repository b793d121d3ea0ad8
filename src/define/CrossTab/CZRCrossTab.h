// How a detail grid becomes a cross tab: which fields make its rows and its columns, and what
// its designed columns stand for.
#pragma once

#include <memory>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CZRGroup;
class GroupPercents;

struct CrossTabSettings {
  ZRLockType Lock = zrltInherited;
  platform::Text PercentFormat = u"0.##%";
  VARIANT_BOOL HTotalAtFirst = 0;  // totals stand before the columns of the values
  VARIANT_BOOL HResort = 1, HSortAsc = 1;
  VARIANT_BOOL VResort = 1, VSortAsc = 1;
  VARIANT_BOOL GroupAutoSum = 1;
  // Lists of fields, separated by ";".
  platform::Text HCrossFields;  // each of their values makes columns
  platform::Text VCrossFields;  // and rows
  platform::Text DisabledSumFields;
  // The designed columns: lists first, then cross columns, subtotals and totals.
  std::int32_t ListCols = 1;
  std::int32_t TotalCols = 0;
  std::int32_t SubtotalCols = 0;
  // Lists of columns.
  platform::Text HPercentColumns, VPercentColumns;
  platform::Text TotalHPercentColumns, TotalVPercentColumns;
  platform::Text TotalExcludeColumns;
  // Columns for every period between two dates, which parameters hold.
  ZRPeriodType HCrossPeriodType = zrptNone;
  platform::Text BeginDateParameter, EndDateParameter;
};

// The records that were appended between two calls of the host.
struct RecordRange {
  using Record = ZRReuse::CRecordStore::Record;
  Record begin = UINT32_MAX, end = UINT32_MAX;
  bool Contains(Record record) const { return begin <= record && record < end; }
};

struct AddedItems {
  RecordRange horizontal;  // These records make keys, but neither rows nor values.
  RecordRange vertical;    // These make rows, but no keys.
};

// Whole days. The end is the first day after the period.
struct CrossPeriod {
  DATE begin = 0, end = 1;
};

class CZRCrossTab : public CZRObject, public CrossTabSettings {
 public:
  using Interface = IZRCrossTab;
  static platform::ComPtr<CZRCrossTab> Create(CZRDetailGrid& grid);
  explicit CZRCrossTab(CZRDetailGrid& grid);

  // The rows of the latest run. They can be read until the next one.
  platform::ComPtr<CZRRecordset> Recordset;

  // Hosts call these while they append records. The marks count for the next run alone.
  void HBeginAddItem() { added_.horizontal.begin = NextRecord(); }
  void HEndAddItem() { added_.horizontal.end = NextRecord(); }
  void VBeginAddItem() { added_.vertical.begin = NextRecord(); }
  void VEndAddItem() { added_.vertical.end = NextRecord(); }

  // The period whose titles are being made; after a run, the last one.
  CrossPeriod CurrentPeriod;
  DATE GetCurPeriodBeginDate() const { return CurrentPeriod.begin; }
  DATE GetCurPeriodEndDate() const { return CurrentPeriod.end - 1; }

  // Makes the report's GeneratedGrid of the designed grid and its records, and prepares its data.
  // The records are then given up, unless KeepsSource is set or somebody else needs them.
  void GenerateCrossTab();
  bool KeepsSource = false;
  // A generated group calls this when an instance has its sums.
  void ApplyGroupPercents(const CZRGroup& group) const;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  RecordRange::Record NextRecord() const;

  const platform::WeakPtr<CZRDetailGrid> grid_;
  AddedItems added_;
  std::shared_ptr<const GroupPercents> groupPercents_;  // of the latest run
};

}  // namespace ZRDefine
