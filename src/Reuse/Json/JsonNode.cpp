/*
 * Builds JSON trees and writes them as text. Containers write their brackets, commas and
 * separators and let each child append itself to the same string, passing the separator down. The
 * typed Add methods of objects wrap their value in an atom whose kind decides between quoting and
 * verbatim output.
 */
#include "Reuse/Json/JsonNode.h"

#include <charconv>
#include <cmath>

#include "Reuse/Json/JsonText.h"

namespace veltrane {

void CJsonAtomNode::Write(std::u16string& out, std::u16string_view) const {
  if (kind_ == Kind::String) {
    AppendJsonString(out, text_);
  } else {
    out += text_;
  }
}

CJsonNode& CJsonArrayNode::Add(std::unique_ptr<CJsonNode> element) {
  // The node lives on the heap, so the reference survives growth of the vector. The element must
  // not be null.
  return *elements_.emplace_back(std::move(element));
}

void CJsonArrayNode::Write(std::u16string& out, std::u16string_view separator) const {
  out += u'[';
  for (const auto& element : elements_) {
    // Comparing addresses finds the first element. With a line break as separator, an empty array
    // still takes two lines.
    if (&element != &elements_.front()) out += u',';
    out += separator;
    element->Write(out, separator);
  }
  out += separator;
  out += u']';
}

CJsonNode& CJsonObjectNode::Add(std::u16string name, std::unique_ptr<CJsonNode> value) {
  // Replacing a member destroys its old node and ends references to it.
  return *(members_[std::move(name)] = std::move(value));
}

void CJsonObjectNode::AddString(std::u16string name, std::u16string text) {
  Add(std::move(name),
      std::make_unique<CJsonAtomNode>(CJsonAtomNode::Kind::String, std::move(text)));
}

void CJsonObjectNode::AddNumber(std::u16string name, double value) {
  std::u16string text = u"null";  // JSON has no infinity.
  if (std::isfinite(value)) {
    char digits[40];
    // Twenty significant digits exceed what a double needs to be read back exactly: 2.5 stays 2.5,
    // but 0.1 becomes 0.10000000000000000555.
    const auto end =
        std::to_chars(digits, std::end(digits), value, std::chars_format::general, 20).ptr;
    text.assign(digits, end);
  }
  Add(std::move(name),
      std::make_unique<CJsonAtomNode>(CJsonAtomNode::Kind::Literal, std::move(text)));
}

void CJsonObjectNode::AddBoolean(std::u16string name, bool value) {
  Add(std::move(name),
      std::make_unique<CJsonAtomNode>(CJsonAtomNode::Kind::Literal, value ? u"true" : u"false"));
}

void CJsonObjectNode::Write(std::u16string& out, std::u16string_view separator) const {
  out += u'{';
  for (const auto& member : members_) {
    if (&member != &*members_.begin()) out += u',';
    out += separator;
    AppendJsonString(out, member.first);
    out += u':';
    member.second->Write(out, separator);
  }
  out += separator;
  out += u'}';
}

}  // namespace veltrane
