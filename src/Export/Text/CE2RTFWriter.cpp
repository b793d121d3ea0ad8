#include "Export/Text/CE2RTFWriter.h"

#include <algorithm>

#include "Print/PrintEngine/CPageLayout.h"
#include "Reuse/Text/HexDigits.h"
#include "define/Report/CZRReport.h"

namespace ZRExport {

using ZRReuse::kAlignLeft, ZRReuse::kAlignMiddle, ZRReuse::kAlignRight, ZRReuse::kAlignTop;

// The smallest font keeps a cell without a text from making its row higher.
constexpr std::string_view kEmptyContent = "\\ql{\\fs2\\cell}\n";

CE2RTFWriter::CE2RTFWriter(const ZRDefine::CZRE2RTFOption& option, std::int32_t averageCharWidth)
    : CE2CellWriter(option, {.Pictures = true, .Overflow = true, .Frames = true},
                    UsualTolerances(averageCharWidth)) {
  if (!option.Author.IsNull()) document_.Author = option.Author.str();
}

// --- the document ------------------------------------------------------------------------------

void CE2RTFWriter::Prepare(const CellPages& pages) {
  if (!pages.Report.Title.IsNull()) document_.Title = pages.Report.Title.str();
  SetPage(pages);
  document_.FontNumber(*pages.Report.Font->UsingFont());
}

void CE2RTFWriter::SetPage(const CellPages& pages) {
  ZRPrint::PageSetupRecord& page = document_.Page = pages.PageSet.Pages.front().Setup;
  if (page.PageHeight == ZRPrint::kEndlessPageHeight) {
    page.PageHeight = ZRPrint::LoadPageLayout(pages.Report).Setup.PageHeight;
  }
  // The page header and the page footer are rows of the table, and need their room in the margins.
  page.TopMargin = std::max(page.TopMargin - HeightOfFirst(zrstPageHeader), 0);
  page.BottomMargin = std::max(page.BottomMargin - HeightOfFirst(zrstPageFooter), 0);
  // Rows come out a little higher in a word processor, and must not spill onto another page.
  constexpr std::int32_t kSmallMargin = 10;
  if (Collection.Layout.BreaksPages) page.BottomMargin = std::min(page.BottomMargin, kSmallMargin);
}

std::int32_t CE2RTFWriter::HeightOfFirst(ZRSectionType type) const {
  const CellTable& table = Grid().Tables().front();
  for (const CellBand& band : table.Bands()) {
    if (StyleOf(band).Type == type) return table.HeightOf(band.Place.top, band.Place.bottom);
  }
  return 0;
}

void CE2RTFWriter::EndDocument(ZRReuse::CTaskMemBuffer& output) {
  rows_.insert(0, document_.Head());
  // Readers put a paragraph behind the last table. One of the usual height would begin another page
  // when the last one is full.
  output.Assign(rows_ += "\\pard\\fs2\\sl-1\\slmult0\\par}");
}

// --- styles ------------------------------------------------------------------------------------

std::string CE2RTFWriter::ShadingWords(OLE_COLOR color) {
  return color == kWhite ? "" : RtfWord("\\clcbpat", document_.ColorNumber(color));
}

std::string CE2RTFWriter::FrameWords(const CellFrame& frame) {
  constexpr std::pair<ZRBorderStyles, const char*> kSides[] = {{zrbsDrawTop, "\\clbrdrt"},
                                                               {zrbsDrawLeft, "\\clbrdrl"},
                                                               {zrbsDrawBottom, "\\clbrdrb"},
                                                               {zrbsDrawRight, "\\clbrdrr"}};
  std::string words;
  for (const auto& [side, word] : kSides) {
    if (!(frame.Sides & side)) continue;
    const CPenData& pen = frame.PenOf(side);
    const auto twips = static_cast<std::int64_t>(ZRReuse::LimitedDistance(pen.Width) * 20);
    words += word + RtfWord("\\brdrs\\brdrw", twips) +
             RtfWord("\\brdrcf", document_.ColorNumber(pen.Color));
  }
  return words;
}

const CE2RTFWriter::StyleWords& CE2RTFWriter::WordsOf(const CellRecord& cell) {
  while (styles_.size() <= cell.Style) {
    styles_.push_back(WordsOf(Collection.Styles.Cells[styles_.size()]));
  }
  return styles_[cell.Style];
}

CE2RTFWriter::StyleWords CE2RTFWriter::WordsOf(const CellStyle& style) {
  const char* const vertical = style.Align & kAlignMiddle ? "\\clvertalc"
                               : style.Align & kAlignTop  ? "\\clvertalt"
                                                          : "\\clvertalb";
  // The frame is written first, so that every compiler numbers the colors in the same order.
  const std::string frame = FrameWords(style.Frame);
  StyleWords words;
  words.definition = ShadingWords(style.BackColor) + vertical + frame + "\\cltxlrtb";
  if (!style.Font) return words;

  const auto& font = style.Font->Description();
  words.character = style.Align & kAlignLeft ? "\\ql" : style.Align & kAlignRight ? "\\qr" : "\\qc";
  words.character += RtfWord("{\\f", document_.FontNumber(*style.Font)) +
                     RtfWord("\\fs", 2 * static_cast<std::int64_t>(font.Points()));
  if (font.italic) words.character += "\\i";
  if (font.Bold()) words.character += "\\b";
  if (font.underline) words.character += "\\ul";
  words.character += RtfWord("\\cf", document_.ColorNumber(style.TextColor)) +
                     "\\sb0\\li0\\fi0\\expnd0\\expndtw0\\sl0\\slmult0 ";
  return words;
}

// --- rows --------------------------------------------------------------------------------------

// Ends the definition of a cell, whose right side is the edge before the column.
void CE2RTFWriter::EndDefinition(std::int32_t column) {
  definitions_ += RtfWord("\\cellx", PixelsToTwips(Grid().X(column)));
  writtenColumns_ = column;
}

// A cell begins where the one before it ends, so a gap needs a cell too.
void CE2RTFWriter::FillUpTo(std::int32_t column) {
  if (writtenColumns_ >= column) return;
  definitions_ += "\\cltxlrtb";
  EndDefinition(column);
  contents_ += kEmptyContent;
}

void CE2RTFWriter::WriteCell(const CellRecord& cell) {
  const StyleWords& words = WordsOf(cell);
  FillUpTo(cell.Place.left);
  if (cell.Place.Height() > 1) definitions_ += "\\clvmgf";
  definitions_ += words.definition;
  if (cell.Overflows) definitions_ += "\\clNoWrap\\clFitText";
  EndDefinition(cell.Place.right);

  if (const CellPicture* const picture = PictureOf(cell)) {
    WritePicture(*picture, SizeOf(cell).width);
  } else if (const Font* const font = StyleOf(cell).Font) {
    contents_ += words.character;
    document_.AppendText(contents_, TextOf(cell), font->Description().charset);
    contents_ += "\\cell}\n";
  } else {
    contents_ += kEmptyContent;
  }
}

void CE2RTFWriter::WritePicture(const CellPicture& picture, std::int32_t cellWidth) {
  constexpr std::size_t kBytesInLine = 64;
  const auto [width, height] = picture.Pixels;
  // The picture has the shape of its cell, and would be cut off by the gaps at the cell's sides.
  constexpr std::int32_t kGaps = 4;
  const std::int32_t percent = std::max((cellWidth - kGaps) * 100 / width, 1);
  contents_ += "\\ql{\\fs2\\sb0\\li0\\sl0\\slmult0 {\\pict" + RtfWord("\\picw", width) +
               RtfWord("\\pich", height) + RtfWord("\\picwgoal", PixelsToTwips(width)) +
               RtfWord("\\pichgoal", PixelsToTwips(height)) + RtfWord("\\picscalex", percent) +
               RtfWord("\\picscaley", percent) + "\\jpegblip";
  for (std::size_t i = 0; i < picture.Jpeg.size(); ++i) {
    if (i % kBytesInLine == 0) contents_ += '\n';
    contents_ += ZRReuse::ByteToHexDigits(picture.Jpeg[i]);
  }
  contents_ += "\n}\\cell}\n";
}

void CE2RTFWriter::WriteCovered(const CellRecord& cell) {
  FillUpTo(cell.Place.left);
  definitions_ += "\\clvmrg" + WordsOf(cell).definition;
  EndDefinition(cell.Place.right);
  contents_ += kEmptyContent;
}

void CE2RTFWriter::WriteBlank(std::int32_t first, std::int32_t end, const CellBand* band) {
  if (!band) return;
  const BandStyle& style = StyleOf(*band);
  const CellFrame frame = FrameOfBlank(first, end);
  if (!frame.Sides && style.BackColor == kWhite) return;
  FillUpTo(first);
  definitions_ += ShadingWords(style.BackColor) + FrameWords(frame);
  EndDefinition(end);
  contents_ += kEmptyContent;
}

void CE2RTFWriter::EndRow() {
  // Readers drop a row that has no cell, and some misplace the cells of rows that end early.
  FillUpTo(Grid().ColumnCount());
  // The lines between rows take room of their own. A height below 0 would mean an exact one.
  const std::int64_t height = std::max<std::int64_t>(PixelsToTwips(RowHeight() - 2) - 7, 1);
  rows_ += RtfWord("\\trowd\\trrh", height) + "\\trgaph30";
  rows_ += definitions_;
  rows_ += "\\pard\\intbl\n";
  rows_ += contents_;
  rows_ += "\\pard\\intbl{\\row}\n";
  definitions_.clear();
  contents_.clear();
  writtenColumns_ = 0;
}

}  // namespace ZRExport
