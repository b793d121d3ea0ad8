/*
 * Breaks text into lines, places them in a rectangle, and answers from the same breaking how large
 * a text is and how much of it fits. RulesOf supplies the line rules for placing and measuring
 * alike, so a change there reaches both. CTextPlacer places lines at heights counted from 0 and
 * moves them to their final height at the end, when it knows how many are shown. Placed lines
 * refer to the caller's characters, so the text must outlive them.
 */
#include "Reuse/Draw/TextLayout.h"

#include "Reuse/Draw/LinePlacing.h"
#include "Reuse/Draw/LineStretching.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/characters.h"

namespace ZRReuse {
namespace {

// Placed lines refer to these characters too, so they need static storage.
constexpr std::u16string_view kEllipsis = u"...";
// By so many pixels a middle-aligned plain text may stand out above and below: rows are often made
// a little too low for their font.
constexpr std::int32_t kMiddleTolerance = 2;

enum class TextKind { Plain, Formatted };

CLineRules RulesOf(const CTextFormatData& format, double width, TextKind kind,
                   bool firstStartsParagraph = true) {
  const bool isPlain = kind == TextKind::Plain;
  // Such a line is never cut at the edge. PlaceLine gets it whole and either lets it stand out or,
  // when it is formatted, squeezes it into its slot.
  const bool whole = !format.WordWrap && (isPlain || format.TextAlign & kAlignJustify);
  CLineRules rules = LineRulesOf(format, whole ? kUnlimitedWidth : width);
  // Plain text ignores these two settings even if the format has them, and PlaceLine and
  // PlaceShortened count on that.
  if (isPlain) rules.FirstIndent = rules.CharacterSpacing = 0;
  rules.FirstStartsParagraph = firstStartsParagraph;
  rules.AmountMarks = !isPlain;
  return rules;
}

class CTextPlacer {
 public:
  CTextPlacer(std::u16string_view text, const Rect& rect, const CTextFormatData& format,
              const Font* font, TextKind kind, bool firstStartsParagraph)
      : text_(text),
        rect_(rect),
        format_(format),
        isPlain_(kind == TextKind::Plain),
        rules_(RulesOf(format, rect.Width(), kind, firstStartsParagraph)),
        font_(font, isPlain_ ? 1.0 : format.FontWidthRatio),
        breaker_(text, font_, rules_) {}

  CPlacedText Place(bool lastEndsParagraph, std::vector<CTextLine> room = {});

 private:
  // A slot is the room in which one line stands.
  struct Slot {
    double left, width, y;
  };

  std::int32_t RoomForLines() const;
  void PlaceLine(const CLineRecord& line, const Slot& slot);
  void PlaceShortened(const CLineRecord& line, const Slot& slot);
  void PlaceTail(const Slot& slot);
  void AddLine(std::size_t start, std::size_t end, double width, double x, const Slot& slot);
  void AddStretchedLine(const CLineRecord& line, double x, const Slot& slot);
  std::size_t AddAmountMark(std::size_t start, std::size_t end, double& x, const Slot& slot);
  void AlignVertically(double height, bool isComplete);

