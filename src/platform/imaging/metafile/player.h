// Plays the drawing calls of a WMF or EMF file into a bitmap, transparent where nothing is drawn.
//
// Any number may be handed in: coordinates are bounded where they become pixels. Whatever takes
// time or memory is paid from one budget, and when that is used up the picture stays as it is.
#pragma once

#include <cairo.h>

#include <map>
#include <memory>
#include <string>
#include <variant>

#include "platform/imaging/metafile/lettering.h"
#include "platform/imaging/metafile/path.h"
#include "platform/imaging/metafile/record.h"

namespace platform::metafile {

// The numbers in these structs are those of the files; lengths are logical units.

struct LinePen {
  static constexpr std::uint32_t kNone = 5;
  // Dashes, ends and joins have four bits each, from the bits 0, 8 and 12.
  std::uint32_t style = 0;
  double width = 0;  // The width 0 draws a hairline.
  Color color = 0;
};

struct Brush {
  enum Style : std::uint32_t { Solid, None, Hatched };
  std::uint32_t style = Solid;
  Color color = 0xFFFFFF;
  std::uint32_t hatch = 0;
  std::shared_ptr<const Bitmap> tile = nullptr;  // A tile is repeated in place of the colour.
};

using Tool = std::variant<std::monostate, LinePen, Brush, TextFont>;

// The state is all that is saved and restored. Readers set it directly.
struct State {
  enum MapMode : std::uint32_t { Pixels = 1, Isotropic = 7, Anisotropic = 8 };
  static constexpr std::uint32_t kTransparent = 1;

  Transform world;
  std::uint32_t mapMode = Pixels;
  RealPoint windowOrigin{0, 0}, windowExtent{1, 1}, viewportOrigin{0, 0}, viewportExtent{1, 1};

  LinePen pen;
  Brush brush;
  TextFont font;
  Color textColor = 0, backColor = 0xFFFFFF;
  std::uint32_t backMode = 2;  // With kTransparent nothing is painted behind texts and hatches.
  std::uint32_t fillMode = 1;  // 1 fills by alternation and 2 by winding.
  std::uint32_t mixMode = 13;  // With 11, pens and brushes leave no trace.
  std::uint32_t textAlign = 0;
  bool clockwise = false;
  double miterLimit = 10;
  RealPoint position{0, 0};
  double clipWork = 0;  // The clip adds this much work to everything that is painted.
};

struct BitmapCall {
  std::uint32_t operation = 0;  // It says how the source, the brush and the picture combine.
  Box target{}, source{};
  bool sourceFromBottom = false;
  PackedBitmap bitmap;  // The bitmap may have no bytes.
  double opacity = 1;
};

enum class Paint { Stroke, Fill, Both };
enum class Combine : std::uint32_t { Intersect = 1, Exclude = 4, Replace = 5 };

class Player {
 public:
  // The frame is what the picture shows of the device, in its pixels; the size is the picture's,
  // in layout pixels. Throws bad_alloc for sizes that no picture has.
  Player(const Box& frame, RealPoint size);

  State state;

  bool MayPlay(const Record& record);  // Answers false when the budget is used up.
  Bitmap Finish();

  bool Save();                       // Answers false when too much is saved already.
  void Restore(std::int32_t level);  // A level below 0 goes so many saves back.

  void Create(std::uint32_t number, Tool tool);
  void Select(std::uint32_t number);
  void Use(const Tool& tool);
  Brush PatternBrush(const PackedBitmap& bitmap);

  Path ArcOf(const Box& box, RealPoint start, RealPoint end, ArcKind kind) const;

  // Between BeginPath and EndPath these add to the path instead of painting.
  void Draw(const Path& shape, Paint paint);
  void MoveTo(RealPoint point);
  // The shape begins at the state's position, and its end is the next one.
  void DrawFromPosition(const Path& shape);
  void DrawArc(const Box& box, RealPoint start, RealPoint end, ArcKind kind);
  void DrawText(const TextCall& call);
  // Text and advances are by bytes of the font's character set.
  void DrawText(TextCall call, std::string_view bytes);
  void DrawBitmap(const BitmapCall& call);

  void BeginPath();
  void CloseFigure() { path_.Close(); }
  void EndPath() { inPath_ = false; }
  void PaintPath(Paint paint);

  void ClipToBox(const Box& box, Combine how);
  void ClipToPath(Combine how);
  void ClipToRegion(const Path& inDevicePixels, Combine how);
  void ResetClip();

 private:
  bool Spend(double work);
  Transform PageToDevice() const;
  Transform ToPixels() const;
  Path Placed(const Path& shape) const { return Path().Add(shape, ToPixels()); }
  Bitmap Decode(const PackedBitmap& bitmap);

  // These take pixels of the bitmap.
  bool Trace(const Path& path, double lineWidth = 0, double workPerPixel = 0.25);
  void Clip(const Path& path, Combine how, cairo_fill_rule_t rule);
  void Fill(const Path& path, const Brush& brush);
  void FillLetters(const Path& path);
  void Stroke(const Path& path);
  void SetPattern(const Bitmap& bitmap, const cairo_matrix_t& fromPixels, cairo_extend_t extend);
  cairo_fill_rule_t FillRule() const;

  Bitmap bitmap_;
  std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo_{nullptr, cairo_destroy};
  Transform deviceToPixels_;
  RealPoint devicePerInch_;
  double hairline_;
  double budget_;
  std::vector<State> saved_;
  std::map<std::uint32_t, Tool> tools_;
  Lettering lettering_{[this](double work) { return Spend(work); }};
  Path path_;
  bool inPath_ = false;
};

}  // namespace platform::metafile
