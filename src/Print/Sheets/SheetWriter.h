// Writes sheets as the document that a printer takes. Printers take PDF, so the writer stands with
// the PDF device, in Export/.
#pragma once

#include <memory>
#include <string_view>

#include "Print/Records/CRecordPlayer.h"
#include "Print/Sheets/CSheetLayout.h"
#include "Reuse/Files/CTaskMemBuffer.h"

namespace ZRPrint {

// What fails is thrown as CZRException; the writer is of no use then.
class SheetWriter {
 public:
  virtual ~SheetWriter() = default;

  virtual void BeginSheet(const Sheet& sheet) = 0;
  // The transform leads from pixels of the page to points from the top left of the sheet.
  virtual void PrintPageOnPrinter(const CGeneratedPage& page, const platform::Transform& place,
                                  PageColors colors) = 0;
  virtual void EndSheet() = 0;
  virtual void Close(ZRReuse::CTaskMemBuffer& document) = 0;
};

using SheetWriterCreator = std::unique_ptr<SheetWriter> (*)(std::u16string_view title);

}  // namespace ZRPrint
