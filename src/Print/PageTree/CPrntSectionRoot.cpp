#include "Print/PageTree/CPrntSectionRoot.h"

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Utility/CZRException.h"
#include "Reuse/Utility/ScopedValue.h"

namespace ZRPrint {

// A section that is higher than the room by no more is not worth a break.
constexpr std::int32_t kToleratedExcess = 4;

CPrntSectionRoot::CPrntSectionRoot(CPrntReport& tree) : Tree(tree), Run(tree.Run) {}

void CPrntSectionRoot::ScanCacheFlags() {
  for (const CPrntCellRoot* const cell : Cells) {
    cachesHeights_ |= cell->HasGrowableContent;
    dependsOnPosition_ |= cell->SpansPages();
  }
}

void CPrntSectionRoot::Generate() {
  if (!ShouldGenerate()) return;
  state_ = State::Preparing;
  Output();
  if (IsVisible()) {
    state_ = State::Placing;
    OutputBands();
    if (!IsPageRepeated()) Run.PageFresh = false;
  }
  state_ = State::Placed;
  AfterGenerate();
  state_ = State::Idle;
}

// --- preparing -------------------------------------------------------------------------------

void CPrntSectionRoot::Output() {
  if (!Run.IsPageOpen()) Run.NewPage();
  RunFormatScript();
  // An occurrence without a key has the height of the counting pass.
  if (!Run.Drawing || GetMeasureKey() != 0) FitToDefinition();
  if (!IsVisible()) return;
  if (NeedsNewPageBefore()) {
    NewPage();
    DropMeasure();
  }
  Measure();
  if (!Run.PageFresh) KeepOnPage();
}

void CPrntSectionRoot::FitToDefinition() {
  DefinitionHeight = GetDefinitionHeight();
  if (Height == DefinitionHeight) return;
  Height = DefinitionHeight;
  LayoutCells();
}

bool CPrntSectionRoot::NeedsNewPageBefore() const {
  return (NewPageStyle == zrnpsBefore || NewPageStyle == zrnpsBeforeAfter) && !IsPageRepeated() &&
         !Run.PageFresh;
}

void CPrntSectionRoot::KeepOnPage() {
  const std::int32_t available = GetHeightLimit();
  if (!KeepTogether || GetHeight() <= available) return;
  if (!FitsNextPageBetter(GetHeight(), available)) return;
  ForceNewPage();
  if (!dependsOnPosition_) return;
  DropMeasure();
  Measure();
  // Content that needs less room on the new page must not return in the drawing pass.
  if (GetHeight() > available) return;
  Height = available + 1;
  if (const auto key = GetMeasureKey()) measured_[key].height = Height;
}

// A section that no page can hold is split, unless there is hardly any room here.
bool CPrntSectionRoot::FitsNextPageBetter(std::int32_t needed, std::int32_t available) {
  const std::int32_t wholePage = Run.Layout.GetPageContentHeight() - GetRepeatedHeight();
  return available < wholePage / 3 || needed < wholePage;
}

std::int32_t CPrntSectionRoot::GetRepeatedHeight() {
  return Tree.GetRepeatedHeadersHeight() + Tree.GetRepeatedFootersHeight();
}

std::int32_t CPrntSectionRoot::GetHeightLimit() { return Run.PageBlankHeight(); }

// --- measuring -------------------------------------------------------------------------------

void CPrntSectionRoot::Measure() {
  if (!cachesHeights_) return;
  const std::int32_t key = GetMeasureKey();
  if (key == 0) {
    if (!Run.Drawing) FitToContent();
    return;
  }
  const std::int32_t position = dependsOnPosition_ ? Run.Y : 0;
  const Measured found = measured_[key];
  if (found.position == position || (Run.Drawing && found.position != Measured::kNever)) {
    Height = found.height;
    ArrangeCells();
    LayoutCells();
    return;
  }
  if (found.position != Measured::kNever) DropMeasure();
  FitToContent();
  measured_[key] = {position, Height};
}

std::int32_t CPrntSectionRoot::GetMeasuredHeight() {
  if (!cachesHeights_) return DefinitionHeight;
  if (const auto* const found = measured_.Find(GetMeasureKey())) {
    const std::int32_t position = dependsOnPosition_ ? Run.Y : 0;
    if (found->position == position || (Run.Drawing && found->position != Measured::kNever)) {
      return found->height;
    }
  }
  if (!Run.Drawing) Measure();
  return GetHeight();
}

void CPrntSectionRoot::DropMeasure() {
  if (!cachesHeights_ || Run.Drawing) return;
  const std::int32_t key = GetMeasureKey();
  for (CPrntCellRoot* const cell : Cells) cell->DropKeyState(key);
  if (key != 0) measured_[key] = {};
}

void CPrntSectionRoot::ArrangeCells() {
  for (CPrntCellRoot* const cell : Cells) {
    if (cell->HasGrowableContent) cell->Arrange();
  }
}

// --- placing ---------------------------------------------------------------------------------

void CPrntSectionRoot::OutputBands() {
  if (GetHeight() <= 0) return;
  std::int32_t available = GetHeightLimit();
  if (available <= 0) {
    if (!Run.PageFresh) ForceNewPage();
    available = GetHeightLimit();
    if (available <= 0) throw ZRReuse::CZRException(kPageTooSmall);
    DropMeasure();
    Measure();
  }
  const std::int32_t height = GetHeight();
  if (height > available + kToleratedExcess) return OutputPieces(available);

  Run.PlaceBand(height, NeedsClip());
  if (!Run.Drawing) return CountBand();
  AddBookmark();
  DrawSection();
}

void CPrntSectionRoot::OutputPieces(std::int32_t available) {
  const ZRReuse::ScopedValue piece(pieceIndex_, 0);
  const std::int32_t height = GetHeight();
  // A last pixel is not worth a page.
  for (std::int32_t remaining = height; remaining > 1;) {
    if (pieceIndex_ > 0) {
      if (!Run.PageFresh) ForceNewPage();
      available = GetHeightLimit();
      if (available <= 0) throw ZRReuse::CZRException(kPageTooSmall);
    }
    const std::int32_t pieceHeight = std::min(available, remaining);
    Run.PlaceBandPiece(pieceHeight, height, height - remaining, NeedsClip());
    if (Run.Drawing) {
      if (pieceIndex_ == 0) AddBookmark();
      DrawSection();
    } else {
      CountBand();
    }
    Run.PageFresh = false;
    remaining -= pieceHeight;
    ++pieceIndex_;
  }
}

void CPrntSectionRoot::DrawSection() {
  const ZRReuse::FontSelection font(Run.Device, GetFont());
  DrawCells();
}

void CPrntSectionRoot::AddBookmark() {
  const std::u16string_view text = GetBookmarkText();
  if (text.empty() || !Run.HasBookmarks()) return;
  if (!bookmark_) bookmark_.emplace().Parse(Run.Report, text);
  const Rect& shown = Run.VisibleBand();
  Run.PageSet.Bookmarks.push_back({GetBookmarkLevel(), Run.GetCurrentPageNo(),
                                   Run.BandOrigin().y + shown.top, shown.Height(),
                                   bookmark_->BuildText()});
}

// --- after -----------------------------------------------------------------------------------

void CPrntSectionRoot::AfterGenerate() {
  const bool breaks = NewPageStyle == zrnpsAfter || NewPageStyle == zrnpsBeforeAfter;
  if (breaks && !IsPageRepeated() && AllowsNewPageAfter()) NewPage();
}

void CPrntSectionRoot::NewPage() {
  if (!Run.PageFresh) Run.NewPage();
}

}  // namespace ZRPrint
