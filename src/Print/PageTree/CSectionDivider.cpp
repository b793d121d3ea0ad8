#include "Print/PageTree/CSectionDivider.h"

#include <algorithm>
#include <cmath>

#include "Print/PageTree/CPrntCellRoot.h"
#include "Print/PageTree/CPrntReport.h"
#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRPrint {

template <class Test>
bool CSectionDivider::HasControl(const Test& test) const {
  return std::ranges::any_of(section_.Cells, [&](const CPrntCellRoot* cell) {
    return std::ranges::any_of(cell->Controls(), [&](const auto& control) {
      const Rect& place = control->Rectangle;
      return test(*control, section_.GetTopOfCells(place.left) + place.top);
    });
  });
}

template <class Use>
void CSectionDivider::ForEachControl(const Use& use) const {
  HasControl([&](CPrntControl& control, std::int32_t top) {
    use(control, top);
    return false;
  });
}

// --- staying, moving on, dividing --------------------------------------------------------------

void CSectionDivider::Settle() {
  if (section_.Run.Drawing && HasDivisions() && !isElsewhere_) {
    FollowDivision();
    if (FitsAsCounted(section_.GetHeightLimit())) return;
    isElsewhere_ = true;
    section_.DropMeasure();
    section_.Measure();
  }
  while (!Stays() && MoveOn()) {
  }
}

bool CSectionDivider::Stays() {
  if (!MayMoveOn()) return true;
  const std::int32_t room = section_.GetHeightLimit(), height = section_.GetHeight();
  return height <= room || (MayBeginIn(room, height) && FindFirstEnd(room));
}

bool CSectionDivider::MoveOn() {
  const std::int32_t place = section_.GetPlace(), room = section_.GetHeightLimit();
  section_.ForceNewPage();
  if (section_.GetPlace() == place) return false;
  section_.DropMeasure();
  section_.Measure();
  NoteMove(room);
  return true;
}

// A fresh page has as much room as any, unless it is only what another one has left.
bool CSectionDivider::MayMoveOn() const {
  if (section_.StandsWithTitle()) return false;
  return !section_.Run.IsPageFresh() || section_.IsFreshOnUsedPage();
}

// The page's end must not cut through the only line of a section. Rows that share a page may be
// lower than they were designed.
bool CSectionDivider::MayBeginIn(std::int32_t room, std::int32_t height) const {
  if (height <= room) return true;
  if (room <= 0) return false;
  if (IsDividedIn(room, height)) return true;
  if (section_.KeepTogether) return false;
  const std::int32_t designed = section_.DefinitionHeight;
  const std::int32_t lowest = std::min(height / section_.GetTierCount(), designed);
  return room + kToleratedExcess >= designed ||
         std::ranges::none_of(section_.Cells, [&](const CPrntCellRoot* cell) {
           const ZRReuse::CMeasureFont font(cell->Definition->OwnerFont().UsingFont());
           return lowest < 2 * font.TextHeight();
         });
}

bool CSectionDivider::IsDividedIn(std::int32_t room, std::int32_t height) const {
  const std::int32_t wholePage = GetWholePage();
  return height >= wholePage && room >= wholePage / 3;
}

// Answers false if the end of the page would cut the first controls, while another page can hold
// them.
bool CSectionDivider::FindFirstEnd(std::int32_t room) {
  const bool fits = section_.GetHeight() <= room + kToleratedExcess;
  if (fits || section_.IsPageRepeated()) return true;
  const ZRReuse::ScopedValue piece(pieceIndex_, 0);
  const ZRReuse::ScopedValue ends(ends_, {});
  const ZRReuse::ScopedValue moved(movedOn_, {});
  const ZRReuse::ScopedValue laterRoom(laterRoom_, 0);
  section_.BeginPieces();
  const bool isFound = EndPiece(0, room);
  const std::int32_t end = ends_.back();
  firstEnd_ = end;
  // Only the frame of a row would begin here, with the headers and sums of its groups around it.
  const bool isEmptyRow = section_.IsInGrid() && !HasContentAbove(end) && HasContentBelow(end);
  return isFound && !isEmptyRow;
}

std::int32_t CSectionDivider::GetWholePage() const {
  return section_.Run.Layout.GetPageContentHeight() - section_.GetRepeatedHeight();
}

// --- what was counted --------------------------------------------------------------------------

bool CSectionDivider::HasDivisions() const {
  return !section_.IsPageRepeated() && !(section_.IsInGrid() && section_.GetMeasureKey() == 0);
}

