/*
 * Starts the engine once per process, finds the class factory for a class id and answers the
 * object model's calls for work in higher layers. Control enters through Attached, which builds
 * the one module object. From there GetClassObject leads a host to a factory in objectMap, and the
 * same table feeds registration. The overrides below reach the print, export and viewer code, so
 * the object model needs to know just the UpperLayers interface.
 */
#include "Module/CzregnModule.h"

#include <algorithm>

#include "Export/ExportRun.h"
#include "Export/PdfSheetWriter.h"
#include "Module/Registration.h"
#include "Print/Pages/PageTexts.h"
#include "Print/PrintEngine/CPrintEngine.h"
#include "Print/Sheets/CReportPrinting.h"
#include "Reuse/Messages/Language.h"
#include "Reuse/Messages/Messages.h"
#include "Viewer/Display/CZRDisplayViewer.h"
#include "Viewer/Display/CZRDisplayViewerProps.h"
#include "Viewer/Preview/CPrintPreviewDlg.h"
#include "Viewer/Preview/CZRPrintViewer.h"
#include "Viewer/Preview/CZRPrintViewerProps.h"
#include "define/Report/CZRReport.h"
#include "define/Report/ReportFailure.h"
#include "platform/com/shell.h"
#include "platform/files/module_file.h"
#include "user_texts.h"
#include "zregn6.h"

namespace {

// The outer object is ignored here. That holds because ClassFactory refuses one with
// CLASS_E_NOAGGREGATION before it calls the creator of a class that stands alone.
template <class Class>
HRESULT Create(IUnknown*, const IID& id, void** result) {
  return Class::Create()->QueryInterface(id, result);
}

// The table can't be const, since each factory in it counts its references and hosts hold pointers
// to these very factories. A class with a toolboxBitmap is also registered as a control.
CreatableClass objectMap[] = {
    {.id = CLSID_ZorbelReport,
     .programId = ProgID_ZorbelReport,
     .description = u"ZorbelReport Class 6.0",
     .factory{Create<ZRDefine::CZRReport>}},
    {.id = CLSID_ZRDisplayViewer,
     .programId = ProgID_ZRDisplayViewer,
     .description = u"ZorbelReport DisplayViewer 6.0",
     .toolboxBitmap = u"206",
     .factory{Create<ZRDisplay::CZRDisplayViewer>}},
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
     .factory{Create<ZRPrint::CZRPrintViewer>}},
    {.id = CLSID_ZRPrintViewerProps,
     .programId = ProgID_ZRPrintViewerProps,
     .description = u"ZRPrintViewerProps 6.0 Class",
     .programmable = false,
     .factory{CreatePrintViewerProps}},
};

// Shows the user an exception that has reached a shell. The host's call succeeds all the same, with
// an empty result.
HRESULT ShowFailure() {
  // The bare throw raises the current exception again to sort it by type. This function must
  // therefore be called from within a catch block: with no exception in flight, the throw would
  // end the process.
  try {
    throw;
  } catch (const ZRReuse::CZRException& exception) {
    ZRReuse::ShowExceptionMessageIfEnabled(exception);
  } catch (const platform::FontError& error) {
    ZRDefine::ShowFontFailure(error);
  } catch (...) {
    ZRReuse::ShowErrorMessageByIdIfEnabled(TextId::UnknownError);
  }
  return S_OK;
}

}  // namespace

// The handler that shows failures is set last, when the language for its messages has been chosen.
CzregnModule::CzregnModule() {
  // A relative path to the library must be resolved before the host changes its working folder.
  platform::ModuleFile();
  ZRReuse::InitLocaleAndLanguage();
  platform::SetBoundaryHandler(ShowFailure);
}

CzregnModule& CzregnModule::Attached() {
  // The language runs this initialisation once, even when several threads arrive together: the
  // others wait until it is done. If the constructor throws, the next call tries again.
  static CzregnModule module;
  return module;
}

HRESULT CzregnModule::GetClassObject(const CLSID& classId, const IID& id, void** result) {
  if (!result) return E_POINTER;
  *result = nullptr;
  for (CreatableClass& creatable : objectMap) {
    // A known class with an interface that factories lack answers E_NOINTERFACE from here;
    // CLASS_E_CLASSNOTAVAILABLE is left for an unknown class id.
    if (creatable.id == classId) return creatable.factory.QueryInterface(id, result);
  }
  return CLASS_E_CLASSNOTAVAILABLE;
}

HRESULT CzregnModule::Register() { return RegisterClasses(objectMap); }
HRESULT CzregnModule::Unregister() { return UnregisterClasses(objectMap); }

// --- what the object model asks of the layers above it -----------------------------------------

const ZRDefine::UpperLayers& ZRDefine::UpperLayers::Get() { return CzregnModule::Attached(); }

std::unique_ptr<ZRDefine::PageGeneration> CzregnModule::CreatePageGeneration(
    CZRReport& report) const {
  return std::make_unique<ZRPrint::CPrintEngine>(report);
}

std::unique_ptr<ZRDefine::PagePrinting> CzregnModule::CreatePagePrinting(CZRReport& report) const {
  // The PDF writer is handed over as a function, so the printing code gets it without naming the
  // export layer itself.
  return ZRPrint::CreatePagePrinting(report, ZRExport::CreatePdfSheetWriter);
}

bool CzregnModule::ExportRun(CZRReport& report, const ZRDefine::CZRExportOption& option,
                             ZRReuse::CTaskMemBuffer& output) const {
  return ZRExport::ExportRun(report, option, output);
}

void CzregnModule::OnPagesSaved(CZRReport& report) const {
  const auto pages = ZRPrint::CPrintEngine::Of(report).GetResultPages();
  // The pages may be absent, and then there is nothing to note.
  if (pages) std::ranges::for_each(pages->Pages, ZRPrint::NoteSaved);
}

void CzregnModule::ShowPreviewDialog(CZRReport& report, ZRPrintGenerateStyle style, bool isModal,
                                     bool isMaximized) const {
  ZRPrint::ShowPreviewDialog(report, style, isModal, isMaximized);
}
