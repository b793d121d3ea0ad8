/*
 * Fits text by trying narrower characters and smaller fonts and measuring each attempt.
 * CShrinkSearch works on its own copy of the source, and a trial leaves its ratio or font behind,
 * so the order of trials in Run matters. ShrinkLine calculates its result from a few measurements
 * instead, and FindLargestLetters offers candidates to its caller from large to small.
 */
#include "Reuse/Draw/ShrinkToFit.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/CTextRules.h"
#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Numbers/Currency.h"

namespace ZRReuse {
namespace {

class CShrinkSearch {
 public:
  CShrinkSearch(CMarkupTextSource source, Size box, const Font* font)
      : source_(std::move(source)),
        format_(source_.Format),
        box_(box),
        font_(font),
        usualRatio_(CMeasureFont(font, format_.FontWidthRatio).WidthRatio()) {}

  std::optional<CShrunkFont> Run();

 private:
  Size Measure() const { return MeasureTextIn(box_, source_, font_); }
  bool Fits() const {
    const Size size = Measure();
    return size.width <= box_.width && size.height <= box_.height;
  }
  bool FitsAtRatio(double ratio) {
    format_.FontWidthRatio = ratio;
    return Fits();
  }
  // The tried font stays selected afterwards, and later ratio trials measure with it.
  bool FitsAtPoints(double points) {
    font_ = font_->WithSize(DoubleToCy(points));
    return Fits();
  }

