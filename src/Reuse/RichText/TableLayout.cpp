/*
 * Table rows are laid out in two stages. AddRow takes the paragraphs of one row after another,
 * gathers joined cells into boxes and lays out their text from a top of 0, since only the widths
 * are known by then. Finish derives the row tops from the heights the boxes need, shifts the lines
 * into place and adds shadings and borders. Nothing can be placed earlier, because a box that
 * reaches down into later rows may still change their heights.
 */
#include "Reuse/RichText/TableLayout.h"

#include <algorithm>
#include <utility>

namespace ZRReuse {

namespace {

using platform::Rect;
using enum RichCell::Side;

// A border with any width gets at least one pixel, so rounding can't make a thin one vanish.
std::int32_t Thickness(const RichBorder& border) {
  return border.Width > 0 ? std::max(PixelsOfTwips(border.Width), 1) : 0;
}

// A box is a cell together with those that are joined to it. Its text is laid out from a top of 0
// first.
struct Box {
  RichCell look;
  std::int32_t left, right;
  std::size_t firstRow, lastRow;
  std::int32_t height = 0;  // The box's text needs this height.
  std::vector<RichLine> lines{};
};

// Gives the left edge of each cell, and the right edge of the last.
std::vector<std::int32_t> EdgesOf(const RichRow& row, std::int32_t width) {
  // The leading 0 makes one more edge than there are cells. An edge never lies left of the one
  // before it, so no cell has a negative width.
  std::vector<std::int32_t> edges{0};
  for (const RichCell& cell : row.Cells)
    edges.push_back(std::max(PixelsOfTwips(cell.Right - row.Left), edges.back()));
  // The last right border lies outside the last edge and needs room of its own. The row must have
  // a cell here. As the room is at least 1, a length greater than it can't be 0, which the
  // division below relies on.
  const std::int32_t room = std::max(width - Thickness(row.Cells.back().Borders[kRight]), 1),
                     length = edges.back();
  const std::int32_t spare = std::max(room - length, 0);
  const std::int32_t left = row.Align == RichAlign::Center ? spare / 2
                            : row.Align == RichAlign::Right
                                ? spare
                                : std::clamp(PixelsOfTwips(row.Left), 0, spare);
  // With a room of 300 and a length of 400, the edge at 200 moves to 150. The spare width is 0
  // then, so a narrowed row begins at 0. The product is taken in 64 bits lest it overflow.
  for (std::int32_t& edge : edges)
    edge = left +
           (length > room ? static_cast<std::int32_t>(std::int64_t{edge} * room / length) : edge);
  return edges;
}

class RowsMaker {
 public:
  RowsMaker(const RichContent& content, std::int32_t width) : content_(content), width_(width) {}

  // Takes the paragraphs of one row, from that one on.
  void AddRow(std::size_t& paragraph) {
    const auto& paragraphs = content_.Paragraphs;
    const std::int32_t number = paragraphs[paragraph].Row;
    const RichRow& row = content_.Rows[number];
    const auto edges = EdgesOf(row, width_);
    // The boxes of the row before become the candidates for joining, and the list starts anew for
    // this row.
    const std::vector<std::size_t> above = std::exchange(boxesOfRow_, {});
    for (std::size_t cell = 0, last; cell < row.Cells.size(); cell = last + 1) {
      // If cell 1 joins left and cell 2 doesn't, the first box spans cells 0 and 1 and the next
      // one begins at 2.
      for (last = cell; last + 1 < row.Cells.size() && row.Cells[last + 1].JoinsLeft;) ++last;
      // The size of heights_ is this row's index, because its own height is added only at the end
      // of AddRow.
      Box box{row.Cells[cell], edges[cell], edges[last + 1], heights_.size(), heights_.size()};
      box.look.Borders[kRight] = row.Cells[last].Borders[kRight];
      const bool isJoined = box.look.JoinsAbove && JoinAbove(box, above);
      // Text of a cell that is joined to another is dropped, but the index must still pass over it
      // to reach the next box.
      for (; paragraph < paragraphs.size() && paragraphs[paragraph].Row == number &&
             paragraphs[paragraph].Cell <= static_cast<std::int32_t>(last);
           ++paragraph) {
        if (!isJoined && paragraphs[paragraph].Cell == static_cast<std::int32_t>(cell))
          AddText(box, paragraph);
      }
      if (isJoined) continue;
      boxesOfRow_.push_back(boxes_.size());
      boxes_.push_back(std::move(box));
    }
    heights_.push_back(PixelsOfTwips(row.LeastHeight));
  }

