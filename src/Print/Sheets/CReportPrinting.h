#pragma once

#include <memory>

#include "Print/Sheets/SheetWriter.h"
#include "define/Report/PagePrinting.h"

namespace ZRPrint {

// Makes the object that prints this report's pages and stores them as documents.
std::unique_ptr<ZRDefine::PagePrinting> CreatePagePrinting(ZRDefine::CZRReport& report,
                                                           SheetWriterCreator createWriter);

}  // namespace ZRPrint
