/*
 * Finds places in a formatted text and derives other texts from it. Since a text never changes,
 * each edit copies the content, alters the copy and wraps it in a new CRichText. The gray copy and
 * the last layout are made on demand and kept under one mutex. Runs and paragraphs know only their
 * ends, so a change of the characters must move all of these ends too.
 */
#include "Reuse/RichText/CRichText.h"

#include <algorithm>

#include "Reuse/Draw/ColorToGray.h"
#include "Reuse/RichText/RichLayout.h"
#include "platform/fonts/signs.h"
#include "platform/text/accents.h"

namespace ZRReuse {

namespace {

// Line ends of any kind become line breaks, so that the text stays within its paragraph.
void AppendAsLines(std::u16string& target, std::u16string_view text) {
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Of CR LF only the LF stays, which is kLineBreak already: "a\r\nb\rc" becomes "a\nb\nc".
    // Picture marks are dropped because the new text brings no picture.
    if (text.substr(i, 2) == u"\r\n" || text[i] == kPictureMark) continue;
    target += text[i] == kParagraphMark ? kLineBreak : text[i];
  }
}

}  // namespace

std::size_t RichContent::RunAt(std::size_t position) const {
  // An end is exclusive, so the first one above the position is wanted. With ends 3 and 7,
  // position 2 is in run 0 and position 3 in run 1. Empty runs are passed over, and a position
  // behind the last run gives Runs.size().
  return std::ranges::upper_bound(Runs, position, {}, &RichRun::End) - Runs.begin();
}

std::size_t RichContent::ParagraphAt(std::size_t position) const {
  return std::ranges::upper_bound(Paragraphs, position, {}, &RichParagraph::End) -
         Paragraphs.begin();
}

bool RichContent::ContinuesBlock(std::size_t paragraph) const {
  if (paragraph == 0 || paragraph >= Paragraphs.size()) return false;
  // Paragraphs outside of tables have row -1 and never continue a block, even after one another.
  const std::int32_t row = Paragraphs[paragraph].Row, before = Paragraphs[paragraph - 1].Row;
  return row >= 0 && before >= 0 &&
         (row == before || std::ranges::any_of(Rows[row].Cells, &RichCell::JoinsAbove));
}

CRichText::Pointer CRichText::Create(RichContent content) {
  return Pointer(new CRichText(std::move(content)));
}

std::u16string CRichText::PlainText() const {
  const auto& paragraphs = Content.Paragraphs;
  std::u16string text;
  for (std::size_t i = 0; i < paragraphs.size(); ++i) {
    if (i > 0) {
      // Paragraphs within one cell, like those outside of tables, are parted by CR LF; only a
      // change of cell within a row gives a tab.
      const bool beginsCell = paragraphs[i].Row == paragraphs[i - 1].Row &&
                              paragraphs[i].Cell != paragraphs[i - 1].Cell;
      text += beginsCell ? u"\t" : u"\r\n";
    }
    // The paragraph's mark is left out.
    const std::size_t end = paragraphs[i].End - 1;
    for (std::size_t at = Content.StartOf(i); at < end;) {
      const RichRun& run = Content.Runs[Content.RunAt(at)];
      // A run may reach over several paragraphs, so the part stops at whichever end comes first.
      // The run must have a font, whose name is read below.
      const auto part = std::u16string_view(Content.Text).substr(at, std::min(run.End, end) - at);
      for (const char16_t c : platform::WithSigns(part, run.Style.Font->Description().name)) {
        if (c == kLineBreak) text += u'\r';
        if (c != kPictureMark) text += c;
      }
      // The step counts stored characters, not those that WithSigns gave.
      at += part.size();
    }
  }
  return text;
}

CRichText::Pointer CRichText::Replaced(std::span<const Replacement> replacements) const {
  RichContent content = Content;
  content.Text.clear();
  std::vector<std::size_t> newEnds;
  std::size_t copied = 0;
  for (const Replacement& replacement : replacements) {
    content.Text.append(Content.Text, copied, replacement.Start - copied);
    AppendAsLines(content.Text, platform::JoinAccents(replacement.Text));
    // This is where the new text ends in the result; the ends of runs and paragraphs are moved by
    // it below.
    newEnds.push_back(content.Text.size());
    copied = replacement.End;
  }
  content.Text.append(Content.Text, copied);

  // An end inside of a replaced range moves behind the new text.
  const auto move = [&](std::size_t& end) {
    // The last replacement that starts before the end decides. With "Hello World\r" and 0 to 5
    // replaced by "Hi", end 12 becomes 2 + (12 - 5) = 9, and an end at 3 becomes 2. A run that
    // ends just where a replacement starts doesn't grow, so the new text falls to the run behind
    // it.
    const auto after = std::ranges::lower_bound(replacements, end, {}, &Replacement::Start);
    if (after == replacements.begin()) return;
    const std::size_t oldEnd = std::prev(after)->End;
    end = newEnds[after - replacements.begin() - 1] + (std::max(end, oldEnd) - oldEnd);
  };
  for (RichRun& run : content.Runs) move(run.End);
  for (RichParagraph& paragraph : content.Paragraphs) move(paragraph.End);
  return Create(std::move(content));
}

CRichText::Pointer CRichText::WithTextColor(OLE_COLOR color) const {
  RichContent content = Content;
  for (RichRun& run : content.Runs) run.Style.Color = color;
  return Create(std::move(content));
}

// The gray copy is made once and lives as long as this text, so the reference must not outlive it.
// Pictures are taken over unchanged.
const CRichText& CRichText::InGray() const {
  const std::lock_guard lock(mutex_);
  if (gray_) return *gray_;
  const auto turn = [](OLE_COLOR& color) {
    // kNoColor means that there is no colour, so it must not be converted as if it were one.
    color = color == kNoColor ? color : ColorToGray(color);
  };
  RichContent content = Content;
  for (RichRun& run : content.Runs) turn(run.Style.Color), turn(run.Style.Highlight);
  for (RichParagraph& paragraph : content.Paragraphs) turn(paragraph.Format.Shading);
  for (RichRow& row : content.Rows) {
    for (RichCell& cell : row.Cells) {
      turn(cell.Shading);
      for (RichBorder& border : cell.Borders) turn(border.Color);
    }
  }
  gray_ = Create(std::move(content));
  return *gray_;
}

std::shared_ptr<const RichLayout> CRichText::LayoutFor(std::int32_t width) const {
  const std::lock_guard lock(mutex_);
  // Another width replaces the kept layout, but callers that still hold the old one keep it alive.
  // It is built under the lock, so its constructor must not call InGray or LayoutFor on this text.
  if (!layout_ || layout_->Width != width)
    layout_ = std::make_shared<const RichLayout>(Content, width);
  return layout_;
}

}  // namespace ZRReuse
