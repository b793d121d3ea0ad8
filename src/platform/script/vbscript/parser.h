// Turns the text of a VBScript into trees. Both functions throw Error.
#pragma once

#include "platform/script/vbscript/tree.h"

namespace platform::vbscript {

// Gives the procedures of the text, and last of all what stands outside of them.
std::vector<Procedure> ParseScript(std::u16string_view text, std::u16string_view file,
                                   Symbols& symbols);

// Reads the text as the body of a Sub with those parameters.
Procedure ParseBody(std::u16string_view text, std::u16string_view file,
                    std::span<const std::u16string_view> parameters, Symbols& symbols);

}  // namespace platform::vbscript
