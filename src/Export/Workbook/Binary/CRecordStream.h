// The stream of a binary workbook: records, each with its type and its length before it.
//
// A field has the width of its C++ type, so every number that is written names its type:
//
//   stream.Add(Record::Blank, U16(row), U16(column), U16(format));
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace ZRExport {

using U8 = std::uint8_t;
using U16 = std::uint16_t;
using U32 = std::uint32_t;

enum class Record : U16 {
  End = 0x0A,
  CalculationCount = 0x0C,
  CalculationMode = 0x0D,
  Precision = 0x0E,
  ReferenceMode = 0x0F,
  Delta = 0x10,
  Iteration = 0x11,
  Protect = 0x12,
  Password = 0x13,
  Header = 0x14,
  Footer = 0x15,
  WindowProtect = 0x19,
  PageBreaks = 0x1B,
  DateMode = 0x22,
  LeftMargin = 0x26,
  RightMargin = 0x27,
  TopMargin = 0x28,
  BottomMargin = 0x29,
  PrintHeaders = 0x2A,
  PrintGrid = 0x2B,
  Font = 0x31,
  Continue = 0x3C,
  BookWindow = 0x3D,
  Backup = 0x40,
  CodePage = 0x42,
  DefaultColumnWidth = 0x55,
  Author = 0x5C,
  Object = 0x5D,
  Column = 0x7D,
  Gutters = 0x80,
  SheetFlags = 0x81,
  GridSet = 0x82,
  CenterAcross = 0x83,
  CenterDown = 0x84,
  Sheet = 0x85,
  HideObjects = 0x8D,
  Palette = 0x92,
  PageSetup = 0xA1,
  MenuCounts = 0xC1,
  BookFlags = 0xDA,
  CellFormat = 0xE0,
  InterfaceBegin = 0xE1,
  InterfaceEnd = 0xE2,
  Merges = 0xE5,
  DrawingGroup = 0xEB,
  Drawing = 0xEC,
  Texts = 0xFC,
  String = 0xFD,
  SheetIds = 0x13D,
  DoubleStream = 0x161,
  Dimensions = 0x200,
  Blank = 0x201,
  Number = 0x203,
  Row = 0x208,
  DefaultRowHeight = 0x225,
  SheetWindow = 0x23E,
  Style = 0x293,
  NumberFormat = 0x41E,
  Begin = 0x809,
};

static_assert(std::endian::native == std::endian::little, "fields are copied as they are");

template <class Field>
void AppendField(std::string& bytes, const Field& field) {
  if constexpr (std::is_convertible_v<Field, std::string_view>) {
    bytes += field;
  } else if constexpr (std::is_convertible_v<Field, std::u16string_view>) {
    bytes.append(reinterpret_cast<const char*>(field.data()), 2 * field.size());
  } else {
    static_assert(std::is_unsigned_v<Field> || std::is_same_v<Field, double>);
    bytes.append(reinterpret_cast<const char*>(&field), sizeof field);
  }
}

template <class... Fields>
std::string Pack(const Fields&... fields) {
  std::string bytes;
  (AppendField(bytes, fields), ...);
  return bytes;
}

// This flag stands between the length of a text and its characters, and says that they are UTF-16.
inline constexpr U8 kWideText = 1;

class CRecordStream {
 public:
  static constexpr std::size_t kLongestRecord = 8224;

  std::string Bytes;

  // Begins a record, to which Append may add more fields while there is room.
  template <class... Fields>
  void Add(Record type, const Fields&... fields) {
    AppendField(Bytes, static_cast<U32>(type));
    body_ = Bytes.size();
    Append(fields...);
  }
  template <class... Fields>
  void Append(const Fields&... fields) {
    (AppendField(Bytes, fields), ...);
    Overwrite(body_ - sizeof(U16), static_cast<U16>(Bytes.size() - body_));
  }
  std::size_t Room() const { return kLongestRecord - (Bytes.size() - body_); }

  // Bytes that one record can't hold go on in Continue records.
  void AddLong(Record type, std::string_view bytes) {
    for (std::size_t at = 0; at < bytes.size(); at += kLongestRecord) {
      Add(at == 0 ? type : Record::Continue, bytes.substr(at, kLongestRecord));
    }
  }
  // The book's own records and those of each sheet stand between a Begin and an End.
  enum class Part : U16 { Book = 0x05, Sheet = 0x10 };
  void BeginPart(Part part) {
    constexpr U16 kVersion = 0x0600, kBuild = 0x0DBB, kYear = 1996;
    Add(Record::Begin, kVersion, static_cast<U16>(part), kBuild, kYear, U32(0), U32(6));
  }

  template <class Field>
  void Overwrite(std::size_t at, Field field) {
    std::memcpy(Bytes.data() + at, &field, sizeof field);
  }

 private:
  std::size_t body_ = 0;  // The fields of the last record begin here.
};

}  // namespace ZRExport
