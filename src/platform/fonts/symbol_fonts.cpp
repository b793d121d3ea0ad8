/*
 * Translates characters of three symbol fonts into the Unicode signs that those fonts show. Runs
 * of neighbouring signs are unrolled during compilation into flat tables of pairs; SymbolsOf picks
 * a table by family name and SignOf searches it. WithSigns looks the family up once and then
 * translates a whole text.
 */
#include "platform/fonts/symbol_fonts.h"

#include <algorithm>
#include <array>

#include "platform/fonts/signs.h"
#include "platform/text/characters.h"
#include "platform/text/locale.h"

namespace platform {
namespace {

// Signs that stand next to each other in a font.
struct Run {
  char32_t first;
  // In UTF-32 each sign is one element, even 😐, so a sign's position added to first gives its
  // character: in the run from 0x4A, ☹ at position 2 belongs to 0x4C.
  std::u32string_view signs;
};
constexpr Run kSymbol[] = {{0x20,
                            U" !∀#∃%&∋()∗+,−./0123456789:;<=>?"
                            U"≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_"
                            U"‾αβχδεφγηιϕκλµνοπθρστυϖωξψζ{|}∼"},
                           {0xA0,
                            U"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…│─↵"
                            U"ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓"
                            U"◊⟨®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪"},
                           {0xF1, U"⟩∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭"}};
constexpr Run kWingdings[] = {{0x22, U"✂"},    {0x28, U"☎"},
                              {0x2A, U"✉"},    {0x4A, U"☺😐☹"},
                              {0x6C, U"●"},    {0x6E, U"■☐"},
                              {0x71, U"❑"},    {0x75, U"◆"},
                              {0x78, U"☒"},    {0x80, U"⓪①②③④⑤⑥⑦⑧⑨⑩⓿❶❷❸❹❺❻❼❽❾❿"},
                              {0x9F, U"•"},    {0xA1, U"○"},
                              {0xA4, U"◉"},    {0xA7, U"▪☐"},
                              {0xAB, U"★"},    {0xD8, U"➢"},
                              {0xDF, U"←→↑↓"}, {0xE7, U"⬅➔"},
                              {0xF3, U"⬄"},    {0xFB, U"✗✓☒☑"}};
constexpr Run kWingdings2[] = {{0x4F, U"✗✓☒☑☒☒"}, {0xA3, U"☐"}};

constexpr std::size_t CountOf(std::span<const Run> runs) {
  std::size_t count = 0;
  for (const Run& run : runs) count += run.signs.size();
  return count;
}

template <const auto& runs>
std::span<const Symbol> SymbolsIn() {
  // Static storage keeps the table alive for the span that is returned.
  static constexpr auto kSymbols = [] {
    std::array<Symbol, CountOf(runs)> symbols;
    auto next = symbols.begin();
    for (const Run& run : runs)
      for (char32_t character = run.first; const char32_t sign : run.signs)
        *next++ = {character++, sign};
    return symbols;
  }();
  return kSymbols;
}

}  // namespace

std::span<const Symbol> SymbolsOf(std::u16string_view family) {
  // Files of cells ask for every text, and hardly any has such a font.
  if (family.empty() || std::u16string_view(u"SsWw").find(family[0]) == family.npos) return {};
  if (SameName(family, u"Symbol")) return SymbolsIn<kSymbol>();
  if (SameName(family, u"Wingdings")) return SymbolsIn<kWingdings>();
  if (SameName(family, u"Wingdings 2")) return SymbolsIn<kWingdings2>();
  return {};
}

char32_t SignOf(char32_t character, std::span<const Symbol> symbols) {
  constexpr char32_t kHardSpace = 0xA0;  // Texts have it in any font, and mean a blank.
  // Without this, the Symbol table would turn a hard space into €, its entry for 0xA0.
  if (character == kHardSpace) return character;
  // Both ways of counting lead to the same entry: 0x4A and 0xF04A each give 0x4A.
  const char32_t place = character - (character < kFirstSymbol ? 0 : kFirstSymbol);
  const auto found = std::ranges::find(symbols, place, &Symbol::character);
  // Without an entry the caller gets the character as it came, not the reduced place.
  return found == symbols.end() ? character : found->sign;
}

std::u16string WithSigns(std::u16string_view text, std::u16string_view family) {
  const std::span<const Symbol> symbols = SymbolsOf(family);
  if (symbols.empty()) return std::u16string(text);
  std::u16string shown;
  for (const char16_t c : text) shown += TextOfCharacter(SignOf(c, symbols));
  return shown;
}

}  // namespace platform
