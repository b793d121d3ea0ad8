// What the control words of RTF say of characters, paragraphs and table rows. Each TakeWord
// ignores the words that aren't its own.
#pragma once

#include <map>

#include "Reuse/RichText/CRichText.h"
#include "Reuse/RichText/RtfTokens.h"

namespace ZRReuse {

struct RtfFont {
  std::u16string Name;
  std::int32_t Charset = 1;  // The charset 1 leaves the code page to the document.
};

struct RtfTables {
  std::map<std::int32_t, RtfFont> Fonts;
  std::vector<OLE_COLOR> Colors;
  std::int32_t DefaultFont = 0;

  const RtfFont* FindFont(std::int32_t number) const;
  // A font that the document lacks is taken for one of symbols.
  std::int32_t NumberOf(std::u16string_view fontName);
  OLE_COLOR ColorOf(const RtfToken& word) const;  // The automatic colour is kNoColor.
  // Some writers say 0 for none although their first colour is a real one.
  OLE_COLOR ShadingOf(const RtfToken& word) const { return word.IsOn() ? ColorOf(word) : kNoColor; }
};

struct RtfCharacterFormat {
  void TakeWord(const RtfToken& word, const RtfTables& tables);

  void UseFont(std::int32_t number) { font_ = eastAsianFont_ = number; }
  // A run may have a font of its own for Chinese characters. Either may be null.
  const RtfFont* FontFor(bool isEastAsian, const RtfTables& tables) const;
  bool HasEastAsianBytes() const { return script_ == Script::EastAsian; }
  RichStyle StyleWith(std::u16string_view fontName) const;

  // Hidden text isn't shown, nor is what a tracked change has deleted or moved away.
  bool IsShown() const { return !isHidden_ && !isDeleted_; }

 private:
  // The next font word is meant for this script.
  enum class Script { Any, Latin, EastAsian, Other };

  void TakeFontWord(const RtfToken& word);

  bool isHidden_ = false, isDeleted_ = false;
  Script script_ = Script::Any;
  std::optional<std::int32_t> font_, eastAsianFont_;
  platform::FontDescription description_{.name = {}, .size = {120000}};
  RichStyle style_;
};

struct RtfParagraphFormat : RichParagraphFormat {
  void TakeWord(const RtfToken& word, const RtfTables& tables);

  bool IsInTable = false;

 private:
  RichAlign nextTab_ = RichAlign::Left;
};

class RtfRowFormat {
 public:
  void TakeWord(const RtfToken& word, const RtfTables& tables);

  RichRow Row;

 private:
  void TakeBorderWord(const RtfToken& word, const RtfTables& tables);
  void EndCell(std::int32_t right);

  RichCell cell_;  // The words describe this cell until \cellx ends it.
  std::array<std::optional<std::int32_t>, 4> rowPaddings_{}, cellPaddings_{};
  std::int32_t gap_ = 0;
  std::optional<RichCell::Side> border_;  // The next border words describe this side.
};

}  // namespace ZRReuse
