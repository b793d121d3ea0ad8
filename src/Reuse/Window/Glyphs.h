// The pictures of toolbar buttons and cursors, by their names in the package bootstrap-icons. The
// build reads the names from this file and embeds those pictures in the window module.
#pragma once

#include <cstdint>
#include <string_view>

namespace ZRReuse {

struct Glyph {
  std::string_view Name;  // The name is empty where there is no picture.
  // The colour is 0x00BBGGRR. With 0 the glyph takes the one that suits its ground.
  std::uint32_t Color = 0;
};

namespace glyphs {

inline constexpr Glyph kBookmarks{"layout-sidebar"};
inline constexpr Glyph kPrint{"printer"};
inline constexpr Glyph kPrintPreview{"eye"};
inline constexpr Glyph kPageSetup{"file-earmark-ruled"};
inline constexpr Glyph kPrinterSetup{"sliders"};
inline constexpr Glyph kExport{"box-arrow-up-right"};
inline constexpr Glyph kWorkbook{"file-earmark-spreadsheet", 0x458A1E};
inline constexpr Glyph kPdf{"file-earmark-pdf", 0x2F2FD0};
inline constexpr Glyph kMail{"envelope"};
inline constexpr Glyph kContinuousPages{"view-list"};
inline constexpr Glyph kSinglePage{"file-earmark"};
inline constexpr Glyph kMultiplePages{"grid-3x2-gap"};
inline constexpr Glyph kZoomIn{"zoom-in"};
inline constexpr Glyph kZoomOut{"zoom-out"};
inline constexpr Glyph kFirstPage{"chevron-bar-left"};
inline constexpr Glyph kPriorPage{"chevron-left"};
inline constexpr Glyph kNextPage{"chevron-right"};
inline constexpr Glyph kLastPage{"chevron-bar-right"};
inline constexpr Glyph kMouseDrag{"hand-index"};
inline constexpr Glyph kMouseSelect{"cursor-text"};
inline constexpr Glyph kCopy{"files"};
inline constexpr Glyph kRefresh{"arrow-clockwise"};
inline constexpr Glyph kClose{"x-lg"};
inline constexpr Glyph kFind{"search"};
inline constexpr Glyph kFindAgain{"arrow-down-circle"};
inline constexpr Glyph kFindDialog{"binoculars"};
inline constexpr Glyph kColumns{"layout-three-columns"};
inline constexpr Glyph kAffirm{"check-lg", 0x458A1E};

}  // namespace glyphs

}  // namespace ZRReuse
