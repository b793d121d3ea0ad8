// A cross tab says how a detail grid is turned into a table with a column for each value or period:
// which fields make its rows and its columns, and what its designed columns stand for. CrossKey.h
// explains the words.
//
// The designed grid is never printed. GenerateCrossTab builds a plain grid from it, the report's
// GeneratedGrid, and everything later sees only that one. CrossDesign reads the definition.
// CrossSource gives each record its key and its row, without sorting the records. CrossGrid adds
// fields, columns, titles and group sums for one key after the other, and CrossRows writes each row
// once. CrossTable and CrossCalendar are the two ways of driving them. CountedRecords keeps the
// records for whatever stands beside the cells and needs more than the rows.
#pragma once

#include <memory>

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

class CountedRecords;
class CZRGroup;
class GroupPercents;

struct CrossTabSettings {
  ZRLockType Lock = zrltInherited;
  platform::Text PercentFormat = u"0.##%";
  VARIANT_BOOL HTotalAtFirst = 0;  // The totals stand before the columns of the keys.
  VARIANT_BOOL HResort = 1, HSortAsc = 1;
  VARIANT_BOOL VResort = 1, VSortAsc = 1;
  VARIANT_BOOL GroupAutoSum = 1;
  // These list fields, separated by ";". Each value of the horizontal fields makes columns, and
  // each value of the vertical ones a row.
  platform::Text HCrossFields;
  platform::Text VCrossFields;
  platform::Text DisabledSumFields;
  // The designed columns are list columns first, then cross columns, subtotals and totals.
  std::int32_t ListCols = 1;
  std::int32_t TotalCols = 0;
  std::int32_t SubtotalCols = 0;
  // These list the names of designed columns.
  platform::Text HPercentColumns, VPercentColumns;
  platform::Text TotalHPercentColumns, TotalVPercentColumns;
  platform::Text TotalExcludeColumns;
  // With a period type there are columns for every period between the dates of two parameters.
  ZRPeriodType HCrossPeriodType = zrptNone;
  platform::Text BeginDateParameter, EndDateParameter;
};

// A range holds the records that the host has appended between two of its calls.
struct RecordRange {
  using Record = ZRReuse::CRecordStore::Record;
  Record begin = UINT32_MAX, end = UINT32_MAX;
  bool Contains(Record record) const { return begin <= record && record < end; }
};

struct AddedItems {
  RecordRange horizontal;  // These records make keys, but neither rows nor values.
  RecordRange vertical;    // These make rows, but no keys.
};

// A period consists of whole days. Its end is the first day after it.
struct CrossPeriod {
  DATE begin = 0, end = 1;
};

class CZRCrossTab : public CZRObject, public CrossTabSettings {
 public:
  using Interface = IZRCrossTab;
  static platform::ComPtr<CZRCrossTab> Create(CZRDetailGrid& grid);
  explicit CZRCrossTab(CZRDetailGrid& grid);

  // These are the rows of the latest run. They can be read until the next one.
  platform::ComPtr<CZRRecordset> Recordset;

  // Hosts call these while they append records. The marks count for the next run alone.
  void HBeginAddItem() { added_.horizontal.begin = NextRecord(); }
  void HEndAddItem() { added_.horizontal.end = NextRecord(); }
  void VBeginAddItem() { added_.vertical.begin = NextRecord(); }
  void VEndAddItem() { added_.vertical.end = NextRecord(); }

  // It is the period whose titles are being made, and after a run the last one.
  CrossPeriod CurrentPeriod;
  DATE GetCurPeriodBeginDate() const { return CurrentPeriod.begin; }
  DATE GetCurPeriodEndDate() const { return CurrentPeriod.end - 1; }

  // Makes the report's GeneratedGrid from the designed grid and its records, and prepares its data.
  // The source's records are then given up, unless KeepsSource is set or somebody else needs them.
  // A definition that is not valid is shown to the user, and gives a plain copy of grid and
  // records.
  void GenerateCrossTab();
  bool KeepsSource = false;
  // A generated group calls this when an instance has its sums.
  void ApplyGroupPercents(const CZRGroup& group) const;
  // Charts and summaries beside the generated cells read these. They are null when none does, and
  // end with that grid.
  std::shared_ptr<const CountedRecords> Counted;

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;

 private:
  RecordRange::Record NextRecord() const;

  const platform::WeakPtr<CZRDetailGrid> grid_;
  AddedItems added_;
  std::shared_ptr<const GroupPercents> groupPercents_;  // They belong to the latest run.
};

}  // namespace ZRDefine
