// How lines are broken and stretched and fonts are shrunk, for every text of the process. The
// utility object lets hosts change it.
#pragma once

#include <string>

namespace ZRReuse {

struct CTextRules {
  bool TextWrapByWord = true;  // Without it a line breaks after the last character that fits.
  // All lines but a paragraph's last are stretched to the full width.
  bool TextWrapToJustify = true;
  // A text that must fit its box is narrowed down to this ratio before its font gets smaller.
  double ShrinkFontMinWidthRatio = 0.5;
  // The left punctuations may not end a line, and the right ones may not begin one.
  std::u16string TextLeftPunctuations = u"‘“（《【([{<";
  std::u16string TextRightPunctuations = u"，。？！、；：’”）》】·.?!,;:'\")]}>";
};
CTextRules& TextRules();

}  // namespace ZRReuse
