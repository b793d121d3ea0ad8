#include "Export/Workbook/CCellFormats.h"

#include <cmath>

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
    case zrtoU2DR2L0:
    case zrtoU2DL2R0: return kUpright;
    default: return 0;
  }
}

bool HasOptionalDecimals(std::u16string_view format) {
  for (std::size_t point = 0; (point = format.find(u'.', point)) != format.npos;) {
    ++point;
    const auto decimals = format.substr(point, format.find(u';', point) - point);
    if (!decimals.empty() && decimals.find(u'0') == decimals.npos) return true;
  }
  return false;
}

}  // namespace

std::u16string WholeNumberFormat(std::u16string_view format) {
  if (!HasOptionalDecimals(format)) return std::u16string(format);
  std::u16string whole;
  bool isBehindPoint = false;
  for (const char16_t c : format) {
    isBehindPoint = c == u'.' || (isBehindPoint && c != u';');
    if (!isBehindPoint || (c != u'.' && c != u'#' && c != u'0')) whole += c;
  }
  return whole;
}

XlsBorder CCellFormats::BorderOf(const CellFrame& frame) {
  const auto sideOf = [&](ZRBorderStyles side) -> XlsSide {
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
  format.Wraps = false;
  format.Shrinks = true;
  const std::uint32_t number = book_.AddFormat(format);
  format.NumberFormat = book_.NumberFormats.Add(WholeNumberFormat(numberFormat));
  return {text, number, book_.AddFormat(format)};
}

const CCellFormats::Formats& CCellFormats::Of(std::uint32_t style) {
  while (formats_.size() <= style) formats_.push_back(Make(styles_.Cells[formats_.size()]));
  return formats_[style];
}

std::uint32_t CCellFormats::OfNumber(std::uint32_t style, double number) {
  const Formats& formats = Of(style);
  const double size = std::abs(number);
  return size - std::floor(size) < 1e-9 ? formats.wholeNumber : formats.number;
}

std::uint32_t CCellFormats::OfBlank(const CellFrame& frame, OLE_COLOR backColor) {
  if (!frame.Sides && backColor == kWhite) return 0;
  return book_.AddFormat({.Border = BorderOf(frame), .Fill = FillOf(backColor)});
}

}  // namespace ZRExport
