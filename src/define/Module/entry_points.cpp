// What a host finds in the library by name.
#include "define/Module/CzregnModule.h"
#include "platform/com/object.h"

HRESULT DllGetClassObject(const CLSID& classId, const IID& id, void** result) {
  return CzregnModule::Attached().GetClassObject(classId, id, result);
}

// This asks for the lock count without going through Attached, so the question alone does not run
// the start-up steps.
HRESULT DllCanUnloadNow() { return platform::ModuleLockCount() == 0 ? S_OK : S_FALSE; }

HRESULT DllRegisterServer() { return CzregnModule::Attached().Register(); }
HRESULT DllUnregisterServer() { return CzregnModule::Attached().Unregister(); }
