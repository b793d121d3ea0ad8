#include "Export/Text/CE2TXTWriter.h"

#include <algorithm>

namespace ZRExport {
namespace {

constexpr std::int32_t kTabWidth = 8;

std::int32_t PlacesOf(std::u16string_view text) {
  const auto wide = std::ranges::count_if(text, [](char16_t c) { return c >= 0x80; });
  return static_cast<std::int32_t>(std::ssize(text) + wide);
}

// A line break or a tab in a text would move the rest of its row.
std::u16string OnOneLine(std::u16string_view text) {
  std::u16string line;
  char16_t before = 0;
  for (const char16_t c : text) {
    if (c != u'\n' || before != u'\r') line += c < u' ' ? u' ' : c;
    before = c;
  }
  return line;
}

}  // namespace

CE2TXTWriter::CE2TXTWriter(const ZRDefine::CZRE2TXTOption& option, std::int32_t averageCharWidth)
    : CE2CellWriter(option, {}, UsualTolerances(averageCharWidth)),
      usesTabs_(option.UsingTabChar),
      file_(option.TextEncode) {}

void CE2TXTWriter::Prepare(const CellPages& pages) {
  starts_ = {0};
  for (std::int32_t column = 0; column < Grid().ColumnCount(); ++column) {
    starts_.push_back(starts_.back() + Grid().WidthOf(column, column + 1) / pages.AverageCharWidth +
                      Grid().IsCellEdge(column));
  }
}

void CE2TXTWriter::WriteCell(const CellRecord& cell) {
  const std::int32_t room = starts_[cell.Place.right] - starts_[cell.Place.left];
  if (room <= 0) return;
  std::u16string_view text = TextOf(cell);
  std::u16string line;
  if (std::ranges::any_of(text, [](char16_t c) { return c < u' '; })) text = line = OnOneLine(text);

  const std::int32_t places = PlacesOf(text), align = StyleOf(cell).Align;
  const std::int32_t lead = align & ZRReuse::kAlignLeft     ? 0
                            : align & ZRReuse::kAlignCenter ? (room - places) / 2 - 1
                                                            : room - places - 1;
  owedBlanks_ += lead;
  if (!text.empty()) {
    WriteOwedBlanks();
    file_ << text;
    position_ += places;
  }
  owedBlanks_ += room - lead - places;
}

void CE2TXTWriter::WriteOwedBlanks() {
  const std::int32_t toTabStop = std::min(-position_ & (kTabWidth - 1), owedBlanks_);
  const std::int32_t tabs = usesTabs_ ? (owedBlanks_ - toTabStop) / kTabWidth : 0;
  file_.Repeat(u' ', toTabStop);
  file_.Repeat(u'\t', tabs);
  file_.Repeat(u' ', owedBlanks_ - toTabStop - tabs * kTabWidth);
  position_ += owedBlanks_;
  owedBlanks_ = 0;
}

void CE2TXTWriter::WriteBlank(std::int32_t first, std::int32_t end, const CellBand*) {
  owedBlanks_ += starts_[end] - starts_[first];
}

void CE2TXTWriter::EndRow() {
  file_.EndLine();
  position_ = owedBlanks_ = 0;
}

}  // namespace ZRExport
