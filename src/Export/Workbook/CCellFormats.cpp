/*
 * Translates the styles of a report's cells into formats of the workbook. Of makes the formats of
 * a style when they are first needed and keeps them by the style's number, while Make enters their
 * fonts and number formats in the book. A style gets one format for texts and two for numbers, and
 * OfNumber picks between those two by the value. OfBlank serves cells that have just a frame and a
 * ground.
 */
#include "Export/Workbook/CCellFormats.h"

#include <cmath>

#include "Reuse/Format/DecimalDigits.h"

namespace ZRExport {
namespace {

XlsLine LineOf(const CPenData& pen) {
  if (pen.Width > 2) return XlsLine::Thick;
  const bool isThin = pen.Width <= 1;
  switch (pen.Style) {
    case zrpsDash: return isThin ? XlsLine::Dashed : XlsLine::MediumDashed;
    case zrpsDot: return isThin ? XlsLine::Dotted : XlsLine::MediumDashed;
    case zrpsDashDot: return isThin ? XlsLine::Thin : XlsLine::MediumDashDot;
    case zrpsDashDotDot: return isThin ? XlsLine::Thin : XlsLine::MediumDashDotDot;
    default: return isThin ? XlsLine::Thin : XlsLine::Medium;
  }
}

XlsHorizontal HorizontalOf(std::int32_t align) {
  if (align & ZRReuse::kAlignLeft) return XlsHorizontal::Left;
  if (align & ZRReuse::kAlignCenter) return XlsHorizontal::Center;
  // Right also stands for an align that has none of these flags.
  return align & ZRReuse::kAlignJustify ? XlsHorizontal::Distributed : XlsHorizontal::Right;
}

XlsVertical VerticalOf(std::int32_t align) {
  if (align & ZRReuse::kAlignTop) return XlsVertical::Top;
  return align & ZRReuse::kAlignMiddle ? XlsVertical::Center : XlsVertical::Bottom;
}

std::uint8_t RotationOf(ZRTextOrientation orientation) {
  constexpr std::uint8_t kUpwards = 90, kDownwards = 180, kUpright = 255;
  switch (orientation) {
    case zrtoD2UL2R1: return kUpwards;
    case zrtoU2DR2L1: return kDownwards;
    // Both directions of upright text give one value, so the order of its lines is not kept.
    case zrtoU2DR2L0:
    case zrtoU2DL2R0: return kUpright;
    default: return 0;
  }
}

// Answers the format with its texts blotted out, for they may hold the signs that mean digits.
std::u16string WithoutTexts(std::u16string_view format) {
  // The copy keeps its length, so a position found in it is valid in the format too. For example,
  // 0" .#" becomes 0 and five quotes.
  std::u16string plain(format);
  bool isText = false;
  for (char16_t& c : plain) {
    if (c == u'"') isText = !isText;
    if (isText) c = u'"';
  }
  return plain;
}

// All decimals of a section are optional when none of them is "0", which would come first.
constexpr std::u16string_view kOptionalDecimals = u".#";

}  // namespace

std::u16string WholeNumberFormat(std::u16string_view format) {
  const std::u16string plain = WithoutTexts(format);
  std::u16string whole;
  std::size_t end = 0;
  for (std::size_t point; (point = plain.find(kOptionalDecimals, end)) != plain.npos;) {
    whole += format.substr(end, point - end);
    // A run of "#" may reach the end of the format, where the search answers npos, and substr
    // would throw on that. "0.##;-0.##" becomes "0;-0", while "0.0#" stays as it is.
    end = std::min(plain.find_first_not_of(u'#', point + 1), plain.size());
  }
  return whole += format.substr(end);
}

XlsBorder CCellFormats::BorderOf(const CellFrame& frame) {
  const auto sideOf = [&](ZRBorderStyles side) -> XlsSide {
    // A side that isn't drawn stays at its default whatever its pen, so hidden pens don't make
    // borders differ.
    if (!(frame.Sides & side)) return {};
    return {LineOf(frame.PenOf(side)), book_.Palette.IndexOf(frame.PenOf(side).Color)};
  };
  return {sideOf(zrbsDrawLeft), sideOf(zrbsDrawRight), sideOf(zrbsDrawTop), sideOf(zrbsDrawBottom)};
}

CCellFormats::Formats CCellFormats::Make(const CellStyle& style) {
  const std::u16string& numberFormat = styles_.NumberFormats[style.NumberFormat];
  CXlsFormat format{.Font = style.Font ? book_.AddFont(*style.Font, style.TextColor) : 0,
                    .NumberFormat = book_.NumberFormats.Add(numberFormat),
                    .Horizontal = HorizontalOf(style.Align),
                    .Vertical = VerticalOf(style.Align),
                    .Wraps = style.Wraps,
                    .Shrinks = style.Shrinks,
                    .Rotation = RotationOf(style.Orientation),
                    .Border = BorderOf(style.Frame),
                    .Fill = FillOf(style.BackColor)};
  const std::uint32_t text = book_.AddFormat(format);
  // The text's format is already added, so these changes touch only the numbers. One that is too
  // wide then shrinks, where Excel would otherwise show a row of "#".
  format.Wraps = false;
  format.Shrinks = true;
  const std::uint32_t number = book_.AddFormat(format);
  format.NumberFormat = book_.NumberFormats.Add(WholeNumberFormat(numberFormat));
  Formats formats{text, number, book_.AddFormat(format)};
  const std::u16string plain = WithoutTexts(numberFormat);
  if (const std::size_t point = plain.find(kOptionalDecimals); point != plain.npos) {
    const std::size_t end = std::min(plain.find_first_not_of(u'#', point + 1), plain.size());
    // The first section decides for all: "0.###" has its point at 1 and its end at 5, which gives
    // 3.
    formats.decimals = static_cast<std::int32_t>(end - point - 1);
    formats.isPercent = plain.find(u'%') != plain.npos;
  }
  return formats;
}

const CCellFormats::Formats& CCellFormats::Of(std::uint32_t style) {
  while (formats_.size() <= style) formats_.push_back(Make(styles_.Cells[formats_.size()]));
  return formats_[style];
}

std::uint32_t CCellFormats::OfNumber(std::uint32_t style, double number) {
  const Formats& formats = Of(style);
  if (formats.wholeNumber == formats.number) return formats.number;
  // What is left of the decimals after rounding decides, and of a percentage those that it shows.
  const double size = std::abs(formats.isPercent ? number * 100 : number);
  // The tolerance is there for ties that binary holds a little too low, such as 1.005. Taking the
  // size first lets negative numbers round like positive ones.
  const double sure = size + ZRReuse::DecimalDigits::TieTolerance(size, formats.decimals);
  const double part = sure - std::floor(sure), half = 0.5 * std::pow(10, -formats.decimals);
  // Excel would show 3 in "0.##" as "3.", with a bare point. With two decimals half is 0.005, so
  // 3.004 and 3.996 count as whole, and 3.25 keeps its decimals.
  return part < half || part >= 1 - half ? formats.wholeNumber : formats.number;
}

std::uint32_t CCellFormats::OfBlank(const CellFrame& frame, OLE_COLOR backColor) {
  // A bare white cell needs no entry of its own and shares format 0, which rows and columns have
  // too.
  if (!frame.Sides && backColor == kWhite) return 0;
  return book_.AddFormat({.Border = BorderOf(frame), .Fill = FillOf(backColor)});
}

}  // namespace ZRExport
