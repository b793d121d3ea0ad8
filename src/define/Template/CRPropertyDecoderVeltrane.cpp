#include "define/Template/CRPropertyDecoderVeltrane.h"

#include <algorithm>
#include <cstdlib>

#include "Reuse/Text/Base64.h"
#include "Reuse/Text/HexDigits.h"
#include "define/Template/CRPropertyEncoderVeltrane.h"
#include "platform/text/locale.h"

namespace ZRDefine {

namespace {

constexpr std::int64_t kHexLineBytes = 48;

std::u16string_view Trimmed(std::u16string_view text) {
  const auto first = text.find_first_not_of(u" \t");
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(u" \t") + 1 - first);
}

// After an opening quote, the last character is taken for the closing one, whatever it is.
std::u16string_view Unquoted(std::u16string_view value) {
  if (!value.starts_with(u'\'')) return value;
  return value.size() < 2 ? std::u16string_view() : value.substr(1, value.size() - 2);
}

// Earlier versions escaped nothing, and wrote a line break within a text as two carriage returns.
constexpr int kFirstVersionWithEscapes = 4;
constexpr std::u16string_view kEarlyBreak = u"\r\r";

std::size_t LineLength(std::u16string_view text, bool hasEarlyBreaks) {
  const auto isBreak = [](char16_t c) { return c == u'\r' || c == u'\n'; };
  for (std::size_t end = 0;; end += kEarlyBreak.size()) {
    end = std::find_if(text.begin() + end, text.end(), isBreak) - text.begin();
    const auto rest = text.substr(end);
    const bool goesOn = hasEarlyBreaks && rest.starts_with(kEarlyBreak) &&
                        !rest.starts_with(u"\r\r\n") && text.substr(0, end).find(u'=') != text.npos;
    if (!goesOn) return end;
  }
}

std::u16string WithEarlyBreaksResolved(std::u16string text) {
  for (std::size_t at = 0; (at = text.find(kEarlyBreak, at)) != text.npos;) text[++at] = u'\n';
  return text;
}

}  // namespace

bool CRPropertyDecoderVeltrane::ReadLine() {
  while (!rest_.empty()) {
    const std::size_t length = LineLength(rest_, Version < kFirstVersionWithEscapes);
    line_ = Trimmed(rest_.substr(0, length));
    rest_.remove_prefix(std::min(length + 1, rest_.size()));
    if (!line_.empty()) return true;
  }
  line_ = {};
  return false;
}

ElementKind CRPropertyDecoderVeltrane::DoReadNext() {
  if (!ReadLine()) return ElementKind::None;
  const auto equals = line_.find(u'=');
  if (equals != line_.npos) {
    name_ = Trimmed(line_.substr(0, equals));
    value_ = Unquoted(Trimmed(line_.substr(equals + 1)));
    return ElementKind::Property;
  }
  const auto keyword = line_.substr(0, line_.find(u' '));
  name_ = Trimmed(line_.substr(keyword.size()));
  if (keyword == u"End") return ElementKind::End;
  if (keyword == u"Object") return ElementKind::Object;
  if (keyword == u"Items") return ElementKind::Items;
  if (keyword == u"Item" || keyword.starts_with(u"Item[")) return ElementKind::Item;
  return ElementKind::None;
}

bool CRPropertyDecoderVeltrane::GetItemIndex(std::int32_t& index) {
  if (!IsItem() || !line_.starts_with(u"Item[")) return false;
  index = platform::LeadingInteger(line_.substr(5));
  return true;
}

bool CRPropertyDecoderVeltrane::GetItemRowCol(std::int32_t& row, std::int32_t& column) {
  const auto comma = line_.find(u',');
  if (comma == line_.npos || !GetItemIndex(row)) return false;
  column = platform::LeadingInteger(line_.substr(comma + 1));
  return true;
}

std::optional<platform::Text> CRPropertyDecoderVeltrane::GetText() const {
  if (value_.empty()) return std::nullopt;
  if (Version < kFirstVersionWithEscapes) return WithEarlyBreaksResolved(std::u16string(value_));
  std::u16string text;
  text.reserve(value_.size());
  for (std::size_t i = 0; i < value_.size(); ++i) {
    if (value_[i] != u'\\') {
      text += value_[i];
      continue;
    }
    const char16_t letter = ++i < value_.size() ? value_[i] : u'n';
    text += letter == u'\\' ? u'\\' : letter == u'r' ? u'\r' : u'\n';
  }
  return text;
}

// The value is the number of bytes that follow: as Base64 when negative, else in the
// hexadecimal lines of early versions. Bytes that are missing there are 0.
std::optional<std::string> CRPropertyDecoderVeltrane::GetBinary() {
  const std::int64_t count = platform::LeadingInteger(value_);
  if (count == 0) return std::string();
  const std::int64_t size = std::abs(count);
  const std::int64_t digits = count < 0 ? (size + 2) / 3 * 4 : size * 2;
  const std::int64_t lines = count < 0
                                 ? (digits - 1) / CRPropertyEncoderVeltrane::kBase64LineLength + 1
                                 : (size - 1) / kHexLineBytes + 1;
  if (digits > static_cast<std::int64_t>(rest_.size())) return std::nullopt;
  std::u16string text;
  text.reserve(digits);
  for (std::int64_t i = 0; i < lines && ReadLine(); ++i) text += line_;
  text.resize(std::min<std::size_t>(text.size(), digits));
  std::string bytes;
  if (count < 0) {
    bytes = ZRReuse::DecodeBase64Text(text).value_or("");
  } else {
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
      bytes += static_cast<char>(ZRReuse::HexDigit(text[i]) * 16 + ZRReuse::HexDigit(text[i + 1]));
    }
  }
  bytes.resize(size);
  return bytes;
}

}  // namespace ZRDefine
