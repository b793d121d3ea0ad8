// Reads and writes whole files for hosts, at a path or a web address. Failures are shown to the
// user and not thrown.
#pragma once

#include <string>
#include <string_view>

namespace ZRDefine {

// The answers of these two are empty after a failure. What a text in the data names has limits
// (LoadBytesNamedByData).
std::string ReadLocatedBytes(std::u16string_view location);
std::string ReadBytesNamedByData(std::u16string_view location);
bool WriteLocatedBytes(std::u16string_view location, std::string_view bytes);

}  // namespace ZRDefine
