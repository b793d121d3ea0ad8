/*
 * Collects the events of ReadXml into a tree of nodes, which is dropped whole when the reading
 * fails. Pieces of text gather until an element starts or ends, and then become one "#text" child
 * in their place among the elements.
 */
#include "platform/xml/xml.h"

namespace platform {
namespace {

bool IsBlank(std::u16string_view text) {
  return text.find_first_not_of(u" \t\r\n") == std::u16string_view::npos;
}

// Only the last child of each open element can still change, so that pointers to the open ones
// stay valid.
class TreeBuilder : public XmlHandler {
 public:
  bool StartElement(std::u16string_view name, std::span<const XmlAttribute> attributes) override {
    EndText();
    XmlNode& node = open_.empty() ? root : open_.back()->children.emplace_back();
    node.name = name;
    node.attributes.assign(attributes.begin(), attributes.end());
    open_.push_back(&node);
    return true;
  }
  void EndElement() override {
    EndText();
    open_.pop_back();
  }
  void Characters(std::u16string_view text) override { text_ += text; }

  XmlNode root;

 private:
  void EndText() {
    // When the root starts, no element is open yet. The text is still empty then, so this test
    // also keeps open_.back() from an empty list.
    if (!IsBlank(text_)) {
      XmlNode& node = open_.back()->children.emplace_back();
      node.name = u"#text";
      node.text = text_;
    }
    text_.clear();
  }

  std::vector<XmlNode*> open_;
  std::u16string text_;
};

}  // namespace

std::u16string XmlNode::Text() const {
  std::u16string result = text;
  for (const XmlNode& child : children) result += child.Text();
  return result;
}

std::optional<XmlNode> LoadXml(std::u16string_view text) {
  TreeBuilder builder;
  if (!ReadXml(text, builder)) return {};
  return std::move(builder.root);
}

}  // namespace platform
