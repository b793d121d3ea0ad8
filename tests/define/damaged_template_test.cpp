// Templates come from anywhere. ZR_DAMAGED_TEMPLATES sets how many of them are tried, for a long
// run with the sanitizers.
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "Reuse/Utility/WholeFile.h"
#include "define/Report/CZRReport.h"
#include "platform/text/encoding.h"
#include "support/folders.h"
#include "support/recorded_messages.h"

namespace ZRDefine {
namespace {

// Damages report templates at random and checks that each one either fails to load or, once
// loaded, survives being saved and loaded again. Damage edits the bytes of a template in place,
// Load hands them to a fresh report, and IsStable saves that report in two forms and reads each
// back into a second report. One generator with its default seed serves the whole run, so runs
// with the same count repeat the same damage.
class Damage {
 public:
  void Do(std::string& bytes) {
    // One to four edits, each made on the outcome of the one before.
    for (auto count = Below(4) + 1; count > 0; --count) DoOnce(bytes);
  }

 private:
  // The lower bound of 1 keeps the modulo defined for an empty string, for which the result is 0.
  std::size_t Below(std::size_t end) { return random_() % std::max<std::size_t>(end, 1); }

  void DoOnce(std::string& bytes) {
    static constexpr std::string_view kPieces[] = {"Object Font\n",
                                                   "Items Section\n",
                                                   "Item\n",
                                                   "Item[2147483647]\n",
                                                   "End\n",
                                                   "\r\n",
                                                   "'",
                                                   "=",
                                                   "\\",
                                                   "{",
                                                   "}",
                                                   "[",
                                                   "]",
                                                   "\"",
                                                   ":",
                                                   ",",
                                                   "-2147483648",
                                                   "99999999999999999999",
                                                   "1e999",
                                                   "nan",
                                                   "\xFF\xFE",
                                                   "_WR_",
                                                   "BASE64"};
    const auto at = Below(bytes.size());
    // A piece ends within the string and has at most 80 bytes: at 10 of 12 bytes, Below(2) + 1
    // makes it 1 or 2 long.
    const auto length = Below(std::min<std::size_t>(bytes.size() - at, 80)) + 1;
    switch (Below(5)) {
      case 0: bytes.erase(at, length); break;
      case 1: bytes.insert(Below(bytes.size()), bytes.substr(at, length)); break;
      case 2: bytes.insert(at, kPieces[Below(std::size(kPieces))]); break;
      case 3: bytes.replace(at, length, kPieces[Below(std::size(kPieces))]); break;
      default: bytes[at] = static_cast<char>(random_()); break;
    }
  }

  std::mt19937 random_;
};

bool Load(CZRReport& report, const std::string& bytes) {
  // The length goes along with the address, so a null byte put in by the damage need not end the
  // template.
  return report.LoadFromMemory(reinterpret_cast<std::uintptr_t>(bytes.data()),
                               static_cast<std::int32_t>(bytes.size()));
}

// What loads all the same must come back from what it saves, but for null characters.
bool IsStable(CZRReport& report) {
  report.StorageFormat = zrsfText;
  for (const auto type : {zrdtJSON, zrdtObject}) {
    report.DocType = type;
    const auto saved = report.SaveToStr();
    const auto copy = CZRReport::Create();
    if (!copy->LoadFromStr(saved)) return false;
    // A saved null character excuses the copy from being equal, but not from loading.
    if (copy->SaveToStr() != saved && saved.find(u"\\u0000") == saved.npos) return false;
  }
  return true;
}

TEST(DamagedTemplate, LoadsOrFails) {
  const char* const wanted = std::getenv("ZR_DAMAGED_TEMPLATES");
  const int count = wanted ? std::atoi(wanted) : 1000;
  RecordedMessages user;
  Damage damage;
  for (int i = 0; i < count; ++i) {
    for (const char* name : {"keyword", "json", "version5", "json-utf16", "compressed"}) {
      // Read anew in each round, so that damage doesn't add up from round to round.
      auto bytes = ZRReuse::ReadFileOrThrow(
          platform::FromUtf8(std::string(TEST_DATA "/templates/") + name + ".zrf"));
      damage.Do(bytes);
      const auto report = CZRReport::Create();
      // IsStable runs only for what has loaded; on failure the damaged bytes are printed, ready to
      // be tried again.
      ASSERT_TRUE(!Load(*report, bytes) || IsStable(*report)) << bytes;
      user.texts.clear();
    }
  }
}

}  // namespace
}  // namespace ZRDefine
