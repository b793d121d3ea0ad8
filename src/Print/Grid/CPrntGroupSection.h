// The header or the footer of a group on pages: one cell across the grid.
//
// It stands where its row comes, and may repeat on every page.
#pragma once

#include "Print/Grid/CPrntDetailChildSectionBase.h"
#include "define/Group/CZRGroupSection.h"

namespace ZRPrint {

class CPrntGroup;

class CPrntGroupSection : public CPrntDetailChildSectionBase {
 public:
  CPrntGroupSection(CPrntGroup& group, ZRDefine::CZRGroupSection& definition);

  CPrntGroup& Group;

  bool RepeatOnPage;
  ZRNewPageColumnStyle NewPageColumn;
  bool BreaksPage(ZRNewPageStyle when) const;
  bool BreaksColumn(ZRNewPageColumnStyle when) const;
  bool BreaksPageBefore() const { return BreaksPage(zrnpsBefore); }
  bool BreaksPageAfter() const { return BreaksPage(zrnpsAfter); }
  bool BreaksBefore() const { return BreaksPageBefore() || BreaksColumn(zrncsBefore); }
  bool BreaksAfter() const { return BreaksPageAfter() || BreaksColumn(zrncsAfter); }

  // The header has the group's break after the footer, which stands beside it.
  void TakeBreakAfter(CPrntGroupSection& footer);

  // At the top or the bottom of a page: for the instance that the page shows there, or for the page
  // itself when pages are the group's instances.
  void OutputRepeated();

  bool PrintsGridBorder() const override { return printGridBorder_; }
  std::int32_t GetMeasureKey() const override;
  bool IsPageRepeated() const override;
  bool NeedsClip() const override { return cell_.NeedsClip() || Columns.IsCutOff(); }
  void ForceNewPage() override;
  void LayoutCells() override;

 protected:
  std::size_t GetLineCount() const override;
  void FitToContent() override;
  bool NeedsLineAbove() const override { return Columns.PageColumns.PerGroup; }
  void DrawColumns(const ColumnPart& part) override;
  HorizontalSpan GetExportSpan(const ColumnPart& part) const override;
  void AfterGenerate() override;
  bool AllowsNewPageAfter() override;
  std::int32_t GetBookmarkLevel() override;

  bool IsRepeating() const { return isRepeating_; }
  // Does the rest of the placing on the next page or page column, unless this one is fresh.
  void Break();
  virtual void BeforeBands();         // with the page settled
  void DrawCellAt(std::int32_t top);  // of the band, in place of the whole section
  CPrntCellRoot& GetOwnCell() { return cell_; }

 private:
  void DrawAtLeft(ColumnPart part);
  void DrawSpan(std::size_t first, std::size_t last, const ColumnPart& part);
  Rect GetCellRect(std::int32_t height) const;
  std::int32_t GetWidthChange() const;

  const bool printGridBorder_;
  const bool staysAtLeft_;  // in every pass over the columns
  bool isRepeating_ = false;
  CPrntCellRoot cell_;
};

}  // namespace ZRPrint
