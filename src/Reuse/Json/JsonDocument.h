// JSON documents whose root is an object or an array.
//
// The reader forgives what data in the field has: missing commas, unquoted words. Nesting is
// limited, so that no text from outside can exhaust the stack.
#pragma once

#include "Reuse/Json/JsonNode.h"

namespace veltrane {

inline constexpr int kMaxJsonDepth = 256;

template <class RootNode>
class CBaseJson {
 public:
  RootNode Root;

  // The text must start at the root's opening bracket. Answers the position behind the closing one.
  // After an error it answers 0 and fills in the error's text; the document is then of no use.
  std::size_t Parse(std::u16string_view text, std::u16string& error);
  std::u16string ToText(std::u16string_view separator = {}) const {
    std::u16string text;
    Root.Write(text, separator);
    return text;
  }
};

using CObjectJson = CBaseJson<CJsonObjectNode>;
using CArrayJson = CBaseJson<CJsonArrayNode>;

}  // namespace veltrane
