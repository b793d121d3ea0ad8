// The control that draws a line between two of its opposite corners.
#pragma once

#include "define/Control/ControlKind.h"

namespace ZRDefine {

struct LineSettings {
  // These say whether the line runs to the right, and downwards, from its first point to its
  // second.
  VARIANT_BOOL L2R = 1;
  VARIANT_BOOL U2D = 1;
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

  // Answers whether the point is on the line, or as near to it as a mouse can be expected to come.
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
  void SetXEnds(double x1, double x2);
  void SetYEnds(double y1, double y2);
};

}  // namespace ZRDefine
