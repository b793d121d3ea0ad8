// The fuzzers' seeds, and each input with which one of them has found a fault.
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/files/read_file.h"
#include "support/folders.h"
#include "targets.h"

namespace fuzz {

void PrintTo(const Target& target, std::ostream* out) { *out << target.name; }

namespace {

using KeptInputs = testing::TestWithParam<Target>;

TEST_P(KeptInputs, AreHarmless) {
  const auto folder = std::filesystem::path(FUZZ_INPUTS) / GetParam().name;
  ASSERT_FALSE(std::filesystem::is_empty(folder));
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    EXPECT_NO_THROW(GetParam().run(platform::ReadFile(file))) << file;
  }
}

INSTANTIATE_TEST_SUITE_P(Fuzz, KeptInputs, testing::ValuesIn(kTargets));

}  // namespace
}  // namespace fuzz
