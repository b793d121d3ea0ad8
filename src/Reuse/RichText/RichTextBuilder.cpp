/*
 * Appends text in runs of equal style and gives each finished paragraph its cell, while rowStart_
 * and cell_ hold a row open until EndRow ties its paragraphs to it.
 */
#include "Reuse/RichText/RichTextBuilder.h"

#include <algorithm>

namespace ZRReuse {

void RichTextBuilder::Append(std::u16string_view text, const RichStyle& style) {
  if (text.empty()) return;
  Content.Text += text;
  if (Content.Runs.empty() || Content.Runs.back().Style != style)
    Content.Runs.push_back({0, style});
  Content.Runs.back().End = Content.Text.size();
}

void RichTextBuilder::EndParagraph(const RichParagraphFormat& format, const RichStyle& style,
                                   bool isInTable) {
  Append({&kParagraphMark, 1}, style);
  Content.Paragraphs.push_back({Content.Text.size(), format, -1, cell_});
  if (!isInTable && !HasOpenRow()) rowStart_ = Content.Paragraphs.size();
}

void RichTextBuilder::EndRow(const RichRow& row) {
  const auto paragraphs = std::span(Content.Paragraphs).subspan(rowStart_);
  const auto lastCell = static_cast<std::int32_t>(row.Cells.size()) - 1;
  // The index set here is that of the row pushed below. In a row of three cells, a paragraph
  // counted to cell 4 goes to cell 2, the last.
  for (RichParagraph& paragraph : paragraphs) {
    paragraph.Cell = std::clamp(paragraph.Cell, 0, std::max(lastCell, 0));
    if (lastCell >= 0) paragraph.Row = static_cast<std::int32_t>(Content.Rows.size());
  }
  if (lastCell >= 0 && !paragraphs.empty()) Content.Rows.push_back(row);
  rowStart_ = Content.Paragraphs.size();
  cell_ = 0;
}

}  // namespace ZRReuse
