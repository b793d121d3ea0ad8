/*
 * Starts the engine once and hands out class factories from one table, which registration uses
 * too. The first call of Attached builds the module object, whose constructor runs the start-up
 * steps and sets ShowFailure as the boundary handler. GetClassObject then finds a class by its id.
 */
#include "define/Module/CzregnModule.h"

#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "define/Module/DisplayViewerClasses.h"
#include "define/Module/PrintViewerClasses.h"
#include "define/Module/Registration.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "platform/com/shell.h"
#include "platform/files/module_file.h"
#include "zregn6.h"

namespace {

// The temporary pointer gives up its reference at the end of the statement, so the report lives on
// by the reference that QueryInterface has added for the caller.
HRESULT CreateReport(IUnknown*, const IID& id, void** result) {
  return ZRDefine::CZRReport::Create()->QueryInterface(id, result);
}

// The factories live in these rows and hosts get interfaces of them, so the table must last as
// long as the module.
CreatableClass objectMap[] = {
    {.id = CLSID_ZorbelReport,
     .programId = ProgID_ZorbelReport,
     .description = u"ZorbelReport Class 6.0",
     .factory{CreateReport}},
    {.id = CLSID_ZRDisplayViewer,
     .programId = ProgID_ZRDisplayViewer,
     .description = u"ZorbelReport DisplayViewer 6.0",
     .toolboxBitmap = u"206",
     .factory{CreateDisplayViewer}},
    {.id = CLSID_ZRDisplayViewerProps,
     .programId = ProgID_ZRDisplayViewerProps,
     .description = u"ZRDisplayViewerProps 6.0 Class",
     .programmable = false,
     .factory{CreateDisplayViewerProps, ClassFactory::kAggregates}},
    {.id = CLSID_ZRPrintViewer,
     .programId = ProgID_ZRPrintViewer,
     .description = u"ZorbelReport PrintViewer 6.0",
     .toolboxBitmap = u"109",
     .insertable = true,
     .factory{CreatePrintViewer}},
    {.id = CLSID_ZRPrintViewerProps,
     .programId = ProgID_ZRPrintViewerProps,
     .description = u"ZRPrintViewerProps 6.0 Class",
     .programmable = false,
     .factory{CreatePrintViewerProps}},
};

// The host's call ends well: what went wrong is for the user, and its result stays empty.
HRESULT ShowFailure() {
  // Rethrowing gives the current exception its type back. This works only while an exception is
  // being handled; without one the program would end.
  try {
    throw;
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  } catch (const platform::FontError& error) {
    ZRDefine::ShowFontFailure(error);
  } catch (...) {
    ZRReuse::ShowErrorMessageByIdIfEnabled(26001);
  }
  return S_OK;
}

}  // namespace

CzregnModule::CzregnModule() {
  platform::ModuleFile();  // before the host leaves the folder from which it loaded the engine
  ZRReuse::InitLocaleAndLanguage();
  platform::SetBoundaryHandler(ShowFailure);
}

CzregnModule& CzregnModule::Attached() {
  static CzregnModule module;
  return module;
}

HRESULT CzregnModule::GetClassObject(const CLSID& classId, const IID& id, void** result) {
  // The result is cleared before the search, so a class that is not in the table leaves null.
  if (!result) return E_POINTER;
  *result = nullptr;
  for (CreatableClass& creatable : objectMap) {
    if (creatable.id == classId) return creatable.factory.QueryInterface(id, result);
  }
  return CLASS_E_CLASSNOTAVAILABLE;
}

HRESULT CzregnModule::Register() { return RegisterClasses(objectMap); }
HRESULT CzregnModule::Unregister() { return UnregisterClasses(objectMap); }
