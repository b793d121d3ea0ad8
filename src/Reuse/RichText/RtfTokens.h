// Cuts RTF into groups, control words and characters. It takes anything, and never fails.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace ZRReuse {

struct RtfToken {
  enum Kind { kEnd, kGroupBegin, kGroupEnd, kWord, kCharacter, kByte };

  Kind Type = kEnd;
  std::string Word{};  // A control symbol, such as "~", is a word too.
  std::optional<std::int32_t> Number{};
  char16_t Unit = 0;  // It is the character, or the byte of a code page.

  bool IsOn() const { return Number != 0; }
  // Gives the number as a length in twips, limited to the 22 inches that no page exceeds.
  std::int32_t Length() const;
};

class RtfTokens {
 public:
  // Where the text has come from bytes, each unit beyond ASCII is a byte of some code page.
  RtfTokens(std::u16string_view text, bool isOfBytes) : rest_(text), isOfBytes_(isOfBytes) {}

  RtfToken Next();
  std::u16string_view TakeBinary(std::int32_t count);

 private:
  RtfToken ReadControl();

  std::u16string_view rest_;
  const bool isOfBytes_;
};

}  // namespace ZRReuse
