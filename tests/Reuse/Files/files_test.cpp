/*
 * Covers texts on their way to and from files, failures told by code or by exception, the parts of
 * a path, and dates read from text. The file tests write real files under a temporary folder and
 * lean on Linux paths such as /dev/full. The locale and the largest memory block are settings that
 * outlast a test, so one that changes them sets them again at its end.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Files/TextFile.h"
#include "Reuse/Format/DateTimeText.h"
#include "Reuse/Messages/CZRException.h"
#include "platform/com/memory.h"
#include "platform/files/path.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "support/temporary_folder.h"
#include "support/time_zone.h"

namespace ZRReuse {
namespace {
using namespace std::literals;

// GoogleTest makes a new fixture for each test, so each has a TemporaryFolder of its own.
// Path(u"") names the folder itself, which serves as a name that is no file.
class Files : public testing::Test {
 protected:
  std::u16string Path(std::u16string_view name) const {
    return platform::TextOfPath(folder_.path) + u"/" + std::u16string(name);
  }
  TemporaryFolder folder_;
};

TEST_F(Files, TextsComeBackInEveryEncoding) {
  const std::u16string text = u"A中文\r\n€";
  const struct {
    ZRTextEncodeMode mode;
    // The sv ending keeps the zero byte of "A" in UTF-16; a plain literal would end before it.
    std::string_view ofA;
  } cases[] = {{zrtemAnsi, "A"},
               {zrtemUTF8, "\xEF\xBB\xBF\x41"},
               {zrtemUnicode, "\xFF\xFE\x41\0"sv},
               {zrtemUTF8Pure, "A"}};
  for (const auto& c : cases) {
    EXPECT_EQ(EncodeTextForFile(u"A", c.mode), c.ofA);
    // An empty text gets no byte order mark, whatever the mode.
    EXPECT_EQ(EncodeTextForFile(u"", c.mode), "");
    SaveTextFileOrThrow(text, c.mode, Path(u"text"));
    EXPECT_EQ(DecodeTextBytes(ReadFileOrThrow(Path(u"text"))), text) << c.mode;
  }
  SaveTextFileOrThrow(u"😀", zrtemUTF8Pure, Path(u"text"));
  EXPECT_EQ(DecodeTextBytes(ReadFileOrThrow(Path(u"text"))), u"😀");
  SaveTextFileOrThrow(u"", zrtemUTF8, Path(u"text"));
  EXPECT_EQ(DecodeTextBytes(ReadFileOrThrow(Path(u"text"))), u"");
  // Two marks in a row are both dropped.
  EXPECT_EQ(DecodeTextBytes("\xEF\xBB\xBF\xEF\xBB\xBF\x41"), u"A");
}

TEST_F(Files, WritingCreatesTheFoldersOnTheWay) {
  WriteFileOrThrow(Path(u"a\\b/c.txt"), "1");
  EXPECT_EQ(ReadFileOrThrow(Path(u"a/b/c.txt")), "1");
  // On Linux /dev/full opens but takes no bytes, which tells a failed write from a failed opening.
  EXPECT_EQ(WriteBytesToFile(u"/dev/full", "1"), FileErrorCode::NotWritten);
}

TEST_F(Files, FailuresNameTheFile) {
  std::string bytes = "kept";
  EXPECT_EQ(ReadWholeFile({}, bytes), FileErrorCode::NoFileName);
  EXPECT_EQ(ReadWholeFile(Path(u""), bytes), FileErrorCode::NotOpenedForReading);
  WriteFileOrThrow(Path(u"file"), "12345");
  EXPECT_EQ(WriteBytesToFile(Path(u"file/below"), ""), FileErrorCode::NotOpenedForWriting);
  EXPECT_EQ(WriteBytesToFile(Path(u""), ""), FileErrorCode::NotOpenedForWriting);
  // A largest block of 4 bytes is too small for the 5 in the file. The limit has to be lifted
  // before the next file is read.
  platform::SetLargestBlock(4);
  EXPECT_EQ(ReadWholeFile(Path(u"file"), bytes), FileErrorCode::NoMemory);
  platform::SetLargestBlock(SIZE_MAX);
  // None of the three failed reads has touched the caller's string.
  EXPECT_EQ(bytes, "kept");
  EXPECT_NE(ReadFileOrThrow(u"/proc/self/status"), "");  // its size reads as 0
  try {
    ReadFileOrThrow(u"/没有/a.txt");
    FAIL();
  } catch (const CZRException& exception) {
    EXPECT_EQ(exception.Text(), u"打开文件 '/没有/a.txt' 失败，检查文件名及文件路径是否正确。");
  }
}

TEST(FolderPaths, BothSlashesSeparate) {
  const struct {
    std::u16string_view path, folder, name;
  } cases[] = {{u"/a/b\\c.d", u"/a/b", u"c.d"}, {u"c", u"", u"c"}, {u"/c", u"", u"c"}};
  for (const auto& c : cases) {
    EXPECT_EQ(GetFolderOfPath(c.path), c.folder);
    EXPECT_EQ(GetFileNameOfPath(c.path), c.name);
  }
  EXPECT_TRUE(HasFileExtension(u"a/b.c"));
  // A dot in a folder's name begins no extension.
  EXPECT_FALSE(HasFileExtension(u"a.b/c"));
  EXPECT_EQ(KeepFileNameChars(u"a/b\\c: \"d\"?"), u"abc d");
  // A long title is shortened, here from 90 characters to 66, not refused.
  EXPECT_EQ(FileNameOfTitle(std::u16string(90, u'账')), std::u16string(66, u'账'));
  EXPECT_TRUE(IsValidFilePath(u"/a b/c.d"));
  EXPECT_FALSE(IsValidFilePath(u"/a/b?"));
}

// A short year counts only in the order that the locale writes. In any other, the text is no date
// rather than a false one.
TEST(DateTimeText, ReadsShortYearsWhereTheLocaleWritesThem) {
  constexpr platform::LANGID kChinese = 0x0804, kAmerican = 0x0409, kGerman = 0x0407;
  const auto day = MakeDateTime(2026, 3, 5, 0, 0, 0);
  const struct {
    platform::LANGID language;
    std::u16string_view text;
    // Empty where the text must be refused. "03-05-26" is no date for the American locale, which
    // writes slashes, and the year 1 is none even with all four digits.
    std::optional<DATE> date;
  } cases[] = {
      {kChinese, u"26-03-05", day},          {kAmerican, u"3/5/26", day},
      {kGerman, u"05.03.26", day},           {kAmerican, u"2026-03-05", day},
      {kAmerican, u"03-05-26", {}},          {kGerman, u"05/03/26", {}},
      {kAmerican, u"31/12/25", {}},          {kGerman, u"26-03-05", {}},
      {kChinese, u"0001-01-01", {}},         {kAmerican, u"0001-01-01T00:00:00Z", {}},
      {kAmerican, u"1/1/0001 12:00 AM", {}}, {kGerman, u"01.01.0001 00:00:00", {}},
  };
  for (const auto& [language, text, date] : cases) {
    platform::SetLocale(language);
    EXPECT_EQ(ParseDateTimeText(text), date) << platform::ToUtf8(text) << ' ' << language;
  }
  // The last row leaves the German locale behind, which would reach the tests that run later.
  platform::SetLocale(kChinese);
}

TEST(DateTimeText, ReadsDatesInEveryOrder) {
  // Shanghai is 8 hours ahead of UTC, so 16:00 with Z on the 24th is midnight on the 25th. The
  // rows with an offset keep their written hour: 06:00 is 0.25 of a day, even with -05:00.
  const TimeZone zone("Asia/Shanghai");
  const auto christmas = MakeDateTime(2023, 12, 25, 0, 0, 0);
  const struct {
    std::u16string_view text;
    std::optional<DATE> date;
  } cases[] = {
      {u"2023-12-25", christmas},
      {u"12/25/2023", christmas},
      {u"25.12.2023", christmas},
      {u"2023-12-24T16:00:00.000Z", christmas},
      {u"2023-12-25 06:00:00", *christmas + 0.25},
      {u"2023-12-25T06:00:00-05:00", *christmas + 0.25},
      {u"2023-12-25T06:00+08:00", *christmas + 0.25},
      {u"2023-12-25Z", christmas},
      {u"10:30:00 2023-5-6", MakeDateTime(2023, 5, 6, 10, 30, 0)},
      {u"5/6/2023 3:04:05 PM", MakeDateTime(2023, 5, 6, 15, 4, 5)},
      {u"5/6/2023 12:04am", MakeDateTime(2023, 5, 6, 0, 4, 0)},
      {u"2023年5月6日 下午3点04分", MakeDateTime(2023, 5, 6, 15, 4, 0)},
      {u"5/6/2023 12:04 Amsterdam", MakeDateTime(2023, 5, 6, 12, 4, 0)},
      {u"2023年三月5日", MakeDateTime(2023, 3, 5, 0, 0, 0)},
      {u"2023年十二月25日", christmas},
      {u"2023年十", std::nullopt},
      {u"2023", std::nullopt},
      {u"99999999999999-1-1", std::nullopt},
      {u"", std::nullopt},
      {{}, std::nullopt},
  };
  // "12:04am" becomes 0:04, but the "Am" of "Amsterdam" is no such sign. "5/6/2023" is read as May
  // 6, "25.12.2023" with the day first.
  for (const auto& c : cases) EXPECT_EQ(ParseDateTimeText(c.text), c.date);

  EXPECT_TRUE(MakeDateTime(2024, 2, 29, 0, 0, 0));
  EXPECT_FALSE(MakeDateTime(2023, 2, 29, 0, 0, 0));
  EXPECT_FALSE(MakeDateTime(2023, 1, 1, 25, 0, 0));
  // A year of two digits is refused here, not taken for 2023.
  EXPECT_FALSE(MakeDateTime(23, 1, 1, 0, 0, 0));
}

}  // namespace
}  // namespace ZRReuse
