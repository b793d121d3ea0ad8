/*
 * Draws in two ways on one bitmap: straight fills, inversions and glyphs are written into its
 * rows, while paths, lines, pictures and turned rectangles go through a cairo context on the same
 * memory. Each run of direct writes stands between a flush and a mark_dirty, so that both ways see
 * the same pixels. Points are transformed before cairo gets them, and its own matrix is changed
 * only for the length of an arc or a picture. The path collects points until EndPath, and they are
 * placed for the pen and transform of that moment, so both must be set first.
 */
#include "platform/graphics/device_context.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/graphics/cairo_drawing.h"
#include "platform/graphics/glyph_masks.h"

namespace platform {
namespace {

constexpr double kLargestKeptEm = 400;  // Glyphs with more pixels to the em are not kept.

// Halves go up, below zero too: 2.5 gives 3 and -1.5 gives -1. The clamp keeps huge values within
// the range of the cast.
std::int32_t Nearest(double value) {
  return static_cast<std::int32_t>(std::floor(std::clamp(value, -1e9, 1e9) + 0.5));
}

// Mixes two of the four channels at a time. Both pixels are opaque or multiplied by their alpha.
std::uint32_t Mix(std::uint32_t below, std::uint32_t above, std::uint32_t coverage) {
  // Coverage runs from 0 to 255, so the two weights add up to 255.
  const std::uint32_t rest = 255 - coverage;
  const auto channels = [&](std::uint32_t a, std::uint32_t b) {
    // Each channel has 16 bits to itself. At most 255 * 255 + 128 = 65153 lands there, so nothing
    // carries into its neighbour.
    const std::uint32_t sum = (a & 0xFF00FF) * rest + (b & 0xFF00FF) * coverage + 0x800080;
    // This divides by 255 with rounding, but without a division. White over black at coverage 128
    // gives 32640 + 128 = 32768, then (32768 + 128) >> 8 = 128.
    return (sum + (sum >> 8 & 0xFF00FF)) >> 8 & 0xFF00FF;
  };
  return channels(below, above) | channels(below >> 8, above >> 8) << 8;
}

// Cairo has one path, which clips and pictures use up. An unfinished one is put aside until the end
// of the scope.
class PathAside {
 public:
  // The copy has to be made before the path is emptied, which the initializers ensure.
  explicit PathAside(cairo_t* cairo) : cairo_(cairo), path_(cairo_copy_path(cairo)) {
    cairo_new_path(cairo);
  }
  PathAside(const PathAside&) = delete;
  PathAside& operator=(const PathAside&) = delete;
  // Appending joins the kept path to whatever is there, so the scope must leave the path empty. It
  // must also leave the matrix as it was, since the copy is in cairo's user coordinates.
  ~PathAside() {
    cairo_append_path(cairo_, path_);
    cairo_path_destroy(path_);
  }

