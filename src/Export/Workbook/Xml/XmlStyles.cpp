/*
 * Writes the styles part: number formats, fonts, fills and borders, then the cell formats that
 * refer to them by position. Each list states its count up front, so WriteXmlStyles gathers the
 * distinct fills and borders of all formats before it writes anything, and later asks the same
 * tables for their positions. Cells refer to a format by its place in book.Formats, so that order
 * must be kept in the file.
 */
#include "Export/Workbook/Xml/XmlParts.h"
#include "Reuse/Text/HexDigits.h"

namespace ZRExport {
namespace {

// Each name stands at the number of its XlsLine, XlsHorizontal or XlsVertical.
constexpr const char* kLines[] = {
    "", "thin",         "medium", "dashed",        "dotted", "thick",           "",
    "", "mediumDashed", "",       "mediumDashDot", "",       "mediumDashDotDot"};
constexpr const char* kHorizontal[] = {"general", "left", "center", "right",
                                       "",        "",     "",       "distributed"};
constexpr const char* kVertical[] = {"top", "center", "bottom"};

// Readers expect two fills of their own before any other: none, and a grey pattern.
constexpr PaletteIndex kGreyPattern = 0;

// Some readers ignore a palette in this form, so each colour is written with its value.
void WriteColor(std::string_view element, OLE_COLOR color, CXmlPackage& xml) {
  // The leading FF is the opacity. The lowest byte of an OLE_COLOR is red, so the shifts yield
  // red, green and blue: 0x302010 is written as FF102030.
  xml << "<" << element << R"( rgb="FF)";
  for (const int shift : {0, 8, 16}) xml << ZRReuse::ByteToHexDigits(color >> shift);
  xml << R"("/>)";
}

void WriteNumberFormats(const CXlsBook& book, CXmlPackage& xml) {
  // The entry at 0 isn't written, so the loop starts at 1. The list must have that entry, because
  // the size is unsigned and 0 less 1 would wrap to a huge count.
  const std::size_t count = book.NumberFormats.size() - 1;
  if (count == 0) return;
  xml << R"(<numFmts count=")" << count << R"(">)";
  for (std::size_t i = 1; i <= count; ++i) {
    // The id must be the one that NumberFormatId answers for formats that use this entry, since
    // WriteFormat refers to it.
    xml << R"(<numFmt numFmtId=")" << CXlsFormat::IdOfNumberFormat(i) << R"(" formatCode=")"
        << book.NumberFormats[i] << R"("/>)";
  }
  xml << "</numFmts>";
}

void WriteFonts(const CXlsBook& book, CXmlPackage& xml) {
  xml << R"(<fonts count=")" << book.Fonts.size() << R"(">)";
  // A format's Font is written unchanged as fontId, so the fonts keep the order of the book.
  for (const CXlsFont& font : book.Fonts) {
    xml << "<font>" << (font.Bold ? "<b/>" : "") << (font.Italic ? "<i/>" : "")
        << (font.Strikethrough ? "<strike/>" : "") << (font.Underline ? "<u/>" : "")
        << R"(<sz val=")" << font.Points << R"("/>)";
    WriteColor("color", book.Palette.ColorOf(font.Color), xml);
    xml << R"(<name val=")" << font.Name << R"("/><charset val=")" << font.Charset
        << R"("/></font>)";
  }
  xml << "</fonts>";
}

void WriteFills(const CXlsPalette& palette, const ValueTable<PaletteIndex>& fills,
                CXmlPackage& xml) {
  xml << R"(<fills count=")" << fills.size() << R"(">)"
      << R"(<fill><patternFill patternType="none"/></fill>)"
      << R"(<fill><patternFill patternType="gray125"/></fill>)";
  // The first two places belong to the fixed fills above, which WriteXmlStyles reserved in the
  // table. In a solid pattern the foreground colour is the one that fills the cell.
  for (std::size_t i = 2; i < fills.size(); ++i) {
    xml << R"(<fill><patternFill patternType="solid">)";
    WriteColor("fgColor", palette.ColorOf(fills[i]), xml);
    WriteColor("bgColor", palette.ColorOf(kPaletteWhite), xml);
    xml << "</patternFill></fill>";
  }
  xml << "</fills>";
}

