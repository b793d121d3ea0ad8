/*
 * Checks which face supplies each character of a font, how wide and high the results are, and how
 * CMeasureFont adds them up. Fonts and faces are shared within a process, so the tests compare
 * them by address. Tests that change what the whole process sees, such as installed fonts, file
 * limits or the environment, run in a child process and report through its exit code.
 */
#include <fontconfig/fontconfig.h>
#include <gtest/gtest.h>
#include <sys/resource.h>

#include "Reuse/Draw/CMeasureFont.h"
#include "platform/fonts/signs.h"
#include "support/folders.h"

namespace {

using platform::Font;
using ZRReuse::CMeasureFont;

// CY counts ten-thousandths, so 10.5 points become 105000.
const Font* FontOf(std::u16string_view name, double points, std::int16_t weight = 400) {
  return Font::Get({std::u16string(name), CY{static_cast<std::int64_t>(points * 10000)}, weight});
}

TEST(Fonts, FamiliesOfTemplatesKeepTheirWidthsAndLineHeights) {
  struct Case {
    const char16_t* name;
    double points;
    int digit, hanzi, height;
  };
  // At 96 dots per inch 9 points are 12 pixels, 10.5 are 14 and 12 are 16. That is the width of a
  // Chinese character here, even under a Latin name, while digits and heights follow the face. A
  // leading @ changes no measure.
  for (const Case& c : {Case{u"宋体", 9, 6, 12, 12}, Case{u"SimSun", 10.5, 7, 14, 14},
                        Case{u"仿宋_GB2312", 12, 8, 16, 16}, Case{u"黑体", 12, 8, 16, 16},
                        Case{u"@宋体", 9, 6, 12, 12}, Case{u"AR PL UMing CN", 9, 6, 12, 13},
                        Case{u"华文宋体", 10.5, 7, 14, 14}, Case{u"华文楷体", 10.5, 7, 14, 14},
                        Case{u"PMingLiU", 10.5, 7, 14, 14}, Case{u"Arial", 12, 9, 16, 17},
                        Case{u"courier new", 12, 10, 16, 18}}) {
    const Font* font = FontOf(c.name, c.points);
    EXPECT_EQ(font->CharacterWidth(u'0'), c.digit) << c.points;
    EXPECT_EQ(font->CharacterWidth(u'中'), c.hanzi) << c.points;
    EXPECT_EQ(font->Height(), c.height) << c.points;
    // The description keeps the name that was asked for, whichever face stands in for it.
    EXPECT_EQ(font->Description().name, c.name);
  }
}

TEST(Fonts, CharactersThatAFaceLacksComeFromAnother) {
  const Font* font = FontOf(u"Arial", 12);
  EXPECT_EQ(font->Face().GlyphOf(u'A').face, &font->Face().MainFace());
  EXPECT_NE(font->Face().GlyphOf(u'中').face, &font->Face().MainFace());
  // Glyph 0 is the sign for a missing character, so a lender that had nothing to offer would be
  // noticed here.
  EXPECT_NE(font->Face().GlyphOf(u'中').glyph, 0u);
  EXPECT_EQ(font->CharacterWidth(0xFEFF), 0);
}

TEST(Fonts, RareLettersComeFromAFaceOfTheirScript) {
  for (const auto& [name, letter, lender] : {std::tuple(u"微软雅黑", u'ễ', u"DejaVu Sans"),
                                             {u"Times New Roman", u'ẟ', u"DejaVu Serif"}}) {
    // The lender is the same object as the main face of the font under its own name, which is why
    // the addresses can be compared.
    const auto* const wanted = &FontOf(lender, 9)->Face().MainFace();
    EXPECT_EQ(FontOf(name, 9)->Face().GlyphOf(letter).face, wanted);
  }
}

TEST(Fonts, AFamilyThatIsMissingGetsAFaceOfItsOwnScript) {
  for (const auto& [name, isChinese] :
       {std::pair(u"Georgia", false), {u"Tahoma", false}, {u"幼圆", true}, {u"STHeiti", true}}) {
    const auto& face = FontOf(name, 9)->Face();
    EXPECT_EQ(face.GlyphOf(u'中').face == &face.MainFace(), isChinese) << face.MainFace().Path();
  }
}

TEST(Fonts, ChinesePunctuationIsThatOfTheMainland) {
  // The stand-ins of these faces have their full stop in the middle of its square.
  const auto& low = FontOf(u"微软雅黑", 9)->Face().GlyphOf(u'。');
  for (const char16_t* name : {u"宋体", u"楷体", u"黑体", u"Arial"}) {
    const Font* font = FontOf(name, 9);
    // Even faces with a full stop of their own give way to the one that 微软雅黑 gets, and it fills a
    // square of 12 pixels at 9 points.
    EXPECT_EQ(font->Face().GlyphOf(u'。').face->Path(), low.face->Path());
    EXPECT_EQ(font->CharacterWidth(u'。'), 12);
  }
  EXPECT_EQ(FontOf(u"黑体", 9)->CharacterWidth(u'“'), 12);
  const auto& asked = FontOf(u"AR PL UMing CN", 9)->Face();
  // A family that is asked for by its own name keeps its own full stop.
  EXPECT_EQ(asked.GlyphOf(u'。').face, &asked.MainFace());
}

TEST(Fonts, SymbolFontsShowTheirSigns) {
  // Text and signs are paired by index, so each character must have a sign of exactly one unit. A
  // private form is 0xF000 plus the code: F0FE is þ (FE), and both show ☑.
  const struct {
    const char16_t *name, *standIn;
    std::u16string text, signs;
  } cases[] = {
      {u"Wingdings", u"DejaVu Sans", u"þ\uF0FE\uF0E0J", u"☑☑→☺"},
      {u"Wingdings 2", u"DejaVu Sans", u"R", u"☑"},
      // A hard space is a blank in any font, and only its private form is the euro sign.
      {u"symbol", u"Times New Roman", u"m\u00A3\uF06C\uF0D8\u00AD\uF035\uF0A0", u"µ≤λ¬↑5€"},
      {u"Symbol", u"Times New Roman", u"\u00A05剂", u"\u00A05剂"}};
  for (const auto& [name, standIn, text, signs] : cases) {
    EXPECT_EQ(platform::WithSigns(text, name), signs);
    for (std::size_t i = 0; i < text.size(); ++i) {
      const auto& shown = FontOf(name, 9)->Face().GlyphOf(text[i]);
      EXPECT_NE(shown.glyph, 0u);
      EXPECT_EQ(shown.glyph, FontOf(standIn, 9)->Face().GlyphOf(signs[i]).glyph) << i;
    }
  }
}

TEST(Fonts, AnInstalledSymbolFontShowsItsOwnSigns) {
  const auto inFreshProcess = [] {
    const auto* file = reinterpret_cast<const FcChar8*>(TEST_DATA "/fonts/symbol.ttf");
    // The file has to be added before the first font is asked for, because that is when the list
    // of fonts is read.
    FcConfigAppFontAddFile(nullptr, file);
    const platform::Typeface& face = FontOf(u"Symbol", 9)->Face();
    // The plain letter and its private form, 0xF000 + 0x6D for m, are both found in the font's own
    // face.
    for (const char16_t own : {u'm', u'\uF06D', u'\u00A3'}) {
      const auto& glyph = face.GlyphOf(own);
      if (glyph.face != &face.MainFace() || glyph.glyph == 0) _exit(1);
    }
    // This face lacks l, so the sign for it, λ, is lent by another one. SignOf still names the
    // usual sign for m although the installed font draws its own.
    const auto& lent = face.GlyphOf(u'l');
    const bool isLambda = lent.glyph == FontOf(u"DejaVu Sans", 9)->Face().GlyphOf(u'λ').glyph;
    _exit(isLambda && platform::SignOf(u'm', u"Symbol") == u'µ' ? 0 : 2);
  };
  // In this style the child starts the test program anew. A mere fork would inherit the fonts that
  // earlier tests have loaded.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(inFreshProcess(), testing::ExitedWithCode(0), "");
}

TEST(Fonts, AFileThatCouldNotBeOpenedIsTriedAgain) {
  const auto inFreshProcess = [] {
    const auto failsWithoutDescriptors = [](auto step) {
      rlimit limit{};
      getrlimit(RLIMIT_NOFILE, &limit);
      // Only the soft limit falls to 0: files already open go on working, new ones fail, and the
      // unchanged hard limit lets the old value be set again.
      const rlimit none{0, limit.rlim_max};
      setrlimit(RLIMIT_NOFILE, &none);
      bool hasFailed = false;
      try {
        step();
      } catch (const platform::FontError&) {
        hasFailed = true;
      }
      setrlimit(RLIMIT_NOFILE, &limit);
      return hasFailed;
    };
    // The first need reads the list of fonts, the second a face, the third a face that stands in.
    const auto first = [] { return FontOf(u"Arial", 9)->CharacterWidth(u'a'); };
    const auto second = [] { return FontOf(u"Courier New", 9)->CharacterWidth(u'a'); };
    // The face of Arial is already loaded by the first step, so the file that is missing now is
    // that of the lender for 茶.
    const auto third = [] { return FontOf(u"Arial", 9)->Face().GlyphOf(u'茶').glyph; };
    // Each step runs once without descriptors and must throw, then once more and must give a
    // result. A remembered failure would make the second run fail. The exit code tells which step
    // it was.
    if (!failsWithoutDescriptors(first) || !first()) _exit(1);
    if (!failsWithoutDescriptors(second) || !second()) _exit(2);
    _exit(failsWithoutDescriptors(third) && third() ? 0 : 3);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(inFreshProcess(), testing::ExitedWithCode(0), "");
}

TEST(Fonts, FacesThatHoldOnlyPicturesAreNotUsed) {
  const auto inFreshProcess = [] {
    // It has to be set before the first use of a font, since fontconfig reads its configuration
    // then.
    setenv("FONTCONFIG_FILE", TEST_DATA "/fonts/pictures/fonts.conf", 1);
    const Font* const font = FontOf(u"Arial", 9);
    const auto& glyph = font->Face().GlyphOf(0xF0000);  // Only the face of pictures has it.
    // The character stays missing, glyph 0, and its width stays within twice the height of the
    // font.
    if (glyph.glyph != 0 || font->CharacterWidth(0xF0000) > 2 * font->Height()) _exit(1);
    const Font* const pictures = FontOf(u"Pictures", 9);
    // Asking for the family of pictures by name still gives a font with a usable height and a
    // letter narrower than that.
    _exit(pictures->Height() > 0 && pictures->CharacterWidth(u'A') < pictures->Height() ? 0 : 2);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(inFreshProcess(), testing::ExitedWithCode(0), "");
}

TEST(Fonts, TheLanguageOfTheProcessChoosesNoFace) {
  const auto inFreshProcess = [] {
    setenv("LC_ALL", "zh_TW.UTF-8", 1);
    const auto& face = FontOf(u"Tahoma", 9)->Face();
    // The comparison is itself the exit code: 0 means that 中 is borrowed, so Tahoma still has a
    // Latin face under a Chinese locale.
    _exit(face.GlyphOf(u'中').face == &face.MainFace());
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(inFreshProcess(), testing::ExitedWithCode(0), "");
}

TEST(Fonts, EqualDescriptionsGiveOneFont) {
  EXPECT_EQ(FontOf(u"Arial", 9), FontOf(u"Arial", 9));
  EXPECT_NE(FontOf(u"Arial", 9), FontOf(u"Arial", 9, 700));
  // WithSize leads to the same shared fonts as Get, so the addresses are equal.
  EXPECT_EQ(FontOf(u"Arial", 9)->WithSize(CY{120000}), FontOf(u"Arial", 12));
}

TEST(Measuring, CountsCharactersAndLines) {
  const CMeasureFont font(FontOf(u"宋体", 9));
  const int height = font.TextHeight();
  // Two letters of 6 and a character of 12 make 24. In the next text \r\n is one break, so there
  // are three lines, and the widest counts. An empty text has no height either.
  EXPECT_EQ(font.MeasureText(u"ab中"), (platform::Size{24, height}));
  EXPECT_EQ(font.MeasureText(u"a\r\n中中\nb"), (platform::Size{24, 3 * height}));
  EXPECT_EQ(font.MeasureText(u""), platform::Size{});
  // A character outside the first plane is one character, not two.
  EXPECT_EQ(font.MeasureText(u"\U00020000").width, font.MeasureChar(0x20000));
  // The ratio narrows the width alone: 3 * 12 * 0.5 = 18.
  EXPECT_EQ(CMeasureFont(font.Font(), 0.5).MeasureText(u"中中中").width, 18);
}

}  // namespace
