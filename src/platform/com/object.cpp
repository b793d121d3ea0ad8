#include "platform/com/object.h"

#include <atomic>
#include <new>

#include "platform/com/shell.h"

namespace platform {

namespace {
std::atomic<std::int32_t> moduleLocks{0};
BoundaryHandler boundaryHandler = nullptr;
}  // namespace

void LockModule() { ++moduleLocks; }
void UnlockModule() { --moduleLocks; }
std::int32_t ModuleLockCount() { return moduleLocks; }

Object::~Object() {
  if (locksModule_) UnlockModule();
}

std::uint32_t Object::Release() {
  if (references_ != 1) return --references_;
  if (anchor_) *anchor_ = nullptr;
  // A destructor may count references to its own object; they must not end it again.
  references_ = 0x40000000;
  delete this;
  return 0;
}

void Object::LeaveModuleUnlocked() {
  if (std::exchange(locksModule_, false)) UnlockModule();
}

const std::shared_ptr<Object*>& Object::LifeAnchor() {
  if (!anchor_) anchor_ = std::make_shared<Object*>(this);
  return anchor_;
}

void SetBoundaryHandler(BoundaryHandler handler) { boundaryHandler = handler; }

HRESULT shell::BoundaryFailure() noexcept {
  try {
    throw;
  } catch (const HResultError& error) {
    return error.code;
  } catch (const std::bad_alloc&) {
    return E_OUTOFMEMORY;
  } catch (...) {
    return boundaryHandler ? boundaryHandler() : E_FAIL;
  }
}

}  // namespace platform
