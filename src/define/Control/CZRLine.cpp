/*
 * Stores a line as its surrounding rectangle and two directions. SetXEnds and SetYEnds turn end
 * points into that form, and GetDeviceEnds turns a device rectangle back into end points. HitTest
 * and DrawContent both start from GetDeviceEnds, so the line is found where it is drawn.
 */
#include "define/Control/CZRLine.h"

#include <cmath>

#include "Reuse/Draw/Selections.h"
#include "define/Control/BorderOfSides.h"
#include "define/Control/FlatPenProperties.h"
#include "shells/IZRLine.h"

namespace ZRDefine {

const PropertyTable<CZRLine>& CZRLine::Properties() {
  static const PropertyTable<CZRLine> table{
      Include(CZRControl::Properties()),       Include(BorderOfSides()),
      NestedObject(u"Pen", &CZRLine::LinePen), Property(u"L2R", &CZRLine::L2R),
      Property(u"U2D", &CZRLine::U2D),         Include(FlatPenProperties(), &CZRLine::LinePen),
  };
  return table;
}

platform::ComPtr<CZRLine> CZRLine::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRLine>(owner);
}

void CZRLine::AssignProperties(CZRObject& object) {
  ControlKind::AssignProperties(object);
  if (const auto* const other = dynamic_cast<CZRLine*>(&object)) {
    LinePen->AssignProperties(*other->LinePen);
  }
}

// Ends of 80 and 30 give L2R false, Left 30 and Width 50, from which X1 answers 30 + 50 = 80
// again. The setters pass the other end by value, so it is read before these fields change.
void CZRLine::SetXEnds(double x1, double x2) {
  L2R = x2 >= x1;
  Left = std::min(x1, x2);
  Width = std::abs(x2 - x1);
}

void CZRLine::SetYEnds(double y1, double y2) {
  U2D = y2 >= y1;
  Top = std::min(y1, y2);
  Height = std::abs(y2 - y1);
}

CZRLine::Ends CZRLine::GetDeviceEnds(const Rect& rect) const {
  Ends ends{{rect.left, rect.top}, {rect.right, rect.bottom}};
  if (!L2R) std::swap(ends.first.x, ends.second.x);
  if (!U2D) std::swap(ends.first.y, ends.second.y);
  return ends;
}

bool CZRLine::HitTest(const Rect& rect, platform::Point point) const {
  const auto [first, second] = GetDeviceEnds(rect);
  // Vertical and horizontal lines lie beside their coordinate, others around it.
  const double half = LinePen->Width / 2;
  const double left = first.x + (first.x == second.x ? half : 0);
  const double top = first.y + (first.y == second.y ? half : 0);
  const double dx = second.x - first.x, dy = second.y - first.y, square = dx * dx + dy * dy;
  const double x = point.x - left, y = point.y - top;
  // Projects the point onto the line and clamps to its ends, with 0 for the first and 1 for the
  // second. A line without length has no direction to divide by and counts as a point.
  const double nearest = square > 0 ? std::clamp((x * dx + y * dy) / square, 0.0, 1.0) : 0;
  // For a level line of width 2 from (0, 0) to (100, 0), top is 1. The point (50, 6) is then 5
  // away, within 2 + 4, and hits.
  return std::hypot(x - nearest * dx, y - nearest * dy) <= LinePen->Width + 4;
}

void CZRLine::DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) {
  const auto [first, second] = GetDeviceEnds(content);
  const auto& pen = LinePen->Values();
  if (first.x == second.x) {
    device.DrawPenVLine(first.x, first.y, second.y, pen);
  } else if (first.y == second.y && pen.Style == zrpsSolid) {
    device.DrawPenHLine(first.y, first.x, second.x, pen);
  } else {
    // The pen must stay selected until LineTo is done.
    const ZRReuse::PenSelection selected(device, pen);
    device.MoveTo(first.x, first.y);
    device.LineTo(second.x, second.y);
  }
}

}  // namespace ZRDefine
