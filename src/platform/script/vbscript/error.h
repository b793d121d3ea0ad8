// The errors of a VBScript, with the numbers that scripts test in Err.Number.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace platform::vbscript {

enum ErrorNumber : std::int32_t {
  kInvalidArgument = 5,
  kOverflow = 6,
  kOutOfMemory = 7,
  kOutOfRange = 9,
  kFixedArray = 10,
  kDivisionByZero = 11,
  kTypeMismatch = 13,
  kOutOfStack = 28,
  kInvalidNull = 94,
  kObjectRequired = 424,
  kCannotCreateObject = 429,
  kNoSuchMember = 438,
  kNotSupported = 445,
  kWrongArgumentCount = 450,
  kNotACollection = 451,
  kUndefinedVariable = 500,
  kIllegalAssignment = 501,
  kSyntaxError = 1002,
};

struct Error {
  std::int32_t number = 0;
  std::u16string description;
  int line = 0;  // The line is 0 until the error has left its statement.
  std::u16string file{};
  std::u16string source{};  // A script that raises the error may say here where it comes from.
};

std::u16string_view DescriptionOf(std::int32_t number);
// The subject is the name or the text that the error is about.
[[noreturn]] void Fail(std::int32_t number, std::u16string_view subject = {});
[[noreturn]] void FailSyntax(int line, std::u16string_view description);

}  // namespace platform::vbscript
