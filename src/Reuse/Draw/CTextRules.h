// How lines are broken and stretched and fonts are shrunk, for every text of the process. The
// utility object lets hosts change it.
#pragma once

#include <string>

namespace ZRReuse {

struct CTextRules {
  bool TextWrapByWord = true;            // else after the last character that fits
  bool TextWrapToJustify = true;         // lines but a paragraph's last fill the width
  double ShrinkFontMinWidthRatio = 0.5;  // to which characters get narrower before they get smaller
  // Characters that may not end a line, and those that may not begin one.
  std::u16string TextLeftPunctuations = u"‘“（《【([{<";
  std::u16string TextRightPunctuations = u"，。？！、；：’”）》】·.?!,;:'\")]}>";
};
CTextRules& TextRules();

}  // namespace ZRReuse
