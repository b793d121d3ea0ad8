// The outlines of a metafile's shapes.
#pragma once

#include <span>
#include <vector>

#include "platform/graphics/device_context.h"

namespace platform::metafile {

// A box lies between two opposite corners, in any order.
struct Box {
  RealPoint from, to;

  static Box At(RealPoint corner, RealPoint size) {
    return {corner, {corner.x + size.x, corner.y + size.y}};
  }
  double Width() const { return to.x - from.x; }
  double Height() const { return to.y - from.y; }
};

enum class Step { Move, Line, Control, Curve, Close };  // Two Controls come before each Curve.
enum class ArcKind { Open, Chord, Pie };

struct Path {
  struct Node {
    Step step;
    RealPoint point;
  };
  std::vector<Node> nodes;

  // Each of these goes on from the last point; the first point of an empty path is its start.
  Path& Lines(std::span<const RealPoint> points);
  Path& Curves(std::span<const RealPoint> points);  // Each curve takes three points.
  Path& Move(RealPoint point);
  Path& Line(RealPoint point) { return Lines({&point, 1}); }
  Path& Close();
  Path& Add(const Path& other, const Transform& transform = {});

  bool IsUprightRectangle() const;
};

Path Rectangle(const Box& box);
Path RoundRectangle(const Box& box, RealPoint cornerSize);
Path Ellipse(const Box& box);
// Answers the part of the box's ellipse between the rays from its centre through two points.
Path Arc(const Box& box, RealPoint start, RealPoint end, ArcKind kind, bool clockwise);

}  // namespace platform::metafile
