#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Reuse/Files/TextFile.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "support/folders.h"
#include "support/http_server.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"
#include "user_texts.h"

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
  auto text =
      platform::ToUtf8(ZRReuse::DecodeTextBytes(ZRReuse::ReadFileOrThrow(TemplatePath(name))));
  const std::string version = "6.0.0.0";
  const auto current = platform::ToUtf8(CZRReport::Create()->Version());
  for (auto at = text.find(version); at != text.npos; at = text.find(version, at + 1)) {
    text.replace(at, version.size(), current);
  }
  return text;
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
      {"grid.zrf", zrdtObject, zrsfText, zrtemUTF8},
      {"grid-json.zrf", zrdtJSON, zrsfText, zrtemUTF8},
      {"grid-base64.zrf", zrdtJSON, zrsfBinBase64, zrtemUnicode},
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
    const bool isGrid = each.file.starts_with("grid");
    EXPECT_EQ(TextOf(*copy, zrdtObject), ExpectedText(isGrid ? "grid.zrf" : "keyword.zrf"));
    EXPECT_EQ(TextOf(*copy, zrdtJSON), ExpectedText(isGrid ? "grid-json.zrf" : "json.zrf"));
  }
  EXPECT_THAT(user.texts, IsEmpty());
}

TEST(ReportTemplate, EarlyVersionsBreakTextsWithTwoCarriageReturns) {
  const auto report = CZRReport::Create();
  ASSERT_TRUE(report->LoadFromStr(
      u"Object Report\r\nVersion='3.5'\r\nDescription='a\r\r\r\r'b'\r\rc'\r\r\nEnd\r\r"));
  EXPECT_EQ(report->Description, u"a\r\n\r\n'b'\r\nc");
  ASSERT_TRUE(report->LoadFromStr(u"Object Report\rVersion='4.0'\r\rDescription='a'\r\rEnd"));
  EXPECT_EQ(report->Description, u"a");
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
  const struct {
    std::u16string text;
    std::string place;
  } cases[] = {
      {u"Object Report\nTitle='no version'\nEnd", "第 2 行 Title。"},
      {u"Object Sheet\nVersion='6.0'\nEnd", "第 1 行 Object Sheet。"},
      {header + u"Title='cut off'\n", "第 4 行 。"},
      {header + u"\r\n\r\tObject Unknown\nEnd\nEnd", "第 5 行 Object Unknown。"},
      {header + u"Items Unknown\nEnd\nEnd", "第 3 行 Items Unknown。"},
      {header + u"Object PageHeader\nObject Printer\nEnd\nEnd\nEnd", "第 4 行 Object Printer。"},
      {header + u"Items ReportHeader\nItem\nName='a'\nEnd\n", "第 7 行 。"},
      {header + u"Object PageHeader\nItems Control\nItem\nType='Unknown'\nEnd\nEnd\nEnd\nEnd",
       "第 6 行 Type。"},
      {u"{\"Version\":\"6.0\",\r\n\"ImageList\":[{}]}", "第 2 行 }]}。"},
      {u"{\"Version\":\"6.0\",\"ConnectionString\":\"PWD=no end}",
       "第 1 行 \"ConnectionString\"。"},
      {u"{\"Version\":\"6.0\",\r\n\"PageHeader\":{\r\n\"Height\":1\r\n}", "第 4 行"},
      {u"{\"Version\":\"6.0\",\r\n\"Title\":\"cut o", "第 2 行 \"Title\"。"},
      {u"{\"Version\":\"6.0\"},\r\n\"ReportHeader\":[{}]}", "第 2 行 \"ReportHeader\"。"},
      {u"// by hand\n" + header + u"End", "第 1 行 // by hand。"},
      {u"<!DOCTYPE html>\n<title>登录</title>", "第 1 行 <!DOCTYPE html>。"},
      {u"_WR_0123", "第 1 行 _WR_0123。"},
  };
  for (const auto& [text, place] : cases) {
    SCOPED_TRACE(platform::ToUtf8(text));
    RecordedMessages user;
    const auto report = CZRReport::Create();
    report->Title = u"old";
    EXPECT_FALSE(report->LoadFromStr(text));
    ASSERT_EQ(user.texts.size(), 1u);
    EXPECT_THAT(platform::ToUtf8(user.texts[0]), HasSubstr("报表模板已经被破坏"));
    EXPECT_THAT(platform::ToUtf8(user.texts[0]), HasSubstr(place));
    EXPECT_TRUE(report->IsBlank());
    EXPECT_TRUE(report->Title.IsNull());
    EXPECT_EQ(report->TextEncode, zrtemUnicode);
  }
}

