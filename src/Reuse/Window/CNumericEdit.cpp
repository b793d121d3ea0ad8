#include "Reuse/Window/CNumericEdit.h"

#include <charconv>

#include "platform/text/locale.h"

namespace ZRReuse {

double CNumericEdit::GetValue() const { return platform::LeadingDouble(item_.Text); }

void CNumericEdit::SetValue(double value) const {
  char digits[32];
  auto [end, error] =
      std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, decimals_);
  if (error != std::errc()) end = digits;
  std::u16string& text = item_.Text.assign(digits, end);
  if (zeros_ == kKeepZeros || text.find(u'.') == text.npos) return;
  text.erase(text.find_last_not_of(u'0') + 1);
  if (text.back() == u'.') text.pop_back();
}

}  // namespace ZRReuse
