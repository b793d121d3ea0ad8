/*
 * Turns a markup text into the characters it shows and a list of runs, each with one style and its
 * place in the source. The reader walks through the source once: plain text is appended under the
 * current style, while a tag changes that style or adds one character that stands for a break,
 * picture or icon. Runs are appended in order, without gaps in the characters but with gaps in the
 * source where tags stood. The two position lookups at the end search the runs by halves and
 * depend on that order.
 */
#include "Reuse/Draw/CMarkupText.h"

#include <algorithm>

#include "Reuse/Draw/PixelLimits.h"
#include "Reuse/Format/ColorTag.h"
#include "Reuse/Numbers/Currency.h"
#include "Reuse/Text/HexDigits.h"
#include "platform/fonts/signs.h"
#include "platform/text/locale.h"

namespace ZRReuse {
namespace {

using platform::Font;
using platform::FontDescription;

constexpr char16_t kObjectCharacter = 0xFFFC;  // It stands for a picture or an icon.
constexpr std::int16_t kRegularWeight = 400, kBoldWeight = 700;
constexpr double kLargestPoints = 1000;

enum class Script { None, Super, Sub };

// Takes the next number off the text, together with whatever stands before it.
std::int32_t TakeNumber(std::u16string_view& text) {
  // Skipping to the first digit drops commas, blanks and a minus sign alike, so three calls on
  // 1,16,16 give 1, 16 and 16.
  const auto digit = std::ranges::find_if(text, platform::IsDigit);
  text.remove_prefix(static_cast<std::size_t>(digit - text.begin()));
  const std::int32_t number = platform::LeadingInteger(text);
  while (!text.empty() && platform::IsDigit(text.front())) text.remove_prefix(1);
  return number;
}

// Reads #RRGGBB, or three decimal numbers with anything around them.
OLE_COLOR ColorOf(std::u16string_view text) {
  OLE_COLOR color = 0;
  const bool isHexadecimal = text.size() == 7 && text.front() == u'#';
  for (int part = 0; part < 3; ++part) {
    const int value = isHexadecimal
                          ? HexDigit(text[1 + 2 * part]) * 16 + HexDigit(text[2 + 2 * part])
                          : TakeNumber(text);
    // Red goes into the lowest byte: #FF0000 gives 0x0000FF, and 255,128,0 gives 0x0080FF. The
    // mask keeps a large decimal number out of the other bytes, so 300 counts as 44.
    color |= static_cast<OLE_COLOR>(value & 0xFF) << (8 * part);
  }
  return color;
}

// Follows the tags through a text and cuts it into runs.
class MarkupReader {
 public:
  MarkupReader(std::u16string_view source, const Font* font, std::u16string& characters,
               std::vector<CMarkupRun>& runs)
      : source_(source), parser_(source), characters_(characters), runs_(runs) {
    description_ = font->Description();
    style_.Font = style_.LineFont = font;
  }

  void Read();

 private:
  struct SavedAttribute {
    MarkupTag tag;
    FontDescription description;
    OLE_COLOR color;
  };

  void AddText(std::size_t start, std::size_t end);
  void AddObject(std::size_t start, char16_t character, CMarkupRun run);
  void AddPicture(std::size_t start);
  void Apply(std::size_t position);
  void ChangeFont(MarkupTag tag);
  void RestoreFont();
  void ChangeScript(Script script);
  void UseDescription();

