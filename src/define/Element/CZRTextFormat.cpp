/*
 * Lists the fields of the text format by their names in templates, and makes and copies the format
 * objects of hosts. The compiler counts the fields of the struct and compares them with the rows,
 * so a field without a row stops the build.
 */
#include "define/Element/CZRTextFormat.h"

#include "enum_names.h"
#include "shells/IZRTextFormat.h"

namespace ZRDefine {

namespace {

using Data = ZRReuse::CTextFormatData;

// This stands for a value of any field.
struct AnyValue {
  // It needs no body, because it is used only in a requires expression, which is never run.
  template <class T>
  operator T() const;
};

template <class... Values>
constexpr std::size_t CountFields() {
  // Tries one more initializer until the struct takes no more. A struct of two fields accepts one
  // and two values but not three, so the answer is 2.
  if constexpr (requires { Data{Values{}..., AnyValue{}}; }) {
    return CountFields<Values..., AnyValue>();
  } else {
    return sizeof...(Values);
  }
}

struct TableOfAllFields : PropertyTable<Data> {
  template <class... Rows>
  explicit TableOfAllFields(Rows... rows) : PropertyTable(std::move(rows)...) {
    static_assert(sizeof...(Rows) == CountFields(), "each field of the text format needs a row");
  }
};

}  // namespace

const PropertyTable<ZRReuse::CTextFormatData>& CZRTextFormat::Properties() {
  static const TableOfAllFields table{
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
