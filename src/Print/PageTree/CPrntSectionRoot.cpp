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
  const ZRReuse::ScopedValue elsewhere(isElsewhere_, false);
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
  if (FollowDivision()) return;  // It was decided while counting.
  const std::int32_t room = GetHeightLimit();
  if (GetHeight() <= room) return;
  const bool mayBegin = MayBeginIn(room) || IsDividedIn(room, GetHeight());
  if (mayBegin && !FitsNextPageBetter(room)) return;
  MoveOn(room);
  if (!mayBegin && IsFreshOnUsedPage()) KeepOnPage();
}

// A section that no page can hold is divided, unless there is hardly any room here.
bool CPrntSectionRoot::IsDividedIn(std::int32_t room, std::int32_t height) {
  const std::int32_t wholePage = GetWholePage();
  return height >= wholePage && room >= wholePage / 3;
}

void CPrntSectionRoot::MoveOn(std::int32_t room) {
  ForceNewPage();
  DropMeasure();
  Measure();
  NoteMove(room);
}

// --- what was counted --------------------------------------------------------------------------

// The keys of sections that repeat, and of the grid's titles, don't name one occurrence.
bool CPrntSectionRoot::HasDivisions() const {
  return !IsPageRepeated() && !(IsInGrid() && GetMeasureKey() == 0);
}

void CPrntSectionRoot::NoteMove(std::int32_t leftRoom) {
  if (Run.Drawing || !HasDivisions()) return;
  Division& division = divisions_[GetMeasureKey()];
  division.place = GetPlace();
  division.leftRoom = std::max(division.leftRoom, leftRoom);
}

const Division* CPrntSectionRoot::FindDivision() const {
  if (!Run.Drawing || isElsewhere_ || !HasDivisions()) return nullptr;
  const auto found = divisions_.find(GetMeasureKey());
  return found == divisions_.end() ? nullptr : &found->second;
}

