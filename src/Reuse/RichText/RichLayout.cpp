/*
 * Lays out a whole text in one width, finds the parts of it that fit given heights, and draws
 * them. The constructor fills lines_ and blocks_, with plain lines as blocks of their own and
 * joined rows as one block. Fit and Draw turn positions into lines with LineAt and heights into
 * lines with EndOfRoom. Both are binary searches, so positions and bottoms must never fall from
 * one line to the next. The End that Fit gives serves as the start of the next part.
 */
#include "Reuse/RichText/RichLayout.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Reuse/Draw/Selections.h"

namespace ZRReuse {

namespace {

void DrawPiece(CDrawDevice& device, const RichPiece& piece, Point line, OLE_COLOR usualColor) {
  const double x = line.x + piece.Left;
  const std::int32_t y = line.y + piece.Top;
  // Both edges are rounded from exact places, so the boxes of neighbouring pieces meet without a
  // gap or an overlap.
  const Rect box{static_cast<std::int32_t>(std::lround(x)), y,
                 static_cast<std::int32_t>(std::lround(x + piece.Width)), y + piece.Height};
  const RichStyle& style = *piece.Style;
  if (style.Highlight != kNoColor) device.FillRect(box, style.Highlight);
  if (piece.Text.empty())
    return device.DrawPicture(style.Picture.get(), box, {.SizeMode = zrpsmStretch});
  const TextColorSelection color(device, style.Color == kNoColor ? usualColor : style.Color);
  const FontSelection font(device, piece.Font);
  device.DrawLayoutLine({piece.Text, x, static_cast<double>(y), piece.Width});
}

}  // namespace

RichLayout::RichLayout(const RichContent& content, std::int32_t width) : Width(width) {
  width = std::clamp(width, 1, 1 << 20);
  std::int32_t y = 0, belowBorder = 0;
  for (std::size_t first = 0, end; first < content.Paragraphs.size(); first = end) {
    // ContinuesBlock has to answer false behind the last paragraph, as this loop has no other
    // bound. Only rows may be joined, for the plain case below lays out just the first paragraph.
    for (end = first + 1; content.ContinuesBlock(end);) ++end;
    if (content.Paragraphs[first].Row >= 0) {
      RichRows rows = LayOutRows(content, first, end, width, y);
      belowBorder = rows.BorderBottom;
      const std::int32_t top = std::exchange(y, rows.Bottom);
      AddRows(std::move(rows), content.StartOf(first), top);
      continue;
    }
    std::vector<RichLine> lines;
    // A paragraph below a table starts under its border, while further rows start at y itself.
    std::int32_t top = std::max(y, belowBorder);
    y = LayOutParagraph(content, first, 0, width, top, lines);
    for (RichLine& line : lines) {
      const std::int32_t bottom = Below(line.Top, line.Height);
      // Each line begins where the one before ended, so the space before a paragraph belongs to
      // its first line. The space after it belongs to no line and drops out at the end of a part.
      // The block's index is that of the one pushed next.
      lines_.push_back({std::move(line), std::exchange(top, bottom), bottom, blocks_.size()});
      blocks_.push_back({lines_.size() - 1, lines_.size(), {}});
    }
  }
}

// Lines of all cells are merged from top to bottom, and those at one height keep their order. The
// first line begins at the top of the rows. The bottom is a running maximum, so a short line
// beside a tall one can't make it fall.
void RichLayout::AddRows(RichRows rows, std::size_t position, std::int32_t top) {
  std::ranges::stable_sort(rows.Lines, {}, &RichLine::Top);
  const std::size_t first = lines_.size();
  std::int32_t bottom = Height();
  for (RichLine& line : rows.Lines) {
    line.Position = position++;
    bottom = std::max(bottom, Below(line.Top, line.Height));
    const std::int32_t lineTop = lines_.size() == first ? top : line.Top;
    lines_.push_back({std::move(line), lineTop, bottom, blocks_.size()});
  }
  lines_.back().bottom = std::max(bottom, rows.BorderBottom);
  blocks_.push_back({first, lines_.size(), std::move(rows.Fills)});
}

std::size_t RichLayout::LineAt(std::size_t position) const {
  return std::ranges::lower_bound(lines_, position, {}, &Line::Position) - lines_.begin();
}

std::size_t RichLayout::EndOfRoom(std::size_t firstLine, std::int32_t room) const {
  // The sum is formed in 64 bits, as a large room could overflow 32.
  const std::int64_t limit = std::int64_t{lines_[firstLine].top} + room;
  return std::partition_point(lines_.begin() + firstLine, lines_.end(),
                              [=](const Line& line) { return line.bottom <= limit; }) -
         lines_.begin();
}

RichLayout::Part RichLayout::Fit(std::size_t first, std::int32_t room,
                                 std::int32_t pageHeight) const {
  const std::size_t begin = LineAt(first);
  if (begin == lines_.size()) return {first, 0, true};
  std::size_t end = EndOfRoom(begin, room);
  if (end < lines_.size()) {
    const Block& block = blocks_[lines_[end].block];
    const bool fitsPage =
        lines_[block.endLine - 1].bottom - lines_[block.firstLine].top <= pageHeight;
    // A block that would fit a page moves on as a whole: with pages of 1000 and 300 left, rows of
    // 400 wait for the next page, but rows of 1200 are split here.
    if (fitsPage) end = std::max(block.firstLine, begin);
    // Lines that stand side by side stay so.
    while (end > begin + 1 && lines_[end].block == lines_[end - 1].block &&
           lines_[end].Top == lines_[end - 1].Top)
      --end;
  }
  // An empty part tells the caller to go on with a fresh page. With a whole page's room one line
  // is taken even if it is too high, or the caller would never get on.
  if (end == begin && room < pageHeight) return {first, 0, false};
  end = std::max(end, begin + 1);
  const bool isLast = end == lines_.size();
  // One more than the last position makes LineAt give the end, so a further Fit finds nothing
  // left.
  return {isLast ? lines_.back().Position + 1 : lines_[end].Position,
          lines_[end - 1].bottom - lines_[begin].top, isLast};
}

void RichLayout::Draw(CDrawDevice& device, const Rect& rect, std::size_t first, std::size_t last,
                      OLE_COLOR usualColor) const {
  const std::size_t begin = LineAt(first);
  if (begin >= LineAt(last)) return;
  // A row's last line also stands for the border below, which may be cut off.
  std::size_t end = std::min(std::max(EndOfRoom(begin, rect.Height()), begin + 1), LineAt(last));
  const std::int32_t dy = rect.top - lines_[begin].top;
  if (end < LineAt(last) && lines_[end].Top + lines_[end].Height + dy <= rect.bottom) ++end;

  const ClipSelection clip(device, rect);
  // Fills cover whole blocks, so they are cut to the lines that are drawn here.
  const Rect shown{rect.left, rect.top, rect.right,
                   std::min(lines_[end - 1].bottom + dy, rect.bottom)};
  for (std::size_t block = lines_[begin].block; block <= lines_[end - 1].block; ++block) {
    for (const auto& [area, color] : blocks_[block].fills) {
      const Rect part = area.MovedBy(rect.left, dy).IntersectedWith(shown);
      if (!part.IsEmpty()) device.FillRect(part, color);
    }
  }
  const std::span drawn = std::span(lines_).subspan(begin, end - begin);
  // All shadings come before all pieces, since lines set closer than their height overlap, and a
  // later shading would cover earlier characters.
  for (const Line& line : drawn) {
    if (line.Shading == kNoColor) continue;
    const std::int32_t top = line.Top + dy;
    device.FillRect({rect.left + line.Left, top, rect.left + line.Right, top + line.Height},
                    line.Shading);
  }
  for (const Line& line : drawn) {
    for (const RichPiece& piece : line.Pieces)
      DrawPiece(device, piece, {rect.left, line.Top + dy}, usualColor);
  }
}

}  // namespace ZRReuse
