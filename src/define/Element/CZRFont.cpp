/*
 * Gives an element its own font or, while it has none, the font of the nearest parent that has
 * one. Description and UsingFont walk up the parents and end at the default report font. Each
 * setter goes through Own, which first copies the font in use, so that changing one trait keeps
 * the others. Templates are read and written through a separate struct, since their properties
 * differ from the fields of a font description.
 */
#include "define/Element/CZRFont.h"

#include "define/Template/PropertyTable.h"
#include "shells/IZRFont.h"

namespace ZRDefine {

using platform::FontDescription;

namespace {

// What a template says of a font. The weight alone decides whether it is bold.
struct TemplateFont {
  platform::Text Name;
  // CY counts ten-thousandths, so this is 9.75 points.
  CY Size{97500};
  VARIANT_BOOL Bold = 0, Italic = 0, Underline = 0, Strikethrough = 0;
  std::int32_t Weight = 700;
  std::int32_t Charset = 0;
};

const PropertyTable<TemplateFont>& Properties() {
  static const PropertyTable<TemplateFont> table{
      StringProperty(u"Name", &TemplateFont::Name),
      Property(u"Size", &TemplateFont::Size),
      Property(u"Bold", &TemplateFont::Bold),
      Property(u"Italic", &TemplateFont::Italic),
      Property(u"Underline", &TemplateFont::Underline),
      Property(u"Strikethrough", &TemplateFont::Strikethrough),
      Property(u"Weight", &TemplateFont::Weight),
      Property(u"Charset", &TemplateFont::Charset),
  };
  return table;
}

}  // namespace

platform::ComPtr<CZRFont> CZRFont::Create(CZRFont* parent) {
  auto font = platform::MakeObject<CZRFont>(parent);
  // Without a parent there is nothing to follow, so the font gets its own values at once.
  if (!parent) font->SetOwnFont(platform::DefaultReportFont()->Description());
  return font;
}

const FontDescription& CZRFont::Description() const {
  if (own_) return *own_;
  return parent_ ? parent_->Description() : platform::DefaultReportFont()->Description();
}

const platform::Font* CZRFont::UsingFont() const {
  if (!own_) return parent_ ? parent_->UsingFont() : platform::DefaultReportFont();
  // The object is looked up on first use and kept until the own values change. Whatever changes
  // own_ must therefore clear or replace font_, or devices would draw with the old font.
  if (!font_) font_ = platform::Font::Get(*own_);
  return font_;
}

void CZRFont::SetOwnFont(const FontDescription& font) {
  own_ = font;
  font_ = nullptr;
}

void CZRFont::AssignProperties(const CZRFont& other) {
  own_ = other.own_;
  font_ = other.font_;
}

FontDescription& CZRFont::Own() {
  // The font in use must be copied before the change. With a parent's 12 point font, SetBold gives
  // an own font of 12 points and weight 700.
  if (!own_) own_ = Description();
  font_ = nullptr;
  return *own_;
}

HRESULT CZRFont::SetOleFont(IUnknown* font) {
  const auto* const source = platform::EngineObject<CZRFont>(font);
  // Null is allowed only where there is a parent to follow, and an object of another class is
  // refused.
  if (!source && (font || !parent_)) return E_INVALIDARG;
  if (source) {
    SetOwnFont(FontDescription(source->Description()));
  } else {
    // font_ may keep its old object here, because UsingFont looks at it only when there is an own
    // font.
    own_.reset();
  }
  return S_OK;
}

CZRFont* CZRFont::UsingOleFont() {
  return own_ ? this : parent_ ? parent_->UsingOleFont() : nullptr;
}

platform::ComPtr<CZRFont> CZRFont::Clone() const {
  auto copy = platform::MakeObject<CZRFont>(parent_.get());
  copy->AssignProperties(*this);
  return copy;
}

void CZRFont::SaveProperties(CRPropertyEncoderBase& writer) {
  const auto& font = Description();
  TemplateFont values{.Name = font.name,
                      .Size = font.size,
                      .Bold = font.Bold(),
                      .Italic = font.italic,
                      .Underline = font.underline,
                      .Strikethrough = font.strikethrough,
                      .Weight = font.weight,
                      .Charset = font.charset};
  Properties().Save(writer, values);
}

bool CZRFont::LoadProperties(CRPropertyDecoderBase& reader) {
  TemplateFont values;
  // A broken template leaves the font as it was, since the values are read into a local struct
  // first.
  if (!Properties().Load(reader, values)) return false;
  // The Bold that was read isn't passed on, because the weight tells it.
  SetOwnFont({.name = values.Name.str(),
              .size = values.Size,
              .weight = static_cast<std::int16_t>(values.Weight),
              .charset = static_cast<std::int16_t>(values.Charset),
              .italic = values.Italic != 0,
              .underline = values.Underline != 0,
              .strikethrough = values.Strikethrough != 0});
  return true;
}

}  // namespace ZRDefine