  CMarkupTextSource source_;
  // Refers into source_, so that a new ratio reaches the next Measure. It must stay declared after
  // source_, and a copied object would still point at the old one's source.
  CTextFormatData& format_;
  const Size box_;
  const Font* font_;
  const double usualRatio_;
};

// Searches the range by halving it. The value ends near the largest one that fits.
template <class Fits>
void SearchLargest(double& value, double low, double high, double step, const Fits& fits) {
  // The step moves a bound past the value just tried, which ends the loop. From 0 to 10 with step
  // 0.5 and a true limit of 7, it tries 5, 7.75, 6.375 and 7.0625, and answers 6.375.
  double previous;
  bool fitted;
  do {
    previous = value;
    value = (low + high) / 2;
    fitted = fits(value);
    (fitted ? low : high) = fitted ? value + step : value - step;
  } while (high > low);
  // The last value was too large. With a step of 0.02, low - 0.02 is the last value that fitted;
  // with a larger step it may lie a little above that.
  if (!fitted) value = std::min(previous, low - 0.02);
}

// The text gets a little narrower than measured, so that no device cuts the text.
double SafeRatio(double ratio) { return std::trunc((ratio - 0.05) * 100) / 100; }

// Steps keep the figures of a column alike. Large fonts need a little more room.
double RatioInSteps(double ratio, double points) {
  // A ratio of 0.87 at 12 points becomes 0.8, then 0.788, and SafeRatio makes it 0.73.
  return SafeRatio(std::trunc(ratio * 10) / 10 - points / 1000);
}

// Answers the width ratio at which the line is as wide as its box.
double RatioOfLine(CMarkupTextSource line, std::int32_t width, const Font* font) {
  const auto widthAt = [&](double ratio) {
    line.Format.FontWidthRatio = ratio;
    return line.Format.HtmlTags ? MarkupLineWidth(line, font)
                                : CalcFormattedTextSize(line.Text, width, line.Format, font).width;
  };
  const double usual = widthAt(1);
  // Without markup the whole width is taken to scale: a line of 125 in a width of 100 gives 0.8.
  // The lower bound of 1 prevents a division by zero.
  if (!line.Format.HtmlTags) return width / std::max(usual, 1.0);
  // Pictures and the space between letters don't get narrower.
  const double letters = 2 * (usual - widthAt(0.5)), others = usual - letters;
  // If a line takes 130 at ratio 1 and 80 at ratio 0.5, its letters take 100 and the rest 30, so a
  // width of 100 gives 0.7. The bounds keep the result above zero even when the rest alone fills
  // the width.
  return std::max(width - others, 1.0) / std::max(letters, 1.0);
}

std::optional<CShrunkFont> CShrinkSearch::Run() {
  const Size size = Measure();
  const bool isTooWide = size.width > box_.width;
  if (!isTooWide && size.height <= box_.height) return std::nullopt;

  const bool canNarrow = format_.TextOrientation == zrtoDefault;
  const double narrowest = TextRules().ShrinkFontMinWidthRatio,
               points = font_->Description().Points();
  const double low = std::min(0.4, 0.4 * usualRatio_);
  const auto fitsAtRatio = [&](double ratio) { return FitsAtRatio(ratio); };

  double ratio = std::min(1.0, usualRatio_);
  if (isTooWide && canNarrow) {
    // One trial at the narrowest permitted ratio tells whether narrowing alone is enough, before
    // any search is made.
    if (FitsAtRatio(narrowest)) {
      SearchLargest(ratio, low, ratio, 0.02, fitsAtRatio);
      return CShrunkFont{{}, RatioInSteps(ratio, points)};
    }
    // The size search below measures at this ratio, so it has to be in the format by then.
    ratio = std::min(usualRatio_, narrowest);
    format_.FontWidthRatio = ratio;
  }

  double smaller = low;
  SearchLargest(smaller, 0, points, 0.5, [&](double value) { return FitsAtPoints(value); });

  // The smaller font may leave room for wider characters.
  if (usualRatio_ > ratio) {
    // The last size tried need not be the one found, so it is selected again before ratios are
    // tried with it.
    FitsAtPoints(smaller);
    if (FitsAtRatio(usualRatio_)) {
      ratio = usualRatio_;
    } else if (canNarrow) {
      SearchLargest(ratio, ratio, usualRatio_, 0.01, fitsAtRatio);
    }
  }
  // This ratio must be set before the loop below, which measures whole sizes with it.
  format_.FontWidthRatio = SafeRatio(ratio);
  auto wholePoints = static_cast<std::int64_t>(smaller);
  // The search may have ended just above the largest size that fits.
  while (wholePoints > 1 && !FitsAtPoints(static_cast<double>(wholePoints))) --wholePoints;
  // CY counts ten-thousandths, so 8 points are 80000.
  return CShrunkFont{wholePoints > 0 ? std::optional(CY{wholePoints * 10000}) : std::nullopt,
                     format_.FontWidthRatio};
}

}  // namespace

CShrunkFont ShrinkLine(const CMarkupTextSource& line, std::int32_t width, const Font* font) {
  const auto ratioIn = [&](const Font* sized) { return RatioOfLine(line, width, sized); };
  const double narrowest = TextRules().ShrinkFontMinWidthRatio,
               points = font->Description().Points(), ratio = std::min(ratioIn(font), 1.0);
  if (ratio >= narrowest) return {{}, RatioInSteps(ratio, points)};
  // At 12 points, a needed ratio of 0.5 and a narrowest one of 0.8 give 7.5, which is cut to 7
  // points.
  const auto wholePoints = static_cast<std::int64_t>(points * ratio / narrowest);
  const CY size{std::max<std::int64_t>(wholePoints, 1) * 10000};
  // Rounding the size down leaves some room, so the line is measured again at the new size.
  return {size, SafeRatio(std::min(ratioIn(font->WithSize(size)), narrowest))};
}

std::optional<CShrunkFont> FindLargestLetters(
    const Font* font, double usualRatio, double smallestPart,
    const std::function<bool(const CShrunkFont&)>& willDo) {
  const double points = font->Description().Points();
  // Whole tenths are counted so that no rounding error builds up. At 12 points the first candidate
  // is 0.93, not 1, because of the margins in RatioInSteps.
  for (int tenths = 10; tenths >= 10 * TextRules().ShrinkFontMinWidthRatio; --tenths) {
    const CShrunkFont narrower{{}, RatioInSteps(tenths / 10.0, points)};
    if (narrower.WidthRatio < usualRatio && willDo(narrower)) return narrower;
  }
  // Sizes begin at the next smaller whole one: 11 for 12 points, 10 for 10.5.
  for (double size = std::ceil(points) - 1; size >= smallestPart * points; --size) {
    const CShrunkFont smaller{DoubleToCy(size), usualRatio};
    if (willDo(smaller)) return smaller;
  }
  return std::nullopt;
}

Size MeasureTextIn(Size box, const CMarkupTextSource& source, const Font* font) {
  // Markup always reports the width of its box, so CShrinkSearch never finds it too wide and goes
  // straight to smaller sizes.
  if (source.Format.HtmlTags) return {box.width, CalcMarkupTextHeight(source, box.width, font)};
  if (source.Format.TextOrientation != zrtoDefault) {
    return CalcOrientedTextSize(source.Text, box, source.Format, font);
  }
  return CalcFormattedTextSize(source.Text, box.width, source.Format, font);
}

std::optional<CShrunkFont> CalcShrinkFontSize(CMarkupTextSource source, Size box,
                                              const Font* font) {
  return CShrinkSearch(std::move(source), box, font).Run();
}

}  // namespace ZRReuse
