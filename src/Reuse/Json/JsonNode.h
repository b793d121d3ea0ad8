// The values of a JSON document. Containers own what they hold.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace veltrane {

class CJsonNode {
 public:
  virtual ~CJsonNode() = default;
  // The separator (a line break, say) stands before every element and closing bracket.
  virtual void Write(std::u16string& out, std::u16string_view separator) const = 0;
};

// An atom is a string, or a literal (number, true, false, null) in the very letters it was read
// with.
class CJsonAtomNode : public CJsonNode {
 public:
  enum class Kind { String, Literal };
  CJsonAtomNode(Kind kind, std::u16string text) : kind_(kind), text_(std::move(text)) {}
  const std::u16string& Text() const { return text_; }
  void Write(std::u16string& out, std::u16string_view separator) const override;

 private:
  Kind kind_;
  std::u16string text_;
};

class CJsonArrayNode : public CJsonNode {
 public:
  CJsonNode& Add(std::unique_ptr<CJsonNode> element);
  void Clear() { elements_.clear(); }
  void Write(std::u16string& out, std::u16string_view separator) const override;

 private:
  std::vector<std::unique_ptr<CJsonNode>> elements_;
};

// Members are kept and written in the order of their names' code units.
class CJsonObjectNode : public CJsonNode {
 public:
  // Replaces the member that has the name already.
  CJsonNode& Add(std::u16string name, std::unique_ptr<CJsonNode> value);
  void AddString(std::u16string name, std::u16string text);
  void AddNumber(std::u16string name, double value);
  void AddBoolean(std::u16string name, bool value);
  void Clear() { members_.clear(); }
  void Write(std::u16string& out, std::u16string_view separator) const override;

 private:
  std::map<std::u16string, std::unique_ptr<CJsonNode>> members_;
};

}  // namespace veltrane
