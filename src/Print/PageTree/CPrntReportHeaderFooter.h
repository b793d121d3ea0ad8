// What stands once at the beginning or the end of the report, or on every page between the page
// header and the page footer.
#pragma once

#include "Print/PageTree/CPrntReportSection.h"
#include "define/Section/CZRReportSection.h"

namespace ZRPrint {

class CPrntRHFSectionBase : public CPrntReportSection {
 public:
  CPrntRHFSectionBase(CPrntReport& tree, ZRDefine::CZRReportSection& definition);

  const bool RepeatOnPage;

  std::int32_t GetMeasureKey() const override { return RepeatOnPage ? -Run.GetPagesInPass() : 0; }
  bool IsPageRepeated() const override { return RepeatOnPage; }
  std::int32_t GetReservedTop() override;
  std::int32_t GetReservedBottom() override;

  // What it would take on this page now; 0 when it is hidden.
  std::int32_t GetHeightOnPage();

 protected:
  CellPlace GetCellPlace() const override;

 private:
  std::int32_t GetUsedWidth() const;

  const bool centersWithGrid_;
};

class CPrntReportHeader final : public CPrntRHFSectionBase {
 public:
  using CPrntRHFSectionBase::CPrntRHFSectionBase;
  std::int32_t GetHeightLimit() override;

 protected:
  bool AllowsNewPageAfter() override;
};

class CPrntReportFooter final : public CPrntRHFSectionBase {
 public:
  CPrntReportFooter(CPrntReport& tree, ZRDefine::CZRReportFooter& definition);
  const bool PrintAtBottom;
  std::int32_t GetHeightLimit() override;

 protected:
  bool AllowsNewPageAfter() override;
};

}  // namespace ZRPrint
