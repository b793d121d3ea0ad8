#include "platform/com/text.h"

#include <cstdio>

namespace platform {

std::u16string TextOfGuid(const GUID& id) {
  char text[39];
  const std::uint8_t* b = id.data4;
  std::snprintf(text, sizeof text, "{%08X-%04X-%04X-%02X%02X-%02X%02X%02X%02X%02X%02X}", id.data1,
                id.data2, id.data3, b[0], b[1], b[2], b[3], b[4], b[5], b[6], b[7]);
  return {text, text + 38};
}

}  // namespace platform
