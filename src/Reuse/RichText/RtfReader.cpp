/*
 * Reads RTF, or plain text where the RTF signature is missing, into rich content. RtfReader pulls
 * tokens one by one, and the target of the current group decides whether they become text, table
 * entries, picture data, a field instruction or nothing. Characters and undecoded bytes wait in
 * text_ and bytes_ until Flush gives them the format of the group, so Flush has to run before that
 * format or the group changes. An opening brace saves the group and a closing one restores it,
 * which is also when pictures and symbol fields are added.
 */
#include <algorithm>
#include <utility>

#include "Reuse/RichText/RichTextBuilder.h"
#include "Reuse/RichText/Rtf.h"
#include "Reuse/RichText/RtfFormats.h"
#include "Reuse/RichText/RtfPicture.h"
#include "Reuse/RichText/RtfSymbolField.h"
#include "Reuse/Text/SplitText.h"
#include "platform/fonts/signs.h"
#include "platform/text/charsets.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace ZRReuse {

namespace {

constexpr std::size_t kDeepestGroup = 200, kLongestFontName = 64;

// Groups that begin with these words, or with \* and an unknown one, hold nothing to show.
constexpr std::string_view kSkipped[] = {"stylesheet",        "info",    "header",   "headerl",
                                         "headerr",           "headerf", "footer",   "footerl",
                                         "footerr",           "footerf", "footnote", "nonshppict",
                                         "listtable",         "pn",      "objdata",  "annotation",
                                         "listoverridetable", "xe",      "tc",       "falt"};
// These are known behind \*. The last one is no destination, but some writers mark it as one.
constexpr std::string_view kKnown[] = {"shppict", "fldinst", "fldrslt", "cs"};

constexpr std::pair<std::string_view, char16_t> kSigns[] = {
    {"line", kLineBreak},   {"tab", u'\t'},        {"nestcell", u'\t'},
    {"~", u'\u00A0'},       {"_", u'-'},           {"emdash", u'—'},
    {"endash", u'–'},       {"bullet", u'•'},      {"lquote", u'‘'},
    {"rquote", u'’'},       {"ldblquote", u'“'},   {"rdblquote", u'”'},
    {"emspace", u'\u2003'}, {"enspace", u'\u2002'}};

// Gives the Unicode character for a list's bullet in a symbol font whose signs aren't known, or 0
// for any other character.
char16_t BulletOf(char16_t c, const RtfFont* font) {
  // The two strings go together place by place. 0xF0B7 is cut to 0xB7, stands at place 0 and gives
  // the first bullet. The codes below 0x80 are letters, so they count only in their private form,
  // such as 0xF06C.
  constexpr std::u16string_view kCodes = u"\xB7\x95\xA7\x6C\x6E\x75\xD8\xFC",
                                kBullets = u"••▪●■◆►✓";
  const bool isPrivate = c >> 8 == 0xF0;
  const bool isSymbol =
      isPrivate || (c >= 0x80 && font && font->Charset == platform::kSymbolCharset);
  const std::size_t place = isSymbol ? kCodes.find(isPrivate ? c & 0xFF : c) : kCodes.npos;
  if (place == kCodes.npos) return 0;
  // If SignOf knows another character for this one, it is left as it is.
  const bool isKnown = font && platform::SignOf(c, font->Name) != c;
  return isKnown ? 0 : kBullets[place];
}

// The private codes of symbol fonts, 0xF000 to 0xF0FF, are left out. Both halves of a surrogate
// pair count as East Asian, so Flush doesn't part them by font.
bool IsEastAsian(char16_t c) { return c >= 0x2E80 && c >> 8 != 0xF0; }

class RtfReader {
 public:
  RtfReader(std::u16string_view text, bool isOfBytes, const platform::Font& font)
      : tokens_(text, isOfBytes), standIn_(font.Description().name) {}

  RichContent Read() {
    for (RtfToken token; (token = tokens_.Next()).Type != RtfToken::kEnd;) {
      // The brace of the outermost group isn't taken. So group_ still has the document's format
      // for the last EndParagraph, and EndGroup doesn't meet an empty outer_. Groups that are too
      // deep end the reading, but what has been read is kept.
      const bool isLastBrace = token.Type == RtfToken::kGroupEnd && outer_.size() <= 1;
      if (isLastBrace || outer_.size() > kDeepestGroup) break;
      Take(token);
    }
    // A text that is cut off still gets its last characters, paragraph and row, in this order.
    Flush();
    if (builder_.HasOpenParagraph()) EndParagraph();
    if (builder_.HasOpenRow()) builder_.EndRow(row_.Row);
    return std::move(builder_.Content);
  }

