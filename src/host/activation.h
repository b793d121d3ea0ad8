// Creates objects of the engine by program id.
#pragma once

#include <string>
#include <string_view>

#include "platform/com/abi.h"
#include "platform/com/pointer.h"

// The id may lack its version ("zregn.ZorbelReport"). The engine is the library that is
// registered for the class, else the one beside this program, else the one on the loader's path.
// Throws std::runtime_error, which says why there is no object.
platform::ComPtr<IDispatch> CreateObject(std::u16string_view programId);

// Lets the engine's windows work for that long. It throws as CreateObject does.
void ProcessEvents(std::int32_t milliseconds);

// Sets the engine's locale, code page and language by a name such as "en-US". Throws for an unknown
// one.
void UseLocale(const std::string& name);
