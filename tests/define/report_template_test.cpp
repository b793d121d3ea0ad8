#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Reuse/Utility/TextFile.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"

namespace ZRDefine {
namespace {
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::u16string TemplatePath(const std::string& name) {
  return platform::FromUtf8(TEST_DATA "/templates/" + name);
}

std::string TextOf(CZRReport& report, ZRDocType type) {
  report.DocType = type;
  report.StorageFormat = zrsfText;
  return platform::ToUtf8(report.SaveToStr());
}

// The text of a file, which an engine of this version would have written.
std::string ExpectedText(const std::string& name) {
  auto text = platform::ToUtf8(ZRReuse::LoadTextFile(TemplatePath(name)));
  const std::string version = "6.0.0.0";
  return text.replace(text.find(version), version.size(),
                      platform::ToUtf8(CZRReport::Create()->Version()));
}

TEST(ReportTemplate, EveryStoredFormGivesTheSameReport) {
  const struct {
    std::string file;
    ZRDocType type;
    ZRStorageFormat form;
    ZRTextEncodeMode encoding;
  } cases[] = {
      {"keyword.zrf", zrdtObject, zrsfText, zrtemUTF8},
      {"keyword-gbk.zrf", zrdtObject, zrsfText, zrtemAnsi},
      {"keyword-utf16.zrf", zrdtObject, zrsfText, zrtemUnicode},
      {"compressed.zrf", zrdtObject, zrsfBinary, zrtemUTF8},
      {"base64.zrf", zrdtObject, zrsfBinBase64, zrtemUTF8},
      {"version5.zrf", zrdtObject, zrsfText, zrtemUTF8},
      {"json.zrf", zrdtJSON, zrsfText, zrtemUTF8},
      {"json-utf16.zrf", zrdtJSON, zrsfText, zrtemUnicode},
      {"json-other-tool.zrf", zrdtJSON, zrsfText, zrtemUTF8},
  };
  RecordedMessages user;
  const TemporaryFolder folder;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.file);
    const auto report = CZRReport::Create();
    ASSERT_TRUE(report->LoadFromFile(TemplatePath(each.file)));
    EXPECT_EQ(report->DocType, each.type);
    EXPECT_EQ(report->StorageFormat, each.form);
    EXPECT_EQ(report->TextEncode, each.encoding);

    const auto copy = CZRReport::Create();
    const auto path = (folder.path / each.file).u16string();
    ASSERT_TRUE(report->SaveToFile(path));
    ASSERT_TRUE(copy->LoadFromFile(path));
    EXPECT_EQ(copy->LatestLoadedFile.str(), path);
    EXPECT_EQ(copy->StorageFormat, each.form);
    EXPECT_EQ(copy->TextEncode, each.encoding);
    EXPECT_EQ(TextOf(*copy, zrdtObject), ExpectedText("keyword.zrf"));
    EXPECT_EQ(TextOf(*copy, zrdtJSON), ExpectedText("json.zrf"));
  }
  EXPECT_THAT(user.texts, IsEmpty());
}

TEST(ReportTemplate, EarlyVersionsPrintOnThePrintersPaper) {
  const auto report = CZRReport::Create();
  ASSERT_TRUE(report->LoadFromStr(u"Object Report\nVersion='5.9'\nEnd"));
  EXPECT_FALSE(report->PrintAsDesignPaper);
  ASSERT_TRUE(report->LoadFromStr(u"Object Report\nVersion='6.0'\nEnd"));
  EXPECT_TRUE(report->PrintAsDesignPaper);
}

TEST(ReportTemplate, WhatCannotBeReadLeavesAnEmptyReport) {
  const std::u16string header = u"Object Report\nVersion='6.0'\n";
  const std::u16string cases[] = {
      u"Object Report\nTitle='no version'\nEnd",
      u"Object Sheet\nVersion='6.0'\nEnd",
      header + u"Title='cut off'\n",
      header + u"Object Unknown\nEnd\nEnd",
      header + u"Items Unknown\nEnd\nEnd",
      header + u"Object PageHeader\nObject Printer\nEnd\nEnd\nEnd",
      header + u"Items ReportHeader\nItem\nName='a'\nEnd\n",
      header + u"Object PageHeader\nItems Control\nItem\nType='Unknown'\nEnd\nEnd\nEnd\nEnd",
      u"{\"Version\":\"6.0\",\"ImageList\":[{}]}",
      u"{\"Version\":\"6.0\",\"Title\":\"no end}",
      u"_WR_01234567890123456789",
  };
  for (const auto& text : cases) {
    SCOPED_TRACE(platform::ToUtf8(text));
    RecordedMessages user;
    const auto report = CZRReport::Create();
    report->Title = u"old";
    EXPECT_FALSE(report->LoadFromStr(text));
    ASSERT_EQ(user.texts.size(), 1u);
    EXPECT_THAT(platform::ToUtf8(user.texts[0]), HasSubstr("报表模板已经被破坏"));
    EXPECT_TRUE(report->IsBlank());
    EXPECT_TRUE(report->Title.IsNull());
    EXPECT_EQ(report->TextEncode, zrtemUnicode);
  }
}

TEST(ReportTemplate, UnknownPropertiesAreNamedAndSkipped) {
  RecordedMessages user;
  const auto report = CZRReport::Create();
  EXPECT_TRUE(report->LoadFromStr(u"Object Report\nVersion='6.0'\nColour=Red\nTitle='a'\nEnd"));
  EXPECT_EQ(report->Title, u"a");
  EXPECT_THAT(user.texts, ElementsAre(u"遇到无法解析的数据行 'Colour=Red'，本行数据被丢弃。"));
}

// The user decides in debug mode; the text goes where the template came from.
TEST(ReportTemplate, FailedTextIsSavedForDevelopers) {
  const TemporaryFolder folder;
  RecordedMessages user;
  user.answer = true;
  user.chosenPath = (folder.path / "failed.txt").u16string();
  EXPECT_FALSE(CZRReport::Create()->LoadFromStr(u"Object Report\n标题"));
  EXPECT_EQ(ZRReuse::LoadTextFile(user.chosenPath), u"Object Report\n标题");

  ZRReuse::Switches().DebugMode = false;
  user.texts.clear();
  EXPECT_FALSE(CZRReport::Create()->LoadFromStr(u"Object Report"));
  EXPECT_EQ(user.lastStyle, ZRReuse::MessageStyle::Error);
  ZRReuse::Switches() = {};
}

TEST(ReportTemplate, BatchFilesAreNotWritten) {
  const TemporaryFolder folder;
  RecordedMessages user;
  const auto report = CZRReport::Create();
  EXPECT_FALSE(report->SaveToFile((folder.path / "a.BAT").u16string()));
  EXPECT_EQ(user.texts.size(), 1u);
  EXPECT_TRUE(report->SaveToFile((folder.path / "a.bat.zrf").u16string()));
}

}  // namespace
}  // namespace ZRDefine
