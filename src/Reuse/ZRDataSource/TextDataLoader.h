// Loads a data text in whatever form it comes: XML, JSON or comma-separated values.
//
// HttpTransfer.h fetches the text from a file or a web server. This file recognises its form, and
// the reader of that form (DataTexts.h) reports what it finds to an adaptor. XML and JSON are read
// twice: the first reading lists the tables, so that the adaptor can say where each one goes before
// the first record comes.
#pragma once

#include "Reuse/ZRDataSource/TextDataAdaptor.h"

namespace ZRReuse {

enum class TextDataKind { Detect, Xml, Csv, Json };

// Answers false after a failure, which it has shown to the user with the name of the location. An
// empty text loads nothing and is no failure.
bool LoadTextData(IzrTextDataAdaptorBase& adaptor, std::u16string_view text, TextDataKind kind,
                  std::u16string_view location);

// Loads the text of a file or a web server in the same way. An empty location answers false.
bool LoadDataFromURL(IzrTextDataAdaptorBase& adaptor, std::u16string_view location,
                     std::u16string_view requestText, TextDataKind kind);

}  // namespace ZRReuse
