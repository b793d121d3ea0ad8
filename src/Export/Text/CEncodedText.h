// A text file in the making. Lines are encoded as they end, so that the whole text never stands
// in memory twice.
//
// A file in the ANSI code page becomes UTF-8 with its mark as soon as a character has no place
// there.
#pragma once

#include <string>

#include "zregn6.h"

namespace ZRExport {

class CEncodedText {
 public:
  explicit CEncodedText(ZRTextEncodeMode mode) : mode_(mode) {}

  CEncodedText& operator<<(std::u16string_view text) {
    pending_ += text;
    return *this;
  }
  CEncodedText& operator<<(std::int32_t number);
  void Repeat(char16_t character, std::int32_t count);  // A count below 1 adds nothing.
  void EndLine();

  // Encodes what is still waiting, and answers the file so far.
  const std::string& Bytes();

 private:
  void LeaveAnsi();

  ZRTextEncodeMode mode_;
  std::u16string pending_;
  std::string bytes_;
};

}  // namespace ZRExport
