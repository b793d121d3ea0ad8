/*
 * Breaks marked-up text into lines and turns them into pieces and rules with fixed places. A
 * layout first measures the characters of all runs, then BreakLines takes lines from the breaker
 * while there is room, and Place aligns them and places each run's part. The other functions at
 * the end stop after the breaking and ask for lines, height, width or the fitting length.
 * Positions count in the characters of the parsed text, and SourceEnd leads back to the source.
 */
#include "Reuse/Draw/MarkupLayout.h"

#include <limits>

#include "Reuse/Draw/LinePlacing.h"
#include "Reuse/Draw/LineStretching.h"

namespace ZRReuse {
namespace {

using Kind = enum CMarkupRun::Kind;

constexpr double kUnlimitedHeight = std::numeric_limits<double>::infinity();
constexpr double kEdge = 1.001;  // A line may not touch the edge.
// A line is still drawn when so much of its height has room.
constexpr double kVisiblePart = 0.8;

// Templates were made for lines of this height, whatever the font's own measures are.
double LineHeightOf(const Font* font) { return font->Description().Points() * 1.25 + 1; }

// One layout serves one pass: BreakLines uses up the breaker's lines, and Place calls it itself
// and moves the result out. It refers to the text and the source's format, which must both outlive
// it.
class CMarkupLayout {
 public:
  CMarkupLayout(const CMarkupText& text, const CMarkupTextSource& source, std::int32_t width,
                const Font* font);

  // Adds lines as long as the needed part of their height has room. It answers false when lines are
  // left over.
  bool BreakLines(double room, double neededPart);

  CPlacedMarkup Place(const Rect& rect, bool lastEndsParagraph);
  std::vector<CLineRecord> Lines() const { return {lines_.begin(), lines_.end()}; }
  std::int32_t Height() const;
  double Width() const;
  // Without lines nothing has been started, which counts as the end of a paragraph.
  bool EndsParagraph() const { return lines_.empty() || lines_.back().LastInParagraph; }
  // Answers the position in the source at which the text goes on behind the lines.
  std::size_t SourceEnd() const { return text_.SourceBehind(nextStart_); }

 private:
  struct Line : CLineRecord {
    double y = 0, height = 0;
    std::int32_t ascent = 0;  // It is the ascent of the line's largest font.
  };
  struct LineGaps {
    double LineWidth;     // The line is so wide with them.
    double Every;         // This stands between any two characters.
    double Widening = 0;  // It is added where a stretched line gets wider (LineStretching.h).
  };

  void MeasureCharacters();
  double OverhangOf(const CMarkupRun& run) const;
  std::vector<CMarkupRun>::const_iterator FirstRunOf(const Line& line) const;
  void MeasureHeight(Line& line) const;
  void PlaceLine(const Line& line, const Rect& rect, double top);
  LineGaps FindGaps(const Line& line, double room) const;
  template <class Visit>
  void ForEachRunOf(const Line& line, const Visit& visit) const;
  void PlaceRun(const CMarkupRun& run, std::u16string_view text, double x, double y, double width,
                const Line& line);
  void AddRules(const CMarkupStyle& style, double left, double right, double edge, double y,
                const Line& line);

