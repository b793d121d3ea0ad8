// From text, rectangle and format to lines with a place: for drawing on any device, for
// measuring, and for splitting a text across pages.
//
// Formatted text knows every attribute of the format; a format that uses none of them is plain.
// Plain lines are not stretched, and without wrapping they are cut by the rectangle's edge
// instead of after a character.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "Reuse/Draw/CDrawDevice.h"
#include "Reuse/Draw/CLineBreaker.h"

namespace ZRReuse {

struct CPlacedText {
  std::vector<CTextLine> Lines;
  std::vector<Rect> AmountMarks;  // Each of these squares gets a circled cross.
  std::optional<Rect> Clip;       // There is a clip only when the text reaches beyond it.
};

bool IsPlainFormat(const CTextFormatData& format);

// The lines may take over the room of earlier ones, which spares asking for memory each time.
CPlacedText PlacePlainText(std::u16string_view text, const Rect& rect,
                           const CTextFormatData& format, const Font* font,
                           std::vector<CTextLine> room = {});
// A piece of a longer text may start and end inside a paragraph.
CPlacedText PlaceFormattedText(std::u16string_view text, const Rect& rect,
                               const CTextFormatData& format, const Font* font,
                               bool firstStartsParagraph = true, bool lastEndsParagraph = true);
// Places a text whose lines run down, up or upside down. OrientedText.cpp does that.
CPlacedText PlaceOrientedText(std::u16string_view text, const Rect& rect,
                              const CTextFormatData& format, const Font* font);

// Answers where the lines begin and end that the box shows of a text, as if it had no ellipsis. The
// records have a Start and a TextEnd.
std::vector<CLineRecord> ShownLines(std::u16string_view text, Size box,
                                    const CTextFormatData& format, const Font* font);
// Answers whether these are all.
bool ShowsAllLines(std::u16string_view text, Size box, const CTextFormatData& format,
                   const Font* font);

// Answers the size that the text takes when drawn at that width, plain or formatted as its format
// is. A leading colour tag takes no room.
Size CalcFormattedTextSize(std::u16string_view text, std::int32_t width,
                           const CTextFormatData& format, const Font* font);
// When the box has the length 0 along the lines, they are as long as their paragraphs.
Size CalcOrientedTextSize(std::u16string_view text, Size box, const CTextFormatData& format,
                          const Font* font);
// Does the same for a box that may grow. Columns become longer than it is high only when they would
// else not fit its width.
Size CalcGrowingOrientedTextSize(std::u16string_view text, Size box, const CTextFormatData& format,
                                 const Font* font);

struct CTextFit {
  std::size_t Length = 0;  // So many units of the text fit, with the line break behind them.
  bool All = false;
  bool EndsParagraph = false;
  // The text takes this height. It is the box's when not all of the text fits.
  std::int32_t Height = 0;
};
CTextFit CalcTextFitLength(std::u16string_view text, Size box, bool startsParagraph,
                           const CTextFormatData& format, const Font* font);

std::vector<CLineRecord> SplitTextIntoLines(std::u16string_view text, std::int32_t width,
                                            const CTextFormatData& format, const Font* font);

}  // namespace ZRReuse
