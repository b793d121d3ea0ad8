// The pen of a border, a line or a shape.
#pragma once

#include "Reuse/Draw/CPenData.h"
#include "platform/com/object.h"

namespace ZRDefine {

class CRPropertyEncoderBase;
class CRPropertyDecoderBase;

class CZRPen : public platform::Object, public ZRReuse::CPenData {
 public:
  using Interface = IZRPen;
  static platform::ComPtr<CZRPen> Create();

  const CPenData& Values() const { return *this; }
  void AssignProperties(const CZRPen& other) { CPenData::operator=(other); }

  bool IsDefault() const { return Values() == CPenData{}; }
  void SaveProperties(CRPropertyEncoderBase& writer);
  bool LoadProperties(CRPropertyDecoderBase& reader);
};

}  // namespace ZRDefine