 private:
  // An inner group inherits the target, so the groups of single fonts inside the font table are
  // read as fonts too.
  enum class Target { Text, Nothing, Fonts, Colors, Picture, Instruction };
  struct Group {
    Target target = Target::Text;
    RtfCharacterFormat characters;
    RtfParagraphFormat paragraph;
    std::int32_t standInLength = 1;  // So many characters follow a \u, for readers without Unicode.
  };

  // The text may come in pieces from several inner groups. The look is that of the last piece that
  // isn't empty.
  struct Instruction {
    std::u16string text;
    RtfCharacterFormat characters;
  };
  // The sign of a field is shown if nothing stands behind this position when the field's group
  // ends.
  struct WaitingSymbol {
    RtfSymbolField field;
    RtfCharacterFormat characters;
    // The depth is the size of outer_ while the field's group is the current one.
    std::size_t depth, position;
  };

  void Take(const RtfToken& token) {
    const bool isBrace = token.Type == RtfToken::kGroupBegin || token.Type == RtfToken::kGroupEnd;
    if (isBrace) {
      standInsLeft_ = 0;
      isStarred_ = false;
      Flush();
      token.Type == RtfToken::kGroupBegin ? outer_.push_back(group_) : EndGroup();
    } else if (token.Word == "bin") {
      const auto bytes = tokens_.TakeBinary(token.Number.value_or(0));
      if (group_.target == Target::Picture) picture_.TakeBytes(bytes);
    } else if (standInsLeft_ > 0) {
      --standInsLeft_;
    } else if (group_.target != Target::Nothing) {
      token.Type == RtfToken::kWord ? TakeWord(token) : TakeCharacter(token);
    }
  }

  void EndGroup() {
    // This comes before the group is left, while outer_ still has the depth that was noted. The
    // brace has flushed the field's result by now, so AddSymbol can see whether there was one.
    if (symbol_ && symbol_->depth == outer_.size()) AddSymbol(*std::exchange(symbol_, {}));
    const Target inner = std::exchange(group_, outer_.back()).target;
    outer_.pop_back();
    // A group inside a picture or an instruction ends here, and its parent goes on gathering. Only
    // the step back to text completes them.
    if (group_.target != Target::Text) return;
    if (inner == Target::Picture) AddPicture();
    if (inner == Target::Instruction) TakeInstruction();
  }

  void AddPicture() {
    RichStyle style = StyleFor(nullptr);
    if (group_.characters.IsShown() && picture_.MoveInto(style))
      builder_.Append({&kPictureMark, 1}, style);
  }

  // --- characters ------------------------------------------------------------------------------

  // The second byte of a character may be written as plain ASCII.
  void TakeCharacter(const RtfToken& token) {
    if (group_.target == Target::Picture) {
      picture_.TakeDigit(token.Unit);
    } else if (group_.target == Target::Colors) {
      // Other characters between colors mean nothing. A semicolon without a color before it adds
      // kNoColor, so the usual empty first entry keeps the numbers of the later ones right.
      if (token.Unit == u';') tables_.Colors.push_back(std::exchange(color_, kNoColor));
    } else if (token.Type == RtfToken::kByte || (!bytes_.empty() && token.Unit < 0x80)) {
      // Once a byte waits, the ASCII after it waits as well, as only the code page can tell pairs
      // apart. In Shift-JIS the byte 0x83 and a plain A are one character.
      bytes_ += static_cast<char>(token.Unit);
    } else {
      AddCharacter(token.Unit);
    }
  }

  void AddCharacter(char16_t c) {
    // The bytes came before this character, so they must enter text_ first.
    DecodeBytes();
    text_ += c;
  }

  void DecodeBytes() {
    if (bytes_.empty()) return;
    const RtfCharacterFormat& format = group_.characters;
    // A font's name is decoded with the charset of that same font, which is why \fcharset has to
    // be read before the name. A font without a code page of its own falls back on the document's.
    const RtfFont* font = group_.target == Target::Fonts
                              ? font_
                              : format.FontFor(format.HasEastAsianBytes(), tables_);
    const auto ownPage = font ? platform::CodePageOfCharset(font->Charset) : std::nullopt;
    text_ += platform::FromBytes(std::exchange(bytes_, {}), ownPage.value_or(codePage_));
  }

