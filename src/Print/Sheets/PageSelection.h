// Which pages a print job asks for.
#pragma once

#include <cstdint>
#include <vector>

#include "define/Printer/CZRPrinter.h"

namespace ZRPrint {

// Answers the numbers of the pages, from 1, in the order of printing. A page may come several
// times. Numbers of pages that don't exist are left out.
std::vector<std::int32_t> SelectPages(const ZRDefine::PrintJobSettings& job,
                                      std::int32_t pageCount);

}  // namespace ZRPrint
