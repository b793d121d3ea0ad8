// Changes what JScript allows and standard JavaScript doesn't, before a text is compiled. Lines
// stay where they are.
//
//   chart.Value(0, 1) = 3   chart["Value="](0, 1).value = 3   "Value=" gives a place to assign
//   rs.Next                 rs[["Next"]]                      the binding calls such a method
//   rs.RecordCount()        rs[[["RecordCount"]]]()           the binding reads such a property
//   if (a) {}; else {}      if (a) {} else {}
//
// A script's own objects take a name in arrays as the plain name, so they work as before.
#pragma once

#include <span>
#include <string>
#include <string_view>

#include "platform/com/type_info.h"

namespace platform {

// No array around a name leaves its use as written, one makes it Read, and two make it Called.
enum class MemberUse { AsWritten, Read, Called };

bool IsMethodWithoutArguments(const MemberInfo& member);

// Only the names of the interfaces' members are put into arrays.
std::u16string RewriteJScript(std::u16string_view script,
                              std::span<const InterfaceInfo* const> interfaces);

}  // namespace platform
