#pragma once

#include <functional>

#include "platform/com/shell.h"

// No exception may pass through Qt, so each call into the engine shows the user what it throws.
inline void RunAndShowFailure(const std::function<void()>& call) {
  try {
    call();
  } catch (...) {
    platform::shell::BoundaryFailure();
  }
}
