/*
 * Assembles the whole workbook through one CXmlPackage: the list of sheets, the sheets, styles,
 * shared texts and pictures. Parts refer to each other by names and ids that follow from positions
 * in the book, so a reference can be written before its target. Closing comes last, because it
 * adds the list of all content types.
 */
#include "Export/Workbook/Xml/XmlWorkbook.h"

#include "Export/Workbook/Xml/XmlParts.h"

namespace ZRExport {
namespace {

void WriteListOfSheets(const CXlsBook& book, CXmlPackage& xml) {
  const std::string part = "xl/workbook.xml";
  // This relation of the package itself is how a reader finds the workbook.
  xml.AddRelations("", {{"officeDocument", part}});
  xml.BeginPart(part, "spreadsheetml.sheet.main");
  xml << "<workbook" << kSheetNamespace << kRelationNamespace << "><bookViews>"
      << R"(<workbookView xWindow="240" yWindow="15" windowWidth="16095" windowHeight="9660"/>)"
      << "</bookViews><sheets>";
  std::vector<CXmlPackage::Relation> relations;
  for (const CXlsSheet& sheet : book.Sheets) {
    // The size is the sheet's index before the push and its number after it. The first sheet is
    // thus sheet1.xml, with sheetId 1 and rId1.
    relations.push_back({"worksheet", PartOfSheet(relations.size())});
    xml << R"(<sheet name=")" << sheet.Name << R"(" sheetId=")" << relations.size()
        << R"(" r:id="rId)" << relations.size() << R"("/>)";
  }
  xml << "</sheets></workbook>";
  // These follow the sheets so as not to shift their ids: with three sheets they become rId4 and
  // rId5.
  relations.push_back({"styles", "styles.xml"});
  relations.push_back({"sharedStrings", "sharedStrings.xml"});
  xml.AddRelations(part, relations);
}

void WriteTexts(const CXlsBook& book, CXmlPackage& xml) {
  xml.BeginPart("xl/sharedStrings.xml", "spreadsheetml.sharedStrings");
  xml << "<sst" << kSheetNamespace << R"( count=")" << book.CountStringCells()
      << R"(" uniqueCount=")" << book.Texts.size() << R"(">)";
  for (const std::u16string& text : book.Texts) {
    // Readers may trim outer blanks unless told to preserve them. The comparison also catches tabs
    // and line breaks, which lie below the space. A text must not be empty, as front and back need
    // a character.
    const bool hasOuterBlanks = text.front() <= u' ' || text.back() <= u' ';
    xml << (hasOuterBlanks ? R"(<si><t xml:space="preserve">)" : "<si><t>") << text << "</t></si>";
  }
  xml << "</sst>";
}

}  // namespace

void WriteXmlWorkbook(const CXlsBook& book, ZRReuse::CTaskMemBuffer& output) {
  CXmlPackage xml;
  WriteListOfSheets(book, xml);
  for (std::size_t i = 0; i < book.Sheets.size(); ++i) WriteXmlSheet(book, i, xml);
  WriteXmlStyles(book, xml);
  WriteTexts(book, xml);
  for (std::size_t i = 0; i < book.Pictures.size(); ++i) {
    xml.AddJpeg("xl/" + PartOfPicture(i), book.Pictures[i]);
  }
  xml.Close(output);
}

}  // namespace ZRExport
