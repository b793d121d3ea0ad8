/*
 * Works out how high the band of titles must be and where each title in it lies. The constructor
 * counts the depth of the title tree and takes the designed height. Measure walks the tree, stores
 * in each cell how much it must grow at the present column widths, and derives the band's height.
 * Layout walks it again, reads that height and growth, and fills the list of shown cells, so it
 * must follow both Measure and the placing of the columns.
 */
#include "Viewer/Display/Grid/CDispColumnTitle.h"

#include <numeric>

#include "Viewer/Display/Tree/CDisplayHelper.h"

namespace ZRDisplay {

namespace {

using Cells = CDispColumnTitleCell::Cells;

std::int32_t CountLevels(const Cells& cells) {
  std::int32_t levels = 0;
  for (const auto& cell : cells) levels = std::max(levels, 1 + CountLevels(cell->SubTitles));
  return levels;
}

std::int32_t SumOf(const CDispColumnTitleCell& cell, const std::int32_t CDispColumn::*width) {
  std::int32_t sum = 0;
  for (const CDispColumn* const column : cell.Columns) sum += column->*width;
  return sum;
}

}  // namespace

CDispColumnTitle::CDispColumnTitle(const CDisplayHelper& helper, CDispColumns& columns)
    : columns_(columns),
      levels_(std::max(CountLevels(columns.Titles), 1)),
      sectionHeight_(columns.Grid.ColumnTitle->Visible
                         ? helper.PixelsOf(columns.Grid.ColumnTitle->Height)
                         : 0),
      height_(RoundedUp(sectionHeight_)) {}

// Rounds up to a multiple of the level count, so that equal shares leave no remainder: 50 with 3
// levels gives 52 / 3 * 3 = 51. A height of 0 stays 0.
std::int32_t CDispColumnTitle::RoundedUp(std::int32_t height) const {
  return (height - 1 + levels_) / levels_ * levels_;
}

// The room is what the group titles above the cell leave of a band that has not grown.
std::int32_t CDispColumnTitle::DesignHeightOf(const CDispColumnTitleCell& cell,
                                              std::int32_t room) const {
  // A column's own title takes all the room that is left; a group takes its own height or an equal
  // share, but no more than the room.
  if (cell.Column) return room;
  return std::min(cell.DesignHeight ? cell.DesignHeight : RoundedUp(sectionHeight_) / levels_,
                  room);
}

Rect CDispColumnTitle::ContentRect(const CDispColumnTitleCell& cell, const Rect& place) const {
  if (cell.Title.BorderCustom()) return InsideBorder(place, cell.Title.Border()->Values());
  // The last column in view decides whether a grid line is taken off at the right. The cell must
  // have at least one listed column, because the last of them stands in when none is shown.
  const auto shown = std::find_if(cell.Columns.rbegin(), cell.Columns.rend(),
                                  [](const CDispColumn* column) { return column->IsShown; });
  return columns_.WithoutLines(place,
                               shown == cell.Columns.rend() ? *cell.Columns.back() : **shown);
}

void CDispColumnTitle::Measure() {
  if (sectionHeight_ == 0) return;
  Growths growths{std::vector<std::int32_t>(levels_)};
  MeasureCells(columns_.Titles, 0, RoundedUp(sectionHeight_), growths);
  const auto& levels = growths.ofLevels;
  // Without own heights all levels share the band equally, so each must grow as much as the
  // neediest: growths of 4 and 10 add 2 * 10 = 20. With own heights each level grows by itself,
  // and the same growths add 14.
  height_ = RoundedUp(sectionHeight_ + (growths.hasOwnHeights
                                            ? std::accumulate(levels.begin(), levels.end(), 0)
                                            : std::ranges::max(levels) * levels_));
}

void CDispColumnTitle::MeasureCells(const Cells& cells, std::size_t level, std::int32_t room,
                                    Growths& growths) {
  for (const auto& cell : cells) {
    if (cell->Columns.empty()) continue;
    const std::int32_t width = SumOf(*cell, &CDispColumn::Width);
    const std::int32_t height = DesignHeightOf(*cell, room);
    cell->Growth = std::max(cell->MeasureGrowth(ContentRect(*cell, {0, 0, width, height}),
                                                width - SumOf(*cell, &CDispColumn::DesignWidth)),
                            0);
    growths.ofLevels[level] = std::max(growths.ofLevels[level], cell->Growth);
    growths.hasOwnHeights |= !cell->Column && cell->DesignHeight > 0;
    MeasureCells(cell->SubTitles, level + 1, room - height, growths);
  }
}

void CDispColumnTitle::Layout(std::int32_t top) {
  shown_.clear();
  if (height_ > 0) LayoutCells(columns_.Titles, top, top + height_, RoundedUp(sectionHeight_));
}

void CDispColumnTitle::LayoutCells(const Cells& cells, std::int32_t top, std::int32_t bottom,
                                   std::int32_t designRoom) {
  for (const auto& cell : cells) {
    if (!cell->IsShown()) continue;
    const std::int32_t groupHeight =
        cell->DesignHeight ? cell->DesignHeight + cell->Growth : height_ / levels_;
    Rect& place = cell->Place;
    // The place starts inside out, so that the first shown column sets both edges. The test above
    // makes sure that there is one.
    place = {INT32_MAX, top, INT32_MIN,
             cell->Column ? bottom : std::min(top + groupHeight, bottom)};
    for (const CDispColumn* const column : cell->Columns) {
      if (!column->IsShown) continue;
      place.left = std::min(place.left, column->X);
      place.right = std::max(place.right, column->Right());
    }
    const std::int32_t designHeight = DesignHeightOf(*cell, designRoom);
    cell->PlaceControls(ContentRect(*cell, place),
                        place.Width() - SumOf(*cell, &CDispColumn::DesignWidth),
                        place.Height() - designHeight);
    shown_.push_back(cell.get());
    // The titles below start where this one ends on screen, while the designed room shrinks by the
    // designed height only. The difference between the two is the growth passed to the controls.
    LayoutCells(cell->SubTitles, place.bottom, bottom, designRoom - designHeight);
  }
}

}  // namespace ZRDisplay
