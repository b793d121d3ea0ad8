// A short run of the template target on damaged templates, the same each time.
#include <gtest/gtest.h>

#include <random>

#include "platform/files/read_file.h"
#include "support/folders.h"
#include "targets.h"

namespace {

// Changes a text at random places. The generator starts from its default seed, so a new Damage
// makes the same series of changes in each run. The series goes on from one call to the next, so
// the order of the calls matters for repeating a result.
class Damage {
 public:
  void Do(std::string& bytes) {
    // One to four changes, which may fall on top of each other.
    for (auto count = Below(4) + 1; count > 0; --count) DoOnce(bytes);
  }

 private:
  // Gives a number from 0 up to but not including end. An end of 0 counts as 1 and gives 0, which
  // avoids dividing by zero when the text is empty.
  std::size_t Below(std::size_t end) { return random_() % std::max<std::size_t>(end, 1); }

  void DoOnce(std::string& bytes) {
    // Pieces of the template syntax, along with numbers at or beyond the limits of 32-bit, 64-bit
    // and double values.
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
    // From 1 to 80 bytes and, in a text that isn't empty, never past its end: with 5 bytes left,
    // length is 1 to 5.
    const auto length = Below(std::min<std::size_t>(bytes.size() - at, 80)) + 1;
    switch (Below(5)) {
      case 0: bytes.erase(at, length); break;
      // substr makes a copy first, so the text can be inserted into itself.
      case 1: bytes.insert(Below(bytes.size()), bytes.substr(at, length)); break;
      case 2: bytes.insert(at, kPieces[Below(std::size(kPieces))]); break;
      case 3: bytes.replace(at, length, kPieces[Below(std::size(kPieces))]); break;
      default: bytes[at] = static_cast<char>(random_()); break;
    }
  }

  std::mt19937 random_;
};

TEST(DamagedTemplate, LoadsOrFails) {
  Damage damage;
  // Makes 5000 loads, 1000 for each template.
  for (int i = 0; i < 1000; ++i) {
    for (const char* name : {"keyword", "json", "version5", "json-utf16", "compressed"}) {
      // Read again each time, so that the damage doesn't pile up over the rounds.
      auto bytes = platform::ReadFile(std::string(TEST_DATA "/templates/") + name + ".zrf");
      damage.Do(bytes);
      // A load may well fail; only an exception counts as a fault. The first one ends the test and
      // prints the damaged text.
      ASSERT_NO_THROW(fuzz::LoadTemplate(bytes)) << bytes;
    }
  }
}

}  // namespace