// A group's footer is asked before and after the footers of its page went to the bottom, so it
// moves on only when as little room is left as the counting pass found.
const Division* CPrntSectionRoot::FollowDivision() {
  const Division* const counted = FindDivision();
  if (!counted) return nullptr;
  while (GetPlace() < counted->place && GetHeightLimit() <= counted->leftRoom + kToleratedExcess) {
    const std::int32_t before = GetPlace();
    ForceNewPage();
    if (GetPlace() == before) break;
    DropMeasure();
    Measure();
  }
  return counted;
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
  std::int32_t last = pageEnds_.empty() ? GetHeightLimit() : pageEnds_.back();
  if (const Division* const counted = FindDivision()) {
    for (const Division::Piece& piece : counted->pieces)
      if (y < (last = piece.end)) return last;
  }
  const auto known = std::ranges::upper_bound(pageEnds_, y);
  if (known != pageEnds_.end()) return *known;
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
    if (!isMeasured_ && Run.Drawing) isElsewhere_ = true;  // It was hidden while counting.
    if (IsMeasuring()) MeasureContent(true);
    isMeasured_ = true;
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

void CPrntSectionRoot::DropMeasure() {
  if (!cachesHeights_ || !IsMeasuring()) return;
  const std::int32_t key = GetMeasureKey();
  for (CPrntCellRoot* const cell : Cells) cell->DropKeyState(key);
  if (key != 0) measured_[key] = {};
}

// --- placing ---------------------------------------------------------------------------------

static bool IsDivided(const Division* counted) { return counted && !counted->pieces.empty(); }

// Handlers may end pages or hide sections in one pass only. What comes behind is then drawn in
// another place than it was counted.
static bool FitsAsCounted(const Division* counted, std::int32_t height, std::int32_t room) {
  return IsDivided(counted) ? std::abs(counted->firstRoom - room) <= kToleratedExcess
                            : height <= room + kToleratedExcess;
}

void CPrntSectionRoot::OutputBands() {
  if (GetHeight() <= 0) return;
  const Division* counted = FollowDivision();
  std::int32_t room = GetHeightLimit();
  const bool movesOn = !counted && FitsNextPageBetter(room);
  if (room <= 0 || movesOn) {
    if (movesOn) ForceNewPage();
    const std::int32_t leftRoom = std::exchange(room, GetRoomAfterBreak());
    DropMeasure();
    Measure();
    NoteMove(leftRoom);
  }
  if (Run.Drawing && !FitsAsCounted(counted, GetHeight(), room) && HasDivisions()) {
    isElsewhere_ = true;
    counted = nullptr;
    DropMeasure();
    Measure();
    if (!Run.IsPageFresh() || IsFreshOnUsedPage()) KeepOnPage();
    room = GetHeightLimit();
  }
  if (IsDivided(counted) || GetHeight() > room + kToleratedExcess)
    return OutputPieces(counted, room);

  Run.PlaceBand(GetHeight(), GetBandView());
  if (!Run.Drawing) return CountBand();
  AddBookmark();
  DrawSection();
}

bool CPrntSectionRoot::FitsNextPageBetter(std::int32_t available) {
  if (available <= 0 || GetHeight() <= available + kToleratedExcess || IsPageRepeated())
    return false;
  if (Run.IsPageFresh() && !IsFreshOnUsedPage()) return false;
  return FindPieceEnd(0, available, GetWholePage() - GetCoveredTop()) == 0;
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

// A last pixel is not worth a page, nor is the room below the last control of what has grown.
bool CPrntSectionRoot::GoesOnBelow(std::int32_t offset, std::int32_t height) const {
  if (height - offset <= 1) return false;
  return offset == 0 || height <= DefinitionHeight || HasContentBelow(Cells, offset);
}

// The counting pass finds the pieces one by one, and the drawing pass places the same ones. Only a
// text that has become longer since then may need more.
void CPrntSectionRoot::OutputPieces(const Division* counted, std::int32_t room) {
  const std::ptrdiff_t count = counted ? std::ssize(counted->pieces) : 0;
  if (count > 0) FitToPieces(*counted);
  Division division{.place = GetPlace(), .firstRoom = room, .pieces = {}};
  firstPageNumber_ = Run.GetPageNumber();
  const ZRReuse::ScopedValue piece(pieceIndex_, 0);
  const ZRReuse::ScopedValue ends(pageEnds_, {});
  std::int32_t height = GetHeight();
  for (std::int32_t offset = 0; pieceIndex_ < count || GoesOnBelow(offset, height); ++pieceIndex_) {
    if (pieceIndex_ > 0) room = GetRoomAfterBreak();
    std::int32_t pieceHeight = 0;
    if (pieceIndex_ < count) {
      const auto& [countedHeight, end] = counted->pieces[pieceIndex_];
      pageRoom_ = end - offset;
      pageEnds_.push_back(end);
      pieceHeight = countedHeight;
    } else {
      height += EndPiece(offset, room, height);
    }
    if (pieceIndex_ + 1 >= count)
      pieceHeight = std::max(std::min(height, pageEnds_.back()) - offset, pieceHeight);
    PlacePiece({pieceHeight, height, offset});
    division.pieces.push_back({pieceHeight, pageEnds_.back()});
    offset += pieceHeight;
  }
  if (Run.Drawing || !HasDivisions()) return;
  Division& noted = divisions_[GetMeasureKey()];
  division.leftRoom = noted.leftRoom;
  division.height = Height;
  noted = std::move(division);
}

// Texts may have changed since they were counted, so they are divided anew between the same ends.
// Rows that share a page may have shrunk while they were divided.
void CPrntSectionRoot::FitToPieces(const Division& counted) {
  Height = 0;
  if (GetTierCount() == 1) {
    for (const CPrntCellRoot* const cell : Cells) {
      for (const auto& control : cell->Controls())
        if (!control->HasNestedContent()) control->DropKeyState(GetMeasureKey());
    }
    FitToContent();
  }
  Height = std::max(Height, counted.height);
  std::int32_t missing = -GetHeight();
  for (const Division::Piece& piece : counted.pieces) missing += piece.height;
  const std::int32_t tiers = GetTierCount();
  if (missing > 0) Height += (missing + tiers - 1) / tiers;
  LayoutCells();
}

void CPrntSectionRoot::PlacePiece(const Piece& piece) {
  Run.PlaceBandPiece(piece.height, piece.sectionHeight, piece.offset, GetBandView());
  if (Run.Drawing) {
    if (pieceIndex_ == 0) AddBookmark();
    DrawSection();
  } else {
    CountBand();
  }
  OutputBeside(piece);
  Run.NoteContentOnPage();
}

std::int32_t CPrntSectionRoot::EndPiece(std::int32_t top, std::int32_t room, std::int32_t height) {
  std::int32_t growth = 0;
  if (pageEnds_.empty()) {
    pageEnds_.push_back(room);
  } else {
    growth = FollowPageEnd(top + room);
  }
  return height + growth > pageEnds_.back() ? growth + EndPieceBetweenControls(top) : growth;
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
  return GetHeight() - before;
}

std::int32_t CPrntSectionRoot::EndPieceBetweenControls(std::int32_t top) {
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
