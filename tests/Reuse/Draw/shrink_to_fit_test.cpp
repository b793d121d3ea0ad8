/*
 * Checks how text is made to fit a box that is too small for it. The first two tests measure the
 * text again with the ratio and size that CalcShrinkFontSize answers. The others hand a device, a
 * text source and a box to ShowFigureWhole, which may change the source and the device's font, and
 * then look at what it left there. So a font has to be selected first, and the results are read
 * while the shrunk selection still lives.
 */
#include <gtest/gtest.h>

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/CutFigure.h"
#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Format/ColorTag.h"
#include "support/trace_device.h"

namespace ZRReuse {
namespace {

constexpr std::u16string_view kText = u"A text of some words 文字\nin three\nlines";

// A shrink result has two parts that go to different places: the ratio into the format, the size
// into another font.
struct Fitted {
  CTextFormatData format;
  const Font* font;
};

// What the text is drawn with in that box.
Fitted Fit(const CTextFormatData& format, Size box) {
  const Font* const font = platform::DefaultReportFont();
  Fitted fitted{format, font};
  // No result means that format and font stay as given, and the checks then measure the text
  // unshrunk.
  if (const auto shrunk = CalcShrinkFontSize({kText, 0, format, {}}, box, font)) {
    fitted.format.FontWidthRatio = shrunk->WidthRatio;
    // The size is optional by itself: a result without one changes just the width of the letters.
    if (shrunk->Size) fitted.font = font->WithSize(*shrunk->Size);
  }
  return fitted;
}

TEST(ShrinkToFit, TextsFitTheirBox) {
  for (const bool wraps : {false, true}) {
    for (const double ratio : {0.8, 1.0}) {
      CTextFormatData format;
      format.WordWrap = wraps;
      format.FontWidthRatio = ratio;
      for (std::int32_t width = 60; width <= 220; width += 20) {
        for (std::int32_t height = 12; height <= 60; height += 6) {
          const Fitted fitted = Fit(format, {width, height});
          const Size size = CalcFormattedTextSize(kText, width, fitted.format, fitted.font);
          EXPECT_LE(size.width, width) << width << 'x' << height << ' ' << wraps;
          EXPECT_LE(size.height, height) << width << 'x' << height << ' ' << wraps;
        }
      }
    }
  }
}

TEST(ShrinkToFit, WiderBoxesHaveNoSmallerLetters) {
  const Font* const font = platform::DefaultReportFont();
  const CTextFormatData format{.WordWrap = 1};
  double largest = 0;
  for (std::int32_t width = 50; width <= 200; ++width) {
    const auto shrunk = CalcShrinkFontSize({kText, 0, format, {}}, {width, 50}, font);
    // Without a size the text keeps the font's own points. Sizes count in ten-thousandths of a
    // point, so 90000 units are 9 points.
    const double points = !shrunk || !shrunk->Size ? font->Description().Points()
                                                   : static_cast<double>(shrunk->Size->units) / 1e4;
    // A loss of up to one point passes. The comparison is with the largest size so far, not the
    // last one: after 8, sizes of 7.5 and 7 pass, but 6.5 fails, although no step was over half a
    // point.
    EXPECT_GE(points, largest - 1) << width;
    largest = std::max(largest, points);
  }
}

TEST(CutFigures, AreShownWholeAndOtherTextsAreCut) {
  const Font* const font = platform::DefaultReportFont();
  const CMeasureFont measure(font);
  // Whole means that ShowFigureWhole made a shrunk selection, Cut that it made none. In the Cut
  // rows the source still holds its full text.
  enum Shown { Whole, Cut };
  static constexpr CTextFormatData kRight{.TextAlign = zrtaMiddleRight}, kLeft;
  const struct {
    std::u16string_view text;
    Shown shown = Whole;
    CTextFormatData format = kRight;
    std::u16string_view room = {};  // The box is so wide. Otherwise it lacks the last digit.
    // Members are set in their order, so text is known here. A row names another text where the
    // source itself is shortened, such as a date that loses its time.
    std::u16string_view drawn = text;
  } cases[] = {
      {u"1,234.50 €"},
      {u"[_color#=rgb(255,0,0)]-1,234.50"},
      {u"Total: 1,234,567.70 €"},
      {u"Sum total: 1,234,567.70", Whole, kLeft},
      {u"2026-09-12"},
      {u"壹佰贰拾叁万肆仟元整"},
      {u"Fig. 1 of Rome", Cut},
      {u"550e8400-e29b-11d4", Cut},
      {u"12\n34567", Cut},
      {u"1234567", Cut, {.EndEllipsis = 1}},
      {u"1234567", Whole, {.HtmlTags = 1}},
      {u"1234<b>567</b>", Cut, {.HtmlTags = 1}},
      {u"1234567", Cut, {.TextOrientation = zrtoU2DL2R0}},
      // These characters are spread over the box, and would overlap.
      {u"阿布都热西提·买买提", Whole, {.TextAlign = zrtaMiddleJustiy}},
      {u"阿布都\nAlexander", Whole, {.TextAlign = zrtaMiddleJustiy}, u"Alex"},
      {u"阿布都\n热西提", Cut, {.TextAlign = zrtaMiddleJustiy}, u"阿布都"},
      {u"阿布都热西提", Cut, {.WordWrap = 1, .TextAlign = zrtaMiddleJustiy}},
      // A column that was made for the date.
      {u"12.09.2026 00:00:00", Cut, kLeft, u"12.09.2026"},
      {u"12.09.2026 00:00:00", Whole, kLeft, u"12.09.202", u"12.09.2026"},
      {u"12.09.2026 00:00:00", Whole, kRight, u"12.09.2026"},
      {u"12.09.2026 00:00, 13.09.2026 00:00", Whole, kLeft, u"12.09.2026"},
      // The two lines have room, the three have not.
      {u"1234 5678", Cut, {.WordWrap = 1}, u"1234 "},
      {u"1234 5678 9012", Whole, {.WordWrap = 1}, u"1234 "},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    const auto room = each.room.empty() ? each.text.substr(0, each.text.size() - 1) : each.room;
    // A color tag takes no room when drawn, so it is taken off before measuring, or the box would
    // be far too wide. The cast drops any fraction of a pixel.
    const Size box{static_cast<std::int32_t>(measure.MeasureLine(WithoutColorTag(room))),
                   2 * font->Height()};
    testing_support::TraceDevice device;
    CMarkupTextSource source{each.text, 0, each.format, {}};
    // ShowFigureWhole gets no font, so the one to start from has to be selected in the device
    // before the call. As shrunk is declared later than selected, it is destroyed first.
    const FontSelection selected(device, font);
    std::optional<ShrunkFontSelection> shrunk;
    ShowFigureWhole(shrunk, device, source, box);
    EXPECT_EQ(shrunk.has_value(), each.shown == Whole);
    EXPECT_EQ(source.Text, each.drawn);
  }
}

// Answers the lines that the reader sees in the box, apart by "|", and "<" in front when their
// letters got narrower or smaller.
std::u16string LinesShown(std::u16string_view text, const CTextFormatData& format, Size box,
                          const Font* font) {
  platform::Bitmap bitmap(1, 1);
  platform::DeviceContext context(bitmap);
  CDCDevice device(context);
  const FontSelection selected(device, font);
  CMarkupTextSource source{text, 0, format, {}};
  std::optional<ShrunkFontSelection> shrunk;
  ShowFigureWhole(shrunk, device, source, box);
  // Read after ShowFigureWhole, which can change the source's format and text, so that the lines
  // below are those of the changed source.
  const bool hasTags = source.Format.HtmlTags;
  const CMarkupText markup(source.Text, font);
  // Line records count in the characters without the tags. With tags on, taking the pieces from
  // source.Text would shift them.
  const auto characters = hasTags ? markup.Characters() : source.Text;
  std::u16string shown = shrunk ? u"<" : u"";
  for (const CLineRecord& line :
       hasTags ? ShownMarkupLines(source, box, device.CurrentFont())
               : ShownLines(source.Text, box, source.Format, device.CurrentFont())) {
    // The bool counts as 1 when "<" stands in front, so a bar is put just where the text of some
    // line is there already. An empty first line gets none after it.
    if (shown.size() > shrunk.has_value()) shown += u'|';
    // TextEnd leaves out the blank at a break: "1,234.50, 2,345.60" is shown as
    // "1,234.50,|2,345.60".
    shown += characters.substr(line.Start, line.TextEnd - line.Start);
  }
  return shown;
}

// Each box is as wide as some text, and so many pixels wider.
TEST(CutFigures, AreNotPartedByTextsThatWrap) {
  static constexpr CTextFormatData kWraps{.WordWrap = 1}, kTags{.HtmlTags = 1},
      kEllipsis{.WordWrap = 1, .EndEllipsis = 1}, kSpaced{.WordWrap = 1, .CharacterSpacing = 4};
  const struct {
    std::u16string_view text;
    CTextFormatData format;
    std::u16string_view room;
    int lines;
    std::u16string_view shown;
    int wider = 0;
  } cases[] = {
      {u"1,234,567.89", kWraps, u"1,234,567.", 2, u"<1,234,567.89"},
      {u"1,234,567.89", kEllipsis, u"1,234,567.", 2, u"<1,234,567.89"},
      {u"1,234,567.89", kSpaced, u"1,234", 9, u"<1,234,567.89"},
      {u"1,234,567.89 €", kWraps, u"1,234,567.", 2, u"<1,234,567.89 €"},
      {u"1,234,567.89 €", kWraps, u"1,234,567.89", 2, u"1,234,567.89|€"},
      {u"2026/09/12", kWraps, u"2026/09/", 2, u"<2026/09/12"},
      // Lines with tags need more room than their text.
      {u"2,395,013.60", kTags, u"2,395,013.60", 1, u"<2,395,013.60"},
      {u"2,395,013.60", kTags, u"2,395,013.60", 1, u"2,395,013.60", 1},
      {u"<b>1,234,567.70</b>", kTags, u"1,234,567.", 1, u"<1,234,567.70"},
      {u"<font size=20>1,234</font>", kTags, u"1,234,567", 2, u"<1,234"},
      // Lists, references and amounts in words keep their lines.
      {u"2026-01, 2026-02, 2026-03", kTags, u"2026-01, 2026", 3, u"2026-01,|2026-02,|2026-03"},
      {u"1,234.50, 2,345.60", kWraps, u"1,234.5", 2, u"<1,234.50,|2,345.60"},
      {u"1,234.50, 2,345.60", kWraps, u"1,234.50,", 1, u"<1,234.50, 2,345.60"},
      {u"DE89370400440532013000", kTags, u"DE8937040044053", 2, u"DE8937040044053|2013000", 1},
      {u"壹佰贰拾叁万肆仟元整", kWraps, u"壹佰贰拾叁", 2, u"壹佰贰拾叁|万肆仟元整"},
      // So do lists without blanks, codes and addresses, unless their letters get hardly narrower.
      {u"R101,R102,R103,R104,R105", kWraps, u"R101,R102,", 3, u"R101,R102,|R103,R104,|R105"},
      {u"R101,R102,R103,R104,R105", kWraps, u"R101,R102,R103,R104,R1", 3,
       u"<R101,R102,R103,R104,R105"},
      {u"36/38/40/42/44/46", kTags, u"36/38/40/42/44/", 2, u"<36/38/40/42/44/46"},
      {u"36/38/40/42/44/46", kTags, u"36/38/40/", 2, u"36/38/40/|42/44/46", 1},
      {u"13800138000@163.com", kWraps, u"13800138000", 2, u"13800138000|@163.com"},
      {u"1234567890123", kWraps, u"1234567", 3, u"<1234567890123"},
      {u"12345-67890", kWraps, u"12345-", 2, u"<12345-67890"},
      {u"14:15:33.250", kWraps, u"14:15:3", 2, u"<14:15:33.250"},
      // A column that was made for the date.
      {u"12.09.2026 00:00:00", kWraps, u"12.09.2026", 1, u"12.09.2026"},
      {u"12.09.2026 00:00:00", kWraps, u"12.09.202", 1, u"<12.09.2026"},
      {u"12.09.2026 00:00:00", kWraps, u"12.09.202", 2, u"<12.09.2026|00:00:00"},
      {u"12.09.2026 14:15", kTags, u"12.09.2026 14:1", 1, u"<12.09.2026 14:15"},
      {u"Goods of 12 kinds",
       {.TextAlign = zrtaTopJustiy, .HtmlTags = 1},
       u"Goods of 1",
       2,
       u"Goods of|12 kinds"},
  };
  const Font* const font = platform::DefaultReportFont();
  for (const auto& each : cases) {
    const auto width = static_cast<std::int32_t>(CMeasureFont(font).MeasureLine(each.room));
    // Height does not make up for width: the spaced number shrinks even in a box of nine lines,
    // where its pieces could stand below each other.
    const Size box{width + each.wider, each.lines * font->Height()};
    EXPECT_EQ(LinesShown(each.text, each.format, box, font), each.shown) << &each - cases;
  }
}

std::u16string LongList() {
  std::u16string list;
  // 30 entries of 11 characters, from "2026-0010, " to "2026-0039, ", make 330 characters without
  // a line break.
  for (int i = 10; i < 40; ++i) list += u"2026-00" + platform::FromUtf8(std::to_string(i)) + u", ";
  return list;
}

// Readers can read the numbers of a list, and see when there are more.
TEST(CutFigures, OfAListKeepTheirLinesOrEndInAnEllipsis) {
  const Font* const font = platform::DefaultReportFont();
  const std::u16string list = LongList();
  for (const bool wraps : {false, true}) {
    for (std::int32_t width = 200; width < 2000; width += 150) {
      SCOPED_TRACE(width);
      platform::Bitmap bitmap(1, 1);
      platform::DeviceContext context(bitmap);
      CDCDevice device(context);
      const FontSelection selected(device, font);
      CMarkupTextSource source{list, 0, {.WordWrap = wraps}, {}};
      const Size box{width, 2 * font->Height()};
      std::optional<ShrunkFontSelection> shrunk;
      ShowFigureWhole(shrunk, device, source, box);
      const Font* const drawn = device.CurrentFont();
      EXPECT_EQ(source.Text, list);
      EXPECT_EQ(source.Format.WordWrap, wraps);
      EXPECT_GE(drawn->Description().Points(), 0.4 * font->Description().Points());
      // Either the list ends in an ellipsis and keeps the very font that was selected, compared by
      // pointer, or it has none and must fit as a whole.
      if (source.Format.EndEllipsis) {
        EXPECT_EQ(drawn, font);
      } else {
        EXPECT_LE(CalcFormattedTextSize(list, width, source.Format, drawn).width, width);
        // Without wrapping the list is a single line, and its width says enough. With wrapping its
        // lines also have to fit the height.
        EXPECT_TRUE(!wraps || ShowsAllLines(list, box, source.Format, drawn));
      }
    }
  }
}

TEST(CutFigures, OfAListWithTagsKeepTheirSize) {
  const Font* const font = platform::DefaultReportFont();
  const Size box{30 * font->CharacterWidth(u'0'), 2 * font->Height()};
  // The 21 expected characters must stand in the first line at full size: a break would put "|"
  // among them, a shrunk font "<" in front.
  const auto shown = LinesShown(u"<b>" + LongList(), {.HtmlTags = 1}, box, font);
  EXPECT_TRUE(shown.starts_with(u"2026-0010, 2026-0011,"));
}

// A hidden column may hold a number for a script, which must not look like a digit of its
// neighbour.
TEST(CutFigures, AreCutWhereHalfADigitHasNoRoom) {
  const Font* const font = platform::DefaultReportFont();
  const std::int32_t digit = font->CharacterWidth(u'0');
  // With a digit of 6 pixels the widths would be -1, 0, 2 and 4, and just 4 is over the half of 3.
  // A box without width, or with a negative one, gets no shrunk font.
  for (const std::int32_t width : {-1, 0, digit / 2 - 1, digit / 2 + 1}) {
    testing_support::TraceDevice device;
    const FontSelection selected(device, font);
    CMarkupTextSource source{u"1234", 0, {}, {}};
    std::optional<ShrunkFontSelection> shrunk;
    ShowFigureWhole(shrunk, device, source, {width, font->Height()});
    EXPECT_EQ(shrunk.has_value(), width > digit / 2) << width;
  }
}

}  // namespace
}  // namespace ZRReuse
