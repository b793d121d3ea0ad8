// A line that is stretched gets wider at its blanks and between Chinese characters, never inside a
// word.
//
// Devices spread the characters of a text evenly. So they get such a line in parts: a word, blanks,
// or Chinese characters that follow each other.
#pragma once

#include <string_view>

#include "platform/text/characters.h"

namespace ZRReuse {

struct LinePart {
  std::u16string_view Text;
  std::size_t Gaps = 0;  // So many gaps of the part get wider.
};

enum class PartKind { Word, Blanks, Chinese };
// Both halves of a surrogate pair are of one kind.
inline PartKind PartKindOf(char16_t c) {
  if (c == u' ' || c == u'\t') return PartKind::Blanks;
  return c >= 0x2E80 ? PartKind::Chinese : PartKind::Word;
}

// The line must not be empty.
inline LinePart FirstPartOf(std::u16string_view line) {
  const PartKind kind = PartKindOf(line.front());
  std::size_t end = 1;
  while (end < line.size() && PartKindOf(line[end]) == kind) ++end;
  const std::u16string_view text = line.substr(0, end);
  if (kind == PartKind::Word) return {text};
  return {text, platform::CountCharacters(text) - (kind == PartKind::Chinese)};
}

inline std::size_t CountGaps(std::u16string_view line) {
  std::size_t gaps = 0;
  while (!line.empty()) {
    const LinePart part = FirstPartOf(line);
    gaps += part.Gaps;
    line.remove_prefix(part.Text.size());
  }
  return gaps;
}

// Calls place(text, x, width) for each part, from x = 0 on, and answers where the line ends. Each
// gap gets wider by so much. The parts have the widths that measure(text) answers, and the spacing
// stands between them.
template <class Measure, class Place>
double StretchLine(std::u16string_view line, double gap, double spacing, const Measure& measure,
                   const Place& place) {
  double x = -spacing;
  while (!line.empty()) {
    const LinePart part = FirstPartOf(line);
    const double width = measure(part.Text) + gap * static_cast<double>(part.Gaps);
    place(part.Text, x + spacing, width);
    x += spacing + width;
    line.remove_prefix(part.Text.size());
  }
  return x;
}

}  // namespace ZRReuse
