/*
 * Gives hosts the class factory interface and passes creation on to a plain function, called
 * through a guard. References aren't a lifetime here: the first one takes a lock on the module,
 * and dropping the last one gives it back.
 */
#include "Module/ClassFactory.h"

#include "platform/com/shell.h"

HRESULT ClassFactory::QueryInterface(const IID& id, void** result) {
  if (!result) return E_POINTER;
  const bool answers = id == IUnknown::iid || id == IClassFactory::iid;
  *result = answers ? this : nullptr;
  if (!answers) return E_NOINTERFACE;
  AddRef();
  return S_OK;
}

std::uint32_t ClassFactory::AddRef() {
  const auto count = ++references_;
  if (count == 1) platform::LockModule();
  return count;
}

std::uint32_t ClassFactory::Release() {
  const auto count = --references_;
  if (count == 0) platform::UnlockModule();
  return count;
}

HRESULT ClassFactory::CreateInstance(IUnknown* outer, const IID& id, void** result) {
  if (!result) return E_POINTER;
  *result = nullptr;
  if (outer && aggregation_ != kAggregates) return CLASS_E_NOAGGREGATION;
  const HRESULT code = platform::shell::Guard([&] { return create_(outer, id, result); });
  // A creator that reports success but leaves result null would give the host a null interface
  // under S_OK, so this becomes E_FAIL.
  return SUCCEEDED(code) && !*result ? E_FAIL : code;
}

HRESULT ClassFactory::LockServer(bool lock) {
  lock ? platform::LockModule() : platform::UnlockModule();
  return S_OK;
}
