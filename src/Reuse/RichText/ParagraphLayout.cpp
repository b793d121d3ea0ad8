/*
 * Sets one paragraph as lines of placed pieces. LayOutParagraph makes a LineMaker, whose
 * constructor measures the characters, and takes lines from it until the paragraph's mark is used
 * up. For each line the tabs get their widths, CLineBreaker finds the end, the alignment shifts or
 * widens the text, and then come pieces, height and shading. These steps share advances_ and
 * next_. Tabs and justification rewrite the advances in place, so both must be done before the
 * pieces are cut.
 */
#include "Reuse/RichText/ParagraphLayout.h"

#include <algorithm>
#include <cmath>

#include "Reuse/Draw/CLineBreaker.h"
#include "Reuse/Draw/LineStretching.h"

namespace ZRReuse {

namespace {

float ExactPixels(std::int32_t twips) { return static_cast<float>(twips) / kTwipsPerPixel; }

// Superscripts and subscripts take two thirds of the size, so 120000 units become 80000.
const platform::Font* FontOf(const RichStyle& style) {
  if (style.Script == RichStyle::kBaseline) return style.Font;
  return style.Font->WithSize({style.Font->Description().size.units * 2 / 3});
}

// Tells which characters of a justified line may be widened. A low surrogate is left out, since
// its pair is one character and would otherwise get room twice.
bool TakesSpace(char16_t c) {
  return c != u'\t' && c != kPictureMark && PartKindOf(c) != PartKind::Word &&
         !platform::IsLowSurrogate(c);
}

// Hands out the lines of one paragraph in order. The members text_, right_ and advances_ are
// initialised from ones declared before them, so the order of the declarations must stay.
class LineMaker {
 public:
  LineMaker(const RichContent& content, std::size_t paragraph, std::int32_t left,
            std::int32_t right)
      : content_(content),
        format_(content.Paragraphs[paragraph].Format),
        start_(content.StartOf(paragraph)),
        text_(std::u16string_view(content.Text)
                  .substr(start_, content.Paragraphs[paragraph].End - start_)),
        origin_(static_cast<float>(left)),
        right_(std::max(
            static_cast<float>(right - left) - std::max(ExactPixels(format_.RightIndent), 0.f),
            1.f)),
        advances_(text_.size()) {
    Measure();
  }

  // The mark is used up with the last line, so even an empty paragraph gives one line.
  bool IsDone() const { return next_ == text_.size(); }

  RichLine NextLine(std::int32_t top) {
    const std::int32_t indent = format_.LeftIndent + (next_ == 0 ? format_.FirstIndent : 0);
    // However large the indent is, a tenth of the width stays free for text.
    float x = std::clamp(ExactPixels(indent), 0.f, right_ * 0.9f);
    const std::size_t first = next_;
    const CLineRecord found = Break(x);
    // The next line starts at End, but the text of this one stops at TextEnd. What lies between
    // them isn't drawn when the line is wrapped.
    const std::size_t end = first + found.TextEnd;
    next_ += found.End;
    // A line that ends with a line break counts as a last one too, so it isn't justified, and the
    // break is skipped like the mark.
    const bool isLast = text_[next_] == kParagraphMark || text_[next_] == kLineBreak;
    next_ += isLast;

    const float spare = std::max(right_ - x - static_cast<float>(found.Width), 0.f);
    if (format_.Align == RichAlign::Center) x += spare / 2;
    if (format_.Align == RichAlign::Right) x += spare;
    const bool isJustified =
        format_.Align == RichAlign::Justify && !isLast && Widen(first, end, spare);

    RichLine line{start_ + first, top, 0};
    // Underlined blanks at a paragraph's end are the line that a form leaves to be filled in.
    const std::size_t drawnEnd = isLast ? next_ - 1 : end;
    // PieceAt moves the position on. Nothing is cut that would begin a pixel or more beyond the
    // right edge.
    for (std::size_t at = first; at < drawnEnd && x < right_ + 1;) {
      line.Pieces.push_back(PieceAt(at, drawnEnd, x, isJustified));
      x += line.Pieces.back().Width;
    }
    SetHeight(line);
    Shade(line);
    return line;
  }

 private:
  const RichRun& RunAt(std::size_t at) const { return content_.Runs[content_.RunAt(start_ + at)]; }

