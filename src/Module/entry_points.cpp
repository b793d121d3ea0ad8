// The functions that a host finds in the library by name.
#include "Module/CzregnModule.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Window/UserInterface.h"
#include "platform/com/control.h"
#include "platform/com/shell.h"
#include "platform/text/encoding.h"
#include "platform/text/locale.h"

// The result is a factory, not an object of the class; the host then calls CreateInstance on it.
HRESULT DllGetClassObject(const CLSID& classId, const IID& id, void** result) {
  return CzregnModule::Attached().GetClassObject(classId, id, result);
}

// Factories in use and calls of LockServer raise this count, and S_FALSE asks the host to keep the
// library.
HRESULT DllCanUnloadNow() { return platform::ModuleLockCount() == 0 ? S_OK : S_FALSE; }

HRESULT DllRegisterServer() { return CzregnModule::Attached().Register(); }
HRESULT DllUnregisterServer() { return CzregnModule::Attached().Unregister(); }

HRESULT ZRSetLocale(std::uint16_t language) {
  // Start-up sets a locale and language of its own. It has to run before the host's choice is
  // stored, or a later first call could replace that choice.
  CzregnModule::Attached();
  return platform::shell::Guard([=] {
    platform::SetLocale(language);
    ZRReuse::SelectLanguage(language);
    return S_OK;
  });
}

HRESULT ZRSetAnsiCodePage(std::uint32_t codePage) {
  return platform::SetAnsiCodePage(codePage) ? S_OK : E_INVALIDARG;
}

HRESULT ZRProcessEvents(std::int32_t milliseconds) {
  CzregnModule::Attached();
  return platform::shell::Guard([=] {
    // A negative time counts as 0.
    ZRReuse::UserInterfaceOfControls().ProcessEvents(std::max(milliseconds, 0));
    return S_OK;
  });
}