  // To be called once, after the last AddRow: sorting invalidates the indexes in boxesOfRow_, and
  // the lines are moved out of the boxes.
  RichRows Finish(std::int32_t top) {
    // A box over several rows gets what it lacks from the last of them.
    std::ranges::stable_sort(boxes_, {}, &Box::lastRow);
    std::vector<std::int32_t> tops{top};
    auto box = boxes_.begin();
    for (std::size_t row = 0; row < heights_.size(); ++row) {
      std::int32_t bottom = Below(tops[row], heights_[row]);
      // If two rows have a least height of 20 and a box over both needs 50, the first stays 20
      // high and the second grows to 30. The sorting lets one pass over the boxes serve all rows.
      for (; box != boxes_.end() && box->lastRow == row; ++box)
        bottom = std::max(bottom, Below(tops[box->firstRow], NeededHeight(*box)));
      tops.push_back(bottom);
    }
    RichRows rows{{}, {}, tops.back(), tops.back()};
    for (Box& each : boxes_) PlaceContent(each, tops[each.firstRow], tops[each.lastRow + 1], rows);
    // A right or lower border lies in the neighbour's area, so it must come after the neighbour's
    // shading.
    for (const Box& each : boxes_)
      AddBorders(each, tops[each.firstRow], tops[each.lastRow + 1], rows);
    return rows;
  }

 private:
  bool JoinAbove(const Box& box, const std::vector<std::size_t>& above) {
    // Only equal left edges join; the upper box keeps its own width. A cell that finds no partner
    // becomes a box of its own, with its text.
    const auto found =
        std::ranges::find(above, box.left, [this](std::size_t i) { return boxes_[i].left; });
    if (found == above.end()) return false;
    // The upper box now ends in this row and so takes its lower border from here.
    boxes_[*found].lastRow = box.lastRow;
    boxes_[*found].look.Borders[kBottom] = box.look.Borders[kBottom];
    // Listed for this row too, so that a cell of the next row can join the same box.
    boxesOfRow_.push_back(*found);
    return true;
  }

  static std::int32_t Inset(const Box& box, RichCell::Side side) {
    // The right and the lower border lie in the neighbouring cells.
    return PixelsOfTwips(box.look.Paddings[side]) +
           (side <= kTop ? Thickness(box.look.Borders[side]) : 0);
  }
  static std::int32_t NeededHeight(const Box& box) {
    return Inset(box, kTop) + box.height + Inset(box, kBottom);
  }

  void AddText(Box& box, std::size_t paragraph) const {
    // The height goes in as the top of the paragraph and comes back as its bottom, which stacks
    // the paragraphs.
    box.height = LayOutParagraph(content_, paragraph, box.left + Inset(box, kLeft),
                                 box.right - Inset(box, kRight), box.height, box.lines);
  }

  static void PlaceContent(Box& box, std::int32_t top, std::int32_t bottom, RichRows& rows) {
    if (box.look.Shading != kNoColor)
      rows.Fills.push_back({{box.left, top, box.right, bottom}, box.look.Shading});
    // A box 60 high that needs 40 has 20 to spare: centred text moves down by 10, and Right, which
    // means the bottom here, by 20.
    const std::int32_t spare = std::max(bottom - top - NeededHeight(box), 0);
    const RichAlign align = box.look.VerticalAlign;
    const std::int32_t offset = top + Inset(box, kTop) +
                                (align == RichAlign::Center  ? spare / 2
                                 : align == RichAlign::Right ? spare
                                                             : 0);
    for (RichLine& line : box.lines) {
      line.Top = Below(line.Top, offset);
      rows.Lines.push_back(std::move(line));
    }
  }

  static void AddBorders(const Box& box, std::int32_t top, std::int32_t bottom, RichRows& rows) {
    const auto thickness = [&](RichCell::Side side) { return Thickness(box.look.Borders[side]); };
    const Rect all{box.left, top, box.right + thickness(kRight), bottom + thickness(kBottom)};
    // The order must be that of the Side values, which index this array. Left and right lines run
    // down to the end of the lower border, so the corners are filled.
    const Rect lines[] = {{all.left, top, all.left + thickness(kLeft), all.bottom},
                          {all.left, top, all.right, top + thickness(kTop)},
                          {box.right, top, all.right, all.bottom},
                          {all.left, bottom, all.right, all.bottom}};
    for (const auto side : {kLeft, kTop, kRight, kBottom}) {
      if (!lines[side].IsEmpty()) rows.Fills.push_back({lines[side], box.look.Borders[side].Color});
    }
    rows.BorderBottom = std::max(rows.BorderBottom, all.bottom);
  }

  const RichContent& content_;
  const std::int32_t width_;
  std::vector<Box> boxes_;
  std::vector<std::size_t> boxesOfRow_;  // These boxes reach into the row that was added last.
  std::vector<std::int32_t> heights_;    // Each row is at least so high.
};

}  // namespace

RichRows LayOutRows(const RichContent& content, std::size_t firstParagraph,
                    std::size_t endParagraph, std::int32_t width, std::int32_t top) {
  RowsMaker maker(content, width);
  // AddRow moves the index past its row. It doesn't know endParagraph, so the range must end where
  // a row ends.
  for (std::size_t paragraph = firstParagraph; paragraph < endParagraph;) maker.AddRow(paragraph);
  return maker.Finish(top);
}

}  // namespace ZRReuse