  std::u16string_view text_;
  const Rect& rect_;
  const CTextFormatData& format_;
  bool isPlain_;
  // The rules and the font must stay declared before the breaker, whose constructor receives both.
  CLineRules rules_;
  CMeasureFont font_;
  CLineBreaker breaker_;
  CPlacedText placed_;
  // Set while lines are added, and read by AlignVertically, which then asks for clipping.
  bool isTooWide_ = false;
};

// Works once for each placer, because the breaker is used up and the result is moved out.
CPlacedText CTextPlacer::Place(bool lastEndsParagraph, std::vector<CTextLine> room) {
  // Takes over the storage of the caller's old lines, so that repeated drawing need not allocate
  // it again.
  placed_.Lines = std::move(room);
  placed_.Lines.clear();
  const std::int32_t lineHeight = font_.TextHeight(), height = RoomForLines();
  if (text_.empty() || lineHeight > height) return std::move(placed_);
  const LineSteps steps(format_, lineHeight);

  double y = 0;
  CLineRecord line, next;
  // The breaker runs one line ahead, because a line must be known to be the last before it is
  // placed.
  bool more = breaker_.Next(next);
  while (more) {
    line = next;
    more = breaker_.Next(next);
    // The text goes on elsewhere, so its last line here is in the middle of a paragraph.
    if (!more && !lastEndsParagraph) line.LastInParagraph = false;
    const double nextY = y + steps.After(line);
    // With lines of 15 and room for 40, the line at 15 is the last: the next would begin at 30 and
    // end at 45.
    const bool isLastShown = !more || nextY + lineHeight > height;

    const double indent = isPlain_ ? 0 : FirstIndentOf(line, format_);
    const Slot slot{rect_.left + indent, rect_.Width() - indent, y};
    const bool isTooLong = line.Cut || (!rules_.Wrap && line.Width > slot.width);
    // An ellipsis stands only on the last line shown, and only if more lines follow or this one is
    // too long.
    if (format_.EndEllipsis && isLastShown && (more || isTooLong)) {
      PlaceShortened(line, slot);
    } else if (line.Cut && line.Start == 0 && !more && format_.TextAlign & kAlignRight) {
      // A text of one cut line that is aligned right keeps its end instead of its beginning.
      PlaceTail(slot);
    } else {
      PlaceLine(line, slot);
    }
    if (isLastShown) break;
    y = nextY;
  }
  // The loop ends before y moves on, so y is still the top of the last line placed.
  AlignVertically(y + lineHeight, !more);
  return std::move(placed_);
}

// Answers the height that the lines may take; one that ends lower is not shown. The rectangle's
// edge may cut plain lines that do not wrap, and the first of all others.
std::int32_t CTextPlacer::RoomForLines() const {
  // One line always has room here, however low the rectangle, so a formatted text shows at least
  // its first line.
  if (!isPlain_) return std::max(rect_.Height() + 1, font_.TextHeight());
  // A line is shown if one pixel of it is inside. In a height of 20, a line of 15 may begin at 19
  // and end at 34, which is exactly this limit.
  if (!rules_.Wrap || rect_.Height() < font_.TextHeight())
    return rect_.Height() + font_.TextHeight() - 1;
  return rect_.Height() + (format_.TextAlign & kAlignMiddle ? 2 * kMiddleTolerance : 0);
}

void CTextPlacer::PlaceLine(const CLineRecord& line, const Slot& slot) {
  // A line that was broken a little too long is squeezed into its slot.
  const bool givesWay = (!isPlain_ || rules_.Wrap) && line.Width > slot.width;
  // A single character has nothing to spread, and a slot narrower than a pixel cannot be filled,
  // so canFill keeps such lines at their own width.
  const bool fills = givesWay || (!isPlain_ && FillsWidth(line, format_.TextAlign));
  const bool canFill = slot.width >= 1 && line.TextEnd - line.Start > 1;
  // A line with room to spare is widened at its gaps. One that is too wide goes on to AddLine with
  // the slot's width, which squeezes it.
  if (fills && canFill && slot.width > line.Width) return AddStretchedLine(line, slot.left, slot);
  const double width = fills && canFill ? slot.width : line.Width;
  // An italic line aligned right then moves left by a sixth of its height, but not past the slot's
  // edge: at height 18, 50 becomes 47, or 49 if the slot begins there. A line that already begins
  // further left stays.
  double x = AlignedLeft(format_.TextAlign, slot.left, slot.width, width);
  // Leaning letters keep off the right edge.
  if (isPlain_ && format_.TextAlign & kAlignRight && font_.Font()->Description().italic)
    x = std::max(x - font_.TextHeight() / 6, std::min(x, slot.left));
  AddLine(line.Start, line.TextEnd, width, x, slot);
}

// Places as much of the line's beginning as leaves room for an ellipsis, and the ellipsis.
void CTextPlacer::PlaceShortened(const CLineRecord& line, const Slot& slot) {
  const double dots = font_.MeasureLine(kEllipsis);
  double width = 0;
  std::size_t end = line.Start;
  while (end < line.End) {
    // Advance moves the index it is given, so it gets a copy that is taken over only if the
    // character fits.
    std::size_t after = end;
    const double wider = width + breaker_.Advance(after) + rules_.CharacterSpacing;
    // One pixel too many is accepted. In a slot of 50 with dots of 9, four characters of 10 stay,
    // as 49 is within 51, and a fifth would make 59.
    if (wider + dots > slot.width + 1) break;
    width = wider;
    end = after;
  }
  const double x = AlignedLeft(format_.TextAlign, slot.left, slot.width, width + dots);
  // The space behind the last character belongs to the gap before the ellipsis, not to the text's
  // own width.
  AddLine(line.Start, end, width - rules_.CharacterSpacing, x, slot);
  placed_.Lines.push_back({kEllipsis, x + width, slot.y, dots, font_.WidthRatio()});
  if (dots > slot.width) isTooWide_ = true;
}

// Places as much of the text's end as fits.
void CTextPlacer::PlaceTail(const Slot& slot) {
  // Blanks at the end would take room from visible characters. A text of nothing but blanks gives
  // 0 here, and then no line is added.
  const std::size_t end = text_.find_last_not_of(u" \t") + 1;
  // Beginning below zero leaves one spacing fewer than characters: three of 10 with a spacing of 2
  // take 34.
  double width = -rules_.CharacterSpacing;
  std::size_t start = end;
  while (start > 0) {
    const std::size_t before = platform::PreviousCharacter(text_, start);
    std::size_t next = before;
    const double wider = width + breaker_.Advance(next) + rules_.CharacterSpacing;
    if (wider > slot.width) break;
    width = wider;
    start = before;
  }
  AddLine(start, end, width, AlignedLeft(format_.TextAlign, slot.left, slot.width, width), slot);
}

void CTextPlacer::AddLine(std::size_t start, std::size_t end, double width, double x,
                          const Slot& slot) {
  const double left = x;
  start = AddAmountMark(start, end, x, slot);
  // The mark takes its room from the line. If a line of 100 has a mark of 15 and a spacing of 1,
  // the text begins 16 further right and is 84 wide.
  width -= x - left;
  // A line may consist of the mark alone, which has been added already.
  if (start == end) return;
  placed_.Lines.push_back({text_.substr(start, end - start), x, slot.y, width, font_.WidthRatio()});
  if (isPlain_ && width > slot.width) isTooWide_ = true;
}

// Answers where the text behind the mark begins, if the line has one, and moves x there.
std::size_t CTextPlacer::AddAmountMark(std::size_t start, std::size_t end, double& x,
                                       const Slot& slot) {
  if (!breaker_.HasAmountMark(start, end)) return start;
  // The mark is a square as high as the line. Its top still counts from 0 and is moved by
  // AlignVertically along with the lines.
  const std::int32_t size = font_.TextHeight(), left = WholePixels(x);
  placed_.AmountMarks.push_back({left, static_cast<std::int32_t>(slot.y), left + size,
                                 static_cast<std::int32_t>(slot.y) + size});
  x += size + rules_.CharacterSpacing;
  // The mark is one code unit of the text and must not be drawn as a letter.
  return start + 1;
}

void CTextPlacer::AddStretchedLine(const CLineRecord& line, double x, const Slot& slot) {
  // The mark is taken off first, so that only the text behind it is searched for gaps and
  // stretched.
  const std::size_t start = AddAmountMark(line.Start, line.TextEnd, x, slot);
  const auto text = text_.substr(start, line.TextEnd - start);
  const auto gaps = static_cast<double>(CountGaps(text));
  const double spacing = rules_.CharacterSpacing;
  const auto measure = [&](std::u16string_view part) {
    // Spacing stands between characters only, so a part of five has four of them.
    return font_.MeasureLine(part) +
           spacing * static_cast<double>(platform::CountCharacters(part) - 1);
  };
  // A slot of 100 and a line of 88 with four gaps give 3 more pixels for each gap. Without gaps
  // nothing is added.
  StretchLine(text, gaps > 0 ? (slot.width - line.Width) / gaps : 0, spacing, measure,
              [&](std::u16string_view part, double left, double width) {
                placed_.Lines.push_back({part, x + left, slot.y, width, font_.WidthRatio()});
              });
}

// Moves the lines, which begin at 0, to their place in the rectangle. A text with more lines than
// are shown begins at the top.
void CTextPlacer::AlignVertically(double height, bool isComplete) {
  // This is negative when the lines are higher than the rectangle.
  const double free = rect_.Height() - height;
  const bool isMiddle = format_.TextAlign & kAlignMiddle;
  // Formatted lines that have room stay below the top.
  const bool mayStandOut = isPlain_ || free < -1;
  const bool isSingleLine =
      mayStandOut && !rules_.Wrap && isComplete && height == font_.TextHeight();
  const std::int32_t tolerance = isPlain_ && isMiddle && !isSingleLine ? kMiddleTolerance : 0;
  // The top flag wins over the middle one, and without either the text stands at the bottom. A
  // line of 15 in a height of 10, set in the middle, gets -2.5, cut to -2.
  double offset = format_.TextAlign & kAlignTop ? 0 : isMiddle ? std::trunc(free / 2) : free;
  if (!isComplete) offset = std::min(offset, 0.0);
  // Several lines may not rise above the top by more than the tolerance, so that their beginning
  // stays readable. A single line may stand out above.
  if (!isSingleLine) offset = std::max<double>(offset, -tolerance);

  // The second test finds text that ends too low: offset plus height exceeds the rectangle's
  // height just when offset exceeds free.
  const bool isTooHigh = mayStandOut && (offset < -tolerance || offset > free + tolerance);
  if (isTooWide_ || isTooHigh)
    placed_.Clip = Rect{rect_.left, rect_.top - tolerance, rect_.right, rect_.bottom + tolerance};

  // Adding a half and taking the floor rounds halves the same way on both sides of zero: -0.5
  // becomes 0 and 0.5 becomes 1.
  const auto rounded = [&](double y) { return std::floor(rect_.top + offset + y + 0.5); };
  for (CTextLine& line : placed_.Lines) line.Y = rounded(line.Y);
  for (Rect& mark : placed_.AmountMarks)
    mark = mark.MovedBy(0, static_cast<std::int32_t>(rounded(mark.top)) - mark.top);
}

}  // namespace

bool IsPlainFormat(const CTextFormatData& format) {
  // All fields are named, so that a new one is judged here too.
  const auto& [wordWrap, endEllipsis, align, orientation, angle, firstCharIndent, characterSpacing,
               lineSpacing, paragraphSpacing, fontWidthRatio, htmlTags] = format;
  // Plain placing ignores indent, letter spacing and width ratio and does not justify, so a format
  // that uses one of them must not count as plain.
  return characterSpacing == 0 && lineSpacing == 0 && paragraphSpacing == 0 &&
         firstCharIndent == 0 && fontWidthRatio == 1 && align < kAlignJustify &&
         TextRules().TextWrapByWord && TextRules().TextWrapToJustify;
}

CPlacedText PlacePlainText(std::u16string_view text, const Rect& rect,
                           const CTextFormatData& format, const Font* font,
                           std::vector<CTextLine> room) {
  return CTextPlacer(text, rect, format, font, TextKind::Plain, true).Place(true, std::move(room));
}

CPlacedText PlaceFormattedText(std::u16string_view text, const Rect& rect,
                               const CTextFormatData& format, const Font* font,
                               bool firstStartsParagraph, bool lastEndsParagraph) {
  return CTextPlacer(text, rect, format, font, TextKind::Formatted, firstStartsParagraph)
      .Place(lastEndsParagraph);
}

std::vector<CLineRecord> ShownLines(std::u16string_view text, Size box,
                                    const CTextFormatData& format, const Font* font) {
  const Rect rect{0, 0, box.width, box.height};
  CTextFormatData whole = format;
  // An ellipsis does not lie within the text, so the pointer difference below would be meaningless
  // for it.
  whole.EndEllipsis = 0;
  const auto placed = IsPlainFormat(whole) ? PlacePlainText(text, rect, whole, font)
                                           : PlaceFormattedText(text, rect, whole, font);
  std::vector<CLineRecord> lines;
  double y = 0;
  for (const CTextLine& part : placed.Lines) {
    const std::size_t start = part.Text.data() - text.data();
    // A stretched line is placed in several parts of equal height, which are joined here to one
    // record. Only Start and TextEnd are filled in.
    if (lines.empty() || part.Y != y) lines.push_back({.Start = start});
    lines.back().TextEnd = start + part.Text.size();
    y = part.Y;
  }
  return lines;
}

bool ShowsAllLines(std::u16string_view text, Size box, const CTextFormatData& format,
                   const Font* font) {
  // Blanks and breaks at the end need not be shown. If nothing else is there, the text becomes
  // empty and counts as shown.
  text = text.substr(0, text.find_last_not_of(u" \t\r\n") + 1);
  const auto lines = ShownLines(text, box, format, font);
  return text.empty() || (!lines.empty() && lines.back().TextEnd == text.size());
}

Size CalcFormattedTextSize(std::u16string_view text, std::int32_t width,
                           const CTextFormatData& format, const Font* font) {
  const TextKind kind = IsPlainFormat(format) ? TextKind::Plain : TextKind::Formatted;
  const bool isPlain = kind == TextKind::Plain, wraps = format.WordWrap;
  text = WithoutColorTag(text);
  // A formatted text claims the given width even when it is empty, and a plain one claims none.
  if (text.empty()) return {isPlain ? 0 : width, 0};

  const CMeasureFont measure(font, format.FontWidthRatio);
  // Without wrapping the width is unlimited, so no line is cut and the widest is measured in full.
  CLineBreaker breaker(text, measure, RulesOf(format, wraps ? width : kUnlimitedWidth, kind));
  const LineSteps steps(format, measure.TextHeight());
  double widest = 0, nextY = 0, y = 0;
  for (CLineRecord line; breaker.Next(line); nextY += steps.After(line)) {
    // y follows one step behind nextY, so the spacing after the last line does not count in the
    // height.
    y = nextY;
    // A wrapped formatted text answers the given width anyway, so its lines need no measuring.
    if (!isPlain && wraps) continue;
    const double lineWidth = breaker.WidthWithIndent(line);
    // Drawing squeezes a line that was broken up to a pixel too late.
    const bool isSqueezed = wraps && lineWidth <= width + 1;
    // In a width of 100, a line of 100.6 counts as 100, but one of 101.5 keeps its width and shows
    // that it does not fit.
    widest = std::max(widest, isSqueezed ? std::min<double>(lineWidth, width) : lineWidth);
  }
  const double height = y + measure.TextHeight();
  if (isPlain) return {WholePixels(widest), WholePixels(height)};
  // WholePixels cuts fractions off, so one pixel more makes up for them: 80.4 becomes 81.
  return {wraps ? width : WholePixels(widest + 1), WholePixels(height) + 1};
}

CTextFit CalcTextFitLength(std::u16string_view text, Size box, bool startsParagraph,
                           const CTextFormatData& format, const Font* font) {
  CTextFit fit;
  fit.All = text.empty();
  const CMeasureFont measure(font, format.FontWidthRatio);
  const double lineHeight = measure.TextHeight();
  const LineSteps steps(format, lineHeight);
  // An empty text is reported as wholly placed. If not even one line has room, the result says
  // that text is left over.
  if (text.empty() || lineHeight > box.height) return fit;

  CLineBreaker breaker(text, measure,
                       RulesOf(format, box.width, TextKind::Formatted, startsParagraph));
  CLineRecord line, next;
  breaker.Next(next);
  for (double y = 0;;) {
    line = next;
    fit.Height = WholePixels(y + std::max(steps.line, lineHeight)) + 1;
    if (!breaker.Next(next)) break;
    y += steps.After(line);
    // In a height of 40 with lines of 15, the line at 15 ends at 30 and fits. The one at 30 would
    // end at 45, so its start is where the next box goes on.
    if (y + lineHeight <= box.height) continue;
    // A break at the very end leaves nothing for another box.
    if (next.Start == text.size()) break;
    return {next.Start, false, line.LastInParagraph, box.height};
  }
  // The last line was cut at the box's edge, so the remaining text begins at its end.
  if (line.Cut && next.Start < text.size()) return {line.End, false, true, box.height};
  fit.Length = text.size();
  fit.All = fit.EndsParagraph = true;
  return fit;
}

std::vector<CLineRecord> SplitTextIntoLines(std::u16string_view text, std::int32_t width,
                                            const CTextFormatData& format, const Font* font) {
  // Uses the rules of formatted text whatever the format says, and sets no limit on the height.
  const CMeasureFont measure(font, format.FontWidthRatio);
  CLineBreaker breaker(text, measure, RulesOf(format, width, TextKind::Formatted));
  std::vector<CLineRecord> lines;
  for (CLineRecord line; breaker.Next(line);) lines.push_back(line);
  return lines;
}

}  // namespace ZRReuse
