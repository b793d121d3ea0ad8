// A sub-report on pages: its report runs within the control, or on pages of its own.
#pragma once

#include <optional>

#include "Print/Nested/CPrntCompositControl.h"
#include "define/Control/CZRSubReport.h"

namespace ZRPrint {

class CPrntSubReport final : public CPrntCompositControl {
 public:
  CPrntSubReport(CPrntCellRoot& cell, ZRDefine::CZRSubReport& control);

  ZRDefine::CZRSubReport& SubReport;

  bool IsHidden() override { return SubReport.HideOnRecordsetEmpty && IsEmpty(); }
  void EndOccurrence() override;

  // Puts the report's pages, with its own page settings, behind those of the run. The title is that
  // of a bookmark on the first one, and may be empty.
  void OutputOwnPages(std::int32_t bookmarkLevel, std::u16string title);
  // Leaves them out of a pass that another one has them for.
  void SkipOwnPages();
  // A workbook may take those pages on a sheet of their own, behind the sheets of the parent.
  bool IsExportedToNewSheet() const;
  void ExportToNewSheet();

 protected:
  Content GenerateNested() override;

 private:
  platform::ComPtr<ZRDefine::CZRReport> GenerateData();  // Null means that nothing is shown.
  void ReleaseData();
  void RunOnOwnPages(ZRDefine::CZRReport& child);

  std::optional<std::int32_t> dataKey_;  // It names the occurrence whose data the report holds.
  struct OwnPages {
    std::unique_ptr<CPageSet> set;
    std::int32_t count = 0;
    bool areFinal = false;  // The drawing pass can take them as they are.
  } ownPages_;
};

}  // namespace ZRPrint
