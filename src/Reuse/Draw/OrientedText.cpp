// Text whose lines run down, up, or upside down.
//
// Such a text is laid out as if it were usual: u counts along the lines from their beginning, v
// from the first line to the last. Only the placing of a line turns u and v into x and y.
#include "Reuse/Draw/LinePlacing.h"
#include "Reuse/Draw/LineStretching.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Format/ColorTag.h"
#include "platform/text/characters.h"

namespace ZRReuse {
namespace {

enum class Alignment { Start, Center, End };

// A flow says in words what the bits of a ZRTextOrientation mean.
struct Flow {
  bool hasRows;      // The lines are rows, not columns.
  bool isUpward;     // In columns the characters run upwards; rows follow each other upwards.
  bool isLeftward;   // In rows the characters run leftwards; columns follow each other leftwards.
  double angle = 0;  // Each character is turned by this angle.
  bool isStacked;    // Each character stands in a square of its own, not as a part of a word.

  explicit Flow(std::int32_t orientation)
      : hasRows(orientation & 32), isUpward(!(orientation & 1)), isLeftward(!(orientation & 4)) {
    const bool isRotated = orientation & 16;
    if (isRotated) angle = hasRows && isLeftward ? 180 : isLeftward ? 270 : 90;
    isStacked = hasRows ? angle == 90 : !isRotated;
  }

  bool IsReversedAlongLines() const { return hasRows ? isLeftward : isUpward; }
  bool IsReversedAcrossLines() const { return hasRows ? isUpward : isLeftward; }
  double LengthAlongLines(Size box) const { return hasRows ? box.width : box.height; }
  double LengthAcrossLines(Size box) const { return hasRows ? box.height : box.width; }
};

Alignment HorizontalAlignment(std::int32_t align, Alignment otherwise) {
  if (align & kAlignCenter) return Alignment::Center;
  if (align & kAlignLeft) return Alignment::Start;
  return align & kAlignRight ? Alignment::End : otherwise;
}

Alignment VerticalAlignment(std::int32_t align, Alignment otherwise) {
  if (align & kAlignMiddle) return Alignment::Center;
  if (align & kAlignTop) return Alignment::Start;
  return align & kAlignBottom ? Alignment::End : otherwise;
}

// Alignments mean sides of the rectangle, whichever way the text runs.
double AlignedOffset(Alignment alignment, bool isReversed, double free) {
  if (alignment == Alignment::Center) return free / 2;
  return (alignment == Alignment::End) != isReversed ? free : 0;
}

CLineRules RulesOf(const CTextFormatData& format, double length) {
  return LineRulesOf(format, length > 0 ? length : kUnlimitedWidth);
}

class COrientedPlacer {
 public:
  COrientedPlacer(std::u16string_view text, const Rect& rect, const CTextFormatData& format,
                  const Font* font)
      : text_(text),
        rect_(rect),
        format_(format),
        flow_(format.TextOrientation),
        font_(font, format.FontWidthRatio),
        breaker_(text, font_, RulesOf(format, Length())) {
    if (flow_.isStacked) breaker_.SetAdvance(font_.TextHeight());
  }

  CPlacedText Place();

 private:
  struct Line {
    CLineRecord record;
    double v;
  };

  double Length() const { return flow_.LengthAlongLines({rect_.Width(), rect_.Height()}); }
  double Room() const { return flow_.LengthAcrossLines({rect_.Width(), rect_.Height()}); }
  void PlaceLine(const CLineRecord& line, double v);
  void AddLine(std::size_t start, std::size_t end, double u, double v, double width);
  void AddCharacters(std::size_t start, std::size_t end, double u, double v, double gap);
  double MeasurePart(std::u16string_view text) const;
  void AddPart(std::u16string_view text, double u, double v, double width);

