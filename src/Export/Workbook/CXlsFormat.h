// A format says how a cell of a workbook looks. The enumerations have the numbers of the binary
// form.
#pragma once

#include <string>

#include "Export/Workbook/CXlsPalette.h"

namespace ZRExport {

struct CXlsFont {
  std::u16string Name;
  std::uint16_t Points = 0;
  std::uint8_t Charset = 0;
  bool Bold = false, Italic = false, Strikethrough = false, Underline = false;
  PaletteIndex Color = kPaletteBlack;

  bool operator==(const CXlsFont&) const = default;
  std::size_t Hash() const { return std::hash<std::u16string>()(Name) + Points * 64 + Color; }
};

enum class XlsHorizontal : std::uint8_t { General, Left, Center, Right, Distributed = 7 };
enum class XlsVertical : std::uint8_t { Top, Center, Bottom };
enum class XlsLine : std::uint8_t {
  None,
  Thin,
  Medium,
  Dashed,
  Dotted,
  Thick,
  MediumDashed = 8,
  MediumDashDot = 10,
  MediumDashDotDot = 12
};

struct XlsSide {
  XlsLine Line = XlsLine::None;
  PaletteIndex Color = kAutomaticColor;
  bool operator==(const XlsSide&) const = default;
};

struct XlsBorder {
  XlsSide Left, Right, Top, Bottom;

  bool operator==(const XlsBorder&) const = default;
  std::size_t Hash() const {
    std::size_t hash = 0;
    for (const XlsSide side : {Left, Right, Top, Bottom}) {
      hash = (hash << 4 | static_cast<std::size_t>(side.Line)) << 7 | side.Color;
    }
    return hash;
  }
};

struct CXlsFormat {
  std::uint32_t Font = 0;          // This is an index of CXlsBook::Fonts.
  std::uint32_t NumberFormat = 0;  // This is an index of CXlsBook::NumberFormats.
  XlsHorizontal Horizontal = XlsHorizontal::General;
  XlsVertical Vertical = XlsVertical::Bottom;
  bool Wraps = false;
  bool Shrinks = false;  // Without this, a number that is too wide is shown as #### only.
  std::uint8_t Rotation = 0;  // Both forms count 90 upwards, 180 downwards, 255 upright signs.
  XlsBorder Border = {};
  PaletteIndex Fill = kAutomaticColor;  // The automatic colour means that the cell has no fill.

  bool HasFill() const { return Fill != kAutomaticColor; }
  // Both forms number a book's own formats from 164, and take 0 for the general one.
  std::uint16_t NumberFormatId() const { return IdOfNumberFormat(NumberFormat); }
  static std::uint16_t IdOfNumberFormat(std::size_t index) { return index ? 163 + index : 0; }

  bool operator==(const CXlsFormat&) const = default;
  std::size_t Hash() const {
    return ((Border.Hash() * 131 + Font) * 131 + NumberFormat) * 131 + Fill;
  }
};

}  // namespace ZRExport
