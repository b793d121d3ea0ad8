/*
 * Carries out the drawing and measuring calls of handlers on the device that is bound at the time.
 * A Binding swaps in a device, a rectangle and zeroed counts; its destructor undoes what is left
 * over and puts the outer state back, so bindings can nest. Positions and sizes pass through At,
 * Area and Length, which yield whole device pixels, and measurements return through FromPixels.
 * Each selecting call raises a count in selections_ that Restore lowers, which keeps a handler
 * from popping what was pushed outside its binding.
 */
#include "define/Control/CZRGraphics.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "Reuse/Draw/CMeasureFont.h"
#include "Reuse/Draw/DrawShape.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Draw/ShrinkToFit.h"
#include "define/Element/MeasureText.h"
#include "define/Report/CZRReport.h"
#include "shells/IZRGraphics.h"

namespace ZRDefine {

using ZRReuse::CDrawDevice;
using ZRReuse::CTextFormatData;

platform::ComPtr<CZRGraphics> CZRGraphics::Create(CZRReport& report) {
  return platform::MakeObject<CZRGraphics>(report);
}

CZRGraphics::CZRGraphics(CZRReport& report) : report_(&report) {}

// Each exchange saves the outer value and installs the new one in a single step. The counts start
// at zero, so selections made before this binding can't be restored from within it. The counted
// pointer keeps the graphics object alive until the destructor has run.
CZRGraphics::Binding::Binding(CZRGraphics& graphics, CDrawDevice& device, const Rect& rect)
    : graphics_(&graphics),
      outerDevice_(std::exchange(graphics.device_, &device)),
      outerRect_(std::exchange(graphics.rect_, rect)),
      outerSelections_(std::exchange(graphics.selections_, {})) {}

CZRGraphics::Binding::~Binding() {
  // A path left open is ended while its device is still bound. Otherwise PathOpen would stay true
  // there, and the next BeginPath on that device would return without starting one.
  graphics_->EndPath();
  // Runs backwards through the enum, so changes of the font size are taken back before the fonts
  // beneath them. After two calls of SelectPen and one of RestorePen the count is 1, and the loop
  // restores one pen.
  for (int selected = kClip; selected >= kFont; --selected) {
    while (graphics_->selections_[selected] > 0) graphics_->Restore(Selected(selected));
  }
  // This must follow the loop, since Restore works on device_ and would otherwise pop from the
  // outer device.
  graphics_->device_ = outerDevice_;
  // After the event hosts may still ask for the size of the last control.
  if (outerDevice_ != &graphics_->noDevice_) graphics_->rect_ = outerRect_;
  // By now the inner counts are all zero. The outer binding needs its own counts back to clean up
  // in its turn.
  graphics_->selections_ = outerSelections_;
}

// --- lengths ---------------------------------------------------------------------------------

double CZRGraphics::PixelsPerUnit() const {
  // The report is held weakly and may be gone. Lengths then count as pixels, as they do without
  // ByUnit.
  const auto* const report = report_.get();
  return ByUnit && report ? report->PixelsPerUnit() : 1;
}

std::int32_t CZRGraphics::Length(double length) const {
  constexpr std::int32_t kLongest = 1 << 24;  // This exceeds any page, yet its sums don't overflow.
  // Adding a half before the cast cuts off the fraction rounds to the nearest pixel: at 2 pixels
  // per unit a length of 1.3 gives 2.6 + 0.5 = 3.1, hence 3. NaN is replaced first because the
  // clamp would let it through and casting it to an integer is undefined.
  const double pixels = std::isnan(length) ? 0 : length * PixelsPerUnit() + 0.5;
  return static_cast<std::int32_t>(std::clamp<double>(pixels, -kLongest, kLongest));
}

// Rounds the start and the size separately, so that equal widths cover equally many pixels
// wherever they begin. In pixels from a left edge of 0, a start of 0.4 and a width of 1.4 end at 0
// + 1 = 1, though their sum of 1.8 would round to 2.
CZRGraphics::Rect CZRGraphics::Area(double x, double y, double width, double height) const {
  const Point start = At(x, y);
  return {start.x, start.y, start.x + Length(width), start.y + Length(height)};
}

CZRGraphics::Point CZRGraphics::PlaceInPaper() const {
  const auto* const report = report_.get();
  if (!report || report->DisplayMode() != zrrdmPrintGenerate) return {};
  const Point page = report->Pages->PageOffsetInPaper();
  return {page.x + rect_.left, page.y + rect_.top};
}

// --- figures ---------------------------------------------------------------------------------

namespace {

// A pen without a width leaves figures without an outline, but its lines are a pixel wide.
class LinePen {
 public:
  explicit LinePen(CDrawDevice& device) {
    ZRReuse::CPenData pen = device.CurrentPen();
    // While a path is open the pen stays as it is, because the outline is painted later by one of
    // the path calls.
    if (pen.Width > 0 || device.PathOpen) return;
    pen.Width = 1;
    thinnest_.emplace(device, pen);
  }

