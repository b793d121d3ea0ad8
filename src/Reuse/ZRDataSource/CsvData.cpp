/*
 * Reads comma-separated text into an adaptor. LoadCSVText rejects control characters before the
 * adaptor is called, then prepares the table once and appends, fills and posts a record for each
 * line. TakeValue moves the caller's view past a value, and the loops decide by the character then
 * in front. A fault in quotes throws midway, after earlier records were posted.
 */
#include <algorithm>

#include "Reuse/ZRDataSource/DataTexts.h"

namespace ZRReuse {
namespace {

constexpr auto IsSeparator = [](char16_t c) { return c == u',' || c == u'\r' || c == u'\n'; };

// No value may hold a control character, not even in quotes.
constexpr auto IsControlCharacter = [](char16_t c) {
  return (c < u' ' && c != u'\r' && c != u'\n') || c == u'\x7F';
};

// Takes the value from the front of the text. A quoted value is put together in the buffer, with
// one quote for each doubled one.
std::u16string_view TakeValue(std::u16string_view& text, std::u16string& buffer) {
  if (!text.starts_with(u'"')) {
    const auto end = std::find_if(text.begin(), text.end(), IsSeparator);
    const std::u16string_view value = text.substr(0, end - text.begin());
    text.remove_prefix(value.size());
    return value;
  }
  buffer.clear();
  for (std::u16string_view rest = text.substr(1);;) {
    const std::size_t end = rest.find_first_of(u"\"\r\n");
    // The closing quote must stand on the same line. The text still begins at the opening quote
    // here, so the message quotes the whole value.
    if (end == rest.npos || rest[end] != u'"') ThrowDataFormatErrorAt(text);
    buffer += rest.substr(0, end);
    rest.remove_prefix(end + 1);
    if (rest.empty() || IsSeparator(rest.front())) {
      text = rest;
      return buffer;
    }
    if (rest.front() != u'"') ThrowDataFormatErrorAt(text);
    buffer += u'"';
    rest.remove_prefix(1);
  }
}

}  // namespace

void LoadCSVText(std::u16string_view text, IzrTextDataAdaptorBase& adaptor) {
  text = text.substr(std::min(text.find_first_not_of(u"\r\n"), text.size()));
  text = text.substr(0, text.find_last_not_of(u"\r\n") + 1);
  const auto control = std::find_if(text.begin(), text.end(), IsControlCharacter);
  if (control != text.end()) ThrowDataFormatErrorAt(text.substr(control - text.begin()));

  adaptor.PrepareCSVTable();
  std::u16string buffer;
  while (!text.empty()) {
    adaptor.AppendRecord();
    for (std::size_t position = 0;; ++position) {
      const std::u16string_view value = TakeValue(text, buffer);
      // Empty values are skipped but still counted: in x,,3 the field 0 gets x and the field 2
      // gets 3.
      if (!value.empty()) adaptor.SetFieldValueAt(position, value);
      if (!text.starts_with(u',')) break;
      text.remove_prefix(1);
    }
    adaptor.PostRecord();
    // "\r\n" goes as one break, or its second half would make an empty record. At the end of the
    // text nothing is left to remove.
    text.remove_prefix(text.starts_with(u"\r\n") ? 2 : std::min<std::size_t>(1, text.size()));
  }
}

}  // namespace ZRReuse