 private:
  cairo_t* cairo_;
  cairo_path_t* path_;
};

}  // namespace

// As y counts downwards, the sine is negative in yx. A turn by 90 degrees gives xx = 0, yx = -1,
// xy = 1, yy = 0 and takes (1, 0) to (0, -1), which is upwards.
Transform Transform::Rotation(double degrees) {
  const double sine = std::sin(Radians(degrees)), cosine = std::cos(Radians(degrees));
  // Quarter turns keep exact zeros, by which edges are known to be straight.
  const auto clean = [](double value) { return std::abs(value) < 1e-12 ? 0.0 : value; };
  return {clean(cosine), clean(-sine), clean(sine), clean(cosine), 0, 0};
}

// This transform acts first and next acts on its result. Scaling by 2 and then moving by 10 takes
// 3 to 16; the other order would give 26.
Transform Transform::Then(const Transform& next) const {
  return {next.xx * xx + next.xy * yx,           next.yx * xx + next.yy * yx,
          next.xx * xy + next.xy * yy,           next.yx * xy + next.yy * yy,
          next.xx * x0 + next.xy * y0 + next.x0, next.yx * x0 + next.yy * y0 + next.y0};
}

RealPoint Transform::Of(double x, double y) const {
  return {xx * x + xy * y + x0, yx * x + yy * y + y0};
}

// Two opposite corners are enough only for a straight transform; min and max put them in order
// again after a quarter turn or a mirroring. Edges are rounded, not sizes: at scale 1.5 the cells
// 0..1 and 1..2 become 0..2 and 2..3, which still touch. A small rectangle can lose its whole
// width.
Rect Transform::Of(const Rect& rect) const {
  const RealPoint a = Of(rect.left, rect.top), b = Of(rect.right, rect.bottom);
  return {Nearest(std::min(a.x, b.x)), Nearest(std::min(a.y, b.y)), Nearest(std::max(a.x, b.x)),
          Nearest(std::max(a.y, b.y))};
}

// The comparison with zero is exact, which is why Rotation replaces tiny remainders by 0.
bool Transform::IsStraight() const { return (yx == 0 && xy == 0) || (xx == 0 && yy == 0); }

DeviceContext::DeviceContext(Bitmap& target) : target_(target) {
  if (std::max(target.Width(), target.Height()) > Bitmap::kLongestSide) throw std::bad_alloc();
  cairo_.reset(cairo_create(SurfaceOf(target).get()));
  // A figure inside another leaves a hole, whichever way the two run.
  cairo_set_fill_rule(cairo_.get(), CAIRO_FILL_RULE_EVEN_ODD);
  // The clip starts as an empty rectangle, which would let nothing be drawn.
  SetClip(std::nullopt);
}

// The clip never reaches beyond the bitmap. The loops that write pixels rely on this, as they
// check no other bounds.
void DeviceContext::SetClip(const std::optional<Rect>& clip) {
  const Rect whole{0, 0, target_.Width(), target_.Height()};
  clip_ = clip ? clip->IntersectedWith(whole) : whole;
  clipChanged_ = true;
}

// Fills and texts clip by themselves; cairo learns of a clip when it has something to draw.
void DeviceContext::ApplyClip() {
  if (!clipChanged_) return;
  clipChanged_ = false;
  // cairo_clip uses up the current path, and a caller may be about to fill or stroke one.
  const PathAside aside(cairo_.get());
  // A new clip would only narrow the old one, so that one has to go first.
  cairo_reset_clip(cairo_.get());
  cairo_rectangle(cairo_.get(), clip_.left, clip_.top, clip_.Width(), clip_.Height());
  cairo_clip(cairo_.get());
}

// The root of the determinant is the mean scale of both directions: 2 across and 8 down give 4.
// Turning doesn't change it.
double DeviceContext::PixelScale() const {
  return std::sqrt(std::abs(transform_.xx * transform_.yy - transform_.xy * transform_.yx));
}

// Takes pixels of the bitmap, not layout pixels. A rectangle outside the clip becomes empty, and
// the loop doesn't run.
void DeviceContext::FillPixels(const Rect& device, Color color) {
  const Rect visible = device.IntersectedWith(clip_);
  const std::uint32_t pixel = OpaquePixel(color);
  // Cairo must finish its pending drawing before the memory is touched directly, and be told
  // afterwards that it changed.
  cairo_surface_flush(cairo_get_target(cairo_.get()));
  for (std::int32_t y = visible.top; y < visible.bottom; ++y)
    std::fill_n(target_.Row(y) + visible.left, visible.Width(), pixel);
  cairo_surface_mark_dirty(cairo_get_target(cairo_.get()));
}

void DeviceContext::InvertRect(const Rect& rect) {
  const Rect visible = transform_.Of(rect).IntersectedWith(clip_);
  cairo_surface_flush(cairo_get_target(cairo_.get()));
  for (std::int32_t y = visible.top; y < visible.bottom; ++y) {
    // The top eight bits stay as they are, and inverting the same pixels again restores them.
    for (std::int32_t x = visible.left; x < visible.right; ++x) target_.Row(y)[x] ^= 0xFFFFFF;
  }
  cairo_surface_mark_dirty(cairo_get_target(cairo_.get()));
}

void DeviceContext::FillCorners(const Rect& rect, Color color) {
  const PathAside aside(cairo_.get());
  const std::int32_t corners[][2] = {{rect.left, rect.top},
                                     {rect.right, rect.top},
                                     {rect.right, rect.bottom},
                                     {rect.left, rect.bottom}};
  // The path is empty here, so the first line_to only sets the starting point. The corners are not
  // rounded, and filling closes the figure.
  for (const auto& [x, y] : corners) {
    const RealPoint corner = transform_.Of(x, y);
    cairo_line_to(cairo_.get(), corner.x, corner.y);
  }
  FillPath(color);
  // FillPath keeps the path, so it is emptied here before the one put aside comes back.
  EndPath();
}

void DeviceContext::FillRect(const Rect& rect, Color color) {
  if (rect.IsEmpty()) return;
  if (!transform_.IsStraight()) return FillCorners(rect, color);
  Rect device = transform_.Of(rect);
  // At scale 0.1 the edges 12 and 14 both round to 1; the rectangle then still gets the pixel
  // 1..2.
  device.right = std::max(device.right, device.left + 1);
  device.bottom = std::max(device.bottom, device.top + 1);
  FillPixels(device, color);
}

void DeviceContext::FillSide(const Rect& rect, Side side, double thickness, Color color) {
  // The strip has the opposite corners a and b, of which a lies on the rectangle's own edge.
  const bool vertical = side == Side::Left || side == Side::Right;
  const double inward = side == Side::Left || side == Side::Top ? thickness : -thickness;
  const double x = side == Side::Right ? rect.right : rect.left;
  const double y = side == Side::Bottom ? rect.bottom : rect.top;
  RealPoint a = transform_.Of(x, y);
  RealPoint b =
      vertical ? transform_.Of(x + inward, rect.bottom) : transform_.Of(rect.right, y + inward);
  if (!transform_.IsStraight()) {
    const Rect strip{Nearest(std::min(x, vertical ? x + inward : x)),
                     Nearest(std::min(y, vertical ? y : y + inward)),
                     Nearest(vertical ? std::max(x, x + inward) : rect.right),
                     Nearest(vertical ? rect.bottom : std::max(y, y + inward))};
    return FillCorners(strip, color);
  }
  // A quarter turn swaps the axes, so the thickness of a left or right side then runs along y.
  const bool acrossX = vertical == (transform_.xy == 0);
  const std::int32_t pixels = LinePixels(thickness);
  double& from = acrossX ? a.x : a.y;
  double& to = acrossX ? b.x : b.y;
  // The outer edge is rounded first, as in FillRect, and whole pixels are counted from there. A
  // left side at 10 with thickness 1 and scale 1.5 starts at 15 and is 2 pixels wide, 15..17.
  from = Nearest(from);
  to = to < from ? from - pixels : from + pixels;
  FillPixels({Nearest(std::min(a.x, b.x)), Nearest(std::min(a.y, b.y)), Nearest(std::max(a.x, b.x)),
              Nearest(std::max(a.y, b.y))},
             color);
}

std::int32_t DeviceContext::LinePixels(double width) const {
  return std::max(Nearest(width * PixelScale()), 1);
}

// Rounds the line's edge rather than its middle. With 3 pixels of width, 10.2 becomes Nearest(8.7)
// + 1.5 = 10.5, and the line covers 9..12 exactly. Under a slanted transform the point stays
// unrounded.
RealPoint DeviceContext::Placed(double x, double y) const {
  const double shift = pen_.Shift();
  const RealPoint point = transform_.Of(x + shift, y + shift);
  if (!transform_.IsStraight()) return point;
  const double half = pen_.width > 0 ? LinePixels(pen_.width) / 2.0 : 0;
  return {Nearest(point.x - half) + half, Nearest(point.y - half) + half};
}

void DeviceContext::BeginFigure() { cairo_new_sub_path(cairo_.get()); }

void DeviceContext::MoveTo(double x, double y) {
  const RealPoint point = Placed(x, y);
  cairo_move_to(cairo_.get(), point.x, point.y);
}

void DeviceContext::LineTo(double x, double y) {
  const RealPoint point = Placed(x, y);
  cairo_line_to(cairo_.get(), point.x, point.y);
}

void DeviceContext::CurveTo(double x1, double y1, double x2, double y2, double x3, double y3) {
  const RealPoint a = Placed(x1, y1), b = Placed(x2, y2), end = Placed(x3, y3);
  cairo_curve_to(cairo_.get(), a.x, a.y, b.x, b.y, end.x, end.y);
}

void DeviceContext::Arc(double centerX, double centerY, double radiusX, double radiusY,
                        double start, double sweep) {
  // A radius of 0 would give a matrix without an inverse, which puts the cairo context into a
  // lasting error state. Written this way, the test turns NaN away as well.
  if (!(radiusX > 0) || !(radiusY > 0)) return;
  const double shift = pen_.Shift();
  const RealPoint center = transform_.Of(centerX + shift, centerY + shift);
  cairo_save(cairo_.get());
  const cairo_matrix_t turn{transform_.xx, transform_.yx, transform_.xy,
                            transform_.yy, center.x,      center.y};
  cairo_set_matrix(cairo_.get(), &turn);
  cairo_scale(cairo_.get(), radiusX, radiusY);
  // Cairo's angles grow clockwise on the screen, so angles and direction are both reversed: start
  // 0 and sweep 90 run from 0 to -90 degrees, from the right to the top. Direction and angles must
  // agree, or cairo adds whole turns.
  const auto arc = sweep > 0 ? &cairo_arc_negative : &cairo_arc;
  arc(cairo_.get(), 0, 0, 1, Radians(-start), Radians(-start - sweep));
  // The path is no part of the saved state, so the arc stays. Only the matrix goes back, which
  // keeps later strokes from being stretched.
  cairo_restore(cairo_.get());
}

void DeviceContext::ClosePath() { cairo_close_path(cairo_.get()); }

void DeviceContext::FillPath(Color color) {
  ApplyClip();
  SetSourceColor(cairo_.get(), color);
  cairo_fill_preserve(cairo_.get());
}

void DeviceContext::StrokePath() {
  if (!(pen_.width > 0)) return;
  ApplyClip();
  const double width = LinePixels(pen_.width);
  std::vector<double> dashes(pen_.dashes.begin(), pen_.dashes.end());
  // Dashes follow the rounded width: a pen of 1 at scale 2 draws 2 pixels, and lengths of 3 and 1
  // become 6 and 2.
  for (double& length : dashes) length *= width;
  SetSourceColor(cairo_.get(), pen_.color);
  cairo_set_line_width(cairo_.get(), width);
  // This is called for an empty list too, as cairo would otherwise keep the dashes of an earlier
  // pen.
  cairo_set_dash(cairo_.get(), dashes.data(), static_cast<int>(dashes.size()), 0);
  cairo_stroke_preserve(cairo_.get());
}

void DeviceContext::EndPath() { cairo_new_path(cairo_.get()); }

// The line joins the current path, which is then stroked and emptied, so an unfinished path must
// be ended before the call.
void DeviceContext::DrawLine(double x1, double y1, double x2, double y2) {
  if (!(pen_.width > 0)) return;
  RealPoint start = Placed(x1, y1), end = Placed(x2, y2);
  // Just one pair of coordinates may be equal, which rules out slanted lines and single points. A
  // line from 2 to 5 at scale 1 covers the pixels 2, 3 and 4, and the next can start at 5.
  if (transform_.IsStraight() && (x1 == x2) != (y1 == y2)) {
    // The ends of a level or upright line lie on the edges of pixels.
    const RealPoint a = transform_.Of(x1, y1), b = transform_.Of(x2, y2);
    const bool alongX = std::abs(a.x - b.x) > std::abs(a.y - b.y);
    (alongX ? start.x : start.y) = Nearest(alongX ? a.x : a.y);
    (alongX ? end.x : end.y) = Nearest(alongX ? b.x : b.y);
  }
  cairo_move_to(cairo_.get(), start.x, start.y);
  cairo_line_to(cairo_.get(), end.x, end.y);
  StrokePath();
  EndPath();
}

// The position is the pixel of the glyph's origin, to which the mask's own offset is added.
// DrawGlyphs does the flushing around all calls.
void DeviceContext::BlendMask(const GlyphMask& mask, std::int32_t x, std::int32_t y,
                              std::uint32_t pixel) {
  const Rect place{x + mask.left, y + mask.top, x + mask.left + mask.width,
                   y + mask.top + mask.height};
  const Rect visible = place.IntersectedWith(clip_);
  for (std::int32_t row = visible.top; row < visible.bottom; ++row) {
    const std::uint8_t* coverage = mask.coverage.data() + (visible.left - place.left) +
                                   std::ptrdiff_t(row - place.top) * mask.width;
    std::uint32_t* pixels = target_.Row(row) + visible.left;
    for (std::int32_t column = 0; column < visible.Width(); ++column)
      if (coverage[column]) pixels[column] = Mix(pixels[column], pixel, coverage[column]);
  }
}

void DeviceContext::DrawGlyphs(const GlyphLine& line, double x, double y, double angle,
                               Color color) {
  // The line is turned about its own top left, then moved to (x, y), and only then taken to the
  // bitmap.
  const Transform toPixels =
      Transform::Rotation(angle).Then(Transform::Translation(x, y)).Then(transform_);
  const double em = line.font->EmPixels(), wideEm = em * line.widthRatio;
  const GlyphMatrix matrix{
      static_cast<float>(toPixels.xx * wideEm), static_cast<float>(toPixels.yx * wideEm),
      static_cast<float>(toPixels.xy * em), static_cast<float>(toPixels.yy * em)};
  const double baseline = line.font->Ascent();
  const std::uint32_t pixel = OpaquePixel(color);
  const double size = std::max(em, wideEm) * PixelScale();
  const double reach = 4 * size;  // No glyph reaches further from its origin.

  cairo_surface_flush(cairo_get_target(cairo_.get()));
  for (const PlacedGlyph& placed : line.glyphs) {
    // Glyphs stand on the baseline, which lies the ascent below the line's top.
    const double glyphX = toPixels.xx * placed.x + toPixels.xy * baseline + toPixels.x0;
    const double glyphY = toPixels.yx * placed.x + toPixels.yy * baseline + toPixels.y0;
    const bool isNear = glyphX > clip_.left - reach && glyphX < clip_.right + reach &&
                        glyphY > clip_.top - reach && glyphY < clip_.bottom + reach;
    if (!isNear) continue;
    if (size > kLargestKeptEm) {
      // The origin falls on a whole pixel here, and the clip is moved to count from it, so only
      // the visible part is rendered.
      const std::int32_t left = Nearest(glyphX), top = Nearest(glyphY);
      BlendMask(PartOfMask(*placed.glyph, matrix, clip_.MovedBy(-left, -top)), left, top, pixel);
      continue;
    }
    // Upright lines stand on whole pixels, so that all their letters have sharp feet.
    const std::int32_t stepsX = Nearest(glyphX * kGlyphSteps);
    const std::int32_t stepsY =
        toPixels.yx == 0 ? Nearest(glyphY) * kGlyphSteps : Nearest(glyphY * kGlyphSteps);
    // The steps are a power of two, so the mask gives a remainder of 0 to 3 below zero too: -0.3
    // becomes -1 step, which is pixel -1 and step 3.
    const int stepX = stepsX & (kGlyphSteps - 1), stepY = stepsY & (kGlyphSteps - 1);
    BlendMask(MaskOf(*placed.glyph, matrix, stepX, stepY), (stepsX - stepX) / kGlyphSteps,
              (stepsY - stepY) / kGlyphSteps, pixel);
  }
  cairo_surface_mark_dirty(cairo_get_target(cairo_.get()));
}

void DeviceContext::DrawBitmap(const Bitmap& bitmap, const Rect& rect, Blend blend) {
  if (bitmap.IsEmpty() || rect.IsEmpty()) return;
  Transform toPixels = Transform::Scale(double(rect.Width()) / bitmap.Width(),
                                        double(rect.Height()) / bitmap.Height())
                           .Then(Transform::Translation(rect.left, rect.top))
                           .Then(transform_);
  // Without turn or mirroring, the picture is fitted to the rounded rectangle, at least one pixel
  // each way, so that it lines up with fills.
  if (transform_.yx == 0 && transform_.xy == 0 && transform_.xx > 0 && transform_.yy > 0) {
    const Rect device = transform_.Of(rect);
    toPixels = {double(std::max(device.Width(), 1)) / bitmap.Width(),
                0,
                0,
                double(std::max(device.Height(), 1)) / bitmap.Height(),
                double(device.left),
                double(device.top)};
  }
  // This must come before cairo_save: the restore would bring back the old clip, while
  // clipChanged_ already says that the new one is in place.
  ApplyClip();
  cairo_t* cairo = cairo_.get();
  const PathAside aside(cairo);
  cairo_save(cairo);
  const cairo_matrix_t matrix{toPixels.xx, toPixels.yx, toPixels.xy,
                              toPixels.yy, toPixels.x0, toPixels.y0};
  cairo_set_matrix(cairo, &matrix);
  // Cairo ties the source to the matrix in force at this call, so the matrix is set before.
  cairo_set_source_surface(cairo, SurfaceOf(bitmap).get(), 0, 0);
  // Without padding, smooth scaling would mix the border with transparent pixels and leave pale
  // edges.
  cairo_pattern_set_extend(cairo_get_source(cairo), CAIRO_EXTEND_PAD);
  cairo_set_operator(cairo,
                     blend == Blend::Multiply ? CAIRO_OPERATOR_MULTIPLY : CAIRO_OPERATOR_OVER);
  cairo_rectangle(cairo, 0, 0, bitmap.Width(), bitmap.Height());
  cairo_fill(cairo);
  cairo_restore(cairo);
}

}  // namespace platform
