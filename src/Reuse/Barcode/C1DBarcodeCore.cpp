/*
 * Looks up the row of a linear type, filters the text where the type wants digits, and runs the
 * encoder, which may rewrite the text into the caption.
 */
#include "Reuse/Barcode/C1DBarcodeCore.h"

#include "Reuse/Barcode/BarcodeTypes.h"
#include "platform/text/locale.h"

namespace ZRReuse {

LinearSymbol C1DBarcodeCore::Encode(std::string text) const {
  const BarcodeTypeRow row = RowOf(Type);
  const auto* const type = std::get_if<LinearType>(&row);
  if (!type) return {};
  if (type->Characters == CharacterSet::Digits)
    std::erase_if(text, [](char c) { return !platform::IsDigit(c); });
  // Tested after the filter, which may leave nothing of a text such as ABC.
  if (text.empty()) return {};
  Bars bars = type->Encode(text, CheckSum);
  return {std::move(bars.Runs), std::move(text)};
}

}  // namespace ZRReuse
