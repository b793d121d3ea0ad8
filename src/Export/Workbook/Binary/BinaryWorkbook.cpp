#include "Export/Workbook/Binary/BinaryWorkbook.h"

#include "Export/Workbook/Binary/BinarySheet.h"
#include "Export/Workbook/Containers.h"
#include "platform/memory/large_pages.h"
#include "platform/text/characters.h"

namespace ZRExport {
namespace {

// Readers expect these records, though a report has nothing to say in them.
void WriteSettings(const CXlsBook& book, CRecordStream& stream) {
  constexpr U16 kUtf16 = 1200;
  stream.Add(Record::InterfaceBegin, kUtf16);
  stream.Add(Record::MenuCounts, U16(0));
  stream.Add(Record::InterfaceEnd);
  stream.Add(Record::Author, U16(1), U8(0), std::string(109, ' '));
  stream.Add(Record::CodePage, kUtf16);
  stream.Add(Record::DoubleStream, U16(0));
  if (book.Sheets.size() * sizeof(U16) <= CRecordStream::kLongestRecord) {
    stream.Add(Record::SheetIds);
    for (std::size_t id = 1; id <= book.Sheets.size(); ++id) stream.Append(U16(id));
  }
  for (const Record off : {Record::WindowProtect, Record::Protect, Record::Password}) {
    stream.Add(off, U16(0));
  }
  constexpr U16 kScrollBarsAndTabs = 0x38, kTabsPerMille = 600;
  stream.Add(Record::BookWindow, U16(240), U16(15), U16(16095), U16(9660), kScrollBarsAndTabs,
             U16(0), U16(0), U16(1), kTabsPerMille);
  for (const Record off : {Record::Backup, Record::HideObjects, Record::DateMode})
    stream.Add(off, U16(0));
  stream.Add(Record::Precision, U16(1));
  stream.Add(Record::BookFlags, U16(0));
}

// --- formats -----------------------------------------------------------------------------------

// The default font stands in the file four times, and no font has the number 4.
constexpr int kDefaultFonts = 4;
U16 NumberOfFont(std::uint32_t index) { return index ? index + kDefaultFonts : 0; }

void WriteFont(const CXlsFont& font, CRecordStream& stream) {
  stream.Add(Record::Font, U16(font.Points * 20), U16(font.Italic << 1 | font.Strikethrough << 3),
             U16(font.Color), U16(font.Bold ? 700 : 400), U16(0), U8(font.Underline), U8(0),
             font.Charset, U8(0), U8(font.Name.size()), kWideText, font.Name);
}

void WriteFormat(const CXlsFormat& format, bool isStyle, CRecordStream& stream) {
  constexpr U16 kLockedCell = 0x0001, kLockedStyle = 0xFFF5;
  constexpr U8 kOwnAttributes = 0xFC;
  constexpr U32 kSolid = 1 << 26, kAutomaticBack = 65;
  const auto line = [](XlsSide side) { return static_cast<U32>(side.Line); };
  const auto color = [](XlsSide side) { return side.Line == XlsLine::None ? U32(0) : side.Color; };
  const auto& [left, right, top, bottom] = format.Border;
  stream.Add(Record::CellFormat, NumberOfFont(format.Font), format.NumberFormatId(),
             isStyle ? kLockedStyle : kLockedCell,
             U8(U8(format.Horizontal) | format.Wraps << 3 | U8(format.Vertical) << 4),
             U8(format.Rotation), U8(format.Shrinks << 4),
             U8(format == CXlsFormat{} ? 0 : kOwnAttributes),
             U16(line(left) | line(right) << 4 | line(top) << 8 | line(bottom) << 12),
             U16(color(left) | color(right) << 7),
             U32(color(top) | color(bottom) << 7 | (format.HasFill() ? kSolid : 0)),
             U16(format.Fill | (format.HasFill() ? kPaletteWhite : kAutomaticBack) << 7));
}

void WriteFormats(const CXlsBook& book, CRecordStream& stream) {
  for (int i = 1; i < kDefaultFonts; ++i) WriteFont(book.Fonts[0], stream);
  for (const CXlsFont& font : book.Fonts) WriteFont(font, stream);
  for (std::size_t i = 1; i < book.NumberFormats.size(); ++i) {
    const std::u16string& text = book.NumberFormats[i];
    stream.Add(Record::NumberFormat, CXlsFormat::IdOfNumberFormat(i), U16(text.size()), kWideText,
               text);
  }
  for (int i = 0; i < kStyleFormats; ++i) WriteFormat({}, true, stream);
  for (const CXlsFormat& format : book.Formats) WriteFormat(format, false, stream);
  constexpr U16 kBuiltIn = 0x8000;
  stream.Add(Record::Style, kBuiltIn, U8(0), U8(0xFF));
  stream.Add(Record::Palette, U16(book.Palette.Colors().size()));
  for (const OLE_COLOR color : book.Palette.Colors()) stream.Append(U32(color));
}

// --- texts -------------------------------------------------------------------------------------

// A text may go on in the next record, which then begins with the flag again. Its length and its
// first character stay together, and so do the halves of a character.
void WriteTexts(const CXlsBook& book, CRecordStream& stream) {
  constexpr std::size_t kHeadAndCharacter = 7;
  stream.Add(Record::Texts, U32(book.CountStringCells()), U32(book.Texts.size()));
  for (std::u16string_view text : book.Texts) {
    if (stream.Room() < kHeadAndCharacter) stream.Add(Record::Continue);
    stream.Append(U16(text.size()), kWideText);
    while (2 * text.size() > stream.Room()) {
      std::size_t length = stream.Room() / 2;
      length -= platform::IsHighSurrogate(text[length - 1]);
      stream.Append(text.substr(0, length));
      text.remove_prefix(length);
      stream.Add(Record::Continue, kWideText);
    }
    stream.Append(text);
  }
}

// The stream of a large book is seldom larger than this, so it need not be moved as it grows.
std::size_t EstimateSize(const CXlsBook& book) {
  std::size_t size = 1 << 20;
  for (const std::u16string& text : book.Texts) size += 3 + 2 * text.size();
  for (const CXlsSheet& sheet : book.Sheets) {
    size += 20 * sheet.Rows.size() + 18 * sheet.Cells.size() + 8 * sheet.Merges.size();
  }
  return size;
}

}  // namespace

void WriteBinaryWorkbook(const CXlsBook& book, ZRReuse::CTaskMemBuffer& output) {
  CRecordStream stream;
  platform::ReserveLargePages(stream.Bytes, EstimateSize(book));
  stream.BeginPart(CRecordStream::Part::Book);
  WriteSettings(book, stream);
  WriteFormats(book, stream);
  // The list of sheets says where each one begins, which is filled in at these positions later.
  std::vector<std::size_t> positions;
  for (const CXlsSheet& sheet : book.Sheets) {
    stream.Add(Record::Sheet);
    positions.push_back(stream.Bytes.size());
    stream.Append(U32(0), U16(0), U8(sheet.Name.size()), kWideText, sheet.Name);
  }
  const CBinaryDrawings drawings(book);
  drawings.WritePictures(stream);
  WriteTexts(book, stream);
  stream.Add(Record::End);

  for (std::size_t i = 0; i < book.Sheets.size(); ++i) {
    stream.Overwrite(positions[i], U32(stream.Bytes.size()));
    WriteBinarySheet(book, i, drawings, stream);
  }
  // A smaller stream would be kept in the file's small blocks, where some readers don't look.
  constexpr std::size_t kSmallestStream = 4096;
  if (stream.Bytes.size() < kSmallestStream) stream.Bytes.resize(kSmallestStream);
  WriteCompoundFile("Workbook", stream.Bytes, output);
}

}  // namespace ZRExport
