/*
 * Gathers markup, texts and numbers into the entries of one zip file. Output collects in piece_ up
 * to length_ and goes to zip_ when MakeRoom is called, which has to happen before an entry begins
 * or the zip closes, or the tail of one part would land in the next or be lost. BeginPart notes
 * each content type in types_, so Close can write that list only after the last part.
 */
#include "Export/Workbook/Xml/CXmlPackage.h"

#include <algorithm>
#include <utility>

#include "Reuse/Text/HexDigits.h"
#include "Reuse/Text/MarkupEscape.h"
#include "platform/text/characters.h"
#include "platform/text/encoding.h"

namespace ZRExport {
namespace {

// Workbooks write a character that XML can't hold as _xHHHH_.
bool LooksEscaped(std::u16string_view text) {
  // The shortest match is seven units long: _x, four hex digits and _. A cell that really says
  // _x0041_ would be read back as A, so the caller escapes its first underscore too.
  const auto isHex = [](char16_t c) { return ZRReuse::HexDigit(c) >= 0; };
  return text.size() >= 7 && text.starts_with(u"_x") && text[6] == u'_' &&
         std::ranges::all_of(text.substr(2, 4), isHex);
}

// Readers of XML would drop a carriage return.
bool FitsInXml(char32_t c) { return c != u'\r' && ZRReuse::IsXmlCharacter(c); }

}  // namespace

CXmlPackage& CXmlPackage::operator<<(std::u16string_view text) {
  std::size_t written = 0;
  const auto writeUpTo = [&](std::size_t end) {
    *this << platform::ToUtf8(ZRReuse::XmlEscapeText(text.substr(written, end - written)));
  };
  // NextCharacter moves next past the whole character, so a surrogate pair isn't split. Characters
  // that fit stay pending between written and at, and go out as one run.
  for (std::size_t next = 0; next < text.size();) {
    const std::size_t at = next;
    const char32_t c = platform::NextCharacter(text, next);
    if (FitsInXml(c) && !(c == u'_' && LooksEscaped(text.substr(at)))) continue;
    // The run before the character goes first, to keep the order. A carriage return becomes
    // _x000D_. Four digits are enough, since XML allows every character above 0xFFFF.
    writeUpTo(at);
    *this << "_x" << ZRReuse::ByteToHexDigits(c >> 8) << ZRReuse::ByteToHexDigits(c) << "_";
    written = next;
  }
  writeUpTo(text.size());
  return *this;
}

void CXmlPackage::MakeRoom(std::size_t size) {
  // The length is reset as the piece is handed over, so a second call writes nothing twice. The
  // piece grows only once it is empty: a markup of 100,000 bytes enlarges it from 65,536, and it
  // stays that large.
  if (length_ > 0) zip_.Write({piece_.data(), std::exchange(length_, 0)});
  if (size > piece_.size()) piece_.resize(size);
}

// --- parts -------------------------------------------------------------------------------------

void CXmlPackage::BeginXml(const std::string& name) {
  // The rest of the entry before must reach the zip while that entry is still open.
  MakeRoom(0);
  zip_.BeginEntry(name, true);
  *this << R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)"
        << "\n";
}

void CXmlPackage::BeginPart(const std::string& name, std::string_view kind) {
  types_ += R"(<Override PartName="/)" + name +
            R"(" ContentType="application/vnd.openxmlformats-officedocument.)" + std::string(kind) +
            R"(+xml"/>)";
  BeginXml(name);
}

void CXmlPackage::AddRelations(const std::string& part, const std::vector<Relation>& relations) {
  // For xl/workbook.xml the file name starts at 3, which gives xl/_rels/workbook.xml.rels. With an
  // empty name rfind answers npos, which wraps to 0 when 1 is added, and the result is
  // _rels/.rels.
  const std::size_t file = part.rfind('/') + 1;
  BeginXml(part.substr(0, file) + "_rels/" + part.substr(file) + ".rels");
  *this
      << R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)";
  int id = 0;
  for (const auto& [type, target] : relations) {
    *this << R"(<Relationship Id="rId)" << ++id
          << R"(" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/)"
          << type << R"(" Target=")" << target << R"("/>)";
  }
  *this << "</Relationships>";
}

void CXmlPackage::AddJpeg(const std::string& name, std::string_view bytes) {
  // The bytes bypass the piece, so it has to be emptied first. The type comes from the default for
  // the extension in Close, so the name must end in .jpeg.
  MakeRoom(0);
  zip_.BeginEntry(name, false);
  zip_.Write(bytes);
}

void CXmlPackage::Close(ZRReuse::CTaskMemBuffer& output) {
  BeginXml("[Content_Types].xml");
  *this << R"(<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">)"
        << R"(<Default Extension="rels")"
        << R"( ContentType="application/vnd.openxmlformats-package.relationships+xml"/>)"
        << R"(<Default Extension="xml" ContentType="application/xml"/>)"
        << R"(<Default Extension="jpeg" ContentType="image/jpeg"/>)" << types_ << "</Types>";
  MakeRoom(0);
  zip_.Close(output);
}

}  // namespace ZRExport
