// Cuts a text into lines, by the rules of Chinese and Latin typesetting. Plain, formatted,
// vertical and markup text all break here, and so does measuring.
//
// Positions are those of UTF-16 units; a surrogate pair is one character and never split.
#pragma once

#include <cstdint>
#include <string_view>

#include "Reuse/Draw/CMeasureFont.h"
#include "platform/text/characters.h"

namespace ZRReuse {

struct CLineRecord {
  // The range includes the blanks at the line's end, but not a CR or LF.
  std::size_t Start = 0, End = 0;
  std::size_t TextEnd = 0;  // The line ends here without those blanks.
  double Width = 0;         // The width reaches up to TextEnd.
  bool FirstInParagraph = false;
  bool LastInParagraph = false;
  bool Cut = false;  // The text doesn't wrap, and the rest of the paragraph is not shown.
};

struct CLineRules {
  double Width = 0;  // The lines may be this wide. With kUnlimitedWidth each paragraph is one line.
  double FirstIndent = 0;
  double CharacterSpacing = 0;
  bool Wrap = false;
  bool FirstStartsParagraph = true;
  bool AmountMarks = false;  // CLineBreaker::HasAmountMark says what they are.
};
inline constexpr double kUnlimitedWidth = 0x3FFFFFFF;

class CLineBreaker {
 public:
  CLineBreaker(std::u16string_view text, const CMeasureFont& font, const CLineRules& rules)
      : text_(text), font_(font), rules_(rules), startsParagraph_(rules.FirstStartsParagraph) {}

  // These replace the font's widths, with one advance for all characters or with one for each unit
  // of the text. The array must outlive the breaker.
  void SetAdvance(double advance) { fixedAdvance_ = advance; }
  void SetAdvances(const float* advances) { advances_ = advances; }

  const CLineRules& Rules() const { return rules_; }

  // Fills in the next line, or answers false after the last. An empty text is one empty line.
  bool Next(CLineRecord& line);

  // Answers the width of the character at the position, and moves the position behind it.
  double Advance(std::size_t& position) const {
    const std::size_t start = position;
    const char32_t character = platform::NextCharacter(text_, position);
    if (advances_) return advances_[start];
    return fixedAdvance_ > 0 ? fixedAdvance_ : font_.MeasureChar(character);
  }

  double WidthWithIndent(const CLineRecord& line) const {
    return line.Width + (line.FirstInParagraph ? rules_.FirstIndent : 0);
  }

  // A line that begins with "*" and an amount in Chinese words shows a circled cross, as high
  // as the font, in place of the asterisk.
  bool HasAmountMark(std::size_t start, std::size_t end) const;

 private:
  // Fills in where the line ends and how wide it is.
  void FindLineBreak(CLineRecord& line, double width) const;
  std::size_t FindWordBreak(std::size_t start, std::size_t overflow, std::size_t end) const;
  std::size_t SqueezedPunctuation(std::size_t start, std::size_t overflow, std::size_t end) const;
  bool CanBreakBefore(std::size_t position) const;
  bool IsOpeningQuote(std::size_t position) const;

  std::u16string_view text_;
  CMeasureFont font_;
  CLineRules rules_;
  double fixedAdvance_ = 0;
  const float* advances_ = nullptr;

  std::size_t position_ = 0;
  std::size_t paragraphEnd_ = 0;
  bool startsParagraph_;
  bool atParagraphStart_ = true;
  bool finished_ = false;
};

}  // namespace ZRReuse
