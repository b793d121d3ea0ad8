/*
 * Gathers the float controls of the report that belong to one layer in a single cell as large as
 * the logical page. The constructor picks and prepares them, and Generate then measures, sets the
 * whole page as the band and draws, with no visibility check and no search for room.
 */
#include "Print/PageTree/CPrntFloatSection.h"

#include "Print/PageTree/CellExport.h"

namespace ZRPrint {

CPrntFloatSection::CPrntFloatSection(CPrntReport& tree, Layer layer)
    : CPrntSectionRoot(tree), cell_(*this, Run.Report, CPrntCellRoot::Extent::WholeSection) {
  const bool isShown =
      layer == Layer::Watermark ? !Run.Cells : GetExportPartMask(Run).ReportSections;
  for (const auto& control : *Run.Report.FloatControls) {
    const bool isWatermark = control->Tag == std::u16string_view(u"WATERMARK");
    // A layer that isn't shown takes no controls, so IsEmpty answers true and the tree doesn't
    // generate it.
    if (isShown && isWatermark == (layer == Layer::Watermark)) cell_.AddControl(*control);
  }
  cell_.PrepareControls();
  Cells = {&cell_};
  ScanCacheFlags();
}

std::int32_t CPrntFloatSection::GetDefinitionHeight() const {
  return Run.Layout.GetLogicalPageRect(1).Height();
}

const Font* CPrntFloatSection::GetFont() const { return Run.Report.Font->UsingFont(); }

void CPrntFloatSection::LayoutCells() {
  Height = DefinitionHeight = GetDefinitionHeight();
  cell_.LayoutControls({0, 0, Run.Layout.Setup.PageWidth, Height}, 0, 0);
}

// The page does not grow; its controls do.
void CPrntFloatSection::FitToContent() {
  cell_.FitToContent({0, 0, Run.Layout.Setup.PageWidth, Height}, 0);
  // Fitting may have changed the controls, so they are placed again in the same page rectangle.
  LayoutCells();
}

void CPrntFloatSection::Generate() {
  Measure();
  Run.SetBand(Run.GetLogicalPageRect(), Run.GetLogicalPageRect(), NeedsClip());
  DrawSection();
}

}  // namespace ZRPrint
