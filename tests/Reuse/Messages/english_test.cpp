#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <sstream>

#include "platform/files/read_file.h"
#include "support/folders.h"

namespace {

// Gives the places of each text, such as "%s%d", by its id.
std::map<std::string, std::string> PlacesIn(const std::string& file) {
  const std::regex place("%[0-9]*[sduxX]");
  std::map<std::string, std::string> places;
  std::istringstream lines(platform::ReadFile(TEST_DATA "/../../res/" + file));
  for (std::string line; std::getline(lines, line);) {
    if (line.empty() || line.front() == '#') continue;
    const auto [entry, isNew] = places.try_emplace(line.substr(0, line.find(' ')));
    EXPECT_TRUE(isNew) << entry->first << " stands twice in " << file;
    for (std::sregex_iterator found(line.begin(), line.end(), place), end; found != end; ++found) {
      entry->second += found->str();
    }
  }
  return places;
}

// A language has no other to fall back on: a text that it lacks would be an empty message.
TEST(English, HasEveryTextWithItsPlaces) {
  auto english = PlacesIn("languages/zren6.txt");
  for (const auto& [id, places] : PlacesIn("texts/zh-CN.txt")) {
    const auto translated = english.extract(id);
    EXPECT_EQ(translated ? translated.mapped() : "no text", places) << id;
  }
  for (const auto& entry : english) ADD_FAILURE() << entry.first << " is only in English";
}

}  // namespace
