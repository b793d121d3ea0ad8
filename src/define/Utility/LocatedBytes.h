// Whole files for hosts: failures are shown to the user, and the answer says whether it worked.
#pragma once

#include <string>
#include <string_view>

namespace ZRDefine {

// From a path or URL; empty when nothing came.
std::string ReadLocatedBytes(std::u16string_view location);
bool WriteLocatedBytes(std::u16string_view location, std::string_view bytes);

}  // namespace ZRDefine
