/*
 * Writes each row as fields with delimiters between them. Prepare has to number the fields before
 * cells come; then WriteCell and WriteBlank move field_ through GoTo, which writes one delimiter
 * per step and never goes back, until EndRow sets it to zero.
 */
#include "Export/Text/CE2CSVWriter.h"

namespace ZRExport {

constexpr std::u16string_view kQuote = u"\"";

CE2CSVWriter::CE2CSVWriter(const ZRDefine::CZRE2CSVOption& option, std::int32_t averageCharWidth)
    : CE2CellWriter(option, {.Colors = false}, UsualTolerances(averageCharWidth)),
      delimiter_(1, static_cast<unsigned char>(option.DelimiterChar)),
      quote_(option.QuoteText.str()),
      file_(option.TextEncode) {
  Collection.Layout.RichTexts = ZRPrint::RichTextForm::TextOfFilledCell;
  // Programs know the columns by the first line, and take all others for data.
  if (!option.ExportPageBreak) Collection.Layout.Titles = ZRPrint::TitleRepeats::Never;
}

void CE2CSVWriter::Prepare(const CellPages&) {
  fieldOf_ = {0};
  for (std::int32_t column = 1; column < Grid().ColumnCount(); ++column) {
    // Columns that no cell edge parts share a field: three columns with an edge only at column 2
    // give 0, 0, 1.
    fieldOf_.push_back(fieldOf_.back() + Grid().IsCellEdge(column));
  }
}

void CE2CSVWriter::GoTo(std::int32_t field) {
  for (; field_ < field; ++field_) file_ << delimiter_;
}

void CE2CSVWriter::WriteCell(const CellRecord& cell) {
  // A cell that finds its field taken moves on to the next: max(2, 2 + 1) is 3.
  GoTo(std::max(fieldOf_[cell.Place.left], field_ + isFieldTaken_));
  isFieldTaken_ = true;
  const std::u16string_view text = TextOf(cell);
  file_ << quote_;
  quote_ == kQuote ? WriteWithDoubledQuotes(text) : void(file_ << text);
  file_ << quote_;
  // A cell over fields 1 to 3 gets two delimiters after its text, so that later cells keep their
  // columns.
  GoTo(fieldOf_[cell.Place.right - 1]);
}

void CE2CSVWriter::WriteWithDoubledQuotes(std::u16string_view text) {
  for (std::size_t at; (at = text.find(kQuote[0])) != text.npos; text.remove_prefix(at + 1)) {
    file_ << text.substr(0, at + 1) << kQuote;
  }
  file_ << text;
}

void CE2CSVWriter::WriteBlank(std::int32_t first, std::int32_t end, const CellBand*) {
  const std::int32_t field = fieldOf_[first];
  if (!Grid().IsCellEdge(end) || field <= field_) return;
  GoTo(field);
  isFieldTaken_ = false;
}

void CE2CSVWriter::EndRow() {
  file_.EndLine();
  field_ = 0;
  isFieldTaken_ = false;
}

}  // namespace ZRExport
