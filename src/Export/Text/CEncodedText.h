// A text file in the making. Lines are encoded as they end, so that the whole text never stands
// in memory twice.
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

  bool IsAnsi() const;
  // Encodes what is still waiting, and answers the file so far.
  const std::string& Bytes();

 private:
  const ZRTextEncodeMode mode_;
  std::u16string pending_;
  std::string bytes_;
};

}  // namespace ZRExport
