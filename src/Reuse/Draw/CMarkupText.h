// A markup text as the characters that it shows, in runs of one look each.
#pragma once

#include <string>
#include <vector>

#include "Reuse/Draw/CMarkupTagParser.h"
#include "platform/fonts/font.h"
#include "platform/graphics/geometry.h"

namespace ZRReuse {

struct CMarkupStyle {
  const platform::Font* Font = nullptr;
  // This is the font of the text around a superscript or subscript. Elsewhere it equals Font.
  const platform::Font* LineFont = nullptr;
  OLE_COLOR Color = 0;  // With 0 the run has the colour of the text around the markup.
  bool Subscript = false;
  bool Underline = false, UnderlineToEdge = false, Strikeout = false;

  bool operator==(const CMarkupStyle&) const = default;
};

struct CMarkupRun {
  enum class Kind { Text, Picture, Icon };

  std::size_t Start = 0, End = 0;              // These count in CMarkupText::Characters.
  std::size_t SourceStart = 0, SourceEnd = 0;  // These count in the text with its tags.
  CMarkupStyle Style;
  Kind Kind = Kind::Text;
  std::int32_t Number = 0;  // This is the number of the picture or the icon.
  platform::Size Size;      // Only a picture has a size.

  // A run that is not copied from the source has one character, which stands for a tag.
  bool IsSourceText() const { return End - Start == SourceEnd - SourceStart; }
};

class CMarkupText {
 public:
  CMarkupText(std::u16string_view source, const platform::Font* font);
  CMarkupText(const CMarkupText&) = delete;
  CMarkupText& operator=(const CMarkupText&) = delete;

  // Pictures and icons are one character each; tags that end a paragraph are line breaks.
  std::u16string_view Characters() const { return characters_; }
  const std::vector<CMarkupRun>& Runs() const { return runs_; }

  // These two turn a position in the source into one in Characters, and back.
  std::size_t CharacterAt(std::size_t sourcePosition) const;
  std::size_t SourceBehind(std::size_t characterEnd) const;

 private:
  std::u16string characters_;
  std::vector<CMarkupRun> runs_;
};

}  // namespace ZRReuse
