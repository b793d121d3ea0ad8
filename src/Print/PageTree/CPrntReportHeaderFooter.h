// Report headers and footers stand once at the beginning or the end of the report, or on every page
// between the page header and the page footer.
#pragma once

#include "Print/PageTree/CPrntReportSection.h"
#include "define/Section/CZRReportSection.h"
#include "define/Section/NewPageStyle.h"

namespace ZRPrint {

class CPrntRHFSectionBase : public CPrntReportSection {
 public:
  CPrntRHFSectionBase(CPrntReport& tree, ZRDefine::CZRReportSection& definition);

  const bool RepeatOnPage;

  // A handler may choose the record that the section shows. What comes next shows its own.
  void Generate() override;
  std::int32_t GetMeasureKey() const override { return RepeatOnPage ? -Run.GetPagesInPass() : 0; }
  bool IsPageRepeated() const override { return RepeatOnPage; }
  std::int32_t GetReservedTop() override;
  std::int32_t GetReservedBottom() override;

  // Answers the height that the section would take on this page now, and 0 when it is hidden.
  std::int32_t GetHeightOnPage();
  // Answers the room that the page keeps for it. A footer that repeats keeps its own while page
  // numbers hide it.
  std::int32_t GetRoomOnPage();

  bool NeedsClip() const override;

 protected:
  CellPlace GetCellPlace() const override;
  bool ShouldGenerate() override;
  bool NeedsNewPageBefore() const override;
  void DrawCells() override;
  void AfterGenerate() override;
  // A wide grid is drawn in several passes. These two tell whether the present pass shows the
  // section, and whether the grid asks every pass to.
  virtual bool IsPrintedInPass() const = 0;
  bool RepeatsWithPasses() const;
  // This pass shows the section in any case. In every other one the section shows only what is
  // aligned with the columns of that pass.
  virtual std::int32_t GetOwnPass() const = 0;
  // Pages before the first one of the grid and behind its last one don't repeat with the passes.
  virtual void LeaveRepeatedPages() = 0;
  // A section whose controls reach beyond the page is shifted in each pass, as the columns are.
  bool IsAsWideAsGrid() const;

 private:
  std::int32_t GetUsedWidth() const;
  // Tells whether the section is nothing but a sub-report that has page settings of its own.
  bool HasOwnPages() const;

  const bool centersWithGrid_;
};

class CPrntReportHeader final : public CPrntRHFSectionBase {
 public:
  using CPrntRHFSectionBase::CPrntRHFSectionBase;
  std::int32_t GetHeightLimit() override;

 protected:
  bool IsPrintedInPass() const override;
  std::int32_t GetOwnPass() const override { return 0; }
  void LeaveRepeatedPages() override { Run.DropRepeatedPages(); }
  void Count() override;
  bool AllowsNewPageAfter() override;
};

class CPrntReportFooter final : public CPrntRHFSectionBase {
 public:
  CPrntReportFooter(CPrntReport& tree, ZRDefine::CZRReportFooter& definition);
  const bool PrintAtBottom;
  std::int32_t GetHeightLimit() override;
  // These two tell whether it begins a page, and whether what follows it does.
  bool BeginsPage() const { return !RepeatOnPage && ZRDefine::BreaksBefore(NewPageStyle); }
  bool EndsPage() const { return !RepeatOnPage && ZRDefine::BreaksAfter(NewPageStyle); }
  // Tells whether the footer, and so all that follows it, stands behind the last pass only.
  bool EndsRepeatedPages() const;

 protected:
  bool IsBookmarkedInPass() const override { return Run.IsLastPass(); }
  bool IsPrintedInPass() const override;
  std::int32_t GetOwnPass() const override;
  void LeaveRepeatedPages() override { Run.EndRepeatedPages(); }
  void Prepare() override;
  void AfterGenerate() override;
  bool AllowsNewPageAfter() override;
};

}  // namespace ZRPrint
