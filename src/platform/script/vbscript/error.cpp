#include "platform/script/vbscript/error.h"

namespace platform::vbscript {

std::u16string_view DescriptionOf(std::int32_t number) {
  switch (number) {
    case kInvalidArgument: return u"Invalid procedure call or argument";
    case kOverflow: return u"Overflow";
    case kOutOfMemory: return u"Out of memory";
    case kOutOfRange: return u"Subscript out of range";
    case kFixedArray: return u"This array is fixed";
    case kDivisionByZero: return u"Division by zero";
    case kTypeMismatch: return u"Type mismatch";
    case kOutOfStack: return u"Out of stack space";
    case kInvalidNull: return u"Invalid use of Null";
    case kObjectRequired: return u"Object required";
    case kCannotCreateObject: return u"A template's script can't create objects";
    case kNoSuchMember: return u"Object doesn't support this property or method";
    case kNotSupported: return u"Not supported";
    case kWrongArgumentCount: return u"Wrong number of arguments";
    case kNotACollection: return u"Object not a collection";
    case kUndefinedVariable: return u"Variable is undefined";
    case kIllegalAssignment: return u"Illegal assignment";
  }
  return u"Unknown runtime error";
}

void Fail(std::int32_t number, std::u16string_view subject) {
  constexpr std::size_t kLongestSubject = 60;
  std::u16string description(DescriptionOf(number));
  if (!subject.empty())
    description.append(u": '").append(subject.substr(0, kLongestSubject)) += u'\'';
  throw Error{number, std::move(description)};
}

void FailSyntax(int line, std::u16string_view description) {
  throw Error{kSyntaxError, u"Syntax error: " + std::u16string(description), line};
}

}  // namespace platform::vbscript