 private:
  // This is empty if the current pen will do. The substitute is selected for as long as the
  // LinePen lives, so drawing methods need a named local; a temporary would end before the line is
  // drawn.
  std::optional<ZRReuse::PenSelection> thinnest_;
};

}  // namespace

void CZRGraphics::MoveTo(double x, double y) {
  const Point point = At(x, y);
  device_->MoveTo(point.x, point.y);
}

void CZRGraphics::LineTo(double x, double y) {
  const LinePen pen(*device_);
  const Point point = At(x, y);
  device_->LineTo(point.x, point.y);
}

void CZRGraphics::FillRect(double x, double y, double width, double height, OLE_COLOR color) {
  device_->FillRect(Area(x, y, width, height), color);
}

void CZRGraphics::DrawPixel(double x, double y, OLE_COLOR color) {
  const Point point = At(x, y);
  device_->DrawPixel(point.x, point.y, color);
}

void CZRGraphics::Rectangle(double x, double y, double width, double height, VARIANT_BOOL fills) {
  const Rect area = Area(x, y, width, height);
  fills ? device_->Rectangle(area) : device_->FrameRectangle(area);
}

void CZRGraphics::RoundRect(double x, double y, double width, double height,
                            std::int32_t cornerWidth, std::int32_t cornerHeight,
                            VARIANT_BOOL fills) {
  const auto draw = fills ? &CDrawDevice::RoundRect : &CDrawDevice::FrameRoundRect;
  (device_->*draw)(Area(x, y, width, height), cornerWidth, cornerHeight);
}

void CZRGraphics::Ellipse(double x, double y, double width, double height, VARIANT_BOOL fills) {
  const Rect area = Area(x, y, width, height);
  fills ? device_->Ellipse(area) : device_->FrameEllipse(area);
}

void CZRGraphics::Pie(double x, double y, double radius, double start, double end,
                      VARIANT_BOOL fills) {
  device_->Pie(At(x, y), Length(radius), start, end,
               fills ? ZRReuse::PieMode::StrokeAndFill : ZRReuse::PieMode::Stroke);
}

void CZRGraphics::Arc(double x, double y, double radius, double start, double end) {
  const LinePen pen(*device_);
  device_->AngleArc(At(x, y), Length(radius), start, end);
}

void CZRGraphics::EllipseArc(double x, double y, double width, double height, double start,
                             double end) {
  const LinePen pen(*device_);
  // The last argument tells whether the angles run downwards: it is true from 90 to 0 and false
  // from 0 to 90. The two before it are false here, whereas EllipsePie passes true and its fills.
  device_->EllipseArc(Area(x, y, width, height), start, end, false, false, start > end);
}

void CZRGraphics::EllipsePie(double x, double y, double width, double height, double start,
                             double end, VARIANT_BOOL fills) {
  device_->EllipseArc(Area(x, y, width, height), start, end, true, fills, start > end);
}

void CZRGraphics::DrawPicture(const CZRPicture* picture, double x, double y, double width,
                              double height, ZRPictureAlignment alignment,
                              ZRPictureSizeMode sizeMode,
                              ZRPictureTransparentMode transparentMode) {
  // A missing picture is handed on as a null pointer, not skipped here.
  device_->DrawPicture(
      picture ? picture->Picture().get() : nullptr, Area(x, y, width, height),
      {.Alignment = alignment, .SizeMode = sizeMode, .TransparentMode = transparentMode});
}

void CZRGraphics::DrawPointMarker(ZRPointMarkerStyle style, double x, double y, double size) {
  // Centres the marker on the point: a size of 10 at x = 50 covers 45 to 55. The halving comes
  // before the conversion to pixels, so it holds in either unit.
  ZRReuse::DrawPointMarker(*device_, Area(x - size / 2, y - size / 2, size, size), style);
}

void CZRGraphics::CalcCurveControlPoints(double firstX, double firstY, double x, double y,
                                         double afterX, double afterY) {
  // The result stays in device pixels, with the rectangle's offset included. The CCP properties
  // subtract that offset and convert back, so their values can go straight to CurveTo, which adds
  // it again. Read them before the next calculation overwrites bend_ and while the same rectangle
  // is bound.
  bend_ = ZRReuse::CalcCurveControlPoints(At(firstX, firstY), At(x, y), At(afterX, afterY));
}

void CZRGraphics::CurveTo(double innerX, double innerY, double outerX, double outerY, double x,
                          double y) {
  const LinePen pen(*device_);
  device_->CurveTo(At(innerX, innerY), At(outerX, outerY), At(x, y));
}

void CZRGraphics::BeginPath() {
  // A second call while a path is open keeps the points gathered so far. The flag sits on the
  // device rather than here, so LinePen sees it too and it stays with its device when bindings
  // nest.
  if (std::exchange(device_->PathOpen, true)) return;
  device_->BeginPath();
}

void CZRGraphics::ClosePath() {
  if (device_->PathOpen) device_->ClosePath();
}

void CZRGraphics::EndPath() {
  // Without an open path this does nothing, which lets the destructor of Binding call it
  // unconditionally.
  if (device_->PathOpen) PaintPath(&CDrawDevice::EndPath);
}

// Whichever way the path is painted, it is over afterwards. Clearing the flag lets the next
// BeginPath start a new one and LinePen thicken pens again.
void CZRGraphics::PaintPath(void (CDrawDevice::*paint)()) {
  (device_->*paint)();
  device_->PathOpen = false;
}

// --- texts -----------------------------------------------------------------------------------

static CTextFormatData FormatOf(ZRTextAlign align, VARIANT_BOOL wraps) {
  // Wraps the two loose settings in a format, so that plain texts take the same route as formatted
  // ones. The other settings keep their defaults.
  CTextFormatData format;
  format.TextAlign = align;
  format.WordWrap = wraps;
  return format;
}

void CZRGraphics::DrawLabelText(std::u16string_view text, double x, double y) {
  const Point point = At(x, y);
  device_->DrawLabelText(text, point.x, point.y);
}

void CZRGraphics::DrawRotateText(std::u16string_view text, double x, double y, double angle) {
  const Point point = At(x, y);
  device_->DrawRotateText(text, point.x, point.y, angle);
}

void CZRGraphics::DrawText(std::u16string_view text, double x, double y, double width,
                           double height, ZRTextAlign align, VARIANT_BOOL wraps) {
  ZRReuse::DrawTextByFormat(*device_, text, Area(x, y, width, height), FormatOf(align, wraps));
}

void CZRGraphics::DrawFormatText(std::u16string_view text, double x, double y, double width,
                                 double height, const CZRTextFormat* format) {
  ZRReuse::DrawTextByFormat(*device_, text, Area(x, y, width, height), ValuesOf(format));
}

void CZRGraphics::DrawFormatTextShrinkToFit(std::u16string_view text, double x, double y,
                                            double width, double height,
                                            const CZRTextFormat* format) {
  const auto* const report = report_.get();
  const Rect area = Area(x, y, width, height);
  ZRReuse::CMarkupTextSource source{text, 0, ValuesOf(format),
                                    report ? report->ImageList->GetImage() : nullptr};
  // The selection has to be a named local that outlives the drawing below, since the text is to be
  // drawn in the shrunken font. It gets the room in pixels, like the drawing.
  const ZRReuse::ShrunkFontSelection shrunk(*device_, source, {area.Width(), area.Height()},
                                            device_->CurrentFont());
  ZRReuse::DrawTextSource(*device_, source, area);
}

double CZRGraphics::CalcLabelTextWidth(std::u16string_view text) {
  // Measures in the device's current font, as the other measuring methods do. A handler must
  // therefore select its font before it measures, or the answer won't fit what it draws later.
  return FromPixels(ZRReuse::CMeasureFont(device_->CurrentFont()).MeasureLine(text));
}

double CZRGraphics::CalcLabelTextHeight(std::u16string_view text) {
  return FromPixels(ZRReuse::CMeasureFont(device_->CurrentFont()).MeasureText(text).height);
}

double CZRGraphics::CalcDrawFormatTextWidth(std::u16string_view text, const CZRTextFormat* format) {
  return FromPixels(MeasureTextWidth(text, format, device_->CurrentFont()));
}

double CZRGraphics::CalcDrawFormatTextHeight(std::u16string_view text, double width,
                                             const CZRTextFormat* format) {
  // The width goes in as pixels and the height comes back in the caller's unit. At 2 pixels per
  // unit, a width of 50 is measured as 100 pixels, and a height of 30 pixels answers 15.
  return FromPixels(MeasureTextHeight(text, Length(width), format, device_->CurrentFont()));
}

std::int32_t CZRGraphics::CalcTextOutLen(double width, double height, std::u16string_view text,
                                         VARIANT_BOOL wraps) {
  return MeasureTextLength(text, {Length(width), Length(height)}, FormatOf(zrtaMiddleLeft, wraps),
                           device_->CurrentFont());
}

std::int32_t CZRGraphics::CalcDrawFormatTextOutLen(std::u16string_view text, double width,
                                                   double height, const CZRTextFormat* format) {
  return MeasureTextLength(text, {Length(width), Length(height)}, ValuesOf(format),
                           device_->CurrentFont());
}

// --- selections ------------------------------------------------------------------------------

void CZRGraphics::SelectFont(const CZRFont* font) {
  // A null font pushes the current one again. Nothing changes on the device, but the push and the
  // count stay paired with the RestoreFont that follows.
  device_->PushFont(font ? font->UsingFont() : device_->CurrentFont());
  ++selections_[kFont];
}

void CZRGraphics::FontPointChangeTo(double points) {
  device_->FontPointChangeTo(ZRReuse::DoubleToCy(points));
  ++selections_[kFontSize];
}

void CZRGraphics::SelectTextColor(OLE_COLOR color) {
  device_->SelectTextColor(color);
  ++selections_[kTextColor];
}

void CZRGraphics::SelectPen(double width, OLE_COLOR color, ZRPenStyle style) {
  device_->PushPen({width, color, style});
  ++selections_[kPen];
}

void CZRGraphics::SelectFillColor(OLE_COLOR color) {
  device_->SelectFillColor(color);
  ++selections_[kFillColor];
}

void CZRGraphics::PushClipRect(double x, double y, double width, double height) {
  device_->PushClipRect(Area(x, y, width, height));
  ++selections_[kClip];
}

void CZRGraphics::Restore(Selected selected) {
  // The order must match the enum Selected, whose values index this table: kFont is 0 and kClip is
  // 5. A new kind needs a place in both, a larger array of counts, and a look at the loop in
  // Binding's destructor, which starts at kClip.
  static constexpr void (CDrawDevice::*kRestores[])() = {
      &CDrawDevice::PopFont, &CDrawDevice::FontPointRestore, &CDrawDevice::RestoreTextColor,
      &CDrawDevice::PopPen,  &CDrawDevice::RestoreFillColor, &CDrawDevice::PopClipRect};
  // The device's stacks may also hold entries from outside this binding, and an unmatched pop
  // would remove one of those.
  if (selections_[selected] == 0) return;
  --selections_[selected];
  const auto restore = kRestores[selected];
  (device_->*restore)();
}

}  // namespace ZRDefine
