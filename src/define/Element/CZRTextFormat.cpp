#include "define/Element/CZRTextFormat.h"

#include "enum_names.h"
#include "shells/IZRTextFormat.h"

namespace ZRDefine {

const PropertyTable<ZRReuse::CTextFormatData>& CZRTextFormat::Properties() {
  using Data = ZRReuse::CTextFormatData;
  static const PropertyTable<Data> table{
      Property(u"WordWrap", &Data::WordWrap),
      Property(u"EndEllipsis", &Data::EndEllipsis),
      EnumProperty(u"TextAlign", &Data::TextAlign, ZRReuse::ZRTextAlignNames),
      EnumProperty(u"TextOrientation", &Data::TextOrientation, ZRReuse::ZRTextOrientationNames),
      Property(u"TextAngle", &Data::TextAngle),
      Property(u"CharSpacing", &Data::CharacterSpacing),
      Property(u"LnSpacing", &Data::LineSpacing),
      Property(u"FirstCharIndent", &Data::FirstCharIndent),
      Property(u"ParagraphSpacing", &Data::ParagraphSpacing),
      Property(u"FontWidthRatio", &Data::FontWidthRatio),
      Property(u"HtmlTags", &Data::HtmlTags),
  };
  return table;
}

platform::ComPtr<CZRTextFormat> CZRTextFormat::Create() {
  return platform::MakeObject<CZRTextFormat>();
}

platform::ComPtr<CZRTextFormat> CZRTextFormat::Clone() const {
  auto copy = Create();
  copy->AssignProperties(*this);
  return copy;
}

}  // namespace ZRDefine
