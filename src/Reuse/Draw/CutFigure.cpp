#include "Reuse/Draw/CutFigure.h"

#include <algorithm>
#include <limits>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/FigureText.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Numbers/Currency.h"
#include "Reuse/Text/SplitText.h"

namespace ZRReuse {

bool ShowsAllLines(std::u16string_view text, Size box, const CTextFormatData& format,
                   const Font* font) {
  text = text.substr(0, text.find_last_not_of(u" \t\r\n") + 1);
  if (text.empty()) return true;
  const Rect rect{0, 0, box.width, box.height};
  const auto lines = IsPlainFormat(format) ? PlacePlainText(text, rect, format, font).Lines
                                           : PlaceFormattedText(text, rect, format, font).Lines;
  return !lines.empty() && lines.back().Text.end() == text.end();
}

namespace {

// Upright texts and those with tags have other ways to fit, and the reader sees an ellipsis.
bool MayCutUnseen(const CMarkupTextSource& source) {
  const CTextFormatData& format = source.Format;
  const bool hasTags = format.HtmlTags && source.Text.find_first_of(u"<&") != source.Text.npos;
  return !format.EndEllipsis && !hasTags && format.TextOrientation == zrtoDefault &&
         format.TextAngle == 0;
}

// Most texts need no measuring: they have too many letters, or are too short although no character
// is wider than its font is high. The signs from + to 9 are no wider than a 0.
bool MayBeCutFigure(std::u16string_view text, std::int32_t width, const Font* font) {
  constexpr char16_t kLastBeforeIdeographs = 0x4DFF;
  std::int64_t letters = 0, narrow = 0;
  for (const char16_t c : text) {
    letters += c >= u'A' && c <= kLastBeforeIdeographs;
    narrow += c >= u'+' && c <= u'9';
  }
  if (2 * letters > std::ssize(text)) return false;
  return narrow * font->CharacterWidth(u'0') + (std::ssize(text) - narrow) * font->EmPixels() >
         width;
}

// Answers what must be seen of a figure that the box would cut, or of a text whose characters it
// would spread too closely, and an empty text for any other.
std::u16string_view FindCutFigure(const CMarkupTextSource& source, Size box, const Font* font) {
  const CTextFormatData& format = source.Format;
  if (!MayCutUnseen(source)) return {};
  const std::int32_t width = box.width - format.FirstCharIndent;
  const bool isWidened = format.FontWidthRatio > 1 || format.CharacterSpacing > 0;
  const bool isSpread = format.TextAlign & kAlignJustify && !format.WordWrap;
  if (!isWidened && !isSpread && !MayBeCutFigure(source.Text, width, font)) return {};
  // A hidden column may hold a number for a script. Nobody takes for a figure what it shows.
  if (2 * width < font->CharacterWidth(u'0')) return {};
  const CMeasureFont measure(font, format.FontWidthRatio);
  // One pixel too much cuts nothing, for digits have blank edges. Where tags are read, it would
  // part the figure.
  const std::int32_t tolerance = format.HtmlTags ? 0 : 1;
  const auto fits = [&](std::u16string_view text) {
    const double gaps = static_cast<double>(text.size()) - 1;
    return measure.MeasureLine(text) + gaps * format.CharacterSpacing <= width + tolerance;
  };

  auto text = WithoutColorTag(source.Text);
  text = text.substr(0, text.find_last_not_of(u" \t") + 1);
  if (isSpread) return std::ranges::all_of(SplitLines(text), fits) ? std::u16string_view() : text;
  if (fits(text) || !IsFigure(text)) return {};
  if (!(format.TextAlign & (kAlignRight | kAlignCenter))) {
    text = WithoutTime(text);
    if (fits(text)) return {};
  }
  return format.WordWrap && ShowsAllLines(text, box, format, font) ? std::u16string_view() : text;
}

// Letters of less than this part of their size are too small for a list.
constexpr double kSmallestInList = 0.4;

void ShrinkList(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                CMarkupTextSource& source, Size box, const Font* font) {
  if (!source.Format.WordWrap) box.height = std::numeric_limits<std::int32_t>::max();
  const CY smallest = DoubleToCy(kSmallestInList * font->Description().Points());
  const Size size = MeasureTextIn(box, source, font->WithSize(smallest));
  if (size.width > box.width || size.height > box.height) {
    source.Format.EndEllipsis = 1;
    return;
  }
  auto found = CalcShrinkFontSize(source, box, font);
  // The search answers whole points, which may be fewer.
  if (found && found->Size && found->Size->units < smallest.units)
    found = CShrunkFont{smallest, source.Format.FontWidthRatio};
  shrunk.emplace(device, source, found);
}

}  // namespace

void ShrinkCutFigure(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                     CMarkupTextSource& source, Size box) {
  // The cells of a file hold the whole text.
  if (device.GetDeviceKind() == DeviceKind::CellExport) return;
  const Font* const font = device.CurrentFont();
  const auto figure = FindCutFigure(source, box, font);
  if (figure.empty()) return;
  source.Format.HtmlTags = 0;  // The text has none.
  if (IsLongList(figure)) return ShrinkList(shrunk, device, source, box, font);
  source.Format.WordWrap = 0;
  if (IsPlainFormat(source.Format)) {
    shrunk.emplace(device, source, ShrinkLine(figure, box.width, font));
  } else {
    const ScopedValue shown(source.Text, figure);
    shrunk.emplace(device, source, Size{box.width, std::numeric_limits<std::int32_t>::max()}, font);
  }
  // Of a time that is left out, the first digit would still stand behind the date.
  source.Text.remove_suffix(source.Text.data() + source.Text.size() - figure.data() -
                            figure.size());
}

}  // namespace ZRReuse
