// The larger parts of an XML workbook. Strict readers insist on the order of their elements.
#pragma once

#include "Export/Workbook/CXlsBook.h"
#include "Export/Workbook/Xml/CXmlPackage.h"

namespace ZRExport {

// Both answer a name below the folder xl, for an index of the book's sheets or pictures.
inline std::string PartOfSheet(std::size_t index) {
  return "worksheets/sheet" + std::to_string(index + 1) + ".xml";
}
inline std::string PartOfPicture(std::size_t index) {
  return "media/image" + std::to_string(index + 1) + ".jpeg";
}

void WriteXmlStyles(const CXlsBook& book, CXmlPackage& xml);
// Writes the sheet, and the drawing that places its pictures if it has any.
void WriteXmlSheet(const CXlsBook& book, std::size_t index, CXmlPackage& xml);

}  // namespace ZRExport