  void Measure() {
    for (std::size_t at = 0; at < text_.size();) {
      const RichRun& run = RunAt(at);
      const platform::Font* const font = FontOf(run.Style);
      for (const std::size_t end = std::min(run.End - start_, text_.size()); at < end;) {
        // The reference is taken before NextCharacter moves on, so a surrogate pair has its
        // advance at the first half, and the second keeps its 0.
        float& advance = advances_[at];
        const char32_t character = platform::NextCharacter(text_, at);
        const bool isPicture = character == kPictureMark && run.Style.Picture;
        advance = isPicture ? std::min(ExactPixels(run.Style.PictureSize.width), right_)
                            : static_cast<float>(font->CharacterWidth(character));
      }
    }
  }

  // A tab's width depends on where it stands, so the line is walked through before it is broken.
  // The breaker gets no more than it needs, which keeps long paragraphs from taking square time.
  CLineRecord Break(float left) {
    constexpr std::size_t kLookAhead = 64;
    std::size_t at = next_;
    // The mark at the end of the text stops this walk, so it needs no check of the size.
    for (float x = left; x <= right_ + 1 && text_[at] != kParagraphMark && text_[at] != kLineBreak;
         ++at) {
      if (text_[at] == u'\t') advances_[at] = WidthOfTab(at, x);
      x += advances_[at];
    }
    // The breaker allows itself a pixel more than the width that it is given.
    CLineBreaker breaker(text_.substr(next_, at - next_ + kLookAhead), CMeasureFont(nullptr),
                         {.Width = right_ - left - 1, .Wrap = true});
    // The advances must begin at the same character as the text that the breaker was given.
    breaker.SetAdvances(&advances_[next_]);
    CLineRecord line;
    breaker.Next(line);
    return line;
  }

  // A stop less than two twips to the right of x counts as reached. Without a stop of its own or a
  // hanging indent ahead, the paragraph uses multiples of DefaultTab: with twips at 1000 and a
  // default of 720, (1 + 1) * 720 gives 1440. The search needs the Tabs in rising order.
  RichTab TabAfter(float x) const {
    const auto twips = static_cast<std::int32_t>(std::ceil(x * kTwipsPerPixel)) + 1;
    const auto own = std::ranges::upper_bound(format_.Tabs, twips, {}, &RichTab::Position);
    const bool hasOwn = own != format_.Tabs.end();
    // A hanging indent is a tab stop.
    if (format_.LeftIndent > twips && (!hasOwn || own->Position > format_.LeftIndent))
      return {format_.LeftIndent, RichAlign::Left};
    return hasOwn
               ? *own
               : RichTab{(twips / content_.DefaultTab + 1) * content_.DefaultTab, RichAlign::Left};
  }

  // Centred and right tabs give way to the text up to the next control character. With the stop at
  // 200, x at 50 and 60 pixels of text, a right tab is 90 wide and a centred one 120. Text that is
  // too long leaves the tab no width.
  float WidthOfTab(std::size_t at, float x) const {
    const RichTab tab = TabAfter(x);
    float following = 0;
    for (++at; tab.Align != RichAlign::Left && text_[at] >= u' ' && following < right_; ++at)
      following += advances_[at];
    const float stop = std::min(ExactPixels(tab.Position), right_ - 0.01f);
    return std::max(stop - x - (tab.Align == RichAlign::Center ? following / 2 : following), 0.f);
  }

  // What stands before a tab keeps its place. Answers false when there is nowhere to add room.
  bool Widen(std::size_t first, std::size_t end, float spare) {
    std::u16string_view gaps = text_.substr(first, end - first);
    // Room after the last character would keep the text from reaching the right edge.
    gaps.remove_suffix(!gaps.empty());
    // Without a tab rfind gives npos, and npos + 1 is 0, so nothing is removed.
    gaps.remove_prefix(gaps.rfind(u'\t') + 1);
    const auto count = std::ranges::count_if(gaps, TakesSpace);
    // With 30 pixels to spare and three gaps, each of them grows by 10. PieceAt then reads the
    // wider advances.
    for (const char16_t& c : gaps) {
      if (TakesSpace(c)) advances_[&c - text_.data()] += spare / static_cast<float>(count);
    }
    return count > 0;
  }