TEST(ReportTemplate, UnreadablePropertiesAreNamedAndSkipped) {
  RecordedMessages user;
  const auto report = CZRReport::Create();
  EXPECT_TRUE(report->LoadFromStr(
      u"Object Report\nVersion='6.0'\nColour=Red\nBackImage=-2147483648\nTitle='a'\nEnd"));
  EXPECT_EQ(report->Title, u"a");
  EXPECT_THAT(user.texts,
              ElementsAre(u"遇到无法解析的数据行 'Colour=Red'，本行数据被丢弃。",
                          u"遇到无法解析的数据行 'BackImage=-2147483648'，本行数据被丢弃。"));
}

TEST(ReportTemplate, AuthorsSayYesAndNoInTheirWords) {
  RecordedMessages user;
  const auto boxWith = [](bool isJson, std::u16string value) {
    const auto report = CZRReport::Create();
    const std::u16string property =
        isJson ? u"\"CustomDraw\":" + value + u", \"Visible\":" + value + u", \"BackColor\":" + value
               : u"CustomDraw=" + value + u"\nVisible=" + value + u"\nBackColor=" + value;
    EXPECT_TRUE(report->LoadFromStr(
        isJson ? uR"({"Version":"6.0", "PageHeader":{"Control":[{"Type":"StaticBox", )" + property +
                     u"}]}}"
               : u"Object Report\nVersion='6.0'\nObject PageHeader\nItems Control\nItem\n"
                 u"Type=StaticBox\n" + property + u"\nEnd\nEnd\nEnd\nEnd"));
    return platform::ComPtr<CZRControl>(report->PageHeader->Controls->ItemAt(1));
  };
  for (const bool isJson : {true, false}) {
    const std::u16string quote = isJson ? u"\"" : u"'";
    for (const bool truth : {true, false}) {
      for (const std::u16string word : truth ? std::vector{u"1", u"T", u"true", u"TRUE", u"y", u"Yes"}
                                             : std::vector{u"0", u"F", u"false", u"N", u"no"}) {
        for (const auto& value : {word, quote + word + quote, quote + u" " + word + u" " + quote}) {
          const auto box = boxWith(isJson, value);
          EXPECT_EQ(box->Visible, truth) << platform::ToUtf8(value);
          EXPECT_EQ(box->CustomDraw, truth) << platform::ToUtf8(value);
        }
      }
    }
    // What can't be read leaves the default, and so does a blank, which nobody hears of.
    user.texts.clear();
    for (const std::u16string value : {u"#FF0000", u"perhaps", u" "}) {
      const auto box = boxWith(isJson, quote + value + quote);
      EXPECT_TRUE(box->Visible && !box->CustomDraw && box->BackColor == 0xFFFFFF);
      EXPECT_EQ(std::exchange(user.texts, {}).size(), value == u" " ? 0u : 3u);
    }
  }
}

TEST(ReportTemplate, ACellGrowsWhereverItSaysSo) {
  const auto report = CZRReport::Create();
  ASSERT_TRUE(report->LoadFromStr(uR"({"Version":"6.0", "DetailGrid":{"Column":[{"Name":"A"}],
      "ColumnContent":{"ColumnContentCell":[{"Column":"A", "CanGrow":true, "CanShrink":true,
        "FreeCell":true, "Control":[{"Type":"StaticBox"}, {"Type":"StaticBox"}]}]}}})"));
  const auto& cell = *report->DetailGrid->Columns->ItemAt(1)->ContentCell();
  EXPECT_TRUE(cell.FreeCell() && cell.CanGrow() && cell.CanShrink());
}