void CSectionDivider::NoteMove(std::int32_t leftRoom) {
  if (section_.Run.Drawing || !HasDivisions()) return;
  Division& division = divisions_[section_.GetMeasureKey()];
  division.place = section_.GetPlace();
  division.leftRoom = std::max(division.leftRoom, leftRoom);
}

const Division* CSectionDivider::FindDivision() const {
  if (!section_.Run.Drawing || isElsewhere_ || !HasDivisions()) return nullptr;
  const auto found = divisions_.find(placedKey_.value_or(section_.GetMeasureKey()));
  return found == divisions_.end() ? nullptr : &found->second;
}

// A group's footer is asked before and after the footers of its page went to the bottom, so it
// moves on only when as little room is left as the counting pass found.
void CSectionDivider::FollowDivision() {
  const Division* const counted = FindDivision();
  if (!counted) return;
  while (section_.GetPlace() < counted->place &&
         section_.GetHeightLimit() <= counted->leftRoom + kToleratedExcess && MoveOn()) {
  }
}

// Handlers may end pages or hide sections in one pass only. What comes behind is then drawn in
// another place than it was counted.
bool CSectionDivider::FitsAsCounted(std::int32_t room) const {
  const Division* const counted = FindDivision();
  if (!counted || counted->pieces.empty()) return section_.GetHeight() <= room + kToleratedExcess;
  return std::abs(counted->pieces.front().room - room) <= kToleratedExcess;
}

// --- placing -----------------------------------------------------------------------------------

void CSectionDivider::Place() {
  const std::int32_t height = section_.GetHeight();
  if (height <= 0) return;
  const std::int32_t room = section_.GetHeightLimit();
  if (room <= 0) throw ZRReuse::CZRException(TextId::PageTooSmall);
  const Division* const counted = FindDivision();
  const bool isDivided = counted && !counted->pieces.empty();
  if (isDivided || height > room + kToleratedExcess) return PlaceInPieces(room);
  section_.PlacePiece({height, height, 0});
}

std::int32_t CSectionDivider::GetRoomAfterBreak() {
  if (!section_.Run.IsPageFresh()) section_.ForceNewPage();
  while (section_.IsFreshOnUsedPage() && section_.GetHeightLimit() <= 0) section_.ForceNewPage();
  const std::int32_t room = section_.GetHeightLimit();
  if (room <= 0) throw ZRReuse::CZRException(TextId::PageTooSmall);
  return room;
}

// Both passes come here. A text that has become longer since it was counted may take the room left
// on its last page, and then a page more.
void CSectionDivider::PlaceInPieces(std::int32_t room) {
  Division division{.place = section_.GetPlace(), .pieces = {}};
  firstPageNumber_ = section_.Run.GetPageNumber();
  const ZRReuse::ScopedValue placed(placedKey_, std::optional(section_.GetMeasureKey()));
  const ZRReuse::ScopedValue piece(pieceIndex_, 0);
  const ZRReuse::ScopedValue ends(ends_, {});
  const ZRReuse::ScopedValue moved(movedOn_, {});
  const Division* const known = FindDivision();
  const ZRReuse::ScopedValue laterRoom(laterRoom_,
                                       known ? GetLaterRoom(known->pieces.back().room) : 0);
  section_.BeginPieces();
  // They may have changed since they were counted, and so may the height of tiers above them.
  if (section_.Run.Drawing || section_.GetTierCount() > 1) DivideTexts();
  bool goesOn = true;
  for (std::int32_t offset = 0; goesOn || FindCountedPiece(); ++pieceIndex_) {
    if (pieceIndex_ > 0) room = GetRoomAfterBreak();
    EndPiece(offset, room);
    const std::int32_t end = ends_.back();
    std::int32_t pieceHeight = std::max(std::min(section_.GetHeight(), end) - offset, 0);
    const Division::Piece* const counted = FindCountedPiece();
    if (counted && counted->end == end) pieceHeight = std::max(pieceHeight, counted->height);
    // The last piece reaches down as far as what stands beside it.
    const std::int32_t beside = std::min(section_.GetHeightBeside(), room);
    if (beside > pieceHeight && !GoesOnBelow(offset + pieceHeight)) {
      pieceHeight = beside;
      section_.KeepHeight(offset + pieceHeight);
    }
    // Further pages would be as empty as this one.
    if (pieceIndex_ > 0 && pieceHeight <= 0 && !counted)
      throw ZRReuse::CZRException(TextId::PageTooSmall);
    const CPrntSectionRoot::Piece shown{pieceHeight, section_.GetHeight(), offset};
    section_.PlacePiece(shown);
    const bool othersGoOn = section_.OutputBeside(shown);
    section_.Run.NoteContentOnPage();
    division.pieces.push_back({room, pieceHeight, end});
    offset += pieceHeight;
    goesOn = GoesOnBelow(offset) || othersGoOn;
  }
  if (section_.Run.Drawing || !HasDivisions()) return;
  Division& noted = divisions_[section_.GetMeasureKey()];
  division.leftRoom = noted.leftRoom;
  noted = std::move(division);
}

