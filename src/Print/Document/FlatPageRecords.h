// Documents store a page flat: as packed records of little-endian numbers, which name the page
// set's fonts and pictures by number. A picture's number has 16 bits there, so a document holds at
// most 65,536 different pictures.
#pragma once

#include <string>

#include "Print/Pages/CPageSet.h"

namespace ZRPrint {

std::string FlattenPageRecords(const CPageSet& pageSet, const CGeneratedPage& page);

// Adds the page to the page set, whose fonts and pictures are there already. Unknown records are
// left out; a damaged page throws CZRException.
void UnflattenPageRecords(std::string_view flat, CPageSet& pageSet);

}  // namespace ZRPrint
