// Every text that the engine shows, by its id in the string table.
//
// The Chinese texts are compiled in from res/texts; other languages come from optional
// language libraries, data files of the same form beside the engine or in its lang folder.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace ZRReuse {

// False, and the text unchanged, when the current language lacks the id.
bool LoadLangString(std::uint32_t id, std::u16string& text);
std::u16string GetLangString(std::uint32_t id);

// Puts the arguments in place of each %s and %d in turn; a translated text is never a
// format for printf.
std::u16string FillText(std::u16string_view text, std::initializer_list<std::u16string_view> arguments);
std::u16string GetLangString(std::uint32_t id, std::initializer_list<std::u16string_view> arguments);

}  // namespace ZRReuse
