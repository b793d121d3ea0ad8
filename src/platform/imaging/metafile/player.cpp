#include "platform/imaging/metafile/player.h"

#include <algorithm>
#include <cmath>
#include <new>
#include <utility>

#include "platform/graphics/cairo_drawing.h"

namespace platform::metafile {
namespace {

// Work is counted in about nanoseconds.
constexpr double kBudget = 3e9;
constexpr double kWorkPerRecord = 500, kWorkPerByte = 20, kWorkPerNode = 1000;
constexpr double kWorkPerEdgePixel = 40, kWorkPerLinePixel = 200, kWorkPerCrossing = 100;
constexpr double kWorkPerClipHole = 20e3;
constexpr double kWorkPerDecodedPixel = 60, kWorkPerPatternPixel = 10;

constexpr std::size_t kMostSaves = 1024, kMostTools = 65536, kMostNodes = 1 << 20;
constexpr double kFarthest = 1e5;  // Coordinates are bounded at so many pixels.

// The bitmap is finer than the screen, so that the picture prints sharply.
// The two limits are those of the longer side.
constexpr double kFineness = 4, kFewestPixels = 1024, kMostPixels = 2400;

constexpr std::uint32_t kNoTrace = 11;

// The test is written so that what is not a number is bounded too.
double Bounded(double value) {
  return value > -kFarthest ? std::min(value, kFarthest) : -kFarthest;
}

std::span<const double> DashesOf(const LinePen& pen) {
  static const std::vector<double> dashes[] = {
      {}, {3, 1}, {1, 1}, {3, 1, 1, 1}, {3, 1, 1, 1, 1, 1}};
  const std::uint32_t style = pen.style & 15;
  return dashes[style < std::size(dashes) ? style : 0];
}

Bitmap HatchOf(const Brush& brush, std::uint32_t background) {
  Bitmap tile(8, 8, background);
  const std::uint32_t kind = brush.hatch, pixel = OpaquePixel(brush.color);
  for (int i = 0; i < 8; ++i) {
    if (kind == 0 || kind == 4) tile.Row(3)[i] = pixel;
    if (kind == 1 || kind == 4) tile.Row(i)[3] = pixel;
    if (kind == 2 || kind == 5) tile.Row(i)[i] = pixel;
    if (kind == 3 || kind == 5) tile.Row(i)[7 - i] = pixel;
  }
  return tile;
}

}  // namespace

Player::Player(const Box& frame, RealPoint size) : budget_(kBudget) {
  const double longer = std::max(size.x, size.y);
  if (!(size.x > 0 && size.y > 0 && longer <= Bitmap::kLongestSide)) throw std::bad_alloc();
  const RealPoint whole{std::max(std::round(size.x), 1.0), std::max(std::round(size.y), 1.0)};
  const double pixels = std::clamp(longer * kFineness, kFewestPixels, kMostPixels);
  const double scale = pixels / std::max(whole.x, whole.y);
  bitmap_ = Bitmap(static_cast<std::int32_t>(std::max(std::round(whole.x * scale), 1.0)),
                   static_cast<std::int32_t>(std::max(std::round(whole.y * scale), 1.0)));
  bitmap_.DotsPerInch = kLayoutDpi * scale;
  hairline_ = pixels / 500;
  devicePerInch_ = {frame.Width() / size.x * kLayoutDpi, frame.Height() / size.y * kLayoutDpi};
  deviceToPixels_ = Transform::Translation(-frame.from.x, -frame.from.y)
                        .Then(Transform::Scale(bitmap_.Width() / frame.Width(),
                                               bitmap_.Height() / frame.Height()));
  cairo_.reset(cairo_create(SurfaceOf(bitmap_).get()));
}

bool Player::Spend(double work) { return (budget_ -= work) > 0; }

bool Player::MayPlay(const Record& record) {
  return Spend(kWorkPerRecord + kWorkPerByte * double(record.Size()));
}

Bitmap Player::Finish() {
  cairo_.reset();
  return std::move(bitmap_);
}

// --- state -----------------------------------------------------------------------------------

Transform Player::PageToDevice() const {
  // These belong to the modes 2 to 6.
  constexpr double kUnitsPerInch[] = {254, 2540, 100, 1000, 1440};
  RealPoint scale{1, 1};
  if (state.mapMode > State::Pixels && state.mapMode < State::Isotropic) {
    const double units = kUnitsPerInch[state.mapMode - 2];
    scale = {devicePerInch_.x / units, -devicePerInch_.y / units};
  } else if (state.mapMode != State::Pixels && state.windowExtent.x && state.windowExtent.y) {
    scale = {state.viewportExtent.x / state.windowExtent.x,
             state.viewportExtent.y / state.windowExtent.y};
  }
  if (state.mapMode == State::Isotropic) {
    const double smaller = std::min(std::abs(scale.x), std::abs(scale.y));
    scale = {std::copysign(smaller, scale.x), std::copysign(smaller, scale.y)};
  }
  return Transform::Translation(-state.windowOrigin.x, -state.windowOrigin.y)
      .Then({scale.x, 0, 0, scale.y, state.viewportOrigin.x, state.viewportOrigin.y});
}

Transform Player::ToPixels() const {
  return state.world.Then(PageToDevice()).Then(deviceToPixels_);
}

bool Player::Save() {
  if (saved_.size() == kMostSaves || !Spend(state.clipWork)) return false;
  saved_.push_back(state);
  cairo_save(cairo_.get());  // cairo keeps the clip.
  return true;
}

void Player::Restore(std::int32_t level) {
  const std::int64_t depth = std::int64_t{level} + (level < 0 ? std::ssize(saved_) : -1);
  for (; depth >= 0 && std::ssize(saved_) > depth; saved_.pop_back()) {
    state = std::move(saved_.back());
    cairo_restore(cairo_.get());
  }
}

void Player::Create(std::uint32_t number, Tool tool) {
  if (number < kMostTools) tools_[number] = std::move(tool);
}

void Player::Select(std::uint32_t number) {
  if (const auto found = tools_.find(number); found != tools_.end()) Use(found->second);
}

void Player::Use(const Tool& tool) {
  if (const auto* pen = std::get_if<LinePen>(&tool)) state.pen = *pen;
  if (const auto* brush = std::get_if<Brush>(&tool)) state.brush = *brush;
  if (const auto* font = std::get_if<TextFont>(&tool)) state.font = *font;
}

Brush Player::PatternBrush(const PackedBitmap& bitmap) {
  Bitmap tile = Decode(bitmap);
  if (tile.IsEmpty()) return {Brush::None};
  return {.tile = std::make_shared<Bitmap>(std::move(tile))};
}

// --- shapes ----------------------------------------------------------------------------------

void Player::Draw(const Path& shape, Paint paint) {
  if (inPath_) {
    if (path_.nodes.size() < kMostNodes) path_.Add(shape, ToPixels());
    return;
  }
  path_ = Placed(shape);
  PaintPath(paint);
}

void Player::MoveTo(RealPoint point) {
  state.position = point;
  if (inPath_) Draw(Path().Move(point), Paint::Stroke);
}

void Player::DrawFromPosition(const Path& shape) {
  Path rest = shape;
  if (inPath_ && !path_.nodes.empty() && path_.nodes.back().step != Step::Close)
    rest.nodes.erase(rest.nodes.begin());  // The figure goes on.
  Draw(rest, Paint::Stroke);
  state.position = shape.nodes.back().point;
}

Path Player::ArcOf(const Box& box, RealPoint start, RealPoint end, ArcKind kind) const {
  const Transform page = PageToDevice();  // The direction is meant as it is seen.
  return Arc(box, start, end, kind, state.clockwise != (page.xx * page.yy < 0));
}

void Player::DrawArc(const Box& box, RealPoint start, RealPoint end, ArcKind kind) {
  Draw(ArcOf(box, start, end, kind), kind == ArcKind::Open ? Paint::Stroke : Paint::Both);
}

void Player::BeginPath() {
  path_ = {};
  inPath_ = true;
}

void Player::PaintPath(Paint paint) {
  const Path path = std::exchange(path_, {});
  if (state.mixMode == kNoTrace) return;
  if (paint != Paint::Stroke) Fill(path, state.brush);
  if (paint != Paint::Fill) Stroke(path);
}

// Gives cairo the path if the budget pays for painting it: for its area, for its edges, and for
// how often they may cross each other.
bool Player::Trace(const Path& path, double lineWidth, double workPerPixel) {
  cairo_t* const cairo = cairo_.get();
  cairo_new_path(cairo);
  if (!Spend(kWorkPerNode * double(path.nodes.size()))) return false;
  RealPoint before[2] = {};
  double length = 0, rise = 0;
  for (const auto& [step, point] : path.nodes) {
    const double x = Bounded(point.x), y = Bounded(point.y);
    switch (step) {
      case Step::Move: cairo_move_to(cairo, x, y); break;
      case Step::Line: cairo_line_to(cairo, x, y); break;
      case Step::Control: break;
      case Step::Curve:
        cairo_curve_to(cairo, before[0].x, before[0].y, before[1].x, before[1].y, x, y);
        break;
      case Step::Close: cairo_close_path(cairo); break;
    }
    if (step != Step::Move) {
      length += std::abs(x - before[1].x);
      rise += std::abs(y - before[1].y) + 4 * lineWidth;
    }
    before[0] = std::exchange(before[1], {x, y});
  }
  double left, top, right, bottom;
  cairo_path_extents(cairo, &left, &top, &right, &bottom);
  const double width = std::min<double>(right - left + lineWidth + 1, bitmap_.Width());
  const double height = std::min<double>(bottom - top + lineWidth + 1, bitmap_.Height());
  const double crossings = double(path.nodes.size()) * rise / height;
  const double perEdgePixel = lineWidth > 0               ? kWorkPerLinePixel
                              : path.IsUprightRectangle() ? 0
                                                          : kWorkPerEdgePixel;
  return Spend(width * height * workPerPixel + (length + rise) * perEdgePixel +
               crossings * kWorkPerCrossing + state.clipWork);
}

cairo_fill_rule_t Player::FillRule() const {
  return state.fillMode == 2 ? CAIRO_FILL_RULE_WINDING : CAIRO_FILL_RULE_EVEN_ODD;
}

void Player::SetPattern(const Bitmap& bitmap, const cairo_matrix_t& fromPixels,
                        cairo_extend_t extend) {
  cairo_set_source_surface(cairo_.get(), SurfaceOf(bitmap).get(), 0, 0);
  cairo_pattern_t* const pattern = cairo_get_source(cairo_.get());
  cairo_pattern_set_matrix(pattern, &fromPixels);
  cairo_pattern_set_extend(pattern, extend);
  cairo_pattern_set_filter(pattern, CAIRO_FILTER_BILINEAR);
}

// A filling has no soft edges: shades are made of strips, and there would be seams between them.
void Player::Fill(const Path& path, const Brush& brush) {
  const bool isTiled = brush.tile || brush.style == Brush::Hatched;
  if (brush.style == Brush::None) return;
  if (!(isTiled ? Trace(path, 0, kWorkPerPatternPixel) : Trace(path))) return;
  Bitmap hatch;
  if (brush.style == Brush::Hatched)
    hatch =
        HatchOf(brush, state.backMode == State::kTransparent ? 0 : OpaquePixel(state.backColor));
  cairo_t* const cairo = cairo_.get();
  if (isTiled) {
    SetPattern(brush.tile ? *brush.tile : hatch, {1 / hairline_, 0, 0, 1 / hairline_, 0, 0},
               CAIRO_EXTEND_REPEAT);
  } else {
    SetSourceColor(cairo_.get(), brush.color);
  }
  cairo_set_antialias(cairo, CAIRO_ANTIALIAS_NONE);
  cairo_set_fill_rule(cairo, FillRule());
  cairo_fill(cairo);
  SetSourceColor(cairo_.get(), 0);  // This lets go of the tile.
}

void Player::FillLetters(const Path& path) {
  if (!Trace(path)) return;
  SetSourceColor(cairo_.get(), state.textColor);
  cairo_set_antialias(cairo_.get(), CAIRO_ANTIALIAS_DEFAULT);
  cairo_set_fill_rule(cairo_.get(), CAIRO_FILL_RULE_WINDING);
  cairo_fill(cairo_.get());
}

void Player::Stroke(const Path& path) {
  const LinePen& pen = state.pen;
  if ((pen.style & 15) == LinePen::kNone) return;
  const Transform to = ToPixels();
  const double scale = std::sqrt(std::abs(to.xx * to.yy - to.xy * to.yx));
  const double width =
      pen.width > 0 ? std::clamp(Bounded(pen.width * scale), 1.0, kMostPixels) : hairline_;
  const auto pattern = DashesOf(pen);
  std::vector<double> dashes(pattern.begin(), pattern.end());
  for (double& length : dashes) length *= std::max(width, 3 * hairline_);
  const double before = budget_;
  if (!Trace(path, width)) return;
  if (!dashes.empty() && !Spend(4 * (before - budget_))) return;  // Each dash has its own edges.

  const std::uint32_t ends = dashes.empty() ? pen.style >> 8 & 15 : 2, joins = pen.style >> 12 & 15;
  cairo_t* const cairo = cairo_.get();
  SetSourceColor(cairo_.get(), pen.color);
  cairo_set_antialias(cairo, CAIRO_ANTIALIAS_DEFAULT);
  cairo_set_line_width(cairo, width);
  cairo_set_dash(cairo, dashes.data(), static_cast<int>(dashes.size()), 0);
  cairo_set_line_cap(cairo, ends == 0   ? CAIRO_LINE_CAP_ROUND
                            : ends == 1 ? CAIRO_LINE_CAP_SQUARE
                                        : CAIRO_LINE_CAP_BUTT);
  cairo_set_line_join(cairo, joins == 0   ? CAIRO_LINE_JOIN_ROUND
                             : joins == 1 ? CAIRO_LINE_JOIN_BEVEL
                                          : CAIRO_LINE_JOIN_MITER);
  cairo_set_miter_limit(cairo, std::clamp(state.miterLimit, 1.0, 20.0));
  cairo_stroke(cairo);
}

// --- texts -----------------------------------------------------------------------------------

void Player::DrawText(TextCall call, std::string_view bytes) {
  DecodeText(call, bytes, state.font);
  DrawText(call);
}

void Player::DrawText(const TextCall& call) {
  enum Align : std::uint32_t { AtPosition = 1, Right = 2, Center = 6, Bottom = 8, Baseline = 24 };
  const Brush background{Brush::Solid, state.backColor};
  if (call.options & TextCall::Opaque) Fill(Placed(Rectangle(call.box)), background);
  const TextFont& font = state.font;
  const Transform page = PageToDevice();
  const auto found = lettering_.LettersOf(call, font, page);
  if (!found) return;
  const Path& letters = found->outlines;
  const double width = found->width, em = found->em;
  const auto [ascent, descent] = found->line;

  // The letters stand upright, however the page is flipped.
  const double stretch = std::abs(page.xx / page.yy);
  const std::uint32_t across = state.textAlign & Center, down = state.textAlign & Baseline;
  const double left = across == Center ? -width / 2 : across == Right ? -width : 0;
  const double baseline = down == Baseline ? 0 : down == Bottom ? -descent * em : ascent * em;
  const RealPoint origin = state.textAlign & AtPosition ? state.position : call.origin;
  const Transform toLogical = Transform::Translation(left, baseline)
                                  .Then(Transform::Rotation(font.angle))
                                  .Then({std::copysign(1 / stretch, page.xx), 0, 0,
                                         std::copysign(1.0, page.yy), origin.x, origin.y});
  if (state.textAlign & AtPosition && across != Center)
    state.position = toLogical.Of(across == Right ? 0 : width, -baseline);
  if (inPath_) return Draw(Path().Add(letters, toLogical), Paint::Fill);

  const Transform toPixels = toLogical.Then(ToPixels());
  const auto band = [&](double top, double bottom) {
    return Path().Add(Rectangle({{0, top * em}, {width, bottom * em}}), toPixels);
  };
  const bool isClipped = call.options & TextCall::Clipped && Save();
  if (isClipped) ClipToBox(call.box, Combine::Intersect);
  if (state.backMode != State::kTransparent) Fill(band(-ascent, descent), background);
  FillLetters(Path().Add(letters, toPixels));
  if (font.underline) FillLetters(band(0.1, 0.16));
  if (font.strikethrough) FillLetters(band(-0.32, -0.26));
  if (isClipped) Restore(-1);
}

// --- clipping --------------------------------------------------------------------------------

void Player::ResetClip() {
  cairo_reset_clip(cairo_.get());
  state.clipWork = 0;
}

void Player::Clip(const Path& path, Combine how, cairo_fill_rule_t rule) {
  if (how != Combine::Intersect && how != Combine::Exclude && how != Combine::Replace) return;
  if (how == Combine::Replace) ResetClip();
  const double before = budget_;
  if (!Trace(path, 0, 0)) return;
  if (!path.IsUprightRectangle()) {
    // The work doubles with each such clip, since the shapes are cut with each other.
    state.clipWork += before - budget_;
  } else if (how == Combine::Exclude) {
    state.clipWork += kWorkPerClipHole;
  }
  cairo_t* const cairo = cairo_.get();
  if (how == Combine::Exclude) cairo_rectangle(cairo, 0, 0, bitmap_.Width(), bitmap_.Height());
  cairo_set_fill_rule(cairo, how == Combine::Exclude ? CAIRO_FILL_RULE_EVEN_ODD : rule);
  cairo_set_antialias(cairo, CAIRO_ANTIALIAS_NONE);
  cairo_clip(cairo);
}

void Player::ClipToBox(const Box& box, Combine how) {
  Clip(Placed(Rectangle(box)), how, CAIRO_FILL_RULE_WINDING);
}

void Player::ClipToPath(Combine how) { Clip(std::exchange(path_, {}), how, FillRule()); }

void Player::ClipToRegion(const Path& inDevicePixels, Combine how) {
  Clip(Path().Add(inDevicePixels, deviceToPixels_), how, CAIRO_FILL_RULE_WINDING);
}

// --- bitmaps ---------------------------------------------------------------------------------

Bitmap Player::Decode(const PackedBitmap& bitmap) {
  const Size size = SizeOf(bitmap);
  const double work = kWorkPerDecodedPixel * size.width * size.height;
  return work < budget_ && Spend(work) ? DecodePacked(bitmap) : Bitmap();
}

void Player::DrawBitmap(const BitmapCall& call) {
  // The operations are numbered by their table of truth. Masks are drawn with And, Or and Invert.
  enum { Black = 0, Invert = 0x66, And = 0x88, Or = 0xEE, WithBrush = 0xF0, White = 0xFF };
  const std::uint32_t operation = call.operation >> 16 & 0xFF;
  const Path place = Placed(Rectangle(call.target));
  if (operation == WithBrush) return Fill(place, state.brush);
  if (operation == Black || operation == White)
    return Fill(place, {Brush::Solid, operation * 0x010101});

  const Bitmap bitmap = Decode(call.bitmap);
  if (bitmap.IsEmpty()) return;
  const Box &source = call.source, &target = call.target;
  const double top = call.sourceFromBottom ? bitmap.Height() - source.to.y : source.from.y;
  const Transform to = Transform::Translation(-source.from.x, -top)
                           .Then({target.Width() / source.Width(), 0, 0,
                                  target.Height() / source.Height(), target.from.x, target.from.y})
                           .Then(ToPixels());
  cairo_matrix_t matrix{to.xx, to.yx, to.xy, to.yy, to.x0, to.y0};
  if (cairo_matrix_invert(&matrix) != CAIRO_STATUS_SUCCESS) return;
  for (const double value : {matrix.xx, matrix.yx, matrix.xy, matrix.yy, matrix.x0, matrix.y0})
    if (Bounded(value) != value) return;
  const bool mixes = operation == And || operation == Or || operation == Invert;
  if (!Trace(place, 0, kWorkPerPatternPixel * (mixes ? 3 : 1))) return;

  cairo_t* const cairo = cairo_.get();
  cairo_save(cairo);
  cairo_set_antialias(cairo, CAIRO_ANTIALIAS_NONE);
  cairo_clip(cairo);
  if (mixes) {
    SetSourceColor(cairo_.get(), 0xFFFFFF);  // These operations count on paper below them.
    cairo_set_operator(cairo, CAIRO_OPERATOR_DEST_OVER);
    cairo_paint(cairo);
    cairo_set_operator(cairo, operation == And  ? CAIRO_OPERATOR_MULTIPLY
                              : operation == Or ? CAIRO_OPERATOR_SCREEN
                                                : CAIRO_OPERATOR_DIFFERENCE);
  }
  SetPattern(bitmap, matrix, CAIRO_EXTEND_PAD);
  cairo_paint_with_alpha(cairo, call.opacity);
  cairo_restore(cairo);
}

}  // namespace platform::metafile
