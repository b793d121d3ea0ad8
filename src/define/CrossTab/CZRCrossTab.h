// How a detail grid becomes a cross tab: which fields make its rows and its columns, and what
// its designed columns stand for.
#pragma once

#include "define/Recordset/CZRRecordset.h"

namespace ZRDefine {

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

class CZRCrossTab : public CZRObject, public CrossTabSettings {
 public:
  using Interface = IZRCrossTab;
  static platform::ComPtr<CZRCrossTab> Create();

  platform::ComPtr<CZRRecordset> Recordset;  // that the latest run made

  void SaveProperties(CRPropertyEncoderBase& writer) override;
  bool LoadProperties(CRPropertyDecoderBase& reader) override;

 protected:
  void AssignProperties(CZRObject& other) override;
};

}  // namespace ZRDefine
