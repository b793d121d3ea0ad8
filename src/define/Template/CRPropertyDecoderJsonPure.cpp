#include "define/Template/CRPropertyDecoderJsonPure.h"

#include "Reuse/Json/JsonText.h"
#include "Reuse/Text/Base64.h"

namespace ZRDefine {

void CRPropertyDecoderJsonPure::SkipSpace() {
  while (!rest_.empty() && veltrane::IsJsonSpace(rest_.front())) rest_.remove_prefix(1);
}

// Separators may be missing: they tell nothing that the structure does not.
void CRPropertyDecoderJsonPure::SkipComma() {
  SkipSpace();
  if (rest_.starts_with(u',')) rest_.remove_prefix(1);
}

// Reads from the opening quote to the closing one, and leaves escapes as they are.
bool CRPropertyDecoderJsonPure::ReadQuoted(std::u16string_view& text) {
  for (std::size_t i = 1; i < rest_.size(); ++i) {
    if (rest_[i] == u'\\') {
      ++i;
    } else if (rest_[i] == u'"') {
      text = rest_.substr(1, i - 1);
      rest_.remove_prefix(i + 1);
      return true;
    }
  }
  return false;
}

bool CRPropertyDecoderJsonPure::ReadValue() {
  isNull_ = false;
  if (rest_.starts_with(u'"')) {
    if (!ReadQuoted(value_)) return false;
    if (value_.find(u'\\') != value_.npos) value_ = unescaped_ = veltrane::JsonUnescape(value_);
    return true;
  }
  std::size_t length = 0;
  while (length < rest_.size() && !veltrane::IsJsonSpace(rest_[length]) && rest_[length] != u',' &&
         rest_[length] != u'}') {
    ++length;
  }
  value_ = rest_.substr(0, length);
  isNull_ = value_ == u"null";
  rest_.remove_prefix(length);
  return !rest_.empty();
}

// Programs write null for what they leave out.
ElementKind CRPropertyDecoderJsonPure::DoReadNext() {
  ElementKind kind;
  do kind = ReadElement();
  while (kind == ElementKind::Property && isNull_);
  return kind;
}

ElementKind CRPropertyDecoderJsonPure::ReadElement() {
  SkipSpace();
  token_ = rest_;
  name_ = value_ = {};
  if (rest_.empty()) return ElementKind::None;
  const char16_t first = rest_.front();
  if (first == u'{' || first == u'}' || first == u']') {
    rest_.remove_prefix(1);
    SkipComma();
    return first == u'{' ? ElementKind::Item : ElementKind::End;
  }
  if (first != u'"' || !ReadQuoted(name_)) return ElementKind::None;
  SkipSpace();
  if (!rest_.starts_with(u':')) return ElementKind::None;
  rest_.remove_prefix(1);
  SkipSpace();
  if (rest_.starts_with(u'{') || rest_.starts_with(u'[')) {
    const bool isObject = rest_.front() == u'{';
    rest_.remove_prefix(1);
    return isObject ? ElementKind::Object : ElementKind::Items;
  }
  if (!ReadValue()) return ElementKind::None;
  SkipComma();
  return ElementKind::Property;
}

std::u16string_view CRPropertyDecoderJsonPure::GetCurrentLine() const {
  return token_.substr(0, token_.size() - rest_.size());
}

bool CRPropertyDecoderJsonPure::ReadIntegerMember(std::u16string_view name, std::int32_t& value) {
  if (!ReadNext() || !Is(ElementKind::Property, name)) return false;
  value = GetInteger();
  return true;
}

bool CRPropertyDecoderJsonPure::GetItemIndex(std::int32_t& index) {
  return IsItem() && ReadIntegerMember(u"index", index);
}

bool CRPropertyDecoderJsonPure::GetItemRowCol(std::int32_t& row, std::int32_t& column) {
  return IsItem() && ReadIntegerMember(u"row", row) && ReadIntegerMember(u"col", column);
}

std::optional<std::string> CRPropertyDecoderJsonPure::GetBinary() {
  return ZRReuse::DecodeBase64Text(value_).value_or("");
}

}  // namespace ZRDefine
