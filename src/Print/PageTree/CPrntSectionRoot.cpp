/*
 * Takes one occurrence of a section through formatting, measuring, page breaks and placing.
 * Generate() sets the order, and Divider decides where the section stays and calls back to place
 * it. Measure() stores each height in measured_ under the measure key while it counts, and the
 * drawing pass takes it from there, so that both passes break pages alike. DropMeasure() must come
 * before measuring again at another place.
 */
#include "Print/PageTree/CPrntSectionRoot.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

#include "Print/Nested/CPrntSubReport.h"
#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/CrossTab/PlacedCollector.h"
#include "define/Grid/LateSummaries.h"
#include "define/Section/NewPageStyle.h"
#include "user_texts.h"

namespace ZRPrint {

CPrntSectionRoot::CPrntSectionRoot(CPrntReport& tree) : Tree(tree), Run(tree.Run) {}

// The cells need their controls by now. It is meant for one call, as a second one would add the
// nested controls to the lists again.
void CPrntSectionRoot::ScanCacheFlags() {
  for (const CPrntCellRoot* const cell : Cells) {
    cachesHeights_ |= cell->HasGrowableContent;
    dependsOnPosition_ |= cell->SpansPages();
    for (const auto& control : cell->Controls()) {
      if (control->HasNestedContent()) nested_.push_back(control.get());
      if (!control->Alignment || !StaysAtLeft()) continue;
      Aligned.top = std::min(Aligned.top, control->DesignPlace.y);
      Aligned.bottom =
          std::max(Aligned.bottom, control->DesignPlace.y + control->DesignSize.height);
      Aligned.lastTier = std::max(Aligned.lastTier, control->Alignment->GetTier());
    }
    if (cell->CellExtent != CPrntCellRoot::Extent::WholeSection) continue;
    for (const auto& control : cell->Controls()) {
      if (auto* const subReport = dynamic_cast<CPrntSubReport*>(control.get()))
        onlySubReports_.push_back(subReport);
    }
    // One control of another kind is enough to keep the section: two sub-reports and a label give
    // 2 against 3, and the list is emptied.
    if (onlySubReports_.size() != cell->Controls().size()) onlySubReports_.clear();
  }
  if (onlySubReports_.size() == 1) LoneSubReport = onlySubReports_.front();
}

bool CPrntSectionRoot::FollowsOtherPasses(std::int32_t pass) const {
  const auto follows = [pass](const auto& control) {
    const auto passes = control->Alignment ? control->Alignment->GetPasses() : std::nullopt;
    // A control that belongs to passes 0 to 1 counts as following others even when asked for pass
    // 0. Only the pair (0, 0) does not.
    return passes && *passes != std::pair(pass, pass);
  };
  return std::ranges::any_of(Cells, [&](const CPrntCellRoot* cell) {
    return std::ranges::any_of(cell->Controls(), follows);
  });
}

CPrntSubReport* CPrntSectionRoot::FindSubReport() const {
  for (CPrntControl* const control : nested_) {
    if (auto* const subReport = dynamic_cast<CPrntSubReport*>(control)) return subReport;
  }
  return nullptr;
}

bool CPrntSectionRoot::IsHiddenWithSubReport() const {
  // all_of() is true for an empty list, so without the first test every section without such
  // sub-reports would be hidden.
  return !onlySubReports_.empty() &&
         std::ranges::all_of(onlySubReports_, &CPrntSubReport::IsHidden);
}

void CPrntSectionRoot::Generate() {
  if (!ShouldGenerate()) return;
  const CSectionDivider::Occurrence occurrence(Divider);
  state_ = State::Preparing;
  Prepare();
  // This is known only after Prepare(), because a handler may hide the section and measuring may
  // find its sub-reports empty.
  const bool isShown = IsVisible() && !IsHiddenWithSubReport();
  if (isShown) Divider.Settle();
  // OutputBefore() stands first in the condition, so it runs for a hidden section too, as Count()
  // does.
  if (OutputBefore() && isShown) Divider.Settle();
  Count();
  if (isShown) {
    state_ = State::Placing;
    Divider.Place();
    if (!IsPageRepeated()) Run.NoteContentOnPage();
  }
  EndOccurrence();
  state_ = State::Placed;
  AfterGenerate();
  state_ = State::Idle;
}

void CPrntSectionRoot::EndOccurrence() {
  for (CPrntControl* const control : nested_) control->EndOccurrence();
}

// --- preparing -------------------------------------------------------------------------------

void CPrntSectionRoot::Prepare() {
  if (!Run.IsPageOpen()) Run.NewPage();
  Format();
  if (!IsVisible()) return;
  if (NeedsNewPageBefore()) {
    // A section that is left out does not break the page.
    if (std::ranges::any_of(onlySubReports_, [](const CPrntSubReport* subReport) {
          return subReport->SubReport.HideOnRecordsetEmpty;
        })) {
      // Whether the sub-report is empty shows only when it is measured, so this comes before the
      // break.
      Measure();
    }
    if (IsHiddenWithSubReport()) return;
    NewPage();
    // What was just measured belongs to the place on the page before.
    DropMeasure();
  }
  Measure();
}

void CPrntSectionRoot::Format() {
  RunFormatScript();
  // An occurrence without a key has the height of the counting pass.
  if (!Run.Drawing || GetMeasureKey() != 0) FitToDefinition();
}

void CPrntSectionRoot::FitToDefinition() {
  DefinitionHeight = GetDefinitionHeight();
  if (Height == DefinitionHeight) return;
  Height = DefinitionHeight;
  LayoutCells();
}

bool CPrntSectionRoot::NeedsNewPageBefore() const {
  return ZRDefine::BreaksBefore(NewPageStyle) && !IsPageRepeated() && !Run.IsPageFresh();
}

std::int32_t CPrntSectionRoot::GetRepeatedHeight() {
  return Tree.GetRepeatedHeadersHeight() + Tree.GetRepeatedFootersHeight();
}

std::int32_t CPrntSectionRoot::GetHeightLimit() { return Run.PageBlankHeight(); }

// --- measuring -------------------------------------------------------------------------------

// The position matters only to content that can go on on the next page, which that of a repeated
// section never does.
std::int32_t CPrntSectionRoot::GetPosition(std::int32_t key) const {
  return dependsOnPosition_ && key >= 0 ? Run.GetY() : 0;
}

// While measuring, a height holds only for the pass and the position where it was found: one found
// at y 300 is of no use at y 0 if the content can go on. Otherwise whatever was counted holds.
bool CPrntSectionRoot::IsValid(const Measured& measured, std::int32_t key) const {
  if (!IsMeasuring()) return measured.position != Measured::kNever;
  return measured.pass == GetPassNumber() && measured.position == GetPosition(key);
}

void CPrntSectionRoot::MeasureContent(bool isAtNewPlace) {
  isAtNewPlace ? FitToContentAnew() : FitToContent();
  if (IsHiddenWithSubReport()) Height = 0;
}

void CPrntSectionRoot::Measure() {
  if (!cachesHeights_) return;
  const std::int32_t key = GetMeasureKey();
  if (key == 0) {
    if (!isMeasured_ && Run.Drawing) Divider.NoteElsewhere();  // It was hidden while counting.
    // In a drawing pass that doesn't measure, a section without a key and not in pieces keeps the
    // Height it has.
    if (IsMeasuring() || GetPieceIndex() >= 0) MeasureContent(true);
    isMeasured_ = true;
    return;
  }
  const Measured found = measured_[key];
  const bool isValid = IsValid(found, key);
  // Controls keep their own state for the key, and would answer with the old sizes if it were not
  // dropped first.
  if (!isValid && found.position != Measured::kNever) DropMeasure();
  MeasureContent(!isValid);  // Controls measure only what they don't know for the key.
  if (!isValid) {
    measured_[key] = {GetPosition(key), Height, GetPassNumber()};
  } else if (Height != found.height) {
    // The stored height wins: if 120 was counted and the content now takes 132, the section stays
    // 120 high and the pages break where they were counted.
    Height = found.height;
    LayoutCells();
  }
}

// The drawing pass relies on what was counted, but divides texts anew: they may have changed.
void CPrntSectionRoot::DropMeasure() {
  Divider.ForgetFirstEnd();
  if (!cachesHeights_ || !(IsMeasuring() || GetPieceIndex() >= 0)) return;
  const std::int32_t key = GetMeasureKey();
  for (CPrntCellRoot* const cell : Cells)
    IsMeasuring() ? cell->DropKeyState(key) : cell->DropTexts(key);
  if (key != 0) measured_[key] = {};
}

// --- placing ---------------------------------------------------------------------------------

void CPrntSectionRoot::PlacePiece(const Piece& piece) {
  Run.PlaceBandPiece(piece.height, piece.sectionHeight, piece.offset, GetBandView());
  if (!Run.Drawing) return CountBand();
  // The index is negative for a section in one piece and 0 for a first piece, so later pieces add
  // no second bookmark.
  if (GetPieceIndex() <= 0) AddBookmark();
  DrawSection();
}

// The missing height is shared among the tiers and rounded up: 10 missing over 3 tiers adds 4 to
// each, since 3 would leave it too low.
void CPrntSectionRoot::KeepHeight(std::int32_t height) {
  const std::int32_t missing = height - GetHeight(), tiers = GetTierCount();
  if (missing <= 0) return;
  Height += (missing + tiers - 1) / tiers;
  LayoutCells();
}

void CPrntSectionRoot::DrawSection() {
  const ZRReuse::FontSelection font(Run.Device, GetFont());
  DrawCells();
}

// The text is parsed, and its summaries are collected, only when it differs from the last one.
// Each occurrence then builds its own text from that.
std::u16string CPrntSectionRoot::BuildBookmarkText() {
  const std::u16string_view text = GetBookmarkText();
  if (text.empty() || !IsBookmarkedInPass()) return {};
  if (!bookmark_ || bookmark_->Text() != text) {
    bookmark_.emplace().Parse(Run.Report, text);
    ZRDefine::LateCollector collector(*GetBookmarkPlace());
    ZRDefine::PlacedCollector placed(collector, *GetBookmarkPlace());
    bookmark_->CollectSummaries(placed);
  }
  return std::u16string(ZRReuse::WithoutColorTag(bookmark_->BuildText()));
}

void CPrntSectionRoot::AddBookmark() {
  if (auto text = BuildBookmarkText(); !text.empty())
    Run.AddBookmark(GetBookmarkLevel(), std::move(text));
}

// --- after -----------------------------------------------------------------------------------

void CPrntSectionRoot::AfterGenerate() {
  const bool breaks = ZRDefine::BreaksAfter(NewPageStyle);
  // The base class allows no break here, so the setting works only where a derived class overrides
  // AllowsNewPageAfter().
  if (breaks && !IsPageRepeated() && AllowsNewPageAfter()) NewPage();
}

void CPrntSectionRoot::NewPage() {
  // When one section breaks after itself and the next before itself, this leaves no empty page
  // between them.
  if (!Run.IsPageFresh()) Run.NewPage();
}

}  // namespace ZRPrint
