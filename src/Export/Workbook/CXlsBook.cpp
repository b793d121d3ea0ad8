/*
 * Collects what the sheets of a workbook share: fonts, colours, texts, formats and sheet names.
 * Values are turned into indexes of tables, and on the way they are cut or changed to fit the
 * limits of spreadsheets. The constructor fills entry 0 of the tables for fonts, number formats
 * and formats before anything else can, because a 0 in a cell or format means the default.
 */
#include "Export/Workbook/CXlsBook.h"

#include <algorithm>

#include "Reuse/Files/FolderPaths.h"
#include "Reuse/Messages/CZRException.h"
#include "Reuse/Text/AppendInteger.h"
#include "platform/text/characters.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"
#include "user_texts.h"

namespace ZRExport {
namespace {

// These are the limits of spreadsheets.
constexpr std::size_t kLongestName = 31, kLongestText = 32'767, kMostFormats = 64'000;
constexpr double kLargestFont = 409, kWidestColumn = 255;

std::u16string_view WithoutOuterApostrophes(std::u16string_view name) {
  while (name.starts_with(u'\'')) name.remove_prefix(1);
  while (name.ends_with(u'\'')) name.remove_suffix(1);
  return name;
}

std::u16string SheetNameOf(std::u16string_view title) {
  std::u16string name = ZRReuse::KeepFileNameChars(title);
  std::erase_if(name, [](char16_t c) { return c < u' ' || c == u'：' || c == u'？'; });
  return std::u16string(WithoutOuterApostrophes(name));
}

std::u16string WithLineFeeds(std::u16string_view text) {
  std::u16string lines;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const bool isFollowed = text[i] == u'\r' && text.substr(i + 1).starts_with(u'\n');
    // A carriage return before a line feed is dropped and a lone one becomes a line feed, so
    // "a\r\nb\rc" gives three lines.
    if (!isFollowed) lines += text[i] == u'\r' ? u'\n' : text[i];
  }
  return lines;
}

}  // namespace

CXlsBook::CXlsBook() {
  // A reader that replaces the default font changes the width of all columns, and the last ones
  // then fall off the printed page. Every system has this font, or one with the same widths.
  const platform::Font& font = *platform::Font::Get({.name = u"Arial", .size = {112'500}});
  // DigitsOfColumn divides by this width, so it must not be 0.
  digitWidth_ = std::max(font.CharacterWidth(U'0'), 1);
  AddFont(font, 0);
  NumberFormats.Add({});
  Formats.Add({});
  TakeName(u"History");  // Spreadsheets keep this name for a sheet of their own.
}

// --- sheets ------------------------------------------------------------------------------------

bool CXlsBook::TakeName(std::u16string_view name) {
  std::string key;
  // The key ignores case, so "Sales" and "SALES" count as the same name.
  platform::AppendSortKey(key, name, false);
  return takenNames_.insert(key).second;
}

CXlsSheet& CXlsBook::AddSheet(const SheetSetup& setup, std::u16string_view title,
                              std::u16string_view suffix) {
  std::u16string base = SheetNameOf(title);
  if (base.empty()) base = SheetNameOf(ZRReuse::GetLangString(TextId::DefaultSheetName));
  // A title may lose all its characters in SheetNameOf, and so may the usual name. This last one
  // keeps the base from being empty.
  if (base.empty()) base = u"zorbelreport6";

  CXlsSheet& sheet = Sheets.emplace_back();
  static_cast<SheetSetup&>(sheet) = setup;
  int copy = 0;
  do {
    std::u16string end(suffix);
    if (++copy > 1) {
      ZRReuse::AppendInteger(end += u'(', copy);
      end += u')';
    }
    // The base gives way to the ending: with the suffix 2, a second copy ends in "2(2)", which
    // leaves 27 of 31 units. The cut may bring an apostrophe to the end, so they are removed
    // again.
    sheet.Name = WithoutOuterApostrophes(platform::FirstUnits(base, kLongestName - end.size()));
    sheet.Name += end;
  } while (!TakeName(sheet.Name));
  return sheet;
}

double CXlsBook::DigitsOfColumn(std::int32_t pixels) const {
  return std::min(static_cast<double>(pixels) / digitWidth_, kWidestColumn);
}

std::size_t CXlsBook::CountStringCells() const {
  std::size_t count = 0;
  for (const CXlsSheet& sheet : Sheets) {
    count += std::ranges::count(sheet.Cells, CXlsCell::Kind::String, &CXlsCell::Holds);
  }
  return count;
}

// --- tables ------------------------------------------------------------------------------------

std::uint32_t CXlsBook::AddFont(const platform::Font& font, OLE_COLOR color) {
  const auto& source = font.Description();
  if (source.name.empty()) {
    auto named = source;
    // A font without a name takes that of the default font, which the constructor has added.
    named.name = Fonts[0].Name;
    return AddFont(*platform::Font::Get(named), color);
  }
  return Fonts.Add({std::u16string(platform::FirstUnits(source.name, kLongestName)),
                    static_cast<std::uint16_t>(std::clamp(source.Points(), 1.0, kLargestFont)),
                    static_cast<std::uint8_t>(source.charset), source.Bold(), source.italic,
                    source.strikethrough, source.underline, Palette.IndexOf(color)});
}

std::uint32_t CXlsBook::AddText(std::u16string_view text) {
  const auto isHalf = [](char16_t c) {
    return platform::IsHighSurrogate(c) || platform::IsLowSurrogate(c);
  };
  // The second call finds no carriage return and goes on below. Changing the breaks before the cut
  // means that dropped characters don't use up the limit.
  if (text.find(u'\r') != text.npos) return AddText(WithLineFeeds(text));
  text = platform::FirstUnits(text, kLongestText);
  if (std::ranges::none_of(text, isHalf)) return Texts.Add(text);
  // Strict readers refuse the whole workbook for half a character that stands alone.
  return Texts.Add(platform::FromUtf8(platform::ToUtf8(text)));
}

std::uint32_t CXlsBook::AddFormat(const CXlsFormat& format) {
  const std::uint32_t index = Formats.Add(format);
  // The default format counts too, so the 64,001st different format throws.
  if (index >= kMostFormats) throw ZRReuse::CZRException(TextId::TooManyCellFormats);
  return index;
}

}  // namespace ZRExport
