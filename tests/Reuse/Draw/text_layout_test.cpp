/*
 * Pins down, to the pixel, how text is broken into lines, placed in a rectangle, measured and
 * split across boxes, upright or turned. Expected widths rest on a font with 6 pixels for a digit
 * or letter and 12 for a Chinese character, expected heights on that font's own line height.
 * Placed lines are turned into one short string, so a single comparison covers text, position,
 * width, angle and clipping. The rules behind TextRules() outlast a test, so one that changes them
 * has to set them back.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "Reuse/Draw/CTextRules.h"
#include "Reuse/Draw/TextLayout.h"
#include "platform/text/encoding.h"

using namespace ZRReuse;

namespace {

// Digits and letters are 6 pixels wide, Chinese characters 12.
const Font* Song() { return Font::Get({u"宋体", CY{90000}, 400, 134}); }
std::int32_t LineHeight() { return Song()->Height(); }

CTextFormatData Wrapped(std::int32_t align = kAlignLeft | kAlignTop) {
  CTextFormatData format;
  format.WordWrap = 1;
  format.TextAlign = static_cast<ZRTextAlign>(align);
  return format;
}

std::string LinesOf(std::u16string_view text, std::int32_t width,
                    const CTextFormatData& format = Wrapped()) {
  std::string joined;
  // End leaves out the line break but keeps blanks, so "abc   def" at 18 pixels gives "abc
  // |def": blanks at the end of a line may stick out of the box.
  for (const CLineRecord& line : SplitTextIntoLines(text, width, format, Song()))
    joined += (joined.empty() ? "" : "|") +
              platform::ToUtf8(text.substr(line.Start, line.End - line.Start));
  return joined;
}

// At 36 pixels three Chinese characters fit, but a comma may not begin a line and takes the
// character before it along: "中文|中，文|中". A word too long for a line is cut between letters, after
// 40 of them at 240 pixels. A character wider than the box still gets a line of its own, so
// breaking moves on even at 2 pixels.
TEST(LineBreaking, ObeysWordsAndPunctuation) {
  const struct {
    const char16_t* text;
    std::int32_t width;
    const char* lines;
  } cases[] = {
      {u"中文中文中文", 36, "中文中|文中文"},
      {u"中文中，文中", 36, "中文|中，文|中"},
      {u"中文（中文）中", 36, "中文|（中|文）中"},
      {u"abc defghij", 54, "abc |defghij"},
      {u"abc   def", 18, "abc   |def"},
      {u"don't we", 36, "don't |we"},
      {u"say \"hello\"", 48, "say |\"hello\""},
      {u"im „Hof“ da", 48, "im |„Hof“ |da"},
      {u"ein „Hofgut“", 60, "ein |„Hofgut“"},
      {u"om ”dag” nu", 48, "om |”dag” |nu"},
      {u"合计$1,234元", 54, "合计|$1,234元"},
      {u"合计$abcdef", 36, "合计$|abcdef"},
      {u"a $12.50USD", 54, "a |$12.50USD"},
      {u"abcdefghijklmnopqrstuvwxyzabcdefghijklmnopqrstuvwxyz", 240,
       "abcdefghijklmnopqrstuvwxyzabcdefghijklmn|opqrstuvwxyz"},
      {u"a\r\nb\n\rc", 36, "a|b||c"},
      {u"中", 2, "中"},
      {u"中中", 2, "中|中"},
      {u"", 36, ""},
      {u"\U0001F600\U0001F600", 2, "\U0001F600|\U0001F600"},
  };
  for (const auto& each : cases) EXPECT_EQ(LinesOf(each.text, each.width), each.lines);
}

// A punctuation mark may use up the spacing of its line. With spacing 1 the line has 52 pixels,
// too few for five characters of 12, so the mark goes down with the character before it. With
// spacing 3 it has 60, just enough, and the mark stays.
TEST(LineBreaking, SpacingMakesRoomForPunctuation) {
  CTextFormatData format = Wrapped();
  format.CharacterSpacing = 1;
  EXPECT_EQ(LinesOf(u"中文中文。中文", 4 * 13, format), "中文中|文。中文");
  format.CharacterSpacing = 3;
  EXPECT_EQ(LinesOf(u"中文中文。中文", 4 * 15, format), "中文中文。|中文");
}

TEST(LineBreaking, CanIgnoreWords) {
  TextRules().TextWrapByWord = false;
  EXPECT_EQ(LinesOf(u"abc defghij", 54), "abc defgh|ij");
  // The other cases count on breaks between words, so the rule has to be on again when this test
  // ends.
  TextRules().TextWrapByWord = true;
}

// "text@x,y+width" for each line.
std::string Describe(const CPlacedText& placed) {
  std::ostringstream out;
  for (const CTextLine& line : placed.Lines) {
    out << (out.tellp() > 0 ? " " : "") << platform::ToUtf8(line.Text) << '@' << line.X << ','
        << line.Y << '+' << line.Width;
    if (line.Angle != 0) out << '/' << line.Angle;
  }
  if (placed.Clip) out << " clipped";
  return out.str();
}

CTextFormatData Aligned(std::int32_t align) {
  CTextFormatData format;
  format.TextAlign = static_cast<ZRTextAlign>(align);
  return format;
}

TEST(PlainText, AlignsShortensAndClips) {
  const std::int32_t high = LineHeight();
  const Rect rect{10, 20, 70, 20 + high + 10};
  // The format comes by value, so setting the ellipsis changes no other case. The box is 60 pixels
  // wide and 10 higher than a line: 24 pixels of centred text begin at 10 + 36 / 2 = 28 and 20 +
  // 10 / 2 = 25.
  const auto place = [&](std::u16string_view text, CTextFormatData format, bool ellipsis = false) {
    format.EndEllipsis = ellipsis;
    return Describe(PlacePlainText(text, rect, format, Song()));
  };
  EXPECT_EQ(place(u"中文", Aligned(kAlignLeft | kAlignTop)), "中文@10,20+24");
  EXPECT_EQ(place(u"中文", Aligned(kAlignCenter | kAlignMiddle)), "中文@28,25+24");
  EXPECT_EQ(place(u"中文", Aligned(kAlignRight | kAlignBottom)), "中文@46,30+24");
  EXPECT_EQ(place(u"中文中文中文", Aligned(kAlignLeft | kAlignTop)),
            "中文中文中文@10,20+72 clipped");
  EXPECT_EQ(place(u"中文中文中文", Aligned(kAlignRight | kAlignTop)),
            "中文中文中文@-2,20+72 clipped");
  // Three characters and the dots take 36 + 18 = 54 pixels; a fourth character would make it 66,
  // more than the 60 there are.
  EXPECT_EQ(place(u"中文中文中文", Aligned(kAlignLeft | kAlignTop), true),
            "中文中@10,20+36 ...@46,20+18");
  EXPECT_EQ(place(u"中文中文中", Aligned(kAlignLeft | kAlignTop), true), "中文中文中@10,20+60");
  // Only whole lines are shown, and the last one tells that more follows.
  EXPECT_EQ(place(u"中文中文中文", Wrapped()), "中文中文中@10,20+60");
  EXPECT_EQ(place(u"中文中文中文", Wrapped(), true), "中文中@10,20+36 ...@46,20+18");
}

TEST(PlainText, LeaningLettersKeepOffTheRightEdge) {
  const Font* italic = Font::Get({u"宋体", CY{90000}, 400, 134, true});
  const CTextFormatData right = Aligned(zrtaTopRight);
  // Upright letters would begin at 60 - 12 = 48, leaning ones begin 2 pixels earlier. In a box of
  // 13 pixels that would mean -1, and the text is held at 0.
  EXPECT_EQ(Describe(PlacePlainText(u"中", {0, 0, 60, 20}, right, italic)), "中@46,0+12");
  EXPECT_EQ(Describe(PlacePlainText(u"中", {0, 0, 13, 20}, right, italic)), "中@0,0+12");
}

TEST(PlainText, RowsALittleTooLowShowTheirText) {
  // Four pixels less than a line. The first line is shown all the same: wrapped and in the middle
  // it begins at -4 / 2 = -2, at the top it is clipped.
  const Rect low{0, 0, 60, LineHeight() - 4};
  EXPECT_EQ(Describe(PlacePlainText(u"中", low, Wrapped(kAlignLeft | kAlignMiddle), Song())),
            "中@0,-2+12");
  EXPECT_EQ(Describe(PlacePlainText(u"中\n文", low, Wrapped(), Song())), "中@0,0+12 clipped");
  auto format = Wrapped();
  format.LineSpacing = 3;
  EXPECT_EQ(Describe(PlaceFormattedText(u"中\n文", low, format, Song(), true, true)),
            "中@0,0+12 clipped");
  EXPECT_EQ(Describe(PlacePlainText(u"中", low, Aligned(kAlignLeft | kAlignTop), Song())),
            "中@0,0+12 clipped");
}

TEST(PlainText, ATextWithMoreLinesThanRoomBeginsAtTheTop) {
  // Two lines are needed and one has room. Placing both by the middle or bottom would push the
  // beginning out of the box, so the text starts at 0.
  const Rect rect{0, 0, 24, 19};
  EXPECT_EQ(Describe(PlacePlainText(u"中文中", rect, Wrapped(zrtaMiddleLeft), Song())),
            "中文@0,0+24");
  EXPECT_EQ(Describe(PlacePlainText(u"中文中", rect, Wrapped(zrtaBottomLeft), Song())),
            "中文@0,0+24");
  // The pixel that a line may be too long is not cut off its last character.
  EXPECT_EQ(Describe(PlacePlainText(u"中文", {0, 0, 23, 19}, Wrapped(), Song())), "中文@0,0+23");
}

TEST(FormattedText, FillsTheWidthButForTheLastLine) {
  // Five characters take 60 of the 65 pixels and are stretched to 65. The last line of a paragraph
  // keeps its 12, unless justified alignment stretches it too, from 24 to 65. Right-aligned lines
  // are not stretched and begin at 65 - 60 = 5.
  const Rect rect{0, 0, 65, 100};
  const std::string second = std::to_string(LineHeight());
  EXPECT_EQ(Describe(PlaceFormattedText(u"中文中文中文", rect, Wrapped(), Song())),
            "中文中文中@0,0+65 文@0," + second + "+12");
  EXPECT_EQ(Describe(PlaceFormattedText(u"中文中文中文中", rect, Wrapped(kAlignTop | kAlignJustify),
                                        Song())),
            "中文中文中@0,0+65 文中@0," + second + "+65");
  // The text goes on elsewhere.
  EXPECT_EQ(Describe(PlaceFormattedText(u"中文中文", rect, Wrapped(), Song(), true, false)),
            "中文中文@0,0+65");
  EXPECT_EQ(
      Describe(PlaceFormattedText(u"中文中文中文", rect, Wrapped(kAlignRight | kAlignTop), Song())),
      "中文中文中@5,0+60 文@53," + second + "+12");
}

TEST(FormattedText, IsStretchedAtBlanksAndBetweenChineseCharacters) {
  const std::string second = std::to_string(LineHeight());
  // "ab cd" takes 30 of the 50 pixels, and the 20 left go to its blank, 6 + 20 = 26. In "中文ab中"
  // the 2 left go between 中 and 文, not between Chinese and Latin characters. "abcdef中" has neither
  // place and stays at 48.
  const struct {
    const char16_t* text;
    std::string lines;
  } cases[] = {
      {u"ab cd efghijk", "ab@0,0+12  @12,0+26 cd@38,0+12 efghijk@0," + second + "+42"},
      {u"abcdef中文 efghijk", "abcdef@0,0+36 中@36,0+12 文@0," + second + "+12"},
      {u"中文ab中 efghijk", "中文@0,0+26 ab@26,0+12 中@38,0+12 efghijk@0," + second + "+42"},
      {u"abcdefg hijklmn", "abcdefg@0,0+42 hijklmn@0," + second + "+42"},
  };
  for (const auto& [text, lines] : cases)
    EXPECT_EQ(Describe(PlaceFormattedText(text, {0, 0, 50, 2 * LineHeight()}, Wrapped(), Song())),
              lines);
}

TEST(FormattedText, IndentsParagraphsAndSpacesLines) {
  CTextFormatData format = Wrapped();
  format.FirstCharIndent = 24;
  format.CharacterSpacing = 2;
  format.LineSpacing = 3;
  format.ParagraphSpacing = 5;
  const std::int32_t high = LineHeight();
  const Rect rect{0, 0, 80, 200};
  // Indented by 24, the first line has 56 pixels left, enough for four characters of 12 + 2. The
  // next line is high + 3 lower. A new paragraph counts its 5 in place of the 3, not on top of it:
  // high + 3 + high + 5.
  EXPECT_EQ(Describe(PlaceFormattedText(u"中文中文中\n文", rect, format, Song())),
            "中文中文@24,0+56 中@0," + std::to_string(high + 3) + "+12 文@24," +
                std::to_string(2 * high + 8) + "+12");
  // The false says that the text goes on with a paragraph begun elsewhere, so it is not indented.
  EXPECT_EQ(Describe(PlaceFormattedText(u"中", rect, format, Song(), false)), "中@0,0+12");
}

TEST(FormattedText, WithoutWrappingShowsWhatFits) {
  const Rect rect{0, 0, 40, 30};
  CTextFormatData format = Aligned(kAlignLeft | kAlignTop);
  // Six characters of 72 pixels are cut to the three that fit into 40, but four of 48 are squeezed
  // in whole. Right-aligned text loses its beginning instead: its last four characters take 36 and
  // begin at 4.
  EXPECT_EQ(Describe(PlaceFormattedText(u"中文中文中文", rect, format, Song())), "中文中@0,0+36");
  EXPECT_EQ(Describe(PlaceFormattedText(u"中文中文", rect, format, Song())), "中文中文@0,0+40");
  EXPECT_EQ(
      Describe(PlaceFormattedText(u"中文中12", rect, Aligned(kAlignRight | kAlignTop), Song())),
      "文中12@4,0+36");
}

TEST(FormattedText, MarksAmountsInWords) {
  const std::int32_t high = LineHeight();
  // The star is not placed as a character. A square mark as high as a line takes its place, and
  // the words begin to the right of it.
  const auto placed =
      PlaceFormattedText(u"*壹万元整", {10, 5, 200, 50}, Aligned(kAlignLeft | kAlignTop), Song());
  EXPECT_EQ(Describe(placed), "壹万元整@" + std::to_string(10 + high) + ",5+48");
  ASSERT_EQ(placed.AmountMarks.size(), 1u);
  EXPECT_EQ(placed.AmountMarks[0], (Rect{10, 5, 10 + high, 5 + high}));
}

TEST(TextSize, CountsLinesAndParagraphs) {
  const std::int32_t high = LineHeight();
  CTextFormatData format = Wrapped();
  EXPECT_EQ(CalcFormattedTextSize(u"中文中文中文", 60, format, Song()), (Size{60, 2 * high}));
  // A single line answers its own width, not the 60 given. The color tag takes no room, so two
  // characters make 12.
  EXPECT_EQ(CalcFormattedTextSize(u"[_color#=rgb(255,0,0)]-1", 60, format, Song()),
            (Size{12, high}));
  format.ParagraphSpacing = 5;
  // Several lines answer the full 60, though each takes 6. Two gaps of 5 and one spare pixel make
  // the 11.
  EXPECT_EQ(CalcFormattedTextSize(u"a\nb\nc", 60, format, Song()), (Size{60, 3 * high + 11}));
  format.WordWrap = 0;
  EXPECT_EQ(CalcFormattedTextSize(u"中文\n中文中文", 10, format, Song()), (Size{49, 2 * high + 6}));
  // At the measured width an indented text is shown whole.
  format = Aligned(kAlignLeft | kAlignTop);
  format.FirstCharIndent = 24;
  EXPECT_EQ(CalcFormattedTextSize(u"中文", 10, format, Song()).width, 49);
  format.FirstCharIndent = 0;
  // The ratio counts once.
  format.FontWidthRatio = 0.5;
  EXPECT_EQ(CalcFormattedTextSize(u"中文中文", 10, format, Song()).width, 25);
  // A line step that the spacing would turn negative stays a pixel.
  format.LineSpacing = -100;
  EXPECT_EQ(CalcFormattedTextSize(u"a\nb", 10, format, Song()).height, high + 2);
}

TEST(TextFit, SplitsATextAcrossBoxes) {
  const std::int32_t high = LineHeight();
  const std::u16string_view text =
      u"中文中文中文\r\n中文，\U00020000中文中文中\nabc def ghi\na $123456USD\n\n完";
  for (const double lineSpacing : {0.0, 4.0, -3.0, -100.0}) {
    CTextFormatData format = Wrapped();
    format.LineSpacing = lineSpacing;
    format.ParagraphSpacing = lineSpacing + 5;
    std::string pieces;
    bool startsParagraph = true;
    for (auto rest = text; !rest.empty();) {
      const Size box{40, 2 * high + 6};
      const CTextFit fit = CalcTextFitLength(rest, box, startsParagraph, format, Song());
      // Without progress the loop would never end, so a length of 0 stops the test.
      ASSERT_GT(fit.Length, 0u);
      EXPECT_EQ(fit.All, fit.Length == rest.size());
      // What fits is also what is drawn.
      const auto piece = rest.substr(0, fit.Length);
      // Length counts the line breaks at the end, but they are not to be placed. For a piece of
      // nothing but breaks, npos + 1 wraps round to 0 and leaves an empty text.
      const auto end = piece.find_last_not_of(u"\r\n") + 1;
      const auto placed = PlaceFormattedText(piece.substr(0, end), {0, 0, box.width, fit.Height},
                                             format, Song(), startsParagraph, fit.EndsParagraph);
      for (const CTextLine& line : placed.Lines) pieces += platform::ToUtf8(line.Text) + '|';
      rest.remove_prefix(fit.Length);
      // The next piece begins a paragraph just where this one ended it; otherwise it would be
      // measured and placed as a continuation.
      startsParagraph = fit.EndsParagraph;
    }
    EXPECT_EQ(pieces, "中文中|文中文|中文，|\U00020000中文|中文中|abc|def|ghi|a|$12345|6USD|完|")
        << lineSpacing;
  }
  const CTextFit none = CalcTextFitLength(text, {40, high - 1}, true, Wrapped(), Song());
  EXPECT_EQ(none.Length, 0u);
  EXPECT_FALSE(none.All);
  EXPECT_TRUE(CalcTextFitLength(u"完\r\n", {40, high}, true, Wrapped(), Song()).All);
}

TEST(OrientedText, RunsTheWayItsOrientationSays) {
  const std::int32_t h = LineHeight();
  const Rect rect{0, 0, 100, 200};
  const auto place = [&](ZRTextOrientation orientation) {
    CTextFormatData format = Wrapped();
    format.TextOrientation = orientation;
    return Describe(PlaceOrientedText(u"中文\n1", rect, format, Song()));
  };
  const auto at = [](auto... numbers) {
    std::string text;
    ((text += (text.empty() ? "" : ",") + std::to_string(numbers)), ...);
    return text;
  };
  // Upright characters get a column as wide as the line height and are centred in it, Chinese ones
  // with 12 pixels and the digit with 6.
  const std::int32_t hanzi = (h - 12) / 2, digit = (h - 6) / 2;
  EXPECT_EQ(place(zrtoU2DL2R0),
            "中@" + at(hanzi, 0) + "+12 文@" + at(hanzi, h) + "+12 1@" + at(h + digit, 0) + "+6");
  EXPECT_EQ(place(zrtoU2DR2L0), "中@" + at(h + hanzi, 0) + "+12 文@" + at(h + hanzi, h) + "+12 1@" +
                                    at(digit, 0) + "+6");
  // Turned lines hang from their first character's top left.
  EXPECT_EQ(place(zrtoD2UL2R1), "中文@" + at(0, 24) + "+24/90 1@" + at(h, 6) + "+6/90");
  EXPECT_EQ(place(zrtoU2DR2L1), "中文@" + at(2 * h, 0) + "+24/270 1@" + at(h, 0) + "+6/270");
  EXPECT_EQ(place(zrtoL2RD2U0), "中文@" + at(0, h) + "+24 1@" + at(0, 0) + "+6");
  EXPECT_EQ(place(zrtoInvert), "中文@" + at(24, 2 * h) + "+24/180 1@" + at(6, h) + "+6/180");
}

TEST(OrientedText, MeasuresAlongAndAcross) {
  const std::int32_t h = LineHeight();
  CTextFormatData format = Wrapped();
  format.TextOrientation = zrtoU2DR2L0;
  // A height of 2 * h holds two characters in a column, so four need two columns. A height of 0
  // sets no limit, and then just the line break begins a new column.
  EXPECT_EQ(CalcOrientedTextSize(u"中文中文", {50, 2 * h}, format, Song()),
            (Size{2 * h + 1, 2 * h}));
  EXPECT_EQ(CalcOrientedTextSize(u"中文中文\n中", {50, 0}, format, Song()),
            (Size{2 * h + 1, 4 * h + 1}));
  format.FirstCharIndent = 24;
  EXPECT_EQ(CalcOrientedTextSize(u"中文", {50, 0}, format, Song()).height, 2 * h + 25);
}

TEST(OrientedText, GrowsWhenItsColumnsDoNotFitTheWidth) {
  const std::int32_t h = LineHeight();
  CTextFormatData format = Wrapped();
  format.TextOrientation = zrtoU2DR2L0;
  // Three columns of two characters fit at 2 * h; with room for two columns the height grows to 3
  // * h. A single column takes 6 * h, and the height gets no larger than that.
  const auto heightIn = [&](std::int32_t width, std::int32_t height) {
    return CalcGrowingOrientedTextSize(u"中文中文中文", {width, height}, format, Song()).height;
  };
  EXPECT_EQ(heightIn(3 * h, 2 * h), 2 * h);
  EXPECT_NEAR(heightIn(2 * h, 2 * h), 3 * h, 1);
  EXPECT_NEAR(heightIn(2 * h, 9 * h), 6 * h, 1);  // It can shrink.
  EXPECT_NEAR(heightIn(h / 2, 2 * h), 6 * h, 1);  // No height lets it fit.
}

TEST(OrientedText, StaysInItsBox) {
  CTextFormatData format = Aligned(kAlignLeft | kAlignTop);
  format.TextOrientation = zrtoU2DR2L1;
  // The fourth character is not hidden, although there is room for three.
  EXPECT_EQ(Describe(PlaceOrientedText(u"中文中文", {0, 0, 12, 40}, format, Song())),
            "中文中文@12,0+40/270");
}

}  // namespace