  std::u16string_view text_;
  const Rect& rect_;
  const CTextFormatData& format_;
  Flow flow_;
  CMeasureFont font_;
  CLineBreaker breaker_;
  CPlacedText placed_;
};

CPlacedText COrientedPlacer::Place() {
  if (text_.empty()) return {};
  const LineSteps steps(format_, font_.TextHeight());
  std::vector<Line> lines;
  double v = 0;
  CLineRecord record;
  for (; v < Room() && breaker_.Next(record); v += steps.After(record))
    lines.push_back({record, v});
  if (lines.empty()) return {};

  const std::int32_t align = format_.TextAlign;
  const Alignment across = flow_.hasRows ? VerticalAlignment(align, Alignment::End)
                                         : HorizontalAlignment(align, Alignment::End);
  const double free = Room() - (lines.back().v + font_.TextHeight());
  const double offset = free > 0 ? AlignedOffset(across, flow_.IsReversedAcrossLines(), free) : 0;
  if (free < -1) placed_.Clip = rect_;
  for (const Line& line : lines) PlaceLine(line.record, std::round(line.v + offset));
  return std::move(placed_);
}

void COrientedPlacer::PlaceLine(const CLineRecord& line, double v) {
  if (line.Start == line.TextEnd) return;
  const std::int32_t align = format_.TextAlign;
  const double indent = line.FirstInParagraph ? format_.FirstCharIndent : 0;
  const double length = Length() - indent;
  // A line that was broken a little too long is squeezed into its length.
  const double width = length >= 1 ? std::min(line.Width, length) : line.Width;
  if (!line.LastInParagraph && TextRules().TextWrapToJustify)
    return AddLine(line.Start, line.TextEnd, indent, v, length);
  const Alignment along = flow_.hasRows ? HorizontalAlignment(align, Alignment::Start)
                                        : VerticalAlignment(align, Alignment::Start);
  const double free = std::max(length - width, 0.0);
  AddLine(line.Start, line.TextEnd,
          indent + AlignedOffset(along, flow_.IsReversedAlongLines(), free), v, width);
}

// Adds the characters from start to end so that they fill the width from u on.
void COrientedPlacer::AddLine(std::size_t start, std::size_t end, double u, double v,
                              double width) {
  if (flow_.isStacked) {
    const std::size_t count = platform::CountCharacters(text_.substr(start, end - start));
    const double free = width - static_cast<double>(count) * font_.TextHeight();
    return AddCharacters(start, end, u, v, count > 1 ? free / static_cast<double>(count - 1) : 0);
  }
  const auto text = text_.substr(start, end - start);
  const double spacing = breaker_.Rules().CharacterSpacing;
  const double free = width - MeasurePart(text), gaps = static_cast<double>(CountGaps(text));
  if (free <= 0) return AddPart(text, u, v, width);
  StretchLine(
      text, gaps > 0 ? free / gaps : 0, spacing,
      [&](std::u16string_view part) { return MeasurePart(part); },
      [&](std::u16string_view part, double x, double partWidth) {
        AddPart(part, u + x, v, partWidth);
      });
}

double COrientedPlacer::MeasurePart(std::u16string_view text) const {
  const auto characters = static_cast<double>(platform::CountCharacters(text));
  return font_.MeasureLine(text) + breaker_.Rules().CharacterSpacing * (characters - 1);
}

void COrientedPlacer::AddPart(std::u16string_view text, double u, double v, double width) {
  CTextLine line{text, 0, 0, width, font_.WidthRatio(), flow_.angle};
  // A turned line hangs from its first character's top left, an upright one grows downwards.
  if (flow_.hasRows) {
    line.X = flow_.isLeftward ? rect_.right - u : rect_.left + u;
    line.Y = flow_.isUpward ? rect_.bottom - v - (flow_.angle == 0 ? font_.TextHeight() : 0)
                            : rect_.top + v;
  } else {
    line.X = flow_.isLeftward ? rect_.right - v : rect_.left + v;
    line.Y = flow_.isUpward ? rect_.bottom - u : rect_.top + u;
  }
  placed_.Lines.push_back(line);
}

// Puts each character into the middle of its own square.
void COrientedPlacer::AddCharacters(std::size_t start, std::size_t end, double u, double v,
                                    double gap) {
  const double side = font_.TextHeight();
  for (std::size_t next = start; next < end; u += side + gap) {
    const std::size_t character = next;
    const double width = font_.MeasureChar(platform::NextCharacter(text_, next));
    const double margin = std::floor((side - width) / 2);
    CTextLine line{
        text_.substr(character, next - character), 0, 0, width, font_.WidthRatio(), flow_.angle};
    const double along = std::floor(u);
    if (flow_.hasRows) {
      line.X = rect_.left + along;
      line.Y = rect_.bottom - v - margin;
    } else {
      line.X = (flow_.isLeftward ? rect_.right - v - side : rect_.left + v) + margin;
      line.Y = flow_.isUpward ? rect_.bottom - along - side : rect_.top + along;
    }
    placed_.Lines.push_back(line);
  }
}

// How much room the lines take. A length of 0 leaves them as long as their paragraphs.
struct LinesExtent {
  double longest = 0, across = 0;
  std::int32_t Along() const { return WholePixels(longest + 1); }
  std::int32_t Across() const { return WholePixels(across) + 1; }
};

LinesExtent MeasureLines(std::u16string_view text, double length, const CTextFormatData& format,
                         const Font* font) {
  const CMeasureFont measure(font, format.FontWidthRatio);
  CLineBreaker breaker(WithoutColorTag(text), measure, RulesOf(format, length));
  if (Flow(format.TextOrientation).isStacked) breaker.SetAdvance(measure.TextHeight());
  const LineSteps steps(format, measure.TextHeight());
  LinesExtent extent;
  double v = 0;
  for (CLineRecord line; breaker.Next(line); v += steps.After(line)) {
    extent.across = v + measure.TextHeight();
    extent.longest = std::max(extent.longest, breaker.WidthWithIndent(line));
  }
  return extent;
}

}  // namespace

CPlacedText PlaceOrientedText(std::u16string_view text, const Rect& rect,
                              const CTextFormatData& format, const Font* font) {
  return COrientedPlacer(text, rect, format, font).Place();
}

Size CalcOrientedTextSize(std::u16string_view text, Size box, const CTextFormatData& format,
                          const Font* font) {
  const Flow flow(format.TextOrientation);
  const double length = format.WordWrap ? flow.LengthAlongLines(box) : 0;
  const LinesExtent extent = MeasureLines(text, length, format, font);
  const std::int32_t along = length > 0 ? WholePixels(length) : extent.Along();
  return flow.hasRows ? Size{along, extent.Across()} : Size{extent.Across(), along};
}

Size CalcGrowingOrientedTextSize(std::u16string_view text, Size box, const CTextFormatData& format,
                                 const Font* font) {
  if (Flow(format.TextOrientation).hasRows || !format.WordWrap || box.height <= 0)
    return CalcOrientedTextSize(text, {box.width, 0}, format, font);
  const auto measure = [&](std::int32_t height) {
    return MeasureLines(text, height, format, font);
  };
  // A last pixel is not worth a longer column.
  const auto fits = [&](std::int32_t height) { return measure(height).Across() <= box.width + 2; };
  const std::int32_t longest = measure(0).Along();
  if (longest <= box.height || !fits(longest)) return {measure(longest).Across(), longest};
  if (fits(box.height)) return {box.width, std::min(measure(box.height).Along(), box.height)};
  std::int32_t low = box.height, high = longest;  // The columns fit with the second, not the first.
  while (high - low > 1) {
    const std::int32_t middle = low + (high - low) / 2;
    (fits(middle) ? high : low) = middle;
  }
  return {measure(high).Across(), high};
}

}  // namespace ZRReuse
