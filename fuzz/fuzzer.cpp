// Hands the target that ZR_FUZZ_TARGET names to libFuzzer.
#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <string>

#include "targets.h"

extern "C" std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t most);

namespace {

// LLVMFuzzerInitialize sets this before libFuzzer runs the first input.
const fuzz::Target* target;

// Most changes of single bytes make a template unreadable. This one keeps the form: a line of a
// keyword text gets an extreme value, or is copied to another place.
bool ChangeLine(std::string& text, std::minstd_rand& random) {
  static constexpr std::string_view kValues[] = {
      "0",    "-1",   "1",     "2",     "0.0001",     "0.02",        "30", "1000",
      "-1e9", "1e12", "1e300", "65536", "2147483647", "-2147483648", "T",  "F"};
  // The added 1 avoids a division by zero for an empty text. If no sign follows the random place,
  // sign is npos, then end is too, and the text stays as it is.
  const auto sign = text.find('=', random() % (text.size() + 1));
  const auto start = text.rfind('\n', sign), end = text.find('\n', sign);
  if (start == text.npos || end == text.npos) return false;
  if (random() % 2) {
    text.replace(sign + 1, end - sign - 1, kValues[random() % std::size(kValues)]);
  } else {
    // The copy takes its leading line break along and goes in before another one, so lines stay
    // whole. The search starts no later than the last line break and therefore finds one.
    text.insert(text.find('\n', random() % (text.rfind('\n') + 1)),
                text.substr(start, end - start));
  }
  return true;
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  const char* const name = std::getenv("ZR_FUZZ_TARGET");
  target = std::ranges::find(fuzz::kTargets, name ? name : "", &fuzz::Target::name);
  if (target != std::end(fuzz::kTargets)) return 0;
  std::fputs("ZR_FUZZ_TARGET must name a target of fuzz/targets.h.\n", stderr);
  std::exit(2);
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  target->run({reinterpret_cast<const char*>(data), size});
  return 0;
}

extern "C" std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size,
                                               std::size_t most, unsigned seed) {
  // All choices follow from the seed, so the same seed repeats the same change.
  std::minstd_rand random(seed);
  if (target->takesTemplates && random() % 2) {
    std::string text(data, data + size);
    // ChangeLine works on a copy. If it finds no line or the result is longer than most,
    // libFuzzer's own mutation gets the data unchanged.
    if (ChangeLine(text, random) && text.size() <= most) {
      std::ranges::copy(text, data);
      return text.size();
    }
  }
  return LLVMFuzzerMutate(data, size, most);
}
