/*
 * Draws small pictures from rectangles, strokes and discs when a thread first asks for them, and
 * hands out the same object from then on. GetSystemImage checks the number, lets Draw paint a
 * bitmap, and keeps the PNG made from it in a map of the calling thread. The figures have fixed
 * coordinates that suit kSize, so both must change together.
 */
#include "Reuse/Draw/SystemImages.h"

#include <initializer_list>
#include <map>

#include "platform/graphics/device_context.h"

namespace ZRReuse {
namespace {

using platform::Color;
using platform::DeviceContext;

constexpr std::int32_t kSize = 16;
constexpr Color kInk = 0x404040, kPaper = 0xFFFFFF, kShade = 0x808080, kLight = 0xD8D8D8,
                kGreen = 0x2E8B1E, kRed = 0x2828D2;

struct Step {
  double x, y;
};

void DrawStrokes(DeviceContext& context, std::initializer_list<Step> steps, double width,
                 Color color) {
  context.SetPen({width, color});
  bool first = true;
  for (const auto& [x, y] : steps) {
    // The first step only moves the pen, so a single step would draw no line.
    first ? context.MoveTo(x, y) : context.LineTo(x, y);
    first = false;
  }
  context.StrokePath();
  context.EndPath();
}

void DrawCheck(DeviceContext& context, Color color) {
  DrawStrokes(context, {{4, 7}, {7, 10}, {12, 4}}, 2, color);
}

// Draws a check box that looks set into the page when it is sunken, and otherwise has a plain
// frame.
void DrawBox(DeviceContext& context, bool sunken) {
  context.FillRect({1, 1, 15, 15}, sunken ? kLight : kInk);
  if (sunken) {
    // Each rectangle covers most of the one before, so the order matters. What stays visible is a
    // light edge at the right and bottom, and a grey and a dark one at the left and top.
    context.FillRect({1, 1, 14, 14}, kShade);
    context.FillRect({2, 2, 14, 14}, kInk);
    context.FillRect({3, 3, 14, 14}, kPaper);
  } else {
    context.FillRect({2, 2, 14, 14}, kPaper);
  }
}

void DrawDisc(DeviceContext& context, double radius, Color color) {
  context.SetPen({0});
  context.Arc(8, 8, radius, radius, 0, 360);
  context.FillPath(color);
  context.EndPath();
}

void DrawRadio(DeviceContext& context, bool checked) {
  // Discs of falling radius leave rings one pixel wide, so the largest must come first.
  DrawDisc(context, 7, kShade);
  DrawDisc(context, 6, kInk);
  DrawDisc(context, 5, kPaper);
  if (checked) DrawDisc(context, 2.5, kInk);
}

// The arrow points down when the tip has the larger y, as with 5 and 11, and up when the two are
// swapped.
void DrawArrow(DeviceContext& context, double base, double tip) {
  context.SetPen({0});
  context.MoveTo(3, base);
  context.LineTo(13, base);
  context.LineTo(8, tip);
  context.FillPath(kInk);
  context.EndPath();
}

void Draw(DeviceContext& context, ZRSystemImage image) {
  switch (image) {
    case zrsiChecked:
    // The box comes first, because its paper would cover the mark.
    case zrsi3DChecked: DrawBox(context, image == zrsi3DChecked); return DrawCheck(context, kInk);
    case zrsiUnchecked:
    case zrsi3DUnchecked: return DrawBox(context, image == zrsi3DUnchecked);
    case zrsiAffirm: return DrawCheck(context, kGreen);
    case zrsiNegative:
      DrawStrokes(context, {{4, 4}, {12, 12}}, 2, kRed);
      return DrawStrokes(context, {{4, 12}, {12, 4}}, 2, kRed);
    case zrsiArrowDown: return DrawArrow(context, 5, 11);
    case zrsiArrowUp: return DrawArrow(context, 11, 5);
    case zrsiRadio3DChecked:
    case zrsiRadio3DUnchecked: return DrawRadio(context, image == zrsiRadio3DChecked);
  }
}

}  // namespace

const platform::Picture* GetSystemImage(ZRSystemImage image) {
  // A picture keeps its decoded pixels, so each thread needs its own.
  thread_local std::map<ZRSystemImage, std::shared_ptr<const platform::Picture>> pictures;
  // This relies on the order of the enumeration: numbers between these two must have a case in
  // Draw, or they would give a blank picture.
  if (image < zrsiRadio3DUnchecked || image > zrsiChecked) return nullptr;
  // The entry is empty until the picture is finished, so if drawing throws, the next call tries
  // again.
  auto& picture = pictures[image];  // It is shared, so that a document knows it again.
  if (picture) return picture.get();

  platform::Bitmap bitmap(kSize, kSize);
  DeviceContext context(bitmap);
  Draw(context, image);
  picture = std::make_shared<platform::Picture>(EncodeImage(bitmap, platform::ImageFormat::Png));
  return picture.get();
}

}  // namespace ZRReuse
