// Runs VBScript against objects behind IDispatch: the whole language except classes, regular
// expressions and running texts as code. A script makes no objects of its own.
//
// A text is parsed once into a tree (tree.h). executor.h runs the statements of a procedure, and
// evaluator.h its expressions. Nesting, recursion and memory are limited, so that a faulty script
// ends in an error. Its time is not limited, unless the options say so.
#pragma once

#include <limits>
#include <memory>

#include "platform/script/interpreter.h"

namespace platform {

struct VBScriptOptions {
  std::function<void(std::u16string_view)> showMessage;  // MsgBox calls it.
  // The limit holds for all scripts of the interpreter together.
  std::uint64_t mostSteps = std::numeric_limits<std::uint64_t>::max();
};

std::unique_ptr<ScriptInterpreter> CreateVBScriptEngine(VBScriptOptions options);

}  // namespace platform