  std::u16string_view source_;
  CMarkupTagParser parser_;
  std::u16string& characters_;
  std::vector<CMarkupRun>& runs_;
  CMarkupStyle style_;
  FontDescription description_;
  Script script_ = Script::None;
  std::vector<SavedAttribute> saved_;
};

void MarkupReader::Read() {
  std::u16string_view rest = source_;
  ParseColorTag(rest, style_.Color);
  // Positions count in the whole source, so reading starts behind what ParseColorTag took off the
  // front.
  for (std::size_t position = source_.size() - rest.size(); position < source_.size();) {
    if (parser_.Parse(position)) {
      Apply(position);
      position = parser_.End();
    } else {
      // The search starts one further on, so a "<" that begins no tag becomes text and the loop
      // still advances.
      const std::size_t next = std::min(source_.find(u'<', position + 1), source_.size());
      AddText(position, next);
      position = next;
    }
  }
}

void MarkupReader::AddText(std::size_t start, std::size_t end) {
  const std::size_t first = characters_.size();
  characters_.append(source_.substr(start, end - start));
  // Text that a "<" interrupts without beginning a tag stays one run.
  CMarkupRun* last = runs_.empty() ? nullptr : &runs_.back();
  // A tag in between leaves a gap in the source, so a new run begins even if the style is the same
  // again. Joining across the gap would break the offsets that CharacterAt and SourceBehind
  // calculate within a run.
  if (last && last->SourceEnd == start && last->IsSourceText() && last->Style == style_) {
    last->End = characters_.size();
    last->SourceEnd = end;
  } else {
    runs_.push_back({first, characters_.size(), start, end, style_, {}, {}, {}});
  }
}

void MarkupReader::AddObject(std::size_t start, char16_t character, CMarkupRun run) {
  run.Start = characters_.size();
  characters_ += character;
  run.End = characters_.size();
  run.SourceStart = start;
  run.SourceEnd = parser_.End();
  run.Style = style_;
  runs_.push_back(run);
}

void MarkupReader::AddPicture(std::size_t start) {
  std::u16string_view value = parser_.Value();
  // The value is empty for invalid content and for a closing tag that stands alone; neither shows
  // anything.
  if (value.empty()) return;
  CMarkupRun run;
  run.Kind = parser_.Tag() == MarkupTag::Icon ? CMarkupRun::Kind::Icon : CMarkupRun::Kind::Picture;
  // Each call uses up the number it reads, so these three must stay in the order number, width,
  // height.
  run.Number = TakeNumber(value);
  run.Size.width = LimitedDistance(TakeNumber(value));
  run.Size.height = LimitedDistance(TakeNumber(value));
  AddObject(start, kObjectCharacter, run);
}

void MarkupReader::Apply(std::size_t position) {
  const bool on = !parser_.IsClosing();
  switch (parser_.Tag()) {
    case MarkupTag::Bold:
      description_.weight = on ? kBoldWeight : kRegularWeight;
      return UseDescription();
    case MarkupTag::Italic: description_.italic = on; return UseDescription();
    case MarkupTag::Underline: style_.Underline = on; return;
    case MarkupTag::UnderlineToEdge: style_.UnderlineToEdge = on; return;
    case MarkupTag::Strikeout: style_.Strikeout = on; return;
    case MarkupTag::Superscript: return ChangeScript(on ? Script::Super : Script::None);
    case MarkupTag::Subscript: return ChangeScript(on ? Script::Sub : Script::None);
    case MarkupTag::Paragraph:
      // A paragraph tag before the first character adds no empty line, whereas a br tag does.
      if (on && !characters_.empty()) AddObject(position, u'\n', {});
      return;
    case MarkupTag::LineBreak: return AddObject(position, u'\n', {});
    case MarkupTag::FontSize:
    case MarkupTag::FontFace:
    case MarkupTag::FontColor: return ChangeFont(parser_.Tag());
    case MarkupTag::FontEnd: return RestoreFont();
    case MarkupTag::Picture:
    case MarkupTag::Icon: return AddPicture(position);
  }
}

void MarkupReader::ChangeFont(MarkupTag tag) {
  // An entry is saved even if the value then changes nothing, so that every closing font tag finds
  // its own.
  saved_.push_back({tag, description_, style_.Color});
  const std::u16string_view value = parser_.Value();
  if (tag == MarkupTag::FontColor) {
    if (const OLE_COLOR color = ColorOf(value)) style_.Color = color;  // Black changes nothing.
    return;
  }
  if (tag == MarkupTag::FontFace) {
    description_.name = value;
    if (value.starts_with(u"Wingdings")) description_.charset = platform::kSymbolCharset;
  } else if (const double points = platform::LeadingDouble(value); points > 0) {
    description_.size = DoubleToCy(std::min(points, kLargestPoints));
  }
  UseDescription();
}

// Takes back what the last font tag changed, and nothing else.
void MarkupReader::RestoreFont() {
  if (saved_.empty()) return;
  const SavedAttribute& saved = saved_.back();
  // Weight and italics are left alone: a b tag opened inside a size tag still holds after the
  // closing font tag.
  if (saved.tag == MarkupTag::FontColor) {
    style_.Color = saved.color;
  } else if (saved.tag == MarkupTag::FontSize) {
    description_.size = saved.description.size;
  } else {
    description_.name = saved.description.name;
    description_.charset = saved.description.charset;
  }
  saved_.pop_back();
  UseDescription();
}

// A superscript or subscript has half the size of normal text. Entering one script out of the other
// halves it again.
void MarkupReader::ChangeScript(Script script) {
  if (script == script_) return;
  // UseDescription looks at script_, so it must be set first. With text of 12 points, sup gives a
  // Font of 6 points while LineFont stays at 12, and the closing tag doubles the 6 back to 12.
  script_ = script;
  style_.Subscript = script == Script::Sub;
  description_.size.units =
      script == Script::None ? description_.size.units * 2 : description_.size.units / 2;
  UseDescription();
}

void MarkupReader::UseDescription() {
  style_.Font = Font::Get(description_);
  description_.size = style_.Font->Description().size;  // The font may have limited the size.
  if (script_ == Script::None) style_.LineFont = style_.Font;
}

}  // namespace

CMarkupText::CMarkupText(std::u16string_view source, const platform::Font* font) {
  // The reserved length is enough, since text is copied one to one and a tag of three or more
  // characters yields at most one.
  characters_.reserve(source.size());
  MarkupReader(source, platform::FontOrDefault(font), characters_, runs_).Read();
}

std::size_t CMarkupText::CharacterAt(std::size_t sourcePosition) const {
  // This finds the first run that ends behind the position. If two runs cover source 0 to 1 and 4
  // to 5 with a b tag between them, positions 1 to 4 all give character 1, and 5 gives the end, 2.
  const auto run = std::ranges::upper_bound(runs_, sourcePosition, {}, &CMarkupRun::SourceEnd);
  if (run == runs_.end()) return characters_.size();
  return sourcePosition <= run->SourceStart ? run->Start
                                            : run->Start + (sourcePosition - run->SourceStart);
}

std::size_t CMarkupText::SourceBehind(std::size_t characterEnd) const {
  const auto run = std::ranges::lower_bound(runs_, characterEnd, {}, &CMarkupRun::End);
  if (run == runs_.end() || characterEnd == 0) return 0;
  // A run that stands for a tag has one character but a longer source, so its end must map to
  // SourceEnd and not to an offset. With the two runs above, 1 gives 1 and 2 gives 5, in front of
  // any tag that follows.
  return characterEnd == run->End ? run->SourceEnd : run->SourceStart + (characterEnd - run->Start);
}

}  // namespace ZRReuse
