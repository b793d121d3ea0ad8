/*
 * Turns the borders, grid lines and colours of controls and bands into values that a cell can
 * keep. A frame has only one pen for left and right and one for top and bottom, so lines of
 * different origin have to share them. FrameOfControl picks the lines a control gets and
 * PlaceUpToLines moves its place out to them, so both must treat open sides alike.
 */
#include "Export/Cells/CellStyles.h"

#include <algorithm>

#include "Reuse/Draw/ColorNames.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {
namespace {

constexpr std::int32_t kUpright = zrbsDrawLeft | zrbsDrawRight;
constexpr std::int32_t kLevel = zrbsDrawTop | zrbsDrawBottom;

std::int32_t SidesWithLines(const GridPens& lines) {
  return (lines.Column.Width > 0 ? kUpright : 0) | (lines.Row.Width > 0 ? kLevel : 0);
}

// A place that sticks out of the band counts as touching it too. One that reaches from 0 to 50 in
// a band from 0 to 200 touches the left side but not the right.
std::int32_t TouchingSides(const Rect& inner, const Rect& outer) {
  std::int32_t sides = 0;
  if (inner.left <= outer.left) sides |= zrbsDrawLeft;
  if (outer.right <= inner.right) sides |= zrbsDrawRight;
  if (inner.top <= outer.top) sides |= zrbsDrawTop;
  if (outer.bottom <= inner.bottom) sides |= zrbsDrawBottom;
  return sides;
}

}  // namespace

CellFrame FrameOfLines(const GridPens& lines) {
  return {SidesWithLines(lines), lines.Column, lines.Row};
}

CellFrame FrameOfBorder(const ZRReuse::CBorderData& border) {
  const std::int32_t sides = border.Styles & (kUpright | kLevel);
  if (!sides || !(border.Pen->Width > 0)) return {};
  return {sides, *border.Pen, *border.Pen};
}

CellFrame FrameOfControl(const ZRPrint::ExportedControl& control) {
  const auto& border = control.Definition.Border->Values();
  CellFrame frame = control.HoldsOthers ? CellFrame{} : FrameOfBorder(border);
  const CellFrame ofCell = control.CellBorder ? FrameOfBorder(*control.CellBorder) : CellFrame{};
  const GridPens lines =
      control.CellBorder ? GridPens{ofCell.Upright, ofCell.Level} : control.Lines;
  const std::int32_t shown = control.CellBorder ? ofCell.Sides : SidesWithLines(lines);
  const bool fills = control.Definition.Dock == zrdsFill;
  // A complete border of its own keeps the grid's lines away, unless the control is docked to fill
  // its cell.
  if (!shown || (!fills && frame.Sides == (kUpright | kLevel))) return frame;

  // With column lines alone, an own border at the top and only the left side open, this gives top
  // and left. The left then takes the column's colour and the top that of the border.
  frame.Sides |= fills ? shown : shown & control.OpenSides;
  if (!frame.Sides) return {};
  // All sides of a control have one width and one style; only their colours differ.
  const double width = fills                 ? std::max(lines.Column.Width, lines.Row.Width)
                       : lines.Row.Width > 0 ? lines.Row.Width
                                             : lines.Column.Width;
  const ZRPenStyle style = control.CellBorder ? ofCell.Level.Style : border.Pen->Style;
  frame.Upright = {
      width, ZRReuse::ResolveSystemColor(shown & kUpright ? lines.Column.Color : border.Pen->Color),
      style};
  frame.Level = {width,
                 ZRReuse::ResolveSystemColor(shown & kLevel ? lines.Row.Color : border.Pen->Color),
                 style};
  return frame;
}

Rect PlaceUpToLines(const ZRPrint::ExportedControl& control) {
  Rect place = control.Place;
  const bool hasOwnFrame = FrameOfBorder(control.Definition.Border->Values()).Sides != 0;
  if (control.FillsCell || control.CellBorder || hasOwnFrame) return place;
  const Rect& cell = control.Cell;
  const std::int32_t sides = SidesWithLines(control.Lines) & control.OpenSides;
  // The place can grow here but not shrink: a left edge at 12 moves to a cell edge at 10, while
  // one at 8 stays.
  if (sides & zrbsDrawLeft) place.left = std::min(place.left, cell.left);
  if (sides & zrbsDrawTop) place.top = std::min(place.top, cell.top);
  if (sides & zrbsDrawRight) place.right = std::max(place.right, cell.right);
  if (sides & zrbsDrawBottom) place.bottom = std::max(place.bottom, cell.bottom);
  return place;
}

void AddLinesOfBand(CellFrame& frame, const Rect& place, const Rect& band, const CellFrame& lines) {
  const std::int32_t sides = lines.Sides & TouchingSides(place, band);
  // A pen that already draws one side of a pair is kept, so a line added at the right looks like
  // the one at the left. The sides are joined last because these tests need the frame as it was.
  if (sides & kUpright && !(frame.Sides & kUpright)) frame.Upright = lines.Upright;
  if (sides & kLevel && !(frame.Sides & kLevel)) frame.Level = lines.Level;
  frame.Sides |= sides;
}

std::size_t CellStyle::Hash() const {
  std::size_t hash = std::hash<const void*>()(Font);
  // Fields left out here, such as Wraps, merely let different styles share a hash, and the
  // comparison still parts them. Equal styles must get equal hashes, so use nothing here that the
  // comparison ignores.
  for (const std::uint32_t part : {TextColor, BackColor, NumberFormat, Frame.Level.Color,
                                   static_cast<std::uint32_t>(Align * 16 + Frame.Sides)}) {
    hash = hash * 1'000'003 + part;
  }
  return hash;
}

BandStyle StyleOfBand(const ZRPrint::ExportedBand& band) {
  const auto& section = band.Section;
  const OLE_COLOR backColor = ZRReuse::ResolveSystemColor(section.BackColor);
  BandStyle style{section.SectionType, backColor, FrameOfLines(band.Lines), backColor};
  if (const auto* const grid = band.Grid) {
    style.TableColor = ZRReuse::ResolveSystemColor(grid->ColumnContent->BackColor);
    style.TableFont = grid->Font->UsingFont();
    if (grid->Border->Styles) style.TableBorder = ZRReuse::PenWidthPixels(*grid->Border->Pen());
  } else if (const auto* const report = section.Report()) {
    style.TableFont = report->Font->UsingFont();
  }
  return style;
}

}  // namespace ZRExport
