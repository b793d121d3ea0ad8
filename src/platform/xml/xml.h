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
  // Names come without prefix. False ends the reading.
  virtual bool StartElement(std::u16string_view name, std::span<const XmlAttribute> attributes) = 0;
  virtual void EndElement() = 0;
  virtual void Characters(std::u16string_view text) = 0;  // one text may come in pieces
};

// True when the text is well-formed and was read to its end. The error says what is wrong in
// which line; it is empty when the handler ended the reading.
bool ReadXml(std::u16string_view text, XmlHandler& handler, std::u16string* error = nullptr);

struct XmlNode {
  std::u16string name;  // "#text" for the text between elements
  std::u16string text;  // of a text node
  std::vector<XmlAttribute> attributes;
  std::vector<XmlNode> children;  // without texts that are all blank

  std::u16string Text() const;  // all texts inside, in order
};

// The root element.
std::optional<XmlNode> LoadXml(std::u16string_view text);

}  // namespace platform
