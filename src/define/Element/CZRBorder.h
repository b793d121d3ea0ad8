// The frame around a control, a cell or the detail grid, with an inner frame and a shadow.
#pragma once

#include "Reuse/Draw/CBorderData.h"
#include "define/Element/CZRPen.h"

namespace ZRDefine {

// The kind of its owner decides which sides a new border draws.
enum class BorderKind { Control, Cell, DetailGrid };

class CZRBorder : public platform::Object, public ZRReuse::CBorderData {
 public:
  using Interface = IZRBorder;
  static platform::ComPtr<CZRBorder> Create(BorderKind kind);
  explicit CZRBorder(BorderKind kind);

  // Devices draw these values. They point to the two pens, and so follow their changes.
  const CBorderData& Values() const { return *this; }
  const platform::ComPtr<CZRPen>& Pen() const { return pen_; }
  const platform::ComPtr<CZRPen>& InnerPen() const { return innerPen_; }
  // Copies everything but the kind.
  void AssignProperties(const CZRBorder& other);

  bool IsDefault();  // Nothing differs from a new border of this kind.
  void SaveProperties(CRPropertyEncoderBase& writer);
  bool LoadProperties(CRPropertyDecoderBase& reader);

  ZRBorderStyles UsualStyles() const;

 private:
  BorderKind kind_;
  platform::ComPtr<CZRPen> pen_ = CZRPen::Create();
  platform::ComPtr<CZRPen> innerPen_ = CZRPen::Create();
};

}  // namespace ZRDefine
