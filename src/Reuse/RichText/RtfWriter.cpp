/*
 * Writes a range of rich content as RTF, widened to whole blocks. WriteRtf has RtfWriter write the
 * paragraphs one after another, which also collects the fonts and colors they use. Finish must
 * come last, since it puts the tables that these numbers refer to in front of the body.
 */
#include <algorithm>
#include <utility>

#include "Reuse/RichText/Rtf.h"
#include "Reuse/RichText/RtfPicture.h"

namespace ZRReuse {

namespace {

// The place of an entry is its number in the RTF, so entries are added at the end and not moved.
template <class T>
std::int32_t NumberIn(std::vector<T>& table, const T& entry) {
  const auto number = static_cast<std::int32_t>(std::ranges::find(table, entry) - table.begin());
  if (number == std::ssize(table)) table.push_back(entry);
  return number;
}

class RtfWriter {
 public:
  explicit RtfWriter(const RichContent& content) : content_(content) {}

  void WriteParagraph(std::size_t index) {
    const RichParagraph& paragraph = content_.Paragraphs[index];
    WriteFormat(paragraph.Format);
    if (paragraph.Row >= 0) Word("intbl");
    // A run may reach beyond the paragraph, so both ends limit the inner loop. Each stretch gets
    // its whole style anew.
    for (std::size_t at = content_.StartOf(index); at < paragraph.End;) {
      const RichRun& run = content_.Runs[content_.RunAt(at)];
      WriteStyle(run.Style);
      for (; at < std::min(run.End, paragraph.End); ++at)
        WriteCharacter(content_.Text[at], run.Style);
    }
    const auto* const next = index + 1 < content_.Paragraphs.size() ? &paragraph + 1 : nullptr;
    const bool endsRow = paragraph.Row >= 0 && (!next || next->Row != paragraph.Row);
    // A paragraph in a table without a next one ends its row, so next isn't null where it is
    // followed. Between two paragraphs of the same cell stands \par.
    Word(endsRow || (paragraph.Row >= 0 && next->Cell != paragraph.Cell) ? "cell" : "par");
    // The row's definition follows its cells, just before \row.
    if (endsRow) WriteRow(content_.Rows[paragraph.Row]);
  }

  // The tables stand first, but are known only now.
  std::string Finish() {
    const std::string body = std::exchange(out_, "{\\rtf1\\ansi\\ansicpg1252\\uc1{\\fonttbl");
    for (std::int32_t i = 0; i < std::ssize(fonts_); ++i) {
      Word("f", i);
      for (const char16_t c : fonts_[i]) WriteUnit(c);
      out_ += ';';
    }
    out_ += "}{\\colortbl;";
    // The first color is kNoColor, for which the lone semicolon above already stands.
    for (const OLE_COLOR color : std::span(colors_).subspan(1)) {
      Word("red", color & 0xFF)
          .Word("green", color >> 8 & 0xFF)
          .Word("blue", color >> 16 & 0xFF)
          .out_ += ';';
    }
    out_ += '}';
    return Word("deftab", content_.DefaultTab).out_ + body + '}';
  }

 private:
  // The blank ends the word. Without it, a letter or digit of the text would be read as part of
  // it.
  RtfWriter& Word(std::string_view word) {
    (out_ += '\\').append(word) += ' ';
    return *this;
  }
  RtfWriter& Word(std::string_view word, std::int32_t value) {
    return Word(std::string(word) + std::to_string(value));
  }
  RtfWriter& Color(std::string_view word, OLE_COLOR color) {
    return Word(word, NumberIn(colors_, color));
  }

  void WriteUnit(char16_t c) {
    if (c < u' ' || c > u'~' || c == u'\\' || c == u'{' || c == u'}') {
      Word("u", static_cast<std::int16_t>(c)).out_ += '?';
    } else {
      out_ += static_cast<char>(c);
    }
  }

  void WriteCharacter(char16_t c, const RichStyle& style) {
    if (c == kPictureMark && style.Picture) {
      out_ += RtfOfPicture(*style.Picture, style.PictureSize);
    } else if (c == kLineBreak || c == u'\t') {
      // A paragraph mark writes nothing, as WriteParagraph ends with \par or \cell.
      Word(c == kLineBreak ? "line" : "tab");
    } else if (c != kParagraphMark) {
      WriteUnit(c);
    }
  }

