#include "Reuse/Format/CBooleanFormat.h"

#include "Reuse/Messages/Language.h"

namespace ZRReuse {

constexpr std::uint32_t kYesText = 29064, kNoText = 29063;

void CBooleanFormat::Parse(std::u16string_view format) {
  if (format.empty()) {
    trueText_ = GetLangString(kYesText);
    falseText_ = GetLangString(kNoText);
    return;
  }
  const std::size_t colon = format.find(u':');
  trueText_ = format.substr(0, colon);
  falseText_ = colon == format.npos ? std::u16string_view() : format.substr(colon + 1);
}

}  // namespace ZRReuse
