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
  // The text is here from its beginning, since the tags before Start count for what follows them.
  std::u16string_view Text;
  std::size_t Start = 0;  // The piece that is drawn or measured begins here.
  CTextFormatData Format;
  // Answers the picture that a tag names by its number, or null.
  std::function<const platform::Picture*(std::int32_t number)> GetImage;
};

}  // namespace ZRReuse
