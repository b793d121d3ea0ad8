// A text with markup tags, as controls and stored pages hand it to a device.
#pragma once

#include <functional>
#include <string_view>

#include "Reuse/Draw/CTextFormatData.h"

namespace platform {
class Picture;
}

namespace ZRReuse {

struct CMarkupTextSource {
  std::u16string_view Text;  // from its beginning, whose tags also count for what follows
  std::size_t Start = 0;     // where this piece of it begins
  CTextFormatData Format;
  // The picture that a tag names by number, or null.
  std::function<const platform::Picture*(std::int32_t number)> GetImage;
};

}  // namespace ZRReuse
