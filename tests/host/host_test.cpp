/*
 * Runs the built zrhost program through the shell on small scripts in a temporary folder, then
 * compares its exit code and the files its output went to. Each command first changes into that
 * folder, so the script and the captured output go by bare names. The runs that must find no
 * display get empty display variables, so a desktop session around the tests doesn't change their
 * result.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>

#include "platform/files/read_file.h"
#include "support/folders.h"
#include "support/temporary_folder.h"

namespace {

// The quotes belong to the command text and keep a build folder with spaces one word for the
// shell. The space at the end parts it from what follows.
const std::string kHost = "\"" BUILD_FOLDER "/bin/zrhost\" ";

struct Case {
  const char* script;
  // Goes into the shell command as it stands, so it can hold quoted words or a redirection. For
  // the lost output, >/dev/full comes after >output and wins, while the file output is still
  // created, empty.
  const char* arguments;
  int exitCode;
  const char* output;
  const char* errors;
};

TEST(Host, RunsScriptsAsACommand) {
  const Case cases[] = {
      {"WScript.Echo(WScript.Arguments.length, WScript.Arguments(0), WScript.Arguments.Item(1));\n"
       "wscript = WScript; wscript.echo(1.5, true, null, undefined, WScript); WScript.Echo()",
       "'甲 a' b", 0, "2 甲 a b\n1.5 true null undefined [object WScript]\n\n", ""},
      {"WScript.Echo('before');\nnothing()", "", 1, "before\n",
       "test.js:2: ReferenceError: identifier 'nothing' undefined\n"},
      {"try { WScript.Quit(3) } catch (e) { WScript.Echo('on') }\nWScript.Echo('on')", "", 3, "",
       ""},
      {"throw 'plain'", "", 1, "", "test.js:1: plain\n"},
      {"WScript.Echo('lost')", ">/dev/full", 1, "",
       "test.js:1: WScript.Echo failed (0x80004005)\n"},
      {"\nnew ActiveXObject('other.Thing')", "", 1, "",
       "test.js:2: there is no class other.Thing\n"},
      {"\nWScript.ConnectObject(WScript, 'on_')", "", 1, "",
       "test.js:2: WScript.ConnectObject: the object has no events\n"},
      {"WScript.ShowControl(new ActiveXObject('zregn.ZRDisplayViewer'), 90, 70)", "", 1, "",
       "test.js:1: WScript.ShowControl: there is no display, or no libzregn6ui.so\n"},
  };
  const TemporaryFolder folder;
  for (const Case& c : cases) {
    // The stream is a temporary that closes at the end of this statement, so the script is
    // complete on disk before the host starts.
    std::ofstream(folder.path / "test.js") << c.script;
    const std::string command =
        "cd '" + folder.path.string() +
        "' && XDG_DATA_HOME=. QT_QPA_PLATFORM= DISPLAY= WAYLAND_DISPLAY= " + kHost +
        ">output 2>errors test.js " + c.arguments;
    // The result is a wait status, from which WEXITSTATUS takes the exit code.
    const int status = std::system(command.c_str());
    EXPECT_EQ(WEXITSTATUS(status), c.exitCode) << c.script;
    EXPECT_EQ(platform::ReadFile(folder.path / "output"), c.output) << c.script;
    EXPECT_EQ(platform::ReadFile(folder.path / "errors"), c.errors) << c.script;
  }
}

TEST(Host, SpeaksTheLanguageOfALocale) {
  const TemporaryFolder folder;
  // Scripts count months from 0, so month 4 is May.
  std::ofstream(folder.path / "test.js")
      << "WScript.Echo(new Date(2023, 4, 6).toLocaleDateString())";
  for (const auto& [locale, date] :
       {std::pair("zh-CN", "2023年5月6日\n"), {"en_US", "May 6, 2023\n"}}) {
    const std::string command =
        "cd '" + folder.path.string() + "' && " + kHost + "--locale " + locale + " test.js >output";
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_EQ(platform::ReadFile(folder.path / "output"), date);
  }
}

TEST(Host, ExportsWithoutTheWindowToolkitWhereThereIsNoDisplay) {
  const TemporaryFolder folder;
  std::ofstream(folder.path / "test.js")
      << "new ActiveXObject('zregn.ZorbelReport').ExportDirect(5, './test.pdf', false, false)";
  // LD_DEBUG=files makes the dynamic loader write the libraries it loads to standard error, which
  // goes to the file searched below.
  const std::string command = "cd '" + folder.path.string() +
                              "' && XDG_DATA_HOME=. QT_QPA_PLATFORM= DISPLAY= WAYLAND_DISPLAY= "
                              "LD_DEBUG=files " +
                              kHost + "test.js 2>libraries";
  ASSERT_EQ(std::system(command.c_str()), 0);
  EXPECT_TRUE(std::filesystem::exists(folder.path / "test.pdf"));
  const std::string libraries = platform::ReadFile(folder.path / "libraries");
  // Finding the engine's library shows that the loader's log was written; without that, the
  // absence of the other would prove nothing.
  EXPECT_NE(libraries.find("libzregn6.so"), libraries.npos);
  EXPECT_EQ(libraries.find("libzregn6ui.so"), libraries.npos);
}

}  // namespace
