// Which pages a print job asks for.
#pragma once

#include <cstdint>
#include <vector>

#include "define/Printer/CZRPrinter.h"

namespace ZRPrint {

// The numbers of the pages, from 1, in the order of printing. A page may come several times; pages
// that there are not are left out.
std::vector<std::int32_t> SelectPages(const ZRDefine::PrintJobSettings& job,
                                      std::int32_t pageCount);

}  // namespace ZRPrint
