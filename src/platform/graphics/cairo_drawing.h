// Bitmaps and colours as cairo takes them.
#pragma once

#include <cairo.h>

#include <memory>

#include "platform/graphics/bitmap.h"
#include "platform/graphics/canvas.h"

namespace platform {

// Makes a surface over the bitmap's own pixels, which must live as long as cairo uses them.
inline auto SurfaceOf(const Bitmap& bitmap) {
  auto* const pixels = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(bitmap.Row(0)));
  return std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>(
      cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_ARGB32, bitmap.Width(),
                                          bitmap.Height(), bitmap.Width() * 4),
      cairo_surface_destroy);
}

inline std::uint32_t OpaquePixel(Color color) {
  return 0xFF000000 | (color & 0xFF) << 16 | (color & 0xFF00) | (color >> 16 & 0xFF);
}

inline void SetSourceColor(cairo_t* cairo, Color color) {
  cairo_set_source_rgb(cairo, (color & 0xFF) / 255.0, (color >> 8 & 0xFF) / 255.0,
                       (color >> 16 & 0xFF) / 255.0);
}

}  // namespace platform
