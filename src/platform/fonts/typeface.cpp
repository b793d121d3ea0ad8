#include "platform/fonts/typeface.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <unistd.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <map>
#include <optional>
#include <tuple>
#include <vector>

#include "platform/fonts/signs.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

namespace platform {
namespace {

constexpr const char* kSongFamily = "AR PL UMing CN";
constexpr const char* kKaiFamily = "AR PL UKai CN";
constexpr const char* kHeiFamily = "WenQuanYi Zen Hei";
// Its digits are half an em wide.
constexpr const char* kFixedHeiFamily = "WenQuanYi Zen Hei Mono";
// Chinese fonts have many signs too, but as wide as an ideograph.
constexpr const char* kSignFamily = "DejaVu Sans";
constexpr const char* kSerifFamily = "DejaVu Serif";

constexpr LineMetrics kSongLine{0.859375, 0.140625};
constexpr LineMetrics kYaHeiLine{1.058, 0.262};
constexpr LineMetrics kArialLine{1854 / 2048.0, 434 / 2048.0};
constexpr LineMetrics kTimesLine{1825 / 2048.0, 443 / 2048.0};
constexpr LineMetrics kCourierLine{1705 / 2048.0, 615 / 2048.0};

// The system prefers faces that have the characters of the language.
constexpr const char *kChinese = "zh-cn", *kEnglish = "en";

// Families that templates name and that this system seldom has, with free ones of the same
// character widths. Lines keep the named family's height: row heights were made for it. A font
// that the user has installed always wins.
struct Replacement {
  std::u16string_view family;
  const char* replacement;
  // Without a value the replacement's own line is right.
  std::optional<LineMetrics> line = std::nullopt;
  const char* language = kChinese;
};
constexpr Replacement kReplacements[] = {
    {u"宋体", kSongFamily, kSongLine},
    {u"新宋体", kSongFamily, kSongLine},
    {u"SimSun", kSongFamily, kSongLine},
    {u"NSimSun", kSongFamily, kSongLine},
    {u"仿宋", kSongFamily, kSongLine},
    {u"FangSong", kSongFamily, kSongLine},
    {u"楷体", kKaiFamily, kSongLine},
    {u"KaiTi", kKaiFamily, kSongLine},
    {u"黑体", kFixedHeiFamily, kSongLine},
    {u"SimHei", kFixedHeiFamily, kSongLine},
    {u"微软雅黑", kHeiFamily, kYaHeiLine},
    {u"Microsoft YaHei", kHeiFamily, kYaHeiLine},
    {u"Arial", "Liberation Sans", kArialLine, kEnglish},
    {u"Liberation Sans", "Liberation Sans", kArialLine, kEnglish},
    {u"Times New Roman", "Liberation Serif", kTimesLine, kEnglish},
    {u"Liberation Serif", "Liberation Serif", kTimesLine, kEnglish},
    {u"Courier New", "Liberation Mono", kCourierLine, kEnglish},
    {u"Liberation Mono", "Liberation Mono", kCourierLine, kEnglish},
    {u"Symbol", "Liberation Serif", kTimesLine, kEnglish},
};

// Other Chinese families tell their style by a part of their name.
constexpr Replacement kStyles[] = {
    {u"楷", kKaiFamily, kSongLine},
    {u"Kai", kKaiFamily, kSongLine},
    {u"宋", kSongFamily, kSongLine},
    {u"Song", kSongFamily, kSongLine},
    {u"明", kSongFamily, kSongLine},
    {u"Ming", kSongFamily, kSongLine},
    {u"Hei", kHeiFamily},
    {u"Xihei", kHeiFamily},
};

// Punctuation that a stand-in sets otherwise than readers of simplified Chinese know it: in the
// middle of its square, or half as wide. Another face lends it.
struct Loan {
  std::string_view borrower;
  std::u32string_view characters;
  const char* lender;
};
constexpr Loan kLoans[] = {
    {kSongFamily, U"。、", kHeiFamily},
    {kKaiFamily, U"。、", kHeiFamily},
    {kKaiFamily, U"，．：；", kSongFamily},
    {kFixedHeiFamily, U"‘’“”", kSongFamily},
};

struct PatternDeleter {
  void operator()(FcPattern* pattern) const { FcPatternDestroy(pattern); }
};
using Pattern = std::unique_ptr<FcPattern, PatternDeleter>;

Pattern MakePattern(const std::string& family, bool bold, bool italic,
                    const char* language = kChinese) {
  Pattern pattern(FcPatternCreate());
  FcPatternAddString(pattern.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(family.c_str()));
  FcPatternAddInteger(pattern.get(), FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
  FcPatternAddInteger(pattern.get(), FC_SLANT, italic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
  FcPatternAddBool(pattern.get(), FC_OUTLINE, FcTrue);
  FcPatternAddBool(pattern.get(), FC_SCALABLE, FcTrue);
  // Unless "und" is among them, the system adds the language of the process, and may prefer other
  // faces for it. A process without a language has English.
  for (const char* const each : {language, kEnglish, "und"})
    FcPatternAddString(pattern.get(), FC_LANG, reinterpret_cast<const FcChar8*>(each));
  FcConfigSubstitute(nullptr, pattern.get(), FcMatchPattern);
  FcDefaultSubstitute(pattern.get());
  return pattern;
}

// Faces that hold only pictures, such as those of coloured emoji, can't be measured or drawn.
bool HasOutlines(FcPattern* font) {
  FcBool outline = FcFalse;
  FcPatternGetBool(font, FC_OUTLINE, 0, &outline);
  return outline;
}

bool HasCharacter(FcPattern* font, char32_t character) {
  FcCharSet* characters;
  return FcPatternGetCharSet(font, FC_CHARSET, 0, &characters) == FcResultMatch &&
         FcCharSetHasChar(characters, character);
}

Pattern Match(const std::string& family, bool bold, bool italic, const char* language = kChinese) {
  constexpr const char* kAnyFamily = "sans-serif";
  FcResult result;
  Pattern font(FcFontMatch(nullptr, MakePattern(family, bold, italic, language).get(), &result));
  const bool isUsable = !font || HasOutlines(font.get()) || family == kAnyFamily;
  if (!isUsable) return Match(kAnyFamily, bold, italic, language);
  // Where only East Asian faces are installed, the system prefers a Japanese one for English, and
  // that shows Chinese characters in other forms.
  const bool isEastAsian = language == kEnglish && font && HasCharacter(font.get(), U'一');
  return isEastAsian ? Match(family, bold, italic) : std::move(font);
}

bool HasFamily(FcPattern* font, std::u16string_view family) {
  FcChar8* name;
  for (int i = 0; FcPatternGetString(font, FC_FAMILY, i, &name) == FcResultMatch; ++i)
    if (SameName(FromUtf8(reinterpret_cast<const char*>(name)), family)) return true;
  return false;
}

// Old Chinese fonts, and templates made with them, have it in their names.
constexpr std::u16string_view kCharacterSet = u"_GB2312";

// Answers the name as fonts are installed: without the mark of vertical writing and the character
// set.
std::u16string_view PlainFamily(std::u16string_view family) {
  if (family.starts_with(u'@')) family.remove_prefix(1);
  if (family.ends_with(kCharacterSet)) family.remove_suffix(kCharacterSet.size());
  return family;
}

struct FoundFont {
  Pattern pattern;
  std::optional<LineMetrics> line;
  bool isInstalled = false;
};

FoundFont FindFont(std::u16string_view requested, bool bold, bool italic) {
  const std::u16string_view plain = PlainFamily(requested);
  const std::u16string old = std::u16string(plain).append(kCharacterSet);
  for (const std::u16string_view family : {requested, plain, std::u16string_view(old)}) {
    Pattern font = Match(ToUtf8(family), bold, italic);
    if (font && HasFamily(font.get(), family)) return {std::move(font), std::nullopt, true};
  }
  for (const Replacement& entry : kReplacements)
    if (SameName(entry.family, plain))
      return {Match(entry.replacement, bold, italic, entry.language), entry.line};
  for (const Replacement& entry : kStyles)
    if (plain.find(entry.family) != plain.npos)
      return {Match(entry.replacement, bold, italic), entry.line};
  const bool isLatin =
      !plain.empty() && std::ranges::all_of(plain, [](char16_t c) { return c < 0x250; });
  return {Match(ToUtf8(plain), bold, italic, isLatin ? kEnglish : kChinese), std::nullopt};
}

FT_Library FreeTypeLibrary() {
  static const FT_Library library = [] {
    FT_Library created = nullptr;
    FT_Init_FreeType(&created);
    return created;
  }();
  return library;
}

// The file is there, but the process is out of memory or of descriptors for the moment.
bool IsForLackOfResources(FT_Error error, const std::string& path) {
  const bool isOfOpening = error == FT_Err_Cannot_Open_Resource ||
                           error == FT_Err_Cannot_Open_Stream || error == FT_Err_Out_Of_Memory;
  return isOfOpening && access(path.c_str(), R_OK) == 0;
}

// Answers null when the file is gone or is no font. A failure that may pass is thrown instead,
// since a face that stood in now would be kept for good.
const FontFace* OpenFace(FcPattern* font) {
  FcChar8* file;
  int index = 0;
  if (FcPatternGetString(font, FC_FILE, 0, &file) != FcResultMatch) return nullptr;
  FcPatternGetInteger(font, FC_INDEX, 0, &index);

  static std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>> faces;
  const std::string path = reinterpret_cast<const char*>(file);
  auto& opened = faces[{path, index}];
  if (opened) return opened.get();
  FT_Face face;
  if (const FT_Error error = FT_New_Face(FreeTypeLibrary(), path.c_str(), index, &face)) {
    if (IsForLackOfResources(error, path)) throw FontError{FromUtf8(path)};
    return nullptr;
  }
  if (!face->charmap) FT_Select_Charmap(face, FT_ENCODING_MS_SYMBOL);
  opened = std::make_unique<FontFace>(path, index, face);
  return opened.get();
}

bool IsBelow(FcPattern* font, const char* property, int wanted) {
  int value = 0;
  FcPatternGetInteger(font, property, 0, &value);
  return value < wanted;
}

// The system may already have noted that a face must be changed, and then calls it bold or
// slanted.
bool LacksBold(FcPattern* font) {
  FcBool embolden = FcFalse;
  FcPatternGetBool(font, FC_EMBOLDEN, 0, &embolden);
  return embolden || IsBelow(font, FC_WEIGHT, FC_WEIGHT_DEMIBOLD);
}
bool LacksSlant(FcPattern* font) {
  FcMatrix* shear;
  return FcPatternGetMatrix(font, FC_MATRIX, 0, &shear) == FcResultMatch ||
         IsBelow(font, FC_SLANT, FC_SLANT_ITALIC);
}

// Answers the installed fonts in the order in which they stand in for each other: the usual Chinese
// face, then what the system prefers.
const std::vector<Pattern>& FallbackFonts() {
  static const std::vector<Pattern> fonts = [] {
    std::vector<Pattern> list;
    list.push_back(Match(kSongFamily, false, false));
    const Pattern pattern = MakePattern("sans-serif", false, false);
    FcResult result;
    FcFontSet* sorted = FcFontSort(nullptr, pattern.get(), FcTrue, nullptr, &result);
    if (!sorted) return list;
    for (int i = 0; i < sorted->nfont; ++i)
      if (HasOutlines(sorted->fonts[i]))
        list.emplace_back(FcFontRenderPrepare(nullptr, pattern.get(), sorted->fonts[i]));
    FcFontSetDestroy(sorted);
    return list;
  }();
  return fonts;
}

// These marks steer other characters and show nothing themselves.
bool IsInvisible(char32_t c) {
  return c == 0xAD || (c >= 0x200B && c <= 0x200F) || (c >= 0x202A && c <= 0x202E) ||
         (c >= 0x2060 && c <= 0x2064) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

bool IsDrawnAsBlank(char32_t c) { return c < 0x20 || c == 0x7F || c == 0xA0; }

float AdvanceOf(const FontFace& face, FT_UInt glyph) {
  FT_Fixed advance = 0;
  FT_Get_Advance(face.FreeType(), glyph, FT_LOAD_NO_SCALE, &advance);
  return static_cast<float>(advance) / face.FreeType()->units_per_EM;
}

// The file knows its signs by their places alone.
bool IsSymbolFont(const FontFace& face) {
  const FT_CharMap characters = face.FreeType()->charmap;
  return characters && characters->encoding == FT_ENCODING_MS_SYMBOL;
}

FT_UInt IndexOf(const FontFace& face, char32_t character) {
  if (character < 256 && IsSymbolFont(face))
    if (const FT_UInt glyph = FT_Get_Char_Index(face.FreeType(), kFirstSymbol + character))
      return glyph;
  return FT_Get_Char_Index(face.FreeType(), character);
}

std::optional<CharacterGlyph> GlyphIn(FcPattern* font, char32_t character, bool bold, bool italic) {
  const FontFace* face = font && HasCharacter(font, character) ? OpenFace(font) : nullptr;
  const FT_UInt glyph = face ? IndexOf(*face, character) : 0;
  if (!glyph) return std::nullopt;
  return CharacterGlyph{face, glyph, AdvanceOf(*face, glyph), bold && LacksBold(font),
                        italic && LacksSlant(font)};
}

// A letter from a Chinese face, as in the name Nguyễn, looks foreign within its word.
bool IsOfAlphabet(char32_t character) { return character < 0x2000; }

bool IsSerif(const FontFace& face) {
  const char* const family = face.FreeType()->family_name;
  return family && std::string_view(family).find("Serif") != std::string_view::npos;
}

// Every font lacks characters for which others are asked, so each of these is looked up once.
FcPattern* FontThatLends(const char* family, bool bold, bool italic) {
  static std::map<std::tuple<std::string_view, bool, bool>, Pattern> fonts;
  const auto [font, isNew] = fonts.try_emplace({family, bold, italic});
  if (isNew) font->second = Match(family, bold, italic);
  return font->second.get();
}

// Answers the character as another face has it. If none does, the face shows its sign for a missing
// one.
CharacterGlyph FindElsewhere(const FontFace& face, char32_t character, bool bold, bool italic) {
  if (IsOfAlphabet(character)) {
    const char* const lender = IsSerif(face) ? kSerifFamily : kSignFamily;
    const auto lent = GlyphIn(FontThatLends(lender, bold, italic), character, bold, italic);
    if (lent && lent->face->HasPdfOutlines()) return *lent;
  }
  std::optional<CharacterGlyph> lastChoice;
  for (const Pattern& font : FallbackFonts()) {
    const auto glyph = GlyphIn(font.get(), character, bold, italic);
    if (glyph && glyph->face->HasPdfOutlines()) return *glyph;
    if (!lastChoice) lastChoice = glyph;
  }
  return lastChoice.value_or(CharacterGlyph{&face, 0, AdvanceOf(face, 0)});
}

// Answers the family that lends the character to this face, or null.
const char* LenderOf(const FontFace& face, char32_t character) {
  const char* const family = face.FreeType()->family_name;
  for (const Loan& loan : kLoans)
    if (loan.characters.find(character) != loan.characters.npos && family &&
        loan.borrower == family)
      return loan.lender;
  return nullptr;
}

}  // namespace

FontFace::FontFace(std::string path, int index, FT_FaceRec_* face)
    : path_(std::move(path)), index_(index), face_(face) {
  const double em = face->units_per_EM;
  line_ = {face->ascender / em, -face->descender / em};
  const auto* table = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
  if (table && table->version != 0xFFFF && table->usWinAscent + table->usWinDescent > 0) {
    line_ = {table->usWinAscent / em, table->usWinDescent / em};
  }
}

bool FontFace::HasPdfOutlines() const {
  FT_ULong size = 0;
  return FT_Load_Sfnt_Table(face_, FT_MAKE_TAG('C', 'F', 'F', '2'), 0, nullptr, &size) != 0;
}

std::string_view FontFace::Bytes() const {
  const FT_Stream file = face_->stream;
  return {reinterpret_cast<const char*>(file->base), file->base ? file->size : 0};
}

const Typeface& Typeface::Get(std::u16string_view family, bool bold, bool italic) {
  const FontLock lock;
  static std::map<std::tuple<std::u16string, bool, bool>, std::unique_ptr<Typeface>> typefaces;
  auto& typeface = typefaces[{std::u16string(family), bold, italic}];
  if (!typeface) typeface.reset(new Typeface(family, bold, italic));
  return *typeface;
}

Typeface::Typeface(std::u16string_view family, bool bold, bool italic)
    : bold_(bold), italic_(italic), symbols_(SymbolsOf(family)) {
  FoundFont font = FindFont(family, bold, italic);
  // The list of fonts may be empty only because it could not be read at the first need.
  if (!font.pattern && FcInitReinitialize()) font = FindFont(family, bold, italic);
  face_ = font.pattern ? OpenFace(font.pattern.get()) : nullptr;
  // A desktop's own font may be of this kind, and it stands in for others.
  if (face_ && !face_->HasPdfOutlines()) {
    font = FindFont(u"sans-serif", bold, italic);
    face_ = font.pattern ? OpenFace(font.pattern.get()) : nullptr;
  }
  if (!face_) throw FontError{std::u16string(family)};
  isInstalled_ = font.isInstalled;
  line_ = font.line.value_or(face_->Line());
  embolden_ = bold && LacksBold(font.pattern.get());
  slant_ = italic && LacksSlant(font.pattern.get());
}

const CharacterGlyph& Typeface::LoadGlyph(char32_t character) const {
  return glyphs_.Load(character, [this](char32_t each) { return FindGlyph(each); });
}

CharacterGlyph Typeface::FindGlyph(char32_t character) const {
  if (const char32_t sign = SignOf(character, symbols_); sign != character) {
    const char32_t own = IsSymbolFont(*face_) ? character : sign;
    if (const FT_UInt glyph = IndexOf(*face_, own))
      return {face_, glyph, AdvanceOf(*face_, glyph), embolden_, slant_};
    const auto lent = GlyphIn(Match(kSignFamily, bold_, italic_).get(), sign, bold_, italic_);
    return lent ? *lent : FindElsewhere(*face_, sign, bold_, italic_);
  }
  if (IsDrawnAsBlank(character)) character = u' ';
  if (IsInvisible(character)) return {face_, IndexOf(*face_, u' ')};

  const CharacterGlyph glyph = FindInAnyFace(character);
  const bool isWanted = isInstalled_ && glyph.face == face_;
  const char* const lender = isWanted ? nullptr : LenderOf(*glyph.face, character);
  if (!lender) return glyph;
  return GlyphIn(FontThatLends(lender, false, false), character, bold_, italic_).value_or(glyph);
}

CharacterGlyph Typeface::FindInAnyFace(char32_t character) const {
  if (const FT_UInt glyph = IndexOf(*face_, character))
    return {face_, glyph, AdvanceOf(*face_, glyph), embolden_, slant_};
  return FindElsewhere(*face_, character, bold_, italic_);
}

}  // namespace platform
