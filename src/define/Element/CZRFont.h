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
  // Inherits from the parent; without one it starts as the font of new reports.
  static platform::ComPtr<CZRFont> Create(CZRFont* parent = nullptr);
  explicit CZRFont(CZRFont* parent) : parent_(parent) {}

  const platform::FontDescription& Description() const;  // of the font in use
  const platform::Font* UsingFont() const;               // the same, to draw and measure with
  bool HasOwnFont() const { return own_.has_value(); }
  void SetOwnFont(const platform::FontDescription& font);
  void AssignProperties(const CZRFont& other);  // inherits when the other does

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

  // Fonts cross the interface as font objects: the one that holds the font.
  CZRFont* OleFont() { return own_ ? this : nullptr; }
  HRESULT SetOleFont(IUnknown* font);  // a copy of it; none inherits again
  CZRFont* UsingOleFont();
  platform::ComPtr<CZRFont> Clone() const;

  bool IsDefault() const { return !own_; }
  void SaveProperties(CRPropertyEncoderBase& writer);
  bool LoadProperties(CRPropertyDecoderBase& reader);

 private:
  platform::FontDescription& Own();  // to be changed

  platform::WeakPtr<CZRFont> parent_;
  std::optional<platform::FontDescription> own_;
  mutable const platform::Font* font_ = nullptr;  // own_, once it was used
};

}  // namespace ZRDefine
