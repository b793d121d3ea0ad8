// The object through which hosts set how a text stands in its box: alignment, wrapping, spacing.
#pragma once

#include "Reuse/Draw/CTextFormatData.h"
#include "define/Template/PropertyTable.h"
#include "platform/com/object.h"

namespace ZRDefine {

class CZRTextFormat : public platform::Object, public ZRReuse::CTextFormatData {
 public:
  using Interface = IZRTextFormat;
  static platform::ComPtr<CZRTextFormat> Create();

  const CTextFormatData& Values() const { return *this; }
  void AssignProperties(const CZRTextFormat& other) { CTextFormatData::operator=(other); }
  platform::ComPtr<CZRTextFormat> Clone() const;

  // Templates store the values as properties of the box or cell, whose table includes this one.
  static const PropertyTable<CTextFormatData>& Properties();
};

}  // namespace ZRDefine
