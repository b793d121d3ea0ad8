// The row of the column titles on pages. Group titles take a level each; a column's title reaches
// from the last of those above it down to the bottom.
#pragma once

#include "Print/Grid/CPrntColumnSection.h"
#include "define/Column/CZRColumnTitle.h"

namespace ZRPrint {

class CPrntColumnTitleCell final : public CPrntColumnCell {
 public:
  CPrntColumnTitleCell(CPrntColumnSection& section, ZRDefine::CZRColumnTitleCell& definition,
                       std::size_t firstColumn, std::size_t level);

  const std::size_t Level;    // the number of group titles above
  std::int32_t DesignHeight;  // of a group title; 0 is an equal share of the row
  std::int32_t OwnHeight;     // the same after growing
  std::vector<std::unique_ptr<CPrntColumnTitleCell>> SubTitles;  // of a group title
};

class CPrntColumnTitle final : public CPrntColumnSection {
 public:
  explicit CPrntColumnTitle(CPrntDetailGrid& grid);

  std::int32_t RepeatStyle;  // ZRRepeatStyle, as far as this run can follow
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
