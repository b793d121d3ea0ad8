// The header and the footer of every page. They stand in its margins.
#pragma once

#include "Print/PageTree/CPrntReportSection.h"
#include "define/Section/CZRPageSection.h"

namespace ZRPrint {

// Holds the steps that the header and the footer share. A derived class only says where its band
// starts and which margin it uses.
class CPrntPHFSectionBase : public CPrntReportSection {
 public:
  using CPrntReportSection::CPrntReportSection;

  void Generate() override;
  // The key changes with the page count of the pass, as the section is generated anew on its
  // pages.
  std::int32_t GetMeasureKey() const override { return -Run.GetPagesInPass(); }
  bool IsPageRepeated() const override { return true; }

 protected:
  bool IsBookmarkedInPass() const override { return true; }
  // Needs the final Height, so Generate calls it after Measure.
  virtual std::int32_t GetBandTop(const Rect& content) const = 0;
  virtual std::vector<HorizontalSpan> MarginUse::*GetMargin() const = 0;
};

class CPrntPageHeader final : public CPrntPHFSectionBase {
  using CPrntPHFSectionBase::CPrntPHFSectionBase;
  // With content.top at 200 and a Height of 150 the header starts at 50, and its end touches the
  // content.
  std::int32_t GetBandTop(const Rect& content) const override { return content.top - Height; }
  std::vector<HorizontalSpan> MarginUse::*GetMargin() const override { return &MarginUse::Top; }
};

class CPrntPageFooter final : public CPrntPHFSectionBase {
  using CPrntPHFSectionBase::CPrntPHFSectionBase;
  std::int32_t GetBandTop(const Rect& content) const override { return content.bottom; }
  std::vector<HorizontalSpan> MarginUse::*GetMargin() const override { return &MarginUse::Bottom; }
};

}  // namespace ZRPrint
