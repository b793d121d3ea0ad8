// Values on their way between JScript and the engine. The objects behind IDispatch are not among
// them: they are the business of binding.h, which also says when Duktape may raise an error.
#pragma once

#include <duktape.h>

#include <stdexcept>
#include <string>

#include "platform/com/variant.h"

namespace platform {

// This exception ends a call from a script. Its text and its code become an Error of the script.
struct CallFailure : std::runtime_error {
  CallFailure(const std::string& text, HRESULT failure) : runtime_error(text), code(failure) {}
  HRESULT code;
};

// Converts the value at that index of the stack. A date becomes its local time and any other object
// its text, both through that function of the prelude. It raises no error, but throws CallFailure.
Variant VariantOfScriptValue(duk_context* heap, duk_idx_t index, void* plainValue);

// Pushes the value, and makes a date through that function of the prelude. Since it may raise an
// error, it keeps a text in the caller's buffer and not in its own frame.
void PushScriptValue(duk_context* heap, const VARIANT& value, void* makeDate, std::string& buffer);

}  // namespace platform
