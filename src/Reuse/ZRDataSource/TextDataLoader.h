// Data texts in whatever form they come: XML, JSON or comma-separated values.
#pragma once

#include "Reuse/ZRDataSource/TextDataAdaptor.h"

namespace ZRReuse {

enum class TextDataKind { Detect, Xml, Csv, Json };

// False after a failure, which has been shown to the user under the name of the location. An
// empty text loads nothing and is no failure.
bool LoadTextData(IzrTextDataAdaptorBase& adaptor, std::u16string_view text, TextDataKind kind,
                  std::u16string_view location);

// The same for a file or a web server; false for an empty location too.
bool LoadDataFromURL(IzrTextDataAdaptorBase& adaptor, std::u16string_view location,
                     std::u16string_view requestText, TextDataKind kind,
                     std::u16string_view hostPage = {});

}  // namespace ZRReuse
