// A line between two points, which are opposite corners of the control.
#pragma once

#include "define/Control/ControlKind.h"

namespace ZRDefine {

struct LineSettings {
  VARIANT_BOOL L2R = 1;  // from the first point to the second: to the right,
  VARIANT_BOOL U2D = 1;  // and down
};

class CZRLine : public ControlKind<CZRLine, CZRControl, LineSettings> {
 public:
  using Interface = IZRLine;
  static platform::ComPtr<CZRLine> Create(ControlOwner& owner);
  explicit CZRLine(ControlOwner& owner) : ControlKind(zrctLine, owner) {}

  const platform::ComPtr<CZRPen> LinePen = CZRPen::Create();

  double X1() const { return L2R ? Left : Left + Width; }
  double X2() const { return L2R ? Left + Width : Left; }
  double Y1() const { return U2D ? Top : Top + Height; }
  double Y2() const { return U2D ? Top + Height : Top; }
  void SetX1(double x) { SetXEnds(x, X2()); }
  void SetX2(double x) { SetXEnds(X1(), x); }
  void SetY1(double y) { SetYEnds(y, Y2()); }
  void SetY2(double y) { SetYEnds(Y1(), y); }
  void SetXEnds(double x1, double x2);
  void SetYEnds(double y1, double y2);

  // Whether a point is on the line, or as near as a pointer can be expected to come.
  bool HitTest(const Rect& rect, platform::Point point) const;

  static const PropertyTable<CZRLine>& Properties();

 protected:
  void AssignProperties(CZRObject& other) override;
  void DrawContent(ZRReuse::CDrawDevice& device, const Rect& content) override;

 private:
  struct Ends {
    platform::Point first, second;
  };
  Ends GetDeviceEnds(const Rect& rect) const;
};

}  // namespace ZRDefine