const Division::Piece* CSectionDivider::FindCountedPiece() const {
  const Division* const counted = FindDivision();
  return counted && pieceIndex_ < std::ssize(counted->pieces) ? &counted->pieces[pieceIndex_]
                                                              : nullptr;
}

// A last pixel is not worth a page, nor is the room below the last control of a row or of what has
// grown. Another section may have been designed higher than what it shows.
bool CSectionDivider::GoesOnBelow(std::int32_t offset) const {
  const std::int32_t height = section_.GetHeight();
  if (height - offset <= 1) return false;
  return HasContentBelow(offset) || (!section_.IsInGrid() && height <= section_.DefinitionHeight);
}

static std::optional<CPrntControl::Shown> GetShown(CPrntControl& control) {
  return control.IsPrinted() && !control.IsHidden() ? control.GetShown() : std::nullopt;
}

// A line alone is not worth a place above the end.
bool CSectionDivider::HasContentAbove(std::int32_t y) const {
  return HasControl([y](CPrntControl& control, std::int32_t top) {
    if (control.GetAtPageEnd() == CPrntControl::AtPageEnd::IsCut) return false;
    const auto shown = top < y ? GetShown(control) : std::nullopt;
    return shown && top - control.Rectangle.top + shown->top < y;
  });
}

bool CSectionDivider::HasContentBelow(std::int32_t y) const {
  return HasControl([y](CPrntControl& control, std::int32_t top) {
    const auto shown = top + control.Rectangle.Height() > y ? GetShown(control) : std::nullopt;
    return shown && top - control.Rectangle.top + shown->bottom > y;
  });
}

// --- the ends of the pieces ----------------------------------------------------------------------

// Beyond the pages that are known, all are taken to be like the last one, or like a new one.
std::int32_t CSectionDivider::GetPageEnd(std::int32_t y) const {
  const auto known = std::ranges::upper_bound(ends_, y);
  if (known != ends_.end()) return *known;
  std::int32_t last = !ends_.empty() ? ends_.back() : firstEnd_.value_or(section_.GetHeightLimit());
  if (const Division* const counted = FindDivision()) {
    // A control that has moved since it was counted may have ended a piece earlier.
    const std::size_t begun = std::min(ends_.size(), counted->pieces.size());
    const std::int32_t moved = begun > 0 ? ends_[begun - 1] - counted->pieces[begun - 1].end : 0;
    for (std::size_t i = begun; i < counted->pieces.size(); ++i)
      if (y < (last = counted->pieces[i].end + moved)) return last;
  }
  if (y < last) return last;
  const std::int32_t page = laterRoom_ > 0 ? laterRoom_ : GetWholePage();
  if (page <= 0) throw ZRReuse::CZRException(TextId::PageTooSmall);
  return last + ((y - last) / page + 1) * page;
}

std::int32_t CSectionDivider::GetFirstPageNumber() const {
  return pieceIndex_ >= 0 ? firstPageNumber_ : section_.Run.GetPageNumber();
}

// A page column below a high header tells nothing of the later pages.
std::int32_t CSectionDivider::GetLaterRoom(std::int32_t room) const {
  return room >= GetWholePage() / 2 ? room : 0;
}

// Answers false if nothing of the piece stays on the page.
bool CSectionDivider::EndPiece(std::int32_t top, std::int32_t room) {
  const Division::Piece* counted = FindCountedPiece();
  if (counted && pieceIndex_ > 0 && room + kToleratedExcess < counted->room) {
    isElsewhere_ = true;
    counted = nullptr;
  }
  const std::int32_t foreseen = GetPageEnd(top);
  const std::int32_t end = counted            ? foreseen
                           : pieceIndex_ == 0 ? std::min(room, foreseen)
                                              : top + room;
  ends_.push_back(end);
  if (end != foreseen) {
    laterRoom_ = pieceIndex_ > 0 ? GetLaterRoom(room) : 0;
    DivideTexts();
  }
  return section_.GetHeight() <= end || EndAboveUnits(top);
}

