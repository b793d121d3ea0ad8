/*
 * Keeps the fonts and colors of an RTF document, escapes its texts and writes its head. Callers
 * put the numbers from FontNumber and ColorNumber into their rows while the tables still grow.
 * Head lists the tables, so it must be called after the last number is given out, although its
 * text belongs at the front.
 */
#include "Export/Text/CRTFDocument.h"

#include <cstdio>

#include "Reuse/Text/HexDigits.h"
#include "platform/text/calendar.h"
#include "platform/text/charsets.h"
#include "platform/text/encoding.h"

namespace ZRExport {
namespace {

constexpr std::int16_t kWesternCharset = 0;

std::string Escaped(std::string_view bytes) {
  std::string rtf;
  for (const char byte : bytes) rtf += "\\'" + ZRReuse::ByteToHexDigits(byte);
  return rtf;
}

// Readers take bytes in the code page of the font's charset. The second byte of a character can be
// a backslash or a brace, so every byte is escaped.
std::string EscapeOf(char16_t character, std::int16_t charset) {
  if (const auto codePage = platform::CodePageOfCharset(charset)) {
    const std::u16string_view text(&character, 1);
    const std::string bytes = platform::ToBytes(text, *codePage);
    // The bytes are decoded again as a test, since a character that the code page lacks may be
    // turned into another one.
    if (platform::FromBytes(bytes, *codePage) == text) return Escaped(bytes);
  }
  return RtfWord("\\u", character) + '?';
}

std::string CreationTime() {
  const auto now = platform::CalendarOfDate(platform::CurrentDate());
  char text[80];
  std::snprintf(text, sizeof text, R"(\yr%.4d\mo%.2d\dy%.2d\hr%.2d\min%.2d)", now.year, now.month,
                now.day, now.hour, now.minute);
  return text;
}

}  // namespace

std::string RtfWord(std::string_view word, std::int64_t number) {
  return std::string(word) + std::to_string(number);
}

CRTFDocument::CRTFDocument() {
  // Black and white come first, so their places do not depend on the report.
  ColorNumber(0);
  ColorNumber(0xFFFFFF);
}

std::uint32_t CRTFDocument::FontNumber(const platform::Font& font) {
  const auto& description = font.Description();
  // Fonts that differ just in size or style share a number, as those are set by words of their
  // own.
  return faces_.Add({description.name, static_cast<std::uint8_t>(description.charset)});
}

// --- texts -------------------------------------------------------------------------------------

void CRTFDocument::AppendCharacter(std::string& rtf, char16_t character, std::int16_t charset) {
  if (character >= 0x80) {
    // The same character can have other bytes in another charset, so the key holds both: charset
    // 134 and character 0x4E2D give 0x864E2D. An escape is never empty, so an empty entry is a new
    // one.
    std::string& escape = escapes_[static_cast<std::uint8_t>(charset) << 16 | character];
    if (escape.empty()) escape = EscapeOf(character, static_cast<std::uint8_t>(charset));
    rtf += escape;
  } else if (character < u' ' || character == u'\\' || character == u'{' || character == u'}') {
    rtf += Escaped(std::string(1, static_cast<char>(character)));
  } else {
    rtf += static_cast<char>(character);
  }
}

void CRTFDocument::AppendText(std::string& rtf, std::u16string_view text, std::int16_t charset) {
  char16_t before = 0;
  for (const char16_t c : text) {
    if (c != u'\r' && c != u'\n') {
      // The pair \r\n makes one paragraph, written at the \r, while a \n alone makes one too.
      AppendCharacter(rtf, c, charset);
    } else if (c == u'\r' || before != u'\r') {
      rtf += "\\par\r\n";
    }
    before = c;
  }
}

// A semicolon would end the name of a font.
void CRTFDocument::AppendName(std::string& rtf, std::u16string_view name, std::int16_t charset) {
  for (const char16_t c : name) {
    if (c == u';') {
      rtf += Escaped(";");
    } else {
      AppendCharacter(rtf, c, charset);
    }
  }
}

// --- the head ----------------------------------------------------------------------------------

std::string CRTFDocument::Head() {
  std::string rtf = "{\\rtf1\\ansi\n{\\fonttbl";
  for (std::size_t i = 0; i < faces_.size(); ++i) {
    // The index in faces_ is the number that FontNumber gave out, so the order must stay as it is.
    rtf += RtfWord("{\\f", i) + RtfWord("\\fcharset", faces_[i].charset) + ' ';
    AppendName(rtf, faces_[i].name, faces_[i].charset);
    rtf += ";}";
  }
  // The first semicolon ends entry 0, the reader's default color, so the colors behind it count
  // from 1.
  rtf += "}\n{\\colortbl;";
  for (const OLE_COLOR color : colors_) {
    rtf += RtfWord("\\red", color & 0xFF) + RtfWord("\\green", color >> 8 & 0xFF) +
           RtfWord("\\blue", color >> 16) + ';';
  }
  rtf += "}\n{\\info{\\title ";
  AppendName(rtf, Title, kWesternCharset);
  rtf += "}{\\author ";
  AppendName(rtf, Author, kWesternCharset);
  rtf += "}{\\creatim" + CreationTime() + "}}\n";

  if (Page.PaperOrientation == zrpoLandscape) rtf += "\\lndscpsxn";
  const std::pair<const char*, std::int32_t> lengths[] = {
      {"\\pgwsxn", Page.PageWidth},    {"\\pghsxn", Page.PageHeight},
      {"\\marglsxn", Page.LeftMargin}, {"\\margrsxn", Page.RightMargin},
      {"\\margtsxn", Page.TopMargin},  {"\\margbsxn", Page.BottomMargin}};
  for (const auto& [word, pixels] : lengths) rtf += RtfWord(word, PixelsToTwips(pixels));
  // The brace that opens the document stays open here, and CE2RTFWriter::EndDocument closes it
  // behind the rows.
  return rtf + '\n';
}

}  // namespace ZRExport
