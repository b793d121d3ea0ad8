/*
 * Tests which messages reach the user and with what text. A recorder collects the shown texts in
 * order, while switches shared by the process silence single kinds of message; the fixture resets
 * them after each test so that none leaks into the next. The log test does without the recorder
 * and reads stderr.
 */
#include "Reuse/Messages/Messages.h"

#include <gmock/gmock.h>

#include "support/recorded_messages.h"
#include "user_texts.h"

using namespace ZRReuse;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Messages : public testing::Test {
 protected:
  RecordedMessages user;
  void TearDown() override { Switches() = {}; }
};

TEST_F(Messages, EachSwitchSilencesItsOwnKind) {
  // Clears the record and sends one message of each kind, so that each call shows the effect of
  // the switches set so far. They add up during the test.
  const auto all = [&] {
    user.texts.clear();
    ShowErrorMessageIfEnabled(u"error");
    ShowExceptionMessageIfEnabled(CZRException(u"exception"));
    ShowMessageIfEnabled(u"notice", MessageStyle::Information);
    ShowTemplateLoadFailMessage(u"http://x/a.grf", false, u"404");
    return user.texts;
  };
  const std::u16string remote =
      u"从 'http://x/a.grf' 读入报表模板失败，请检查网络连接、URL及读取权限。错误提示：404";
  EXPECT_THAT(all(), ElementsAre(u"error", u"exception", u"notice", remote));
  Switches().DisableExceptionMsg = true;
  EXPECT_THAT(all(), ElementsAre(u"notice", remote));
  Switches().DisableNormalMsg = true;
  EXPECT_THAT(all(), ElementsAre(remote));
  Switches().DisableHttpFailedMsg = true;
  EXPECT_THAT(all(), IsEmpty());
  // ShowMessage asks no switch, unlike the calls above.
  ShowMessage(u"always", MessageStyle::Information);
  EXPECT_THAT(user.texts, ElementsAre(u"always"));
}

TEST_F(Messages, InternalErrorsNameTheirPlace) {
  ShowInternalErrorAtIfEnabled({"main", "Run", 12});
  EXPECT_THAT(user.texts,
              ElementsAre(u"发生未知的错误，任务已经中止。\r\n代码文件：main；函数：Run；"
                          u"代码行：12"));
}

TEST_F(Messages, UnexpectedFailuresTellTheirCause) {
  // The cause comes from what() for a standard exception and from the engine's own text for lack
  // of memory. Something thrown that is no exception, such as an int, adds nothing.
  const auto told = [](const auto& exception) {
    return TextWithCause(u"It failed.", std::make_exception_ptr(exception));
  };
  EXPECT_EQ(told(std::runtime_error("no group")), u"It failed.\r\n原因：no group");
  EXPECT_EQ(told(std::bad_alloc()), u"It failed.\r\n原因：" + GetLangString(TextId::OutOfMemory));
  EXPECT_EQ(told(1), u"It failed.");
}

TEST_F(Messages, UnreadableDataIsShownInPart) {
  // 999 characters are shown whole; of 2000, the first 1000 remain, followed by dots.
  ShowTextDataParseFailMessage(u"a.json", {}, std::u16string(999, u'x'));
  ShowTextDataParseFailMessage(u"a.json", {}, std::u16string(2000, u'x'));
  const auto shown = u"\n数据如下：\r\n" + std::u16string(999, u'x');
  ASSERT_EQ(user.texts.size(), 2u);
  EXPECT_TRUE(user.texts[0].ends_with(shown));
  EXPECT_TRUE(user.texts[1].ends_with(shown + u"x\r\n..."));
}

TEST(Log, HoldsOneLineForEachMessage) {
  testing::internal::CaptureStderr();
  // The line break and the escape character after it become one blank, so a message cannot spread
  // over several log lines.
  EXPECT_FALSE(AskYesNo(u"是否？\r\n\x1B[31m第二行"));
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "message: 是否？ [31m第二行\n");
}

}  // namespace
