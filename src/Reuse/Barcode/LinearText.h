// The text of a linear barcode, as people type it and as encoders take it.
#pragma once

#include <string>
#include <string_view>

#include "Reuse/Barcode/BarcodeTypes.h"

namespace ZRReuse {

// Answers a byte for each character. One beyond ASCII is a byte that no type holds.
//
// The text may begin with a label for the caption, as "单号：12345" does, which ends at the last
// colon. Behind it the wide letters and digits of Chinese keyboards count as plain ones, and so
// does a wide hyphen between any two. Small letters of the label aren't made capitals.
std::string LinearText(std::u16string_view text, CharacterSet characters);

}  // namespace ZRReuse
