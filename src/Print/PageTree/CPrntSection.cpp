/*
 * Ties a section on pages to its definition: it takes height and settings from there, and lets a
 * format handler change them before the section is measured.
 */
#include "Print/PageTree/CPrntSection.h"

#include <algorithm>

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

CPrntSection::CPrntSection(CPrntReport& tree, ZRDefine::CZRSection& definition)
    : CPrntSectionRoot(tree), Definition(&definition) {
  KeepTogether = definition.KeepTogether;
  LoadHeight();
}

bool CPrntSection::HasFormatHandler() const {
  return Run.Report.HandlesSectionFormat(*Definition);
}

void CPrntSection::RunFormatScript() {
  if (!HasFormatHandler()) return;
  const std::int64_t reads = Run.GetPageBoundReads();
  {
    const ZRReuse::ScopedValue between(Run.HostMayBreak, true);
    Run.Report.RaiseSectionFormat(*Definition);
  }
  followsPage_ = Run.GetPageBoundReads() != reads;
  bool isMoved = false;
  // The operator |= doesn't stop early, so each cell follows its definitions even after one has
  // moved.
  for (CPrntCellRoot* const cell : Cells) isMoved |= cell->FollowDefinitions(Run.Report);
  if (isMoved) LayoutCells();
}

std::int32_t CPrntSection::GetTierStep() const {
  return std::max(std::max(Run.Report.UnitToPixels(Definition->Height), 0) - Aligned.top, 0);
}

// With a height of 50, aligned controls from 20 down and a last tier of 2, this gives 50 + 2 * 30
// = 110.
std::int32_t CPrntSection::GetDefinitionHeight() const {
  return Run.Report.UnitToPixels(Definition->Height) + Aligned.lastTier * GetTierStep();
}

}  // namespace ZRPrint
