/*
 * Turns RTF control words into the formats of characters, paragraphs and table rows. Each TakeWord
 * compares one word with the names it knows and changes its own state, so the order of the words
 * matters: some only prepare what a later one completes, as \tqr does for \tx and the cell words
 * do for \cellx. Colours are looked up as soon as their word comes, so the colour table must be
 * read before. Fonts are kept as numbers and looked up in FontFor.
 */
#include "Reuse/RichText/RtfFormats.h"

#include <algorithm>
#include <utility>

#include "platform/fonts/signs.h"
#include "platform/text/locale.h"

namespace ZRReuse {

namespace {

constexpr std::size_t kMostTabs = 64, kMostCells = 256;

// Gives the place of the letter that follows the stem, when the word is nothing but those two.
std::optional<std::size_t> LetterAfter(std::string_view stem, std::string_view letters,
                                       std::string_view word) {
  if (word.size() != stem.size() + 1 || !word.starts_with(stem)) return std::nullopt;
  const std::size_t place = letters.find(word.back());
  return place == letters.npos ? std::nullopt : std::optional(place);
}

}  // namespace

const RtfFont* RtfTables::FindFont(std::int32_t number) const {
  const auto found = Fonts.find(number);
  return found == Fonts.end() ? nullptr : &found->second;
}

// An unknown name goes to the one place kept for added fonts and replaces the name added before.
std::int32_t RtfTables::NumberOf(std::u16string_view fontName) {
  constexpr std::int32_t kAdded = -1;
  for (const auto& [number, font] : Fonts)
    if (platform::SameName(font.Name, fontName)) return number;
  Fonts[kAdded] = {std::u16string(fontName), platform::kSymbolCharset};
  return kAdded;
}

OLE_COLOR RtfTables::ColorOf(const RtfToken& word) const {
  // A negative number becomes a huge one here and so falls outside the table, like any number that
  // is too high.
  const auto number = static_cast<std::size_t>(word.Number.value_or(0));
  return number < Colors.size() ? Colors[number] : kNoColor;
}

// --- characters ----------------------------------------------------------------------------------

void RtfCharacterFormat::TakeWord(const RtfToken& word, const RtfTables& tables) {
  const std::string_view name = word.Word;
  // This also drops the fonts, the script and the hidden and deleted states.
  if (name == "plain") *this = {};
  // The number counts half points, so 24 gives 120000, which is also the size without any word.
  if (name == "fs") description_.size = {std::clamp(word.Number.value_or(24), 2, 3276) * 5000};
  if (name == "b") description_.weight = word.IsOn() ? 700 : 400;
  if (name == "i") description_.italic = word.IsOn();
  if (name.starts_with("ul") && name != "ulc")
    description_.underline = word.IsOn() && name != "ulnone";
  if (name == "strike" || name == "striked") description_.strikethrough = word.IsOn();
  if (name == "nosupersub") style_.Script = RichStyle::kBaseline;
  if (name == "super" || name == "up")
    style_.Script = word.IsOn() ? RichStyle::kSuperscript : RichStyle::kBaseline;
  if (name == "sub" || name == "dn")
    style_.Script = word.IsOn() ? RichStyle::kSubscript : RichStyle::kBaseline;
  if (name == "cf") style_.Color = tables.ColorOf(word);
  if (name == "highlight" || name == "chcbpat") style_.Highlight = tables.ShadingOf(word);
  if (name == "v") isHidden_ = word.IsOn();
  if (name == "deleted" || name == "mvf") isDeleted_ = word.IsOn();
  TakeFontWord(word);
}

// The script stays set until another script word comes. So \loch\af3 sets the usual font,
// \dbch\af5 the East Asian one, and \hich\af7 changes nothing.
void RtfCharacterFormat::TakeFontWord(const RtfToken& word) {
  const std::string_view name = word.Word;
  if (name == "loch") script_ = Script::Latin;
  if (name == "dbch") script_ = Script::EastAsian;
  if (name == "hich" || name == "rtlch") script_ = Script::Other;
  if (name == "ltrch") script_ = Script::Any;
  if (name != "f" && name != "af") return;
  if (script_ == Script::EastAsian) {
    eastAsianFont_ = word.Number;
  } else if (name == "f" || script_ == Script::Latin) {
    font_ = word.Number;
  }
}

// A font that is unset or not in the table gives way to the next choice, down to the document's
// default. The result is null when that is lacking too.
const RtfFont* RtfCharacterFormat::FontFor(bool isEastAsian, const RtfTables& tables) const {
  const RtfFont* font = isEastAsian && eastAsianFont_ ? tables.FindFont(*eastAsianFont_) : nullptr;
  if (!font && font_) font = tables.FindFont(*font_);
  return font ? font : tables.FindFont(tables.DefaultFont);
}

RichStyle RtfCharacterFormat::StyleWith(std::u16string_view fontName) const {
  platform::FontDescription description = description_;
  description.name = fontName;
  RichStyle style = style_;
  style.Font = platform::Font::Get(description);
  return style;
}

// --- paragraphs ----------------------------------------------------------------------------------

void RtfParagraphFormat::TakeWord(const RtfToken& word, const RtfTables& tables) {
  const std::string_view name = word.Word;
  if (name == "pard") *this = {};
  if (name == "intbl") IsInTable = true;
  // The d stands at place 4, and the minimum takes it back to Justify.
  if (const auto align = LetterAfter("q", "lcrjd", name))
    Align = std::min(static_cast<RichAlign>(*align), RichAlign::Justify);
  if (name == "li") LeftIndent = word.Length();
  if (name == "ri") RightIndent = word.Length();
  if (name == "fi") FirstIndent = word.Length();
  if (name == "sb") SpaceBefore = std::max(word.Length(), 0);
  if (name == "sa") SpaceAfter = std::max(word.Length(), 0);
  // The sign is kept, since a negative spacing means an exact height to the layout.
  if (name == "sl") LineSpacing = word.Length();
  if (name == "slmult") IsSpacingMultiple = word.IsOn();
  if (name == "cbpat") Shading = tables.ShadingOf(word);
  if (name == "tqc") nextTab_ = RichAlign::Center;
  if (name == "tqr" || name == "tqdec") nextTab_ = RichAlign::Right;
  if (name == "tx" && Tabs.size() < kMostTabs) {
    // The stops are kept in rising order, which the layout's search needs. The alignment holds for
    // one stop, and the next is a left one again.
    Tabs.insert(std::ranges::upper_bound(Tabs, word.Length(), {}, &RichTab::Position),
                {word.Length(), std::exchange(nextTab_, RichAlign::Left)});
  }
}

// --- rows ----------------------------------------------------------------------------------------

void RtfRowFormat::TakeWord(const RtfToken& word, const RtfTables& tables) {
  const std::string_view name = word.Word;
  const std::int32_t distance = std::max(word.Length(), 0);
  if (name == "trowd") *this = {};
  if (name == "trleft") Row.Left = word.Length();
  // In RTF a negative height is an exact one. Without its sign it becomes a least height like the
  // others.
  if (name == "trrh") Row.LeastHeight = std::abs(word.Length());
  if (name == "trgaph") gap_ = distance;
  if (const auto align = LetterAfter("trq", "lcr", name))
    Row.Align = static_cast<RichAlign>(*align);
  if (const auto side = LetterAfter("trpadd", "ltrb", name)) rowPaddings_[*side] = distance;
  // Word processors have the left and the top padding of a cell the wrong way round.
  if (const auto side = LetterAfter("clpad", "tlrb", name)) cellPaddings_[*side] = distance;
  if (const auto align = LetterAfter("clvertal", "tcb", name))
    cell_.VerticalAlign = static_cast<RichAlign>(*align);
  if (name == "clcbpat") cell_.Shading = tables.ShadingOf(word);
  if (name == "clmrg") cell_.JoinsLeft = true;
  if (name == "clvmrg") cell_.JoinsAbove = true;
  // Some writers give shares of 65535 here, which work since a wide row is narrowed.
  if (name == "cellx") EndCell(std::clamp(word.Number.value_or(0), 0, 1 << 20));
  if (name.find("brdr") != name.npos) TakeBorderWord(word, tables);
}

// A word such as \clbrdrl names a border, and those that follow describe it.
void RtfRowFormat::TakeBorderWord(const RtfToken& word, const RtfTables& tables) {
  constexpr std::int32_t kUsualWidth = 10, kWidest = 255;
  const std::string_view name = word.Word;
  if (const auto side = LetterAfter("clbrdr", "ltrb", name)) {
    border_ = static_cast<RichCell::Side>(*side);
  } else if (!name.starts_with("brdr") || LetterAfter("brdr", "ltrb", name)) {
    // Borders of rows and paragraphs aren't kept, and the words that describe them must not change
    // the cell's side named before.
    border_.reset();
  } else if (border_) {
    RichBorder& border = cell_.Borders[*border_];
    if (name == "brdrcf") {
      // The automatic colour is stored as 0, so that kNoColor doesn't get into a border.
      border.Color = tables.ColorOf(word) == kNoColor ? 0 : tables.ColorOf(word);
    } else if (name == "brdrnone" || name == "brdrnil" || name == "brdrtbl") {
      border.Width = 0;
      // Words that still follow must not give the removed border a width again.
      border_.reset();
    } else {
      // A word for a style alone gives a width of at least 10, and \brdrw sets one from 1 to 255.
      border.Width = name == "brdrw" ? std::clamp(word.Length(), 1, kWidest)
                                     : std::max(border.Width, kUsualWidth);
    }
  }
}

void RtfRowFormat::EndCell(std::int32_t right) {
  cell_.Right = right;
  for (std::size_t side = 0; side < 4; ++side) {
    // The cell's own padding goes before the row's, and the gap serves only left and right, which
    // are sides 0 and 2. With a gap of 108 and no other words the paddings are 108, 0, 108, 0.
    cell_.Paddings[side] =
        cellPaddings_[side].value_or(rowPaddings_[side].value_or(side % 2 ? 0 : gap_));
  }
  // A cell beyond the limit is dropped, but its words are still cleared for the next one.
  if (Row.Cells.size() < kMostCells) Row.Cells.push_back(cell_);
  cell_ = {};
  cellPaddings_ = {};
  border_.reset();
}

}  // namespace ZRReuse
