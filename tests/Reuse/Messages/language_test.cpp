/*
 * Tests how message texts are found and filled, and which language is taken when the wanted one is
 * absent. The fixture writes text files beside the running module, SelectLanguage chooses among
 * the languages at hand, and GetLangString then reads from the choice. That choice is shared by
 * the process, so TearDown goes back to 0x0804 before it removes the files.
 */
#include "Reuse/Messages/Language.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "platform/files/module_file.h"
#include "user_texts.h"

using namespace ZRReuse;

namespace {

// Language libraries beside the engine for as long as the test runs.
class LanguageLibraries : public testing::Test {
 protected:
  void Write(const std::string& name, const std::string& content) {
    const auto file = platform::ModuleFile().parent_path() / name;
    std::filesystem::create_directories(file.parent_path());
    // The temporary stream closes at the end of the statement, so the content is on disk before a
    // language is selected.
    std::ofstream(file) << content;
    files_.push_back(file);
  }
  void TearDown() override {
    SelectLanguage(0x0804);
    for (const auto& file : files_) std::filesystem::remove(file);
    std::error_code error;  // "lang" goes only when empty
    std::filesystem::remove(platform::ModuleFile().parent_path() / "lang", error);
  }

 private:
  std::vector<std::filesystem::path> files_;
};

TEST(Language, FillsTextsWithoutTrustingThem) {
  // Inserted values are not searched for places again: the "%s" given as a value stays, and "7"
  // goes to the next place of the pattern.
  EXPECT_EQ(FillText(u"'%s' at %d, (0X%04X, %u)", {u"%s", u"7", u"00FF", u"1"}),
            u"'%s' at 7, (0X00FF, 1)");
  EXPECT_EQ(FillText(u"100% of %s", {u"all"}), u"100% of all");
  EXPECT_EQ(FillText(u"%s %s %n", {u"one"}), u"one %s %n");
  EXPECT_EQ(FillText(u"none", {u"extra"}), u"none");
}

TEST(Language, OwnTextsKeepTheirLineBreaks) {
  EXPECT_EQ(GetLangString(TextId::DataNotLoadedFromFile, {u"a.xml", u"x"}),
            u"未能从 'a.xml' 载入报表数据，错误提示：x");
  EXPECT_TRUE(
      GetLangString(TextId::SaveForDevelopers).starts_with(u"是否将报表数据进行保存？\r\n后续"));
  std::u16string text = u"kept";
  EXPECT_FALSE(LoadLangString(TextId{12345}, text));
  EXPECT_EQ(text, u"kept");
  EXPECT_EQ(GetLangString(TextId{12345}), u"");
}

// One test, for all of them write to the same folder.
TEST_F(LanguageLibraries, NearestLanguageAtHandIsChosen) {
  constexpr std::u16string_view kEnglish = u"An unknown error has stopped the task.";
  // The literal is split after the byte order mark because the digits of 26001 would otherwise be
  // read as part of the last hex escape.
  Write("zrdeu6.txt",
        "\xEF\xBB\xBF"
        "26001 Unbekannter\\r\\nFehler\r\n# remark\r\n");
  Write("lang/zrcht6.txt", "26001 未知\n");
  Write("zrptg6.txt", "no texts at all\n");
  // The order of rows matters: SelectLanguage returns false for the language in use, so
  // neighbouring rows must choose different ones.
  struct {
    LANGID wanted, chosen;
    std::u16string_view text;
  } const cases[] = {
      {0x0411, 0x0409, kEnglish},  // no Japanese
      {0x0C04, 0x0404, u"未知"},   // Hong Kong reads Taiwan's
      {0x0416, 0x0409, kEnglish},  // Portuguese is damaged
      {0x0407, 0x0407, u"Unbekannter\r\nFehler"},
      {0x0804, 0x0804, u"发生未知的错误，任务已经中止。"},
      {0x0413, 0x0409, kEnglish},  // Dutch is no language of the engine
  };
  for (const auto& c : cases) {
    EXPECT_TRUE(SelectLanguage(c.wanted)) << c.wanted;
    EXPECT_EQ(CurrentLanguage(), c.chosen);
    EXPECT_EQ(GetLangString(TextId::UnknownError), c.text);
    EXPECT_EQ(GetLanguageLibrary() == nullptr, c.chosen == 0x0804);
    // The files written above hold at most one text, and the others must come back empty instead
    // of in another language.
    const bool isWhole = c.chosen == 0x0409 || c.chosen == 0x0804;
    EXPECT_EQ(GetLangString(TextId::FileNotOpenedForWriting).empty(), !isWhole)
        << "no mixture of languages";
  }
  EXPECT_FALSE(SelectLanguage(0x0809)) << "English is in use";
}

}  // namespace
