/*
 * Finds the language's functions and constants by name and runs the functions. FindBuiltin
 * searches the four lists in turn, and CallBuiltin takes the entry found. It checks the argument
 * count, replaces objects by their plain values, deals with Null and then runs the function. An
 * error on the way out may gain the function's name.
 */
#include "platform/script/vbscript/builtins.h"

#include "platform/script/vbscript/world.h"

namespace platform::vbscript {

namespace {

// The null character needs its length spelled out, as a view made from the bare literal would end
// before it and be empty.
constexpr std::pair<std::u16string_view, std::u16string_view> kTexts[] = {
    {u"vbCr", u"\r"},        {u"vbLf", u"\n"},          {u"vbCrLf", u"\r\n"},
    {u"vbNewLine", u"\r\n"}, {u"vbTab", u"\t"},         {u"vbNullString", u""},
    {u"vbFormFeed", u"\f"},  {u"vbVerticalTab", u"\v"}, {u"vbNullChar", {u"\0", 1}}};

// clang-format off
constexpr std::pair<std::u16string_view, std::int32_t> kNumbers[] = {
    {u"vbBlack", 0}, {u"vbRed", 0xFF}, {u"vbGreen", 0xFF00}, {u"vbYellow", 0xFFFF},
    {u"vbBlue", 0xFF0000}, {u"vbMagenta", 0xFF00FF}, {u"vbCyan", 0xFFFF00}, {u"vbWhite", 0xFFFFFF},
    {u"vbBinaryCompare", 0}, {u"vbTextCompare", 1},
    {u"vbUseSystemDayOfWeek", 0}, {u"vbSunday", 1}, {u"vbMonday", 2}, {u"vbTuesday", 3},
    {u"vbWednesday", 4}, {u"vbThursday", 5}, {u"vbFriday", 6}, {u"vbSaturday", 7},
    {u"vbUseSystem", 0}, {u"vbFirstJan1", 1}, {u"vbFirstFourDays", 2}, {u"vbFirstFullWeek", 3},
    {u"vbGeneralDate", 0}, {u"vbLongDate", 1}, {u"vbShortDate", 2}, {u"vbLongTime", 3},
    {u"vbShortTime", 4},
    {u"vbUseDefault", -2}, {u"vbTrue", -1}, {u"vbFalse", 0},
    {u"vbEmpty", 0}, {u"vbNull", 1}, {u"vbInteger", 2}, {u"vbLong", 3}, {u"vbSingle", 4},
    {u"vbDouble", 5}, {u"vbCurrency", 6}, {u"vbDate", 7}, {u"vbString", 8}, {u"vbObject", 9},
    {u"vbError", 10}, {u"vbBoolean", 11}, {u"vbVariant", 12}, {u"vbByte", 17}, {u"vbArray", 8192},
    {u"vbOKOnly", 0}, {u"vbOKCancel", 1}, {u"vbAbortRetryIgnore", 2}, {u"vbYesNoCancel", 3},
    {u"vbYesNo", 4}, {u"vbRetryCancel", 5}, {u"vbCritical", 16}, {u"vbQuestion", 32},
    {u"vbExclamation", 48}, {u"vbInformation", 64}, {u"vbDefaultButton1", 0},
    {u"vbDefaultButton2", 256}, {u"vbDefaultButton3", 512}, {u"vbApplicationModal", 0},
    {u"vbSystemModal", 4096},
    {u"vbOK", 1}, {u"vbCancel", 2}, {u"vbAbort", 3}, {u"vbRetry", 4}, {u"vbIgnore", 5},
    {u"vbYes", 6}, {u"vbNo", 7}, {u"vbObjectError", -2147221504}};
// clang-format on

}  // namespace

// The default is checked against the range as well, so a missing argument fails if whenMissing
// lies outside it.
std::int32_t Arguments::LongIn(std::size_t i, std::int32_t lowest, std::int32_t highest,
                               std::int32_t whenMissing) const {
  const std::int32_t number = Long(i, whenMissing);
  if (number < lowest || number > highest) Fail(kInvalidArgument);
  return number;
}

// The result points at the list's own entry, or is null for an unknown name.
const Builtin* FindBuiltin(std::u16string_view name) {
  for (const auto list : {TypeFunctions(), NumberFunctions(), TextFunctions(), DateFunctions()}) {
    for (const Builtin& builtin : list) {
      if (SameName(builtin.name, name)) return &builtin;
    }
  }
  return nullptr;
}

// No value at all means an unknown name, which differs from a constant that is 0 or an empty text.
std::optional<Value> FindConstant(std::u16string_view name) {
  for (const auto& [constant, text] : kTexts) {
    if (SameName(constant, name)) return text;
  }
  for (const auto& [constant, number] : kNumbers) {
    if (SameName(constant, name)) return Value::Whole(number);
  }
  return std::nullopt;
}

Value CallBuiltin(const Builtin& builtin, World& world, std::vector<Value> arguments) {
  if (arguments.size() < builtin.fewestArguments || arguments.size() > builtin.mostArguments) {
    Fail(kWrongArgumentCount, builtin.name);
  }
  if (builtin.kind != Builtin::TakesObjects) {
    for (Value& argument : arguments) argument = world.Plain(std::move(argument));
  }
  // This follows the conversion so that an object whose plain value is Null counts too. An entry
  // of this kind must require at least one argument, or there would be no first one to look at.
  if (builtin.kind == Builtin::SpreadsNull && arguments[0].IsNull()) return arguments[0];
  try {
    // The function sees a view of this call's vector and must not keep it.
    return builtin.run({world, arguments});
  } catch (const Error& error) {
    // An error with a description of its own passes unchanged. One with just the standard text for
    // its number is raised again with the function's name.
    if (error.description != DescriptionOf(error.number)) throw;
    Fail(error.number, builtin.name);
  }
}

}  // namespace platform::vbscript
