// The row of the column titles on pages. Group titles take a level each; a column's title reaches
// from the last of those above it down to the bottom.
#pragma once

#include "Print/Grid/Sections/CPrntColumnSection.h"
#include "define/Column/CZRColumnTitle.h"

namespace ZRPrint {

class CPrntColumnTitleCell final : public CPrntColumnCell {
 public:
  CPrntColumnTitleCell(CPrntColumnSection& section, ZRDefine::CZRColumnTitleCell& definition,
                       std::size_t firstColumn, std::size_t lastColumn, std::size_t level);

  const std::size_t Level;  // So many group titles stand above it.
  // Only a group title has the rest. With a height of 0 it gets an equal share of the row.
  std::int32_t DesignHeight, GrownHeight;
  std::vector<std::unique_ptr<CPrntColumnTitleCell>> SubTitles;
};

class CPrntColumnTitle final : public CPrntColumnSection {
 public:
  explicit CPrntColumnTitle(CPrntDetailGrid& grid);

  // These are bits of ZRRepeatStyle. CTitlePlacer adapts them to what this run can do.
  std::int32_t RepeatStyle;
  bool Repeats(ZRRepeatStyle when) const { return RepeatStyle & when; }
  bool IsBeforeHeaders() const;

  std::int32_t GetMeasureKey() const override {
    return IsPageRepeated() ? -Run.GetPagesInPass() : 0;
  }
  bool IsPageRepeated() const override {
    return RepeatStyle != zrrsNone && RepeatStyle != zrrsOnGroupHeader;
  }
  bool NeedsClip() const override { return levels_ > 1 || CPrntColumnSection::NeedsClip(); }
  void ForceNewPage() override;
  void LayoutCells() override;

 protected:
  void FitToContent() override;

 private:
  using Titles = std::vector<std::unique_ptr<CPrntColumnTitleCell>>;
  Titles CreateTitles(const ZRDefine::CZRColumnTitleCells& definitions, std::size_t& column,
                      std::size_t level);
  void AddBlankTitles();
  void ListCells(const Titles& titles);
  void Layout(const Titles& titles, std::int32_t top);

  Titles titles_;
  std::size_t levels_ = 1;
};

}  // namespace ZRPrint
