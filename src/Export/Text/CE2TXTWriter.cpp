/*
 * Lays out the texts of a report as lines of characters. Prepare turns the widths of the columns
 * into places of the line, and WriteCell fills the line with blanks from position_ to where its
 * text begins. The cells of a row must therefore come from left to right, and EndRow sets
 * position_ back.
 */
#include "Export/Text/CE2TXTWriter.h"

#include <algorithm>

#include "platform/text/fixed_width.h"

namespace ZRExport {
namespace {

constexpr std::int32_t kTabWidth = 8;

// A line break or a tab in a text would move the rest of its row.
std::u16string OnOneLine(std::u16string_view text) {
  std::u16string line;
  char16_t before = 0;
  for (const char16_t c : text) {
    // The pair \r\n becomes one blank, as the \n behind a \r is dropped.
    if (c != u'\n' || before != u'\r') line += c < u' ' ? u' ' : c;
    before = c;
  }
  return line;
}

}  // namespace

CE2TXTWriter::CE2TXTWriter(const ZRDefine::CZRE2TXTOption& option, std::int32_t averageCharWidth)
    : CE2CellWriter(option, {.Colors = false}, UsualTolerances(averageCharWidth)),
      charWidth_(averageCharWidth),
      usesTabs_(option.UsingTabChar),
      file_(option.TextEncode) {}

void CE2TXTWriter::Prepare(const CellPages&) {
  starts_ = {0};
  for (std::int32_t column = 0; column < Grid().ColumnCount(); ++column) {
    // With a character width of 7, a column of 30 gets 4 places, and one more if it lies at a cell
    // edge.
    starts_.push_back(starts_.back() + Grid().WidthOf(column, column + 1) / charWidth_ +
                      Grid().IsCellEdge(column));
  }
}

void CE2TXTWriter::WriteCell(const CellRecord& cell) {
  std::u16string_view text = TextOf(cell);
  if (text.empty()) return;
  std::u16string line;
  if (std::ranges::any_of(text, [](char16_t c) { return c < u' '; })) text = line = OnOneLine(text);

  const std::int32_t start = starts_[cell.Place.left], room = starts_[cell.Place.right] - start;
  const std::int32_t places = platform::PlacesOf(text), align = StyleOf(cell).Align;
  // In a room of 12 places a text of 4 begins at 3 if centered and at 7 if aligned right, which
  // leaves one place free behind it. A text wider than its room can give a negative lead, which
  // the maximum below catches.
  const std::int32_t lead = align & ZRReuse::kAlignLeft     ? 0
                            : align & ZRReuse::kAlignCenter ? (room - places) / 2 - 1
                                                            : room - places - 1;
  // A text that was too wide pushes the next one on, but not those after it.
  WriteBlanks(std::max(start + lead - position_, position_ > 0 ? 1 : 0));
  file_ << text;
  position_ += places;
}

void CE2TXTWriter::WriteBlanks(std::int32_t count) {
  // From position 5, a count of 12 gives 3 blanks up to the tab stop at 8, one tab to 16 and one
  // blank to 17.
  const std::int32_t toTabStop = std::min(-position_ & (kTabWidth - 1), count);
  const std::int32_t tabs = usesTabs_ ? (count - toTabStop) / kTabWidth : 0;
  file_.Repeat(u' ', toTabStop);
  file_.Repeat(u'\t', tabs);
  file_.Repeat(u' ', count - toTabStop - tabs * kTabWidth);
  position_ += count;
}

void CE2TXTWriter::EndRow() {
  file_.EndLine();
  position_ = 0;
}

}  // namespace ZRExport
