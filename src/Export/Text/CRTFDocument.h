// Keeps what an RTF file has beside its rows: the tables of fonts and colours, and the page. It
// also escapes the texts. The file is ASCII throughout.
#pragma once

#include <string>
#include <unordered_map>

#include "Export/Cells/ValueTable.h"
#include "Print/Pages/PageSetupRecord.h"
#include "Reuse/RichText/CRichText.h"
#include "platform/fonts/font.h"

namespace ZRExport {

constexpr std::int64_t PixelsToTwips(std::int64_t pixels) {
  return pixels * ZRReuse::kTwipsPerPixel;
}

// Writes a control word with its number, such as \cellx1440.
std::string RtfWord(std::string_view word, std::int64_t number);

class CRTFDocument {
 public:
  CRTFDocument();

  std::u16string Title = u"ZorbelReport", Author = u"ZorbelReport";
  ZRPrint::PageSetupRecord Page;

  // Both add what is new, and answer the number by which the text of the file refers to it.
  std::uint32_t FontNumber(const platform::Font& font);
  std::uint32_t ColorNumber(OLE_COLOR color) { return colors_.Add(color & 0xFFFFFF) + 1; }

  // Appends a text that is shown in a font of the charset. Line breaks end paragraphs.
  void AppendText(std::string& rtf, std::u16string_view text, std::int16_t charset);

  // The head is complete once all fonts and colours have been asked for.
  std::string Head();

 private:
  struct Face {
    std::u16string name;
    std::int16_t charset;
    bool operator==(const Face&) const = default;
    std::size_t Hash() const { return std::hash<std::u16string>()(name); }
  };

  void AppendName(std::string& rtf, std::u16string_view name, std::int16_t charset);
  void AppendCharacter(std::string& rtf, char16_t character, std::int16_t charset);

  ValueTable<Face> faces_;
  ValueTable<OLE_COLOR> colors_;
  // Converting a character takes long, so each is kept as it is written, by charset and character.
  std::unordered_map<std::uint32_t, std::string> escapes_;
};

}  // namespace ZRExport
