// The frame around a control, a cell or the detail grid, with an inner frame and a shadow.
#pragma once

#include "Reuse/Draw/CBorderData.h"
#include "define/Element/CZRPen.h"

namespace ZRDefine {

// Whose border it is decides the sides that a new one draws.
enum class BorderKind { Control, Cell, DetailGrid };

class CZRBorder : public platform::Object, public ZRReuse::CBorderData {
 public:
  using Interface = IZRBorder;
  static platform::ComPtr<CZRBorder> Create(BorderKind kind);
  explicit CZRBorder(BorderKind kind);

  // For drawing; reads the pens' values of the moment.
  const CBorderData& Values() const { return *this; }
  const platform::ComPtr<CZRPen>& Pen() const { return pen_; }
  const platform::ComPtr<CZRPen>& InnerPen() const { return innerPen_; }
  // Everything but the kind.
  void AssignProperties(const CZRBorder& other);

  bool IsDefault();  // as its owner made it
  void SaveProperties(CRPropertyEncoderBase& writer);
  bool LoadProperties(CRPropertyDecoderBase& reader);

  ZRBorderStyles UsualStyles() const;

 private:
  BorderKind kind_;
  platform::ComPtr<CZRPen> pen_ = CZRPen::Create();
  platform::ComPtr<CZRPen> innerPen_ = CZRPen::Create();
};

}  // namespace ZRDefine
