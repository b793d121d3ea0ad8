// The font of an element: its own, or the one that its parent uses. So a change of the
// report's font reaches every element that never got a font of its own.
#pragma once

#include <optional>

#include "Reuse/Numbers/Currency.h"
#include "platform/com/object.h"
#include "platform/fonts/font.h"
#include "zregn6.h"

namespace ZRDefine {

class CRPropertyEncoderBase;
class CRPropertyDecoderBase;

class CZRFont : public platform::Object {
 public:
  using Interface = IZRFont;
  // The new font follows its parent. Without one it starts as the font of new reports.
  static platform::ComPtr<CZRFont> Create(CZRFont* parent = nullptr);
  explicit CZRFont(CZRFont* parent) : parent_(parent) {}

  // Both answer the font in use: its values, and the object with which devices draw and measure.
  const platform::FontDescription& Description() const;
  const platform::Font* UsingFont() const;
  bool HasOwnFont() const { return own_.has_value(); }
  void SetOwnFont(const platform::FontDescription& font);
  // If the other has no font of its own, this one follows its own parent again.
  void AssignProperties(const CZRFont& other);

  std::u16string_view Name() const { return Description().name; }
  void SetName(std::u16string_view name) { Own().name = name; }
  double Point() const { return Description().Points(); }
  void SetPoint(double points) { Own().size = ZRReuse::DoubleToCy(points); }
  std::int32_t Charset() const { return Description().charset; }
  void SetCharset(std::int32_t charset) { Own().charset = static_cast<std::int16_t>(charset); }
  std::int32_t Weight() const { return Description().weight; }
  void SetWeight(std::int32_t weight) { Own().weight = static_cast<std::int16_t>(weight); }
  bool Bold() const { return Description().Bold(); }
  void SetBold(VARIANT_BOOL bold) { Own().weight = bold ? 700 : 400; }
  bool Italic() const { return Description().italic; }
  void SetItalic(VARIANT_BOOL italic) { Own().italic = italic; }
  bool Underline() const { return Description().underline; }
  void SetUnderline(VARIANT_BOOL underline) { Own().underline = underline; }
  bool Strikethrough() const { return Description().strikethrough; }
  void SetStrikethrough(VARIANT_BOOL strikethrough) { Own().strikethrough = strikethrough; }

  // There is no system class of fonts here, so these give and take objects of this class.
  CZRFont* OleFont() { return own_ ? this : nullptr; }
  HRESULT SetOleFont(IUnknown* font);  // It copies the font. Null means to follow the parent.
  CZRFont* UsingOleFont();
  platform::ComPtr<CZRFont> Clone() const;

  bool IsDefault() const { return !own_; }
  void SaveProperties(CRPropertyEncoderBase& writer);
  bool LoadProperties(CRPropertyDecoderBase& reader);

 private:
  // Answers the own font for a change, after making it of the font in use if there was none.
  platform::FontDescription& Own();

  platform::WeakPtr<CZRFont> parent_;
  std::optional<platform::FontDescription> own_;
  mutable const platform::Font* font_ = nullptr;  // UsingFont keeps the object for own_ here.
};

}  // namespace ZRDefine
