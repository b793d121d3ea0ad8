// The room that texts take in a font of fixed width.
#pragma once

#include <cstdint>
#include <string_view>

namespace platform {

// Ideographs and their like take two places, combining marks none, and all others one. In a Chinese,
// Japanese or Korean locale also Greek, Cyrillic and some other letters take two, as they do in the
// fonts and code pages there.
std::int32_t PlacesOf(std::u16string_view text);

}  // namespace platform
