/*
 * Recognizes one markup tag at a given position, and strips whole texts of their tags. Parse cuts
 * out what stands between "<" and the next ">" and has it matched as a font attribute or as a name
 * from a table; a picture or icon then takes in its content and closing tag as well. The results
 * stay in the parser until the next call and are views into the text, which must outlive them.
 */
#include "Reuse/Draw/CMarkupTagParser.h"

#include <algorithm>
#include <vector>

#include "platform/fonts/signs.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

constexpr std::size_t kLongestTag = 48;  // A tag has at most so many characters behind its "<".

struct TagName {
  std::u16string_view name;
  MarkupTag tag;
};
constexpr TagName kTagNames[] = {
    {u"b", MarkupTag::Bold},           {u"i", MarkupTag::Italic},
    {u"u", MarkupTag::Underline},      {u"U", MarkupTag::UnderlineToEdge},
    {u"strike", MarkupTag::Strikeout}, {u"sup", MarkupTag::Superscript},
    {u"sub", MarkupTag::Subscript},    {u"p", MarkupTag::Paragraph},
    {u"P", MarkupTag::Paragraph},      {u"br", MarkupTag::LineBreak},
    {u"img", MarkupTag::Picture},      {u"icon", MarkupTag::Icon},
};
constexpr TagName kFontAttributes[] = {
    {u"size", MarkupTag::FontSize},
    {u"face", MarkupTag::FontFace},
    {u"color", MarkupTag::FontColor},
};

template <std::size_t count>
bool Find(const TagName (&names)[count], std::u16string_view name, MarkupTag& tag) {
  // The match is exact, so u and U are two different tags. Without a match the caller's tag keeps
  // its old value.
  const auto found = std::ranges::find(names, name, &TagName::name);
  if (found == std::end(names)) return false;
  tag = found->tag;
  return true;
}

bool IsIconNumber(std::u16string_view text) {
  return text.size() == 1 && text[0] >= u'0' && text[0] <= u'5';
}

// A picture's content is three numbers with commas: its number, width and height.
bool IsPicture(std::u16string_view text) {
  int commas = 0;
  // Starting as if behind a comma makes a leading comma fail like a doubled one, because IsDigit
  // then refuses it. So 1,16,16 passes, while ,16,16 and 1,,16 don't.
  char16_t before = u',';
  for (const char16_t c : text) {
    if (c == u',' && before != u',') {
      ++commas;
    } else if (!platform::IsDigit(c)) {
      return false;
    }
    before = c;
  }
  return commas == 2 && before != u',';
}

}  // namespace

bool CMarkupTagParser::Parse(std::size_t position) {
  if (text_[position] != u'<') return false;
  const std::size_t close = text_.substr(position, kLongestTag + 1).find(u'>');
  if (close == text_.npos) return false;
  std::u16string_view name = text_.substr(position + 1, close - 1);
  // These members change even when the name turns out to be unknown, so they count only after an
  // answer of true.
  end_ = position + close + 1;
  value_ = {};
  isClosing_ = name.starts_with(u'/');
  if (isClosing_) name.remove_prefix(1);
  if (name.ends_with(u'/')) name.remove_suffix(1);
  return ParseName(name);
}

bool CMarkupTagParser::ParseName(std::u16string_view name) {
  constexpr std::u16string_view kFont = u"font", kFontStart = u"font ";
  if (isClosing_ && name == kFont) {
    tag_ = MarkupTag::FontEnd;
    return true;
  }
  if (!isClosing_ && name.starts_with(kFontStart))
    return ParseFontAttribute(name.substr(kFontStart.size()));
  if (!Find(kTagNames, name, tag_)) return false;
  if (!isClosing_ && tag_ == MarkupTag::Picture) TakeContent(u"</img>", IsPicture);
  if (!isClosing_ && tag_ == MarkupTag::Icon) TakeContent(u"</icon>", IsIconNumber);
  return true;
}

bool CMarkupTagParser::ParseFontAttribute(std::u16string_view attribute) {
  const std::size_t equals = attribute.find(u'=');
  if (equals == attribute.npos || !Find(kFontAttributes, attribute.substr(0, equals), tag_))
    return false;
  value_ = attribute.substr(equals + 1);
  if (value_.starts_with(u'"')) value_.remove_prefix(1);
  if (value_.ends_with(u'"')) value_.remove_suffix(1);
  return true;
}

void CMarkupTagParser::TakeContent(std::u16string_view closingTag,
                                   bool (*isValid)(std::u16string_view)) {
  // The closing tag must lie wholly within the next 48 characters. If it doesn't, or the content
  // isn't valid, end_ stays behind the opening tag and the content is read as plain text. For an
  // img tag at position 0 with 1,16,16 inside, end_ goes from 5 to 5 + 7 + 6 = 18.
  const std::size_t close = text_.substr(end_, kLongestTag).find(closingTag);
  if (close == text_.npos || !isValid(text_.substr(end_, close))) return;
  value_ = text_.substr(end_, close);
  end_ += close + closingTag.size();
}

std::u16string StripMarkupTags(std::u16string_view text) {
  std::u16string plain;
  CMarkupTagParser parser(text);
  std::vector<std::u16string_view> families;  // There is one for each open font tag.
  for (std::size_t position = 0; position < text.size();) {
    const std::u16string_view family = families.empty() ? std::u16string_view() : families.back();
    if (!parser.Parse(position)) {
      const std::u16string_view character = text.substr(position++, 1);
      family.empty() ? plain += character : plain += platform::WithSigns(character, family);
      continue;
    }
    const MarkupTag tag = parser.Tag();
    if (tag == MarkupTag::FontFace) families.push_back(parser.Value());
    // Size and colour tags repeat the family in force, so that each closing font tag takes off
    // exactly one entry.
    if (tag == MarkupTag::FontSize || tag == MarkupTag::FontColor) families.push_back(family);
    if (tag == MarkupTag::FontEnd && !families.empty()) families.pop_back();
    const bool beginsParagraph = tag == MarkupTag::Paragraph && !parser.IsClosing();
    if (beginsParagraph || tag == MarkupTag::LineBreak) plain += u"\r\n";
    position = parser.End();
  }
  return plain;
}

}  // namespace ZRReuse
