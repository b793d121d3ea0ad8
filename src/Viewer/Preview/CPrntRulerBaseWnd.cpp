/*
 * Paints a ruler along one side of the shown page, with its margins, ticks and numbers, and passes
 * mouse events to the frame. ShowPage turns the page setup and the paper's place into scale_,
 * which holds lengths in thousandths of the unit and places in the ruler's own pixels. Painting
 * works from scale_ alone, and Stretch lets the same code serve both directions.
 */
#include "Viewer/Preview/CPrntRulerBaseWnd.h"

#include "Reuse/Numbers/LengthUnit.h"
#include "Reuse/Numbers/TruncateToInteger.h"
#include "Reuse/Text/AppendInteger.h"
#include "Viewer/MulDiv.h"
#include "Viewer/Preview/CPrintViewerWnd.h"
#include "Viewer/UiPainting.h"

namespace ZRPrint {

using namespace ZRViewer;
using ZRReuse::MouseEvent;

namespace {

// Insets count from both long sides of the ruler, so the smaller one gives the longer tick.
constexpr std::int32_t kBandInset = 6, kLongTickInset = 8, kTickInset = 10;
// A number may reach so many pixels to both sides of its place.
constexpr std::int32_t kNumberReach = 16;
constexpr std::int32_t kLeastTickSpacing = 4, kLeastNumberSpacing = 12;

const Font* RulerFont() {
  // At 6.75 points the digits are 9 pixels high.
  static const Font* const font = Font::Get({u"Arial", CY{67500}, 500});
  return font;
}

}  // namespace

// A length outside the page is held to its ends. On a page of 8500 thousandths shown over 850
// pixels, 1000 gives 100. The length must not be 0, which OnPaint sees to.
std::int32_t CPrntRulerBaseWnd::Scale::PixelsOf(std::int32_t thousandths) const {
  return MulDiv(std::clamp(thousandths, 0, length), end - start, length);
}

void CPrntRulerBaseWnd::ShowPage(const PageSetupRecord& setup, ZRUnit unit, const Rect& paper) {
  const auto thousandths = [=](std::int32_t pixels) {
    const double inches = static_cast<double>(pixels) / platform::kLayoutDpi;
    return ZRReuse::TruncateToInteger(ZRReuse::ConvertLengthUnit(inches, zrmuInch, unit) * 1000);
  };
  // The paper comes in the same coordinates as the ruler's own rect, and moving it makes it count
  // from the ruler's corner.
  const Rect own = Window().GetRect(), seen = paper.MovedBy(-own.left, -own.top);
  // A centimetre is split into steps of 2 millimetres, and other units into tenths.
  const std::int32_t divisions = unit == zrmuCm ? 5 : 10;
  const Scale scale = isHorizontal_ ? Scale{divisions,
                                            thousandths(setup.PageWidth),
                                            thousandths(setup.LeftMargin),
                                            thousandths(setup.RightMargin),
                                            seen.left,
                                            seen.right}
                                    : Scale{divisions,
                                            thousandths(setup.PageHeight),
                                            thousandths(setup.TopMargin),
                                            thousandths(setup.BottomMargin),
                                            seen.top,
                                            seen.bottom};
  // An unchanged scale causes no repaint, so repeated calls cost little.
  if (std::exchange(scale_, scale) != scale) Window().Invalidate();
}

Rect CPrntRulerBaseWnd::Stretch(std::int32_t from, std::int32_t to, std::int32_t inset) const {
  return isHorizontal_ ? Rect{from, inset, to, kRulerThickness - inset}
                       : Rect{inset, from, kRulerThickness - inset, to};
}

void CPrntRulerBaseWnd::OnPaint(DeviceContext& context, const Rect& exposed) {
  FillUiBack(context, exposed);
  // This also guards the divisions by the length and by the extent further on.
  if (scale_.length <= 0 || scale_.end <= scale_.start) return;
  FillUiBackDark(context, Stretch(scale_.start, scale_.end, kBandInset));
  FillSolidRect(context,
                Stretch(scale_.start + scale_.PixelsOf(scale_.leadingMargin),
                        scale_.end - scale_.PixelsOf(scale_.trailingMargin), kBandInset),
                COLOR_WINDOW);
  // A number centred just outside the exposed part may still reach into it, so the range is
  // widened on both sides.
  PaintTicks(context, (isHorizontal_ ? exposed.left : exposed.top) - kNumberReach,
             (isHorizontal_ ? exposed.right : exposed.bottom) + kNumberReach);
}

// Endless paper can be kilometres long, so only the ticks between the two places are visited.
void CPrntRulerBaseWnd::PaintTicks(DeviceContext& context, std::int32_t from,
                                   std::int32_t to) const {
  const std::int32_t divisions = scale_.divisions;
  const auto tickAt = [&](std::int32_t place) {
    // Places beyond the page count as its ends, and the result is rounded down. With 8500
    // thousandths over 850 pixels and 10 divisions, place 425 gives 4250 and so tick 42. The
    // product needs 64 bits on long paper.
    const std::int64_t along = std::clamp(place, scale_.start, scale_.end) - scale_.start;
    return static_cast<std::int32_t>(along * scale_.length / (scale_.end - scale_.start) *
                                     divisions / 1000);
  };
  // At 100 pixels a unit, tenths stand 10 apart and are drawn; at 30 they would stand 3 apart and
  // are left out.
  const bool showsTicks = scale_.PixelsOf(1000 / divisions) >= kLeastTickSpacing;
  // On a small page the numbers would run into each other, so only every second, fifth... stands.
  std::int32_t numberStep = 1;
  // The step runs through 1, 2, 5, 10, 20, 50 and so on. At 5 pixels a unit, steps 1 and 2 give 5
  // and 10 pixels, which is too close, and step 5 gives 25. The first condition also keeps the
  // 32-bit product in the second from overflowing.
  for (int i = 0; std::int64_t{numberStep} * 1000 < scale_.length &&
                  scale_.PixelsOf(numberStep * 1000) < kLeastNumberSpacing;
       ++i) {
    numberStep = i % 3 == 1 ? numberStep / 2 * 5 : numberStep * 2;
  }
  for (std::int32_t tick = tickAt(from), last = tickAt(to); tick < last; ++tick) {
    // Each place is worked out from the tick's number, so rounding errors don't add up along the
    // ruler.
    const std::int32_t place = scale_.start + scale_.PixelsOf(MulDiv(tick, 1000, divisions));
    if (tick % (divisions * numberStep) == 0) {
      PaintCenteredText(context, ZRReuse::IntegerText(tick / divisions),
                        Stretch(place - kNumberReach, place + kNumberReach, 0), 0, RulerFont());
    } else if (showsTicks) {
      // Ten divisions have a middle, tick 5, which is drawn longer. Five have none.
      const bool isHalf = divisions >= 8 && tick % (divisions / 2) == 0;
      FillSolidRect(context, Stretch(place, place + 1, isHalf ? kLongTickInset : kTickInset), 0);
    }
  }
}

void CPrntRulerBaseWnd::OnMouseDown(const MouseEvent& mouse) {
  // A left press moves the keyboard focus to the frame before the host hears of it, first as a
  // plain mouse event and then as a click on this ruler.
  if (mouse.Button == zrmbLeft) frame_.Window().SetFocus();
  frame_.ReportMouseDown(*this, mouse);
  if (mouse.Button == zrmbLeft) frame_.RaiseRulerClick(isHorizontal_);
}

void CPrntRulerBaseWnd::OnMouseDblClk(const MouseEvent& mouse) {
  frame_.ReportDblClk(*this, mouse);
  if (mouse.Button == zrmbLeft) frame_.RaiseRulerDblClick(isHorizontal_);
}

void CPrntRulerBaseWnd::OnMouseUp(const MouseEvent& mouse) { frame_.ReportMouseUp(*this, mouse); }

void CPrntRulerBaseWnd::OnMouseMove(const MouseEvent& mouse) {
  frame_.ReportMouseMove(*this, mouse);
}

}  // namespace ZRPrint
