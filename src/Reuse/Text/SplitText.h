// Cuts texts into pieces and lines.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ZRReuse {

// Pieces and lines are views into the given text.
using TextPieces = std::vector<std::u16string_view>;

// Answers the pieces between the delimiters. A run of delimiters separates like one, and no piece
// is empty.
TextPieces SplitText(std::u16string_view text, std::u16string_view delimiters);

// Lines end with CR, LF or CR LF; a break at the very end starts no further line.
TextPieces SplitLines(std::u16string_view text);

// Gives both sides of the first such character, trimmed. Without that character, left is the whole
// text and right stays as it is.
void SplitAtChar(std::u16string_view text, char16_t character, std::u16string_view& left,
                 std::u16string_view& right);

// Answers the text with a CR before every LF that lacks one.
std::u16string ExpandLfToCrLf(std::u16string_view text);

}  // namespace ZRReuse
