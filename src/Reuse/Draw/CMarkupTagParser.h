// Reads the tags of markup text: a few names of HTML, written exactly as listed here.
//
//   b i u U strike sup sub     with their closing tags; U underlines to the rectangle's edge
//   p P br                     end a paragraph
//   font size=9 | face=name | color=#FF0000    one attribute each, undone by </font>
//   <img>1,16,16</img>         a picture of the report by number, width and height
//   <icon>1</icon>             a check box or radio button, 0 to 5
//
// Everything else, "<" included, is text.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace ZRReuse {

enum class MarkupTag {
  Bold,
  Italic,
  Underline,
  UnderlineToEdge,
  Strikeout,
  Superscript,
  Subscript,
  Paragraph,
  LineBreak,
  FontSize,
  FontFace,
  FontColor,
  FontEnd,
  Picture,
  Icon,
};

class CMarkupTagParser {
 public:
  explicit CMarkupTagParser(std::u16string_view text) : text_(text) {}

  // Reads the tag that begins at the position, or answers false when plain text stands there.
  bool Parse(std::size_t position);

  // The functions below tell about the tag that was read last.
  MarkupTag Tag() const { return tag_; }
  bool IsClosing() const { return isClosing_; }
  // Answers the value of a font's attribute, or what stands between <img> or <icon> and its closing
  // tag. Those two are read together with their closing tag; their value is empty when the content
  // is not valid.
  std::u16string_view Value() const { return value_; }
  std::size_t End() const { return end_; }

 private:
  bool ParseName(std::u16string_view name);
  bool ParseFontAttribute(std::u16string_view attribute);
  void TakeContent(std::u16string_view closingTag, bool (*isValid)(std::u16string_view));

  std::u16string_view text_;
  MarkupTag tag_{};
  bool isClosing_ = false;
  std::u16string_view value_;
  std::size_t end_ = 0;
};

// Takes the tags out. Those that break a line become CR LF; pictures leave nothing.
std::u16string StripMarkupTags(std::u16string_view text);

}  // namespace ZRReuse
