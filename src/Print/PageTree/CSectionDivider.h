// Divides a section that doesn't fit its page.
//
// Settle() decides whether an occurrence stays on its page, moves on to the next one, or is
// divided. Place() obeys: it puts the occurrence there, and begins pages only between its pieces.
// The counting pass notes what it has decided (Division.h), and the drawing pass follows that.
//
// A divided section stands on its pages in pieces. A piece ends where its page ends, or above a
// control that the end would cut. Texts are divided there, which makes them higher and moves what
// stands below them. So the ends are found one after the other, each for the section as the ends
// before have left it.
//
// Heights count from the top of the section.
#pragma once

#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "Print/PageTree/Division.h"
#include "Reuse/Model/ScopedValue.h"

namespace ZRPrint {

class CPrntControl;
class CPrntSectionRoot;

// A section may be so many pixels higher than the room without causing a page break.
inline constexpr std::int32_t kToleratedExcess = 4;

class CSectionDivider {
 public:
  explicit CSectionDivider(CPrntSectionRoot& section) : section_(section) {}

  // An occurrence of the section is generated until the end of the scope.
  class Occurrence {
   public:
    explicit Occurrence(CSectionDivider& divider)
        : isElsewhere_(divider.isElsewhere_, false), firstEnd_(divider.firstEnd_, std::nullopt) {}

   private:
    const ZRReuse::ScopedValue<bool> isElsewhere_;
    const ZRReuse::ScopedValue<std::optional<std::int32_t>> firstEnd_;
  };

  // What stands beside several rows is divided where their pages end. The section counts as placed
  // in pieces with these ends, of which the last is the present one's, until the end of the scope.
  class Beside {
   public:
    Beside(CSectionDivider& divider, std::vector<std::int32_t> ends)
        : piece_(divider.pieceIndex_, static_cast<std::int32_t>(ends.size()) - 1),
          ends_(divider.ends_, std::move(ends)),
          laterRoom_(divider.laterRoom_, 0) {}

   private:
    const ZRReuse::ScopedValue<std::int32_t> piece_;
    const ZRReuse::ScopedValue<std::vector<std::int32_t>> ends_;
    const ZRReuse::ScopedValue<std::int32_t> laterRoom_;
  };

  // Moves the occurrence on until it stays. One that the page can't hold is divided then.
  void Settle();
  void Place();

  // Answers whether a section of that height may begin where it has that room, whole or divided.
  // Whoever plans ahead asks this.
  bool MayBeginIn(std::int32_t room, std::int32_t height) const;
  // Answers whether no page can hold that height whole, and the room is worth beginning it there.
  bool IsDividedIn(std::int32_t room, std::int32_t height) const;
  // The occurrence is drawn in another place than it was counted, so it is measured anew.
  bool IsElsewhere() const { return isElsewhere_; }
  void NoteElsewhere() { isElsewhere_ = true; }
  // The section has forgotten what it had measured for the occurrence.
  void ForgetFirstEnd() { firstEnd_.reset(); }

  // Answers which piece is being placed, from 0, and -1 for a section in one piece.
  std::int32_t GetPieceIndex() const { return pieceIndex_; }
  // Answers where the page ends that shows y.
  std::int32_t GetPageEnd(std::int32_t y) const;
  // Answers how much lower the unit is drawn, so that no end of a page cuts it.
  std::int32_t GetShift(const Unit& unit) const;
  // These tell whether the section shows something above y, and below it.
  bool HasContentAbove(std::int32_t y) const;
  bool HasContentBelow(std::int32_t y) const;
  // Answers the number of the page on which the present occurrence begins.
  std::int32_t GetFirstPageNumber() const;

 private:
  bool Stays();
  bool MayMoveOn() const;
  // Looks for the end of the first piece on a page that has that room.
  bool FindFirstEnd(std::int32_t room);
  bool MoveOn();  // It answers false where no page can end.

  // The keys of sections that repeat, and of the grid's titles, don't name one occurrence.
  bool HasDivisions() const;
  void NoteMove(std::int32_t leftRoom);
  // Answers what was counted for the occurrence that is being drawn, or null if it stands whole
  // where it comes.
  const Division* FindDivision() const;
  void FollowDivision();  // Moves on as the counting pass did.
  bool FitsAsCounted(std::int32_t room) const;

  std::int32_t GetWholePage() const;
  // Answers what a page with that room lets expect of the pages behind it.
  std::int32_t GetLaterRoom(std::int32_t room) const;
  std::int32_t GetRoomAfterBreak();
  void PlaceInPieces(std::int32_t room);
  // Answers whether another page is worth its while for what lies below the offset.
  bool GoesOnBelow(std::int32_t offset) const;
  const Division::Piece* FindCountedPiece() const;
  // Finds where the piece ends that begins at the top of a page with that room.
  bool EndPiece(std::int32_t top, std::int32_t room);
  // Moves the end of the present piece above what it would cut.
  bool EndAboveUnits(std::int32_t top);
  std::int32_t FindEnd(std::int32_t top) const;
  // Tells whether the control has moved on, and stays on this page, which shows so much above it.
  bool HasMovedOn(const CPrntControl& control, std::int32_t above) const;
  // Tells whether the control moves on because the end would cut it.
  bool MovesOn(CPrntControl& control, std::int32_t top, std::int32_t end) const;
  struct UnitPlace {
    std::int32_t shift = 0;  // The unit stands so much lower than it was laid out.
    bool isWhole = true;
  };
  // Finds where a unit stands that begins on the page between these heights.
  UnitPlace FindPlace(const Unit& unit, std::int32_t top, std::int32_t end) const;
  // These call test(control, top) or use(control, top) with the controls of the section.
  template <class Test>
  bool HasControl(const Test& test) const;
  template <class Use>
  void ForEachControl(const Use& use) const;
  // Divides the texts anew, as the ends are now.
  void DivideTexts();

  CPrntSectionRoot& section_;
  std::map<std::int32_t, Division> divisions_;  // They are found by the measure key.
  bool isElsewhere_ = false;
  // The occurrence has been measured as if its first piece ended here.
  std::optional<std::int32_t> firstEnd_;

  // The occurrence that is being placed in pieces has this measure key. What stands beside it has
  // other ones, but is divided with it.
  std::optional<std::int32_t> placedKey_;
  std::int32_t pieceIndex_ = -1;
  std::vector<std::int32_t> ends_;  // These are the ends of the pieces so far and the present one.
  // Pieces have ended above these controls. The measure key names the occurrence.
  using Moved = std::vector<std::pair<const CPrntControl*, std::int32_t>>;
  Moved movedOn_;
  // Texts are divided as if the pages to come had so much room. With 0 they are like a new one.
  std::int32_t laterRoom_ = 0;
  std::int32_t firstPageNumber_ = 0;
};

}  // namespace ZRPrint
