/*
 * Reads a markup text from front to back and keeps only what later text still depends on.
 * MarkupLeadOf hands each tag or character to Lead, which holds views into the text and joins them
 * at the end: first the switches, then the nested tags in their order, then the last character.
 */
#include "Reuse/Draw/MarkupLead.h"

#include <map>
#include <utility>
#include <vector>

#include "Reuse/Draw/CMarkupTagParser.h"
#include "Reuse/Format/ColorTag.h"

namespace ZRReuse {
namespace {

bool OpensFont(MarkupTag tag) {
  return tag == MarkupTag::FontSize || tag == MarkupTag::FontFace || tag == MarkupTag::FontColor;
}

class Lead {
 public:
  void AddCharacter(char16_t c) { lastCharacter_ = c == u'\r' || c == u'\n' ? u"\n" : u" "; }

  void AddTag(const CMarkupTagParser& parser, std::u16string_view written) {
    const MarkupTag tag = parser.Tag();
    switch (tag) {
      case MarkupTag::Bold:
      case MarkupTag::Italic:
      case MarkupTag::Underline:
      case MarkupTag::UnderlineToEdge:
      case MarkupTag::Strikeout: switches_[tag] = written; return;
      case MarkupTag::Paragraph:
        // A beginning paragraph breaks the line only when something stands before it, so one at
        // the very start adds nothing.
        if (!parser.IsClosing() && !lastCharacter_.empty()) AddCharacter(u'\n');
        return;
      case MarkupTag::LineBreak: return AddCharacter(u'\n');
      case MarkupTag::Picture:
      case MarkupTag::Icon:
        // A picture or icon counts as a character in the line, so a paragraph after it begins a
        // new line.
        if (!parser.Value().empty()) AddCharacter(u' ');
        return;
      case MarkupTag::Superscript:
      case MarkupTag::Subscript: {
        const bool wasInScript = std::exchange(isInScript_, !parser.IsClosing());
        if (!isInScript_ && !wasInScript) return;
        // The tag that entered the script can go only while it is still on top. With a font tag
        // opened after it, the end is stored too, since that font tag still counts.
        if (!isInScript_ && nested_.back().entersScript) return nested_.pop_back();
        return nested_.push_back({tag, written, !wasInScript});
      }
      case MarkupTag::FontEnd:
        // An end with nothing open has no effect. One that follows a script tag is stored, because
        // its beginning lies deeper.
        if (nested_.empty()) return;
        if (OpensFont(nested_.back().tag)) return nested_.pop_back();
        [[fallthrough]];
      case MarkupTag::FontSize:
      case MarkupTag::FontFace:
      case MarkupTag::FontColor: return nested_.push_back({tag, written});
    }
  }

  void AppendTo(std::u16string& text) const {
    for (const auto& [tag, written] : switches_) text += written;
    for (const Nested& each : nested_) text += each.written;
    text += lastCharacter_;
  }

 private:
  struct Nested {
    MarkupTag tag;
    std::u16string_view written;
    bool entersScript = false;
  };

  // Of the tags that switch a style on or off, the last one of each kind counts.
  std::map<MarkupTag, std::u16string_view> switches_;
  // The others build on each other. An end that directly follows its beginning takes both away.
  std::vector<Nested> nested_;
  bool isInScript_ = false;
  // The last character tells whether a paragraph has begun, and is empty before the first one.
  std::u16string_view lastCharacter_;
};

}  // namespace

std::u16string MarkupLeadOf(std::u16string_view text) {
  // A colour tag at the front is copied unchanged and kept away from the parser.
  std::size_t position = text.size() - WithoutColorTag(text).size();
  std::u16string result(text.substr(0, position));
  Lead lead;
  for (CMarkupTagParser parser(text); position < text.size();) {
    // A '<' that the parser rejects counts as an ordinary character.
    if (text[position] == u'<' && parser.Parse(position)) {
      lead.AddTag(parser, text.substr(position, parser.End() - position));
      position = parser.End();
    } else {
      lead.AddCharacter(text[position++]);
    }
  }
  lead.AppendTo(result);
  return result;
}

}  // namespace ZRReuse
