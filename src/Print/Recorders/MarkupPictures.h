// Markup text names pictures by their numbers in its report. On a page, which may show texts of
// several reports, the numbers are those of the page's pictures.
#pragma once

#include <string>

#include "Print/Records/CPageResources.h"
#include "Reuse/Draw/CMarkupTextSource.h"

namespace ZRPrint {

struct CStoredMarkup {
  std::u16string Text;
  std::int32_t Start;  // This is the source's start, as a position in the changed text.
};
// Adds the text's pictures to the resources, and answers the text with their new numbers.
CStoredMarkup StoreMarkupPictures(const CMarkupTextSource& source, CPageResources& resources);

}  // namespace ZRPrint
