// The band of titles above the rows. It has a level for each group title around the deepest column,
// and a column's own title reaches from below its group titles to the bottom of the band.
#pragma once

#include "Viewer/Display/Grid/CDispColumns.h"

namespace ZRDisplay {

class CDispColumnTitle {
 public:
  CDispColumnTitle(const CDisplayHelper& helper, CDispColumns& columns);

  // The height is 0 when the titles are hidden.
  std::int32_t Height() const { return height_; }
  // Finds the height that the titles need for the columns' present widths.
  void Measure();
  // Puts the titles above the columns' present places.
  void Layout(std::int32_t top);

  // Each group title stands before the titles below it.
  const std::vector<CDispColumnTitleCell*>& ShownCells() const { return shown_; }

 private:
  struct Growths {
    // Each level grows as much as its most growing title.
    std::vector<std::int32_t> ofLevels;
    // This tells whether any group title has a height of its own.
    bool hasOwnHeights = false;
  };

  std::int32_t RoundedUp(std::int32_t height) const;
  std::int32_t DesignHeightOf(const CDispColumnTitleCell& cell, std::int32_t room) const;
  Rect ContentRect(const CDispColumnTitleCell& cell, const Rect& place) const;
  void MeasureCells(const CDispColumnTitleCell::Cells& cells, std::size_t level, std::int32_t room,
                    Growths& growths);
  void LayoutCells(const CDispColumnTitleCell::Cells& cells, std::int32_t top, std::int32_t bottom,
                   std::int32_t designRoom);

  CDispColumns& columns_;
  const std::int32_t levels_, sectionHeight_;
  std::int32_t height_;
  std::vector<CDispColumnTitleCell*> shown_;
};

}  // namespace ZRDisplay