  // Adds the waiting characters to the text. They wait until something comes that may change their
  // look.
  void Flush() {
    DecodeBytes();
    std::u16string text = std::exchange(text_, {});
    if (group_.target == Target::Fonts) return AddToFontName(text);
    if (group_.target == Target::Instruction && !text.empty()) {
      instruction_.text += text;
      instruction_.characters = group_.characters;
    }
    // Hidden text is dropped here. It has already left text_, so it can't turn up in a later run.
    if (group_.target != Target::Text || !group_.characters.IsShown()) return;
    std::erase_if(text, [](char16_t c) {
      return (c < u' ' && c != u'\t' && c != kLineBreak) || c == kPictureMark;
    });
    const RtfFont* const fonts[] = {group_.characters.FontFor(false, tables_),
                                    group_.characters.FontFor(true, tables_)};
    const RtfFont bullets{u"Arial"};
    const auto fontOf = [&](char16_t c) {
      return BulletOf(c, fonts[0]) ? &bullets : fonts[IsEastAsian(c)];
    };
    // A run lasts while fontOf gives the same pointer. Each character is tested before it is
    // replaced and isn't looked at again, because the bullet put in its place would no longer lead
    // to the bullets' font. A letter, 0xF0B7 and a letter thus make three runs, the middle one in
    // Arial.
    for (auto begin = text.begin(), end = begin; begin != text.end(); begin = end) {
      const RtfFont* const font = fontOf(*begin);
      for (; end != text.end() && fontOf(*end) == font; ++end) {
        if (const char16_t bullet = BulletOf(*end, fonts[0])) *end = bullet;
      }
      builder_.Append({begin, end}, StyleFor(font));
    }
  }

  RichStyle StyleFor(const RtfFont* font) const {
    return group_.characters.StyleWith(font && !font->Name.empty() ? font->Name : standIn_);
  }

  void AddToFontName(std::u16string_view text) {
    if (!font_) return;
    const std::size_t end = text.find(u';');
    // A name may come in pieces, as each word or brace flushes. The semicolon completes it, and
    // with font_ null, text up to the next \f belongs to no font.
    font_->Name = (font_->Name + std::u16string(text.substr(0, end))).substr(0, kLongestFontName);
    if (end == text.npos) return;
    font_->Name = std::u16string(platform::Trim(font_->Name));
    font_ = nullptr;
  }

  // --- fields ----------------------------------------------------------------------------------

  void TakeInstruction() {
    // The exchange leaves an empty instruction for the next field.
    auto [text, characters] = std::exchange(instruction_, {});
    if (const auto field = ReadSymbolField(text))
      symbol_ = {*field, characters, outer_.size(), builder_.Content.Text.size()};
  }

  // Word writes a sign that has been inserted as a field without a result. This is the end of that
  // field's group.
  void AddSymbol(const WaitingSymbol& symbol) {
    if (builder_.Content.Text.size() > symbol.position) return;
    const auto& [code, font, points] = symbol.field;
    // This changes a group that EndGroup is about to leave, so the look doesn't reach the text
    // behind the field.
    group_.characters = symbol.characters;
    if (!font.empty())
      group_.characters.UseFont(tables_.NumberOf(font.substr(0, kLongestFontName)));
    // \fs counts half points, so 12 points become 24.
    if (points > 0) group_.characters.TakeWord({.Word = "fs", .Number = 2 * points}, tables_);
    // A small code goes the way of a byte, so that DecodeBytes applies the code page of the chosen
    // font.
    if (code < 256) {
      bytes_ = static_cast<char>(code);
    } else {
      text_ = code;
    }
    Flush();
  }

  // --- words -----------------------------------------------------------------------------------

  void TakeWord(const RtfToken& word) {
    const std::string_view name = word.Word;
    if (name == "u") {
      // Codes above 32767 are written as negative numbers, and the cast brings them back: -3913
      // becomes 0xF0B7. There is no Flush here, so the two halves of a surrogate pair stay in one
      // text.
      AddCharacter(static_cast<char16_t>(word.Number.value_or(0)));
      standInsLeft_ = group_.standInLength;
      return;
    }
    if (const auto sign =
            std::ranges::find(kSigns, name, &std::pair<std::string_view, char16_t>::first);
        sign != std::end(kSigns)) {
      return AddCharacter(sign->second);
    }
    Flush();
    // The count belongs to the group, so the closing brace brings the old one back.
    if (name == "uc") group_.standInLength = word.Number.value_or(1);
    // The star marks just the next word, so its flag is read and replaced in one step.
    const bool isStarred = std::exchange(isStarred_, name == "*");
    if ((isStarred && !std::ranges::count(kKnown, name)) || std::ranges::count(kSkipped, name))
      group_.target = Target::Nothing;
    switch (group_.target) {
      case Target::Text: return TakeTextWord(word);
      case Target::Fonts: return TakeFontWord(word);
      case Target::Colors: return TakeColorWord(word);
      case Target::Picture: return picture_.TakeWord(word);
      case Target::Instruction: return group_.characters.TakeWord(word, tables_);
      case Target::Nothing: return;
    }
  }

  void TakeFontWord(const RtfToken& word) {
    // The entry is emptied first, so a number that is defined twice keeps nothing of its first
    // font.
    if (word.Word == "f") *(font_ = &tables_.Fonts[word.Number.value_or(0)]) = {};
    if (word.Word == "fcharset" && font_) font_->Charset = word.Number.value_or(1);
  }

