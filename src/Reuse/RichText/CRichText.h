// A text with formats of its own: characters in runs, in paragraphs, some of which stand in the
// cells of table rows.
//
// A CRichText never changes and is always owned by a shared pointer, so that pages can keep it.
// Lengths are twips, 15 to the layout pixel. Runs and paragraphs follow each other without gaps, so
// each has only its end.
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
inline constexpr OLE_COLOR kNoColor = 0xFFFFFFFF;  // a text then has the device's colour

enum class RichAlign { Left, Center, Right, Justify };

struct RichStyle {
  enum Level { kBaseline, kSuperscript, kSubscript };

  const platform::Font* Font = nullptr;
  Level Script = kBaseline;
  OLE_COLOR Color = kNoColor, Highlight = kNoColor;
  std::shared_ptr<const platform::Picture> Picture{};  // of a run that is one kPictureMark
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
  std::int32_t LeftIndent = 0, RightIndent = 0, FirstIndent = 0;  // the last counts from the first
  std::int32_t SpaceBefore = 0, SpaceAfter = 0;
  std::int32_t LineSpacing = 0;    // the least height of a line; a negative one is the exact height
  bool IsSpacingMultiple = false;  // then LineSpacing counts in 240ths of a line's own height
  std::vector<RichTab> Tabs;       // from left to right
};

struct RichParagraph {
  std::size_t End;  // behind its mark
  RichParagraphFormat Format;
  std::int32_t Row = -1, Cell = 0;  // the row is -1 outside of tables
};

struct RichBorder {
  std::int32_t Width = 0;  // 0 where there is no line
  OLE_COLOR Color = 0;
};

struct RichCell {
  enum Side { kLeft, kTop, kRight, kBottom };

  std::int32_t Right = 0;
  std::array<RichBorder, 4> Borders{};
  std::array<std::int32_t, 4> Paddings{};
  OLE_COLOR Shading = kNoColor;
  RichAlign VerticalAlign = RichAlign::Left;   // Left is the top
  bool JoinsLeft = false, JoinsAbove = false;  // such a cell's own text is not shown
};

struct RichRow {
  std::int32_t Left = 0, LeastHeight = 0;
  RichAlign Align = RichAlign::Left;
  std::vector<RichCell> Cells;  // never empty
};

struct RichContent {
  std::u16string Text;  // each paragraph ends with a kParagraphMark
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
  // Whether a paragraph belongs to the same row as the one before it, or to a row that has a cell
  // joined with the row of that one. The layout takes such paragraphs together.
  bool ContinuesBlock(std::size_t paragraph) const;
};

class RichLayout;

class CRichText : public std::enable_shared_from_this<CRichText> {
 public:
  using Pointer = std::shared_ptr<const CRichText>;
  struct Replacement {
    std::size_t Start, End;  // within one paragraph, without its mark
    std::u16string Text;
    bool operator==(const Replacement&) const = default;
  };

  static Pointer Create(RichContent content);

  const RichContent Content;

  // Paragraphs and lines end with CR LF there, the cells of a row with a tab.
  std::u16string PlainText() const;

  // Each new text takes the look of the first character that it replaces. They come in their order.
  Pointer Replaced(std::span<const Replacement> replacements) const;
  Pointer WithTextColor(OLE_COLOR color) const;
  const CRichText& InGray() const;

  // The layout for the last width is kept. It refers to this text, which must outlive it.
  std::shared_ptr<const RichLayout> LayoutFor(std::int32_t width) const;

 private:
  explicit CRichText(RichContent content) : Content(std::move(content)) {}

  mutable std::mutex mutex_;  // guards what follows
  mutable std::shared_ptr<const RichLayout> layout_;
  mutable Pointer gray_;
};

}  // namespace ZRReuse
