// The header or the footer of a group on pages: one cell across the grid.
//
// It stands where its row comes, and may repeat on every page.
#pragma once

#include "Print/Grid/Sections/CPrntDetailChildSectionBase.h"
#include "define/Group/CZRGroupSection.h"
#include "define/Section/NewPageStyle.h"

namespace ZRPrint {

class CPrntGroup;

class CPrntGroupSection : public CPrntDetailChildSectionBase {
 public:
  CPrntGroupSection(CPrntGroup& group, ZRDefine::CZRGroupSection& definition);

  CPrntGroup& Group;

  const bool RepeatOnPage;
  ZRNewPageColumnStyle NewPageColumn;
  bool BreaksColumn(ZRNewPageColumnStyle when) const;
  bool BreaksPageBefore() const { return ZRDefine::BreaksBefore(NewPageStyle); }
  bool BreaksPageAfter() const { return ZRDefine::BreaksAfter(NewPageStyle); }
  bool BreaksBefore() const { return BreaksPageBefore() || BreaksColumn(zrncsBefore); }
  bool BreaksAfter() const { return BreaksPageAfter() || BreaksColumn(zrncsAfter); }

  // A header that stands beside its footer ends with it, and takes over the footer's page break.
  void TakeBreakAfter(CPrntGroupSection& footer);

  // A section that repeats never breaks the page, so that nothing may count on its break either.
  // But blank rows, and a footer at the bottom, fill the page up to that break, and so make it.
  void DropBreakIfRepeated();

  // Places the section at the top or the bottom of a page: for the instance that the page shows
  // there, or for the page itself when pages are the group's instances.
  void OutputRepeated();

  bool PrintsGridBorder() const override { return printGridBorder_; }
  std::int32_t GetMeasureKey() const override;
  bool IsPageRepeated() const override;
  bool NeedsClip() const override { return cell_.NeedsClip() || Columns.IsCutOff(); }
  BandView GetBandView() const override;
  bool StaysAtLeft() const override { return staysAtLeft_; }
  void ForceNewPage() override;
  void LayoutCells() override;

 protected:
  std::int32_t GetTierCount() const override;
  void FitToContent() override;
  bool NeedsLineAbove() const override { return Columns.PageColumns.PerGroup; }
  void DrawColumns(const ColumnPart& part) override;
  HorizontalSpan GetExportSpan(const ColumnPart& part) const override;
  void AfterGenerate() override;
  bool AllowsNewPageAfter() override;
  std::int32_t GetBookmarkLevel() override;

  bool IsRepeating() const { return isRepeating_; }
  // A section that repeats has been shown or hidden at the end of its page.
  virtual void NoteVisibility() {}
  // Does the rest of the placing on the next page or page column, unless this one is fresh.
  void Break();
  // This is the last step before placing, when it is settled on which page the section stands.
  virtual void BeforeBands();
  // Draws only the cell, so far down in the present band.
  void DrawCellAt(std::int32_t top);
  CPrntCellRoot& GetOwnCell() { return cell_; }

 private:
  void DrawAtLeft(ColumnPart part);
  void DrawSpan(std::size_t first, std::size_t last, const ColumnPart& part);
  Rect GetCellRect(std::int32_t height) const;
  std::int32_t GetWidthChange() const;

  const bool printGridBorder_;
  const bool staysAtLeft_;  // It does not move with the columns of later passes and tiers.
  bool isRepeating_ = false;
  CPrntCellRoot cell_;
};

}  // namespace ZRPrint
