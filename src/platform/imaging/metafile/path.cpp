#include "platform/imaging/metafile/path.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform::metafile {
namespace {

constexpr double kQuarter = std::numbers::pi / 2, kTurn = 4 * kQuarter;

RealPoint CenterOf(const Box& box) {
  return {box.from.x + box.Width() / 2, box.from.y + box.Height() / 2};
}
RealPoint RadiiOf(const Box& box) {
  return {std::abs(box.Width()) / 2, std::abs(box.Height()) / 2};
}

// Angles grow clockwise where y counts downwards. One curve follows at most a quarter.
void AddArc(Path& path, RealPoint center, RealPoint radii, double start, double sweep) {
  const auto at = [&](double angle, double alongTangent) {
    const double cosine = std::cos(angle), sine = std::sin(angle);
    return RealPoint{center.x + radii.x * (cosine - alongTangent * sine),
                     center.y + radii.y * (sine + alongTangent * cosine)};
  };
  const int count = std::max(static_cast<int>(std::ceil(std::abs(sweep) / kQuarter)), 1);
  const double step = sweep / count, handle = std::tan(step / 4) * 4 / 3;
  path.Line(at(start, 0));
  for (int i = 0; i < count; ++i, start += step)
    path.Curves({{at(start, handle), at(start + step, -handle), at(start + step, 0)}});
}

}  // namespace

Path& Path::Move(RealPoint point) {
  nodes.push_back({Step::Move, point});
  return *this;
}

Path& Path::Lines(std::span<const RealPoint> points) {
  for (const RealPoint& point : points)
    nodes.push_back({nodes.empty() ? Step::Move : Step::Line, point});
  return *this;
}

Path& Path::Curves(std::span<const RealPoint> points) {
  if (nodes.empty() && !points.empty()) return Move(points[0]).Curves(points.subspan(1));
  for (std::size_t i = 0; i < points.size() / 3 * 3; ++i)
    nodes.push_back({i % 3 == 2 ? Step::Curve : Step::Control, points[i]});
  return *this;
}

Path& Path::Close() {
  if (!nodes.empty()) nodes.push_back({Step::Close, nodes.back().point});
  return *this;
}

Path& Path::Add(const Path& other, const Transform& transform) {
  for (const auto& [step, point] : other.nodes)
    nodes.push_back({step, transform.Of(point.x, point.y)});
  return *this;
}

bool Path::IsUprightRectangle() const {
  if (nodes.size() != 5) return false;
  for (std::size_t i = 0; i < 4; ++i) {
    const RealPoint a = nodes[i].point, b = nodes[(i + 1) % 4].point;
    if (nodes[i].step != (i ? Step::Line : Step::Move) || (a.x != b.x && a.y != b.y)) return false;
  }
  return nodes[4].step == Step::Close;
}

Path Rectangle(const Box& box) {
  return Path().Lines({{box.from, {box.from.x, box.to.y}, box.to, {box.to.x, box.from.y}}}).Close();
}

Path RoundRectangle(const Box& box, RealPoint cornerSize) {
  const RealPoint center = CenterOf(box), half = RadiiOf(box);
  const RealPoint radii{std::min(std::abs(cornerSize.x) / 2, half.x),
                        std::min(std::abs(cornerSize.y) / 2, half.y)};
  Path path;
  double angle = 0;
  for (const auto [x, y] : {RealPoint{1, -1}, {-1, -1}, {-1, 1}, {1, 1}}) {
    const RealPoint corner{center.x + x * (half.x - radii.x), center.y + y * (half.y - radii.y)};
    AddArc(path, corner, radii, angle, -kQuarter);
    angle -= kQuarter;
  }
  return path.Close();
}

Path Ellipse(const Box& box) {
  Path path;
  AddArc(path, CenterOf(box), RadiiOf(box), 0, -kTurn);
  return path.Close();
}

Path Arc(const Box& box, RealPoint start, RealPoint end, ArcKind kind, bool clockwise) {
  const RealPoint center = CenterOf(box), radii = RadiiOf(box);
  const auto angleOf = [&](RealPoint point) {
    return std::atan2((point.y - center.y) * radii.x, (point.x - center.x) * radii.y);
  };
  double sweep = angleOf(end) - angleOf(start);
  if (clockwise ? sweep <= 0 : sweep >= 0) sweep += clockwise ? kTurn : -kTurn;
  Path path;
  AddArc(path, center, radii, angleOf(start), sweep);
  if (kind == ArcKind::Pie) path.Line(center);
  return kind == ArcKind::Open ? path : path.Close();
}

}  // namespace platform::metafile