  // Cuts one piece and leaves the position behind it. In a justified line a piece also ends where
  // the kind of character changes, which keeps words, whose advances stay as they were, apart from
  // the widened characters.
  RichPiece PieceAt(std::size_t& at, std::size_t lineEnd, float x, bool isJustified) const {
    const RichRun& run = RunAt(at);
    const auto goesOn = [&](char16_t first, char16_t next) {
      if (first == u'\t' || first == kPictureMark) return false;
      if (next == u'\t' || next == kPictureMark) return false;
      return !isJustified || PartKindOf(first) == PartKindOf(next);
    };
    const std::size_t first = at, end = std::min(run.End - start_, lineEnd);
    float width = advances_[at++];
    while (at < end && goesOn(text_[first], text_[at])) width += advances_[at++];

    const platform::Font* const font = FontOf(run.Style);
    const std::int32_t size = run.Style.Font->EmPixels();
    // At an em of 21 pixels a superscript rises by 7 and a subscript sinks by 3. The full font
    // counts here, not the reduced one.
    const std::int32_t rise = run.Style.Script == RichStyle::kSuperscript ? size / 3
                              : run.Style.Script == RichStyle::kSubscript ? -size / 7
                                                                          : 0;
    RichPiece piece{&run.Style,
                    font,
                    text_[first] == u'\t' ? u" " : text_.substr(first, at - first),
                    origin_ + x,
                    std::min(width, right_ + 1 - x + size),
                    -font->Ascent() - rise,
                    font->Height()};
    // DrawPiece knows a picture by its empty Text. The height follows the width, which Measure may
    // have narrowed: 6000 by 3000 twips at 300 pixels gives 150.
    if (text_[first] == kPictureMark && run.Style.Picture) {
      const auto [wide, high] = run.Style.PictureSize;
      piece.Text = {};
      piece.Height = std::max(static_cast<std::int32_t>(std::lround(width * high / wide)), 1);
      piece.Top = -piece.Height;
    }
    return piece;
  }

  // A first line that hangs out takes the shading of all lines with it.
  void Shade(RichLine& line) const {
    const std::int32_t indent = format_.LeftIndent + std::min(format_.FirstIndent, 0);
    line.Shading = format_.Shading;
    line.Left = static_cast<std::int32_t>(
        std::lround(origin_ + std::clamp(ExactPixels(indent), 0.f, right_ * 0.9f)));
    line.Right = static_cast<std::int32_t>(std::lround(origin_ + right_));
  }

  // When this is called, the tops of the pieces still count from the baseline.
  void SetHeight(RichLine& line) const {
    // The font of the first character sets a least height, so a line without pieces has one too.
    const platform::Font& font = *RunAt(line.Position - start_).Style.Font;
    std::int32_t ascent = font.Ascent(), descent = font.Height() - ascent;
    for (const RichPiece& piece : line.Pieces) {
      ascent = std::max(ascent, -piece.Top);
      descent = std::max(descent, piece.Top + piece.Height);
    }
    const std::int32_t own = ascent + descent, spacing = format_.LineSpacing;
    // A negative spacing is the exact height, a multiple counts in 240ths, and any other is a
    // least height. With 20 pixels of its own, a line at a multiple of 360 gets (7200 + 120) / 240
    // = 30.
    line.Height =
        std::max(spacing < 0                                ? PixelsOfTwips(-spacing)
                 : spacing > 0 && format_.IsSpacingMultiple ? (own * spacing + 120) / 240
                                                            : std::max(own, PixelsOfTwips(spacing)),
                 1);
    // A multiple leaves its room below the characters, and the other spacings above them.
    const bool isRoomBelow = format_.IsSpacingMultiple && line.Height > own;
    // With an ascent of 16 and a descent of 4 in 30 pixels, the baseline is at 16 for a multiple
    // and at 26 otherwise.
    const std::int32_t baseline = isRoomBelow ? ascent : line.Height - descent;
    for (RichPiece& piece : line.Pieces) piece.Top += baseline;
  }

  const RichContent& content_;
  const RichParagraphFormat& format_;
  const std::size_t start_;  // The paragraph starts here, and all other positions count from there.
  const std::u16string_view text_;  // The text includes the paragraph's mark.
  const float origin_, right_;  // The right edge counts from the origin, as tabs and indents do.
  std::vector<float> advances_;
  std::size_t next_ = 0;
};

}  // namespace

std::int32_t PixelsOfTwips(std::int32_t twips) {
  return static_cast<std::int32_t>(std::lround(ExactPixels(twips)));
}

std::int32_t Below(std::int32_t y, std::int32_t height) { return std::min(y + height, 1 << 27); }

std::int32_t LayOutParagraph(const RichContent& content, std::size_t paragraph, std::int32_t left,
                             std::int32_t right, std::int32_t top, std::vector<RichLine>& lines) {
  const RichParagraphFormat& format = content.Paragraphs[paragraph].Format;
  std::int32_t y = Below(top, PixelsOfTwips(format.SpaceBefore));
  for (LineMaker maker(content, paragraph, left, right); !maker.IsDone();) {
    lines.push_back(maker.NextLine(y));
    y = Below(y, lines.back().Height);
  }
  return Below(y, PixelsOfTwips(format.SpaceAfter));
}

}  // namespace ZRReuse
