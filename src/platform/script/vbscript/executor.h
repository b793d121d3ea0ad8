// Runs the statements of a procedure.
#pragma once

#include "platform/script/vbscript/world.h"

namespace platform::vbscript {

// There is one argument for each parameter. Gives the result of a Function, and throws the Error
// that the procedure did not go on after, with its line.
Value RunProcedure(World& world, const Procedure& procedure, std::span<Variable* const> arguments);

// Fails when scripts, through whatever events, have taken as much of the thread's stack as they
// may.
void RequireStack();

}  // namespace platform::vbscript
