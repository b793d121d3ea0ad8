/*
 * Supplies the drawing helpers of the viewer controls: solid and gradient fills, skin colours,
 * captions, and frames and edges. The fills end in FillSolidRect and the edges in DrawEdgeLine;
 * both skip empty rectangles and resolve system colours just before they paint, so callers may
 * pass either sort of colour. The skin is read anew at each call, so a changed skin shows at the
 * next paint.
 */
#include "Viewer/UiPainting.h"

#include "Reuse/Draw/CDCDevice.h"
#include "Reuse/Draw/ColorChannels.h"
#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Draw/DrawText.h"
#include "Reuse/Draw/Selections.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Window/ViewerSettings.h"

namespace ZRViewer {

namespace {

using platform::Side;
using ZRReuse::ChangeChannels;
using ZRReuse::ResolveSystemColor;

// The share counts in parts of the whole, so that a gradient can have finer steps than percents.
OLE_COLOR Darkened(OLE_COLOR color, std::int64_t share, std::int64_t whole = 100) {
  // A system colour holds an index and not channels, so it must be resolved before its channels
  // are scaled. With a share of 80, a channel of 200 becomes 160.
  return ChangeChannels(ResolveSystemColor(color), [=](OLE_COLOR channel) {
    return static_cast<OLE_COLOR>(channel * share / whole);
  });
}

void DrawEdgeLine(DeviceContext& context, const Rect& rect, int sides, OLE_COLOR topLeft,
                  OLE_COLOR bottomRight) {
  if (rect.IsEmpty()) return;
  if (sides & BF_LEFT) context.FillSide(rect, Side::Left, 1, ResolveSystemColor(topLeft));
  if (sides & BF_TOP) context.FillSide(rect, Side::Top, 1, ResolveSystemColor(topLeft));
  if (sides & BF_RIGHT) context.FillSide(rect, Side::Right, 1, ResolveSystemColor(bottomRight));
  if (sides & BF_BOTTOM) context.FillSide(rect, Side::Bottom, 1, ResolveSystemColor(bottomRight));
}

// Shrinks the rectangle only at the sides that have a line. With BF_LEFT and BF_TOP, {0, 0, 10,
// 10} becomes {1, 1, 10, 10}, so an inner line leaves no gap where the outer one is missing.
Rect InsideOf(const Rect& rect, int sides) {
  return {rect.left + (sides & BF_LEFT ? 1 : 0), rect.top + (sides & BF_TOP ? 1 : 0),
          rect.right - (sides & BF_RIGHT ? 1 : 0), rect.bottom - (sides & BF_BOTTOM ? 1 : 0)};
}

}  // namespace

void FillSolidRect(DeviceContext& context, const Rect& rect, OLE_COLOR color) {
  if (!rect.IsEmpty()) context.FillRect(rect, ResolveSystemColor(color));
}

void FillAround(DeviceContext& context, const Rect& inner, const Rect& outer, OLE_COLOR color) {
  // The strips above and below take the full width, and those at the sides only the height between
  // them, so no pixel is filled twice. Each is cut to the outer rectangle in case the inner one
  // sticks out.
  for (const Rect& strip : {Rect{outer.left, outer.top, outer.right, inner.top},
                            Rect{outer.left, inner.bottom, outer.right, outer.bottom},
                            Rect{outer.left, inner.top, inner.left, inner.bottom},
                            Rect{inner.right, inner.top, outer.right, inner.bottom}}) {
    FillSolidRect(context, strip.IntersectedWith(outer), color);
  }
}

void FillGradientRect(DeviceContext& context, const Rect& rect, OLE_COLOR color, bool vertical,
                      std::int32_t percent) {
  const std::int32_t length = vertical ? rect.Height() : rect.Width();
  // One step less than there are strips lets the last strip reach the full percentage. The minimum
  // of 1 avoids a division by zero for a single strip.
  const std::int64_t steps = std::max(length - 1, 1);
  for (std::int32_t i = 0; i < length; ++i) {
    const Rect strip = vertical ? Rect{rect.left, rect.top + i, rect.right, rect.top + i + 1}
                                : Rect{rect.left + i, rect.top, rect.left + i + 1, rect.bottom};
    // With 11 strips and 90 percent there are 10 steps: the first strip has 1000/1000 of the
    // colour, the sixth 950/1000 and the last 900/1000.
    FillSolidRect(context, strip, Darkened(color, 100 * steps - (100 - percent) * i, 100 * steps));
  }
}

OLE_COLOR GetUiBackColor() {
  const auto& skin = ZRReuse::ViewerSettings().Skin;
  // Red stands in the lowest byte: red 255 and green 128 give 0x0080FF. A result of 0 counts as no
  // colour, so black falls back to a system colour that depends on the style.
  const OLE_COLOR color = skin.red | skin.green << 8 | skin.blue << 16;
  return color ? color : ResolveSystemColor(skin.style > 0 ? COLOR_3DLIGHT : COLOR_BTNFACE);
}

OLE_COLOR GetUiLightColor() {
  // Moves each channel halfway to white, so 100 becomes 177 and 255 stays.
  return ChangeChannels(GetUiBackColor(), [](OLE_COLOR channel) { return (channel + 255) / 2; });
}

void FillUiBack(DeviceContext& context, const Rect& rect) {
  FillSolidRect(context, rect, GetUiBackColor());
}

void FillUiBackDark(DeviceContext& context, const Rect& rect) {
  FillSolidRect(context, rect, Darkened(GetUiBackColor(), 80));
}

void FillUiBackLight(DeviceContext& context, const Rect& rect) {
  FillSolidRect(context, rect, GetUiLightColor());
}

void GradientFillUiLight(DeviceContext& context, const Rect& rect) {
  FillGradientRect(context, rect, GetUiLightColor(), false, 90);
}

// At this size the strokes of the default font are too thin on a screen.
const platform::Font* CaptionFont() {
  constexpr platform::LANGID kLanguageBits = 0x3FF, kChinese = 4;
  // CY counts in ten-thousandths, so 90000 is a size of 9. The fonts are looked up once, while the
  // language is read at each call and may change in between.
  static const platform::Font* const latin = platform::Font::Get({u"Arial", CY{90000}});
  static const platform::Font* const chinese = platform::Font::Get({u"微软雅黑", CY{90000}});
  // The low ten bits of a language id are its primary language, so 0x0804 and 0x0404 both give 4,
  // whatever the region.
  const bool isChinese = (ZRReuse::CurrentLanguage() & kLanguageBits) == kChinese;
  return isChinese ? chinese : latin;
}

void PaintCenteredText(DeviceContext& context, std::u16string_view text, const Rect& box,
                       OLE_COLOR color, const platform::Font* font) {
  ZRReuse::CDCDevice device(context);
  // The selections have names so that they last until the text is drawn. They are destroyed in
  // reverse order, before the device.
  const ZRReuse::FontSelection selectedFont(device, font);
  const ZRReuse::TextColorSelection selectedColor(device, color);
  DrawDeviceTextAligned(device, text, box, zrtaMiddleCenter);
}

void FrameRect(DeviceContext& context, const Rect& rect, OLE_COLOR color) {
  DrawEdgeLine(context, rect, BF_RECT, color, color);
}

void DrawFocusRect(DeviceContext& context, const Rect& rect) {
  if (rect.IsEmpty()) return;
  const auto dot = [&](std::int32_t x, std::int32_t y) {
    // Inverts every second pixel by its absolute coordinates, so the pattern runs on around the
    // corners. Painting the same rectangle a second time removes it.
    if ((x + y) % 2 == 0) context.InvertRect({x, y, x + 1, y + 1});
  };
  for (std::int32_t x = rect.left; x < rect.right; ++x) {
    dot(x, rect.top);
    dot(x, rect.bottom - 1);
  }
  // The first and last rows are left out, because a corner inverted twice would be as before.
  for (std::int32_t y = rect.top + 1; y < rect.bottom - 1; ++y) {
    dot(rect.left, y);
    dot(rect.right - 1, y);
  }
}

// The sunken kinds swap light and dark of the raised ones. Raised and Sunken call this method
// again for each of their two lines, the second one pixel further in at the given sides.
void DrawEdge(DeviceContext& context, const Rect& rect, Edge edge, int sides) {
  switch (edge) {
    case Edge::RaisedOuter:
      return DrawEdgeLine(context, rect, sides, COLOR_3DLIGHT, COLOR_3DDKSHADOW);
    case Edge::RaisedInner:
      return DrawEdgeLine(context, rect, sides, COLOR_BTNHIGHLIGHT, COLOR_BTNSHADOW);
    case Edge::SunkenOuter:
      return DrawEdgeLine(context, rect, sides, COLOR_BTNSHADOW, COLOR_BTNHIGHLIGHT);
    case Edge::SunkenInner:
      return DrawEdgeLine(context, rect, sides, COLOR_3DDKSHADOW, COLOR_3DLIGHT);
    case Edge::Raised:
      DrawEdge(context, rect, Edge::RaisedOuter, sides);
      return DrawEdge(context, InsideOf(rect, sides), Edge::RaisedInner, sides);
    case Edge::Sunken:
      DrawEdge(context, rect, Edge::SunkenOuter, sides);
      return DrawEdge(context, InsideOf(rect, sides), Edge::SunkenInner, sides);
  }
}

// These widths match what DrawViewerBorder paints: two lines for Edge::Sunken and one for
// FrameRect. They must change together, or content placed by this width would overlap the border
// or leave a gap.
std::int32_t GetViewerBorderWidth(ZRViewerBorderStyle style) {
  return style == zrvbsFixed3D ? 2 : style == zrvbsFixedSingle ? 1 : 0;
}

void DrawViewerBorder(DeviceContext& context, const Rect& rect, ZRViewerBorderStyle style) {
  if (style == zrvbsFixed3D) DrawEdge(context, rect, Edge::Sunken);
  if (style == zrvbsFixedSingle) FrameRect(context, rect, 0);
}

}  // namespace ZRViewer
