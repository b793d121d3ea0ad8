// Gives a section back its present visibility and height at the end of the scope, whatever handlers
// make of them meanwhile.
#pragma once

#include "define/Section/CZRSection.h"

namespace ZRDefine {

class SectionAsFound {
 public:
  explicit SectionAsFound(CZRSection& section)
      : section_(&section), isVisible_(section.Visible), height_(section.Height) {}
  SectionAsFound(const SectionAsFound&) = delete;
  SectionAsFound& operator=(const SectionAsFound&) = delete;
  ~SectionAsFound() {
    section_->Visible = isVisible_;
    section_->Height = height_;
  }

 private:
  const platform::ComPtr<CZRSection> section_;
  const VARIANT_BOOL isVisible_;
  const double height_;
};

}  // namespace ZRDefine
