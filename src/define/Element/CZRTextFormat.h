// How the text of a text box stands in it.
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

  // In templates the values are properties of the box or cell, which include these.
  static const PropertyTable<CTextFormatData>& Properties();
};

}  // namespace ZRDefine
