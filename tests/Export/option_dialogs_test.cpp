/*
 * Plays the user of the export option dialogs and checks what reaches the option, the settings and
 * the messages. Each test sets user.inForm, a callback that gets the form while it is shown,
 * changes its controls and sends commands, usually ending with IDOK. ShowOptionDlg tells whether
 * the options were accepted; ExportDirect reaches the same dialog when its third argument is true.
 * Report, message recorder and folder are new for each test, but the export path in COptionIni
 * belongs to the process, so a test that changes it has to put it back.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "Reuse/Messages/Language.h"
#include "Reuse/Window/Form.h"
#include "define/Printer/COptionIni.h"
#include "define/Report/CZRReport.h"
#include "support/desktop_programs.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"
#include "user_texts.h"

using namespace ZRDefine;
using ZRReuse::Form, ZRReuse::IDOK;

namespace {

class OptionDialogs : public testing::Test {
 protected:
  template <class Option = CZRExportOption>
  Option& Prepare(ZRExportType type) {
    // The cast is not checked at run time, so Option has to be the class that belongs to type.
    auto& option = static_cast<Option&>(*report->PrepareExport(type));
    option.FileName = File(u"a");
    return option;
  }
  std::u16string File(const std::u16string& name) { return (folder.path / name).u16string(); }
  static void Check(Form& form, std::int32_t id, bool isChecked) {
    // Setting the box alone changes only its state; the command after it makes the dialog react,
    // as a click would.
    form[id].IsChecked = isChecked;
    form.Command(id);
  }

  const TemporaryFolder folder;
  RecordedMessages user;
  const platform::ComPtr<CZRReport> report = CZRReport::Create();
};

TEST_F(OptionDialogs, WhatIsWrongKeepsTheDialogOpenAndTheOptionAsItWas) {
  std::ofstream(folder.path / "there.pdf") << "old";
  auto& settings = COptionIni::OfProcess();
  const std::u16string remembered = settings.GetExportPath();
  // The fourth case types a bare "there", which is completed from the export path and so meets the
  // existing there.pdf.
  settings.SetExportPath(folder.path.u16string());
  const std::tuple<ZRExportType, int, std::u16string, std::u16string> cases[] = {
      {zretPDF, 221, u"", ZRReuse::GetLangString(TextId::NoExportFile)},
      {zretPDF, 221, u"a*b", ZRReuse::GetLangString(TextId::WrongCharactersInPath)},
      {zretPDF, 221, File(u"there"), u"'" + File(u"there.pdf") + u"' 已存在，要替换它吗?"},
      {zretPDF, 221, u"there", u"'" + File(u"there.pdf") + u"' 已存在，要替换它吗?"},
      {zretCSV, 219, u"", ZRReuse::GetLangString(TextId::NoDelimiter)},
      {zretCSV, 219, u"，", ZRReuse::GetLangString(TextId::WrongDelimiter)},
      {zretXLS, 219, u"0", ZRReuse::GetLangString(TextId::WrongLeastCellSize)},
      {zretXLS, 220, u"21", ZRReuse::GetLangString(TextId::WrongLeastCellSize)}};
  for (const auto& [type, id, typed, message] : cases) {
    auto& option = Prepare(type);
    user.texts.clear();
    user.inForm = [&, id = id, typed = typed](Form& form) {
      form[id].Text = typed;
      form.Command(IDOK);
      // IDOK was refused, so the form still exists here and its focus shows which control is to be
      // corrected.
      EXPECT_EQ(form.FocusId, id);
    };
    EXPECT_FALSE(option.ShowOptionDlg());
    EXPECT_THAT(user.texts, testing::ElementsAre(message));
    EXPECT_EQ(option.FileName.str(), File(u"a"));
  }
  // The checks above are EXPECTs, which do not leave the test; an ASSERT among them could skip
  // this line and leave later tests with a deleted folder.
  settings.SetExportPath(remembered);
}

TEST_F(OptionDialogs, TheExtensionFollowsTheTypeOfFile) {
  auto& workbook = Prepare<CZRE2XLSOption>(zretXLS);
  workbook.FileName = File(u"a.XLS");
  user.inForm = [](Form& form) {
    Check(form, 252, false);
    form.Command(IDOK);
  };
  EXPECT_TRUE(workbook.ShowOptionDlg());
  EXPECT_EQ(workbook.FileName.str(), File(u"a.xlsx"));
  EXPECT_TRUE(workbook.ToXlsxFormat);

  auto& image = Prepare<CZRE2IMGOption>(zretIMG);
  user.inForm = [&](Form& form) {
    // The option held "a" without an ending; the form already shows the one for the preset type.
    EXPECT_EQ(form[221].Text, File(u"a.tif"));
    EXPECT_FALSE(form[261].IsEnabled);
    form[220].Value = zreitPNG;
    form.Command(220);
    EXPECT_TRUE(form[261].IsEnabled);
    // 1000 is more than the option takes: 600 arrives in DPI below.
    form[222].Text = u"1000";
    form.Command(IDOK);
  };
  EXPECT_TRUE(image.ShowOptionDlg());
  EXPECT_EQ(image.FileName.str(), File(u"a.png"));
  EXPECT_EQ(image.DPI, 600);
}

TEST_F(OptionDialogs, APictureAsksForTheFilesOfLaterPagesToo) {
  // Only the name of the second file is taken; a.png itself is free.
  std::ofstream(folder.path / "a_1.png") << "old";
  auto& image = Prepare<CZRE2IMGOption>(zretIMG);
  image.ImageType = zreitPNG;
  // The first round stops at the question about a_1.png. The second writes one file and asks
  // nothing, so a single message is left from both rounds.
  for (const bool isOneFile : {false, true}) {
    user.inForm = [=](Form& form) {
      Check(form, 261, isOneFile);
      form.Command(IDOK);
    };
    EXPECT_EQ(image.ShowOptionDlg(), isOneFile);
  }
  EXPECT_THAT(user.texts, testing::ElementsAre(u"'" + File(u"a_1.png") + u"' 已存在，要替换它吗?"));
}

TEST_F(OptionDialogs, AValueThatTheListLacksStays) {
  auto& option = Prepare<CZRE2TXTOption>(zretTXT);
  option.TextEncode = zrtemUTF8Pure;
  user.inForm = [](Form& form) { form.Command(IDOK); };
  EXPECT_TRUE(option.ShowOptionDlg());
  EXPECT_EQ(option.TextEncode, zrtemUTF8Pure);
}

TEST_F(OptionDialogs, TheGridAloneCanBeChosenWhereThereIsOne) {
  user.inForm = [](Form& form) { EXPECT_FALSE(form[243].IsEnabled); };
  Prepare(zretRTF).ShowOptionDlg();
  report->InsertDetailGrid();
  user.inForm = [](Form& form) {
    EXPECT_TRUE(form[243].IsEnabled && form[242].IsEnabled);
    Check(form, 243, true);
    EXPECT_FALSE(form[242].IsEnabled);
  };
  Prepare(zretRTF).ShowOptionDlg();
}

TEST_F(OptionDialogs, TheMailThatTheUserDescribesIsSent) {
  const DesktopPrograms programs;
  user.inForm = [&](Form& form) {
    // Two dialogs come through this callback. The one without control 221 is the mail form, which
    // takes the address and the subject.
    if (!form.Find(221)) {
      form[257].Text = u"li@example.org";
      form[222].Text = u"三月";
      return form.Command(IDOK);
    }
    // An empty name is refused in the first test, but passes here once 259 is checked.
    form[221].Text.clear();
    Check(form, 259, true);
    form.Command(260);
    form.Command(IDOK);
  };
  EXPECT_TRUE(report->ExportDirect(zretPDF, File(u"a"), true, false));
  EXPECT_THAT(programs.Arguments("xdg-email"),
              testing::IsSupersetOf<testing::Matcher<std::string>>(
                  {testing::HasSubstr("example.org"), testing::HasSubstr("三月"),
                   testing::EndsWith(".pdf")}));
}

TEST_F(OptionDialogs, AFolderThatWasBrowsedToIsRememberedUnlessItWasCancelled) {
  auto& settings = COptionIni::OfProcess();
  const std::u16string remembered = settings.GetExportPath();
  user.chosenPath = File(u"chosen");
  for (const bool accepts : {false, true}) {
    user.inForm = [&](Form& form) {
      form.Command(249);
      EXPECT_EQ(form[221].Text, File(u"chosen.pdf"));
      if (accepts) form.Command(IDOK);
    };
    EXPECT_EQ(report->ExportDirect(zretPDF, File(u"a"), true, false), accepts);
    // This export shows no dialog. It would reveal a folder left over from the cancelled round,
    // because a successful export is what stores a picked one.
    EXPECT_TRUE(report->ExportDirect(zretPDF, File(u"a"), false, false));
    EXPECT_EQ(settings.GetExportPath(), accepts ? folder.path.u16string() : remembered);
  }
  settings.SetExportPath(remembered);
}

}  // namespace