  // Members are initialised in this order, and later ones need earlier ones: the steps need the
  // format and the line height, and the breaker needs the width and the start.
  const CMarkupText& text_;
  const CTextFormatData& format_;
  const std::int32_t width_;
  const std::size_t start_;
  const double lineHeight_;
  const LineSteps steps_;
  // It has an entry for each UTF-16 unit of the whole text, also before start_. The second half of
  // a surrogate pair keeps 0.
  std::vector<float> advances_;
  CLineBreaker breaker_;
  std::vector<Line> lines_;
  // Here begins the first line that found no room, or it is the text's end.
  std::size_t nextStart_ = 0;
  double nextY_ = 0;
  CPlacedMarkup placed_;
};

CLineRules RulesOf(const CMarkupText& text, const CTextFormatData& format, std::int32_t width,
                   std::size_t start) {
  CLineRules rules = LineRulesOf(format, width - kEdge);
  // Markup wraps whatever the format's WordWrap says.
  rules.Wrap = true;
  // A text that starts behind a line break, or at the very beginning, starts a paragraph. One that
  // goes on in the middle of a paragraph doesn't, so its first line isn't taken for a paragraph's
  // first.
  const char16_t before = start > 0 ? text.Characters()[start - 1] : u'\n';
  rules.FirstStartsParagraph = before == u'\n' || before == u'\r';
  return rules;
}

CMarkupLayout::CMarkupLayout(const CMarkupText& text, const CMarkupTextSource& source,
                             std::int32_t width, const Font* font)
    : text_(text),
      format_(source.Format),
      width_(width),
      start_(text.CharacterAt(source.Start)),
      lineHeight_(LineHeightOf(font)),
      steps_(format_, lineHeight_),
      breaker_(text.Characters().substr(start_), CMeasureFont(font),
               RulesOf(text, format_, width, start_)) {
  MeasureCharacters();
  // The breaker's text begins at start_, so its widths must begin there too. They have to be
  // measured before.
  breaker_.SetAdvances(advances_.data() + start_);
}

void CMarkupLayout::MeasureCharacters() {
  const auto characters = text_.Characters();
  advances_.resize(characters.size());
  for (const CMarkupRun& run : text_.Runs()) {
    if (run.Kind != Kind::Text) {
      // An icon or a picture stands for one character of the text, which gets its whole width.
      advances_[run.Start] = run.Kind == Kind::Icon ? std::trunc(lineHeight_) : run.Size.width;
      continue;
    }
    const CMeasureFont font(run.Style.Font, format_.FontWidthRatio);
    std::size_t last = run.Start;
    for (std::size_t next = run.Start; next < run.End;) {
      last = next;
      advances_[last] =
          static_cast<float>(font.MeasureChar(platform::NextCharacter(characters, next)));
    }
    // The overhang goes to the run's last character, so the breaker counts it when it fills a
    // line.
    advances_[last] += static_cast<float>(OverhangOf(run));
  }
}

// Leaning letters need room before upright ones.
double CMarkupLayout::OverhangOf(const CMarkupRun& run) const {
  const auto leans = [](const CMarkupRun& each) { return each.Style.Font->Description().italic; };
  // The next run is found by address, so the run must be the element of the text's own list and
  // not a copy.
  if (!leans(run) || &run == &text_.Runs().back() || leans((&run)[1])) return 0;
  return std::max(lineHeight_ / 8, 2.0);
}

bool CMarkupLayout::BreakLines(double room, double neededPart) {
  for (Line line; breaker_.Next(line);) {
    // The breaker counts from start_, and everything else here from the beginning of the text.
    line.Start += start_;
    line.End += start_;
    line.TextEnd += start_;
    // This is set before the room is tested, so that a line which is refused is the one to go on
    // with.
    nextStart_ = line.Start;
    if (line.Start == text_.Characters().size()) break;  // A break at the very end opens no line.
    MeasureHeight(line);
    // With lines of 16 pixels and a needed part of 0.8, a third line at 32 needs a room of 44.8.
    if (nextY_ + line.height * neededPart > room) return false;
    line.y = nextY_;
    // A line with larger letters pushes the next one down by what it is higher than usual. If 16
    // is usual and there is no spacing, a line of 21 makes a step of 21.
    nextY_ += steps_.After(line) + line.height - lineHeight_;
    lines_.push_back(line);
  }
  nextStart_ = text_.Characters().size();
  return true;
}

std::vector<CMarkupRun>::const_iterator CMarkupLayout::FirstRunOf(const Line& line) const {
  // A run that ends where the line starts is not on it. If runs end at 5, 12 and 20, a line from
  // 12 begins with the third. The runs must be in order for this search.
  return std::ranges::upper_bound(text_.Runs(), line.Start, {}, &CMarkupRun::End);
}

void CMarkupLayout::MeasureHeight(Line& line) const {
  // BreakLines reuses one record for its lines, so both values must start anew.
  line.height = lineHeight_;
  line.ascent = 0;
  for (auto run = FirstRunOf(line); run != text_.Runs().end() && run->Start < line.TextEnd; ++run) {
    // Icons and pictures don't make a line higher.
    if (run->Kind != Kind::Text) continue;
    line.height = std::max(line.height, LineHeightOf(run->Style.LineFont));
    line.ascent = std::max(line.ascent, run->Style.LineFont->Ascent());
  }
}

std::int32_t CMarkupLayout::Height() const {
  if (lines_.empty()) return 0;
  const Line& last = lines_.back();
  // Spacing counts below the last line too, but a negative one takes nothing away. Two lines of 16
  // with a spacing of 4 end at 36, which gives 40 and the extra pixel, so 41.
  return WholePixels(last.y + last.height + std::max(steps_.line - lineHeight_, 0.0)) + 1;
}

double CMarkupLayout::Width() const {
  double widest = 0;
  for (const Line& line : lines_) widest = std::max(widest, breaker_.WidthWithIndent(line));
  return widest;
}

CPlacedMarkup CMarkupLayout::Place(const Rect& rect, bool lastEndsParagraph) {
  const bool complete = BreakLines(rect.Height(), kVisiblePart);
  // If the paragraph goes on elsewhere, its last line here is not its end, and may be stretched
  // like the lines above it.
  if (!lines_.empty() && complete && !lastEndsParagraph) lines_.back().LastInParagraph = false;
  const std::int32_t free = rect.Height() - Height();
  double top = rect.top;
  // A text with lines left over starts at the top, whatever its alignment.
  if (complete && free > 0 && !(format_.TextAlign & kAlignTop))
    top += format_.TextAlign & kAlignMiddle ? free / 2 : free;
  for (const Line& line : lines_) PlaceLine(line, rect, top);
  return std::move(placed_);
}

void CMarkupLayout::PlaceLine(const Line& line, const Rect& rect, double top) {
  if (line.TextEnd == line.Start) return;
  const double indent = FirstIndentOf(line, format_), room = width_ - indent;
  const LineGaps gaps = FindGaps(line, room);
  double x = AlignedLeft(format_.TextAlign, rect.left + indent, room, gaps.LineWidth);
  const double y = std::trunc(top + line.y);
  ForEachRunOf(line, [&](const CMarkupRun& run, std::u16string_view text) {
    const auto measure = [&](std::u16string_view part) {
      // The spacing stands between characters, not behind the last, so the sum starts one spacing
      // short. Three characters of 10 with a spacing of 2 are 34 wide.
      double width = -gaps.Every;
      for (std::size_t position = 0; position < part.size();) {
        // The pointers give the index into the widths, so each part must be a view of the text's
        // own characters.
        width += advances_[part.data() - text_.Characters().data() + position] + gaps.Every;
        platform::NextCharacter(part, position);
      }
      return width;
    };
    const auto place = [&](std::u16string_view part, double left, double width) {
      PlaceRun(run, part, x + left, y, width, line);
    };
    double width = measure(text);
    if (gaps.Widening > 0) {
      width = StretchLine(text, gaps.Widening, gaps.Every, measure, place);
    } else {
      place(text, 0, width);
    }
    const bool isLast = text.data() + text.size() == text_.Characters().data() + line.TextEnd;
    // A rule also covers the spacing up to the next run, so that underlined runs join without a
    // break. Behind the line's last character there is none to cover.
    AddRules(run.Style, x, x + width + (isLast ? 0 : gaps.Every), rect.right, y, line);
    x += width + gaps.Every;
  });
}

CMarkupLayout::LineGaps CMarkupLayout::FindGaps(const Line& line, double room) const {
  LineGaps gaps{line.Width, breaker_.Rules().CharacterSpacing};
  const double free = room - line.Width;
  // Whatever the alignment, it places only the last line of a paragraph.
  const bool stretches = free > 0 && FillsWidth(line, format_.TextAlign | kAlignLeft);
  // A line that is too wide goes on from here as well, and has its characters moved together.
  if (room < 1 || (free >= 0 && !stretches)) return gaps;
  std::size_t count = 0;
  if (stretches) {
    // Gaps are counted run by run because PlaceLine stretches run by run. Counted over the whole
    // line, Chinese characters in two runs would have a gap between them that never gets wider.
    ForEachRunOf(line,
                 [&](const CMarkupRun&, std::u16string_view text) { count += CountGaps(text); });
  } else {
    count = platform::CountCharacters(
                text_.Characters().substr(line.Start, line.TextEnd - line.Start)) -
            1;
  }
  // A single character, or a stretched line without blanks and neighbouring Chinese characters,
  // has no gap to change.
  if (count == 0) return gaps;
  // The free width is negative for a line that is too wide: 11 characters of 110 pixels in a room
  // of 100 lose 1 pixel at each of their 10 gaps.
  gaps.LineWidth = room;
  (stretches ? gaps.Widening : gaps.Every) += free / static_cast<double>(count);
  return gaps;
}

// The text is the part of the run that stands on the line.
template <class Visit>
void CMarkupLayout::ForEachRunOf(const Line& line, const Visit& visit) const {
  for (auto run = FirstRunOf(line); run != text_.Runs().end() && run->Start < line.TextEnd; ++run) {
    // Runs may reach over several lines, so each is cut to this one: of a run from 5 to 20, a line
    // from 10 to 15 gets 10 to 15.
    const std::size_t start = std::max(run->Start, line.Start);
    visit(*run, text_.Characters().substr(start, std::min(run->End, line.TextEnd) - start));
  }
}

void CMarkupLayout::PlaceRun(const CMarkupRun& run, std::u16string_view text, double x, double y,
                             double width, const Line& line) {
  const auto left = WholePixels(x);
  // The piece points to the run, so the parsed text must live as long as the pieces are used.
  CMarkupPiece piece{&run, {}, {}};
  if (run.Kind == Kind::Text) {
    const CMarkupStyle& style = run.Style;
    // Letters of all sizes share a baseline.
    y += line.ascent - style.LineFont->Ascent();
    if (style.Subscript) y += std::trunc(LineHeightOf(style.LineFont) / 2);
    const bool endsRun = text.data() + text.size() == text_.Characters().data() + run.End;
    // The overhang is empty room behind leaning letters. Left in the width, it would count as room
    // for the letters themselves.
    if (endsRun) width -= OverhangOf(run);
    piece.Line = {text, x, y, width, CMeasureFont(style.Font, format_.FontWidthRatio).WidthRatio()};
  } else if (run.Kind == Kind::Picture) {
    // A picture stands on the line and may rise above it.
    const auto bottom = static_cast<std::int32_t>(y + line.height);
    piece.Box = {left, bottom - run.Size.height, left + run.Size.width, bottom};
  } else {
    const auto bottom = static_cast<std::int32_t>(y + line.height);
    // The icon stays smaller than the width it was given. At 12 points a line is 16 high, so the
    // side is 14, with a pixel free at the left and one at the right.
    const auto side = static_cast<std::int32_t>(lineHeight_ - 1.5);
    piece.Box = {left + 1, bottom - side, left + 1 + side, bottom};
  }
  placed_.Pieces.push_back(piece);
}

void CMarkupLayout::AddRules(const CMarkupStyle& style, double left, double right, double edge,
                             double y, const Line& line) {
  const auto add = [&](double ruleY, double end) {
    placed_.Rules.push_back({static_cast<std::int32_t>(ruleY), WholePixels(left),
                             WholePixels(std::ceil(end)), style.Color});
  };
  // Underlines stand below the whole line, so runs of different sizes share one. Where a style
  // asks for both kinds, the one to the edge wins.
  if (style.Underline || style.UnderlineToEdge)
    add(y + line.height, style.UnderlineToEdge ? edge : right);
  // The strike goes through the middle of the run's own letters, so it starts from their top and
  // not from the line's.
  const double top = y + line.ascent - style.LineFont->Ascent();
  if (style.Strikeout) add(top + LineHeightOf(style.LineFont) / 2, right);
}

}  // namespace

CPlacedMarkup PlaceMarkupText(const CMarkupText& text, const CMarkupTextSource& source,
                              const Rect& rect, const Font* font, bool lastEndsParagraph) {
  return CMarkupLayout(text, source, rect.Width(), platform::FontOrDefault(font))
      .Place(rect, lastEndsParagraph);
}

std::vector<CLineRecord> ShownMarkupLines(const CMarkupTextSource& source, Size box,
                                          const Font* font) {
  const CMarkupText text(source.Text, font);
  CMarkupLayout layout(text, source, box.width, platform::FontOrDefault(font));
  // This is the same part that Place asks for, so these are the lines it would draw in such a box.
  layout.BreakLines(box.height, kVisiblePart);
  return layout.Lines();
}

std::int32_t CalcMarkupTextHeight(const CMarkupTextSource& source, std::int32_t width,
                                  const Font* font) {
  const CMarkupText text(source.Text, font);
  CMarkupLayout layout(text, source, width, platform::FontOrDefault(font));
  layout.BreakLines(kUnlimitedHeight, 1);
  return layout.Height();
}

double MarkupLineWidth(const CMarkupTextSource& source, const Font* font) {
  // No line is this wide in practice, so lines end at the text's own breaks.
  constexpr std::int32_t kUnlimited = 1 << 30;
  const CMarkupText text(source.Text, font);
  CMarkupLayout layout(text, source, kUnlimited, platform::FontOrDefault(font));
  layout.BreakLines(kUnlimitedHeight, 1);
  return layout.Width();
}

std::int32_t CalcMarkupTextWidth(const CMarkupTextSource& source, const Font* font) {
  // The breaker gets the width less the edge, so the edge is added here. A line of 99.2 needs 101
  // pixels, of which 99.999 are left for it.
  return WholePixels(std::ceil(MarkupLineWidth(source, font) + kEdge));
}

CTextFit CalcMarkupTextFit(const CMarkupTextSource& source, Size box, const Font* font) {
  const CMarkupText text(source.Text, font);
  CMarkupLayout layout(text, source, box.width, platform::FontOrDefault(font));
  // A line must fit with its full height here, while drawing is content with 0.8 of it.
  if (layout.BreakLines(box.height, 1))
    return {source.Text.size() - source.Start, true, true, layout.Height()};
  // The end may not lie before the start, as the unsigned difference would become huge.
  const std::size_t end = std::max(layout.SourceEnd(), source.Start);
  return {end - source.Start, false, layout.EndsParagraph(), box.height};
}

}  // namespace ZRReuse
