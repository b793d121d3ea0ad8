// The zip file of an XML workbook. Its parts are written one after the other, and go to the zip in
// pieces. The package lists their types and their relations itself.
//
//   package.BeginPart("xl/styles.xml", kind);
//   package << "<fonts count=\"" << count << "\">";
#pragma once

#include <charconv>
#include <vector>

#include "Export/Workbook/Containers.h"

namespace ZRExport {

inline constexpr std::string_view kSheetNamespace =
    R"( xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main")";
inline constexpr std::string_view kRelationNamespace =
    R"( xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships")";

class CXmlPackage {
 public:
  struct Relation {
    std::string_view Type;  // This is the last word of the type's address.
    std::string Target;
  };

  // The kind is the part's content type without the words that all of them have.
  void BeginPart(const std::string& name, std::string_view kind);
  // The part refers to its relations by their positions, as rId1, rId2 and so on. An empty name
  // stands for the package itself.
  void AddRelations(const std::string& part, const std::vector<Relation>& relations);
  void AddJpeg(const std::string& name, std::string_view bytes);
  void Close(ZRReuse::CTaskMemBuffer& output);

  // Markup is written as it is.
  CXmlPackage& operator<<(std::string_view markup) {
    if (markup.size() > piece_.size() - length_) MakeRoom(markup.size());
    length_ += markup.copy(piece_.data() + length_, markup.size());
    return *this;
  }
  // A text is escaped, for the content of an element or for an attribute.
  CXmlPackage& operator<<(std::u16string_view text);
  // Numbers look the same in every locale.
  template <class Number>
  requires std::is_arithmetic_v<Number> CXmlPackage& operator<<(Number number) {
    constexpr std::size_t kLongest = 32;
    if (kLongest > piece_.size() - length_) MakeRoom(kLongest);
    char* const at = piece_.data() + length_;
    length_ += std::to_chars(at, at + kLongest, number).ptr - at;
    return *this;
  }

 private:
  void BeginXml(const std::string& name);
  // Hands the piece so far to the zip, and makes the next one at least so large.
  void MakeRoom(std::size_t size);

  CZipFile zip_;
  std::vector<char> piece_ = std::vector<char>(1 << 16);
  std::size_t length_ = 0;
  std::string types_;
};

}  // namespace ZRExport
