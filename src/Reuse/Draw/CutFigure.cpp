#include "Reuse/Draw/CutFigure.h"

#include <algorithm>
#include <limits>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/FigureText.h"
#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Draw/TextLayout.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/Model/ScopedValue.h"
#include "Reuse/Numbers/Currency.h"
#include "Reuse/Text/SplitText.h"

namespace ZRReuse {
namespace {

bool IsJustifiedLine(const CTextFormatData& format) {
  return format.TextAlign & kAlignJustify && !format.Wraps();
}

bool HasTags(const CMarkupTextSource& source) {
  return source.Format.HtmlTags && source.Text.find(u'<') != source.Text.npos;
}

// Most texts need no measuring: they have too many letters, or are too short although no character
// is wider than its font is high.
class CGlance {
 public:
  void Add(std::u16string_view text) {
    constexpr char16_t kLastBeforeIdeographs = 0x4DFF;
    all_ += std::ssize(text);
    for (const char16_t c : text) {
      letters_ += c >= u'A' && c <= kLastBeforeIdeographs;
      digits_ += c >= u',' && c <= u'9';  // The signs among them are no wider than a 0.
    }
  }

  bool HasManyLetters() const { return 2 * letters_ > all_; }
  std::int64_t LargestWidth(std::int32_t digitWidth, std::int32_t emPixels) const {
    return digits_ * digitWidth + (all_ - digits_) * emPixels;
  }

 private:
  std::int64_t all_ = 0, letters_ = 0, digits_ = 0;
};

bool MayWiden(MarkupTag tag) {
  return tag == MarkupTag::FontSize || tag == MarkupTag::FontFace || tag == MarkupTag::Picture ||
         tag == MarkupTag::Icon;
}

bool MayBeCutFigure(const CMarkupTextSource& source, std::int32_t width, const Font* font) {
  CGlance glance;
  bool mayBeLarger = source.Format.FontWidthRatio > 1 || source.Format.CharacterSpacing > 0;
  std::int32_t digitWidth = font->CharacterWidth(u'0');
  if (!HasTags(source)) {
    glance.Add(source.Text);
  } else {
    digitWidth = font->EmPixels() * 3 / 4;  // Bold ones are wider, but never so wide.
    CMarkupTagParser parser(source.Text);
    for (std::size_t start = 0; start < source.Text.size();) {
      std::size_t end = std::min(source.Text.find(u'<', start + 1), source.Text.size());
      if (parser.Parse(start)) {
        end = parser.End();
        mayBeLarger = mayBeLarger || MayWiden(parser.Tag());
      } else {
        glance.Add(source.Text.substr(start, end - start));
      }
      start = end;
    }
  }
  if (glance.HasManyLetters()) return false;
  return mayBeLarger || glance.LargestWidth(digitWidth, font->EmPixels()) >= width;
}

// Letters of less than this part of their size are too small for a list.
constexpr double kSmallestInList = 0.4;
// Letters of less than this part of their width are too narrow for a word that could wrap instead.
constexpr double kNarrowestInWord = 0.8;

// A text in its box, with the device that is to draw it.
class CCutFigure {
 public:
  CCutFigure(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
             CMarkupTextSource& source, Size box);

  // Each selects letters at which a figure is shown whole: the first where texts don't wrap, the
  // second where they do.
  void ShowInLine();
  void ShowInLines();

 private:
  bool FitsInLine(std::u16string_view line, const Font* font) const;
  std::vector<CLineRecord> LinesInBox(const Font* font) const;
  // Answers whether the lines reach the end of that part of the text, and part none of its words.
  bool ShowWhole(std::u16string_view part, const std::vector<CLineRecord>& lines) const;
  // Answers whether a text that is shown whole had better keep these lines, although they part its
  // words: they part no number, and only narrow letters would keep the words whole.
  bool ReadsBestInLines(const std::vector<CLineRecord>& lines) const;
  // A column that was made for a date shows it without its time.
  std::u16string_view NeededInLine() const;

  bool ShrinkInLines(std::u16string_view part);
  void ShrinkToLine();
  bool IsTooLongForLine() const;

