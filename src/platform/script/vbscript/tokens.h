// Cuts a VBScript into words, literals and signs, and lets a parser walk through them.
#pragma once

#include "platform/script/vbscript/value.h"

namespace platform::vbscript {

struct Token {
  enum Kind {
    Word,
    Name,  // A name can't be a keyword, for it follows a dot or stands in brackets.
    Literal,
    Sign,
    LineEnd,
    End,
  };
  Kind kind = End;
  std::u16string_view text;  // The text is a part of the script.
  int line = 0;
  bool followsBlank = false;
  Value value{};  // Only a literal has a value.
};

class Tokens {
 public:
  // It throws Error. The script must outlive this object.
  explicit Tokens(std::u16string_view script);

  const Token& Peek(std::size_t ahead = 0) const;
  const Token& Next();

  // These compare with a keyword, in any case, or with a sign.
  bool Is(std::u16string_view text, std::size_t ahead = 0) const;
  bool Take(std::u16string_view text);
  void Expect(std::u16string_view text);

  bool IsAtName() const;  // Answers whether the next token is a word but no keyword.
  std::u16string_view ExpectName();

  [[noreturn]] void FailExpecting(std::u16string_view wanted) const;

  std::size_t Position = 0;

 private:
  std::vector<Token> tokens_;  // The last one is the End.
};

}  // namespace platform::vbscript
