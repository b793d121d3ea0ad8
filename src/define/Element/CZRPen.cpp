/*
 * Saves and loads a pen's width, colour and style through one property table, so that both use the
 * same names.
 */
#include "define/Element/CZRPen.h"

#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "shells/IZRPen.h"

namespace ZRDefine {

static const PropertyTable<CZRPen>& Properties() {
  // The table is built on first use and then shared by all pens, so it must hold nothing of a
  // single pen.
  static const PropertyTable<CZRPen> table{
      Property(u"Width", &CZRPen::Width),
      Property(u"Color", &CZRPen::Color),
      EnumProperty(u"Style", &CZRPen::Style, ZRReuse::ZRPenStyleNames),
  };
  return table;
}

platform::ComPtr<CZRPen> CZRPen::Create() { return platform::MakeObject<CZRPen>(); }

void CZRPen::SaveProperties(CRPropertyEncoderBase& writer) { Properties().Save(writer, *this); }
bool CZRPen::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
