// Hosts ask the report for pages, prints, exports and previews, but the code for these stands in
// the layers above the object model. This class is all that the object model knows of them.
// Module/CzregnModule.h implements it.
#pragma once

#include <memory>

#include "zregn6.h"

namespace ZRReuse {
class CTaskMemBuffer;
}

namespace ZRDefine {

class CZRExportOption;
class CZRReport;
class PageGeneration;
class PagePrinting;

class UpperLayers {
 public:
  // The first call starts the engine up. This is the only function that is declared in one layer
  // and defined in a higher one.
  static const UpperLayers& Get();

  virtual std::unique_ptr<PageGeneration> CreatePageGeneration(CZRReport& report) const = 0;
  virtual std::unique_ptr<PagePrinting> CreatePagePrinting(CZRReport& report) const = 0;
  // Makes the bytes of the files that the option describes. It answers false when the user has
  // been told what failed, and throws other failures.
  virtual bool ExportRun(CZRReport& report, const CZRExportOption& option,
                         ZRReuse::CTaskMemBuffer& output) const = 0;
  // The user has the pages that the report holds, if any, in a file now.
  virtual void OnPagesSaved(CZRReport& report) const = 0;
  virtual void ShowPreviewDialog(CZRReport& report, ZRPrintGenerateStyle style, bool isModal,
                                 bool isMaximized) const = 0;

 protected:
  ~UpperLayers() = default;
};

}  // namespace ZRDefine
