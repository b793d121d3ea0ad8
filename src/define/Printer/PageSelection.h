// Which pages a print job asks for.
#pragma once

#include <cstdint>
#include <vector>

#include "define/Printer/CZRPrinter.h"

namespace ZRDefine {

// Answers the numbers of the pages, from 1, in the order of printing. A page may come several
// times. Numbers of pages that don't exist are left out.
std::vector<std::int32_t> SelectPages(const PrintJobSettings& job, std::int32_t pageCount);

// Tells whether the job's range holds any page of a report with so many, be it odd or even.
bool HoldsPages(const PrintJobSettings& job, std::int32_t pageCount);

}  // namespace ZRDefine
