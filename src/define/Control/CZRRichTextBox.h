// A text with formats of its own, in RTF.
#pragma once

#include "define/Control/ControlKind.h"

namespace ZRDefine {

struct RichTextBoxSettings {
  VARIANT_BOOL CanGrow = 0;
  VARIANT_BOOL CanShrink = 0;
  platform::Text DataField;
  platform::Text RTF;
};

class CZRRichTextBox : public ControlKind<CZRRichTextBox, CZRControl, RichTextBoxSettings> {
 public:
  using Interface = IZRRichTextBox;
  static platform::ComPtr<CZRRichTextBox> Create(ControlOwner& owner);
  explicit CZRRichTextBox(ControlOwner& owner) : ControlKind(zrctRichTextBox, owner) {}

  HRESULT LoadFromFile(std::u16string_view location);
  HRESULT LoadFromMemory(std::uint64_t address, std::int32_t size);

  static const PropertyTable<CZRRichTextBox>& Properties();
};

}  // namespace ZRDefine
