// How scripts of either language meet the members of objects.
#pragma once

#include <string>

#include "platform/com/type_info.h"

namespace platform {

// A script does not say whether it calls a method or reads an indexed property.
inline constexpr std::uint16_t kCallOrRead = DISPATCH_METHOD | DISPATCH_PROPERTYGET;

// An object that describes no members has an empty list of them.
const InterfaceInfo& InterfaceOf(IDispatch& object);

// Members that take or give raw addresses are never for scripts. Those whose names begin with "_"
// are only for a host's own.
bool IsForScripts(const MemberInfo& member, bool withUnderscore = false);

// Gives a text such as "IZRField.AsFloat: the value has the wrong type".
std::u16string DescribeFailedCall(const InterfaceInfo& info, const MemberInfo& member, HRESULT code,
                                  bool isPut);

}  // namespace platform
