#include "platform/fonts/symbol_fonts.h"

#include "platform/text/locale.h"

namespace platform {

std::span<const Symbol> SymbolsOf(std::u16string_view family) {
  static constexpr Symbol kFirst[] = {{0x22, U'✂'}, {0x28, U'☎'}, {0x2A, U'✉'}, {0x6C, U'●'},
                                      {0x6E, U'■'}, {0x6F, U'☐'}, {0x71, U'❑'}, {0x75, U'◆'},
                                      {0x78, U'☒'}, {0x9F, U'•'}, {0xA1, U'○'}, {0xA4, U'◉'},
                                      {0xA7, U'▪'}, {0xA8, U'☐'}, {0xAB, U'★'}, {0xD8, U'➢'},
                                      {0xFB, U'✗'}, {0xFC, U'✓'}, {0xFD, U'☒'}, {0xFE, U'☑'}};
  static constexpr Symbol kSecond[] = {{0x4F, U'✗'}, {0x50, U'✓'}, {0x51, U'☒'}, {0x52, U'☑'},
                                       {0x53, U'☒'}, {0x54, U'☒'}, {0xA3, U'☐'}};
  if (SameName(family, u"Wingdings")) return kFirst;
  if (SameName(family, u"Wingdings 2")) return kSecond;
  return {};
}

}  // namespace platform