  std::optional<ShrunkFontSelection>& shrunk_;
  CDrawDevice& device_;
  CMarkupTextSource& source_;
  CTextFormatData& format_;
  const Size box_;
  const Font* const font_;
  std::optional<CMarkupText> markup_;
  std::u16string_view text_;  // It is what the reader sees, without tags and blanks at the end.
};

CCutFigure::CCutFigure(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                       CMarkupTextSource& source, Size box)
    : shrunk_(shrunk),
      device_(device),
      source_(source),
      format_(source.Format),
      box_(box),
      font_(device.CurrentFont()) {
  if (format_.HtmlTags) markup_.emplace(source.Text, font_);
  text_ = markup_ ? markup_->Characters() : WithoutColorTag(source.Text);
  text_ = text_.substr(0, text_.find_last_not_of(u" \t") + 1);
}

void CCutFigure::ShowInLine() {
  const auto fits = [&](std::u16string_view line) { return FitsInLine(line, font_); };
  if (format_.EndEllipsis) return;  // The reader sees it.
  if (IsJustifiedLine(format_)) {
    if (!std::ranges::all_of(SplitLines(text_), fits)) ShrinkToLine();
    return;
  }
  const auto needed = NeededInLine();
  if (fits(needed) || !IsFigure(text_)) return;
  if (needed != text_) {
    // Of a time that is left out, the first digit would still stand behind the date.
    source_.Text = source_.Text.substr(0, needed.data() + needed.size() - source_.Text.data());
    text_ = needed;
  }
  ShrinkToLine();
}

void CCutFigure::ShowInLines() {
  if ((!markup_ && FitsInLine(text_, font_)) || !IsFigure(text_)) return;
  const auto lines = LinesInBox(font_);
  const std::size_t shown = lines.empty() ? 0 : lines.back().TextEnd;
  const bool isCut = shown < text_.size();
  const auto inLine = NeededInLine();
  // Hours without their minutes are a false time.
  const bool cutsTime = isCut && shown > inLine.size();
  const bool hasSeveral = lines.size() > 1;
  const auto needed = hasSeveral || cutsTime ? text_ : inLine;
  if (ShowWhole(needed, lines)) return;
  if (isCut && format_.EndEllipsis && !markup_) return;  // The reader sees it.
  if (!isCut && ReadsBestInLines(lines)) return;

  const bool hasRoomToWrap = hasSeveral || needed != text_ || IsLongList(text_);
  if (hasRoomToWrap && MayWrap(text_) && ShrinkInLines(needed)) return;
  // The indent and the spacing may leave no room for the letters of a single line.
  const double gaps = static_cast<double>(text_.size()) - 1,
               empty = format_.FirstCharIndent + gaps * format_.CharacterSpacing;
  if (2 * empty > box_.width) format_.FirstCharIndent = format_.CharacterSpacing = 0;
  ShrinkToLine();
}

// One pixel too much cuts nothing, for digits have blank edges.
bool CCutFigure::FitsInLine(std::u16string_view line, const Font* font) const {
  const double letters = CMeasureFont(font, format_.FontWidthRatio).MeasureLine(line),
               gaps = static_cast<double>(line.size()) - 1;
  return letters + gaps * format_.CharacterSpacing <= box_.width - format_.FirstCharIndent + 1;
}

std::vector<CLineRecord> CCutFigure::LinesInBox(const Font* font) const {
  return markup_ ? ShownMarkupLines(source_, box_, font)
                 : ShownLines(WithoutColorTag(source_.Text), box_, format_, font);
}

bool CCutFigure::ShowWhole(std::u16string_view part, const std::vector<CLineRecord>& lines) const {
  const auto startsInWord = [&](const CLineRecord& line) {
    return line.Start < part.size() && PartsWord(text_, line.Start);
  };
  return !lines.empty() && lines.back().TextEnd >= part.size() &&
         std::ranges::none_of(lines, startsInWord);
}

bool CCutFigure::ReadsBestInLines(const std::vector<CLineRecord>& lines) const {
  const auto startsInNumber = [&](const CLineRecord& line) {
    return line.Start < text_.size() && PartsNumber(text_, line.Start);
  };
  if (std::ranges::any_of(lines, startsInNumber)) return false;
  const ScopedValue ratio(format_.FontWidthRatio, kNarrowestInWord * format_.FontWidthRatio);
  return !ShowWhole(text_, LinesInBox(font_));
}

std::u16string_view CCutFigure::NeededInLine() const {
  return format_.TextAlign & (kAlignRight | kAlignCenter) ? text_ : WithoutTime(text_);
}

// Selects the largest letters at which the text wraps between its numbers.
bool CCutFigure::ShrinkInLines(std::u16string_view part) {
  const auto letters = FindLargestLetters(
      font_, format_.FontWidthRatio, kSmallestInList, [&](const CShrunkFont& tried) {
        const ScopedValue ratio(format_.FontWidthRatio, tried.WidthRatio);
        return ShowWhole(part, LinesInBox(tried.Size ? font_->WithSize(*tried.Size) : font_));
      });
  if (letters) shrunk_.emplace(device_, source_, letters);
  return letters.has_value();
}

bool CCutFigure::IsTooLongForLine() const {
  if (!IsLongList(text_)) return false;
  const CY smallest = DoubleToCy(kSmallestInList * font_->Description().Points());
  return !FitsInLine(text_, font_->WithSize(smallest));
}

void CCutFigure::ShrinkToLine() {
  if (IsTooLongForLine()) {
    if (HasTags(source_)) return;  // Only texts without tags can end in an ellipsis.
    format_.WordWrap = format_.Wraps();
    format_.HtmlTags = 0;
    format_.EndEllipsis = 1;
    return;
  }
  format_.WordWrap = 0;
  if (markup_ || IsPlainFormat(format_)) {
    shrunk_.emplace(device_, source_, ShrinkLine(source_, box_.width, font_));
  } else {
    const Size line{box_.width, std::numeric_limits<std::int32_t>::max()};
    shrunk_.emplace(device_, source_, line, font_);
  }
}

}  // namespace

void ShrinkCutFigure(std::optional<ShrunkFontSelection>& shrunk, CDrawDevice& device,
                     CMarkupTextSource& source, Size box) {
  const CTextFormatData& format = source.Format;
  // The cells of a file hold the whole text, and upright texts have other ways to fit.
  const bool isTurned = format.TextOrientation != zrtoDefault || format.TextAngle != 0;
  if (device.GetDeviceKind() == DeviceKind::CellExport || isTurned) return;

  const Font* const font = device.CurrentFont();
  if (!IsJustifiedLine(format) && !MayBeCutFigure(source, box.width - format.FirstCharIndent, font))
    return;
  // A hidden column may hold a number for a script. Nobody takes for a figure what it shows.
  if (2 * box.width < font->CharacterWidth(u'0')) return;

  CCutFigure figure(shrunk, device, source, box);
  format.Wraps() ? figure.ShowInLines() : figure.ShowInLine();
}

}  // namespace ZRReuse
