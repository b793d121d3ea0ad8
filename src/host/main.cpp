// zrhost: runs a script against the engine.
#include <cstdio>
#include <cstring>
#include <exception>
#include <string>
#include <vector>

#include "host/WScript.h"
#include "host/activation.h"
#include "platform/files/read_file.h"
#include "platform/text/encoding.h"

namespace {

constexpr char kUsage[] =
    "usage: zrhost [--locale NAME] [--require FILE]... SCRIPT [ARGUMENT...]\n"
    "Runs a JavaScript file (ES5, UTF-8). Each FILE runs before it, to lend it functions.\n"
    "The locale, such as en-US, sets the language of messages and the look of numbers and dates.\n"
    "In the script: new ActiveXObject(\"zregn.ZorbelReport\"), WScript.Echo(...),\n"
    "WScript.Arguments, WScript.ConnectObject(object, \"prefix_\"), WScript.Quit(code),\n"
    "WScript.ShowControl(viewer, width, height), WScript.Sleep(milliseconds).\n";

// Runs the files in turn in one engine, with the script last, so that it finds what the --require
// files have defined. The first Quit or error ends the run and settles the exit code.
int RunScripts(const std::vector<std::string>& files, std::vector<std::u16string> arguments) {
  platform::ScriptEngine engine({.createObject = CreateObject, .underscoreMembers = true});
  const auto host = platform::ComPtr<WScript>::Adopt(new WScript(engine, std::move(arguments)));
  engine.AddItem(u"WScript", host.get());
  for (const std::string& file : files) {
    const auto error =
        engine.Run(platform::FromUtf8(platform::ReadFile(file)), platform::FromUtf8(file));
    // This is asked before the error, so a Quit decides the exit code whatever Run answers.
    // Quit(0) counts too: the optional is set, and later files do not run.
    if (host->exitCode) return *host->exitCode;
    if (!error) continue;
    std::string place = error->file.empty() ? file : platform::ToUtf8(error->file);
    if (error->line) place += ':' + std::to_string(error->line);  // A thrown text has no line.
    std::fprintf(stderr, "%s: %s\n", place.c_str(), platform::ToUtf8(error->description).c_str());
    return 1;
  }
  return 0;
}

}  // namespace

int main(int count, char** words) {
  std::vector<std::string> files;
  std::string locale;
  int next = 1;
  // Options come in pairs, and next + 1 < count makes sure of the value. For zrhost --locale en-US
  // a.js x the count is 5: the pair moves next to 3, a.js ends the loop, and x is left for the
  // script.
  for (; next + 1 < count; next += 2) {
    if (std::strcmp(words[next], "--require") == 0) {
      files.push_back(words[next + 1]);
    } else if (std::strcmp(words[next], "--locale") == 0) {
      locale = words[next + 1];
    } else {
      break;
    }
  }
  // A word with a dash at this place is an unknown option or one that lacks its value.
  if (next >= count || words[next][0] == '-') {
    std::fputs(kUsage, stderr);
    return 2;
  }
  files.push_back(words[next++]);
  std::vector<std::u16string> arguments;
  for (; next < count; ++next) arguments.push_back(platform::FromUtf8(words[next]));
  try {
    if (!locale.empty()) UseLocale(locale);
    return RunScripts(files, std::move(arguments));
  } catch (const std::filesystem::filesystem_error& failure) {
    // A filesystem_error is itself a std::exception, so its handler has to come before the general
    // one.
    std::fprintf(stderr, "zrhost: %s: %s\n", failure.path1().c_str(),
                 failure.code().message().c_str());
    return 1;
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "zrhost: %s\n", failure.what());
    return 1;
  }
}