  void TakeColorWord(const RtfToken& word) {
    const int shift = word.Word == "red"     ? 0
                      : word.Word == "green" ? 8
                      : word.Word == "blue"  ? 16
                                             : -1;
    // The parts are merged into their own bytes, and one that isn't named stays 0. Red 255 and
    // green 128 give 255 + 128 * 256 = 33023.
    if (shift >= 0)
      color_ = (color_ == kNoColor ? 0 : color_) | (word.Number.value_or(0) & 0xFF) << shift;
  }

  void TakeTextWord(const RtfToken& word) {
    const std::string_view name = word.Word;
    if (name == "fonttbl") group_.target = Target::Fonts;
    if (name == "colortbl") group_.target = Target::Colors;
    if (name == "fldinst") group_.target = Target::Instruction;
    if (name == "pict") {
      group_.target = Target::Picture;
      picture_ = {};
    }
    // A code page that can't even encode a letter is ignored, and the one before stays.
    if (name == "ansicpg" && platform::Encodable(u"a", word.Number.value_or(0)))
      codePage_ = word.Number.value_or(0);
    if (name == "deff") tables_.DefaultFont = word.Number.value_or(0);
    if (name == "deftab" && word.Length() >= kTwipsPerPixel)
      builder_.Content.DefaultTab = word.Length();

    // The paragraph ends before its cell, and the cell or row before the formats see the word.
    if (EndsParagraph(name)) EndParagraph(name == "cell");
    if (name == "cell") builder_.EndCell();
    if (name == "row") builder_.EndRow(row_.Row);
    group_.characters.TakeWord(word, tables_);
    group_.paragraph.TakeWord(word, tables_);
    row_.TakeWord(word, tables_);
  }

  // A page, column or section break right after \par adds no empty paragraph, while \cell ends one
  // even if it is empty or hidden.
  bool EndsParagraph(std::string_view name) const {
    if (name == "cell") return true;
    if (name == "row") return builder_.HasOpenParagraph();
    if (!group_.characters.IsShown()) return false;
    const bool isBreak = name == "sect" || name == "page" || name == "column";
    return name == "par" || (isBreak && builder_.HasOpenParagraph());
  }

  // A paragraph has the format that holds at its end.
  void EndParagraph(bool endsCell = false) {
    builder_.EndParagraph(group_.paragraph, StyleFor(group_.characters.FontFor(false, tables_)),
                          endsCell || group_.paragraph.IsInTable);
  }

  RtfTokens tokens_;
  const std::u16string standIn_;
  RichTextBuilder builder_;

  Group group_;
  std::vector<Group> outer_;
  bool isStarred_ = false;
  std::int32_t standInsLeft_ = 0;
  std::u16string text_;  // These characters wait for Flush.
  std::string bytes_;    // These bytes follow them, and are not decoded yet.

  Instruction instruction_;
  std::optional<WaitingSymbol> symbol_;

  RtfTables tables_;
  std::uint32_t codePage_ = 0;
  RtfFont* font_ = nullptr;  // This font and this colour of the tables are being read.
  OLE_COLOR color_ = kNoColor;
  // This isn't part of Group, so a closing brace doesn't undo the format of a row.
  RtfRowFormat row_;
  RtfPicture picture_;
};

bool IsRtf(std::u16string_view text) {
  // The minimum is for text of blanks alone, where the search gives npos.
  text.remove_prefix(std::min(text.find_first_not_of(u" \t\r\n\uFEFF"), text.size()));
  return text.starts_with(u"{\\rtf");
}

// The text ends at its first null character, and each line becomes a paragraph.
RichContent ContentOfPlainText(std::u16string_view text, const platform::Font& font) {
  RichTextBuilder builder;
  for (const auto line : SplitLines(text.substr(0, text.find(u'\0')))) {
    builder.Append(line, {&font});
    builder.EndParagraph({}, {&font}, false);
  }
  return std::move(builder.Content);
}

}  // namespace

CRichText::Pointer ReadRtf(std::u16string_view text, const platform::Font& font) {
  if (!IsRtf(text)) return CRichText::Create(ContentOfPlainText(text, font));
  return CRichText::Create(RtfReader(text.substr(text.find(u'{')), false, font).Read());
}

CRichText::Pointer ReadRtf(std::string_view bytes, const platform::Font& font) {
  std::u16string units(bytes.size(), u'\0');
  // Each byte becomes one unit of the same value. As unsigned char, 0xE4 stays 0x00E4 and isn't
  // extended to 0xFFE4.
  std::ranges::transform(bytes, units.begin(), [](unsigned char byte) { return byte; });
  if (!IsRtf(units)) return ReadRtf(platform::FromBytes(bytes, 0), font);
  return CRichText::Create(RtfReader(units, true, font).Read());
}

}  // namespace ZRReuse
