// The top of the engine, which knows all layers. It starts the engine up, offers the classes that
// hosts create, and joins the object model to the layers above it. entry_points.cpp holds the
// functions that hosts find in the library by name.
#pragma once

#include "define/Report/UpperLayers.h"
#include "platform/com/abi.h"

class CzregnModule final : public ZRDefine::UpperLayers {
 public:
  // The first call runs the start-up steps, so every function that a host may call first begins
  // with it. Loading the library alone changes nothing in the host.
  static CzregnModule& Attached();

  HRESULT GetClassObject(const CLSID& classId, const IID& id, void** result);
  // These two make the classes known to hosts by program id, and undo that.
  HRESULT Register();
  HRESULT Unregister();

 private:
  using CZRReport = ZRDefine::CZRReport;

  CzregnModule();

  std::unique_ptr<ZRDefine::PageGeneration> CreatePageGeneration(CZRReport& report) const override;
  std::unique_ptr<ZRDefine::PagePrinting> CreatePagePrinting(CZRReport& report) const override;
  bool ExportRun(CZRReport& report, const ZRDefine::CZRExportOption& option,
                 ZRReuse::CTaskMemBuffer& output) const override;
  void OnPagesSaved(CZRReport& report) const override;
  void ShowPreviewDialog(CZRReport& report, ZRPrintGenerateStyle style, bool isModal,
                         bool isMaximized) const override;
};
