// Decides what a cell holds of a text that a control draws.
#pragma once

#include <optional>
#include <string>

#include "define/Control/CZRTextBox.h"

namespace ZRExport {

// Tells whether the text stands for a negative number, but only its colour says so.
bool LacksMinus(ZRDefine::CZRControl& control, std::u16string_view text);

// Answers the value of the box when the text that it is drawing is that value as a plain number,
// and a spreadsheet can hold all of its digits. The spreadsheet's format for the box tells whether
// the amounts of the other sign are plain numbers.
std::optional<double> GetShownNumber(ZRDefine::CZRTextBox& box, std::u16string_view text,
                                     std::u16string_view format);

}  // namespace ZRExport
