/*
 * Registers and unregisters the library in a registry file below a temporary XDG_DATA_HOME, then
 * checks the entries, the file that is left and the message when it can't be written. The variable
 * must be set before a test first touches the registry.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <fstream>

#include "platform/com/text.h"
#include "platform/files/module_file.h"
#include "platform/registry/registry.h"
#include "support/recorded_messages.h"
#include "support/temporary_folder.h"
#include "zregn6.h"

using platform::Registry;

namespace {

class Registration : public testing::Test {
 protected:
  void SetUp() override { setenv("XDG_DATA_HOME", folder.path.c_str(), 1); }
  void TearDown() override { unsetenv("XDG_DATA_HOME"); }
  TemporaryFolder folder;
};

TEST_F(Registration, LeadsFromProgramIdToLibraryAndBack) {
  // This foreign name begins like the library's own zregn.ZorbelReport, so removal by a mere
  // prefix would take it too.
  Registry::Change([](Registry& registry) { registry.Set(u"zregn.ZorbelReportViewer", u"other"); });
  ASSERT_EQ(DllRegisterServer(), S_OK);
  ASSERT_EQ(DllRegisterServer(), S_OK) << "again, over what is there";

  const auto registry = Registry::Load();
  const auto module = platform::ModuleFile().u16string();
  const auto report = u"CLSID/" + platform::TextOfGuid(CLSID_ZorbelReport);
  const auto viewer = u"CLSID/" + platform::TextOfGuid(CLSID_ZRPrintViewer);
  // The odd case of the key is deliberate: lookups ignore it.
  EXPECT_EQ(registry.Value(u"ZREGN.zorbelreport/CurVer"), u"zregn.ZorbelReport.6");
  EXPECT_EQ(u"CLSID/" + registry.Value(u"zregn.ZorbelReport.6/CLSID").value_or(u""), report);
  EXPECT_EQ(registry.Value(report + u"/InprocServer32"), module);
  EXPECT_EQ(registry.Value(report + u"/InprocServer32", u"ThreadingModel"), u"Apartment");
  EXPECT_EQ(registry.Value(viewer + u"/ToolboxBitmap32"), module + u", 109");
  EXPECT_EQ(registry.Value(viewer + u"/MiscStatus/1"), u"131473");
  EXPECT_TRUE(registry.Has(u"zregn.ZRPrintViewer.6/Insertable"));

  ASSERT_EQ(DllUnregisterServer(), S_OK);
  // Reads the file itself, which shows that the shared parent keys stay, emptied, beside the
  // foreign entry.
  std::ifstream file(Registry::File());
  EXPECT_EQ(std::string(std::istreambuf_iterator<char>(file), {}),
            "[AppID]\n[CLSID]\n[TypeLib]\n[zregn.ZorbelReportViewer]\n=other\n");
}

TEST_F(Registration, NamesTheFileThatItCannotWrite) {
  // This makes the write fail whatever rights the test runs with.
  std::filesystem::create_directories(Registry::File());  // a folder in its place
  RecordedMessages user;
  EXPECT_EQ(DllRegisterServer(), E_FAIL);
  const auto file = Registry::File().u16string();
  EXPECT_THAT(user.texts,
              testing::ElementsAre(u"向文件 '" + file + u"' 写入数据失败，任务已经中止。"));
}

}  // namespace
