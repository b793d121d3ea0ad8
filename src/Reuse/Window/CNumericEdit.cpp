/*
 * Converts between a form item's text and a double, with the zeros setting choosing the formatter
 * that writes the decimals.
 */
#include "Reuse/Window/CNumericEdit.h"

#include "platform/text/locale.h"

namespace ZRReuse {

double CNumericEdit::GetValue() const { return platform::LeadingDouble(item_.Text); }

void CNumericEdit::SetValue(double value) const {
  item_.Text = zeros_ == kKeepZeros ? platform::FixedText(value, decimals_)
                                    : platform::ShortFixedText(value, decimals_);
}

}  // namespace ZRReuse
