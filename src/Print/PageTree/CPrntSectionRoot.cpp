#include "Print/PageTree/CPrntSectionRoot.h"

#include <algorithm>

#include "Print/Nested/CPrntSubReport.h"
#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Model/ScopedValue.h"
#include "define/CrossTab/PlacedCollector.h"
#include "define/Grid/LateSummaries.h"
#include "define/Section/NewPageStyle.h"
#include "user_texts.h"

namespace ZRPrint {

CPrntSectionRoot::CPrntSectionRoot(CPrntReport& tree) : Tree(tree), Run(tree.Run) {}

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
    if (onlySubReports_.size() != cell->Controls().size()) onlySubReports_.clear();
  }
  if (onlySubReports_.size() == 1) LoneSubReport = onlySubReports_.front();
}

bool CPrntSectionRoot::FollowsOtherPasses(std::int32_t pass) const {
  const auto follows = [pass](const auto& control) {
    const auto passes = control->Alignment ? control->Alignment->GetPasses() : std::nullopt;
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
  return !onlySubReports_.empty() &&
         std::ranges::all_of(onlySubReports_, &CPrntSubReport::IsHidden);
}

void CPrntSectionRoot::Generate() {
  if (!ShouldGenerate()) return;
  state_ = State::Preparing;
  Output();
  if (IsVisible() && !IsHiddenWithSubReport()) {
    state_ = State::Placing;
    OutputBands();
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

void CPrntSectionRoot::Output() {
  if (!Run.IsPageOpen()) Run.NewPage();
  Format();
  if (!IsVisible()) return;
  if (NeedsNewPageBefore()) {
    // A section that is left out does not break the page.
    if (std::ranges::any_of(onlySubReports_, [](const CPrntSubReport* subReport) {
          return subReport->SubReport.HideOnRecordsetEmpty;
        })) {
      Measure();
    }
    if (IsHiddenWithSubReport()) return;
    NewPage();
    DropMeasure();
  }
  Measure();
  if (IsHiddenWithSubReport()) return;
  if (!Run.IsPageFresh() || IsFreshOnUsedPage()) KeepOnPage();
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

// The page's end must not cut through the only line of a section.
bool CPrntSectionRoot::MayBeginIn(std::int32_t room) const {
  if (KeepTogether) return false;
  const std::int32_t height = std::min(Height, DefinitionHeight);  // Rows may share a page.
  return room + kToleratedExcess >= DefinitionHeight ||
         std::ranges::none_of(Cells, [&](const CPrntCellRoot* cell) {
           const ZRReuse::CMeasureFont font(cell->Definition->OwnerFont().UsingFont());
           return height < 2 * font.TextHeight();
         });
}

void CPrntSectionRoot::KeepOnPage() {
  const std::int32_t available = GetHeightLimit();
  const bool fits = GetHeight() <= available || MayBeginIn(available);
  if (fits && !HasCountingLeft(available)) return;
  if (IsDividedIn(available, GetHeight()) && !WasCountedElsewhere(available)) return;
  ForceNewPage();
  if (dependsOnPosition_) {
    DropMeasure();
    Measure();
    // Content that needs less room on the new page must not return in the drawing pass.
    KeepAtLeast(available + 1);
    if (IsMeasuring()) leftRooms_[GetMeasureKey()] = std::max(available, 1);
  }
  if (IsFreshOnUsedPage()) KeepOnPage();
}

bool CPrntSectionRoot::IsDividedIn(std::int32_t room, std::int32_t height) {
  const std::int32_t wholePage = GetWholePage();
  return height >= wholePage && room >= wholePage / 3;
}

// The counting pass may have moved the section to a new page, where its content grew higher than a
// page. The drawing pass must move it too, for the pieces were made for that place.
bool CPrntSectionRoot::WasCountedElsewhere(std::int32_t available) {
  const std::int32_t* const room = IsMeasuring() ? nullptr : firstRooms_.Find(GetMeasureKey());
  return room && *room > available;
}

bool CPrntSectionRoot::HasCountingLeft(std::int32_t room) {
  const std::int32_t* const left = IsMeasuring() ? nullptr : leftRooms_.Find(GetMeasureKey());
  return left && *left > 0 && room <= *left + kToleratedExcess;
}

std::int32_t CPrntSectionRoot::GetFirstPageNumber() const {
  return pieceIndex_ >= 0 ? firstPageNumber_ : Run.GetPageNumber();
}

std::int32_t CPrntSectionRoot::GetWholePage() {
  return Run.Layout.GetPageContentHeight() - GetRepeatedHeight();
}

std::int32_t CPrntSectionRoot::GetRepeatedHeight() {
  return Tree.GetRepeatedHeadersHeight() + Tree.GetRepeatedFootersHeight();
}

std::int32_t CPrntSectionRoot::GetHeightLimit() { return Run.PageBlankHeight(); }

// Beyond the pages that are known, all are taken to be like the last one, or like a new one.
std::int32_t CPrntSectionRoot::GetPageEnd(std::int32_t y) {
  const auto known = std::ranges::upper_bound(pageEnds_, y);
  if (known != pageEnds_.end()) return *known;
  const std::int32_t last = pageEnds_.empty() ? GetHeightLimit() : pageEnds_.back();
  if (y < last) return last;
  const std::int32_t page = pageEnds_.size() > 1 ? pageRoom_ : GetWholePage();
  if (page <= 0) throw ZRReuse::CZRException(TextId::PageTooSmall);
  return last + ((y - last) / page + 1) * page;
}

std::int32_t CPrntSectionRoot::GetPageEndInView(std::int32_t y) {
  const std::int32_t pieceTop = pageEnds_.size() > 1 ? pageEnds_.end()[-2] : 0;
  const std::int32_t shift = pieceTop - Run.VisibleBand().top;
  return GetPageEnd(y + shift) - shift;
}

// --- measuring -------------------------------------------------------------------------------

// The position matters only to content that can go on on the next page, which that of a repeated
// section never does.
std::int32_t CPrntSectionRoot::GetPosition(std::int32_t key) const {
  return dependsOnPosition_ && key >= 0 ? Run.GetY() : 0;
}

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
    if (IsMeasuring()) MeasureContent(true);
    return;
  }
  const Measured found = measured_[key];
  const bool isValid = IsValid(found, key);
  if (!isValid && found.position != Measured::kNever) DropMeasure();
  MeasureContent(!isValid);  // Controls measure only what they don't know for the key.
  if (!isValid) {
    measured_[key] = {GetPosition(key), Height, GetPassNumber()};
  } else if (Height != found.height) {
    Height = found.height;
    LayoutCells();
  }
}

void CPrntSectionRoot::KeepAtLeast(std::int32_t height) {
  const std::int32_t missing = height - GetHeight(), tiers = GetTierCount();
  if (missing <= 0) return;
  Height += (missing + tiers - 1) / tiers;
  LayoutCells();
  if (const auto key = GetMeasureKey()) measured_[key].height = Height;
}

void CPrntSectionRoot::DropMeasure() {
  if (!cachesHeights_ || !IsMeasuring()) return;
  const std::int32_t key = GetMeasureKey();
  for (CPrntCellRoot* const cell : Cells) cell->DropKeyState(key);
  if (key != 0) measured_[key] = {};
}

// --- placing ---------------------------------------------------------------------------------

void CPrntSectionRoot::OutputBands() {
  if (GetHeight() <= 0) return;
  std::int32_t available = GetHeightLimit();
  const bool movesOn = FitsNextPageBetter(available);
  if (available <= 0 || movesOn) {
    if (movesOn) ForceNewPage();
    const std::int32_t before = available;
    available = GetRoomAfterBreak();
    DropMeasure();
    Measure();
    // The drawing pass must not find that the page before could hold it after all.
    if (movesOn) KeepAtLeast(before + kToleratedExcess + 1);
  }
  const std::int32_t height = GetHeight();
  const bool isDivided = height > available + kToleratedExcess;
  if (IsMeasuring() && (isDivided || movesOn || !nested_.empty()))
    firstRooms_[GetMeasureKey()] = available;
  if (isDivided) return OutputPieces(available);

  Run.PlaceBand(height, GetBandView());
  if (!Run.Drawing) return CountBand();
  AddBookmark();
  DrawSection();
}

bool CPrntSectionRoot::FitsNextPageBetter(std::int32_t available) {
  if (available <= 0 || GetHeight() <= available + kToleratedExcess || IsPageRepeated())
    return false;
  if (Run.IsPageFresh() && !IsFreshOnUsedPage()) return false;
  return IsMeasuring() ? FindPieceEnd(0, available, GetWholePage() - GetCoveredTop()) == 0
                       : WasCountedElsewhere(available);
}

std::int32_t CPrntSectionRoot::GetRoomAfterBreak() {
  if (!Run.IsPageFresh()) ForceNewPage();
  while (IsFreshOnUsedPage() && GetHeightLimit() <= 0) ForceNewPage();
  const std::int32_t available = GetHeightLimit();
  if (available <= 0) throw ZRReuse::CZRException(TextId::PageTooSmall);
  return available;
}

// The lines of the grid go on through a row, whatever its cells hold.
static bool HasContentBelow(const std::vector<CPrntCellRoot*>& cells, std::int32_t y) {
  return std::ranges::any_of(cells, [y](const CPrntCellRoot* cell) {
    return cell->CellExtent == CPrntCellRoot::Extent::PartOfSection || cell->HasContentBelow(y);
  });
}

void CPrntSectionRoot::OutputPieces(std::int32_t available) {
  firstPageNumber_ = Run.GetPageNumber();
  const ZRReuse::ScopedValue piece(pieceIndex_, 0);
  const ZRReuse::ScopedValue ends(pageEnds_, {available});
  std::int32_t height = GetHeight();
  // A last pixel is not worth a page, nor is the room below the last control of what has grown.
  const bool hasGrown = height > DefinitionHeight;
  for (std::int32_t offset = 0; height - offset > 1; ++pieceIndex_) {
    if (offset > 0 && hasGrown && !HasContentBelow(Cells, offset)) break;
    if (pieceIndex_ > 0) height += FollowPageEnd(offset + GetRoomAfterBreak());
    if (height > pageEnds_.back()) height += EndPieceBetweenControls(offset);
    const std::int32_t pieceHeight = std::max(std::min(height, pageEnds_.back()) - offset, 0);
    Run.PlaceBandPiece(pieceHeight, height, offset, GetBandView());
    if (Run.Drawing) {
      if (pieceIndex_ == 0) AddBookmark();
      DrawSection();
    } else {
      CountBand();
    }
    OutputBeside({pieceHeight, height, offset});
    Run.NoteContentOnPage();
    offset += pieceHeight;
  }
}

bool CPrntSectionRoot::DividesTexts() const {
  return IsMeasuring() && dependsOnPosition_ && GetMeasureKey() >= 0;
}

// A page with other room than foreseen divides the texts anew.
std::int32_t CPrntSectionRoot::FollowPageEnd(std::int32_t end) {
  const std::int32_t top = pageEnds_.back();
  const bool isForeseen = !DividesTexts() || GetPageEnd(top) == end;
  pageRoom_ = end - top;
  pageEnds_.push_back(end);
  if (isForeseen) return 0;
  // A page column below a high header tells nothing of the later pages.
  const std::int32_t wholePage = GetWholePage();
  if (pageRoom_ < wholePage / 2) pageRoom_ = wholePage;
  return DivideAnew();
}

std::int32_t CPrntSectionRoot::DivideAnew() {
  const std::int32_t before = GetHeight();
  DropMeasure();
  Measure();
  // The drawing pass must not find that a page could hold it after all.
  KeepAtLeast(std::min(before, GetWholePage()));
  return GetHeight() - before;
}

std::int32_t CPrntSectionRoot::EndPieceBetweenControls(std::int32_t top) {
  const std::int32_t key = GetMeasureKey();
  if (!IsMeasuring()) {
    const auto counted = earlyEnds_.find(key);
    const bool isKnown = counted != earlyEnds_.end() && pieceIndex_ < std::ssize(counted->second);
    if (isKnown) pageEnds_.back() = counted->second[pieceIndex_];
    return 0;
  }
  const std::int32_t page = GetWholePage() - GetCoveredTop();
  // Boxes that a text moves down must not end each page above its next line.
  const bool isStuck = pieceIndex_ > 1 && top - pageEnds_[pieceIndex_ - 2] < page / 8;
  std::int32_t growth = 0;
  for (;;) {
    std::int32_t end = FindPieceEnd(top, pageEnds_.back(), isStuck ? page / 8 : page);
    // Where high controls leave no place for the end, it keeps to that between lines of text.
    if (end == top) end = FindPieceEnd(top, pageEnds_.back(), page / 8);
    if (end == top || end == pageEnds_.back()) break;
    pageEnds_.back() = end;
    const bool dividesTexts = DividesTexts() && std::ranges::any_of(Cells, [&](const auto* cell) {
                                return cell->HasDivisibleContentBelow(end);
                              });
    if (dividesTexts) growth += DivideAnew();
    earlyEnds_[key] = pageEnds_;
  }
  return growth;
}

std::int32_t CPrntSectionRoot::FindPieceEnd(std::int32_t top, std::int32_t bottom,
                                            std::int32_t controlHeight) {
  if (IsPageRepeated()) return bottom;
  std::int32_t end = bottom;
  for (std::int32_t before = end + 1; end < before && end > top;) {
    before = end;
    for (const CPrntCellRoot* const cell : Cells)
      end = cell->FindEndAboveCut(end, top, controlHeight);
  }
  return std::max(end, top);
}

void CPrntSectionRoot::DrawSection() {
  const ZRReuse::FontSelection font(Run.Device, GetFont());
  DrawCells();
}

std::u16string CPrntSectionRoot::BuildBookmarkText() {
  const std::u16string_view text = GetBookmarkText();
  if (text.empty() || !IsBookmarkedInPass()) return {};
  if (!bookmark_ || bookmark_->Text() != text) {
    bookmark_.emplace().Parse(Run.Report, text);
    ZRDefine::LateCollector collector(*GetBookmarkPlace());
    ZRDefine::PlacedCollector placed(collector, *GetBookmarkPlace());
    bookmark_->CollectSummaries(placed);
  }
  return bookmark_->BuildText();
}

void CPrntSectionRoot::AddBookmark() {
  if (auto text = BuildBookmarkText(); !text.empty())
    Run.AddBookmark(GetBookmarkLevel(), std::move(text));
}

// --- after -----------------------------------------------------------------------------------

void CPrntSectionRoot::AfterGenerate() {
  const bool breaks = ZRDefine::BreaksAfter(NewPageStyle);
  if (breaks && !IsPageRepeated() && AllowsNewPageAfter()) NewPage();
}

void CPrntSectionRoot::NewPage() {
  if (!Run.IsPageFresh()) Run.NewPage();
}

}  // namespace ZRPrint