void WriteSide(const CXlsPalette& palette, std::string_view name, XlsSide side, CXmlPackage& xml) {
  xml << "<" << name;
  // A side without a line keeps its element but has neither style nor colour.
  if (side.Line == XlsLine::None) {
    xml << "/>";
    return;
  }
  xml << R"( style=")" << kLines[static_cast<int>(side.Line)] << R"(">)";
  WriteColor("color", palette.ColorOf(side.Color), xml);
  xml << "</" << name << ">";
}

void WriteBorders(const CXlsPalette& palette, const ValueTable<XlsBorder>& borders,
                  CXmlPackage& xml) {
  xml << R"(<borders count=")" << borders.size() << R"(">)";
  for (const XlsBorder& border : borders) {
    // The format prescribes this order of the sides, with the diagonal last.
    xml << "<border>";
    WriteSide(palette, "left", border.Left, xml);
    WriteSide(palette, "right", border.Right, xml);
    WriteSide(palette, "top", border.Top, xml);
    WriteSide(palette, "bottom", border.Bottom, xml);
    xml << "<diagonal/></border>";
  }
  xml << "</borders>";
}

// The fill and the border are positions in the lists written before, not colours or lines.
void WriteFormat(const CXlsFormat& format, std::uint32_t fill, std::uint32_t border,
                 CXmlPackage& xml) {
  xml << R"(<xf numFmtId=")" << format.NumberFormatId() << R"(" fontId=")" << format.Font
      << R"(" fillId=")" << fill << R"(" borderId=")" << border << R"(" xfId="0")";
  // The default format needs no alignment and no flags, as it adds nothing to the base style that
  // xfId 0 names.
  if (format == CXlsFormat{}) {
    xml << "/>";
    return;
  }
  // The flags tell readers to take these values instead of those of the base style. Each optional
  // piece begins with the quote that closes the attribute before it and leaves its own open, so
  // the pieces work in any combination and textRotation closes the last one.
  xml << R"( applyNumberFormat="1" applyFont="1" applyFill="1" applyBorder="1" applyAlignment="1">)"
      << R"(<alignment horizontal=")" << kHorizontal[static_cast<int>(format.Horizontal)]
      << R"(" vertical=")" << kVertical[static_cast<int>(format.Vertical)]
      << (format.Wraps ? R"(" wrapText="1)" : "") << (format.Shrinks ? R"(" shrinkToFit="1)" : "")
      << R"(" textRotation=")" << int{format.Rotation} << R"("/></xf>)";
}

}  // namespace

void WriteXmlStyles(const CXlsBook& book, CXmlPackage& xml) {
  // These two must be added first. The automatic colour takes position 0, so formats with that
  // fill get the fill that is none. The grey pattern takes 1 with a value that NearestColor can't
  // answer, as its results start at 8. Without them the first real colour would land on a reserved
  // place.
  ValueTable<PaletteIndex> fills;
  fills.Add(kAutomaticColor);
  fills.Add(kGreyPattern);
  ValueTable<XlsBorder> borders;
  // Equal values share a position: formats filled with 64, 13 and 13 get the fills 0, 2 and 2.
  for (const CXlsFormat& format : book.Formats) {
    fills.Add(format.Fill);
    borders.Add(format.Border);
  }

  xml.BeginPart("xl/styles.xml", "spreadsheetml.styles");
  xml << "<styleSheet" << kSheetNamespace << ">";
  WriteNumberFormats(book, xml);
  WriteFonts(book, xml);
  WriteFills(book.Palette, fills, xml);
  WriteBorders(book.Palette, borders, xml);
  xml << R"(<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/>)"
      << R"(</cellStyleXfs><cellXfs count=")" << book.Formats.size() << R"(">)";
  for (const CXlsFormat& format : book.Formats) {
    // All these values are in the tables already, so Add only finds their positions, and the
    // counts written above stay true.
    WriteFormat(format, fills.Add(format.Fill), borders.Add(format.Border), xml);
  }
  xml << R"(</cellXfs><cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/>)"
      << "</cellStyles></styleSheet>";
}

}  // namespace ZRExport
