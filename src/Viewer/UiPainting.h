// How the viewer controls paint what is not the report: bars in the colour of the skin, and the
// edges of raised and sunken areas. Colours may be system colours.
#pragma once

#include "platform/fonts/font.h"
#include "platform/graphics/device_context.h"
#include "zregn6.h"

namespace ZRViewer {

using platform::DeviceContext;
using platform::Point;
using platform::Rect;
using platform::Size;

inline constexpr OLE_COLOR COLOR_WINDOW = 0x80000005, COLOR_WINDOWTEXT = 0x80000008,
                           COLOR_APPWORKSPACE = 0x8000000C, COLOR_HIGHLIGHT = 0x8000000D,
                           COLOR_HIGHLIGHTTEXT = 0x8000000E, COLOR_BTNFACE = 0x8000000F,
                           COLOR_BTNSHADOW = 0x80000010, COLOR_BTNHIGHLIGHT = 0x80000014,
                           COLOR_3DDKSHADOW = 0x80000015, COLOR_3DLIGHT = 0x80000016;

void FillSolidRect(DeviceContext& context, const Rect& rect, OLE_COLOR color);
// Fills what lies within the outer rectangle but not within the inner one.
void FillAround(DeviceContext& context, const Rect& inner, const Rect& outer, OLE_COLOR color);
// The colour darkens to that many percent towards the bottom, or else towards the right.
void FillGradientRect(DeviceContext& context, const Rect& rect, OLE_COLOR color, bool vertical,
                      std::int32_t percent);

// The skin is what hosts set with Utility.SetSkin.
OLE_COLOR GetUiBackColor();
OLE_COLOR GetUiLightColor();
void FillUiBack(DeviceContext& context, const Rect& rect);
void FillUiBackDark(DeviceContext& context, const Rect& rect);
void FillUiBackLight(DeviceContext& context, const Rect& rect);
void GradientFillUiLight(DeviceContext& context, const Rect& rect);

// The font of captions suits the language of the engine's texts.
const platform::Font* CaptionFont();
void PaintCenteredText(DeviceContext& context, std::u16string_view text, const Rect& box,
                       OLE_COLOR color = 0, const platform::Font* font = CaptionFont());

// All lines below lie inside the rectangle.
void FrameRect(DeviceContext& context, const Rect& rect, OLE_COLOR color);
void DrawFocusRect(DeviceContext& context, const Rect& rect);

// Raised and Sunken are two pixels wide: an outer line and an inner one.
enum class Edge { RaisedOuter, RaisedInner, SunkenOuter, SunkenInner, Raised, Sunken };
inline constexpr int BF_LEFT = 1, BF_TOP = 2, BF_RIGHT = 4, BF_BOTTOM = 8, BF_RECT = 15;
void DrawEdge(DeviceContext& context, const Rect& rect, Edge edge, int sides = BF_RECT);

// These two serve the border of a control. An unknown style has no border.
std::int32_t GetViewerBorderWidth(ZRViewerBorderStyle style);
void DrawViewerBorder(DeviceContext& context, const Rect& rect, ZRViewerBorderStyle style);

}  // namespace ZRViewer
