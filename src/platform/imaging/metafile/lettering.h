// Turns the texts of a metafile into outlines, so that they turn, clip and join paths like every
// other shape. The numbers in these structs are those of the files; lengths are logical units.
#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>

#include "platform/imaging/metafile/path.h"
#include "platform/imaging/metafile/record.h"

namespace platform::metafile {

struct TextFont {
  double height = 0;  // Below 0 it is the height of the em, and above 0 that of the line.
  double width = 0;   // An average letter is so wide. With 0 the letters stay as they are.
  double angle = 0;   // The angle is in degrees.
  bool bold = false, italic = false, underline = false, strikethrough = false;
  std::uint8_t charset = 1;
  std::u16string name;

  // Both formats describe a font alike up to its name, with numbers of their own size.
  template <class Integer>
  static TextFont Read(Record& record) {
    TextFont font;
    font.height = record.Read<Integer>();
    font.width = record.Read<Integer>();
    font.angle = record.Read<Integer>() / 10.0;
    record.Skip(sizeof(Integer));
    font.bold = record.Read<Integer>() > 550;
    for (bool* style : {&font.italic, &font.underline, &font.strikethrough})
      *style = record.Read<std::uint8_t>();
    font.charset = record.Read<std::uint8_t>();
    record.Skip(4);
    return font;
  }
};

struct TextCall {
  enum Options : std::uint32_t { Opaque = 2, Clipped = 4 };
  RealPoint origin{};
  std::uint32_t options = 0;
  Box box{};  // The options fill this box, or clip to it.
  std::u16string text;
  // There is an advance for each unit of the text. Where they end, the font's own follow.
  std::vector<double> advances;
};

// Gives the call the text of these bytes, and turns its advances by byte into those by unit.
void DecodeText(TextCall& call, std::string_view bytes, const TextFont& font);

// The outlines of a text. They start at the origin, which lies on their baseline.
struct Letters {
  Path outlines;
  double width = 0, em = 0;
  LineMetrics line;
};

class Lettering {
 public:
  // The function pays for work from the picture's budget, and answers false when that is used up.
  explicit Lettering(std::function<bool(double work)> spend) : spend_(std::move(spend)) {}

  // The letters keep their shape however the page is stretched. There are none when the budget is
  // used up.
  std::optional<Letters> LettersOf(const TextCall& call, const TextFont& font,
                                   const Transform& page);

 private:
  const CharacterGlyph* FindGlyph(const Typeface& typeface, char32_t character);

  const std::function<bool(double)> spend_;
  // Loading a block of 256 characters is paid for once.
  std::set<std::pair<const Typeface*, char32_t>> paidBlocks_;
};

}  // namespace platform::metafile