  void WriteStyle(const RichStyle& style) {
    const platform::FontDescription& font = style.Font->Description();
    // \plain clears what the run before has set, so only the differences need words. The size is
    // rounded to half points of 5000 units: 82500 gives 85000 / 5000 = 17.
    Word("plain")
        .Word("f", NumberIn(fonts_, font.name))
        .Word("fs", static_cast<std::int32_t>((font.size.units + 2500) / 5000));
    if (font.Bold()) Word("b");
    if (font.italic) Word("i");
    if (font.underline) Word("ul");
    if (font.strikethrough) Word("strike");
    if (style.Script != RichStyle::kBaseline)
      Word(style.Script == RichStyle::kSuperscript ? "super" : "sub");
    if (style.Color != kNoColor) Color("cf", style.Color);
    if (style.Highlight != kNoColor) Color("highlight", style.Highlight);
  }

  static char LetterOf(RichAlign align) { return "lcrj"[static_cast<int>(align)]; }

  void WriteFormat(const RichParagraphFormat& format) {
    Word("pard").Word(std::string("q") + LetterOf(format.Align));
    Word("li", format.LeftIndent).Word("ri", format.RightIndent).Word("fi", format.FirstIndent);
    Word("sb", format.SpaceBefore).Word("sa", format.SpaceAfter);
    // The flag becomes 0 or 1.
    Word("sl", format.LineSpacing).Word("slmult", format.IsSpacingMultiple);
    if (format.Shading != kNoColor) Color("cbpat", format.Shading);
    for (const auto& [position, align] : format.Tabs) {
      // The alignment has to stand before the \tx of its tab, and a left tab needs none.
      if (align != RichAlign::Left) Word(std::string("tq") + LetterOf(align));
      Word("tx", position);
    }
  }

  void WriteRow(const RichRow& row) {
    Word("trowd")
        .Word(std::string("trq") + LetterOf(row.Align))
        .Word("trleft", row.Left)
        .Word("trrh", row.LeastHeight);
    for (const RichCell& cell : row.Cells) {
      for (int side = 0; side < 4; ++side) {
        // Side 0 is the left one, but its padding goes out as \clpadt, because Word takes \clpadt
        // for the left and \clpadl for the top. The unit 3 means twips.
        Word(std::string("clpad") + "tlrb"[side], cell.Paddings[side])
            .Word(std::string("clpadf") + "tlrb"[side], 3);
        const auto [width, color] = cell.Borders[side];
        if (width > 0)
          Word(std::string("clbrdr") + "ltrb"[side])
              .Word("brdrs")
              .Word("brdrw", width)
              .Color("brdrcf", color);
      }
      if (cell.JoinsLeft) Word("clmrg");
      if (cell.JoinsAbove) Word("clvmrg");
      // \cellx completes the cell, so its other words come before it. A cell without shading gets
      // color 0.
      Word(std::string("clvertal") + "tcb"[static_cast<int>(cell.VerticalAlign)])
          .Color("clcbpat", cell.Shading)
          .Word("cellx", cell.Right);
    }
    Word("row");
  }

  const RichContent& content_;
  std::string out_;
  std::vector<std::u16string> fonts_;
  // With kNoColor in front, number 0 means no color of its own.
  std::vector<OLE_COLOR> colors_{kNoColor};
};

}  // namespace

RtfExcerpt WriteRtf(const RichContent& content, std::size_t first, std::size_t end) {
  // Going back to the start of the block keeps a table from being cut in its middle. The position
  // returned is therefore often before first.
  std::size_t paragraph = content.ParagraphAt(first);
  while (content.ContinuesBlock(paragraph)) --paragraph;
  const std::size_t start = content.StartOf(paragraph);
  RtfWriter writer(content);
  // A paragraph that begins at end is left out, unless it continues the block before it.
  for (; paragraph < content.Paragraphs.size() &&
         (content.StartOf(paragraph) < end || content.ContinuesBlock(paragraph));
       ++paragraph) {
    writer.WriteParagraph(paragraph);
  }
  return {writer.Finish(), start};
}

}  // namespace ZRReuse
