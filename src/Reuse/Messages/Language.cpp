#include "Reuse/Messages/Language.h"

#include <charconv>
#include <optional>
#include <unordered_map>

#include "Reuse/Files/TextFile.h"
#include "platform/files/module_file.h"
#include "platform/files/path.h"
#include "platform/text/characters.h"
#include "platform/text/encoding.h"
#include "platform/text/escapes.h"
#include "user_texts.h"

namespace ZRReuse {

namespace {

struct LanguageRow {
  LANGID id;
  std::string_view code;  // The code is part of the name of the language's library.
};
constexpr LanguageRow kLanguages[] = {
    {0x0409, "en"},  {0x0804, "chs"}, {0x0404, "cht"}, {0x0411, "jpn"},
    {0x0412, "kor"}, {0x0419, "rus"}, {0x0407, "deu"}, {0x040C, "fra"},
    {0x0410, "ita"}, {0x040A, "esp"}, {0x0816, "ptg"},
};
constexpr const LanguageRow* kEnglish = &kLanguages[0];
constexpr const LanguageRow* kChinese = &kLanguages[1];

using Texts = std::unordered_map<std::uint32_t, std::u16string>;

// A line holds an id, one blank and the text. Lines that begin otherwise are remarks.
Texts ReadTexts(std::string_view file) {
  Texts texts;
  if (file.starts_with(kUtf8Mark)) file.remove_prefix(kUtf8Mark.size());
  while (!file.empty()) {
    std::string_view line = file.substr(0, file.find('\n'));
    file.remove_prefix(std::min(file.size(), line.size() + 1));
    if (line.ends_with('\r')) line.remove_suffix(1);
    std::uint32_t id = 0;
    const char* end = line.data() + line.size();
    const auto number = std::from_chars(line.data(), end, id);
    if (number.ec != std::errc() || number.ptr == end || *number.ptr != ' ') continue;
    const std::u16string text = platform::FromUtf8({number.ptr + 1, end});
    texts.insert_or_assign(id, platform::WithoutBackslashEscapes(text));
  }
  return texts;
}

const Texts& OwnTexts() {
  static const Texts texts = ReadTexts(OwnTextFile());
  return texts;
}

const LanguageRow* currentLanguage = kChinese;
std::optional<Texts> library;

const LanguageRow* NearestLanguage(LANGID language) {
  const LanguageRow* nearest = kEnglish;
  for (const LanguageRow& row : kLanguages) {
    if (row.id == language) return &row;
    if ((row.id & 0x3FF) == (language & 0x3FF)) nearest = &row;
  }
  return nearest;
}

bool LoadLanguageLibrary(const LanguageRow& language) {
  if (&language == kChinese) {
    library.reset();
    return true;
  }
  const auto folder = platform::ModuleFile().parent_path();
  const auto name = "zr" + std::string(language.code) + "6.txt";
  std::string file;
  const auto read = [&](const std::filesystem::path& path) {
    return ReadWholeFile(platform::TextOfPath(path), file) == FileErrorCode::Success;
  };
  if (!read(folder / name) && !read(folder / "lang" / name)) return false;
  Texts texts = ReadTexts(file);
  if (texts.empty()) return false;
  library = std::move(texts);
  return true;
}

// The text begins at a "%". Answers the length of a place for an argument, such as %s or %04X, or 0
// when none begins there.
std::size_t PlaceLength(std::u16string_view text) {
  std::size_t length = 1;
  while (length < text.size() && platform::IsDigit(text[length])) ++length;
  const auto kind = length < text.size() ? text[length] : u' ';
  return std::u16string_view(u"sduxX").find(kind) == std::u16string_view::npos ? 0 : length + 1;
}

}  // namespace

bool LoadLangString(TextId id, std::u16string& text) {
  const Texts& texts = library ? *library : OwnTexts();
  const auto found = texts.find(static_cast<std::uint32_t>(id));
  if (found == texts.end() || found->second.empty()) return false;
  text = found->second;
  return true;
}

std::u16string GetLangString(TextId id) {
  std::u16string text;
  LoadLangString(id, text);
  return text;
}

std::u16string FillText(std::u16string_view text,
                        std::initializer_list<std::u16string_view> arguments) {
  std::u16string filled;
  auto argument = arguments.begin();
  while (argument != arguments.end()) {
    const auto place = text.find(u'%');
    if (place == std::u16string_view::npos) break;
    filled += text.substr(0, place);
    text.remove_prefix(place);
    const auto length = PlaceLength(text);
    filled += length ? *argument++ : text.substr(0, 1);
    text.remove_prefix(length ? length : 1);
  }
  return filled.append(text);
}

std::u16string GetLangString(TextId id, std::initializer_list<std::u16string_view> arguments) {
  return FillText(GetLangString(id), arguments);
}

LANGID CurrentLanguage() { return currentLanguage->id; }
const void* GetLanguageLibrary() { return library ? &*library : nullptr; }

void InitLocaleAndLanguage() { SelectLanguage(platform::CurrentLocale().language); }

bool SelectLanguage(LANGID language) {
  if (currentLanguage->id == language) return false;
  const LanguageRow* chosen = NearestLanguage(language);
  if (chosen == currentLanguage) return false;
  if (!LoadLanguageLibrary(*chosen)) {
    if (chosen == kEnglish || currentLanguage == kEnglish) return false;
    if (!LoadLanguageLibrary(*kEnglish)) return false;
    chosen = kEnglish;
  }
  currentLanguage = chosen;
  return true;
}

}  // namespace ZRReuse
