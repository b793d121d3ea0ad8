// Dates as texts and back, as the conversions of variants write and read them.
#pragma once

#include <string>
#include <string_view>

#include "platform/com/abi.h"

namespace platform {

// Writes yyyy/M/d H:mm:ss, and leaves out a time of midnight or the day 0. The text is empty for a
// number that is no date.
std::u16string TextOfDate(DATE value);

// Reads a day, a time, or both. It answers false unless the whole text is that.
bool DateOfText(std::u16string_view text, DATE& value);

}  // namespace platform
