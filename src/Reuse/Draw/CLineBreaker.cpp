#include "Reuse/Draw/CLineBreaker.h"

#include <algorithm>

#include "Reuse/Draw/CTextRules.h"
#include "Reuse/Format/ChineseNumber.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

// Words longer than this are broken inside.
constexpr std::size_t kLongestWord = 32;

bool IsBlank(char16_t c) { return c == u' ' || c == u'\t'; }
bool IsLineEnd(char16_t c) { return c == u'\r' || c == u'\n'; }
bool IsNumeric(char16_t c) { return platform::IsDigit(c) || c == u',' || c == u'.'; }
bool IsCurrencySign(char16_t c) { return c == u'$' || c == u'￥'; }
bool IsLowQuote(char16_t c) { return c == u'„' || c == u'‚'; }
// These quotes look the same on both sides, ” in the north of Europe.
bool IsTwoSidedQuote(char16_t c) { return c == u'"' || c == u'\'' || c == u'”'; }

// “ opens in English and in Chinese, but in „Wort“ it closes.
bool ClosesLowQuote(std::u16string_view text, std::size_t position) {
  const char16_t c = text[position];
  if (c != u'“' && c != u'‘') return false;
  const std::size_t last = text.substr(0, position).find_last_of(c == u'“' ? u"„“" : u"‚‘");
  return last != text.npos && IsLowQuote(text[last]);
}

bool IsWordCharacter(char16_t c) {
  if (c >= u'‘' && c <= u'‟') return false;
  return platform::IsAsciiLetter(c) || IsNumeric(c) || c == u'-' || c == u'_' ||
         (c >= 0x8F && c <= 0x2C77);
}

bool MayNotEndLine(char16_t c) {
  return TextRules().TextLeftPunctuations.find(c) != std::u16string::npos;
}
bool MayNotBeginLine(char16_t c) {
  return TextRules().TextRightPunctuations.find(c) != std::u16string::npos;
}

}  // namespace

bool CLineBreaker::Next(CLineRecord& line) {
  if (finished_) return false;
  if (atParagraphStart_) {
    const auto end = std::find_if(text_.begin() + position_, text_.end(), IsLineEnd);
    paragraphEnd_ = end - text_.begin();
  }
  line.Start = position_;
  line.FirstInParagraph = atParagraphStart_ && startsParagraph_;
  FindLineBreak(line, rules_.Width - (line.FirstInParagraph ? rules_.FirstIndent : 0));
  line.LastInParagraph = !rules_.Wrap || line.End == paragraphEnd_;
  line.Cut = line.LastInParagraph && line.End < paragraphEnd_;

  atParagraphStart_ = line.LastInParagraph;
  if (atParagraphStart_) {
    startsParagraph_ = true;
    finished_ = paragraphEnd_ == text_.size();
    position_ = paragraphEnd_ + (text_.substr(paragraphEnd_, 2) == u"\r\n" ? 2 : 1);
  } else {
    position_ = line.End;
  }
  return true;
}

void CLineBreaker::FindLineBreak(CLineRecord& line, double width) const {
  const double spacing = rules_.CharacterSpacing;
  const std::size_t end = paragraphEnd_;
  double x = 0;  // The next character stands here.
  std::size_t next = line.Start;
  if (HasAmountMark(next, end)) {
    x = font_.TextHeight() + spacing;
    ++next;
  }
  // Where nothing ends a line early, the font measures it as a whole.
  const bool isWhole = width >= kUnlimitedWidth && spacing == 0 && !advances_ && fixedAdvance_ == 0;
  if (isWhole) {
    x += font_.MeasureLine(text_.substr(next, end - next));
    next = end;
  }
  while (next < end) {
    std::size_t after = next;
    const double right = x + Advance(after);
    if (right > width + 1) break;
    x = right + spacing;
    next = after;
  }

  line.End = next;
  if (next < end) {
    if (rules_.Wrap && TextRules().TextWrapByWord) line.End = FindWordBreak(line.Start, next, end);
    if (line.End == line.Start) platform::NextCharacter(text_, line.End);
    // A single character is not worth hiding.
    if (!rules_.Wrap && line.End + 1 == end) line.End = end;
  }
  line.TextEnd = line.End;
  while (line.TextEnd > line.Start && IsBlank(text_[line.TextEnd - 1])) --line.TextEnd;
  while (line.End < end && IsBlank(text_[line.End])) ++line.End;

  while (next < line.TextEnd) x += Advance(next) + spacing;
  for (std::size_t left = line.TextEnd; left < next;) x -= Advance(left) + spacing;
  line.Width = line.TextEnd > line.Start ? x - spacing : 0;
}

std::size_t CLineBreaker::FindWordBreak(std::size_t start, std::size_t overflow,
                                        std::size_t end) const {
  if (const std::size_t squeezed = SqueezedPunctuation(start, overflow, end)) return squeezed;
  for (std::size_t place = overflow; place > start && overflow - place < kLongestWord; --place)
    if (CanBreakBefore(place)) return place;
  return overflow;
}

// Punctuation that just does not fit stays on its line when the spacing between the characters
// can make room for it. Gives the break behind it, or 0.
std::size_t CLineBreaker::SqueezedPunctuation(std::size_t start, std::size_t overflow,
                                              std::size_t end) const {
  if (rules_.CharacterSpacing <= 0) return 0;
  double width = 0;
  std::size_t next = overflow;
  while (next < end && MayNotBeginLine(text_[next])) width += Advance(next);
  if (next == overflow || (next < end && !CanBreakBefore(next))) return 0;
  const std::size_t characters = platform::CountCharacters(text_.substr(start, next - start));
  return width <= rules_.CharacterSpacing * static_cast<double>(characters) ? next : 0;
}

bool CLineBreaker::CanBreakBefore(std::size_t position) const {
  const char16_t c = text_[position], before = text_[position - 1];
  if (platform::IsLowSurrogate(c) && platform::IsHighSurrogate(before)) return false;
  if (MayNotBeginLine(c) && !IsOpeningQuote(position)) return false;
  if (ClosesLowQuote(text_, position)) return false;
  if (MayNotEndLine(before) || IsOpeningQuote(position - 1)) return false;
  if (!IsWordCharacter(c)) return true;
  if (IsWordCharacter(before)) return false;
  // The apostrophe in a word such as "don't" is no place for a break.
  if (before == u'\'' || before == u'’')
    return position < 2 || !IsWordCharacter(text_[position - 2]);
  // This must not depend on what follows: a page draws a text that ends with the page.
  return !IsCurrencySign(before) || !IsNumeric(c);
}

// A quote that looks the same on both sides opens after a blank.
bool CLineBreaker::IsOpeningQuote(std::size_t position) const {
  if (!IsTwoSidedQuote(text_[position])) return IsLowQuote(text_[position]);
  return position == 0 || IsBlank(text_[position - 1]) || IsLineEnd(text_[position - 1]) ||
         MayNotEndLine(text_[position - 1]);
}

bool CLineBreaker::HasAmountMark(std::size_t start, std::size_t end) const {
  return rules_.AmountMarks && end - start > 1 && text_[start] == u'*' &&
         kUpperDigits.find(text_[start + 1]) != kUpperDigits.npos;
}

}  // namespace ZRReuse
