/*
 * One process-wide recursive mutex is held from a FontLock's construction to its destruction.
 */
#include "platform/fonts/font_lock.h"

#include <mutex>

namespace platform {

static std::recursive_mutex fontMutex;

FontLock::FontLock() { fontMutex.lock(); }
FontLock::~FontLock() { fontMutex.unlock(); }

}  // namespace platform
