// Every text that the engine shows, by its name in res/texts.
//
// The Chinese texts are compiled in from res/texts; other languages come from optional
// language libraries: files with numbers and texts, named zr + code + 6.txt ("zren6.txt"), beside
// the engine or in its lang folder. Language and texts are values of the process: change
// the language while no other thread uses the engine.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "platform/text/locale.h"

enum class TextId : std::uint32_t;  // The names stand in user_texts.h.

namespace ZRReuse {

using platform::LANGID;

// Answers false and leaves the text as it is when the current language lacks the id.
bool LoadLangString(TextId id, std::u16string& text);
std::u16string GetLangString(TextId id);

// Puts the arguments in place of each %s, %d and the like in turn; a translated text is never
// a format for printf.
std::u16string FillText(std::u16string_view text,
                        std::initializer_list<std::u16string_view> arguments);
std::u16string GetLangString(TextId id, std::initializer_list<std::u16string_view> arguments);
// Answers the text that stands so many places after the first, where res/texts says that the code
// counts on.
constexpr TextId TextAfter(TextId first, std::uint32_t places) {
  return static_cast<TextId>(static_cast<std::uint32_t>(first) + places);
}

LANGID CurrentLanguage();

// The module calls this when it starts. It chooses the language of the locale, if its texts are at
// hand.
void InitLocaleAndLanguage();
// Chooses the nearest language whose texts are at hand, English when there is none. Answers true
// when the language changed.
bool SelectLanguage(LANGID language);
// Answers an address that identifies the language library in use, or null while the engine's own
// texts are.
const void* GetLanguageLibrary();

}  // namespace ZRReuse
