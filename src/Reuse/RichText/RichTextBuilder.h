// Puts a rich text together from its beginning to its end.
#pragma once

#include "Reuse/RichText/CRichText.h"

namespace ZRReuse {

class RichTextBuilder {
 public:
  void Append(std::u16string_view text, const RichStyle& style);
  bool HasOpenParagraph() const {
    return Content.Text.size() > Content.StartOf(Content.Paragraphs.size());
  }
  bool HasOpenRow() const { return cell_ > 0; }

  // The style is that of the mark. A paragraph in a table waits for the end of its row.
  void EndParagraph(const RichParagraphFormat& format, const RichStyle& style, bool isInTable);
  void EndCell() { ++cell_; }
  // Without cells in the row its paragraphs stay plain ones. Those beyond its cells go to the last.
  void EndRow(const RichRow& row);

  RichContent Content;

 private:
  std::size_t rowStart_ = 0;  // From this paragraph on, all wait for the end of their row.
  std::int32_t cell_ = 0;
};

}  // namespace ZRReuse
