#include "define/Control/CZRRichTextBox.h"

#include "define/Utility/HostMemory.h"
#include "define/Utility/LocatedBytes.h"
#include "platform/text/encoding.h"
#include "shells/IZRRichTextBox.h"

namespace ZRDefine {

const PropertyTable<CZRRichTextBox>& CZRRichTextBox::Properties() {
  static const PropertyTable<CZRRichTextBox> table{
      Include(CZRControl::Properties()),
      Property(u"CanGrow", &CZRRichTextBox::CanGrow),
      Property(u"CanShrink", &CZRRichTextBox::CanShrink),
      StringProperty(u"DataField", &CZRRichTextBox::DataField),
      TextProperty(u"RTF", &CZRRichTextBox::RTF),
  };
  return table;
}

platform::ComPtr<CZRRichTextBox> CZRRichTextBox::Create(ControlOwner& owner) {
  return platform::MakeObject<CZRRichTextBox>(owner);
}

// Nothing but a missing argument is the host's fault; the user sees why a file gave no text.
HRESULT CZRRichTextBox::LoadFromFile(std::u16string_view location) {
  if (!location.data()) return E_INVALIDARG;
  const auto bytes = ReadLocatedBytes(location);
  RTF = bytes.empty() ? platform::Text() : platform::FromBytes(bytes, platform::AnsiCodePage());
  return S_OK;
}

HRESULT CZRRichTextBox::LoadFromMemory(std::uint64_t address, std::int32_t size) {
  const auto bytes = BytesAt(address, size);
  if (bytes.empty()) return E_INVALIDARG;
  RTF = platform::FromBytes(bytes, platform::AnsiCodePage());
  return S_OK;
}

}  // namespace ZRDefine
