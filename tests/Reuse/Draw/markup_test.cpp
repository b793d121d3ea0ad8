/*
 * Follows marked-up text from its source to its place on the page. Looks() has CMarkupText divide
 * a text into runs and writes down their styles; Place() also lays the runs out with
 * PlaceMarkupText and writes the positions of pieces and rules. Both give strings, so a table of
 * cases can state a whole result in one line. The remaining tests check heights, the division of a
 * text among boxes, and the short lead that can replace the text before a given place.
 */
#include <gtest/gtest.h>

#include <random>
#include <sstream>

#include "Reuse/Draw/MarkupLayout.h"
#include "Reuse/Draw/MarkupLead.h"
#include "platform/text/encoding.h"

using namespace ZRReuse;

namespace {

// Digits and letters are 6 pixels wide, Chinese characters 12; a line is 12.25 high.
const Font* Song() { return Font::Get({u"宋体", CY{90000}, 400, 134}); }

// With this alignment the first line begins at the corner of the rectangle, so the expected
// positions need no further offset.
CTextFormatData TopLeft() {
  CTextFormatData format;
  format.TextAlign = static_cast<ZRTextAlign>(kAlignLeft | kAlignTop);
  return format;
}

// The runs of a text with what distinguishes them from plain ones.
std::string Looks(std::u16string_view source) {
  const CMarkupText text(source, Song());
  std::ostringstream out;
  for (const CMarkupRun& run : text.Runs()) {
    const auto& style = run.Style;
    const auto& font = style.Font->Description();
    // Start and End count in the characters that remain without tags, not in the source.
    out << '[' << platform::ToUtf8(text.Characters().substr(run.Start, run.End - run.Start));
    if (font.weight != 400) out << " bold";
    if (font.italic) out << " italic";
    if (font.size.units != 90000) out << ' ' << font.Points();
    if (font.name != u"宋体") out << ' ' << platform::ToUtf8(font.name);
    // The lowest byte is red, so rgb(0,128,255) appears as #ff8000 and pure red as #ff. The stream
    // goes back to decimal for the numbers that follow.
    if (style.Color != 0) out << " #" << std::hex << style.Color << std::dec;
    if (style.Underline) out << " u";
    if (style.UnderlineToEdge) out << " U";
    if (style.Strikeout) out << " strike";
    if (style.Subscript) out << " sub";
    if (run.Kind == CMarkupRun::Kind::Icon) out << " icon " << run.Number;
    if (run.Kind == CMarkupRun::Kind::Picture)
      out << " picture " << run.Number << ' ' << run.Size.width << 'x' << run.Size.height;
    out << ']';
  }
  return out.str();
}

TEST(Markup, ALeadHasTheEffectOfTheTextThatItStandsFor) {
  const std::u16string_view pieces[] = {u"a",
                                        u"\n",
                                        u"<p>",
                                        u"<br>",
                                        u"<b>",
                                        u"</b>",
                                        u"<u>",
                                        u"</u>",
                                        u"<sup>",
                                        u"<sub>",
                                        u"</sub>",
                                        u"<font size=16>",
                                        u"<font face=楷体>",
                                        u"<font color=#FF0000>",
                                        u"</font>",
                                        u"</font>"};
  // It shows whether a paragraph has begun, and what each end of a tag brings back.
  const std::u16string probe = u"<p>x</font>x</sup>x</font>x</font>x";
  const auto looksBehind = [&](const std::u16string& text) {
    // None of the pieces makes text italic, so the first italic run is the beginning of the probe.
    // Everything before its bracket is cut off, as only the effect on later text is compared.
    const std::string looks = Looks(text + u"<i>" + probe);
    return looks.substr(looks.rfind('[', looks.find(" italic")));
  };
  // The generator has its default seed, so every run of the test builds the same texts.
  std::mt19937 chance;
  for (int i = 0; i < 500; ++i) {
    std::u16string text = i % 4 ? u"" : u"[_color#=rgb(0,0,255)]";
    // Texts have from 0 to 8 pieces, and ends of tags may come without a beginning.
    for (int count = i % 9; count > 0; --count) text += pieces[chance() % std::size(pieces)];
    EXPECT_EQ(looksBehind(MarkupLeadOf(text)), looksBehind(text)) << platform::ToUtf8(text);
  }
  // Closed tags leave nothing behind, the bold that is still open stays, and the break is kept as
  // a plain newline.
  EXPECT_EQ(MarkupLeadOf(u"<b>a</b><font size=9>b<sup>2</sup></font><b>c<br>"), u"<b>\n");
}

TEST(Markup, TagsChangeTheLookOfWhatFollows) {
  // An end closes its own kind of tag, even across others. Black inside a red text stays red. An
  // icon or picture becomes one replacement character, U+FFFC, but a number or size that is not
  // accepted leaves plain text. Raised and lowered text has half the size. Case matters: <U>
  // underlines to the edge, <u> just the letters, and <B> is no tag.
  const struct {
    const char16_t* source;
    const char* looks;
  } cases[] = {
      {u"<b>x</b>y", "[x bold][y]"},
      {u"<b>x<i>y</b>z</i>", "[x bold][y bold italic][z italic]"},
      {u"<u>a</u><U>b</U><strike>c</strike>", "[a u][b U][c strike]"},
      {u"<font size=20>big</font>small", "[big 20][small]"},
      {u"<font face=\"楷体\">a<font color=#fF0000>b</font>c</font>d",
       "[a 楷体][b 楷体 #ff][c 楷体][d]"},
      {u"<font color=\"rgb(0,128,255)\">a</font>", "[a #ff8000]"},
      {u"<font color=#FF0000>a<font color=#000000>b", "[a #ff][b #ff]"},
      {u"[_color#=rgb(255,0,0)]<b>-1</b>", "[-1 bold #ff]"},
      {u"</font>a", "[a]"},
      {u"H<sub>2</sub>O<sup>+</sup>", "[H][2 4.5 sub][O][+ 4.5]"},
      {u"a<br/>b<br>c", "[a][\n][b][\n][c]"},
      {u"<p>a</p><p>b", "[a][\n][b]"},
      {u"<icon>1</icon><icon>7</icon>", "[\xEF\xBF\xBC icon 1][7]"},
      {u"<img>2,16,20</img><img>x</img>", "[\xEF\xBF\xBC picture 2 16x20][x]"},
      // Everything else is text.
      {u"<B>x<b y>1 < 2", "[<B>x<b y>1 < 2]"},
      {u"<font>a</font size=2><font weight=1>", "[<font>a</font size=2><font weight=1>]"},
      {u"<font face=a name that is much too long to be that of a font>",
       "[<font face=a name that is much too long to be that of a font>]"},
      {u"<", "[<]"},
      {u"", ""},
  };
  for (const auto& each : cases) EXPECT_EQ(Looks(each.source), each.looks);
}

std::string Place(std::u16string_view source, const Rect& rect,
                  const CTextFormatData& format = TopLeft()) {
  const CMarkupText text(source, Song());
  const CPlacedMarkup placed = PlaceMarkupText(text, {source, 0, format, {}}, rect, Song(), true);
  std::ostringstream out;
  for (const CMarkupPiece& piece : placed.Pieces) {
    const auto& [shown, x, y, width, ratio, angle] = piece.Line;
    // A piece without text is an icon or a picture and is described by its box.
    if (shown.empty()) {
      out << '(' << piece.Box.left << ',' << piece.Box.top << ' ' << piece.Box.Width() << 'x'
          << piece.Box.Height() << ')';
    } else {
      out << platform::ToUtf8(shown) << '@' << x << ',' << y << '+' << width << ' ';
    }
  }
  for (const CMarkupRule& rule : placed.Rules)
    out << '_' << rule.Left << '-' << rule.Right << ',' << rule.Y;
  return out.str();
}

TEST(Markup, PiecesStandOnTheirLines) {
  const Rect rect{10, 0, 110, 60};
  // Positions include the 10 of the left edge. Each tag begins a new piece, which starts where the
  // last one ended: 10, then 10 + 12, then 22 + 12.
  EXPECT_EQ(Place(u"中<b>文</b>ab", rect), "中@10,0+12 文@22,0+12 ab@34,0+12 ");
  EXPECT_EQ(Place(u"a<br>b\r\nc", rect), "a@10,0+6 b@10,12+6 c@10,24+6 ");
  // The rule of <u> ends with its letters at 22, that of <U> runs on to the right edge, 110.
  EXPECT_EQ(Place(u"<u>ab</u>c<U>d</U>", rect), "ab@10,0+12 c@22,0+6 d@28,0+6 _10-22,12_28-110,12");
  // The icon of 10 has a margin of 1 on each side, so the picture starts at 10 + 12. Both stand on
  // 12: a picture of 20 begins at -8, above the rectangle.
  EXPECT_EQ(Place(u"<icon>1</icon><img>1,30,20</img>", rect), "(11,2 10x10)(22,-8 30x20)");
  // Two pixels follow slanted text before upright text: c stands at 24 instead of 22.
  EXPECT_EQ(Place(u"<i>ab</i>c", rect), "ab@10,0+12 c@24,0+6 ");
  // Wrapped lines fill the width; a tag inside a word is no place to break it.
  EXPECT_EQ(Place(u"中文中文中 ab<b>cd</b>ef中", {0, 0, 91, 60}),
            "中文中文中@0,0+91 ab@0,12+12 cd@12,12+12 ef中@24,12+24 ");
}

TEST(Markup, LinesFollowSpacingAndAlignment) {
  CTextFormatData format = TopLeft();
  format.LineSpacing = -2;
  // The spacing is added to the height of a line and may be negative: 12.25 - 2 puts the second
  // line at 10.
  EXPECT_EQ(Place(u"a<br>b", {0, 0, 100, 100}, format), "a@0,0+6 b@0,10+6 ");
  format.LineSpacing = 4;
  EXPECT_EQ(Place(u"<font size=18>a</font><br>b", {0, 0, 100, 100}, format), "a@0,0+12 b@0,27+6 ");
  format.TextAlign = zrtaTopCenter;
  // The wrapped line is spread over all 30 pixels despite the alignment; the last one is centred,
  // (30 - 12) / 2 = 9.
  EXPECT_EQ(Place(u"中文中", {0, 0, 30, 100}, format), "中文@0,0+30 中@9,16+12 ");
}

TEST(Markup, LettersOfAllSizesShareABaseline) {
  const Font* big = Song()->WithSize(CY{180000});
  // The small letter is lowered by the difference of the ascents, which puts both letters on one
  // baseline.
  const std::string lower = std::to_string(big->Ascent() - Song()->Ascent());
  EXPECT_EQ(Place(u"a<font size=18>中</font><br>b", {0, 0, 100, 100}),
            "a@0," + lower + "+6 中@6,0+24 b@0,23+6 ");
  EXPECT_EQ(Place(u"H<sub>2</sub><sup>3</sup>", {0, 0, 100, 100}), "H@0,0+6 2@6,6+3 3@9,0+3 ");
}

TEST(Markup, MeasuresAndSplits) {
  CMarkupTextSource source{u"<b>中文中文</b>中文<br>中<p>文", 0, TopLeft(), {}};
  EXPECT_EQ(CalcMarkupTextHeight(source, 50, Song()), 50);  // four lines
  // At this width nothing wraps, and the break and the paragraph alone make three lines.
  EXPECT_EQ(CalcMarkupTextHeight(source, 500, Song()), 37);

  // Tags without any characters take no height, not even that of an empty line.
  EXPECT_EQ(CalcMarkupTextHeight({u"<b></b>", 0, TopLeft(), {}}, 500, Song()), 0);

  std::vector<std::string> pieces;
  const Size box{50, 26};
  for (bool all = false; !all;) {
    const CTextFit fit = CalcMarkupTextFit(source, box, Song());
    // A length of 0 would never move the start, and the loop would not end.
    ASSERT_GT(fit.Length, 0u);
    pieces.push_back(platform::ToUtf8(source.Text.substr(source.Start, fit.Length)));
    // Length counts characters of the source, tags included, so the pieces joined together give
    // the source again. The break belongs to the piece that it ends.
    source.Start += fit.Length;
    all = fit.All;
  }
  EXPECT_EQ(pieces, (std::vector<std::string>{"<b>中文中文</b>中文<br>", "中<p>文"}));
}

TEST(Markup, ALaterPieceKeepsTheLookOfItsBeginning) {
  // The start, 7, lies behind the 3 characters of the tag and 4 of the text. The whole source is
  // parsed all the same, so the bold that began earlier still holds for the two characters that
  // are left.
  const CMarkupTextSource source{u"<b>中文中文中文", 7, TopLeft(), {}};
  const CMarkupText text(source.Text, Song());
  const auto placed = PlaceMarkupText(text, source, {0, 0, 100, 20}, Song(), true);
  ASSERT_EQ(placed.Pieces.size(), 1u);
  EXPECT_EQ(placed.Pieces[0].Line.Text, u"中文");
  EXPECT_EQ(placed.Pieces[0].Run->Style.Font->Description().weight, 700);
}

}  // namespace
