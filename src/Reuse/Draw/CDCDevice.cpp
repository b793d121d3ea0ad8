/*
 * Paints text lines and pictures on a device context by way of its transform and its clip.
 * UpdateView and SetClip rebuild these from the page's own values each time, so that changes of
 * the view never add up. DrawLayoutLine turns the transform further for an underline and then puts
 * it back.
 */
#include "Reuse/Draw/CDCDevice.h"

#include <cmath>

#include "platform/imaging/picture.h"

namespace ZRReuse {
CDCDevice::CDCDevice(platform::DeviceContext& context)
    : CPaintDevice(context),
      context_(context),
      page_(context.GetTransform()),
      pageClip_(context.Clip()) {
  // After this the pen is set only on a change, so lines drawn before the first PushPen depend on
  // this call.
  UsePen();
}

CDCDevice::~CDCDevice() {
  context_.SetTransform(page_);
  context_.SetClip(pageClip_);
}

void CDCDevice::UpdateView() {
  // Scaling comes before the offset: with a factor of 6, an offset of 5 and x = 60, the point lies
  // at 60 / 6 + 5 = 15 before the page's transform.
  const double scale = ScaleFactor ? 1.0 / ScaleFactor : 1.0;
  context_.SetTransform(platform::Transform::Scale(scale, scale)
                            .Then(platform::Transform::Translation(ViewOffset.x, ViewOffset.y))
                            .Then(page_));
}

void CDCDevice::DrawLayoutLine(const CTextLine& line) {
  const Font* font = CurrentFont();
  const platform::GlyphLine glyphs(font, line.Text, line.Width, line.WidthRatio);
  context_.DrawGlyphs(glyphs, line.X, line.Y, line.Angle, TextColor());

  const auto& [underline, strikethrough] =
      std::pair(font->Description().underline, font->Description().strikethrough);
  if (!underline && !strikethrough) return;
  // FillRect takes no angle, so the space itself is turned. At a font height of 20 the underline
  // fills row 19, the strikethrough row 10.
  const platform::Transform present = context_.GetTransform();
  context_.SetTransform(platform::Transform::Rotation(line.Angle)
                            .Then(platform::Transform::Translation(line.X, line.Y))
                            .Then(present));
  const auto width = static_cast<std::int32_t>(std::lround(line.Width));
  const std::int32_t bottom = font->Height(), middle = font->Height() / 2;
  if (underline) FillRect({0, bottom - 1, width, bottom}, TextColor());
  if (strikethrough) FillRect({0, middle, width, middle + 1}, TextColor());
  context_.SetTransform(present);
}

void CDCDevice::PaintPicture(const platform::Picture& picture,
                             const platform::PictureChange& change, const Rect& place,
                             platform::Blend blend) {
  const platform::Transform& transform = context_.GetTransform();
  const Rect pixels = transform.Of(place);
  // Only an upright picture has a pixel size to ask for; a turned one is handed over with its own
  // pixels.
  if (transform.xy != 0 || transform.yx != 0) {
    context_.DrawBitmap(*picture.Pixels(change), place, blend);
  } else if (!pixels.ShrunkBy(-1).IntersectedWith(context_.Clip()).IsEmpty()) {
    context_.DrawBitmap(*picture.PixelsFor({pixels.Width(), pixels.Height()}, change), place,
                        blend);
  }
}

void CDCDevice::SetClip(const Rect* clip) {
  context_.SetClip(clip ? page_.Of(*clip).IntersectedWith(pageClip_) : pageClip_);
}

}  // namespace ZRReuse