bool CSectionDivider::EndAboveUnits(std::int32_t top) {
  Moved moved;
  for (;;) {
    std::int32_t end = ends_.back();
    section_.ForEachSideBySide([&] { end = std::min(end, FindEnd(top)); });
    if (end == top && pieceIndex_ == 0 && MayMoveOn()) return false;
    if (end == top || end == ends_.back()) break;
    ends_.back() = end;
    bool dividesTexts = false;
    const auto look = [&](const CPrntControl& control, std::int32_t controlTop) {
      if (controlTop == end) moved.emplace_back(&control, section_.GetMeasureKey());
      dividesTexts |= control.SpansPages() && controlTop + control.Rectangle.Height() > end;
    };
    section_.ForEachSideBySide([&] { ForEachControl(look); });
    if (dividesTexts) DivideTexts();
  }
  movedOn_.insert(movedOn_.end(), moved.begin(), moved.end());
  return true;
}

// What moves on may leave others that the end then cuts. What has moved on already stays, so there
// is no place for the end within it.
std::int32_t CSectionDivider::FindEnd(std::int32_t top) const {
  std::int32_t end = ends_.back();
  if (section_.IsPageRepeated()) return end;
  for (std::int32_t before = end + 1; end < before && end > top;) {
    before = end;
    ForEachControl([&](CPrntControl& control, std::int32_t controlTop) {
      const std::int32_t height = control.Rectangle.Height();
      if (controlTop < top || controlTop >= before || controlTop + height <= before) return;
      if (HasMovedOn(control, controlTop - top)) {
        if (before < ends_.back()) end = top;
      } else if (MovesOn(control, top, before)) {
        end = std::min(end, controlTop);
      }
    });
    end = section_.GetEndAboveRepeated(top, end);
  }
  return end;
}

// A text may move a unit down on each page. So it moves on again only from a page that shows more
// above it than the unit is high.
bool CSectionDivider::HasMovedOn(const CPrntControl& control, std::int32_t above) const {
  return above < control.Rectangle.Height() &&
         std::ranges::find(movedOn_, std::pair(&control, section_.GetMeasureKey())) !=
             movedOn_.end();
}

bool CSectionDivider::MovesOn(CPrntControl& control, std::int32_t top, std::int32_t end) const {
  const auto answer = control.GetAtPageEnd();
  if (answer == CPrntControl::AtPageEnd::IsCut) {  // No page shows only a strip of a frame.
    const std::int32_t endInBand = end - section_.GetTopOfCells(control.Rectangle.left);
    return control.IsPrinted() && control.Cell.IsFrame(control) &&
           !control.Cell.IsFrame(control, endInBand);
  }
  const std::int32_t page = GetWholePage() - section_.GetCoveredTop();
  return answer == CPrntControl::AtPageEnd::IsUnit && control.Rectangle.Height() <= page &&
         !FindPlace(control.GetUnit(), top, end).isWhole;
}

// A unit stands on the page where its cell begins, unless only the next one can hold it. Letters
// don't fill their line, so where neither can, a little less room has to do.
CSectionDivider::UnitPlace CSectionDivider::FindPlace(const Unit& unit, std::int32_t top,
                                                      std::int32_t end) const {
  if (unit.bottom <= end) return {};
  if (!unit.cell) return {.isWhole = false};
  const std::int32_t height = unit.bottom - unit.top;
  const std::int32_t above = end - std::max(unit.cell->top, top);
  const std::int32_t below = std::min(unit.cell->bottom, GetPageEnd(end)) - end;
  const std::int32_t most = std::max(above, below);
  const std::int32_t needed = std::clamp(most, height * 2 / 3, height);
  if (most < needed) return {.isWhole = false};
  return {above < needed ? end - unit.top : end - unit.bottom, most >= height};
}

std::int32_t CSectionDivider::GetShift(const Unit& unit) const {
  const std::int32_t top = unit.cell ? unit.cell->top : unit.top;
  const auto end = std::ranges::upper_bound(ends_, top);
  return FindPlace(unit, end == ends_.begin() ? 0 : end[-1], GetPageEnd(top)).shift;
}

// The pages were counted, so the section keeps at least the height that it had then.
void CSectionDivider::DivideTexts() {
  if (!section_.DependsOnPosition() || section_.GetMeasureKey() < 0) return;
  section_.DropMeasure();
  section_.Measure();
  const Division* const counted = FindDivision();
  if (!counted) return;
  std::int32_t height = 0;
  for (const Division::Piece& piece : counted->pieces) height += piece.height;
  section_.KeepHeight(height);
}

}  // namespace ZRPrint