TEST(ReportTemplate, ACrossTabMayBeSwitchedOff) {
  const RecordedMessages user;
  const auto report = CZRReport::Create();
  ASSERT_TRUE(report->LoadFromStr(uR"({"Version":"6.0", "DetailGrid":{
      "IsCrossTab":false, "CrossTab":{"HCrossFields":"Region", "ListCols":2}}})"));
  EXPECT_FALSE(report->DetailGrid->CrossTab);
  const auto copy = CZRReport::Create();
  copy->Assign(report.get());
  EXPECT_NE(copy->SaveToStr().find(u"Region"), std::u16string::npos);
  copy->DetailGrid->SetIsCrossTab(1);
  EXPECT_EQ(copy->DetailGrid->CrossTab->ListCols, 2);
  EXPECT_TRUE(user.texts.empty());
}

TEST(ReportTemplate, HostsGoOnDuringAMessage) {
  RecordedMessages user;
  const auto report = CZRReport::Create(), other = CZRReport::Create();
  user.duringMessage = [&] {
    EXPECT_EQ(report->PageHeader->Height, 2);
    report->DeletePageHeader();
    EXPECT_TRUE(other->LoadFromFile(TemplatePath("json.zrf")));
    EXPECT_FALSE(report->LoadFromFile(TemplatePath("json.zrf")));
  };
  EXPECT_TRUE(
      report->LoadFromStr(u"Object Report\nVersion='6.0'\nObject "
                          u"PageHeader\nColour=Red\nHeight=2\nEnd\nTitle='a'\nEnd"));
  EXPECT_EQ(report->Title, u"a");
  EXPECT_TRUE(report->IsBlank());
}

TEST(ReportTemplate, GoesToAWebServerAndBack) {
  RecordedMessages user;
  std::string stored;
  HttpServer server([&](const HttpServer::Request& request) {
    if (request.path != "/a.zrf") return HttpServer::Answer{.status = 404};
    if (request.method == "POST") stored = request.body;
    return HttpServer::Answer{.body = stored};
  });
  const auto url = platform::FromUtf8(server.Url("/a.zrf"));
  const auto report = CZRReport::Create(), copy = CZRReport::Create();
  ASSERT_TRUE(report->LoadFromFile(TemplatePath("compressed.zrf")));
  ASSERT_TRUE(report->SaveToURL(url));
  copy->SetShowProgressUI(-1);
  ASSERT_TRUE(copy->LoadFromURL(url));
  EXPECT_EQ(copy->SaveToBytes(), report->SaveToBytes());
  EXPECT_THAT(user.progress, ElementsAre(u"正在从WEB服务器获取报表模板...", u""));

  EXPECT_FALSE(copy->LoadFromURL(url + u"x"));
  EXPECT_FALSE(copy->SaveToURL(url + u"x"));
  EXPECT_EQ(user.progress.back(), u"");
  EXPECT_EQ(copy->LatestLoadedFile.str(), url);
  EXPECT_EQ(copy->Title, report->Title);
  ASSERT_EQ(user.texts.size(), 2u);
  EXPECT_TRUE(user.texts[0].starts_with(u"从 '" + url + u"x' 读入报表模板失败"));
  EXPECT_TRUE(user.texts[1].starts_with(u"向网络服务 '" + url + u"x' 保存报表模板失败"));
}

// The user decides in debug mode; the text goes where the template came from.
TEST(ReportTemplate, FailedTextIsSavedForDevelopers) {
  const TemporaryFolder folder;
  RecordedMessages user;
  user.answer = true;
  user.chosenPath = (folder.path / "failed.txt").u16string();
  EXPECT_FALSE(CZRReport::Create()->LoadFromStr(u"Object Report\n标题"));
  EXPECT_EQ(ZRReuse::DecodeTextBytes(ZRReuse::ReadFileOrThrow(user.chosenPath)),
            u"Object Report\n标题");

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

TEST(ReportTemplate, WhatCannotBeSentIsNotWrittenBesideTheProgram) {
  RecordedMessages user;
  EXPECT_FALSE(CZRReport::Create()->SaveToFile(u"ftp://user:secret@127.0.0.1/a.zrf"));
  EXPECT_THAT(user.texts,
              ElementsAre(ZRReuse::GetLangString(TextId::FileNotOpenedForWriting,
                                                 {u"ftp://user:***@127.0.0.1/a.zrf"})));
  EXPECT_FALSE(std::filesystem::exists("ftp:"));
}

}  // namespace
}  // namespace ZRDefine
