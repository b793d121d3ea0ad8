// The character sets by which fonts say what script they are meant for.
#pragma once

#include <cstdint>
#include <optional>
#include <utility>

namespace platform {

// Answers the code page in which fonts of the charset take their texts, if it names one.
constexpr std::optional<std::uint32_t> CodePageOfCharset(std::int32_t charset) {
  constexpr std::pair<std::int32_t, std::uint32_t> kPages[] = {
      {0, 1252},   {2, 819},    {128, 932},  {129, 949},  {134, 936},
      {136, 950},  {161, 1253}, {162, 1254}, {163, 1258}, {177, 1255},
      {178, 1256}, {186, 1257}, {204, 1251}, {222, 874},  {238, 1250}};
  for (const auto& [known, page] : kPages) {
    if (known == charset) return page;
  }
  return std::nullopt;
}

}  // namespace platform
