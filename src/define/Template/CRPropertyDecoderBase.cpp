/*
 * Reads a tree of elements and properties from whatever DoReadNext supplies, and converts the text
 * of the current value into the type that a caller asks for. ReadNext keeps count of the depth,
 * and ReadElements calls the reader for each item until the element ends. A property that can't be
 * read is skipped and its line noted, while an element that fails ends the whole read.
 */
#include "define/Template/CRPropertyDecoderBase.h"

#include <charconv>

#include "Reuse/Draw/ColorNames.h"
#include "Reuse/Messages/Messages.h"
#include "Reuse/Model/ScopedValue.h"
#include "platform/text/locale.h"
#include "platform/text/stored_text.h"
#include "user_texts.h"

namespace ZRDefine {

namespace {
constexpr int kDeepestLevel = 200;  // Each level takes some of the stack.

std::int64_t LeadingInteger64(std::u16string_view text) {
  // The longest 64-bit integer has 20 characters with its sign, so 24 are enough.
  char digits[24];
  std::size_t length = 0;
  while (length < std::size(digits) && length < text.size() && text[length] < 128) {
    digits[length] = static_cast<char>(text[length]);
    ++length;
  }
  // The 0 remains when the text starts with no number or with one too large, since from_chars then
  // leaves the value alone.
  std::int64_t value = 0;
  std::from_chars(digits, digits + length, value);
  return value;
}
}  // namespace

bool CRPropertyDecoderBase::ReadNext() {
  kind_ = DoReadNext();
  if (IsEnd()) {
    // An end closes a level and a property opens none. An element nested too deep turns into None,
    // which ReadToEnd takes for a failure.
    --depth_;
  } else if (kind_ != ElementKind::None && !IsProperty() && ++depth_ > kDeepestLevel) {
    kind_ = ElementKind::None;
  }
  return kind_ != ElementKind::None;
}

platform::Text CRPropertyDecoderBase::GetString() const {
  return value_.empty() ? platform::Text() : platform::Text(value_);
}

std::int32_t CRPropertyDecoderBase::GetInteger() const { return platform::LeadingInteger(value_); }
double CRPropertyDecoderBase::GetDouble() const { return platform::LeadingDouble(value_); }

bool CRPropertyDecoderBase::IsBlank() const { return platform::Trim(value_).empty(); }

std::optional<VARIANT_BOOL> CRPropertyDecoderBase::GetBool() const {
  const auto truth = platform::BooleanOfText(value_);
  return truth ? std::optional<VARIANT_BOOL>(*truth) : std::nullopt;
}

std::optional<OLE_COLOR> CRPropertyDecoderBase::GetColor() const {
  return ZRReuse::ColorFromText(platform::Trim(value_));
}

// The text is either the whole value or its two 32-bit halves, the low one first and unsigned.
CY CRPropertyDecoderBase::GetCurrency() const {
  const auto comma = value_.find(u',');
  if (comma == value_.npos) return {LeadingInteger64(value_)};
  const auto low = static_cast<std::uint32_t>(LeadingInteger64(value_.substr(0, comma)));
  const std::int64_t high = platform::LeadingInteger(value_.substr(comma + 1));
  // "1,2" gives 2 * 4294967296 + 1 = 8589934593, and "4294967295,-1" gives -1. The high half
  // carries the sign.
  return {high * (std::int64_t{1} << 32) + low};
}

std::optional<std::int32_t> CRPropertyDecoderBase::GetEnum(ZRReuse::EnumNameTable names) const {
  return ZRReuse::FindIdByName(names, value_);
}

// The names stand in brackets.
std::optional<std::int32_t> CRPropertyDecoderBase::GetFlags(ZRReuse::EnumNameTable names) const {
  // A shorter text has no room for both brackets, and the length below would wrap round.
  if (value_.size() < 2) return std::nullopt;
  return ZRReuse::FlagsOfNames(names, value_.substr(1, value_.size() - 2));
}

bool CRPropertyDecoderBase::ReadElements(const std::function<ReadResult()>& read) {
  // A nested call just reads. The outermost one reports the skipped lines, once the reading is
  // over and even if it has failed.
  if (isReadingElements_) return ReadToEnd(read);
  const ZRReuse::ScopedValue reading(isReadingElements_, true);
  const bool isRead = ReadToEnd(read);
  for (const auto line : std::exchange(skippedLines_, {})) {
    ZRReuse::ShowMessageIfEnabled(ZRReuse::GetLangString(TextId::TemplateLineSkipped, {line}),
                                  ZRReuse::MessageStyle::Information);
  }
  return isRead;
}

bool CRPropertyDecoderBase::ReadToEnd(const std::function<ReadResult()>& read) {
  while (ReadNext()) {
    if (IsEnd()) return true;
    if (IsProperty()) {
      ApplyProperty(read);
    } else if (read() != ReadResult::Done) {
      return false;
    }
  }
  // The input stopped before the end of this element.
  return false;
}

void CRPropertyDecoderBase::ApplyProperty(const std::function<ReadResult()>& read) {
  try {
    if (read() == ReadResult::Done) return;
  } catch (...) {
  }
  // An exception and a result other than Done both lead here.
  skippedLines_.push_back(GetCurrentLine());
}

}  // namespace ZRDefine
