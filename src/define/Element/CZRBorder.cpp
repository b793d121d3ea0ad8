/*
 * Keeps a border's values together with the two pens that it owns. The drawing values are a plain
 * struct whose pen pointers must always lead to this object's own pens, which the constructor sets
 * up and AssignProperties preserves. One property table serves saving, loading and the test for
 * defaults.
 */
#include "define/Element/CZRBorder.h"

#include "define/Template/PropertyTable.h"
#include "enum_names.h"
#include "shells/IZRBorder.h"

namespace ZRDefine {

using ZRReuse::ZRBorderStylesNames;

static const PropertyTable<CZRBorder>& Properties() {
  static const PropertyTable<CZRBorder> table{
      FlagsProperty(u"Styles", &CZRBorder::Styles, ZRBorderStylesNames, &CZRBorder::UsualStyles),
      Property(u"InnerIndent", &CZRBorder::InnerIndent),
      FlagsProperty(u"InnerStyles", &CZRBorder::InnerStyles, ZRBorderStylesNames),
      Property(u"Shadow", &CZRBorder::Shadow),
      Property(u"ShadowWidth", &CZRBorder::ShadowWidth),
      Property(u"ShadowColor", &CZRBorder::ShadowColor),
      NestedObject(u"Pen", &CZRBorder::Pen),
      NestedObject(u"InnerPen", &CZRBorder::InnerPen),
  };
  return table;
}

platform::ComPtr<CZRBorder> CZRBorder::Create(BorderKind kind) {
  return platform::MakeObject<CZRBorder>(kind);
}

CZRBorder::CZRBorder(BorderKind kind) : kind_(kind) {
  Styles = UsualStyles();
  CBorderData::Pen = pen_.get();
  CBorderData::InnerPen = innerPen_.get();
}

ZRBorderStyles CZRBorder::UsualStyles() const {
  constexpr int kRightAndBottom = zrbsDrawRight | zrbsDrawBottom;
  constexpr int kAll = zrbsDrawLeft | zrbsDrawTop | kRightAndBottom;
  switch (kind_) {
    case BorderKind::Control: return {};
    case BorderKind::Cell: return static_cast<ZRBorderStyles>(kRightAndBottom);
    default: return static_cast<ZRBorderStyles>(kAll);
  }
}

void CZRBorder::AssignProperties(const CZRBorder& other) {
  // Assigning the struct directly would leave this border pointing at the other's pens, which may
  // go away before it. So the pointers are put right in a copy first, and the pens' values are
  // copied afterwards.
  CBorderData values = other;
  values.Pen = pen_.get();
  values.InnerPen = innerPen_.get();
  CBorderData::operator=(values);
  pen_->AssignProperties(*other.pen_);
  innerPen_->AssignProperties(*other.innerPen_);
}

bool CZRBorder::IsDefault() { return Properties().IsDefault(*this); }
void CZRBorder::SaveProperties(CRPropertyEncoderBase& writer) { Properties().Save(writer, *this); }
bool CZRBorder::LoadProperties(CRPropertyDecoderBase& reader) {
  return Properties().Load(reader, *this);
}

}  // namespace ZRDefine
