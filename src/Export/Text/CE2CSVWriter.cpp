#include "Export/Text/CE2CSVWriter.h"

#include <algorithm>

#include "platform/text/encoding.h"

namespace ZRExport {

constexpr std::u16string_view kQuote = u"\"";

CE2CSVWriter::CE2CSVWriter(const ZRDefine::CZRE2CSVOption& option, std::int32_t averageCharWidth)
    : CE2CellWriter(option, {}, UsualTolerances(averageCharWidth)),
      delimiter_(1, static_cast<unsigned char>(option.DelimiterChar)),
      quote_(option.QuoteText.str()),
      file_(option.TextEncode) {}

void CE2CSVWriter::WriteCell(const CellRecord& cell) {
  if (isDelimiterDue_) file_ << delimiter_;
  isDelimiterDue_ = true;
  const std::u16string_view text = TextOf(cell);
  file_ << quote_;
  if (quote_ != kQuote) {
    file_ << text;
  } else if (file_.IsAnsi() && std::ranges::any_of(text, [](char16_t c) { return c >= 0x80; })) {
    // A code page writes a plain quote for the quotes that it lacks, and that must be doubled too.
    WriteWithDoubledQuotes(platform::FromBytes(platform::ToBytes(text, 0), 0));
  } else {
    WriteWithDoubledQuotes(text);
  }
  file_ << quote_;
}

void CE2CSVWriter::WriteWithDoubledQuotes(std::u16string_view text) {
  for (std::size_t at; (at = text.find(kQuote[0])) != text.npos; text.remove_prefix(at + 1)) {
    file_ << text.substr(0, at + 1) << kQuote;
  }
  file_ << text;
}

void CE2CSVWriter::WriteBlank(std::int32_t, std::int32_t end, const CellBand*) {
  if (isDelimiterDue_) file_ << delimiter_;
  isDelimiterDue_ = Grid().IsCellEdge(end);
}

void CE2CSVWriter::EndRow() {
  file_.EndLine();
  isDelimiterDue_ = false;
}

}  // namespace ZRExport
