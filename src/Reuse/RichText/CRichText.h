// A text with formats of its own: characters in runs, in paragraphs, some of which stand in the
// cells of table rows.
//
// A CRichText never changes and is always owned by a shared pointer, so that pages can keep it.
// Lengths are twips, 15 to the layout pixel. Runs and paragraphs follow each other without gaps, so
// each has only its end.
//
// Rtf.h reads and writes such a text. RichLayout.h places it for one width, with the help of
// ParagraphLayout.h and TableLayout.h, and draws it.
#pragma once

#include <array>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

#include "platform/fonts/font.h"
#include "platform/imaging/picture.h"

namespace ZRReuse {

inline constexpr char16_t kParagraphMark = u'\r', kLineBreak = u'\n', kPictureMark = u'\uFFFC';
inline constexpr std::int32_t kTwipsPerPixel = 15;
inline constexpr OLE_COLOR kNoColor = 0xFFFFFFFF;  // A text without a colour has the device's.

enum class RichAlign { Left, Center, Right, Justify };

struct RichStyle {
  enum Level { kBaseline, kSuperscript, kSubscript };

  const platform::Font* Font = nullptr;
  Level Script = kBaseline;
  OLE_COLOR Color = kNoColor, Highlight = kNoColor;
  // Only a run that is one kPictureMark has a picture.
  std::shared_ptr<const platform::Picture> Picture{};
  platform::Size PictureSize{};

  bool operator==(const RichStyle&) const = default;
};

struct RichRun {
  std::size_t End;
  RichStyle Style;
};

struct RichTab {
  std::int32_t Position;
  RichAlign Align;
};

struct RichParagraphFormat {
  RichAlign Align = RichAlign::Left;
  // FirstIndent counts from LeftIndent.
  std::int32_t LeftIndent = 0, RightIndent = 0, FirstIndent = 0;
  std::int32_t SpaceBefore = 0, SpaceAfter = 0;
  // A line is at least so high. A negative number gives its exact height.
  std::int32_t LineSpacing = 0;
  bool IsSpacingMultiple = false;  // LineSpacing counts in 240ths of a line's own height instead.
  std::vector<RichTab> Tabs;       // The tabs stand from left to right.
  OLE_COLOR Shading = kNoColor;    // It lies behind the lines, from indent to indent.
};

struct RichParagraph {
  std::size_t End;  // The end lies behind the paragraph's mark.
  RichParagraphFormat Format;
  std::int32_t Row = -1, Cell = 0;  // The row is -1 outside of tables.
};

struct RichBorder {
  std::int32_t Width = 0;  // The width is 0 where there is no line.
  OLE_COLOR Color = 0;
};

struct RichCell {
  enum Side { kLeft, kTop, kRight, kBottom };

  std::int32_t Right = 0;
  std::array<RichBorder, 4> Borders{};
  std::array<std::int32_t, 4> Paddings{};
  OLE_COLOR Shading = kNoColor;
  RichAlign VerticalAlign = RichAlign::Left;  // Left means the top, and Right the bottom.
  // The text of a cell that joins another is not shown.
  bool JoinsLeft = false, JoinsAbove = false;
};

struct RichRow {
  std::int32_t Left = 0, LeastHeight = 0;
  RichAlign Align = RichAlign::Left;
  std::vector<RichCell> Cells;  // A row has at least one cell.
};

struct RichContent {
  std::u16string Text;  // Each paragraph ends with a kParagraphMark.
  std::vector<RichRun> Runs;
  std::vector<RichParagraph> Paragraphs;
  std::vector<RichRow> Rows;
  std::int32_t DefaultTab = 720;

  // Gives the index of the run, or of the paragraph, that holds the character.
  std::size_t RunAt(std::size_t position) const;
  std::size_t ParagraphAt(std::size_t position) const;
  std::size_t StartOf(std::size_t paragraph) const {
    return paragraph ? Paragraphs[paragraph - 1].End : 0;
  }
  // Answers whether a paragraph belongs to the same row as the one before it, or to a row that has
  // a cell joined with the row of that one. The layout takes such paragraphs together.
  bool ContinuesBlock(std::size_t paragraph) const;
};

class RichLayout;

class CRichText : public std::enable_shared_from_this<CRichText> {
 public:
  using Pointer = std::shared_ptr<const CRichText>;
  struct Replacement {
    std::size_t Start, End;  // The range lies within one paragraph and doesn't hold its mark.
    std::u16string Text;
    bool operator==(const Replacement&) const = default;
  };

  static Pointer Create(RichContent content);

  const RichContent Content;

  // In the plain text, paragraphs and lines end with CR LF, and tabs part the cells of a row.
  std::u16string PlainText() const;

  // Each new text takes the look of the first character that it replaces. The replacements must be
  // in the order of the text.
  Pointer Replaced(std::span<const Replacement> replacements) const;
  Pointer WithTextColor(OLE_COLOR color) const;
  const CRichText& InGray() const;

  // The layout for the last width is kept. It refers to this text, which must outlive it.
  std::shared_ptr<const RichLayout> LayoutFor(std::int32_t width) const;

 private:
  explicit CRichText(RichContent content) : Content(std::move(content)) {}

  mutable std::mutex mutex_;  // It guards the two members below.
  mutable std::shared_ptr<const RichLayout> layout_;
  mutable Pointer gray_;
};

}  // namespace ZRReuse
