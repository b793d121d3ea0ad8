// XML from texts.
//
// Nothing outside the text is ever read, whatever it declares, and an encoding that it names is
// ignored. Limits on nesting and on entities guard against texts made to exhaust the reader.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct XmlAttribute {
  std::u16string name, value;
};

class XmlHandler {
 public:
  virtual ~XmlHandler() = default;
  // Names come without prefix. Answering false ends the reading.
  virtual bool StartElement(std::u16string_view name, std::span<const XmlAttribute> attributes) = 0;
  virtual void EndElement() = 0;
  virtual void Characters(std::u16string_view text) = 0;  // One text may come in several pieces.
};

// Answers true when the text is well-formed and was read to its end. The error says what is wrong
// in which line; it is empty when the handler ended the reading.
bool ReadXml(std::u16string_view text, XmlHandler& handler, std::u16string* error = nullptr);

struct XmlNode {
  std::u16string name;  // The text between elements has the name "#text".
  std::u16string text;  // Only such a text node has a text.
  std::vector<XmlAttribute> attributes;
  std::vector<XmlNode> children;  // Texts that are all blank are left out.

  std::u16string Text() const;  // Joins all texts inside the node, in their order.
};

// Answers the root element, or nothing when the text is not well-formed.
std::optional<XmlNode> LoadXml(std::u16string_view text);

}  // namespace platform
