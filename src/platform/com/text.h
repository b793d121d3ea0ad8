// Texts that cross the COM boundary know "none" from "empty".
//
// Everywhere in the engine a std::u16string_view whose data() is null is the null text;
// u"" is the empty one. Text owns such a text, for properties of the object model.
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "platform/com/abi.h"

namespace platform {

class Text {
 public:
  Text() = default;
  Text(std::u16string_view text) : text_(text), present_(text.data() != nullptr) {}
  Text(std::u16string text) : text_(std::move(text)), present_(true) {}
  Text(const char16_t* text) : Text(text ? std::u16string_view(text) : std::u16string_view()) {}

  operator std::u16string_view() const { return view(); }
  std::u16string_view view() const {
    return present_ ? std::u16string_view(text_) : std::u16string_view();
  }
  const std::u16string& str() const { return text_; }
  const char16_t* c_str() const { return text_.c_str(); }
  bool IsNull() const { return !present_; }
  bool empty() const { return text_.empty(); }
  std::size_t size() const { return text_.size(); }

  // Null equals empty here, as in every comparison of the object model.
  friend bool operator==(const Text& a, const Text& b) { return a.text_ == b.text_; }
  friend bool operator==(const Text& a, std::u16string_view b) { return a.text_ == b; }
  friend bool operator==(const Text& a, const char16_t* b) { return a.text_ == b; }

 private:
  std::u16string text_;
  bool present_ = false;
};

inline std::u16string_view ViewOf(const char16_t* bstr) {
  return bstr ? std::u16string_view(bstr, SysStringLen(bstr)) : std::u16string_view();
}
// Makes a new BSTR for the caller to free; a null view gives null.
inline BSTR NewBstr(std::u16string_view text) {
  return text.data() ? SysAllocStringLen(text.data(), text.size()) : nullptr;
}

// The text stands in braces, as registries and records hold it.
std::u16string TextOfGuid(const GUID& id);

// A BSTR argument for calls into an interface.
class BstrArg {
 public:
  explicit BstrArg(std::u16string_view text) : text_(NewBstr(text)) {}
  BstrArg(const BstrArg&) = delete;
  BstrArg& operator=(const BstrArg&) = delete;
  ~BstrArg() { SysFreeString(text_); }
  operator BSTR() const { return text_; }

 private:
  BSTR text_;
};

}  // namespace platform
